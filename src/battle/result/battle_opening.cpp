#include "battle/result/battle_opening.h"

#include "app/tools/number_text.h"
#include "battle/battle_module.h"
#include "kit/localization.h"

REGISTER_COMPONENT(UIBattleOpeningPlayer, "BattleOpeningPlayer");
REGISTER_COMPONENT(UIBattleOpening, "BattleOpening");

void UIBattleOpeningPlayer::ShowAll(const BattleSession& session, const std::vector<Ref<UIBattleOpeningPlayer>>& rows)
{
    for (const BattleSession::Player& player : session.Players) {
        const auto slot = static_cast<std::size_t>(session.HUDSlot(player.PlayerID));
        if (slot >= rows.size() || !rows[slot])
            continue;
        rows[slot]->Object().Active(true);
        rows[slot]->ResetContent(player);
        SetActive(rows[slot]->m_Standing, player.AccountID != 0 || session.MatchID != 0);
    }
}

void UIBattleOpeningPlayer::ResetContent(const BattleSession::Player& player)
{
    constexpr int NoGuildText = 1500440005;
    SetText(m_NameText, player.Name);
    SetText(m_GuildText, player.GuildName.empty() ? WLLocalization::Get(NoGuildText) : player.GuildName);
    ShowGuildMark(m_GuildIcon, player.GuildIconBackground, player.GuildIcon);
    SetText(m_TrophyText, KSGameTools::NumberText(player.Trophy));
}

void UIBattleOpening::OnCreate()
{
    if (WLBattle::Instance)
        UIBattleOpeningPlayer::ShowAll(WLBattle::Instance->Session(), m_Players);
}
