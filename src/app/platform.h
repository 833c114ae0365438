// What the game asks of the device that it runs on. Another kind of device, or a test, puts its own in place.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace Platform {

extern std::function<void()> Quit; // Ends the game after the running frame.

extern std::function<void(const std::string& url)> OpenPage; // In the browser or the store.

// Whether there is a network that can lead to the address. Whether somebody answers there is another question.
extern std::function<bool(std::string_view url)> HasNetwork;

} // namespace Platform
