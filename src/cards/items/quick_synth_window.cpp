#include "cards/items/quick_synth_window.h"

#include "cards/card_requests.h"
#include "lobby/goods/goods_icon.h"
#include "ui/widgets/child_list.h"

#include <set>

REGISTER_COMPONENT(UISynthRecipe, "SynthRecipe");
REGISTER_COMPONENT(UIQuickSynthWindow, "QuickSynthWindow");

void UISynthRecipe::Assign(const std::vector<SynthRecipe::Item>& chain)
{
    const auto icons = ShowChildren<UIGoodsIcon>(Object(), *m_ItemPrefab, chain.size());
    for (std::size_t i = 0; i < chain.size(); ++i) {
        const SynthRecipe::Item& item = chain[i];
        std::string text = std::to_string(item.PreHave);
        if (item.RecipeAdded > 0)
            text += Format("<color=gain>(+{0})", item.RecipeAdded);
        if (item.RecipeRequired > 0)
            text += Format("<color=lack>(-{0})", item.RecipeRequired);
        icons[i]->Show({"Item", item.AssetID});
        icons[i]->Object().Find("Held")->Get<Label>()->Text(text);
        icons[i]->Object().Find("Arrow")->Active(i > 0);
    }
}

void UIQuickSynthWindow::Show(SynthRecipe recipe)
{
    m_Recipe = std::move(recipe);
    std::vector<std::vector<SynthRecipe::Item>> chains;
    std::set<std::int64_t> shown;
    for (const SynthRecipe::Operation& step : m_Recipe.Operations()) {
        if (shown.contains(m_Recipe.Items()[step.IndexOfSource].AssetID))
            continue;
        for (const SynthRecipe::Item& item : chains.emplace_back(m_Recipe.GetChain(step)))
            shown.insert(item.AssetID);
    }
    const auto rows = ShowChildren<UISynthRecipe>(*m_RecipesRoot, *m_RecipePrefab, chains.size());
    for (std::size_t i = 0; i < rows.size(); ++i)
        rows[i]->Assign(chains[i]);
    m_SynthButton->Show({Currency::Gold, m_Recipe.Cost()});
    UIAnimatedWindow::Show();
}

void UIQuickSynthWindow::OnLateUpdate()
{
    if (isShown() && m_Records.Changed() && !m_Recipe.Validate())
        Close();
}

void UIQuickSynthWindow::OnClick_Synthesize()
{
    Synthesize(m_Recipe, [window = Ref(*this)] {
        if (window)
            window->Close();
    });
}
