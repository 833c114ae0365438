// Assets that code loads by a name built at run time, which the packer can't check.
#include "app/content/cast.h"
#include "coreobjects/core_object_manager.h"
#include "coreobjects/records/battle/buffs.h"
#include "coreobjects/records/chests.h"
#include "coreobjects/records/items.h"
#include "coreobjects/records/outfits.h"
#include "engine/animation/animator.h"
#include "engine/core/world.h"
#include "ui/chest_prefab.h"

#include <gtest/gtest.h>

namespace {

// Mounts the shipped content and loads the tables anew for each test. The tests build asset names
// from table rows or enum values and expect the asset to exist.
class CastTest : public testing::Test
{
protected:
    void SetUp() override
    {
        // The content must be mounted before anything can be read from it.
        Content::MountShipped();
        ASSERT_TRUE(m_Store.loadBinary(Content::Read("data/module/alldatasheet/alldatasheet.bytes").value()));
    }

    CoreObjectManager m_Store;
    ManualClock m_Clock;
    // Built with the clock, so it has to be declared after it.
    World m_World{m_Clock};
};

} // namespace

TEST_F(CastTest, HasEffectsForEveryElementAndBuff)
{
    for (std::size_t i = 0; i < Names(Element()).size(); ++i)
        for (const auto find : {Cast::Projectile, Cast::MuzzleEffect, Cast::HitEffect, Cast::AreaEffect})
            EXPECT_TRUE(find(static_cast<Element>(i))) << Names(Element())[i];

    // One buff for each outcome; the last one has no effect, which is a valid answer and not an
    // error.
    const std::pair<int, std::string> cases[] = {
        {4100, "effects/buff/fire"}, {4010, "effects/buff/good"}, {4020, "effects/buff/bad"}, {4170, "none"}};
    for (const auto& [buff, name] : cases) {
        const Asset<Template> effect = Cast::BuffEffect(*m_Store.getCoreObject<CoreObjects::Buff>("Buff", buff));
        EXPECT_EQ(effect ? effect->Name() : "none", name);
    }
}

TEST_F(CastTest, HasAModelForEveryChestLureAndOutfit)
{
    for (const auto* chest : m_Store.getStaticCoreObjects<CoreObjects::ChestConfig>()) {
        const int type = static_cast<int>(chest->Type());
        const auto model = NeedAsset<Template>("resource/chest/Chest" + std::to_string(type));
        // The prefab states its own type, so a model saved under another chest's number is
        // noticed.
        EXPECT_EQ(model->Root().Get<ChestPrefab>()->ChestType(), type);
    }
    for (const auto* lure : m_Store.getStaticCoreObjects<CoreObjects::Lure>())
        for (const std::string prefix : {"resource/lure/", "resource/lure/Agent_"})
            EXPECT_TRUE(LoadAsset<Template>(prefix + lure->Icon())) << prefix << lure->Icon();
    // Each outfit item needs a model for both bodies, except those of the type Body, which may
    // lack one.
    for (const auto* item : m_Store.getStaticCoreObjects<CoreObjects::OutfitItem>())
        for (const char* body : {"_WM", "_BF"})
            EXPECT_TRUE(item->Type() == CoreObjects::EOutfitType::Body ||
                        LoadAsset<Template>("outfit/item/" + item->Prefab() + body))
                << item->Prefab() << body;
}

TEST_F(CastTest, APlayerFiresOnceFromTheMuzzleOfTheWeaponInHand)
{
    SceneObject& player = Instantiate(*Cast::Model(200110));
    UnitModel& body = *player.Get<UnitModel>();
    // The weapon becomes a child of the gun point, as if the player held it.
    const SceneObject& weapon = Instantiate(*Cast::Model(205310), &body.Point(UnitModel::GunPoint));
    const SceneObject& muzzle = body.Point(UnitModel::ProjectPoint);
    // The point for projectiles must now lie on the weapon and not on the body.
    EXPECT_TRUE(muzzle.IsWithin(weapon));

    std::vector<Vec3> aims;
    // Turns the forward axis by the muzzle's rotation at the moment of the strike, which gives the
    // direction of the shot.
    body.OnStrike.Add(body, [&] { aims.push_back(muzzle.WorldRotation() * Vec3(0, 0, 1)); });
    player.Get<Animator>()->Play("ATTACK1");
    // Two seconds in steps of 1/60, enough for the attack to end. The clock moves before each
    // frame, which otherwise would see no time pass.
    for (int frame = 0; frame < 120; ++frame) {
        m_Clock.Advance(1.0 / 60);
        m_World.Frame();
    }
    ASSERT_EQ(aims.size(), 1u);
    // A z of 0.95 allows about 18 degrees off straight ahead.
    EXPECT_GT(aims[0].z, 0.95f);
    EXPECT_FALSE(player.Get<Animator>()->Playing());
}
