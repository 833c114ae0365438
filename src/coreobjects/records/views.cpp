#include "coreobjects/records/views.h"

namespace CoreObjects {

static const RegisterRecords<GuildChestView, GuildDetailView, GuildUserView, GuildView, LeaguePlayerView, LeagueView,
                             PVPPlayerView, PlayerView, RecommendView>
    s_Registered;

} // namespace CoreObjects
