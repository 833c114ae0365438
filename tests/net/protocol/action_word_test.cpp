#include "net/protocol/action_word.h"

#include <gtest/gtest.h>

TEST(KSLSAction, EachFieldHasItsBits)
{
    using enum KSLSAction::Type;
    EXPECT_EQ(KSLSAction::CreateMatchOver().Value, 0x3C000000u);
    EXPECT_EQ(KSLSAction::Create({1, 1}, INVSIG, 2).Value, 0xE4020000u);
    EXPECT_EQ(KSLSAction::Create({}, CardDeploy, 1030).Caster(), 6);
    EXPECT_EQ(KSLSAction::CreateAt({}, RaceCast, 0, 0, std::nullopt).Value, 0x08000000u);

    const KSLSAction cast = KSLSAction::CreateAt({1, 0}, CardCast, 20, 3, KSLSAction::Card{6, true}, 5);
    EXPECT_EQ(cast.Value, 0x468300BEu);
    EXPECT_EQ(std::tuple(cast.GridX(), cast.GridY(), cast.CardIndex(), cast.HasCard()), std::tuple(20, 3, 5, true));
    EXPECT_EQ(cast.CasterCard(), (KSLSAction::Card{6, true}));
}

TEST(KSLSAction, AMaskedWordIsRestoredOnlyAtItsOwnCount)
{
    const KSLSAction word = KSLSAction::CreateCommand({1, 0}, 7, 13);
    int misread = 0;
    for (int count = 0; count < 1000; ++count) {
        EXPECT_EQ(word.Transform(count).Restore(count), word);
        misread += word.Transform(count).Restore(count + 1).has_value();
    }
    EXPECT_LT(misread, 15); // The checksum has eight bits.
}
