// App and device information.
#pragma once

#include <string>

namespace Device {

// Random, created on first use and kept in the stored settings: each data folder is a device of its own.
std::string ID();

std::string Model();
std::string OperatingSystem(); // With its version: "Linux 6.1.0".
std::string ApplicationVersion();

} // namespace Device
