// Branches: places on the map with a boss, bounties and permanent missions. This file has BRANCH_UI, which overlays the
// branch that the camera has zoomed onto and lists its missions. When they expire, it refetches the place.
#pragma once

#include "geo/place.h"
#include "ui/windows/generic_window.h"

class KSUIBranch final : public UIGenericWindow
{
public:
    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("List", &KSUIBranch::m_List);
        type.Field("Entry", &KSUIBranch::m_Prefab);
        type.Field("Scroll", &KSUIBranch::m_Scroll);
        type.Field("OutOfRange", &KSUIBranch::m_OutOfRange);
        type.Field("Waiting", &KSUIBranch::m_Waiting);
        type.Field("Meters", &KSUIBranch::m_Meters);
        type.Method("OnGUIBadReport", &KSUIBranch::OnGUIBadReport);
    }

    void Show(std::shared_ptr<CPlace> place);
    bool IsOurOfRange() const;
    // The earliest due date of the place's missions; the next UTC midnight at the latest.
    std::int64_t GetMinDueDate() const;

    void OnEnterBackground() override;

private:
    void Assign();
    float Distance() const;
    void OnGUIBadReport();
    Routine CoWaitDueDate();

    Ref<SceneObject> m_List, m_Scroll, m_OutOfRange, m_Waiting;
    Asset<Template> m_Prefab;
    Ref<Label> m_Meters;

    std::shared_ptr<CPlace> m_Place;
};
