#include "capture/testers/my_debugger.h"

#include "app/global_scope.h"
#include "kit/stored_value.h"

static std::optional<MYDebugger> s_Tuning;
REGISTER_GLOBAL_RESET(MYDebugger::Reload);

MYDebugger& MYDebugger::Save()
{
    if (!s_Tuning)
        s_Tuning = LoadStoredValue<MYDebugger>(PLAYERPREFS_MYDEBUGGER);
    return *s_Tuning;
}

void MYDebugger::Store() { StoreValue(PLAYERPREFS_MYDEBUGGER, Save()); }
void MYDebugger::Reload() { s_Tuning.reset(); }
