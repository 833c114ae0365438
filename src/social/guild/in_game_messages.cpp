#include "social/guild/in_game_messages.h"

#include "app/module_manager.h"
#include "base/log.h"
#include "base/numbers.h"
#include "battle/matchmaking/lobby_matches.h"
#include "coreobjects/records/cards.h"
#include "datacenters/data_center.h"
#include "datacenters/guilds/guild_texts.h"
#include "datacenters/json_text.h"
#include "datacenters/league_prizes.h"
#include "kit/data_cache.h"
#include "kit/localization.h"
#include "lobby/lobby_popups.h"
#include "net/client/matches/match_invitations.h"
#include "net/client/social/friends.h"
#include "net/protocol/match_rules.h"
#include "net/protocol/messages/guilds.h"
#include "social/guild/donations.h"
#include "social/guild/guild_requests.h"
#include "ui/windows/message_box.h"
#include "ui/windows/window_manager.h"

#include <queue>

REGISTER_COMPONENT(KSInGameMsgCenter, "InGameMessages");

namespace {

// Until they can be seen. A battle may come first, but they aren't for another account.
struct WaitingNotices : EngineObject
{
    WaitingNotices()
    {
        KSDataCache::OnClear.Add(*this, [this] { List = {}; });
    }

    std::queue<KSInGameMsgCenter::Notice> List;
};

std::queue<KSInGameMsgCenter::Notice>& Waiting() { return WLClient::Session::Current().Get<WaitingNotices>().List; }

// These are about the match that begins: after it they would be wrong.
bool IsUrgent(int text)
{
    return text == GuildTexts::FriendlyMatch || text == LeaguePrizes::UncountedMatchText ||
           text == MatchRules::LateSearchText;
}

// Not while the lobby loads, or behind a window.
bool CanSeeBanner()
{
    const WLModuleManager* const modules = WLModuleManager::Instance.Get(); // Null in a preview.
    return !modules || (modules->IsIn(WLModuleManager::LOBBY) && !LobbyPopups::IsRunning() &&
                        !UIWindowManager::Instance->TopWindow());
}

std::string CardName(std::int64_t serial)
{
    const auto* const card = CoreObjects::Card::Resolve(serial);
    return card ? WLLocalization::Get(card->Name().First().ID) : "";
}

} // namespace

std::string KSInGameMsgCenter::Notice::Text() const
{
    return StringID == 0 ? Message : WLLocalization::WithNames(StringID, Args);
}

void KSInGameMsgCenter::OnCreate()
{
    WLClient::OnInGameMsg().Add(*this, [this](const std::string& json) { Show(json); });
}

void KSInGameMsgCenter::OnEnable() { StartTask(CoShowMessage()); }

void KSInGameMsgCenter::Show(const std::string& json)
{
    const JsonText message(json);
    const auto type = static_cast<EInGameMsgType>(message["T"].Int(-1));
    Notice notice{.StringID = message["S"].Int()};
    std::vector<std::string>& args = notice.Args;
    for (std::size_t i = 0; i < message["A"].Size(); ++i)
        args.push_back(message["A"][i].Text());

    switch (type) {
    case EInGameMsgType::System:
        if (notice.StringID == MatchRules::LateSearchText && !args.empty())
            LobbyMatches::DelaySearch(Numbers::ParseInt32(args[0]).value_or(0));
        break;
    case EInGameMsgType::Message:
        return Enqueue({.Message = message["M"].Text()});
    case EInGameMsgType::Donate:
        if (args.size() > 1)
            if (const std::string name = CardName(Numbers::ParseInt64(args[1]).value_or(0)); !name.empty())
                args[1] = name;
        // If a battle comes before the cards are fetched, the next lobby fetches them and tells of them.
        return Guilds::GuildDonateReceive([notice] { Enqueue(notice); });
    case EInGameMsgType::AllowJoin:
        Guilds::AllowJoinAck();
        break;
    case EInGameMsgType::GuildMatch:
        if (const auto game = args.empty() ? std::nullopt : Numbers::ParseInt32(args[0])) {
            WLClient::MatchInviteInfo().GameType = static_cast<CoreObjects::EGameType>(*game);
            WLClient::MatchInviteInfo().InviteStatus = WLClient::EInviteStatus::InviteAccept;
        }
        break;
    default:
        return Log::Warning(Format("An in-game message of an unknown kind is left out: {0}", json));
    }
    if (IsUrgent(notice.StringID))
        UIMessage::Instance->PopHint(notice.Text(), 3, UIMessage::News);
    else
        Enqueue(std::move(notice));
}

void KSInGameMsgCenter::Enqueue(Notice notice) { Waiting().push(std::move(notice)); }

Routine KSInGameMsgCenter::CoShowMessage()
{
    while (true) {
        co_await Until([] { return !Waiting().empty() && CanSeeBanner(); });
        SetText(m_Text, Waiting().front().Text());
        Waiting().pop();
        SetActive(m_Banner, true);
        while (m_Banner && m_Banner->Active())
            co_await NextFrame();
    }
}

// The cards that came while the player was away: the lobby has fetched them at its start.
static Routine ShowReceivedCards()
{
    auto& received = WLClient::Slot<WLClient::NetGuildDonateReceive>();
    if (received.error() == WLClient::ErrorCode::SUCCEED)
        for (const WLClient::KSGuildDonateInfo& gift : std::exchange(received.data.donateInfo, {}))
            KSInGameMsgCenter::Enqueue({.StringID = GuildTexts::CardsReceived,
                                        .Args = {gift.Name, CardName(gift.CardID), std::to_string(gift.Number)}});
    co_return;
}
ADD_LOBBY_POPUP(LoginReward, ShowReceivedCards);
