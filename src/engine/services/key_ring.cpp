#include "engine/services/key_ring.h"

#include "base/digest.h"

#include <libsecret/secret.h>

#include <memory>

namespace {

// The session bus, while the key ring is being asked. Nothing is told when there is none: that is usual on servers.
class Session
{
public:
    Session() : m_Bus(g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr), g_object_unref)
    {
        if (m_Bus)
            g_dbus_connection_set_exit_on_close(m_Bus.get(), false); // Or the end of the bus would end the program.
    }
    ~Session()
    {
        if (m_Bus)
            secret_service_disconnect();
    }
    Session(const Session&) = delete;
    Session& operator=(const Session&) = delete;

    explicit operator bool() const { return m_Bus != nullptr; }

private:
    std::unique_ptr<GDBusConnection, decltype(&g_object_unref)> m_Bus;
};

const SecretSchema* Schema()
{
    static const SecretSchema schema = {
        "starwatch.credentials", SECRET_SCHEMA_NONE, {{"use", SECRET_SCHEMA_ATTRIBUTE_STRING}}, 0, 0, 0, 0, 0, 0, 0, 0};
    return &schema;
}

} // namespace

namespace KeyRing {

std::optional<std::string> Find()
{
    const Session session;
    if (!session)
        return std::nullopt;
    GError* error = nullptr;
    const std::unique_ptr<gchar, decltype(&secret_password_free)> text(
        secret_password_lookup_sync(Schema(), nullptr, &error, "use", "key", nullptr), secret_password_free);
    if (error) {
        g_error_free(error);
        return std::nullopt;
    }
    return text ? Digest::FromBase64(text.get()) : "";
}

bool Store(const std::string& key)
{
    const Session session;
    return session &&
           secret_password_store_sync(Schema(), SECRET_COLLECTION_DEFAULT, "Starwatch: key of the stored credentials",
                                      Digest::Base64(key).c_str(), nullptr, nullptr, "use", "key", nullptr);
}

} // namespace KeyRing
