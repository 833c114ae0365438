// How a beat of a training finds what it is about. A locator is a component of the same object.
#pragma once

#include "battle/hud/hand/player_hand.h"
#include "guide/machine/finders.h"

namespace Guides {

class TrainingObjectLocator : public Component
{
public:
    virtual SceneObject* GetSingleObject() const = 0; // Null when there is none, or none yet.
    virtual void GetMultipleObjects(std::vector<Ref<SceneObject>>& found) const
    {
        if (SceneObject* const object = GetSingleObject())
            found.push_back(*object);
    }
};

// Objects by their paths, such as controls that exist only once the battle has begun.
class TrainingSceneLocator final : public TrainingObjectLocator
{
public:
    static void Describe(auto& type) { type.Field("Objects", &TrainingSceneLocator::m_SceneObjects); }
    SceneObject* GetSingleObject() const override; // The first one.
    void GetMultipleObjects(std::vector<Ref<SceneObject>>& found) const override;

private:
    std::vector<ObjectFinder> m_SceneObjects;
};

enum class Side // Of a battle, as the player sees it.
{
    MainSide,
    OpponentSide
};
inline EnumNames Names(Side) { return {"MainSide", "OpponentSide"}; }

// Living units of a battle, by the serials of their Unit rows.
class TrainingUnitLocator final : public TrainingObjectLocator
{
public:
    static void Describe(auto& type)
    {
        type.Field("TargetID", &TrainingUnitLocator::m_TargetID);
        type.Field("TargetSide", &TrainingUnitLocator::m_TargetSide);
    }
    SceneObject* GetSingleObject() const override;
    void GetMultipleObjects(std::vector<Ref<SceneObject>>& found) const override;

private:
    std::vector<std::int64_t> m_TargetID;
    Side m_TargetSide = Side::MainSide;
};

// A card of the player's hand, or a part of it.
class TrainingBattleCardLocator final : public TrainingObjectLocator
{
public:
    enum class CardSlot
    {
        Hand,
        Race,
        Ambush
    };
    friend EnumNames Names(CardSlot) { return {"Hand", "Race", "Ambush"}; }
    enum class SubObject
    {
        Whole,
        Crystal, // Its cost.
        Amount   // How many times a race card is ready.
    };
    friend EnumNames Names(SubObject) { return {"Whole", "Crystal", "Amount"}; }

    static void Describe(auto& type)
    {
        type.Field("Slot", &TrainingBattleCardLocator::m_Slot);
        type.Field("TargetID", &TrainingBattleCardLocator::m_TargetID); // Of a hand card; 0: the first.
        type.Field("LocateType", &TrainingBattleCardLocator::m_LocateType);
    }
    SceneObject* GetSingleObject() const override;

private:
    WLBattleCard* FindCard() const;

    CardSlot m_Slot = CardSlot::Hand;
    std::int64_t m_TargetID = 0;
    SubObject m_LocateType = SubObject::Whole;
};

// The hand that the player holds in the running battle; null when there is none.
WLBattleCardSlotSet* HandOfPlayer();

} // namespace Guides
