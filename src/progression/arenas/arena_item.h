// One arena of the ladder, with its chests and the cards that it unlocks.
#pragma once

#include "coreobjects/records/arenas.h"
#include "engine/core/assets/templates.h"
#include "lobby/goods/card_view.h"
#include "progression/arenas/arena_decoration.h"

class UIArenaCard final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Card", &UIArenaCard::m_Card);
        type.Field("NotOpen", &UIArenaCard::m_NotOpenText);
        type.Method("OnClick_CardButton", &UIArenaCard::OnClick_CardButton);
    }

    void Assign(std::int64_t card, int arena, bool isLocked);
    void OnClick_CardButton();

private:
    Ref<UICardInfoVisual> m_Card;
    Ref<SceneObject> m_NotOpenText; // The card isn't released yet.
    std::int64_t m_CardID = 0;
    std::optional<int> m_LockedArena;
};

class UIArenaItem final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Decoration", &UIArenaItem::m_Decoration);
        type.Field("Lock", &UIArenaItem::m_Lock);
        type.Field("Current", &UIArenaItem::m_Current);
        type.Field("Season", &UIArenaItem::m_Season);
        type.Field("Title", &UIArenaItem::m_TitleText);
        type.Field("Score", &UIArenaItem::m_ScoreText);
        type.Field("Unlocks", &UIArenaItem::m_Unlocks);
        type.Field("Cards", &UIArenaItem::m_ContentGrid);
        type.Field("Card", &UIArenaItem::m_CardPrefab);
        type.Field("HiddenInFirst", &UIArenaItem::m_HideObject);
        type.Field("Chest", &UIArenaItem::m_NormalChestSprite);
        type.Field("RaceChest", &UIArenaItem::m_RaceChestSprite);
        type.Method("OnClick_InfoButton", &UIArenaItem::OnClick_InfoButton);
        type.Method("OnClick_InfoChest", &UIArenaItem::OnClick_InfoChest);
    }

    void setContent(const CoreObjects::ArenaConfig& arena, int trophies);

    void OnClick_InfoButton();
    void OnClick_InfoChest(int kind); // 0: the arena's chest, 1: its chest of a chosen race.

private:
    Ref<UIArenaPrefab> m_Decoration;
    Ref<SceneObject> m_Lock, m_Current, m_Season;
    Ref<Label> m_TitleText, m_ScoreText;
    Ref<SceneObject> m_Unlocks; // The cards with their caption.
    Ref<SceneObject> m_ContentGrid;
    Asset<Template> m_CardPrefab;
    std::vector<Ref<SceneObject>> m_HideObject; // Arena 0 is for training: it has no threshold and no chests.
    Ref<Image> m_NormalChestSprite, m_RaceChestSprite;
    std::int64_t m_Arena = 0; // The serial of its row.
};
