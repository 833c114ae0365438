// The desktop's notification service.
#pragma once

#include <string>

// From any thread, without waiting. Does nothing where no such service runs.
void ShowDesktopNotification(const std::string& title, const std::string& message);
