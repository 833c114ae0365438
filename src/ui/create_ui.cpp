#include "ui/create_ui.h"

#include "engine/core/templates.h"
#include "engine/core/world.h"
#include "kit/coroutines.h"

using KESTOVA::Coroutines::CoroutineManager;

void CreateUI()
{
    if (!CoroutineManager::Instance)
        World::Current().Create("Tasks").Add<CoroutineManager>();
    for (const char* name : {"window/root", "window/message"})
        Instantiate(*NeedAsset<Template>(name));
}
