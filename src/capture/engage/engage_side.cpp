#include "capture/engage/engage_side.h"

#include "app/content/content_collection.h"
#include "app/content/sprite_manager.h"
#include "app/tools/card_labels.h"
#include "app/tools/number_text.h"
#include "capture/capture_guide.h"
#include "datacenters/cards/type_advantage.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"

REGISTER_COMPONENT(UIAdvantageArrows, "AdvantageArrows");
REGISTER_COMPONENT(UIEngageSide, "EngageSide");
REGISTER_COMPONENT(UIEngageCard, "EngageCard");

namespace {

HeldCard HeldWeapon(std::int64_t entityID)
{
    const auto* const entity = CoreObjects::CardEntity::Resolve(entityID);
    return {DataCenter::Account(), entity ? entity->Template() : 0};
}

} // namespace

void UIAdvantageArrows::Show(const CoreObjects::Card& weapon, const CoreObjects::Card& alien)
{
    const auto advantage = KSGameTools::GetTypeAdvantage(weapon.SubType(), alien.SubType());
    SetActive(m_Up, advantage == KSGlobalEnum::ETypeAdvantageResult::Advantage);
    SetActive(m_Down, advantage == KSGlobalEnum::ETypeAdvantageResult::Disadvantage);
}

void UIEngageSide::InitAlien(const CoreObjects::Card& alien, int level)
{
    KSGameTools::CardValues values = KSGameTools::GetHPMax(alien, level);
    if (const int guided = CaptureGuide::Value<int>(KSGlobalDefine::SAVEKEY_CAPTURE_GUIDE_ALIEN_HP).value_or(0);
        guided > 0)
        values.HP = guided;
    ShowValues(alien, values);

    const HeldCard held(DataCenter::Account(), alien.SerialNumber());
    m_Card->Assign(alien.SerialNumber(), level);
    m_Card->chroma(held.obtained());
    SetActive(m_NewTag, !held.obtained());
    const CoreObjects::CardEvolution* const next = alien.EvolutionFrom(held.level());
    SetActive(m_Card->Bar(), next != nullptr);
    if (next)
        m_Card->Bar()->Show(held.Copies(), next->Number());
}

void UIEngageSide::InitGun(std::int64_t weaponEID, const CoreObjects::Card& alien)
{
    const HeldCard weapon = HeldWeapon(weaponEID);
    if (!weapon)
        return;
    ShowValues(weapon.cardData(), KSGameTools::GetHPMax(weapon.cardData(), weapon.level()));
    m_Card->Assign(weapon);
    m_Arrows->Show(weapon.cardData(), alien);
}

void UIEngageSide::ShowValues(const CoreObjects::Card& card, const KSGameTools::CardValues& values)
{
    SetText(m_Name, WLAssets::GetCard(card.SerialNumber()).name());
    KSGameTools::Rarity2Star(card.Rarity(), *m_Stars);
    SetText(m_HP, KSGameTools::NumberText(values.HP));
    SetText(m_Attack, values.Damage);
    SetText(m_Speed, values.HitSpeed);
    SetText(m_Defence, Format("{0}%", values.Defence));
    SetText(m_Critical, Format("{0}%", values.Critical));
    SetSprite(m_SubTypeIcon, KSGameTools::Property2Sprite(card.SubType()));
    SetText(m_SubType, WLLocalization::Get(KSGameTools::GetCardSubTypeStringID(card.SerialNumber())));
    SetSprite(m_ClassIcon, KSSpriteManager::GetSprite(card.Icon()));
    SetText(m_Class, WLLocalization::Get(KSGameTools::GetCardClassStringID(card.SerialNumber())));
}

void UIEngageCard::Assign(std::int64_t weaponEID, const CoreObjects::Card& alien, bool isChosen)
{
    const HeldCard weapon = HeldWeapon(m_EID = weaponEID);
    m_Card->Assign(weapon.cardData(), weapon.level(), weapon.IsSPActivated());
    m_Arrows->Show(weapon.cardData(), alien);
    SetActive(m_ChosenMark, isChosen);
}
