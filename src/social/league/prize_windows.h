// What a league pays: the prize table of any league, and the player's own result in a finished one.
#pragma once

#include "engine/core/assets/templates.h"
#include "ui/windows/animated_window.h"

void ShowLeagueRewardDetails(std::int64_t league);
void ShowLeagueReward(int rank, int prize, int groupPrize); // Waits for the lobby's slot.

// A rank, or a range of them, and its prize: template social/league/prize.
class UILeaguePrize final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Rank", &UILeaguePrize::m_Rank);
        type.Field("Prize", &UILeaguePrize::m_Prize);
    }

    void Assign(std::string_view rank, int prize);

private:
    Ref<Label> m_Rank, m_Prize;
};

// LEAGUE_REWARD_DETAIL_WINDOW
class UILeagueRewardDetailWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Participants", &UILeagueRewardDetailWindow::m_PlayerCntText);
        type.Field("Total", &UILeagueRewardDetailWindow::m_TotalRewardText);
        type.Field("Group", &UILeagueRewardDetailWindow::m_GroupRewardText);
        type.Field("Ranks", &UILeagueRewardDetailWindow::m_Ranks);
        type.Field("Rank", &UILeagueRewardDetailWindow::m_Rank);
    }

    Routine Show(std::int64_t league);

private:
    void ShowRanks(std::string_view detail);

    Ref<Label> m_PlayerCntText, m_TotalRewardText, m_GroupRewardText;
    Ref<SceneObject> m_Ranks;
    Asset<Template> m_Rank;
};

// LEAGUE_REWARD_REDEEM_WINDOW
class UILeagueRewardRedeemWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Rank", &UILeagueRewardRedeemWindow::m_MyRankText);
        type.Field("RankPrize", &UILeagueRewardRedeemWindow::m_RankSandDeltaText);
        type.Field("GroupPrize", &UILeagueRewardRedeemWindow::m_GroupSandDeltaText);
        type.Field("NoReward", &UILeagueRewardRedeemWindow::m_NoRewardWarning);
        type.Field("ButtonCaption", &UILeagueRewardRedeemWindow::m_ButtonCaption);
        type.Method("Redeem", &UILeagueRewardRedeemWindow::OnRedeemBtnClick);
    }

    void Show(int rank, int prize, int groupPrize);

private:
    void OnRedeemBtnClick();
    Routine CoRedeemReward();

    Ref<Label> m_MyRankText, m_RankSandDeltaText, m_GroupSandDeltaText, m_ButtonCaption;
    Ref<SceneObject> m_NoRewardWarning;
    bool m_HasReward = false;
};
