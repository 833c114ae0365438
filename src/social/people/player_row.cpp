#include "social/people/player_row.h"

#include "app/content/sprite_manager.h"
#include "app/tools/number_text.h"
#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "progression/replays/replays.h"

void UIPlayerRow::ShowPlayer(std::int64_t id, const std::string& name, const std::string& guild, int trophies)
{
    m_PlayerID = id;
    m_MatchID = 0;
    SetText(m_PlayerName, name);
    SetText(m_GuildName, guild);
    SetText(m_TrophyText, KSGameTools::NumberText(trophies));
    const bool hasSeason =
        !DataCenter::Account().CurrentSeason().empty() && KSArenaConfigDataCenter::GetResetTrophy(trophies) != -1;
    SetActive(m_SeasonIcon, hasSeason);
    if (hasSeason)
        SetSprite(m_SeasonIcon, KSSpriteManager::GetSprite(KSArenaConfigDataCenter::GetIcon(trophies)));
    ShowState(State::Unknown);
}

void UIPlayerRow::ShowStatus(const WLClient::KSAccountInfo& info)
{
    using CoreObjects::EAccountStatus;
    m_MatchID = info.Status == EAccountStatus::Busy ? info.UnfinishedGame : 0;
    ShowState(m_MatchID != 0                           ? State::Matching
              : info.Status == EAccountStatus::Offline ? State::Offline
                                                       : State::Online);
}

void UIPlayerRow::ShowState(State state)
{
    constexpr int OnlineText = 1500420111, MatchingText = 1500420112, OfflineText = 1500420113;
    constexpr int texts[] = {OnlineText, OfflineText, MatchingText, 0};
    const auto index = static_cast<std::size_t>(state);
    SetText(m_StateText, texts[index] == 0 ? "…" : WLLocalization::Get(texts[index]));
    m_StateMark->Tint(m_StateTints.at(index));
    SetActive(m_WatchButton, state == State::Matching);
}

void UIPlayerRow::OnGUIClick_Watch()
{
    if (m_MatchID != 0)
        Replays::Watch(m_MatchID, m_PlayerID);
}
