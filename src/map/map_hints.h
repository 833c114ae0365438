// The short hints with which the map refuses a tap.
#pragma once

#include "kit/localization.h"
#include "ui/windows/message_box.h"

inline void ShowMapHint(std::int64_t textID) { UIMessage::Instance->PopHint(WLLocalization::Get(textID), 2); }
