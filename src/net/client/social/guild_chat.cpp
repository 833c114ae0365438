#include "net/client/social/guild_chat.h"

#include "net/client/login.h"
#include "net/client/matches/matchmaking.h"
#include "net/client/requests_in_turn.h"

namespace WLClient {

namespace {

struct GuildChatState
{
    int Online = 0;
    RequestsInTurn<NetGuildChatAck, bool> Requests; // True: it only reads the chat.
};

GuildChatState& GetGuildChatState() { return Session::Current().Get<GuildChatState>(); }

template <class Request> GuildChatOperation AskChat(const Request& request, bool onlyReads = false)
{
    return GetGuildChatState().Requests.Ask(request, onlyReads);
}

} // namespace

int GuildOnline() { return GetGuildChatState().Online; }

GuildChatOperation GuildChat(EGuildChatOperation operation, std::string msg)
{
    return AskChat(NetGuildChat{AccountSerial(), operation, std::move(msg)}, operation == EGuildChatOperation::Query);
}

GuildChatOperation GuildDonateRequest(std::int64_t cardID) { return AskChat(NetGuildDonateRequest{cardID}); }

GuildChatOperation GuildDonate(std::int64_t accID, std::int64_t cardID, int number)
{
    return AskChat(NetGuildDonate{accID, cardID, number});
}

GuildChatOperation GuildMatchInvite(CoreObjects::EGameType gameType)
{
    ExpectMatch();
    return AskChat(NetGuildMatchInvite{ABVersion(), gameType});
}

GuildChatOperation GuildMatchInviteCancel() { return AskChat(NetGuildMatchInviteCancel{}); }

GuildChatOperation GuildMatchInviteJoin(int roomID)
{
    ExpectMatch();
    return AskChat(NetGuildMatchInviteJoin{ABVersion(), roomID});
}

void Receive(NetGuildChatAck&& answer)
{
    GetGuildChatState().Online = answer.online;
    // The server refuses its chat to a player without a guild, too, who simply has nothing to read.
    const bool nothingToRead =
        answer.errorCode == ErrorCode::ERROR_UNAUTHORIZED && GetGuildChatState().Requests.Asked();
    const ErrorCode code = nothingToRead ? ErrorCode::SUCCEED : answer.errorCode;
    GetGuildChatState().Requests.Finish(std::move(answer), code);
}

} // namespace WLClient
