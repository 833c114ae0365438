/*
 * Registers ten record classes for views through a static object, without a call.
 */
#include "coreobjects/records/views.h"

namespace CoreObjects {

static const RegisterRecords<FriendListView, GuildChestView, GuildDetailView, GuildUserView, GuildView,
                             LeaguePlayerView, LeagueView, PVPPlayerView, PlayerView, RecommendView>
    s_Registered;

} // namespace CoreObjects
