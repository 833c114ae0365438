/*
 * Logs the exception being handled, with a description built from the component or object whose
 * callback threw it.
 */
#include "engine/core/guard.h"

#include "base/format.h"
#include "base/log.h"
#include "engine/core/scene_object.h"

void LogCaught(std::string_view where)
{
    try {
        // Rethrows the current exception to learn its type. This needs a catch block around the
        // call: with no exception being handled, it ends the program.
        throw;
    } catch (const std::exception& error) {
        Log::Error(Format("{0}: {1}", where, error.what()));
    } catch (...) {
        Log::Error(Format("{0}: an unknown exception", where));
    }
}

void LogCaught(const EngineObject& where)
{
    if (const auto* const component = dynamic_cast<const Component*>(&where))
        LogCaught(Format("{0} on '{1}'", component->Type().Name(), component->Object().Name()));
    else if (const auto* const object = dynamic_cast<const SceneObject*>(&where))
        LogCaught(Format("A callback of '{0}'", object->Name()));
    else
        LogCaught("A callback");
}
