// Shows a synthesis plan, a row for each chain of materials, and sends it as one request.
#pragma once

#include "cards/items/synth_recipe.h"
#include "engine/core/assets/templates.h"
#include "lobby/goods/price.h"
#include "ui/windows/animated_window.h"

// One chain, from its lowest tier up.
class UISynthRecipe final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Item", &UISynthRecipe::m_ItemPrefab); }

    void Assign(const std::vector<SynthRecipe::Item>& chain);

private:
    Asset<Template> m_ItemPrefab; // A UIGoodsIcon with the children "Held" and "Arrow".
};

class UIQuickSynthWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Recipes", &UIQuickSynthWindow::m_RecipesRoot);
        type.Field("Recipe", &UIQuickSynthWindow::m_RecipePrefab);
        type.Field("Button", &UIQuickSynthWindow::m_SynthButton);
        type.Method("Synthesize", &UIQuickSynthWindow::OnClick_Synthesize);
    }

    void Show(SynthRecipe recipe);

    void OnLateUpdate() override; // Closes the window once the inventory no longer matches the plan.

private:
    void OnClick_Synthesize();

    Ref<SceneObject> m_RecipesRoot;
    Asset<Template> m_RecipePrefab;
    Ref<UIPayButton> m_SynthButton;
    SynthRecipe m_Recipe;
    RecordWatch m_Records;
};
