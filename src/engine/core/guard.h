// Exception guard for callbacks of game code: an exception is logged and ends only that callback.
#pragma once

#include <string_view>

class EngineObject;

// In a `catch (...)`: logs what was thrown, and where: a description, or the callback's component or object.
void LogCaught(std::string_view where);
void LogCaught(const EngineObject& where);

// False when the callback has failed.
template <class Where, class Callback> bool Guard(const Where& where, Callback callback)
{
    try {
        callback();
        return true;
    } catch (...) {
        LogCaught(where);
        return false;
    }
}
