/*
 * Describes a card's special ability and, until it is activated, offers the way to it. Assign
 * stores the card's id and fills the panel; ShowOffer lists the materials and sets the button for
 * either activation or synthesis. OnPay and the shortcut dialog look the card up again by that id,
 * so Assign must come first.
 */
#include "cards/info/special_ability_panel.h"

#include "app/content/skill_text.h"
#include "cards/card_requests.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "datacenters/player_progress.h"
#include "kit/localization.h"
#include "lobby/goods/card_view.h"
#include "lobby/lobby.h"
#include "ui/widgets/child_list.h"

REGISTER_COMPONENT(UICardSpecial, "CardSpecial");

void UICardSpecial::Assign(const HeldCard& card)
{
    constexpr int AbilityText = 1000142;
    m_Card = card.ID();
    const bool isPassive = card.cardData().SpecialAbilityType() == KSGlobalEnum::SPECIAL_ABILITY_TYPE::PASSIVE;
    const int kind = isPassive ? KSGlobalString::CARD_SPECIAL_ABILITY_TYPE_PASSIVE
                               : KSGlobalString::CARD_SPECIAL_ABILITY_TYPE_INITIATIVE;
    SetText(m_TitleText, Format("{0} · {1}", WLLocalization::Get(AbilityText), WLLocalization::Get(kind)));
    SetText(m_BuffDesc, SkillText(card.cardData().SpecialAbilityID(), card.level()));

    const bool isActivated = card.IsSPActivated();
    SetActive(m_Unlock, isActivated);
    SetActive(m_Offer, !isActivated);
    // The search leads into the campaign, so it needs both the lobby and an unlocked campaign.
    SetActive(m_SearchButton,
              !isActivated && UILobby::Instance && KSGameTools::IsUnlockCampaign(DataCenter::Account()));
    if (!isActivated)
        ShowOffer(card);
}

void UICardSpecial::ShowOffer(const HeldCard& card)
{
    constexpr int ActivateText = 1600008220, SynthesizeText = 1600008221;
    const auto materials = card.AbilityMaterials();
    const auto pictures = ShowChildren<UICardInfoVisual>(*m_ItemLayoutRoot, *m_ItemPrefab, materials.size());
    for (std::size_t i = 0; i < materials.size(); ++i)
        pictures[i]->AssignAsItem(materials[i].Item.ID, true, materials[i].Number);

    SynthRecipe recipe;
    // Activation comes first: synthesis is offered only when the card can't evolve yet and a
    // recipe accepts it. Otherwise the price is that of the activation.
    const bool synthesizes = !card.CanEvoCard() && recipe.Assign(card.cardData());
    const std::optional<int> cost = synthesizes ? recipe.Cost() : card.AbilityCost();
    m_ActivateButton->Caption(WLLocalization::Get(synthesizes ? SynthesizeText : ActivateText));
    if (cost)
        m_ActivateButton->Show({Currency::Gold, *cost});
    else
        m_ActivateButton->Show("?");
    // A missing cost shows "?" and blocks the button. Outside the lobby it is blocked as well,
    // whatever the card could do.
    m_ActivateButton->Interactable(UILobby::Instance && cost && (synthesizes || card.CanEvoCard()));
}

void UICardSpecial::OnPay()
{
    const HeldCard card = OwnCard(m_Card);
    // The same order of choice as in ShowOffer; the two must agree, or the button would do
    // something other than its caption says.
    if (card.CanEvoCard()) {
        // The answer may come after the panel is gone, so its reference is tested before use.
        ActivateSpecialAbility(m_Card, [panel = Ref(*this)](bool success) {
            if (success && panel)
                panel->Celebrate();
        });
    } else if (SynthRecipe recipe; recipe.Assign(card.cardData())) {
        ShowSynthesizeWindow(std::move(recipe));
    }
}

void UICardSpecial::OnDisable()
{
    SetActive(m_SkillUnlockVFX, false);
    SetActive(m_ShortCutWindowFixed, false); // Otherwise it would cover the next card.
}

void UICardSpecial::Celebrate()
{
    AudioManager::PlaySound(m_SfxActivated);
    // OnDisable may already have run when the answer comes and wouldn't clear the effect, so it
    // starts only while the panel is running.
    SetActive(m_SkillUnlockVFX, Running());
    OnActivated();
}

// For the first material that is short.
void UICardSpecial::ShowCampaignShortCutDialog()
{
    using enum KSGameTools::eGetToppestCampaignType;
    constexpr int AlienMaterialType = 2;
    const CoreObjects::Item* wanted = nullptr;
    // With 5 and 3 needed and 5 and 1 held, the loop stops at the second material. If nothing is
    // short it ends on the last one, and without materials no dialog opens.
    for (const auto& [item, number] : OwnCard(m_Card).AbilityMaterials()) {
        wanted = CoreObjects::Item::Resolve(item.ID);
        if (CountHeld(item) < number)
            break;
    }
    if (wanted)
        m_ShortCutWindowFixed->ShowDialog(wanted->Type() == AlienMaterialType ? AlienMaterial : WeanponMaterial,
                                          *wanted);
}
