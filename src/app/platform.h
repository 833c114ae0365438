// The platform layer: what the game asks of the device. Another platform, or a test, replaces these functions.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace Platform {

extern std::function<void()> Quit; // Ends the game after the running frame.

extern std::function<void(const std::string& url)> OpenPage; // In the browser or the store.

// Whether a network route to the address exists; not whether a server answers there.
extern std::function<bool(std::string_view url)> HasNetwork;

} // namespace Platform
