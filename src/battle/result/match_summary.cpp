#include "battle/result/match_summary.h"

#include "battle/battle_module.h"
#include "datacenters/arenas.h"
#include "datacenters/chests/chest_config.h"
#include "datacenters/data_center.h"
#include "kit/audio/audio_manager.h"
#include "kit/seconds_or_tap.h"
#include "lobby/goods/goods_look.h"
#include "net/protocol/match_rules.h"
#include "ui/widgets/child_list.h"

REGISTER_COMPONENT(UIBattleResultPlayer, "BattleResultScore");
REGISTER_COMPONENT(UIBattleResult, "BattleSummary");

void UIBattleResultPlayer::ResetContent(int goal, int goalFinal, bool win)
{
    int mark = 0;
    for (Image* const star : ShowChildren<Image>(*m_Scores, *m_MarkPrefab, static_cast<std::size_t>(goalFinal)))
        star->Object().Child(0).Active(mark++ < goal);
    SetActive(m_Winner, win);
}

Routine UIBattleResult::Show(const WLBattle* battle)
{
    const BattleSession& session = battle->Session();
    const BattleSimulation& fought = battle->Battle();
    Object().Active(true);
    UIBattleOpeningPlayer::ShowAll(session, m_Players);
    for (const auto& [score, side] : {std::pair{m_OwnScore, session.MainSide()}, {m_RivalScore, session.OppSide()}})
        score->ResetContent(fought.Goal(side), fought.GoalFinal(side), fought.Winner() == side);
    const std::size_t verdict = battle->HasWon() ? 0 : battle->IsDraw() ? 2 : 1;
    for (std::size_t i = 0; i < m_Verdicts.size(); ++i)
        SetActive(m_Verdicts[i], i == verdict);
    AudioManager::PlayBGM(battle->IsDraw() ? m_DrewClip : battle->HasWon() ? m_VictoryClip : m_LoseClip);
    co_await SecondsOrTap(1);

    if (session.Kind != BattleKind::Live)
        co_return;
    if (!battle->IsSettled())
        co_return SetActive(m_Unconfirmed, true);
    if (session.IsAffectTrophy())
        m_TrophyReward->Show(WLBattleData::Instance().TrophyDiff);
    co_await SecondsOrTap(0.5);
    AddRewards(*battle);
    if (m_Reward->Object().Active()) {
        AudioManager::PlaySound(m_RewardClip);
        co_await SecondsOrTap(1);
    }
}

// A match result carries no records, so the account is still in the state by which the server chose the chest and the
// gold.
void UIBattleResult::AddRewards(const WLBattle& battle)
{
    const CoreObjects::Account& account = DataCenter::Account();
    if (battle.HasWon() && MatchRules::Of(battle.Session().MatchType).IsRewarded) {
        if (const CoreObjects::ChestConfig* const chest = KSChestConfigDataCenter::GetCurrentChest(account))
            m_Reward->Add(chest->ID());
        if (const int gold = KSArenaConfigDataCenter::GetResource(account.Trophy(), account, Time::UtcSeconds()))
            m_Reward->Add(Currency::Gold, gold);
    }
    for (const auto& [id, count] : WLBattleData::Instance().DropResult.Drop2Num)
        m_Reward->Add(id, count);
}
