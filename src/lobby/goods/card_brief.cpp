#include "lobby/goods/card_brief.h"

#include "app/content/content_collection.h"
#include "engine/animation/tween.h"
#include "lobby/goods/stat_line.h"
#include "ui/rect_transform_extensions.h"
#include "ui/widgets/child_list.h"

using KESTOVA::Coroutines::CoroutineManager;

REGISTER_COMPONENT(UICardBrief, "CardBrief");
REGISTER_COMPONENT(UIStatLine, "StatLine");

constexpr float BriefScaleSeconds = 0.05f;

void UICardBrief::Assign(const CoreObjects::Card& card, int level, const RectTransform& element)
{
    m_State.Reset();
    SetActive(m_RootNode, false);
    std::vector<CardStat> rows = WLAssets::GetCard(card.SerialNumber()).infoList();
    std::erase_if(rows, [](const CardStat& row) { return !row.HasPresent(CardStat::Present::Brief); });
    const auto lines = ShowChildren<UIStatLine>(m_ItemsRoot->Object(), *m_ItemPrefab, rows.size());
    for (std::size_t i = 0; i < rows.size(); ++i)
        lines[i]->Show(rows[i].icon, rows[i].Attribute2Str(rows[i].GetShownValue(card.Rarity(), level)));
    if (!rows.empty())
        CoroutineManager::Start(m_State, CoShow(element));
}

Routine UICardBrief::CoShow(Ref<const RectTransform> element)
{
    using RectTransformExtensions::GetWorldRect;
    co_await RealSeconds(1);
    if (!element)
        co_return;
    SceneObject& root = m_RootNode->Object();
    root.Active(true);
    root.Scale(Vec3(1));
    m_RootNode->RebuildNow();

    // Above the element, but clamped to this object's rectangle.
    const Rect target = GetWorldRect(element.Get()), room = GetWorldRect(RectTransform::Of(Object()));
    const float half = std::min(GetWorldRect(m_ItemsRoot.Get()).Size.x, room.Size.x) / 2;
    root.WorldPosition({std::clamp(target.Center().x, room.Min.x + half, room.Max().x - half), target.Max().y, 0});
    root.Scale(Vec3(0.01f));
    co_await Tween(root).Scale(1, BriefScaleSeconds).Unscaled();
}

void UICardBrief::Hide() { CoroutineManager::Start(m_State, CoHide()); }

Routine UICardBrief::CoHide()
{
    if (isShown())
        co_await Tween(m_RootNode).Scale(0.01f, BriefScaleSeconds).Unscaled();
    SetActive(m_RootNode, false);
}
