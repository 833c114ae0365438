// The root component of every alien, weapon and player character: what code needs to know of a model beside its clips.
// content/README.md lists the points and clips.
//
//   const Vec3 muzzle = model.Point(UnitModel::ProjectPoint).WorldPosition();
//   model.Object().Get<Animator>()->Play("ATTACK1"); // raises model.OnStrike at the moment of the blow
#pragma once

#include "engine/core/event.h"
#include "engine/core/scene_object.h"

// A unit's attack element; it picks their projectile, effects and sounds.
enum class Element
{
    Blow,
    Plasma,
    Fire,
    Ice,
    Poison,
    Crystal,
    Star
};
inline EnumNames Names(Element) { return {"blow", "plasma", "fire", "ice", "poison", "crystal", "star"}; }

class UnitModel final : public Component
{
public:
    static constexpr std::string_view ProjectPoint = "Point Project", HitPoint = "Point Hit", HeadPoint = "Point Head",
                                      BarPoint = "HPUI", EffectPoint = "VFX", GunPoint = "GunPoint";

    static void Describe(auto& type)
    {
        type.Field("Radius", &UnitModel::Radius);
        type.Field("Element", &UnitModel::Element);
        type.Method("Strike", &UnitModel::Strike);
        type.Method("TakeOff", &UnitModel::TakeOff);
        type.Method("Land", &UnitModel::Land);
    }

    float Radius = 0.6f; // The body's radius, in metres at scale 1.
    ::Element Element = ::Element::Blow;

    // Raised by the clips.
    Event<> OnStrike, OnTakeOff, OnLand;

    // The first object of that name, depth first. Point() falls back to the model itself.
    SceneObject* FindPoint(std::string_view name) const;
    SceneObject& Point(std::string_view name) const;

private:
    void Strike() { OnStrike(); }
    void TakeOff() { OnTakeOff(); }
    void Land() { OnLand(); }
};
