#include "battle/matchmaking/invite_window.h"

#include "base/format.h"
#include "battle/matchmaking/lobby_matches.h"
#include "battle/matchmaking/match_invitations.h"
#include "coreobjects/global_string.h"
#include "kit/localization.h"
#include "lobby/goods/card_view.h"
#include "net/client/account.h"
#include "net/client/connection.h"
#include "ui/widgets/child_list.h"
#include "ui/windows/window_manager.h"

REGISTER_COMPONENT(UIInviteWindow, "InviteWindow");

void UIInviteWindow::Show(InveiteType kind, const WLClient::CMatchInviteInfo& invitation)
{
    using namespace KSGlobalString;
    const bool isFriendly = invitation.GameType == CoreObjects::EGameType::NonMatchGame;
    const bool isReceived = kind == InveiteType::Invited;
    m_InviteType = kind;
    UIAnimatedWindow::Show();

    SetText(m_TitleText, WLLocalization::Get(isFriendly ? INVITE_FIXEDCARDLEVEL_GAME : INVITE_NORMAL2V2_GAME));
    SetSprite(m_TypeImage, m_TypeSprite.at(isFriendly));
    SetActive(m_InvitedAcceptButton, isReceived);
    SetActive(m_InveteCardObject, isReceived && invitation.GameType == CoreObjects::EGameType::NormalGame2v2);
    m_UpdateState.Reset();
    if (isReceived) {
        SetText(m_NameText, invitation.PlayerName);
        SetText(m_DetailText, WLLocalization::Get(isFriendly ? INVITE_FRIEND_REQUESTING : INVITE_2V2_REQUESTING));
        ShowPartner(invitation);
    } else {
        SetText(m_NameText, Format(WLLocalization::Get(INVITE_WAIT_REQUEST), invitation.PlayerName));
        SetStatus(invitation.Status);
        KESTOVA::Coroutines::CoroutineManager::Start(m_UpdateState, PollStatus(invitation.AccID));
    }
}

void UIInviteWindow::ShowPartner(const WLClient::CMatchInviteInfo& invitation)
{
    const auto race = static_cast<std::size_t>(invitation.Race);
    SetSprite(m_RaceImages, race < m_RaceSprites.size() ? m_RaceSprites[race] : nullptr);
    const auto views =
        ShowChildren<UICardInfoVisual>(*m_Cards, *m_CardPrefab, std::min<std::size_t>(invitation.Cards.size(), 4));
    for (std::size_t i = 0; i < views.size(); ++i)
        views[i]->Assign(invitation.Cards[i], 0);
}

void UIInviteWindow::SetStatus(CoreObjects::EAccountStatus status)
{
    using enum CoreObjects::EAccountStatus;
    SetText(m_DetailText, WLLocalization::Get(status == Online ? KSGlobalString::INVITE_FRIENDSTATUS_ONLINE
                                              : status == Busy ? KSGlobalString::INVITE_FRIENDSTATUS_BUSY
                                                               : KSGlobalString::INVITE_FRIENDSTATUS_OFFLINE));
}

Routine UIInviteWindow::PollStatus(std::int64_t accountID)
{
    constexpr double UPDATE_STATE_DURATION = 5;
    for (co_await Seconds(UPDATE_STATE_DURATION); isShown(); co_await Seconds(UPDATE_STATE_DURATION)) {
        if (WLClient::CurrentServer() != WLClient::ConnectionStatus::LOBBY)
            continue;
        auto query = WLClient::GetAccountStatus({accountID});
        co_await query;
        if (!query.isError() && query.data().accID2Info.contains(accountID))
            SetStatus(query.data().accID2Info.at(accountID).Status);
    }
}

void UIInviteWindow::AcceptClick()
{
    m_InviteType = InveiteType::Accepted;
    MatchInvitations::AcceptMatch();
    Close();
}

bool UIInviteWindow::AwaitsAnswer() const
{
    return m_InviteType == InveiteType::Invited && !WLClient::MatchInviteInfo().IsCancelOrError();
}

void UIInviteWindow::Close()
{
    if (AwaitsAnswer()) {
        m_InviteType = InveiteType::Declined;
        MatchInvitations::InvitedCancel();
    }
    UIAnimatedWindow::Close();
}

// A lesson or a fight begins by closing all windows, which isn't an answer.
void UIInviteWindow::OnEnterBackground()
{
    UIAnimatedWindow::OnEnterBackground();
    if (AwaitsAnswer() && !UIWindowManager::Instance->IsStacked(*this))
        MatchInvitations::ShowLater();
}

void UIInviteWindow::OnUpdate()
{
    if (!isShown() || !LobbyMatches::Instance)
        return;
    m_InvitedAcceptButton->Interactable(!LobbyMatches::IsMatching());
    if (WLClient::MatchInviteInfo().IsCancelOrError())
        Close();
}
