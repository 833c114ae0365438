#include "coreobjects/records/player/guilds.h"

namespace CoreObjects {

REGISTER_RECORDS(Guild, GuildChest, GuildEvolution, GuildLocation);

} // namespace CoreObjects
