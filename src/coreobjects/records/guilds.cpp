/*
 * Registers the guild records through a static object of this file.
 */
#include "coreobjects/records/guilds.h"

namespace CoreObjects {

static const RegisterRecords<Guild, GuildChest, GuildEvolution, GuildLocation> s_Registered;

} // namespace CoreObjects
