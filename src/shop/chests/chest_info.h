// A chest's model, name and contents, as a block of a window: template shop/chests/info.
#pragma once

#include "coreobjects/records/chests.h"
#include "engine/ui/text/label.h"

class UIChestInfo final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Name", &UIChestInfo::m_Name);
        type.Field("Class", &UIChestInfo::m_Class);
        type.Field("Gold", &UIChestInfo::m_Gold);
        type.Field("Cards", &UIChestInfo::m_Card);
        type.Field("Rare", &UIChestInfo::m_Rare);
        type.Field("Guaranteed", &UIChestInfo::m_Guaranteed);
        type.Field("Model", &UIChestInfo::m_Image);
    }

    void Assign(const CoreID& chest); // A ChestConfig; for any other id it stays unchanged.
    const CoreObjects::ChestConfig* Data() const { return m_Data; }

private:
    Ref<Label> m_Name, m_Class, m_Gold, m_Card, m_Rare;
    Ref<SceneObject> m_Guaranteed; // Hidden when nothing is guaranteed.
    Ref<SceneObject> m_Image;
    const CoreObjects::ChestConfig* m_Data = nullptr;
};

std::string ChestGoldText(std::int64_t chest); // "40–60"

// Shows the model of that type, and no other, under the object Chest of the template shop/chests/stage. A type without
// a model falls back to the basic one.
SceneObject& ShowChestModel(int chestType, SceneObject& holder);
