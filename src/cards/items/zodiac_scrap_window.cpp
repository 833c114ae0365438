#include "cards/items/zodiac_scrap_window.h"

#include "app/tools/number_text.h"
#include "base/format.h"
#include "coreobjects/global_string.h"
#include "engine/animation/tween.h"
#include "kit/localization.h"
#include "lobby/goods/goods_look.h"
#include "lobby/goods/new_items.h"

REGISTER_COMPONENT(UIZodiacScrapWindow, "ZodiacScrapWindow");

void UIZodiacScrapWindow::Assign(const CoreObjects::ItemEntity& entity)
{
    constexpr int FragmentText = 1502300004;
    const auto* const item = CoreObjects::Item::Resolve(entity.Template());
    if (!item)
        return;
    const GoodsLook look = GoodsLook::Of(item->ID());
    Show(look.Picture, look.Name, WLLocalization::Get(FragmentText));

    const bool isKnown = KSNewType::HasItem(entity.ID());
    const int from = isKnown ? KSNewType::GetCount(entity.ID()) : 1;
    SetText(m_Num, isKnown ? KSGameTools::AmountText(entity.Count() - from)
                           : WLLocalization::Get(KSGlobalString::GOT_NEW_SCRAP));
    m_Bar->Count(from, entity.Count(), std::max(item->SynthesisCount(), 1));
}
