#include "app/start/check_credentials.h"

#include "app/login_helpers.h"
#include "engine/services/credentials.h"
#include "engine/services/stored_settings.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "ui/windows/message_box.h"

namespace {

// The id of the text that says what is wrong; 0: nothing is.
std::int64_t CredentialsProblem()
{
    switch (Credentials::CurrentStatus()) {
    case Credentials::Status::NoFile: // Only a problem on a device that has logged in before.
        return StoredSettings::Has(KSGlobalDefine::SAVEKEY_ACCOUNT_ID) ? 1600002000 : 0;
    case Credentials::Status::NoKey:
        return 1600002001;
    case Credentials::Status::Damaged:
        return 1600002002;
    default:
        return 0;
    }
}

} // namespace

Routine CheckCredentials()
{
    constexpr std::int64_t NewAccount = 1600002003, AreYouSure = 1091126, Cancel = 1091090;
    const std::string retry = WLClientAssistant::RetryButton(), cancel = WLLocalization::Get(Cancel),
                      newAccount = WLLocalization::Get(NewAccount), areYouSure = WLLocalization::Get(AreYouSure);
    while (const std::int64_t problem = CredentialsProblem()) {
        const std::string text = Format(WLLocalization::Get(problem), Credentials::Folder().string());
        // The first button, which the Enter key presses, is the harmless one in both questions.
        UIMessage::ButtonClicked answer = co_await UIMessage::Instance->WaitClick2(text, retry, newAccount, true);
        if (answer == UIMessage::BUTTON_2)
            answer = co_await UIMessage::Instance->WaitClick2(areYouSure, cancel, newAccount, true);
        if (answer != UIMessage::BUTTON_2) {
            Credentials::Retry();
            continue;
        }
        Credentials::Reset();
        StoredSettings::Delete(KSGlobalDefine::SAVEKEY_ACCOUNT_ID);
        StoredSettings::Save();
    }
}
