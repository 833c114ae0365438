#include "progression/deck/deck_windows.h"

#include "battle/battle_module.h"
#include "coreobjects/global_string.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "net/client/matches/matchmaking.h"
#include "net/client/matches/pvp.h"
#include "progression/deck/battle_deck_window.h"
#include "progression/pvp/pvp_page.h"
#include "ui/windows/message_box.h"

namespace {

RoutineOf<UIPVEDeck*> OpenDeckWindow()
{
    co_await ShowWindow<UIPVEDeck>("PVEDECK_UI");
    co_return UIWindowManager::FindWindow<UIPVEDeck>("PVEDECK_UI");
}

Routine Do_ShowPVEDeckUI(CoreID mission, std::shared_ptr<CPlace> place)
{
    UIPVEDeck* const window = co_await OpenDeckWindow();
    window->AssignByPVE(mission, place);
}

Routine Do_ShowCampaignDeckUI(CoreID mission)
{
    UIPVEDeck* const window = co_await OpenDeckWindow();
    window->AssignByCampaign(mission);
}

Routine Do_ShowPVPDeckUI(std::int64_t opponentAccID, std::string opponentName)
{
    const auto deck = co_await RequestAnswer(WLClient::PVPPreBattle, opponentAccID);
    const bool hasLeft = !UILobby::Instance->CheckIsInPage(UIPVP::Instance);
    if (deck.isError() || deck.data().opponentCardDeck == CoreID::Empty || hasLeft)
        co_return;
    UIPVEDeck* const window = co_await OpenDeckWindow();
    window->AssignByPVP(opponentAccID, deck.data().opponentCardDeck, opponentName);
}

Routine Do_Simulate(KSGlobalEnum::RACE_TYPE opponentRace)
{
    if (CheckDeckComplete())
        WLBattle::Start(BattleSession::ForPractice(opponentRace));
    co_return;
}

Routine Do_SimulateField(KSGlobalEnum::RACE_TYPE opponentRace)
{
    WLBattle::Start(BattleSession::ForFieldPractice(opponentRace));
    co_return;
}

} // namespace

void ShowPVEDeckUI(CoreID mission, std::shared_ptr<CPlace> place)
{
    UILobby::Instance->PostWork(Do_ShowPVEDeckUI(std::move(mission), std::move(place)));
}

void ShowCampaignDeckUI(CoreID mission) { UILobby::Instance->PostWork(Do_ShowCampaignDeckUI(std::move(mission))); }

void ShowPVPDeckUI(std::int64_t opponentAccID, std::string opponentName)
{
    UILobby::Instance->DoWork(Do_ShowPVPDeckUI(opponentAccID, std::move(opponentName)));
}

void ShowExerciseWindow() { UILobby::Instance->DoWork(ShowWindow("EXERCISE_WINDOW")); }

void Simulate(KSGlobalEnum::RACE_TYPE opponentRace) { UILobby::Instance->PostWork(Do_Simulate(opponentRace)); }

void SimulateField(KSGlobalEnum::RACE_TYPE opponentRace)
{
    UILobby::Instance->PostWork(Do_SimulateField(opponentRace));
}

bool CheckDeckComplete()
{
    if (WLClient::isMatchAvailable())
        return true;
    UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::MATCH_DECK_NOT_COMPLETED), 2);
    return false;
}
