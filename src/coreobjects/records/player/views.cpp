#include "coreobjects/records/player/views.h"

namespace CoreObjects {

REGISTER_RECORDS(FriendListView, GuildChestView, GuildDetailView, GuildUserView, GuildView, LeaguePlayerView,
                 LeagueView, PVPPlayerView, PlayerView, RecommendView);

} // namespace CoreObjects
