// What is written to the event log as the player plays.
#include "app/analytics/analytics.h"
#include "app/analytics/attribution.h"
#include "app/analytics/currency_flow.h"
#include "app/analytics/event_log.h"
#include "app/module_manager.h"
#include "app/web/invitation_links.h"
#include "base/strings.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/campaign.h"
#include "datacenters/data_center.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "net/client/all_requests.h"
#include "net/client/traffic.h"
#include "tests/game/game_test.h"

namespace {

using namespace KSDeltaDNAHelper;

class Analytics : public GameTest
{
protected:
    // The events since the last call.
    std::vector<DataNode> Take()
    {
        std::vector<DataNode> events;
        const std::string text = Files::Read(EventLog::File()).value_or("");
        for (const std::string_view line : Strings::Split(text, '\n')) {
            if (!line.empty())
                events.push_back(DataNode::FromJson(line, "events"));
        }
        std::filesystem::remove(EventLog::File());
        return events;
    }

    // Each one's name, followed by those of the given parameters that it has.
    std::vector<std::string> Take(std::initializer_list<std::string_view> parameters)
    {
        std::vector<std::string> lines;
        for (const DataNode& event : Take()) {
            lines.push_back(event.Find("eventName")->Scalar());
            for (const std::string_view name : parameters) {
                if (const DataNode* const value = event.Find("eventParams")->Find(name))
                    lines.back() += " " + value->Scalar();
            }
        }
        return lines;
    }

