// The desktop's notification service, from any thread. Nothing happens where no such service runs.
#pragma once

#include <cstdint>
#include <string>

// Waits up to two seconds for the notification's handle; 0 without one.
std::uint32_t ShowDesktopNotification(const std::string& title, const std::string& message);
void WithdrawDesktopNotification(std::uint32_t handle); // Doesn't wait.
