#include "ui/create_ui.h"

#include "engine/core/assets/templates.h"
#include "engine/core/world.h"
#include "kit/coroutines.h"
#include "kit/localization.h"
#include "ui/windows/message_box.h"
#include "ui/windows/window_manager.h"

using KESTOVA::Coroutines::CoroutineManager;

void CreateUI()
{
    WLLocalization::AdjustTMPWithCurrentLocale();
    if (!CoroutineManager::Instance)
        World::Current().Create("Tasks").Add<CoroutineManager>();
    for (const char* name : {"window/root", "window/message"})
        Instantiate(*NeedAsset<Template>(name));
}

void DestroyUI()
{
    Destroy(&UIWindowManager::Instance->Object());
    Destroy(&UIMessage::Instance->Object());
}
