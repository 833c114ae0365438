#include "base/plain_text.h"

#include <algorithm>

thread_local bool PlainTextScope::s_Active = false;

std::string PlainText(std::string_view typed)
{
    std::string plain(typed);
    std::ranges::replace(plain, '<', PlainLessThan);
    return plain;
}

std::string TypedText(std::string_view plain)
{
    std::string typed(plain);
    std::ranges::replace(typed, PlainLessThan, '<');
    return typed;
}
