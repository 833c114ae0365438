#include "lobby/lobby_links.h"

#include "coreobjects/global_string.h"
#include "kit/wl_localization.h"
#include "ui/windows/ui_message.h"

void LobbyLinks::ShowComingSoon() { UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::COMING_SOON), 2); }
