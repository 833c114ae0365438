/*
 * Init records the server's timestamp together with the real-time clock, and Current adds the real
 * time that has passed since.
 */
#include "app/tools/server_clock.h"

#include "engine/core/world.h"
#include "net/client/login.h"

REGISTER_COMPONENT(KSFakeServerTime, "ServerTime");

void KSFakeServerTime::Init()
{
    m_ServerTime = WLClient::ServerTimestamp();
    m_StartedAt = World::Current().GetClock().RealTime();
}

std::int64_t KSFakeServerTime::Now() { return Instance ? Instance->Current() : WLClient::ServerTimestamp(); }

std::int64_t KSFakeServerTime::Current() const
{
    // Only whole seconds count: 2.9 seconds after Init adds 2.
    return m_ServerTime + static_cast<std::int64_t>(World::Current().GetClock().RealTime() - m_StartedAt);
}
