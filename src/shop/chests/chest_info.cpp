#include "shop/chests/chest_info.h"

#include "app/tools/chest_texts.h"
#include "app/tools/models.h"
#include "app/tools/number_text.h"
#include "coreobjects/global_string.h"
#include "datacenters/chests/chest_config.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "kit/tools/scene_tools.h"
#include "shop/chests/chest_slots.h"

REGISTER_COMPONENT(UIChestInfo, "ChestInfo");

void UIChestInfo::Assign(const CoreID& chest)
{
    m_Data = ResolveID<CoreObjects::ChestConfig>(chest);
    if (!m_Data)
        return;
    ShowChestModel(m_Data->Type(), *m_Image);
    SetText(m_Class, Format(WLLocalization::Get(KSGlobalString::CHEST_CLASS), m_Data->Arena()));
    SetActive(m_Class, m_Data->Arena() > 0);
    SetText(m_Name, WLLocalization::Get(m_Data->NameID()));
    SetText(m_Gold, ChestGoldText(chest.ID));
    SetText(m_Card, KSGameTools::AmountText(m_Data->Total()));
    const std::string guaranteed = KSGameTools::CertainContents(chest.ID);
    SetText(m_Rare, guaranteed);
    SetActive(m_Guaranteed, !guaranteed.empty());
    UIChestV2::PlayChestSound(m_Data->Type());
}

std::string ChestGoldText(std::int64_t chest)
{
    const auto contents = KSChestConfigDataCenter::GetChestConfig(chest);
    return KSGameTools::RangeText(contents.ResourceMin, contents.ResourceMax);
}

SceneObject& ShowChestModel(int chestType, SceneObject& holder)
{
    constexpr int PlainChestType = 1;
    SceneObject* model = chestType < 0 ? nullptr : KSGameTools::GetChestObject(chestType, holder, true);
    if (!model)
        model = KSGameTools::GetChestObject(PlainChestType, holder, true);
    KSCoreTools::SetLayer(*model, holder.Layer());
    return *model;
}
