#include "lobby/lobby_work.h"

#include "coreobjects/global_string.h"
#include "kit/localization.h"
#include "net/client/login.h"
#include "ui/windows/message_box.h"

void ShowRequestError(ClientErrors request)
{
    UIMessage::Instance->Show(KSGlobalString::SVError(request), WLLocalization::Get(KSGlobalString::CONFIRM));
}

Routine FetchRecords(WLClient::ErrorCode lastError)
{
    // A new login logs the old connection out, so nothing that is still queued on it can be executed afterwards.
    while (lastError != WLClient::ErrorCode::SUCCEED) {
        co_await WLClientAssistant::Reconnect(lastError);
        auto records = WLClient::GetPlayerUpdateInfo();
        co_await records;
        lastError = records.error();
        if (records.isError() && !records.isLostConnection())
            co_await WLClientAssistant::ShowError(ClientErrors::GetPlayerUpdateInfo);
    }
}

Routine WaitWhileDisplayed(Ref<UIGenericWindow> window)
{
    // A window in the background is still open.
    while (window && (window->isDisplayed() || UIWindowManager::Instance->IsStacked(*window)))
        co_await NextFrame();
}
