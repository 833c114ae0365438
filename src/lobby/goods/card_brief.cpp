#include "lobby/goods/card_brief.h"

#include "app/content/content_collection.h"
#include "app/tools/card_values.h"
#include "engine/animation/tween.h"
#include "engine/ui/pointers.h"
#include "lobby/goods/stat_line.h"
#include "ui/rect_transform_extensions.h"
#include "ui/widgets/child_list.h"

using KESTOVA::Coroutines::CoroutineManager;

REGISTER_COMPONENT(UICardBrief, "CardBrief");
REGISTER_COMPONENT(UIStatLine, "StatLine");

constexpr float BriefScaleSeconds = 0.05f, SmallestBrief = 0.01f;

void UICardBrief::Assign(const CoreObjects::Card& card, int level, const RectTransform& element, int pointer)
{
    m_State.Reset();
    m_IsShown = false;
    SetActive(m_RootNode, false);
    std::vector<CardStat> rows = WLAssets::GetCard(card.SerialNumber()).infoList();
    std::erase_if(rows, [](const CardStat& row) { return !row.HasPresent(CardStat::Present::Brief); });
    const auto lines = ShowChildren<UIStatLine>(m_ItemsRoot->Object(), *m_ItemPrefab, rows.size());
    for (std::size_t i = 0; i < rows.size(); ++i)
        lines[i]->Show(rows[i].icon, KSGameTools::StatValueText(rows[i], rows[i].GetShownValue(card.Rarity(), level)));
    if (!rows.empty())
        CoroutineManager::Start(m_State, CoShow(element, pointer));
}

Routine UICardBrief::CoShow(Ref<const RectTransform> element, int pointer)
{
    const Pointers& pointers = World::Current().Get<Pointers>();
    if (!pointers.HasPressure())
        co_await RealSeconds(1);
    if (!element)
        co_return;
    PlaceAbove(*element);
    while (pointers.Pressure(pointer) < 1) {
        constexpr float LightTouch = 0.25f;
        const float size = (pointers.Pressure(pointer) - LightTouch) / (1 - LightTouch);
        co_await Tween(m_RootNode).Scale(std::max(size, SmallestBrief), BriefScaleSeconds).Unscaled();
    }
    m_IsShown = true;
    co_await Tween(m_RootNode).Scale(1, BriefScaleSeconds).Unscaled();
}

void UICardBrief::PlaceAbove(const RectTransform& element)
{
    using RectTransformExtensions::GetWorldRect;
    SceneObject& root = m_RootNode->Object();
    root.Active(true);
    root.Scale(Vec3(1));
    m_RootNode->RebuildNow();

    // Clamped to this object's rectangle.
    const Rect target = GetWorldRect(&element), room = GetWorldRect(RectTransform::Of(Object()));
    const float half = std::min(GetWorldRect(m_ItemsRoot.Get()).Size.x, room.Size.x) / 2;
    root.WorldPosition({std::clamp(target.Center().x, room.Min.x + half, room.Max().x - half), target.Max().y, 0});
    root.Scale(Vec3(SmallestBrief));
}

void UICardBrief::Hide() { CoroutineManager::Start(m_State, CoHide()); }

Routine UICardBrief::CoHide()
{
    if (m_RootNode->Object().Active())
        co_await Tween(m_RootNode).Scale(SmallestBrief, BriefScaleSeconds).Unscaled();
    SetActive(m_RootNode, false);
    m_IsShown = false;
}
