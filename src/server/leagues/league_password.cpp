#include "server/leagues/league_password.h"

#include "base/digest.h"
#include "coreobjects/records/player/matches.h"
#include "server/make_code.h"
#include "server/rate_limit.h"
#include "server/requests.h"

using WLClient::ErrorCode;

namespace {

struct StoredPassword
{
    static constexpr std::string_view Kind = "league password";
    std::string Salt, Digest;
};

std::string SaltedDigest(std::string_view salt, std::string_view password)
{
    return Digest::Hex(Digest::HmacSha256(salt, password));
}

// By player. A refused request leaves nothing in the database, so this is kept in memory.
struct WrongPasswords
{
    explicit WrongPasswords(GameServer&) {}
    std::map<std::int64_t, RateLimit> Tries;
};

} // namespace

void LeaguePassword::Set(GameServer& server, const CoreObjects::League& league, const std::string& password)
{
    if (password.empty())
        return server.State.Erase<StoredPassword>(league.SerialNumber());
    const std::string salt = MakeCode();
    server.State.Put(league.SerialNumber(), StoredPassword{salt, SaltedDigest(salt, password)});
}

bool LeaguePassword::IsSet(GameServer& server, const CoreObjects::League& league)
{
    return server.State.Find<StoredPassword>(league.SerialNumber()).has_value();
}

void LeaguePassword::Check(const ServerPlayer& player, const CoreObjects::League& league, const std::string& password)
{
    constexpr double Interval = 60, TriesAtOnce = 5;
    GameServer& server = player.Server;
    const auto stored = server.State.Find<StoredPassword>(league.SerialNumber());
    if (!stored)
        return;
    RateLimit& tries = server.Service<WrongPasswords>().Tries[player.ID()];
    RefuseUnless(tries.Allows(server.Now()), ErrorCode::ERROR_WAIT_FOR_MORE);
    if (SaltedDigest(stored->Salt, password) == stored->Digest)
        return;
    tries.Count(server.Now(), Interval, TriesAtOnce);
    throw Refusal{ErrorCode::ERROR_UNAUTHORIZED};
}
