// The card info window's panel for the special ability: what it does, its materials, and one button that activates it
// or, when the missing materials can be crafted, opens the quick synthesis.
#pragma once

#include "cards/info/drop_stages_window.h"
#include "engine/audio/sound.h"
#include "engine/core/assets/templates.h"
#include "lobby/goods/price.h"

class UICardSpecial final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Title", &UICardSpecial::m_TitleText);
        type.Field("Description", &UICardSpecial::m_BuffDesc);
        type.Field("Offer", &UICardSpecial::m_Offer);
        type.Field("Activated", &UICardSpecial::m_Unlock);
        type.Field("Materials", &UICardSpecial::m_ItemLayoutRoot);
        type.Field("Material", &UICardSpecial::m_ItemPrefab);
        type.Field("Button", &UICardSpecial::m_ActivateButton);
        type.Field("Search", &UICardSpecial::m_SearchButton);
        type.Field("ShortCut", &UICardSpecial::m_ShortCutWindowFixed);
        type.Field("Effect", &UICardSpecial::m_SkillUnlockVFX);
        type.Field("Sound", &UICardSpecial::m_SfxActivated);
        type.Field("OnActivated", &UICardSpecial::OnActivated);
        type.Method("Pay", &UICardSpecial::OnPay);
        type.Method("Search", &UICardSpecial::ShowCampaignShortCutDialog);
    }

    void Assign(const HeldCard& card); // The card must be owned and have an ability.

    Event<> OnActivated;

    void OnDisable() override;

private:
    void ShowOffer(const HeldCard& card);
    void OnPay();
    void Celebrate();
    void ShowCampaignShortCutDialog();

    Ref<Label> m_TitleText, m_BuffDesc;
    Ref<SceneObject> m_Offer, m_Unlock; // Before and after the activation.
    Ref<SceneObject> m_ItemLayoutRoot, m_SearchButton, m_SkillUnlockVFX;
    Asset<Template> m_ItemPrefab;
    Ref<UIPayButton> m_ActivateButton;
    Ref<UIShortCutWindowFixed> m_ShortCutWindowFixed;
    Asset<Sound> m_SfxActivated;
    std::int64_t m_Card = 0;
};
