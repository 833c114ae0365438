#include "server/matches/missed_results.h"

#include "net/protocol/messages/login.h"
#include "server/in_game_message.h"
#include "server/requests.h"

namespace {

struct MissedResult
{
    static constexpr std::string_view Kind = "missed result";
    MatchOutcome Outcome{};
    std::int32_t Trophies = 0;
};

void SendResult(ServerPlayer& player, const MissedResult& result)
{
    constexpr std::int64_t Defeat = 1600013016, Victory = 1600013017, Draw = 1600013018, TrophiesLost = 1600013019,
                           TrophiesWon = 1600013020;
    using WLClient::EInGameMsgType;
    if (result.Trophies != 0)
        return SendInGameMessage(player, EInGameMsgType::System, result.Trophies < 0 ? TrophiesLost : TrophiesWon,
                                 {std::to_string(std::abs(result.Trophies))});
    const std::int64_t text = result.Outcome == MatchOutcome::Defeat    ? Defeat
                              : result.Outcome == MatchOutcome::Victory ? Victory
                                                                        : Draw;
    SendInGameMessage(player, EInGameMsgType::System, text);
}

// The client sends this whenever it enters the lobby.
WLClient::NetGetPlayerUpdateInfoAck ServeGetPlayerUpdateInfo(ServerPlayer& player,
                                                             const WLClient::NetGetPlayerUpdateInfo&)
{
    if (const auto missed = player.Server.State.Find<MissedResult>(player.ID())) {
        SendResult(player, *missed);
        player.Server.State.Erase<MissedResult>(player.ID());
    }
    return {};
}
SERVE(ServeGetPlayerUpdateInfo);

} // namespace

void MissedResults::Tell(ServerPlayer& player, MatchOutcome outcome, int trophies)
{
    const MissedResult result{outcome, trophies};
    if (player.Client && player.Client->MatchID == 0)
        SendResult(player, result);
    else
        player.Server.State.Put(player.ID(), result);
}

void MissedResults::Forget(const ServerPlayer& player) { player.Server.State.Erase<MissedResult>(player.ID()); }
