// What the rows of friends and of invited players have in common: the player, and whether they are online or in a match
// that can be watched.
#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"
#include "lobby/goods/guild_mark.h"
#include "net/client/account.h"
#include "net/client/connection.h"
#include "social/people/paged_list.h"

class UIPlayerRow : public Component
{
public:
    enum class State
    {
        Online,
        Offline,
        Matching,
        Unknown // Until the server has told.
    };

    static void Describe(auto& type)
    {
        type.Field("Name", &UIPlayerRow::m_PlayerName);
        type.Field("Guild", &UIPlayerRow::m_GuildName);
        type.Field("GuildMark", &UIPlayerRow::m_GuildMark);
        type.Field("Trophies", &UIPlayerRow::m_TrophyText);
        type.Field("Season", &UIPlayerRow::m_SeasonIcon);
        type.Field("State", &UIPlayerRow::m_StateText);
        type.Field("StateMark", &UIPlayerRow::m_StateMark);
        type.Field("StateTints", &UIPlayerRow::m_StateTints);
        type.Field("Watch", &UIPlayerRow::m_WatchButton);
        type.Method("Watch", &UIPlayerRow::OnGUIClick_Watch);
    }

    void ShowStatus(const WLClient::KSAccountInfo& info);

protected:
    // A FriendListView or a RecommendView.
    template <class View> void ShowPlayer(const View& view)
    {
        ShowPlayer(view.PlayerID(), view.PlayerName(), view.GuildName(), view.Trophy());
        ShowGuildMark(m_GuildMark, view.GuildIconBackground(), view.GuildIcon());
    }

private:
    void ShowPlayer(std::int64_t id, const std::string& name, const std::string& guild, int trophies);
    void ShowState(State state);
    void OnGUIClick_Watch();

    Ref<Label> m_PlayerName, m_GuildName, m_TrophyText, m_StateText;
    Ref<UIGuildMark> m_GuildMark;
    Ref<Image> m_SeasonIcon, m_StateMark;
    std::vector<Color> m_StateTints; // By State.
    Ref<SceneObject> m_WatchButton;
    std::int64_t m_PlayerID = 0;
    std::int32_t m_MatchID = 0;
};

// Keeps the rows in view up to date, every five seconds until it is stopped.
template <class Row, class Item> Routine PollAccountStatus(const PagedList<Item>* list)
{
    constexpr double UPDATE_STATE_INITIAL_WAITING = 1, UPDATE_STATE_DURATION = 5;
    double pause = UPDATE_STATE_INITIAL_WAITING;
    while (true) {
        co_await Seconds(std::exchange(pause, UPDATE_STATE_DURATION));
        std::vector<std::int64_t> shown;
        list->template ForEachVisible<Row>([&](Row&, const Item& item) { shown.push_back(item->PlayerID()); });
        if (shown.empty() || WLClient::CurrentServer() != WLClient::ConnectionStatus::LOBBY)
            continue;
        auto request = WLClient::GetAccountStatus(shown);
        co_await request;
        if (request.isError())
            continue;
        const auto& players = request.data().accID2Info;
        list->template ForEachVisible<Row>([&](Row& row, const Item& item) {
            if (const auto found = players.find(item->PlayerID()); found != players.end())
                row.ShowStatus(found->second);
        });
    }
}
