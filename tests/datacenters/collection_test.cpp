// Items, limits, levels and the campaign.
#include "coreobjects/records/cards.h"
#include "datacenters/campaign.h"
#include "datacenters/cards/limited_goods.h"
#include "datacenters/cards/type_advantage.h"
#include "datacenters/items.h"
#include "datacenters/level_scaling.h"
#include "datacenters/player_progress.h"
#include "tests/datacenters/game.h"
#include "tests/expected_errors.h"

#include <gtest/gtest.h>

namespace {

using Collection = Game;
using CoreObjects::ItemEntity;

TEST_F(Collection, RecipesAndLimits)
{
    // Item 1 becomes item 2, which becomes card 9. Item 3 aims at card 8, which has no row, so 8
    // must have no configuration.
    Load({{"Card", {{9, {}}}},
          {"Item",
           {{1, {{"SynthesisTarget", "Item:2"}}},
            {2, {{"SynthesisTarget", "Card:9"}}},
            {3, {{"SynthesisTarget", "Card:8"}}}}},
          {"Limit", {{1, {{"Target", "Card:9"}}}, {2, {}}}}});
    using KSItemDataCenter::GetConfig;
    EXPECT_FALSE(GetConfig(1)->SynthesizeFromObject);
    EXPECT_EQ(GetConfig(2)->SynthesizeFromObject->SerialNumber(), 1);
    EXPECT_EQ(GetConfig(9)->Object, CoreObjects::Card::Resolve(9));
    EXPECT_FALSE(GetConfig(8));
    EXPECT_TRUE(KSLimitDataCenter::IsLimit({"Card", 9}));
    // The whole ID counts, not just the number, so Item 9 is not limited although Card 9 is. Limit
    // row 2 has no target, and that must not make the empty ID a limited one.
    EXPECT_FALSE(KSLimitDataCenter::IsLimit({"Item", 9}) || KSLimitDataCenter::IsLimit(CoreID::Empty));
}

TEST_F(Collection, GainsAreReportedBetweenCounts)
{
    ExpectError("ItemEntity:5 not exists");
    Load({{"Account", {}}, {"ItemEntity", {}}});
    SignIn().ItemBackpack({Own<ItemEntity>(-1, 60, 1).ID(), Own<ItemEntity>(-2, 60, 0).ID(), {"ItemEntity", 5}});
    // Keeps the counts of the previous call, so the order of the steps below matters. The first
    // call has nothing to compare with and reports no gain. After that only a rise counts: 1 to 2
    // and 0 to 1, but not 2 to 2 or 2 to 0.
    KSItemDataCenter::HoldItemsCounter counter;
    for (const auto& [second, isGain] : {std::pair(1, false), {2, true}, {2, false}, {0, false}, {1, true}}) {
        Get<ItemEntity>(-2).Count(second);
        // The 7 must be gone afterwards, which shows that the list is replaced and not added to.
        std::vector<std::int64_t> gained{7};
        EXPECT_EQ(counter.GetHoldItemsNumber(*m_Account, &gained), 1 + second);
        // The parentheses make this a list of isGain elements, so it is empty or holds a single
        // 60. Braces would make a list of two numbers.
        EXPECT_EQ(gained, std::vector<std::int64_t>(isGain, 60));
        EXPECT_EQ(TakeLog(), "ItemEntity:5 not exists in database\n");
    }
    // Both entries are of item 60 with a count of 1, and the first in the backpack is returned.
    EXPECT_EQ(KSItemDataCenter::GetHoldItem(*m_Account, 60), &Get<ItemEntity>(-1));
}

TEST_F(Collection, WhatThePlayerHasObtained)
{
    using namespace CoreObjects;
    Load({{"Account", {}},
          {"CardEntity", {}},
          {"LureEntity", {}},
          {"AchievementEntity", {}},
          {"Card", {{1, {{"Type", 2}}}, {2, {{"Type", 1}}}}},
          {"Achievement", {{1, {{"Keyword", "JoinDiscord"}}}, {2, {}}}}});
    EXPECT_FALSE(KSGameTools::HasDoneAllSocialMediaAchievements(DataCenter::Account()));
    Account& account = SignIn();
    // Only card 1 has the Type that counts as alien. The third entity names card 99, which has no
    // row, and must be passed over.
    account.CardBackpack({Own<CardEntity>(-1, 1).ID(), Own<CardEntity>(-2, 2).ID(), Own<CardEntity>(-3, 99).ID()});
    account.LureBackpack({Own<LureEntity>(-1, 5, 2).ID(), Own<LureEntity>(-2, 6, 3).ID()});
    account.Achievements({Own<AchievementEntity>(-1, 1).ID(), Own<AchievementEntity>(-2, 2).ID()});
    EXPECT_EQ(KSGameTools::NumberOfAlienObtained(account), 1);
    // Scanners are added up by their counts, 2 + 3, not by the number of entries. Naming lure 6
    // leaves its 3.
    EXPECT_EQ(KSGameTools::NumberOfScannerObtained(account), 5);
    EXPECT_EQ(KSGameTools::NumberOfScannerObtained(account, 6), 3);
    EXPECT_FALSE(KSGameTools::HasDoneAllSocialMediaAchievements(account));
    // One is enough because achievement 2 has no keyword of a social medium, so it may stay
    // undone.
    Get<AchievementEntity>(-1).Done(true);
    EXPECT_TRUE(KSGameTools::HasDoneAllSocialMediaAchievements(account));
}

TEST_F(Collection, MissionsGrowWithThePlayer)
{
    ExpectError("reward core id not found");
    using namespace KSLevelLinearDataCenter;
    using enum CoreObjects::EMissionType;
    Load({{"LevelLinear", {{1, {{"PlayerLevel", 5}, {"AlienLevel", 3}, {"BountyLevel", 4}}}}},
          {"ChestConfig", {{12, {}}}}});
    // A type without a level in the row, such as Boss, keeps the default passed in.
    EXPECT_EQ(GetLinearLevel(5, Bounty, 9), 4);
    EXPECT_EQ(GetLinearLevel(5, Boss, 9), 9);
    // The reward moves on by the level minus one: alien level 3 turns chest 10 into 10 + 2 = 12.
    // Player level 6 has no row, so chest 10 stays and nothing is logged.
    EXPECT_EQ(GetLinearReward(5, Alien, {"ChestConfig", 10}).ID, 12);
    EXPECT_EQ(GetLinearReward(6, Alien, {"ChestConfig", 10}).ID, 10);
    EXPECT_EQ(TakeLog(), "");
    // Bounty level 4 would lead to chest 13, which has no row. The original reward is kept, and
    // here an error is logged.
    EXPECT_EQ(GetLinearReward(5, Bounty, {"ChestConfig", 10}).ID, 10);
    EXPECT_NE(TakeLog(), "");
}

TEST_F(Collection, TheBestStageOfACampaignThatLoops)
{
    using enum KSGameTools::eGetToppestCampaignType;
    Load({{"Account", {}}});
    const auto best = [this](auto type, bool onlyCompleted) {
        const auto* const stage = KSGameTools::GetToppestCampaignByType(SignIn(), type, onlyCompleted);
        return stage ? stage->SerialNumber() : 0;
    };
    EXPECT_EQ(best(Resource, false), 0);

    std::map<std::string, std::map<std::int64_t, Fields>> tables;
    // Stage i has the mission, battle and chest of the same number. The next mission is i % 4 + 1,
    // so stage 4 leads back to 1, and collecting the stages must stop there instead of going round
    // again.
    for (const auto& [i, gold] : {std::pair(1, "20"), {2, "5,15"}, {3, "30"}, {4, "90"}}) {
        tables["Mission"][i] = {{"Battle", CoreIDs{{"Battle", i}}}, {"NextID", CoreIDs{{"Mission", i % 4 + 1}}}};
        tables["Battle"][i] = {{"Reward", CoreIDs{{"ChestConfig", i}}}};
        tables["ChestConfig"][i] = {{"Resource", gold}, {"Total", 9}, {"Rare", i < 3 ? "1" : ""}};
        const std::string rarity = i < 3 ? "1" : "2";
        tables["ChestConfig"][i]["AlienKindProb"] = R"({"1": 100})";
        tables["ChestConfig"][i]["AlienRarityProb"] = "[" + rarity + "]";
        tables["ChestConfig"][i]["AlienNum"] = R"({")" + rarity + R"(": [2, 2]})";
    }
    Load(tables);
    Load({{"GameConfig", {}}}, {{"MissionCampaignStartID", 1}});
    SignIn().MissionRecord(R"({"1": [3], "2": [1]})");
    EXPECT_EQ(KSGameTools::CampaignStages().size(), 4);
    // Of the completed stages 1 and 2, the first pays 20 gold and the second at most 15.
    EXPECT_EQ(best(Resource, true), 1);
    // The stage after the last completed one counts as well, so 3 wins with 30 gold. Stage 4 would
    // pay 90 but isn't open yet.
    EXPECT_EQ(best(Resource, false), 3);
    // Stages 1 and 2 offer the same rare card and stage 3 has none, so the later of the equals is
    // taken.
    EXPECT_EQ(best(CardRarity, false), 2);
    EXPECT_EQ(best(AlienMaterial, false), 3);

    // Tissue and cores can be made of what stage 3 has, but cells can't.
    Load({{"Item",
           {{1, {{"Type", 2}, {"MaterialRarity", 1}}},
            {2, {{"Type", 2}, {"MaterialRarity", 2}}},
            {3, {{"Type", 2}, {"MaterialRarity", 3}}},
            {4, {{"Type", 3}, {"MaterialRarity", 3}}}}}});
    // Item 1 needs rarity 1, which stages 1 and 2 both give, so again the later is chosen. Item 4
    // is of another Type than the materials in these chests, so no stage is found.
    for (const auto& [item, stage] : {std::pair(1, 2), {2, 3}, {3, 3}, {4, 0}}) {
        const auto* const found =
            KSGameTools::GetToppestCampaignByType(SignIn(), AlienMaterial, false, CoreObjects::Item::Resolve(item));
        EXPECT_EQ(found ? found->SerialNumber() : 0, stage) << item;
    }
}

TEST(TypeAdvantage, IsARing)
{
    using enum CoreObjects::ESubType;
    using enum KSGlobalEnum::ETypeAdvantageResult;
    EXPECT_EQ(KSGameTools::GetTypeAdvantage(Spitter, Armored), Advantage);
    EXPECT_EQ(KSGameTools::GetTypeAdvantage(Biter, Armored), Disadvantage);
    // Two types that don't beat each other give None, and so does the plain number 5 below, which
    // has no place in the ring.
    EXPECT_EQ(KSGameTools::GetTypeAdvantage(Armored, FormChanger), None);
    EXPECT_EQ(KSGameTools::GetTypeAdvantage(Spitter, CoreObjects::ESubType{5}), None);
}

} // namespace
