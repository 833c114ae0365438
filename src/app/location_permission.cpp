#include "app/location_permission.h"

#include "app/platform.h"
#include "base/log.h"

using Platform::Permission;

bool Program::ShouldAskPermission() { return Platform::Location.State() == Permission::ShouldAsk; }
bool Program::CheckPermission() { return Platform::Location.State() == Permission::Granted; }
bool Program::CheckPermissionDenied() { return Platform::Location.State() == Permission::Denied; }

void Program::CheckAndRequestPermission()
{
    if (CheckPermissionDenied())
        return Platform::Location.OpenAppSettings();
    if (!ShouldAskPermission())
        return;
    Platform::Location.Request([](Permission state) {
        const std::string prefix = "[Program::CheckAndRequestPermission] ";
        if (state == Permission::Granted)
            Log::Info(prefix + "We have permission to access location!");
        else
            Log::Info(prefix + "Permission state: " + (state == Permission::Denied ? "Denied" : "ShouldAsk"));
    });
}
