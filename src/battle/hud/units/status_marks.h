// Short-lived marks over the battlefield.
#pragma once

#include "engine/ui/group.h"
#include "engine/ui/text/label.h"

// Crystals gained or spent. It destroys itself at the end of its animation.
class WLPopResource final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Cost", &WLPopResource::m_CostText); }

    void Show(int cost);

private:
    Routine CoDestroy();

    Ref<Label> m_CostText;
};

// Fades out each time it becomes active. The shipped game doesn't use it.
class KSCritical final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Group", &KSCritical::m_CanvasGroup); }

    void OnEnable() override;

private:
    Ref<Group> m_CanvasGroup;
};
