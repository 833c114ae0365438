/*
 * Asks guide triggers written as YAML whether they hold, and compares the answers with a table.
 * Every test first brings the game into a known state, through stored settings, cached data, edits
 * of the player or a running fight, and then hands its cases to Check. Check builds a fresh
 * trigger for each case through Test, so no case depends on the one before. Where the same trigger
 * appears in two tables of one test, something was done in between that has to change its answer.
 */
#include "capture/ar/ar_mode.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "engine/services/stored_settings.h"
#include "kit/user_data.h"
#include "server/economy/goods.h"
#include "tests/game/guide/guide_test.h"

using namespace Guides;

namespace {

struct GuideTriggers : GuideTest
{
    struct Case
    {
        std::string Yaml;
        bool Expected;
    };

    static bool Test(const std::string& yaml)
    {
        // The trigger's kind comes from the text itself, by its leading key such as Core or Card,
        // so one function serves all kinds.
        GuidePart<GuideTrigger> trigger;
        ReadValue(trigger, DataNode::FromYaml(yaml, "trigger"));
        return trigger->TestTriggered();
    }
    static void Check(const std::vector<Case>& cases)
    {
        // EXPECT_EQ goes on after a failure, so one run reports all wrong cases; the text printed
        // with them tells which they are.
        for (const Case& test : cases)
            EXPECT_EQ(Test(test.Yaml), test.Expected) << test.Yaml;
    }
};

std::string Core(std::string_view source, std::string_view type, std::string_view condition, std::string_view key,
                 std::string_view value)
{
    // Doubled braces come out as single ones. The value is quoted so that an empty one stays an
    // empty string, where YAML would read a bare gap as null, and so that 7 arrives as text
    // whatever the ValueType.
    return Format("Core: {{ Source: {0}, ValueType: {1}, Condition: {2}, Key: {3}, Value: '{4}' }}", source, type,
                  condition, key, value);
}

TEST_F(GuideTriggers, ValuesAreComparedByTheirType)
{
    EnterLobby();
    // The bit conditions take a position counted from 1, not a mask. 4 is binary 100, so its third
    // bit is set, while 4 & 3 would be 0. In -1 all bits are set, so position 32, the highest of
    // an int, is found too.
    StoredSettings::SetInt("Four", 4);
    StoredSettings::SetInt("Negative", -1);
    // The Guide source finds this under the key Word alone; the prefix belongs to the stored name.
    StoredSettings::SetText("GuideSystem:Word", "open@later");
    KSGameData.SetData("Half", 2.5);
    KSGameData.SetData("Name", "Juno");
    EditPlayer([](ServerPlayer& player) { player.Account.Level(7); });
    // A missing number isn't taken for 0, so LargeEquals 0 fails, yet a missing text does count as
    // different from x. Text that can't be read as a number fails its comparison on either side,
    // even NotEquals. The last two cases need an empty AND and an empty OR to answer differently:
    // joined by AND they give false, joined by OR true.
    Check({{Core("Account", "Integer", "Equals", "Level", "7"), true},
           {Core("Account", "Number", "Less", "Level", "6.5"), false},
           {Core("GameConfig", "Integer", "Large", "MaxChestCount", "0"), true},
           {Core("PlayerPrefs", "Integer", "BitContains", "Four", "3"), true},
           {Core("PlayerPrefs", "Integer", "BitNotContains", "Four", "3"), false},
           {Core("PlayerPrefs", "Integer", "BitContains", "Negative", "32"), true},
           {Core("PlayerPrefs", "Integer", "LargeEquals", "Missing", "0"), false},
           {Core("PlayerPrefs", "String", "HasKey", "Missing", ""), false},
           {Core("PlayerPrefs", "String", "NotEquals", "Missing", "x"), true},
           {Core("Guide", "String", "Contains", "Word", "open@"), true},
           {Core("Guide", "String", "NotContains", "Word", "open@"), false},
           {Core("Cache", "Number", "LessEquals", "Half", "2.5"), true},
           {Core("Cache", "Number", "Less", "Half", "word"), false},
           {Core("Cache", "Number", "Less", "Name", "3"), false},
           {Core("Cache", "Integer", "NotEquals", "Name", "3"), false},
           {"AND: { Triggers: [{ AND: {} }, { OR: {} }] }", false},
           {"OR: { Triggers: [{ AND: {} }, { OR: {} }] }", true}});
}

TEST_F(GuideTriggers, TheLobbyIsAsked)
{
    EnterLobby();
    EditPlayer([](ServerPlayer& player) {
        // 90 seconds lie between the two limits asked below: more than 1 minute, but less than 2.
        player.Account.CreateDate(player.Server.UtcSeconds() - 90);
        Grant(player, {.Things = {{{"Card", 202320}, 1}}});
    });
    StoredSettings::SetInt("PlayerTrophy", 9);
    // An hour ago, asked with 59 and 61 minutes, which leaves a minute to spare for the time the
    // test itself takes.
    StoredSettings::SetInt("GuideSystem:Then", Time::UtcSeconds() - 3600);
    KSGameData.SetData("Chosen", 202320);
    // The ID is read from the first assigned mission instead of being written down, so the player
    // must have at least one.
    const std::string missions = std::to_string(
        CoreObjects::MissionEntity::Resolve(DataCenter::Account().MissionAssignBackpack()[0].ID)->Template());
    // Some cases would hold for any number and are false for another reason. A count of at least 0
    // fails because its finder, Nowhere, finds nothing, and a life of at most 1 fails because no
    // capture is running. The card in the current deck isn't in the backpack, so those two
    // conditions exclude each other here.
    Check({{"CampaignProgress: { CmpType: Equals, Count: 0 }", true},
           {"CampaignProgress: { CmpType: Great, Count: 0 }", false},
           {"CardAvailableCount: { CardType: ARMY, CmpType: Equals, Count: 1 }", true},
           {"CardAvailableCount: { CardType: BUILDING, CmpType: Great, Count: 1 }", false},
           {"CheckAccountCreateTime: { Minutes: 1, CmpType: Great }", true},
           {"CheckAccountCreateTime: { Minutes: 2, CmpType: GreatEquals }", false},
           {"CompareEpochSecondsKey: { _IsGuideKey: true, _KeyName: Then, Minutes: 59, CmpType: Great }", true},
           {"CompareEpochSecondsKey: { _IsGuideKey: true, _KeyName: Then, Minutes: 61, CmpType: Great }", false},
           {"BranchBountyCount: { CmpType: GreatEquals, Count: 0, Finder: Nowhere }", false},
           {"Card: { Finder: { CardID: 202320 }, Condition: [Obtained, CurrentDeck] }", true},
           {"Card: { Finder: { Source: Cache, CacheKey: Chosen }, Condition: [Backpack] }", false},
           {"Card: { Finder: { CardID: 202320 }, Condition: [ReadyToActivate] }", false},
           {"Card: { Finder: { CardID: 202320 }, Condition: [ReadyToEvolution] }", false},
           {"ArenaChange", true},
           {"Chest: { ChestID: 520001001 }", true},
           {"Chest: { ChestID: 520001002 }", false},
           {"Mission: { CheckType: Assign, MissionID: " + missions + " }", true},
           {"Mission: { CheckType: Count, Count: 99, MissionID: " + missions + " }", false},
           {"Weapon: { WeaponID: 205020 }", true},
           {"CheckLobbyPage: { PageType: Map }", true},
           {"CheckLobbyPage: { PageType: Shop }", false},
           {"WindowIsTop: { WindowName: SETTING_WINDOW }", false},
           {"CheckLocationSetting", true},
           {"CheckPermission: { Type: Location }", true},
           {"CheckPermission: { Type: Location, TriggerByDenied: true }", false},
           {"ShouldAskPermission: { Type: Location }", false},
           {"CheckPlatform: { platform: 8 }", false},
           {"CheckARInited", false},
           {"CheckCaptureAgentLife: { CmpType: LessEquals, Fraction: 1 }", false}});
    m_Game.Tap("Strip/Settings");
    m_Game.WaitFor("SETTING_WINDOW");
    // The same question was answered with false above, before the window was opened.
    Check({{"WindowIsTop: { WindowName: SETTING_WINDOW }", true}});
}

TEST_F(GuideTriggers, TheCaptureIsAsked)
{
    StartFight();
    CaptureUtility::ChangeAlienActionSpeed(1000);
    // The last three answers depend on the device, so they are compared with what KSARManager
    // itself says instead of a fixed value.
    Check({{"CheckCaptureAgentLife: { CmpType: Equals, Fraction: 1 }", true},
           {"CheckCaptureAlienLife: { CmpType: Less, Fraction: 1 }", false},
           {"CheckCaptureAgentAmmo: { CmpType: Great, Fraction: 0.5 }", true},
           {"CheckCaptureAgentFiredCount: { CmpType: Equals, FiredCount: 0 }", true},
           {"CheckCaptureStatus: { status: DEATH }", false},
           {"CheckARInited", true},
           {"CheckARSupport", KSARManager::IsSupported()},
           {"CheckPermission: { Type: Camera }", KSARManager::CheckPermission()},
           {"ShouldAskPermission: { Type: Camera }", KSARManager::ShouldAskPermission()}});
    // One hit has to change two answers from the table above: the alien's life is no longer full,
    // and the count of shots goes from 0 to 1. The wait gives the shot time to take effect.
    FireAt(KSWeakness::EType::Critical);
    m_Game.Wait(1);
    Check({{"CheckCaptureAlienLife: { CmpType: Less, Fraction: 1 }", true},
           {"CheckCaptureAgentFiredCount: { CmpType: Equals, FiredCount: 1 }", true}});
}

} // namespace
