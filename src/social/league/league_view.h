// A league in a few lines, among the results of a search and at the top of the windows about it: template
// social/league/league.
#pragma once

#include "engine/core/clock.h"
#include "engine/ui/controls/button.h"
#include "lobby/goods/countdown.h"
#include "lobby/goods/guild_mark.h"
#include "lobby/goods/price.h"
#include "social/league/leagues.h"

class UILeagueView final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("ID", &UILeagueView::m_LeagueIDLabel);
        type.Field("Title", &UILeagueView::m_Title);
        type.Field("Host", &UILeagueView::m_HostPlayerName);
        type.Field("HostMark", &UILeagueView::m_HostGuildMark);
        type.Field("Scale", &UILeagueView::m_ScaleDuration);
        type.Field("OpenType", &UILeagueView::m_OpenType);
        type.Field("OpenIcon", &UILeagueView::m_GameOpenTypeIcon);
        type.Field("IconForOpenGame", &UILeagueView::m_IconForOpenGame);
        type.Field("IconForPrivateGame", &UILeagueView::m_IconForPrivateGame);
        type.Field("Remaining", &UILeagueView::m_CountDown);
        type.Field("Participants", &UILeagueView::m_Participants);
        type.Field("Fee", &UILeagueView::m_JoinFee);
        type.Field("Join", &UILeagueView::m_JoinButton);
        type.Field("Info", &UILeagueView::m_InfoBtn);
        type.Method("OfferToJoin", &UILeagueView::OnJoinClick);
        type.Method("ShowPrizes", &UILeagueView::OnInfoClick);
    }

    // With its buttons only for players without a league. Its remaining time counts from when the server sent it.
    void Assign(const WLClient::KSLeagueView& league, std::int64_t sent = Time::UtcSeconds());
    void ShowButton(bool show) { SetActive(m_JoinButton, show); }
    void ShowInfoButton(bool show) { SetActive(m_InfoBtn, show); }

    UICountdown& Remaining() const { return *m_CountDown; } // Until it begins or ends.

    void OnCreate() override;

private:
    void ShowRemaining();
    void OnJoinClick();
    void OnInfoClick();

    Ref<Label> m_LeagueIDLabel, m_Title, m_HostPlayerName, m_ScaleDuration, m_OpenType, m_Participants;
    Ref<UIGuildMark> m_HostGuildMark;
    Ref<Image> m_GameOpenTypeIcon;
    Asset<Texture> m_IconForOpenGame, m_IconForPrivateGame;
    Ref<UICountdown> m_CountDown;
    Ref<UIPrice> m_JoinFee;
    Ref<SceneObject> m_JoinButton, m_InfoBtn;
    std::int64_t m_LeagueID = 0, m_Begin = 0, m_End = 0;
};
