// The widgets of the engage window.
#pragma once

#include "app/tools/card_values.h"
#include "lobby/goods/card_view.h"

// Up and down arrows for how a weapon's subtype does against the alien's: template capture/advantage.
class UIAdvantageArrows final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Up", &UIAdvantageArrows::m_Up);
        type.Field("Down", &UIAdvantageArrows::m_Down);
    }

    void Show(const CoreObjects::Card& weapon, const CoreObjects::Card& alien);

private:
    Ref<SceneObject> m_Up, m_Down;
};

// One opponent with its card and values: template capture/engage-side.
class UIEngageSide final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Card", &UIEngageSide::m_Card);
        type.Field("Name", &UIEngageSide::m_Name);
        type.Field("Stars", &UIEngageSide::m_Stars);
        type.Field("NewTag", &UIEngageSide::m_NewTag);
        type.Field("Arrows", &UIEngageSide::m_Arrows);
        type.Field("HP", &UIEngageSide::m_HP);
        type.Field("Attack", &UIEngageSide::m_Attack);
        type.Field("Speed", &UIEngageSide::m_Speed);
        type.Field("Defence", &UIEngageSide::m_Defence);
        type.Field("Critical", &UIEngageSide::m_Critical);
        type.Field("SubTypeIcon", &UIEngageSide::m_SubTypeIcon);
        type.Field("SubType", &UIEngageSide::m_SubType);
        type.Field("ClassIcon", &UIEngageSide::m_ClassIcon);
        type.Field("Class", &UIEngageSide::m_Class);
    }

    void InitAlien(const CoreObjects::Card& alien, int level);
    void InitGun(std::int64_t weaponEID, const CoreObjects::Card& alien);

private:
    void ShowValues(const CoreObjects::Card& card, const KSGameTools::CardValues& values);

    Ref<UICardInfoVisual> m_Card;
    Ref<SceneObject> m_Stars, m_NewTag;
    Ref<UIAdvantageArrows> m_Arrows;
    Ref<Label> m_Name, m_HP, m_Attack, m_Speed, m_Defence, m_Critical, m_SubType, m_Class;
    Ref<Image> m_SubTypeIcon, m_ClassIcon;
};

// A weapon in the list.
class UIEngageCard final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Card", &UIEngageCard::m_Card);
        type.Field("Arrows", &UIEngageCard::m_Arrows);
        type.Field("ChosenMark", &UIEngageCard::m_ChosenMark);
    }

    void Assign(std::int64_t weaponEID, const CoreObjects::Card& alien, bool isChosen);
    std::int64_t EID() const { return m_EID; }
    std::int64_t CardID() const { return m_Card->AssetID().ID; }

private:
    Ref<UICardInfoVisual> m_Card;
    Ref<UIAdvantageArrows> m_Arrows;
    Ref<SceneObject> m_ChosenMark;
    std::int64_t m_EID = 0;
};
