// The desktop's message bus, for the services in this folder.
#pragma once

#include <gio/gio.h>

// None on a machine without a desktop session, which is no news.
inline GDBusConnection* SessionBus()
{
    static GDBusConnection* const bus = g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr);
    if (bus)
        g_dbus_connection_set_exit_on_close(bus, false); // Or the end of the bus would end the program.
    return bus;
}
