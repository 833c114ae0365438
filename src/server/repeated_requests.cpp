/*
 * Runs a numbered request once and answers its repeats from storage. While the request is served,
 * its frames are collected through the client's Sent pointer; Store() then saves them under the
 * player and the number. A repeat finds them there and sends them again without calling serve().
 */
#include "server/repeated_requests.h"

#include "server/server_client.h"

namespace {

struct StoredAnswer // By the player and the request's number.
{
    static constexpr std::string_view Kind = "answer to repeat";
    std::vector<std::vector<std::uint8_t>> Frames; // With the rewards that came before it.
};

struct StoredAnswers // By the player.
{
    static constexpr std::string_view Kind = "numbers of answers";
    std::vector<std::int64_t> Numbers; // The oldest first.
};

constexpr std::size_t AnswersKept = 16; // More than a client ever has in flight.

void Store(const ServerClient& client, const std::vector<std::string>& frames)
{
    ServerState& state = client.Server.State;
    const std::int64_t player = client.Player->ID();
    StoredAnswer answer;
    for (const std::string& frame : frames)
        answer.Frames.emplace_back(frame.begin(), frame.end());
    state.Put({player, client.RequestNumber}, answer);

    auto answers = state.Find<StoredAnswers>(player).value_or(StoredAnswers());
    answers.Numbers.push_back(client.RequestNumber);
    // The 17th number pushes out the first, together with its frames.
    if (answers.Numbers.size() > AnswersKept) {
        state.Erase<StoredAnswer>({player, answers.Numbers.front()});
        answers.Numbers.erase(answers.Numbers.begin());
    }
    state.Put(player, answers);
}

} // namespace

void ServeOnce(ServerClient& client, const std::function<void()>& serve)
{
    // Without a number or a player there is no key to store an answer under, so the request runs
    // each time.
    if (client.RequestNumber == 0 || !client.Player)
        return client.Server.Transactions.Run(serve);

    if (const auto known = client.Server.State.Find<StoredAnswer>({client.Player->ID(), client.RequestNumber})) {
        for (const auto& frame : known->Frames)
            client.Connection->Send({frame.begin(), frame.end()});
        return;
    }
    client.Server.Transactions.Run([&] {
        std::vector<std::string> sent;
        // Ends the collecting even when serve() throws, or Sent would point to a vector that is
        // gone.
        struct Capture
        {
            ServerClient& Client;
            ~Capture() { Client.Sent = nullptr; }
        } const capture{client};
        client.Sent = &sent;
        serve();
        // Part of the transaction: if serve() throws, no answer is stored, and a repeat runs it
        // again.
        Store(client, sent);
    });
}
