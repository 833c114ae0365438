// The banners that introduce the players while their teams arrive, BATTLE_OPENING.
#pragma once

#include "battle/session/battle_session.h"
#include "engine/ui/text/label.h"
#include "lobby/goods/guild_mark.h"

// A player's name, guild and trophies. Each is optional.
class UIBattleOpeningPlayer final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Name", &UIBattleOpeningPlayer::m_NameText);
        type.Field("Guild", &UIBattleOpeningPlayer::m_GuildText);
        type.Field("GuildMark", &UIBattleOpeningPlayer::m_GuildIcon);
        type.Field("Trophies", &UIBattleOpeningPlayer::m_TrophyText);
        type.Field("Standing", &UIBattleOpeningPlayer::m_Standing);
    }

    // Fills and shows the rows, which are indexed by HUD slot.
    static void ShowAll(const BattleSession& session, const std::vector<Ref<UIBattleOpeningPlayer>>& rows);

    void ResetContent(const BattleSession::Player& player);

private:
    Ref<Label> m_NameText, m_GuildText, m_TrophyText;
    Ref<UIGuildMark> m_GuildIcon;
    Ref<SceneObject> m_Standing; // Guild and trophies, which an AI opponent doesn't have.
};

class UIBattleOpening final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Players", &UIBattleOpening::m_Players);
        type.Method("Remove", &UIBattleOpening::Remove);
    }

    void Remove() { Destroy(&Object()); } // At the end of its clip.

    void OnCreate() override;

private:
    std::vector<Ref<UIBattleOpeningPlayer>> m_Players;
};
