#include "battle/matchmaking/match_wait_windows.h"

#include "app/start/loading_tip.h"
#include "base/format.h"
#include "battle/matchmaking/lobby_matches.h"
#include "coreobjects/global_string.h"
#include "kit/localization.h"

#include <cmath>

REGISTER_COMPONENT(UIGeneralMatchWindow, "GeneralMatchWindow");
REGISTER_COMPONENT(UIMatchCoin, "MatchCoin");
REGISTER_COMPONENT(UIMatchWindow, "MatchWindow");

// Matches of two

void UIGeneralMatchWindow::ShowWait(bool isInvited)
{
    SetImage(0, isInvited ? KSGlobalString::MATCH_WAIT_MATCHED : KSGlobalString::MATCH_FIND_OPPONENT);
    ShowMatch();
    if (isInvited)
        DisableClose();
}

Routine UIGeneralMatchWindow::ShowSuccess()
{
    SetImage(1, KSGlobalString::MATCH_SUCCESS);
    DisableClose();
    co_await Seconds(1);
}

void UIGeneralMatchWindow::SetImage(int picture, int stringID)
{
    for (int i = 0; i < std::ssize(m_Images); ++i)
        SetActive(m_Images[i], i == picture);
    SetText(m_MessageText, WLLocalization::Get(stringID));
}

void UIGeneralMatchWindow::ShowMatch()
{
    SetActive(m_CloseButton, true);
    Show();
}

// Matches of four

void UIMatchWindow::ShowWait(bool isInvited)
{
    ShowMatch(25);
    DisplayCoin(isInvited ? 2 : 1);
}

// The server link runs this, so the window may be destroyed meanwhile.
Routine UIMatchWindow::ShowSuccess()
{
    const Ref<UIMatchWindow> window = *this;
    DisableClose();
    while (window && m_DisplayedCoins < std::ssize(m_Coins)) {
        DisplayCoin(m_DisplayedCoins + 1);
        AudioManager::PlaySound(m_CoinSound);
        co_await Seconds(0.2);
    }
    co_await Seconds(0.4);
}

void UIMatchWindow::ShowMatch(float estimatedSeconds)
{
    m_CloseButton->Interactable(true);
    Show();
    if (UIGameTip* const tip = Object().Get<UIGameTip>())
        tip->Refresh();
    DisplayCoin(0);
    KESTOVA::Coroutines::CoroutineManager::Start(m_Estimate, PerformEstimate(estimatedSeconds));
}

void UIMatchWindow::DisplayCoin(int numCoin)
{
    m_DisplayedCoins = numCoin;
    for (int i = 0; i < std::ssize(m_Coins); ++i)
        m_Coins[i]->Display(i < numCoin);
}

void UIMatchWindow::DisableClose()
{
    m_Estimate.Reset();
    m_CloseButton->Interactable(false);
    SetActive(m_EstimatedText, false);
    SetActive(m_EstimatedObject, false);
}

Routine UIMatchWindow::PerformEstimate(float seconds)
{
    constexpr int SecondsLeftText = 1500100173, OverdueText = 1500100174;
    const double start = Time::Real();
    const auto end = [&] { return std::max(start, LobbyMatches::SearchBegins()) + seconds; };
    SetActive(m_EstimatedText, true);
    SetActive(m_EstimatedObject, true);
    for (double now = start; now < end() && isShown(); now = Time::Real()) {
        m_EstimatedFill->AnchorMax({static_cast<float>((now - start) / (end() - start)), 1});
        SetText(m_EstimatedText,
                Format(WLLocalization::Get(SecondsLeftText), static_cast<int>(std::ceil(end() - now))));
        co_await NextFrame();
    }
    if (isShown()) {
        SetActive(m_EstimatedObject, false);
        SetText(m_EstimatedText, WLLocalization::Get(OverdueText));
    }
}
