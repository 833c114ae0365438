/*
 * Turns the text of a field path into a description of the field, binds it to an object, and
 * reads, writes and blends its value as numbers. Parse finds the field and channel, and the
 * constructor then finds the object and component. Get and Set ask Address for the memory on each
 * call, so a target that is gone gives null instead of a stale pointer.
 */
#include "engine/animation/animated_field.h"

#include "base/strings.h"
#include "engine/core/reflection/tree_context.h"

#include <glm/gtc/quaternion.hpp>

namespace {

// Resolves the remaining parts of a field's name; false when they name none.
bool FindField(std::vector<std::string_view> parts, FieldPath& path)
{
    // Read from the back: in "Panel.Group.Alpha", Alpha is the field, Group the component and
    // Panel the object. If the middle part names no component with such a field, the field is
    // sought on the object itself.
    const std::string_view field = parts.back();
    parts.pop_back();
    const ComponentType* component = parts.empty() ? nullptr : ComponentType::Find(parts.back());
    if (component) {
        path.Field = component->Fields().FindField(field);
        if (path.Field) {
            path.Component = component;
            parts.pop_back();
        }
    }
    if (!path.Field)
        path.Field = DescriptionFor<SceneObject>().FindField(field);
    if (!parts.empty())
        path.Object = parts.back();
    // One part may be left, the object's path. More than one means that a part wasn't understood.
    return path.Field && parts.size() <= 1;
}

int FindChannel(std::string_view name)
{
    // Both spellings share the index: z and b give 2. The length is checked because find would
    // also accept "xy".
    for (const std::string_view names : {"xyzw", "rgba"})
        if (name.size() == 1 && names.find(name) != std::string_view::npos)
            return static_cast<int>(names.find(name));
    return -1;
}

} // namespace

FieldPath FieldPath::Parse(std::string_view text, const DataNode& where)
{
    std::vector<std::string_view> parts = Strings::Split(text, '.');
    FieldPath path;
    if (FindField(parts, path))
        return path;

    const int channel = FindChannel(parts.back());
    parts.pop_back();
    // A fresh path, since the failed attempt may have left an object's name in the first. For
    // "Body/Arm.rotation.z" that attempt seeks a field z; this one drops the z and finds rotation
    // on Body/Arm.
    FieldPath part;
    if (channel < 0 || parts.empty() || !FindField(parts, part) || channel >= part.Field->Channels())
        throw DataError(where, "there is no field '" + std::string(text) + "'");
    part.Channel = channel;
    return part;
}

bool FieldPath::IsRotation() const
{
    // Compares descriptions, not names, so a component's own field called "rotation" doesn't
    // count.
    static const ::Field* const rotation = DescriptionFor<SceneObject>().FindField("rotation");
    return Field == rotation;
}

// The object is looked up through m_Path, so m_Path has to be declared before m_Object.
AnimatedField::AnimatedField(FieldPath path, SceneObject& root, const DataNode& where)
    : m_Path(std::move(path)),
      m_Object(m_Path.Object.empty() ? root : TreeContext(&root).FindObject(m_Path.Object, where))
{
    if (!m_Path.Component)
        return;
    m_Component = m_Object->Get(*m_Path.Component);
    if (!m_Component)
        throw DataError(where, "'" + m_Object->Name() + "' has no " + m_Path.Component->Name());
}

void* AnimatedField::Address() const
{
    if (!m_Path.Component)
        return m_Object.Get();
    Component* component = m_Component.Get();
    return component ? m_Path.Component->Address(*component) : nullptr;
}

void AnimatedField::Changed() const
{
    // Null for a field of the object itself, which has no component to notify.
    if (Component* component = m_Component.Get())
        component->OnFieldChanged();
}

AnimatedField::Numbers AnimatedField::Get() const
{
    const void* address = Address();
    if (!address)
        return {};
    const Numbers numbers = m_Path.Field->GetNumbers(address);
    return m_Path.Channel < 0 ? numbers : Numbers{numbers[m_Path.Channel]};
}

AnimatedField::Numbers AnimatedField::GetNear(const Numbers& goal) const
{
    Numbers numbers = Get();
    // Adds the whole turns that bring the angle closest to the goal: 350 with goal 0 gives
    // round(-0.97) = -1 turn, hence -10. A whole rotation is left alone, as Blend handles it with
    // quaternions.
    if (m_Path.IsRotation() && m_Path.Channel >= 0)
        numbers[0] += 360 * std::round((goal[0] - numbers[0]) / 360);
    return numbers;
}

void AnimatedField::Set(const Numbers& numbers) const
{
    void* address = Address();
    if (!address)
        return;
    const Numbers before = m_Path.Field->GetNumbers(address);
    Numbers after = before;
    // Overwrites just the addressed channels: for channel 2, numbers[0] goes to after[2] and the
    // rest keep their values.
    std::copy_n(numbers.begin(), m_Path.Channels(), after.begin() + std::max(m_Path.Channel, 0));
    // An unchanged value is not written, which spares the component a needless OnFieldChanged.
    if (after == before)
        return;
    m_Path.Field->SetNumbers(address, after);
    Changed();
}

void AnimatedField::Set(const Field::Setter& set) const
{
    if (void* address = Address()) {
        set(address);
        // Notifies without comparing, since the setter doesn't tell whether it changed anything.
        Changed();
    }
}

AnimatedField::Numbers AnimatedField::Blend(const Numbers& from, const Numbers& to, float weight) const
{
    if (weight == 1)
        return to; // Exact, without rounding error.
    // A single angle skips this and is blended linearly, so 0 to 720 passes 360 halfway and makes
    // two full turns.
    if (m_Path.IsRotation() && m_Path.Channel < 0) {
        const Quat start = FromEuler({from[0], from[1], from[2]}), end = FromEuler({to[0], to[1], to[2]});
        const Vec3 angles = ToEuler(glm::slerp(start, end, weight));
        return {angles.x, angles.y, angles.z};
    }
    Numbers blended{};
    for (std::size_t i = 0; i < blended.size(); ++i)
        blended[i] = from[i] + (to[i] - from[i]) * weight;
    return blended;
}

bool AnimatedField::Overlaps(const AnimatedField& other) const
{
    // A whole field overlaps each of its channels: "rotation" and "rotation.z" do, "rotation.x"
    // and "rotation.z" don't.
    return m_Path.Field == other.m_Path.Field && m_Object == other.m_Object && m_Component == other.m_Component &&
           (m_Path.Channel == other.m_Path.Channel || m_Path.Channel < 0 || other.m_Path.Channel < 0);
}
