/*
 * Describes this installation and the machine it runs on. The ID is stored once and then reused,
 * while the rest is determined anew on each call.
 */
#include "engine/services/device.h"

#include "base/digest.h"
#include "base/files.h"
#include "base/strings.h"
#include "engine/services/sealing.h"
#include "engine/services/stored_settings.h"

#include <sys/utsname.h>

namespace {

constexpr std::string_view SavedID = "DeviceID";

utsname System()
{
    // Zeroed first, so that the fields are empty strings if uname fails.
    utsname system{};
    uname(&system);
    return system;
}

} // namespace

namespace Device {

std::string ID()
{
    if (!StoredSettings::Has(SavedID)) {
        // 32 hexadecimal digits are 16 random bytes. They are saved at once, so that the next
        // start finds the same ID.
        StoredSettings::SetText(SavedID, Digest::Hex(Sealing::NewKey()).substr(0, 32));
        StoredSettings::Save();
    }
    return StoredSettings::Text(SavedID);
}

std::string Model()
{
    // The kernel ends this text with a line break, hence the trimming. Where the file is missing
    // or blank, the processor architecture stands in, such as "x86_64".
    const std::string product = Files::Read("/sys/devices/virtual/dmi/id/product_name").value_or("");
    const std::string_view name = Strings::Trim(product);
    return name.empty() ? System().machine : Strings::ValidUtf8(name);
}

std::string OperatingSystem()
{
    const utsname system = System();
    return std::string(system.sysname) + " " + system.release;
}

std::string ApplicationVersion() { return STARWATCH_VERSION; }

} // namespace Device
