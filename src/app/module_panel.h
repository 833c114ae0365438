// The parent of the modules, and the loading screen in front of them.
#pragma once

#include "app/start/loading_screen.h"
#include "engine/core/component.h"

class UIModulePanel final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Loading", &UIModulePanel::m_Loading);
        type.Field("Root", &UIModulePanel::m_ModuleRoot);
    }

    const Ref<UILoading>& Loading() const { return m_Loading; }
    const Ref<SceneObject>& Root() const { return m_ModuleRoot; }

private:
    Ref<UILoading> m_Loading;
    Ref<SceneObject> m_ModuleRoot;
};
