/*
 * Turns a result code into text by expanding the header's list of codes into a switch, so that
 * names and numbers have a single source and a code added to the list gets its text here without
 * further work.
 */
#include "net/protocol/error_code.h"

std::string WLClient::ToString(ErrorCode code)
{
    // There is no default branch: a value outside the list leaves the switch and reaches the
    // fallback below. Two entries with the same number would become duplicate case labels and fail
    // to compile, which keeps the numbers in the list unique.
    switch (code) {
// Only the name is used here; the number is already in the enumeration. The # operator makes a
// string of the name exactly as it is spelt in the list, so renaming an entry also changes the
// text in the log: -10 gives "ERROR_NETWORK".
#define WL_ERROR_CODE(name, number)                                                                                    \
    case ErrorCode::name:                                                                                              \
        return #name;
        // One case per entry of the list. The helper macro is undefined right after, as the header
        // does too, so that its short-lived meaning doesn't reach other code.
        WL_ERROR_CODES(WL_ERROR_CODE)
#undef WL_ERROR_CODE
    }
    // Reached by numbers that no entry has. Such values are possible because the enumeration has a
    // fixed underlying type and MessageReader casts any 32-bit number to an enumeration without
    // checking it. The number 7, for example, isn't in the list and gives "7".
    return std::to_string(static_cast<std::int32_t>(code));
}
