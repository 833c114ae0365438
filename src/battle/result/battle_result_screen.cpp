#include "battle/result/battle_result_screen.h"

#include "app/analytics/attribution.h"
#include "battle/battle_module.h"
#include "battle/result/result_report.h"
#include "kit/event_bus.h"
#include "lobby/lobby_work.h"
#include "net/client/connection.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(BattleResultScreen, "BattleResultScreen");

void BattleResultScreen::OnFirstFrame()
{
    if (!WLBattle::Instance)
        return;
    const bool isMatch = WLBattle::Instance->Rules().Turns != BattleKindRules::TurnSource::Local;
    StartTask(isMatch ? ShowMatchResult() : ShowBattleResult());
}

Routine BattleResultScreen::WaitForContinue()
{
    SetActive(m_Continue, true);
    while (m_Continue->Active())
        co_await NextFrame();
}

Routine BattleResultScreen::ShowMatchResult()
{
    WLBattle& battle = *WLBattle::Instance;
    co_await m_Summary->Show(&battle);
    co_await WaitForContinue();
    if (battle.Rules().Turns == BattleKindRules::TurnSource::Server)
        WLClient::Disconnect();
    if (battle.Session().Kind == BattleKind::Live)
        KSAppsFlyer::Log("Finish Game");
    battle.NotifyExit();
}

Routine BattleResultScreen::ShowBattleResult()
{
    WLBattle& battle = *WLBattle::Instance;
    const BattleSession& session = battle.Session();
    ResultReport& report = battle.Report();
    const bool hasWon = report.HasWon();

    if (hasWon) {
        m_Victory->Show(report, session.MissionCoObj());
        if (report.IsCampaign())
            co_await m_Victory->ShowStars(report.Stars());
    } else {
        m_Defeat->Show(session);
    }

    if (battle.Rules().Report != BattleKindRules::ReportTo::Nobody) {
        co_await Until([&] { return report.IsAnswered(); });
        if (report.IsAccepted()) {
            (hasWon ? m_Victory->Trophies() : m_Defeat->Trophies()).ShowIfChanged(report.TrophyChange());
            if (session.Kind == BattleKind::Mission) {
                KSEventManager::SendEvent(EGameEvent::BATTLE_ENTER_RESULT);
                if (!battle.IsAbort())
                    KSEventManager::SendEvent(hasWon ? EGameEvent::BATTLE_ENTER_RESULT_WIN
                                                     : EGameEvent::BATTLE_ENTER_RESULT_LOSE);
            }
        } else if (hasWon) { // The rewards shown weren't granted.
            const std::string refused = KSGlobalString::SVError(report.Request()), ok = WLClientAssistant::OKButton();
            co_await UIMessage::Instance->WaitClick(refused, ok, 2.0f, false);
            co_await report.RevealChests();
            co_return battle.NotifyExit();
        } else {
            ShowRequestError(report.Request());
        }
    }

    co_await WaitForContinue();
    co_await report.RevealChests();
    battle.NotifyExit();
}