    using Lines = std::vector<std::string>;
};

TEST_F(Analytics, MilestonesAreSentOnceAndNothingWithoutConsent)
{
    m_Game.Reach("lobby");
    EXPECT_EQ(Take({}), (Lines{"App Open", "Onboarding - Account Creation", "Onboarding - Tutorial Complete"}));
    RestartBoth();
    EXPECT_EQ(Take({}), Lines{"App Open"});

    WLModuleManager::Settings().EnableAttribution = false;
    KSAppsFlyer::TryLogFirstAchievement();
    WLModuleManager::Settings().EnableAttribution = true;
    StoredSettings::Delete(KSGlobalDefine::SAVEKEY_POLICIES_ACCEPTED);
    KSAppsFlyer::TryLogFirstAchievement();
    Log_levelUp(2);
    EXPECT_EQ(Take({}), Lines{});
    StoredSettings::SetText(KSGlobalDefine::SAVEKEY_POLICIES_ACCEPTED, "True");
    KSAppsFlyer::TryLogFirstAchievement();
    EXPECT_EQ(Take({}), Lines{"Received First Achievement"});
    KSAppsFlyer::TryLogPromptToPlayFirstGame();
    KSAppsFlyer::TryLogPromptToPlayFirstGame();
    EXPECT_EQ(Take({}), Lines{"Onboarding - Prompt to Play First Game"});
}

TEST_F(Analytics, TheFileStaysBounded)
{
    m_Game.Reach("lobby");
    for (int i = 0; i < 100; ++i)
        Log_screenChange(std::string(10'000, 'x'));
    EXPECT_LE(std::filesystem::file_size(EventLog::File()), EventLog::MaxFileSize);
    EXPECT_FALSE(Take().empty());
}

TEST_F(Analytics, AChestThatArrivesBeforeItsPurchaseIsConfirmedDoesNotHideThePrice)
{
    m_Game.Reach("lobby");
    Take();
    CoreObjects::Account& account = *WLClient::Account();
    CutLink(); // The answers are faked here.
    WLClient::BuyShopItem(CoreObjects::EShopType::Chest, 540301, 1);
    account.Diamond(account.Diamond() - 160);
    account.Gold(account.Gold() + 100);
    WLClient::NetOpenChestAck chest{};
    chest.errorCode = WLClient::ErrorCode::SUCCEED;
    chest.resource = 100;
    WLClient::Receive(std::move(chest));
    WLClient::Traffic::Current().OnReceived(WLClient::NetBuyShopItemAck::Op, WLClient::ErrorCode::SUCCEED);
    EXPECT_EQ(Take({"currencyType", "currencyFlow", "currencyQuantity", "currencySource", "Amount Spent"}),
              (Lines{"consumablesFlow soft_currency bought 100 :ShopItem:540301", "spent gems 160",
                     "consumablesFlow hard_currency used -160 :ShopItem:540301"}));
    Log_consumablesFlowResources(eKS_Log_ConsumableFlowSource::shopItem, eKS_Log_ConsumableFlow::bought);
    EXPECT_EQ(Take({}), Lines{});
}

TEST_F(Analytics, ABattlesEndIsLinkedToItsStart)
{
    m_Game.Reach("lobby");
    Take();
    const CoreObjects::Mission& stage = *KSGameTools::CampaignStages().at(0);
    Log_acceptMission(stage, eKS_Log_MissionStatus::accepted); // Not for the campaign.
    Log_battleStart(eKS_Log_BattleType::rpg, stage.ID());
    m_Game.SkipTime(90);
    Log_battleEnd(
        {.Result = CoreObjects::EBattleResult::Exit, .Mission = stage.ID(), .DamageDone = -350, .OpponentID = "0"});

    const std::vector<DataNode> events = Take();
    ASSERT_EQ(events.size(), 2);
    const auto value = [&](int event, std::string_view name) {
        return events[event].Find("eventParams")->Find(name)->Scalar();
    };
    const auto* const deck =
        ResolveID<CoreObjects::CardDeck>(WLClient::Account()->DeckList()[WLClient::Account()->Deck()]);
    const auto* const battle = ResolveID<CoreObjects::Battle>(stage.Battle().First());
    for (const int event : {0, 1}) {
        EXPECT_EQ(value(event, "missionID"), std::to_string(stage.SerialNumber()));
        EXPECT_EQ(value(event, "allyUsed_3"), GetAllyUsedCardName(deck->CardList()[3]));
        EXPECT_EQ(value(event, "allyLevel_4"), "0");
    }
    EXPECT_EQ(value(0, "battleID").size(), 36);
    EXPECT_EQ(value(1, "battleID"), value(0, "battleID"));
    EXPECT_EQ(value(1, "battleDuration"), "90");
    EXPECT_EQ(value(1, "battleResult"), "false");
    EXPECT_EQ(value(1, "damageDone"), "350");
    EXPECT_TRUE(value(1, "opponent_allyUsed_1").ends_with(Format("({0})", battle->Cards().at(0).Card)));
}

TEST_F(Analytics, EveryOtherEventFitsTheCatalogue)
{
    m_Game.Reach("lobby");
    Take();
    const CoreObjects::Card& alien = *CoreObjects::Card::Resolve(202320);
    CoreObjects::Mission& boss = *KSGameTools::CampaignStages().at(0);
    boss.Type(CoreObjects::EMissionType::Boss);
    CoreObjects::LureEntity::Resolve(-999)->Template(570010);
    Log_upgrade(alien);
    Log_evolve(alien);
    Log_collect(*CoreObjects::Item::Resolve(141000020), eKS_Log_ConsumableFlowSource::Battle_Bounty);
    Log_alienLevelUp(3, alien);
    Log_lureActivated(-999);
    Log_acceptMission(boss, eKS_Log_MissionStatus::deny);
    Log_completeMission(boss, eKS_Log_MissionStatus::exit);
    Log_changeAvatar({.Gender = "Female"});
    Log_pvpBattle("Vega", 40);
    Log_levelUp(4);
    Log_viewShopItem(7);
    WLClient::TutorialStepsSync(CoreObjects::ETutorialStepsType::Steps, 120);
    EXPECT_EQ(Take({"entityCatagory", "entityID", "collectSource", "alienID", "lureID", "missionSource", "status",
                    "gender", "famePoints", "levelReached", "itemID", "stepID"}),
              (Lines{"upgrade Energized 202320", "evolve Energized 202320",
                     "collect evolution material 141000020 Battle_Bounty", "alienLevelUp Vega(202320)",
                     "lureActivated -999", "acceptMission Bounty deny", "completeMission Bounty exit",
                     "changeAvatar Female", "pvpBattle 40", "levelUp 4", "viewShopItem 7", "tutorial Steps:120"}));

    StoredSettings::SetText(KSGlobalDefine::SAVEKEY_DL_INVITATION_SRC_ACCOUNT, "7");
    KSDynamicLinksHandler::Instance->OnInvitationLinkEvent();
    m_Game.Wait(1);
    EXPECT_EQ(Take({"inviteSource"}), Lines{"friendInviteSent source"});
}

} // namespace
