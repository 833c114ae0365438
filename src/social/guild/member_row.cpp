#include "social/guild/member_row.h"

#include "app/content/sprite_manager.h"
#include "app/tools/card_labels.h"
#include "app/tools/number_text.h"
#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "lobby/lobby_links.h"
#include "social/guild/friendly_matches.h"

REGISTER_COMPONENT(UIGuildPerson, "GuildPerson");

static void ShowGroupOf(const Ref<Label>& label, bool show) { SetActive(Ref(label->Object().Parent()), show); }

void UIGuildPerson::Assign(const CoreObjects::GuildUserView& member, int number)
{
    m_PlayerID = member.PlayerID();
    SetText(m_Number, number);
    SetText(m_Name, member.PlayerName());
    SetText(m_Identity, KSGameTools::GuildIdentity2String(member.GuildIdentity()));
    const bool hasMedal = number <= std::ssize(m_NumImgBKS);
    SetActive(m_NumImgBK, hasMedal);
    if (hasMedal)
        m_NumImgBK->Tint(m_NumImgBKS[number - 1]);
    SetSprite(m_ImageArena, KSSpriteManager::GetSprite(KSArenaConfigDataCenter::GetIcon(member.Trophy())));
    const bool isOwn = m_PlayerID == DataCenter::Account().SerialNumber();
    m_ImageBK->Tint(isOwn ? m_MyColor : m_Color);
    MatchID(0);
}

void UIGuildPerson::AssignByTrophies(const CoreObjects::GuildUserView& member, int number)
{
    Assign(member, number);
    SetText(m_Trophies, KSGameTools::NumberText(member.Trophy()));
    SetText(m_Donated, KSGameTools::NumberText(member.GuildWeekDonaciones()));
    ShowGroupOf(m_Trophies, true);
    ShowGroupOf(m_Donated, true);
    ShowGroupOf(m_Crown, false);
    SetActive(m_ImageArena, KSArenaConfigDataCenter::GetResetTrophy(member.Trophy()) != -1);
}

void UIGuildPerson::AssignByChest(const CoreObjects::GuildUserView& member, int number, int crown, bool joined)
{
    constexpr Color Absent{0.5f, 0.5f, 0.5f, 1};
    Assign(member, number);
    if (!joined)
        m_ImageBK->Tint(m_ImageBK->Tint() * Absent);
    SetText(m_Crown, KSGameTools::NumberText(crown));
    ShowGroupOf(m_Trophies, false);
    ShowGroupOf(m_Donated, false);
    ShowGroupOf(m_Crown, joined);
    SetActive(m_ImageArena, joined && KSArenaConfigDataCenter::GetResetTrophy(member.Trophy()) != -1);
}

void UIGuildPerson::MatchID(std::int32_t match)
{
    m_MatchID = match;
    SetActive(m_Live, match != 0);
}

void UIGuildPerson::OnGUIClick() { LobbyLinks::ShowUserInfoWindow(m_PlayerID); }

void UIGuildPerson::OnGUIClickLive() { Guilds::GuildWatch(m_MatchID); }
