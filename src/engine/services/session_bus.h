// The desktop's D-Bus session bus, for the services in this folder.
#pragma once

#include <gio/gio.h>

// Null on a machine without a desktop session, which isn't an error.
inline GDBusConnection* SessionBus()
{
    static GDBusConnection* const bus = g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr);
    if (bus)
        g_dbus_connection_set_exit_on_close(bus, false); // Otherwise losing the bus would exit the process.
    return bus;
}
