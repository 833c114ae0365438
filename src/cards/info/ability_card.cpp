#include "cards/info/ability_card.h"

#include "app/content/content_collection.h"
#include "coreobjects/global_string.h"

REGISTER_COMPONENT(UICardSpecialAbilityDescription, "AbilityCardDescription");

void UICardSpecialAbilityDescription::OnCreate()
{
    if (m_Activity)
        m_Activity->OnActivated.Add(*this, [this] { ResetActivity(OwnCard(m_Owner), true); });
}

void UICardSpecialAbilityDescription::Reset(const HeldCard& card, WLClient::MatchType match)
{
    const CoreObjects::Card& owner = card.cardData();
    const auto* const ability = CoreObjects::Card::Resolve(owner.SpecialAbilityID());
    if (!ability)
        return;
    const bool isFixed = HasFixedLevels(match);
    const int level = isFixed ? CardLevels::GetCompetitionRulesCardLV(ability) : card.level();
    ShowAbility(owner, *ability, level, !isFixed && card.CanEvolute());
    if (isFixed)
        DisableActivity();
    else
        ResetActivity(card, false);
}

void UICardSpecialAbilityDescription::ResetRAW(const CoreObjects::Card& card, int level)
{
    if (const auto* const ability = CoreObjects::Card::Resolve(card.SpecialAbilityID())) {
        ShowAbility(card, *ability, level, false);
        DisableActivity();
    }
}

void UICardSpecialAbilityDescription::ShowAbility(const CoreObjects::Card& owner, const CoreObjects::Card& ability,
                                                  int level, bool showGains)
{
    m_CardVisual->Assign(ability, level, true);
    RebuildDetail(ability, level, showGains);
    const bool isPassive = owner.SpecialAbilityType() == KSGlobalEnum::SPECIAL_ABILITY_TYPE::PASSIVE;
    std::vector<int> tags{isPassive ? KSGlobalString::CARD_SPECIAL_ABILITY_TYPE_PASSIVE
                                    : KSGlobalString::CARD_SPECIAL_ABILITY_TYPE_INITIATIVE,
                          TypeTag(ability)};
    std::ranges::copy(WLAssets::GetCard(ability.SerialNumber()).tagList, std::back_inserter(tags));
    m_Tags->Show(tags);
}

void UICardSpecialAbilityDescription::ResetActivity(const HeldCard& card, bool isJustActivated)
{
    m_Owner = card.ID();
    const bool isActivated = card.IsSPActivated();
    SetActive(m_ActivatedTip, isActivated);
    SetActive(m_FirstActivatedTip, isActivated && isJustActivated);
    SetActive(m_Activity, !isActivated);
    if (!isActivated)
        m_Activity->Assign(card);
}

void UICardSpecialAbilityDescription::DisableActivity()
{
    for (const Ref<SceneObject>& tip : {m_ActivatedTip, m_FirstActivatedTip})
        SetActive(tip, false);
    SetActive(m_Activity, false);
}
