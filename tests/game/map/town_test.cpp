#include "datacenters/arenas.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "map/town/town_page.h"
#include "server/economy/goods.h"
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

TEST_F(MapTest, TheLureBadgeFollowsTheBackpack)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { player.Account.LureBackpack({}); });
    m_Game.Wait(0.5);
    EXPECT_FALSE(m_Game.IsShown("Town/Lures/Badge"));
    EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"Lure", 570010}, 1}}}); });
    m_Game.WaitFor("Town/Lures/Badge");
}
