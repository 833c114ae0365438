// How a feature serves a request: one function in a file of its own folder, src/server/FEATURE/, and one line.
//
//   WLClient::NetCardEvolutionAck LevelUpCard(ServerPlayer& player, const WLClient::NetCardEvolution& request)
//   {
//       auto* const card = player.Server.Records.FindIn<CardEntity>(player.Account.CardBackpack(), request.cardID);
//       RefuseUnless(card, ErrorCode::ERROR_DATA_NOT_FOUND);
//       Pay(player, {.Gold = price}, ErrorCode::ERROR_CARD_EVOLUTION_NOT_ENOUGH_GOLD);
//       card->Lv(card->Lv() + 1);
//       return {};
//   }
//   SERVE(LevelUpCard);
//
// The function runs in one transaction. All that it changes is committed before anything is sent, and the `records` of
// the answer are filled automatically. A Refusal, any other exception or a failed write rolls everything back, drops
// what it has sent, and is answered by an error code.
//
// A function that takes a ServerClient in place of the player is served before the login, too. One that returns nothing
// sends its messages by player.Send().
#pragma once

#include "base/unique_name.h"
#include "net/protocol/error_code.h"
#include "server/repeated_requests.h"
#include "server/server_client.h"

struct Refusal : std::exception
{
    explicit Refusal(WLClient::ErrorCode code) : Code(code) {}
    const char* what() const noexcept override { return "it was refused"; }

    const WLClient::ErrorCode Code;
};

template <class Condition> void RefuseUnless(const Condition& condition, WLClient::ErrorCode code)
{
    if (!condition)
        throw Refusal{code};
}

// For players who have logged in to the lobby.
#define SERVE(FUNCTION) static const RegisterRequest<FUNCTION, Access::Lobby> UNIQUE_NAME(s_Request)
// For players who have checked in to a match: player.Client->MatchID tells which.
#define SERVE_IN_MATCH(FUNCTION) static const RegisterRequest<FUNCTION, Access::Match> UNIQUE_NAME(s_Request)

// Null: the request has no handler.
template <class Request> inline void (*RequestHandler)(ServerClient&, const Request&) = nullptr;

template <auto Function, Access Needed> struct RegisterRequest
{
    RegisterRequest() { Register(Function); }

private:
    template <class Answer, class Caller, class Request> static void Register(Answer (*)(Caller&, const Request&))
    {
        if (RequestHandler<Request>)
            throw std::logic_error("two functions serve request " + std::to_string(Request::Op));
        RequestHandler<Request> = [](ServerClient& client, const Request& request) {
            Caller* caller;
            if constexpr (std::is_same_v<Caller, ServerClient>)
                caller = &client;
            else
                caller = &client.Authorize(Needed);
            ServeOnce(client, [&] {
                if constexpr (std::is_void_v<Answer>)
                    Function(*caller, request);
                else
                    client.Send(Function(*caller, request));
            });
        };
    }
};

// For tests and benchmarks: overrides the request's handler for this object's lifetime.
template <auto Function, class Request> class ReplacedRequest
{
public:
    ~ReplacedRequest() { RequestHandler<Request> = m_Original; }

private:
    void (*m_Original)(ServerClient&, const Request&) = std::exchange(RequestHandler<Request>, nullptr);
    RegisterRequest<Function, Access::Lobby> m_Registered;
};
