#include "lobby/lobby_links.h"

#include "coreobjects/global_string.h"
#include "kit/localization.h"
#include "ui/windows/message_box.h"

void LobbyLinks::ShowComingSoon() { UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::COMING_SOON), 2); }
