#include "engine/services/key_ring.h"

#include "base/digest.h"
#include "engine/services/session_bus.h"

#include <libsecret/secret.h>

#include <memory>

namespace {

// The name isn't part of the search: a locked key ring finds nothing by it, and would never ask to be unlocked.
const SecretSchema s_Schema = {"starwatch.credentials",
                               SECRET_SCHEMA_DONT_MATCH_NAME,
                               {{"starwatch", SECRET_SCHEMA_ATTRIBUTE_STRING}},
                               0,
                               0,
                               0,
                               0,
                               0,
                               0,
                               0,
                               0};

bool HasLockedKey()
{
    GVariant* const reply = g_dbus_connection_call_sync(
        SessionBus(), "org.freedesktop.secrets", "/org/freedesktop/secrets", "org.freedesktop.Secret.Service",
        "SearchItems", g_variant_new_parsed("({'starwatch': 'credentials'},)"), G_VARIANT_TYPE("(aoao)"),
        G_DBUS_CALL_FLAGS_NONE, -1, nullptr, nullptr);
    if (!reply)
        return false;
    GVariant* const locked = g_variant_get_child_value(reply, 1);
    const bool found = g_variant_n_children(locked) > 0;
    g_variant_unref(locked);
    g_variant_unref(reply);
    return found;
}

} // namespace

namespace KeyRing {

std::optional<std::string> Find()
{
    if (!SessionBus())
        return std::nullopt;
    GError* error = nullptr;
    const std::unique_ptr<gchar, decltype(&secret_password_free)> text(
        secret_password_lookup_sync(&s_Schema, nullptr, &error, "starwatch", "credentials", nullptr),
        secret_password_free);
    if (error) {
        g_error_free(error);
        return std::nullopt;
    }
    if (text)
        return Digest::FromBase64(text.get());
    return HasLockedKey() ? std::nullopt : std::optional<std::string>("");
}

bool Store(const std::string& key)
{
    return SessionBus() && secret_password_store_sync(
                               &s_Schema, SECRET_COLLECTION_DEFAULT, "Starwatch: key of the stored credentials",
                               Digest::Base64(key).c_str(), nullptr, nullptr, "starwatch", "credentials", nullptr);
}

} // namespace KeyRing
