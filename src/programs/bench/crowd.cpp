// What players ask for most on a server with 10,000 accounts, against one with 100.
#include "coreobjects/records/player/matches.h"
#include "engine/core/assets/package.h"
#include "net/protocol/messages/game_records.h"
#include "net/protocol/messages/leaderboards.h"
#include "net/protocol/messages/login.h"
#include "programs/bench/compare.h"
#include "server/content_service.h"
#include "server/dispatch/dispatch.h"
#include "server/matches/server_match.h"
#include "server/matches/stored_matches.h"
#include "server/server_client.h"

#include <unistd.h>

namespace {

// Swallows the answers.
struct DeadEnd final : FrameConnection
{
    State Current() const override { return State::Open; }
    void Send(std::string frame) override { LastAnswer = std::move(frame); }
    std::optional<std::string> Take() override { return std::nullopt; }
    bool HasFrames() const override { return false; }
    void Close() override {}
    IPEndPoint Local() const override { return {}; }

    // Each answer replaces the one before. Crowd::Ask reads its size as soon as the request has
    // been dispatched.
    std::string LastAnswer;
};

struct ChatLine
{
    static constexpr std::string_view Kind = "chat line";
    std::string Text;
};

struct Letter
{
    static constexpr std::string_view Kind = "letter";
    std::string Text;
};

// A match between computer players with a unit each. Replays are handed out only if they end as recorded.
struct Duel
{
    // Fights the whole battle at once. Each turn gets a fresh action list at the end of Turns, and
    // Record later stores those lists as the replay.
    explicit Duel(GameServer& server) : Battle(server.Matches.Tables(), BattleSetup::ForMatch(Seed, Players))
    {
        while (!Battle.IsOver())
            Battle.PlayTurn(Turns.emplace_back());
    }
    // Files the same battle as a new match. The crowd fights one duel and records it for every
    // account, so 10,000 matches cost a single simulation.
    void Record(GameServer& server, int arena, int brilliantScore) const
    {
        CoreObjects::GameRecord& record = StoredMatches::Create(server, WLClient::MatchType::NormalGame, Players);
        record.RandomSeed(Seed);
        record.Team1Score(FinalScores(Battle)[0]);
        record.Team2Score(FinalScores(Battle)[1]);
        StoredMatches::StoreTurns(record, Turns);
        StoredMatches::Finish(server, record, arena, brilliantScore, Battle.Hash());
    }

    static WLNetPlayerData PlayerWithUnit(int level)
    {
        WLNetPlayerData player{};
        player.Deck = {{201020, level, false}};
        return player;
    }

    static constexpr int Seed = 1;
    // Has to stay above Battle: members are initialized in the order of their declaration, and the
    // constructor builds Battle from Players.
    const std::vector<WLNetPlayerData> Players{PlayerWithUnit(10), PlayerWithUnit(1)};
    BattleSimulation Battle;
    std::vector<KSLSActionList> Turns;
};

// A server filled with accounts, and one client to ask it.
struct Crowd
{
    explicit Crowd(int count)
        : Folder(std::filesystem::temp_directory_path() / Format("bench-crowd-{0}-{1}", getpid(), count)),
          Server({.DataSheet = ReadDataSheet(Content::ShippedFolder()), .Data = Folder, .Seed = 1, .SyncToDisk = false},
                 Time)
    {
        const RecordScope scope(Server.Records);
        // Everything is written in a single transaction, the duel included.
        Server.Transactions.Run([&] {
            const Duel duel(Server);
            for (int i = 0; i < count; ++i) {
                ServerPlayer& player = Server.Accounts.Create(std::to_string(i));
                player.Account.Trophy(Server.Random.Between(0, 3000));
                player.Account.PreviousSeasonTrophy(player.Account.Trophy());
                // Even accounts go to arena 1 and odd ones to arena 2, so each arena gets 5,000
                // matches in the large crowd and 50 in the small one. The scores count up from 1,
                // so no two are equal.
                duel.Record(Server, 1 + i % 2, i + 1); // Both crowds fill the lists of these arenas.
                for (int number = 0; number < 20; ++number) {
                    // Fifty accounts share a chat and write 20 lines each, which makes 1,000 lines
                    // per chat in both crowds. Chat 1, which a row below reads, belongs to
                    // accounts 50 to 99.
                    Server.State.Put({i / 50, number, i}, ChatLine{"Well played!"});
                    Server.State.Put({player.ID(), number}, Letter{"A gift for you"});
                }
            }
        });
    }
    ~Crowd()
    {
        Client.reset();
        std::filesystem::remove_all(Folder);
    }

