#include "server/people/friends.h"

#include "datacenters/game_config.h"
#include "server/daily_limit.h"
#include "server/people/player_views.h"
#include "server/requests.h"

using namespace WLClient;
using KSGameConfigDataCenter::GConfig;

namespace {

struct Friendship // By the player and the friend.
{
    static constexpr std::string_view Kind = "friend";
    std::int64_t Friend;
    std::int32_t Since;
    FriendsQueryFilter Method;
    bool IsNewcomer = false;
};

NetQueryFriendsAck ServeQueryFriends(ServerPlayer& player, const NetQueryFriends& request)
{
    constexpr std::uint32_t LongestPage = 100; // Fits into a frame.
    std::vector<Friendship> friends = player.Server.State.All<Friendship>(player.ID());
    std::erase_if(friends, [&](const Friendship& friendship) { return friendship.Method != request.filter; });
    std::ranges::sort(friends, std::greater{},
                      [](const Friendship& friendship) { return std::pair(!friendship.IsNewcomer, friendship.Since); });

    NetQueryFriendsAck answer{static_cast<std::int32_t>(friends.size()), {}, ErrorCode::SUCCEED, {}};
    const std::size_t end =
        std::min<std::size_t>(friends.size(), std::size_t{request.offset} + std::min(request.count, LongestPage));
    for (std::size_t i = request.offset; i < end; ++i)
        if (const ServerPlayer* const other = player.Server.Accounts.Find(friends[i].Friend)) {
            answer.friends.push_back(MakeFriendView(*other));
            answer.friends.back()->SocialMethod(static_cast<int>(friends[i].Method));
        }
    return answer;
}
SERVE(ServeQueryFriends);

NetQueryFriendshipStatusAck ServeNewFriends(ServerPlayer& player, const NetQueryFriendshipStatus& request)
{
    NetQueryFriendshipStatusAck answer{};
    std::int32_t* const counts[] = {&answer.newlyManuallyAddedFriendCnt, &answer.newlyFacebookFriendCnt,
                                    &answer.newlyLINEFriendCnt, &answer.newlyWeChatFriendCnt};
    for (const Friendship& friendship : player.Server.State.All<Friendship>(player.ID()))
        if (const auto method = static_cast<std::size_t>(friendship.Method);
            method < std::size(counts) && friendship.Since >= static_cast<std::int64_t>(request.epochSeconds))
            ++*counts[method];
    return answer;
}
SERVE(ServeNewFriends);

} // namespace

bool HasFriend(const ServerPlayer& player, const ServerPlayer& other)
{
    return player.Server.State.Find<Friendship>({player.ID(), other.ID()}).has_value();
}

bool HasWelcomed(const ServerPlayer& player, const ServerPlayer& other)
{
    const auto friendship = player.Server.State.Find<Friendship>({player.ID(), other.ID()});
    return friendship && !friendship->IsNewcomer;
}

bool HasRoomForFriend(const ServerPlayer& player)
{
    return std::ranges::count(player.Server.State.All<Friendship>(player.ID()), false, &Friendship::IsNewcomer) <
           GConfig().FriendMax();
}

bool MakeFriends(const ServerPlayer& newcomer, const ServerPlayer& inviter, FriendsQueryFilter method)
{
    constexpr int MaxNewcomers = 10; // In a day.
    GameServer& server = newcomer.Server;
    const int now = server.UtcSeconds();
    server.State.Put({newcomer.ID(), inviter.ID()}, Friendship{inviter.ID(), now, method});
    if (UseToday(server, {"newcomers", inviter.ID()}, 1, MaxNewcomers) == 0)
        return false;
    server.State.Put({inviter.ID(), newcomer.ID()}, Friendship{newcomer.ID(), now, method, true});
    return true;
}

void Welcome(const ServerPlayer& player, const ServerPlayer& newcomer)
{
    ServerState& state = player.Server.State;
    if (const auto friendship = state.Find<Friendship>({newcomer.ID(), player.ID()}))
        state.Put({player.ID(), newcomer.ID()}, Friendship{newcomer.ID(), friendship->Since, friendship->Method});
}

void EndFriendship(const ServerPlayer& one, const ServerPlayer& other)
{
    one.Server.State.Erase<Friendship>({one.ID(), other.ID()});
    one.Server.State.Erase<Friendship>({other.ID(), one.ID()});
}
