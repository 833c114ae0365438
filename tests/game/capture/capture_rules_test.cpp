#include "app/tools/card_values.h"
#include "capture/actors/capture_damage.h"
#include "coreobjects/records/battle/skills.h"
#include "datacenters/cards/type_advantage.h"
#include "datacenters/data_center.h"
#include "tests/game/capture/capture_test.h"

using CoreObjects::Card;

namespace {

std::vector<const Card*> CollectableCards(KSGlobalEnum::CARD_TYPE type)
{
    std::vector<const Card*> cards;
    for (const Card* card : SheetRows<Card>())
        if (card->ShowInBackpack() && card->Type() == type)
            cards.push_back(card);
    return cards;
}

} // namespace

TEST(CaptureRules, TheAmmunitionWarningRoundsHalvesToEven)
{
    for (const auto& [total, mark] : {std::pair{1, 1}, {7, 4}, {8, 4}, {9, 5}, {10, 6}})
        EXPECT_EQ(KSCaptureUI::AmmoWarningMark(total), mark) << total;
}

TEST_F(CaptureTest, EveryOpponentCanHurtAndTheAdvantageIsAlwaysOne)
{
    m_Game.Reach("lobby");
    const auto weapons = CollectableCards(KSGlobalEnum::CARD_TYPE::BUILDING),
               aliens = CollectableCards(KSGlobalEnum::CARD_TYPE::ARMY);
    for (const auto& cards : {weapons, aliens})
        for (const Card* card : cards) {
            const auto* const skill =
                CoreObjects::Skill::Resolve(CoreObjects::Unit::Resolve(std::stoi(card->MapCall()))->HitSkill());
            EXPECT_TRUE(skill && CoreObjects::Projectile::Resolve(skill->ProjectileID())) << card->SerialNumber();
            EXPECT_GT(KSGameTools::GetHPMax(*card, 1).Damage, 0) << card->SerialNumber();
        }

    // The worst case: a new weapon against an alien of the highest level on the map.
    for (const Card* weapon : weapons)
        for (const Card* alien : aliens)
            if (KSGameTools::GetTypeAdvantage(weapon->SubType(), alien->SubType()) ==
                KSGlobalEnum::ETypeAdvantageResult::Advantage) {
                const int damage = KSGameTools::GetHPMax(*weapon, 1).Damage,
                          health = KSGameTools::GetHPMax(*alien, 10).HP;
                EXPECT_GT(CaptureDamage::ToAlien(*weapon, *alien, damage, health),
                          CaptureDamage::ToAlien(*alien, *alien, damage, health))
                    << weapon->SerialNumber() << " against " << alien->SerialNumber();
                EXPECT_EQ(CaptureDamage::ToAlien(*alien, *alien, 47, 900), 64) << "a whole bonus is rounded down, too";
                EXPECT_EQ(CaptureDamage::ToAgent(*alien, *weapon, 101), 151);
                EXPECT_EQ(CaptureDamage::ToAgent(*weapon, *alien, 101), 101);
            }
}

TEST_F(CaptureTest, ANewPlayerWhoTapsWithoutAimingBeatsTheFirstAlien)
{
    StartFight();
    const Vec2 button = m_Game.PointOf("CAPTURE_UI/Fire");
    while (!KSCaptureWorld::UI().IsGameOver()) {
        m_Game.TapAt(button);
        m_Game.Wait(0.63);
    }
    EXPECT_FALSE(Target().IsAlive());
    EXPECT_LE(Gun().Ammo(), 20);
}
