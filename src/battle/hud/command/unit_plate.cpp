#include "battle/hud/command/unit_plate.h"

#include "app/content/cast.h"
#include "app/content/sprite_manager.h"
#include "app/tools/card_labels.h"
#include "app/tools/card_values.h"
#include "base/format.h"
#include "battle/hud/command/tooltip.h"
#include "battle/hud/hud_lookups.h"
#include "coreobjects/global_string.h"
#include "kit/localization.h"

REGISTER_COMPONENT(KSBattleAttrTooltip, "AttrTooltip");
REGISTER_COMPONENT(UnitPlate, "UnitPlate");

void KSBattleAttrTooltip::ShowAttrTooltip(const CoreObjects::Card& card, int level)
{
    const KSGameTools::CardValues values = KSGameTools::GetHPMax(card, level);
    const std::string texts[] = {
        std::to_string(values.HP),       Format("{0}%", static_cast<float>(values.Critical)),
        std::to_string(values.Damage),   Format("{0}%", static_cast<float>(values.Defence)),
        std::to_string(values.HitSpeed), WLLocalization::Get(KSGameTools::GetCardClassStringID(card.SerialNumber()))};
    for (std::size_t row = 0; row < std::min(std::size(texts), m_Values.size()); ++row)
        SetText(m_Values[row], texts[row]);
    m_ClassIcon->Sprite(KSSpriteManager::GetSprite(card.Icon()));
    m_ClassIcon->Object().Parent()->Active(m_ClassIcon->Sprite() != nullptr);
}

void UnitPlate::Show(const KSWardlineAI& unit)
{
    SetText(m_HP, Format("{0}/{1}", unit.HP.Current, unit.HP.Maxmal));
    if (std::exchange(m_Unit, &unit) == &unit)
        return;
    m_Face->Sprite(Cast::Face(unit.Data.Serial));
    m_SubType->Sprite(KSGameTools::Property2Sprite(unit.Data.SubType));
    SetText(m_Name, HudLookups::CardName(unit.Card));
    SetText(m_Level, Format(WLLocalization::Get(KSGlobalString::LEVEL), unit.Level));
    SetActive(m_SPFrame, unit.SpecialAbility != nullptr);

    // A summoned unit has no card, and so no sheet.
    const auto* const card = unit.Card ? CoreObjects::Card::Resolve(unit.Card->Serial) : nullptr;
    Object().Get<KSTooltip>()->Enabled(card != nullptr);
    if (card)
        m_Tooltip->ShowAttrTooltip(*card, unit.Level);
}
