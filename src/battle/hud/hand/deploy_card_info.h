// The label over an aimed card: its name and level, and how many crystals are still missing.
#pragma once

#include "battle/hud/world_mark.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"

class WLDeployCardInfo final : public HudPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Name", &WLDeployCardInfo::m_NameText);
        type.Field("Level", &WLDeployCardInfo::m_LvText);
        type.Field("NeedCost", &WLDeployCardInfo::m_NeedCostRoot);
        type.Field("NeedCostImage", &WLDeployCardInfo::m_NeedCostImage);
        type.Field("NeedCostText", &WLDeployCardInfo::m_NeedCostText);
        type.Field("CostPop", &WLDeployCardInfo::m_CostPop);
    }

    void Show(const DeckCard& card, Vec3 worldPosition); // once a frame
    void Hide() { Object().Active(false); }
    void ShowCost(const DeckCard& card, Vec3 worldPosition); // The card is sent: its cost pops up.

private:
    Ref<Label> m_NameText, m_LvText;
    Ref<SceneObject> m_NeedCostRoot;
    Ref<Image> m_NeedCostImage;
    Ref<Label> m_NeedCostText;
    Asset<Template> m_CostPop;
};
