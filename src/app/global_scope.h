// One run of the game inside a longer process: the game's globals are reset when the scope begins and when it ends.
//
// State belongs in a component, a system or the client's session, which are all destroyed with the world. A feature
// that needs a global nevertheless registers its reset: REGISTER_GLOBAL_RESET([] { s_LastTab = 0; });
#pragma once

#include "base/unique_name.h"

#include <functional>

class GlobalScope
{
public:
    GlobalScope();
    ~GlobalScope();
    GlobalScope(const GlobalScope&) = delete;
    GlobalScope& operator=(const GlobalScope&) = delete;

    struct Registration
    {
        explicit Registration(void (*reset)());
    };

private:
    std::function<void()> m_Restore;
};

#define REGISTER_GLOBAL_RESET(...) static const GlobalScope::Registration UNIQUE_NAME(s_GlobalReset)(__VA_ARGS__)
