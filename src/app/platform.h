// The platform layer: the device services that the game uses. Another platform, or a test, replaces these functions.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace Platform {

extern std::function<void()> Quit; // Quits the game after the current frame.

// Opens it in the browser, the store, the mail program or the messenger. Anything but a web address, "mailto:" or
// "line://msg/" is refused and logged.
extern std::function<void(const std::string& url)> OpenPage;
bool IsWebAddress(std::string_view url); // http or https

// Whether a network route to the address exists; not whether a server answers there.
extern std::function<bool(std::string_view url)> HasNetwork;

enum class Permission
{
    Denied = 0,
    Granted = 1,
    ShouldAsk = 2
};

// A desktop asks for no permission, so there it is granted.
struct LocationPermission
{
    std::function<Permission()> State = [] { return Permission::Granted; };
    std::function<void(std::function<void(Permission)> done)> Request;
    std::function<void()> OpenAppSettings;
};
inline LocationPermission Location;

inline std::function<void()> Vibrate = [] {}; // Does nothing on a desktop.

} // namespace Platform
