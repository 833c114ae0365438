// The frames of a running battle, and its end up to the result.
#include "battle/battle_module.h"
#include "battle/hud/score/score_strip.h"
#include "battle/result/result_report.h"
#include "battle/scene/battle_scene.h"
#include "kit/localization.h"
#include "net/client/c_network_manager.h"

namespace {

constexpr double ServerTimeout = 10; // The timeout for a turn or the result, in real seconds.

} // namespace

Routine WLBattle::RunBattle()
{
    const std::function<void()> showFrame = [this] { ShowFrame(); };
    while (m_GameState == State::NORMAL) {
        if (m_Loop->IsFarBehind()) {
            m_Loop->FastForward();
            Scene().Rebuild();
            OnCaughtUp();
        }
        if (!m_Pause && !m_QuitState)
            m_Loop->Advance(Time::Delta(), showFrame);
        Scene().Interpolate(m_Loop->Blend());

        if (!m_Loop->IsBuffering())
            m_BufferingSince.reset();
        else if (!m_BufferingSince)
            m_BufferingSince = Time::Real();

        if (Battle().IsBattleFinish()) // The last units are still falling.
            ReportResult();
        if (Battle().IsOver() || m_IsCancelled) {
            ChangeState(State::FINISH);
        } else if (IsLinkLost()) {
            const std::string lost = WLLocalization::Get(1091040);
            co_await OnError(lost);
        } else {
            co_await NextFrame();
        }
    }
    co_await BattleFinish();
}

void WLBattle::ShowFrame()
{
    m_Runner->TakeEvents(m_Events);
    for (const BattleEvent& event : m_Events) {
        Scene().Show(event);
        OnEvent(event);
    }
    Scene().DoGameTurn();
}

bool WLBattle::IsLinkLost() const
{
    return m_BufferingSince && (!KESTOVA::Network::CNetworkManager::Instance().isConnected() ||
                                Time::Real() - *m_BufferingSince > ServerTimeout);
}

bool WLBattle::HasNetworkError() const
{
    return m_BufferingSince && Battle().GameFrame() > 0 && Time::Real() - *m_BufferingSince >= 0.5;
}

void WLBattle::OnDoubleGame() { AudioManager::PlayBGM(Scene().bscom().BattleFinal60BGM); }

void WLBattle::OnExtraGame()
{
    for (ScoreStrip* const score : m_GUI->GetInChildren<ScoreStrip>(true))
        score->OnExtraGame();
    AudioManager::PlayBGM(Scene().bscom().BattleExtraBGM);
}

void WLBattle::PlayCrownGet(Vec2 screenPosition, int side)
{
    for (ScoreStrip* const score : m_GUI->GetInChildren<ScoreStrip>(true))
        score->PerformGoal(screenPosition, side, side == 0 ? MainGoal() : RivalGoal());
}

Routine WLBattle::BattleFinish()
{
    m_Runner->SendMatchOver();
    ReportResult();
    Time::Scale(1);
    AudioManager::StopBGM(); // The fanfare, or the defeat's sound, comes alone.
    const double deadline = Time::Real() + ServerTimeout;
    co_await Seconds(1);
    if (Rules().Report == BattleKindRules::ReportTo::BattleServer) {
        while (!m_IsSettled && KESTOVA::Network::CNetworkManager::Instance().isConnected() && Time::Real() < deadline)
            co_await NextFrame();
    }
    if (m_IsCancelled) {
        const std::string doesNotCount = WLLocalization::Get(1079001);
        co_await OnError(doesNotCount);
    }

    SetActive(m_GUI, false);
    m_ResultAnimation->Object().Active(true);
    m_ResultAnimation->Play(HasWon() ? "YouWin" : IsDraw() ? "Draw" : "YouLose");
    if (HasWon())
        PlaySFX(m_VictorySound);
    co_await ShowVictoryOrDefeatCamera();
    m_ResultAnimation->Object().Active(false);
    ShowScreen(ResultScreen);
}

// Once, as soon as the player can see how it ends: he may close the game then.
void WLBattle::ReportResult()
{
    if (m_Report || Rules().Turns != BattleKindRules::TurnSource::Local)
        return;
    m_Report = std::make_shared<ResultReport>(m_Session, HasWon(), StarsOf(Battle(), m_Session.MainSide()));
    if (Rules().Report != BattleKindRules::ReportTo::Nobody)
        StartTask(m_Report->Send());
}

// After a draw each side sees its own team.
Routine WLBattle::ShowVictoryOrDefeatCamera()
{
    const int winner = HasWon() || IsDraw() ? m_Session.MainSide() : m_Session.OppSide();
    ShowViewBlack();
    Scene().ShowWinners(winner);
    co_await Scene().CameraMgr().PlayBattleResult(winner);
    if (HasWon())
        Scene().Cheer(winner == 0 ? WLClient::AudienceAction::HomeCheer : WLClient::AudienceAction::RoadCheer);
}
