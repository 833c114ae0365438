#include "progression/deck/battle_deck_window.h"

#include "app/analytics/analytics.h"
#include "app/content/content_collection.h"
#include "battle/battle_module.h"
#include "cards/card_requests.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "datacenters/level_scaling.h"
#include "engine/services/stored_settings.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"
#include "lobby/lobby.h"
#include "map/map_access.h"
#include "map/map_world.h"
#include "map/reports/place_reports.h"
#include "net/client/account_cache.h"
#include "net/client/matches/pvp.h"
#include "net/client/missions.h"
#include "progression/deck/battle_deck_card.h"
#include "progression/deck/deck_windows.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(UIPVEDeck, "PVEDeckWindow");

namespace {

using CoreObjects::CardDeck;
using CoreObjects::Mission;

const CardDeck* OwnDeck(int index)
{
    return index < 0 ? nullptr : ResolveID<CardDeck>(DataCenter::Account().DeckList()[index]);
}

WLNetUpdateDeck DeckChoice(int index)
{
    WLNetUpdateDeck update{index, {}};
    if (const CardDeck* const deck = OwnDeck(index)) {
        update.DeckList.push_back({index, static_cast<int>(deck->Race()), {}});
        for (const auto* const card : ResolveAll<CoreObjects::CardEntity>(deck->CardList()))
            update.DeckList[0].CardList.push_back(card->Template());
    }
    return update;
}

// A retry rereads the position.
WLClient::NetAsyncOperation AcceptOpponentsMission(const UIPVEDeck::Opponent& opponent)
{
    const LatLng here = KSMapsExt::GetLatLng();
    const CPlace* const place = opponent.Place.get();
    return WLClient::MissionAccept(here.Lat, here.Lng, place ? place->CellID : 0, place ? place->ID : "",
                                   opponent.MissionCID);
}

// These two return false, with a message on the screen, when the server refuses.

RoutineOf<bool> AskForMission(UIPVEDeck::Opponent opponent)
{
    const auto accept = co_await RequestAnswer(AcceptOpponentsMission, opponent);
    if (accept.isError())
        KSGameWorld::ShowMissionAcceptError(accept.error());
    co_return !accept.isError();
}

RoutineOf<bool> AskForPVP(UIPVEDeck::Opponent opponent)
{
    bool isRefused = opponent.OpponentAccID >= 0; // The server's accounts have negative serials.
    if (!isRefused) {
        const auto request = co_await RequestAnswer(WLClient::PVPRequest, opponent.OpponentAccID);
        isRefused = request.isError();
    }
    if (isRefused)
        ShowRequestError(ClientErrors::PVPRequest);
    co_return !isRefused;
}

BattleSession MissionBattle(const UIPVEDeck::Opponent& opponent)
{
    const CoreID& mission = opponent.MissionCID;
    const CPlace* const place = opponent.Place.get();
    KSDeltaDNAHelper::Log_acceptMission(*Mission::Resolve(mission.ID), eKS_Log_MissionStatus::accepted);
    KSDeltaDNAHelper::Log_battleStart(eKS_Log_BattleType::rpg, mission);
    KSGameData.SetData(LastBattleTypeKey, std::string(place ? "pve" : "campaign"));
    if (place) {
        KSMapsExt::PlayableLocationsService().ReportInteractedPlace(place->PlayableLocationsType, place->ID);
        StoredSettings::SetText(KSGlobalDefine::SAVEKEY_ENTER_PVE_PLACE_ID, place->ID);
    } else {
        StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_PLAY_CAMPAIGN_ID, static_cast<std::int32_t>(mission.ID));
    }
    KSGameTools::AccountCache(false);
    return BattleSession::ForMission(place ? place->ID : "", mission);
}

BattleSession PVPBattle(const UIPVEDeck::Opponent& opponent)
{
    KSGameData.SetData(LastBattleTypeKey, std::string("pvp"));
    KSDeltaDNAHelper::Log_battleStart(eKS_Log_BattleType::pvp);
    KSDeltaDNAHelper::Log_pvpBattle(opponent.OpponentName, DataCenter::Account().Trophy());
    return BattleSession::ForPVP();
}

} // namespace

