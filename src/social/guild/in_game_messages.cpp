#include "social/guild/in_game_messages.h"

#include "app/module_manager.h"
#include "base/log.h"
#include "base/numbers.h"
#include "datacenters/data_center.h"
#include "datacenters/guilds/guild_texts.h"
#include "datacenters/json_text.h"
#include "kit/localization.h"
#include "lobby/lobby_popups.h"
#include "net/client/matches/match_invitations.h"
#include "net/client/social/friends.h"
#include "net/protocol/messages/guilds.h"
#include "social/guild/donations.h"
#include "social/guild/guild_requests.h"
#include "ui/windows/message_box.h"
#include "ui/windows/window_manager.h"

REGISTER_COMPONENT(KSInGameMsgCenter, "InGameMessages");

// Not while the lobby loads, or behind a window.
static bool CanSeeBanner()
{
    const WLModuleManager* const modules = WLModuleManager::Instance.Get(); // Null in a preview.
    return !modules || (modules->IsIn(WLModuleManager::LOBBY) && !LobbyPopups::IsRunning() &&
                        !UIWindowManager::Instance->TopWindow());
}

static std::string CardName(std::int64_t serial)
{
    const auto* const card = CoreObjects::Card::Resolve(serial);
    return card ? WLLocalization::Get(card->Name().First().ID) : "";
}

void KSInGameMsgCenter::OnCreate()
{
    Instance = *this;
    WLClient::OnInGameMsg().Add(*this, [this](const std::string& json) { Show(json); });
    KESTOVA::Coroutines::CoroutineManager::Start(m_Routine, CoShowMessage());
}

// What is said about a match that begins can't wait for the lobby.
void KSInGameMsgCenter::Show(const std::string& json)
{
    constexpr int UncountedMatch = 1501900004;
    const JsonText message(json);
    const auto type = static_cast<EInGameMsgType>(message["T"].Int(-1));
    std::vector<std::string> args;
    for (std::size_t i = 0; i < message["A"].Size(); ++i)
        args.push_back(message["A"][i].Text());

    switch (type) {
    case EInGameMsgType::System:
        break;
    case EInGameMsgType::Message:
        return Enqueue(message["M"].Text());
    case EInGameMsgType::Donate:
        if (args.size() > 1)
            if (const std::string name = CardName(Numbers::ParseInt64(args[1]).value_or(0)); !name.empty())
                args[1] = name;
        Guilds::GuildDonateReceive();
        break;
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
    const int stringID = message["S"].Int();
    std::string text = FormatList(WLLocalization::Get(stringID), std::vector<FormatArg>(args.begin(), args.end()));
    if (type == EInGameMsgType::GuildMatch || stringID == UncountedMatch)
        UIMessage::Instance->PopHint(text, 3, UIMessage::News);
    else
        Enqueue(std::move(text));
}

void KSInGameMsgCenter::ShowDonation(std::string_view donor, std::int64_t card, int number)
{
    Enqueue(Format(WLLocalization::Get(GuildTexts::CardsReceived), donor, CardName(card), number));
}

void KSInGameMsgCenter::Enqueue(std::string text)
{
    s_Queue.push(std::move(text));
    if (!m_Routine)
        KESTOVA::Coroutines::CoroutineManager::Start(m_Routine, CoShowMessage());
}

Routine KSInGameMsgCenter::CoShowMessage()
{
    for (; !s_Queue.empty(); s_Queue.pop()) {
        while (!CanSeeBanner())
            co_await NextFrame();
        SetText(m_Text, s_Queue.front());
        SetActive(m_Banner, true);
        while (m_Banner && m_Banner->Active())
            co_await NextFrame();
    }
}

// The cards that came while the player was away: the lobby has fetched them at its start.
static Routine ShowReceivedCards()
{
    auto& received = WLClient::Slot<WLClient::NetGuildDonateReceive>();
    if (KSInGameMsgCenter::Instance && received.error() == WLClient::ErrorCode::SUCCEED)
        for (const WLClient::KSGuildDonateInfo& gift : std::exchange(received.data.donateInfo, {}))
            KSInGameMsgCenter::Instance->ShowDonation(gift.Name, gift.CardID, gift.Number);
    co_return;
}
ADD_LOBBY_POPUP(LoginReward, ShowReceivedCards);
