#include "app/tools/models.h"
#include "datacenters/arenas.h"
#include "driver/object_query.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "map/aliens/map_alien.h"
#include "map/town/town_page.h"
#include "server/economy/goods.h"
#include "server/matches/trophies.h"
#include "tests/game/map/map_test.h"
#include "ui/scene_guide.h"

TEST_F(MapTest, TheEmblemOfANewArenaAppearsOnItsOwn)
{
    m_Game.Reach("lobby");
    const int arena = KSArenaConfigDataCenter::GetArena(Player().Account.Trophy());
    StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_LASTARENA, arena + 1);
    UITownPage::Instance->Initial();
    EXPECT_FALSE(m_Game.IsShown("Town/ArenaInfo/Emblem"));
    UIGuide::RunCurrent();
    m_Game.WaitFor("Town/ArenaInfo/Emblem");

    UITownPage::Instance->Initial(); // The next lobby doesn't present it again.
    EXPECT_TRUE(m_Game.IsShown("Town/ArenaInfo/Emblem"));
}

TEST_F(MapTest, TheEmblemFollowsTrophiesThatOthersHaveTaken)
{
    const auto showsArena = [this](int arena) {
        const Ref<Image> emblem = m_Game.WaitFor("Town/ArenaInfo/Emblem").Get<Image>();
        return emblem->Sprite() == KSGameTools::Arena2Sprite(arena);
    };
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { player.Account.Trophy(310); });
    m_Game.WaitUntil("the second arena", [&] { return showsArena(2); });
    m_Server->Transactions.Run([this] { MoveTrophies(Player(), -20); });
    m_Game.WaitUntil("the first arena", [&] { return showsArena(1); });
}

TEST_F(MapTest, TheLureBadgeFollowsTheBackpack)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { player.Account.LureBackpack({}); });
    m_Game.Wait(0.5);
    EXPECT_FALSE(m_Game.IsShown("Town/Lures/Badge"));
    EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"Lure", 570010}, 1}}}); });
    m_Game.WaitFor("Town/Lures/Badge");
}

TEST_F(MapTest, StreetsThatAreMadeUpOrStillLoadingAreLabelledInPlaceOfTheMapsCredit)
{
    GpsInterface::SimulationStart = LatLng{52.52, 13.40};
    m_Game.Reach("map");
    const std::string madeUp = m_Game.Text("Town/Attribution");
    EXPECT_TRUE(madeUp.ends_with("these streets are made up."));
    KSMapsExt::GpsInterface().Teleport({52.62, 13.40});
    m_Game.WaitForText("Town/Attribution", "Loading…");
    m_Game.WaitForText("Town/Attribution", madeUp);
}

TEST_F(MapTest, NoControlCoversAnAlienInTheReachCircle)
{
    m_Game.Reach("map");
    for (const Kind kind : {Kind::Alien, Kind::Supply, Kind::Branch})
        KSMapsExt::RootOf(kind).Active(false);
    MapAlien& alien =
        *MapAlien::Spawn({CoreObjects::Card::Resolve(201020)}, KSGameWorld::Instance->AlienRoot(), {0, 0, 0});
    for (const Vec2 size : {Vec2(540, 960), Vec2(1600, 900)}) {
        m_Game.Resize(size);
        for (const float distance : {0.25f, 0.6f, 0.95f})
            for (float angle = 0; angle < 360; angle += 45) {
                const Vec3 way = FromEuler({0, angle, 0}) * Vec3(0, 0, distance * Avatar().AgentCircle());
                alien.Object().Position(Avatar().Position() + way);
                m_Game.Wait(0.1);
                const auto feet = ObjectQuery::ScreenPointOf(alien.Object().WorldPosition());
                ASSERT_TRUE(feet);
                m_Game.TapAt(*feet - Vec2(0, 8));
                EXPECT_EQ(KSZoomIn::Instance->ZoomInFlag, &alien)
                    << size.x << " wide, at " << distance << ", " << angle;
                alien.Object().Active(false); // Before the camera starts.
                m_Game.Wait(0.2);
                alien.Object().Active(true);
            }
    }
}