    static Crowd& Of(int count)
    {
        // Filling a crowd is slow and the library may call a benchmark several times, so each size
        // is built once and kept. try_emplace constructs it in place only if the key is new, and
        // the nodes of a map don't move, so the references stay valid.
        static std::map<int, Crowd> crowds;
        return crowds.try_emplace(count, count).first->second;
    }

    template <class Request> std::size_t Ask(const Request& request)
    {
        // The dispatcher gets the packed frame without its first two bytes. The view points into a
        // temporary string, which lives until the end of this statement and thus through the
        // dispatch.
        DispatchFrame(*Client, std::string_view(PackFrame(request, Server.Records)).substr(sizeof(std::uint16_t)));
        return Link->LastAnswer.size();
    }
    // Sends two requests and returns the size of the second answer. The version comes from the
    // server's own records, so the two agree.
    std::size_t LogIn()
    {
        const int version = Server.Records.getDefaultValue("GameConfig", "ABVersion").ToInt32();
        Ask(WLClient::NetLogin{.dataVersion = version, .loginData = R"({"RCode": "7"})"});
        return Ask(WLClient::NetGetPlayerInfo{});
    }

    // The order of these members matters: the server is built from the folder and the clock, and
    // the client from the server and the link.
    const Files::Path Folder;
    const ManualClock Time;
    GameServer Server;
    const std::shared_ptr<DeadEnd> Link = std::make_shared<DeadEnd>();
    std::optional<ServerClient> Client{std::in_place, Server, Link};
};

Side Among(int accounts, std::size_t (*ask)(Crowd&))
{
    return {Format("{0:#,##0} accounts", accounts), [accounts, ask](benchmark::State& state) {
                Crowd& crowd = Crowd::Of(accounts);
                const RecordScope scope(crowd.Server.Records);
                // Done before the loop and so not timed. Some rows read Client->Player, which
                // needs a login.
                crowd.LogIn();
                for (auto _ : state) {
                    // A shorter result counts as a failure, so that a refused request can't pass
                    // for a fast one.
                    constexpr std::size_t SizeOfError = 32;
                    if (ask(crowd) < SizeOfError)
                        return state.SkipWithError("the request was not served");
                }
            }};
}

struct CrowdRow : Compare
{
    // The large crowd is measured against the small one, so a ratio near 1 means that the cost
    // hardly grows with the number of accounts.
    CrowdRow(const std::string& row, std::size_t (*ask)(Crowd&)) : Compare(row, Among(10'000, ask), Among(100, ask)) {}
};

template <class T> std::size_t TotalSize(const std::vector<T>& texts)
{
    std::size_t size = 0;
    for (const T& text : texts)
        size += text.Text.size();
    return size;
}

const CrowdRow login("Logging in", [](Crowd& crowd) { return crowd.LogIn(); });

const CrowdRow leaderboard("A leaderboard and the player's rank", [](Crowd& crowd) {
    const auto best = crowd.Server.Records.Best<CoreObjects::Account>("Trophy", 100);
    // Not the size of an answer, but a sum that still clears the limit in Among: a full list alone
    // adds 100.
    return best.size() + crowd.Server.Records.PlaceOf(crowd.Client->Player->Account, "Trophy");
});

const CrowdRow board("The PVP page's board", [](Crowd& crowd) {
    return crowd.Ask(
        WLClient::NetLeaderboardGet{WLClient::ELeaderboardType::Group, WLClient::ELeaderboardLocation::Global});
});

const CrowdRow matches("An arena's best matches", [](Crowd& crowd) {
    const int version = crowd.Server.Records.getDefaultValue("GameConfig", "ABVersion").ToInt32();
    return crowd.Ask(WLClient::NetGetGameRecordList{WLClient::GameRecordListType::Brilliant, 1, version});
});

const CrowdRow chat("A guild's chat",
                    [](Crowd& crowd) { return TotalSize(crowd.Server.State.Last<ChatLine>(1, 100)); });

// Ten letters of 14 characters make 140, well above the limit in Among.
const CrowdRow mail("A page of mail", [](Crowd& crowd) {
    return TotalSize(crowd.Server.State.Last<Letter>(crowd.Client->Player->ID(), 10));
});

} // namespace
