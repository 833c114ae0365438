/*
 * Turns the code of a failed request into a text for the player. A switch picks a text id with an
 * English fallback, the localization supplies the translation, and the numeric code follows in
 * brackets.
 */
#include "kit/client_errors.h"

#include "base/format.h"
#include "kit/localization.h"

namespace KSGlobalString {

std::string SVError(ClientErrors code)
{
    // Codes without a case below keep this general text: untranslated, CheckVersion gives "An
    // error has occurred. Please try again. (1003)".
    int id = 1090004;
    const char* english = "An error has occurred. Please try again.";
    switch (code) {
    case ClientErrors::Reconnect:
    case ClientErrors::Login:
        id = 1091051;
        english = "Unable to connect to the server. Please check your network connection.";
        break;
    case ClientErrors::GetRCode:
        id = 1091054;
        english = "Connection failed. Please try again later.";
        break;
    case ClientErrors::MemberLogin:
        id = 1091055;
        english = "Login failed. Please try again later.";
        break;
    default:
        break;
    }
    return Format("{0} ({1})", WLLocalization::Get(id, english), static_cast<int>(code));
}

std::string CNError(ClientErrors code)
{
    // There is no fallback here: if the text is missing, only the bracketed number remains.
    return Format("{0}({1})", WLLocalization::Get(1500100146), static_cast<int>(code));
}

} // namespace KSGlobalString
