// The stored flags by which the guide remembers its finished steps: "GuideSystem:" + the step's key holds "close".
#pragma once

#include <string>
#include <string_view>

namespace GuideFlags {

// By the step's key, with or without the prefix: IsClosed("CardEvolution").
bool IsClosed(std::string_view step);
void Close(std::string_view step);
void ForgetAll(); // For a new player on this device.

// The name of the stored setting, for a step that keeps a value of its own.
std::string SettingOf(std::string_view step);

} // namespace GuideFlags
