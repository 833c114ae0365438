#include "lobby/lobby_work.h"

#include "coreobjects/global_string.h"
#include "kit/wl_localization.h"
#include "ui/windows/ui_message.h"

void ShowRequestError(ClientErrors request)
{
    UIMessage::Instance->Show(KSGlobalString::SVError(request), WLLocalization::Get(KSGlobalString::CONFIRM));
}
