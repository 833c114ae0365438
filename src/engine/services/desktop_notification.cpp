#include "engine/services/desktop_notification.h"

#include "engine/services/session_bus.h"

void ShowDesktopNotification(const std::string& title, const std::string& message)
{
    if (!SessionBus())
        return;
    // The program, no notification to replace, the icon, the texts, no actions or hints, the usual duration.
    GVariant* const arguments = g_variant_new("(susssasa{sv}i)", "Starwatch", 0u, "starwatch", title.c_str(),
                                              message.c_str(), nullptr, nullptr, -1);
    g_dbus_connection_call(SessionBus(), "org.freedesktop.Notifications", "/org/freedesktop/Notifications",
                           "org.freedesktop.Notifications", "Notify", arguments, nullptr, G_DBUS_CALL_FLAGS_NONE, -1,
                           nullptr, nullptr, nullptr);
}
