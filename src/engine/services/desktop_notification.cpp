/*
 * Talks to the desktop's notification service over the D-Bus session bus. Showing blocks until the
 * service answers with a handle, and withdrawing sends that handle back without waiting. 0 stands
 * for no notification in both, so the result of a failed call can be passed on unchecked.
 */
#include "engine/services/desktop_notification.h"

#include "engine/services/session_bus.h"

// The service's interface has the same name as the service, which is why the calls pass it twice.
static constexpr char NotificationService[] = "org.freedesktop.Notifications",
                      NotificationObject[] = "/org/freedesktop/Notifications";

std::uint32_t ShowDesktopNotification(const std::string& title, const std::string& message)
{
    constexpr int TimeOutMillis = 2000;
    if (!SessionBus())
        return 0;
    // The program, no notification to replace, the icon, the texts, no actions or hints, the usual duration.
    GVariant* const arguments = g_variant_new("(susssasa{sv}i)", "Starwatch", 0u, "starwatch", title.c_str(),
                                              message.c_str(), nullptr, nullptr, -1);
    // The call takes over the floating arguments, so they aren't released here; the answer belongs
    // to the caller and is. It is null after an error or a timeout, and the handle then stays 0.
    GVariant* const answer = g_dbus_connection_call_sync(
        SessionBus(), NotificationService, NotificationObject, NotificationService, "Notify", arguments,
        G_VARIANT_TYPE("(u)"), G_DBUS_CALL_FLAGS_NONE, TimeOutMillis, nullptr, nullptr);
    guint32 handle = 0;
    if (answer) {
        g_variant_get(answer, "(u)", &handle);
        g_variant_unref(answer);
    }
    return handle;
}

void WithdrawDesktopNotification(std::uint32_t handle)
{
    if (handle != 0 && SessionBus())
        g_dbus_connection_call(SessionBus(), NotificationService, NotificationObject, NotificationService,
                               "CloseNotification", g_variant_new("(u)", handle), nullptr, G_DBUS_CALL_FLAGS_NONE, -1,
                               nullptr, nullptr, nullptr);
}