void UIPVEDeck::AssignByPVE(const CoreID& missionCID, std::shared_ptr<CPlace> place)
{
    const Mission* const mission = Mission::Resolve(missionCID.ID);
    const bool namesBattle = mission && !mission->Battle().empty();
    const auto* const battle = namesBattle ? ResolveID<CoreObjects::Battle>(mission->Battle().First()) : nullptr;
    if (!battle) {
        const std::int64_t missing = namesBattle ? mission->Battle().First().ID : missionCID.ID;
        UIMessage::Instance->PopHint(Format(WLLocalization::Get(KSGlobalString::ERROR), missing), 2);
        return Close();
    }
    std::vector<CoreObjects::ScriptedCard> cards = battle->Cards();
    if (place)
        for (CoreObjects::ScriptedCard& card : cards)
            card.Level =
                KSLevelLinearDataCenter::GetLinearLevel(DataCenter::Account().Level(), mission->Type(), card.Level);

    m_Opponent = {.MissionCID = missionCID, .Place = std::move(place)};
    SetText(m_TitleText, WLLocalization::Get(mission->Name().First().ID));
    UIPVEDeckCard::ShowRow(*m_OpponentCards, cards);
    ShowLeader(battle);
    SetMyDeck();
}

void UIPVEDeck::AssignByPVP(std::int64_t opponentAccID, const CoreID& opponentCardDeck, std::string opponentName)
{
    const CardDeck* const deck = ResolveID<CardDeck>(opponentCardDeck);
    if (!deck)
        return Close();
    SetText(m_TitleText, opponentName);
    m_Opponent = {.OpponentAccID = opponentAccID, .OpponentName = std::move(opponentName)};
    UIPVEDeckCard::ShowRow(*m_OpponentCards, *deck, false);
    ShowLeader(nullptr);
    SetMyDeck();
}

void UIPVEDeck::ShowLeader(const CoreObjects::Battle* battle)
{
    SetActive(m_Leader, battle != nullptr);
    SetActive(m_Versus, !battle);
    if (!battle)
        return;
    const WLCard& leader = WLAssets::GetCard(battle->Display().First().ID);
    SetText(m_Leader, Format("<b>{0}:</b> {1}", leader.name(), leader.description()));
}

void UIPVEDeck::SetMyDeck()
{
    ShowDeck(DataCenter::Account().Deck());
    m_Group->Select(m_Deck);
    m_BattleBtn->Interactable(true);
}

void UIPVEDeck::ShowDeck(int index)
{
    m_Deck = index;
    if (const CardDeck* const deck = OwnDeck(index))
        UIPVEDeckCard::ShowRow(*m_PlayerCards, *deck, true);
    else
        UIPVEDeckCard::ShowRow(*m_PlayerCards, {});
}

void UIPVEDeck::OnToggle(int index)
{
    if (index < 0 || index == m_Deck)
        return;
    if (!m_BattleBtn->Interactable())
        return m_Group->Select(m_Deck); // It is in the battle that the server is being asked for.
    ShowDeck(index);
    UpdateDeck(DeckChoice(index));
}

void UIPVEDeck::OnGUIBattle()
{
    m_BattleBtn->Interactable(false);
    UILobby::Instance->PostWork(Do_Battle(*this, m_Opponent, m_Deck));
}

void UIPVEDeck::OnGUIShowAdvantageUI() { ShowAdvantageUI(); }

// The deck is settled and checked first, so that the server never accepts a battle that can't start.
Routine UIPVEDeck::Do_Battle(Ref<UIPVEDeck> window, Opponent opponent, int deck)
{
    if (DataCenter::Account().Deck() != deck) {
        const WLNetUpdateDeck choice = DeckChoice(deck);
        co_await Do_UpdateDeck(choice);
    }
    const bool isPVP = opponent.MissionCID == CoreID::Empty;
    const auto ask = isPVP ? AskForPVP : AskForMission;
    bool isAccepted = false;
    if (CheckDeckComplete())
        isAccepted = co_await ask(opponent);
    if (!window || !UIWindowManager::Instance->IsStacked(*window))
        co_return; // The player has closed it instead of waiting any longer.
    if (!isAccepted)
        co_return window->SetMyDeck();
    UIWindowManager::PopAllWindows();
    WLBattle::Start(isPVP ? PVPBattle(opponent) : MissionBattle(opponent));
}
