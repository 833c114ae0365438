#include "server/repeated_requests.h"

#include "server/server_client.h"

#include <algorithm>

namespace {

struct StoredAnswer
{
    std::int64_t Number = 0;
    std::vector<std::vector<std::uint8_t>> Frames; // With the rewards that came before it.
};

struct StoredAnswers
{
    static constexpr std::string_view Kind = "answers to repeat";
    std::vector<StoredAnswer> Last;
};

constexpr std::size_t AnswersKept = 16; // More than a client ever has in flight.

void Store(const ServerClient& client, StoredAnswers answers, const std::vector<std::string>& frames)
{
    StoredAnswer& answer = answers.Last.emplace_back(StoredAnswer{client.RequestNumber, {}});
    for (const std::string& frame : frames)
        answer.Frames.emplace_back(frame.begin(), frame.end());
    if (answers.Last.size() > AnswersKept)
        answers.Last.erase(answers.Last.begin());
    client.Server.State.Put(client.Player->ID(), answers);
}

} // namespace

void ServeOnce(ServerClient& client, const std::function<void()>& serve)
{
    if (client.RequestNumber == 0 || !client.Player)
        return client.Server.Transactions.Run(serve);

    const auto answers = client.Server.State.Find<StoredAnswers>(client.Player->ID()).value_or(StoredAnswers());
    const auto known = std::ranges::find(answers.Last, client.RequestNumber, &StoredAnswer::Number);
    if (known != answers.Last.end()) {
        for (const auto& frame : known->Frames)
            client.Connection->Send({frame.begin(), frame.end()});
        return;
    }
    client.Server.Transactions.Run([&] {
        std::vector<std::string> sent;
        struct Capture
        {
            ServerClient& Client;
            ~Capture() { Client.Sent = nullptr; }
        } const capture{client};
        client.Sent = &sent;
        serve();
        Store(client, answers, sent);
    });
}
