// A field that animation drives, addressed by a path in clips and tweens:
//
//   rotation                 of the object itself
//   Body/Arm.rotation.z      one channel of a field, on a descendant: x y z w, or r g b a
//   Panel.Group.Alpha        of a component: Alpha of the Group on Panel
#pragma once

#include "engine/core/scene_object.h"

struct FieldPath
{
    std::string Object;                       // Empty for the animated object itself.
    const ComponentType* Component = nullptr; // Null for a field of the object.
    const ::Field* Field = nullptr;
    int Channel = -1; // The component of a vector or colour; -1 is all of them.

    // The node gives file and line for errors.
    static FieldPath Parse(std::string_view text, const DataNode& where);

    int Channels() const { return Channel < 0 ? Field->Channels() : 1; }
    bool IsRotation() const; // Whether it is an object's rotation, or one of its angles.
};

// A field bound to one object. Once that is destroyed, it reads as zeros and ignores writes.
class AnimatedField
{
public:
    using Numbers = Field::Numbers;

    AnimatedField() = default;
    AnimatedField(FieldPath path, SceneObject& root, const DataNode& where); // Throws when the target is missing.

    explicit operator bool() const { return Address() != nullptr; }

    SceneObject* Target() const { return m_Object.Get(); }

    // A single channel is returned at index 0.
    Numbers Get() const;
    // The same, but an angle is unwrapped towards the goal: -10 rather than 350.
    Numbers GetNear(const Numbers& goal) const;
    void Set(const Numbers& numbers) const;
    void Set(const Field::Setter& set) const;

    // Interpolates between two values. Rotations take the shortest path.
    Numbers Blend(const Numbers& from, const Numbers& to, float weight) const;

    bool Overlaps(const AnimatedField& other) const;

private:
    void* Address() const;
    void Changed() const;

    FieldPath m_Path;
    Ref<SceneObject> m_Object;
    Ref<Component> m_Component;
};
