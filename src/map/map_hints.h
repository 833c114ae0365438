// The short hints with which the map refuses a tap.
#pragma once

#include "kit/wl_localization.h"
#include "ui/windows/ui_message.h"

inline void ShowMapHint(std::int64_t textID) { UIMessage::Instance->PopHint(WLLocalization::Get(textID), 2); }
