#include "ui/create_ui.h"

#include "base/format.h"
#include "engine/core/templates.h"
#include "engine/core/world.h"
#include "kit/coroutines.h"

#include <stdexcept>

using KESTOVA::Coroutines::CoroutineManager;

void CreateUI()
{
    if (!CoroutineManager::Instance)
        World::Current().Create("Tasks").Add<CoroutineManager>();
    for (const char* name : {"window/root", "window/message"}) {
        const auto original = LoadAsset<Template>(name);
        if (!original)
            throw std::runtime_error(Format("The content lacks the template {0}", name));
        Instantiate(*original);
    }
}
