// Assembles the player's character below its object: the apparel is the whole body, and hair and glasses are attached
// to it. The body item only chooses which variant of each model is used.
#pragma once

#include "coreobjects/records/outfits.h"
#include "coreobjects/records/player/account.h"
#include "engine/core/scene_object.h"

class Animator;

// Serials of OutfitItem; 0 is an empty slot.
struct Outfit
{
    static Outfit WornBy(const CoreObjects::Account& account);

    Outfit With(const CoreObjects::OutfitItem& item) const; // Unchanged for a type without a slot.
    // An empty slot has what isn't sold, such as no glasses.
    bool Has(const CoreObjects::OutfitItem& item) const;
    bool operator==(const Outfit&) const = default;

    std::int64_t Body = 0, Apparel = 0, Hair = 0, EyeGlasses = 0;
};

class KSOutfitLoader final : public Component
{
public:
    // Assembles it in one go, so a half-built character is never seen. The same outfit again does nothing.
    void Refresh(const Outfit& outfit);

    const Ref<Animator>& AvatarAnimaiton() const { return m_Figure; } // Null while there is no character.

private:
    SceneObject* LoadItem(std::int64_t item, SceneObject* parent) const;

    Outfit m_Shown;
    Ref<Animator> m_Figure;
};
