#include "engine/core/world.h"

#include "engine/core/guard.h"

namespace {

std::vector<World*> s_Worlds; // The current one is last.

constexpr float MaxFrameSeconds = 1.0f / 3;

} // namespace

World& World::Current()
{
    if (s_Worlds.empty())
        throw std::logic_error("there is no world");
    return *s_Worlds.back();
}

void World::BecomeCurrent()
{
    if (!s_Worlds.empty() && s_Worlds.back() == this)
        return;
    std::erase(s_Worlds, this);
    s_Worlds.push_back(this);
}

std::vector<std::pair<Phase, World::SystemMaker>>& World::SystemMakers()
{
    static std::vector<std::pair<Phase, SystemMaker>> makers;
    return makers;
}

World::World(const Clock& clock) : m_Clock(clock), m_Root(new SceneObject("World"))
{
    BecomeCurrent();
    m_Times.Start = m_Times.Real = clock.RealTime();
    m_Root->m_World = this;
    m_Root->m_ActiveInTree = true;
    for (const auto& [phase, make] : SystemMakers())
        m_Systems.emplace_back(phase, make());
}

World::~World()
{
    BecomeCurrent();
    m_Root->m_ActiveInTree = false; // Objects that the last hooks create are never activated.
    while (!m_Root->m_Children.empty()) {
        for (const auto& child : m_Root->m_Children)
            Destroy(child.get());
        DestroyNow();
    }
    m_Tasks.StopAll();
    m_Systems.clear();
    m_Root.reset();
    std::erase(s_Worlds, this);
}

void World::Frame()
{
    BecomeCurrent();
    const double now = m_Clock.RealTime();
    m_Times.UnscaledDelta = std::min(static_cast<float>(now - m_Times.Real), MaxFrameSeconds);
    m_Times.Delta = m_Times.Pauses > 0 ? 0 : m_Times.UnscaledDelta * m_Times.Scale;
    m_Times.Real = now;
    m_Times.Unscaled += m_Times.UnscaledDelta;
    m_Times.Game += m_Times.Delta;
    ++m_Times.Frame;

    for (int phase = 0; phase < static_cast<int>(Phase::Count); ++phase) {
        switch (static_cast<Phase>(phase)) {
        case Phase::Update:
            while (!m_FirstFrames.Empty()) // Includes components that a first frame creates: updates come after.
                m_FirstFrames.Run([this](Component& component) {
                    m_FirstFrames.Remove(component);
                    component.m_HadFirstFrame = true;
                    component.OnFirstFrame();
                });
            m_Updates.Run([](Component& component) { component.OnUpdate(); });
            break;
        case Phase::Tasks:
            m_Tasks.StepFrame();
            break;
        case Phase::LateUpdate:
            m_LateUpdates.Run([](Component& component) { component.OnLateUpdate(); });
            break;
        case Phase::EndOfFrame:
            m_Tasks.StepEndOfFrame();
            break;
        case Phase::Destruction:
            DestroyNow();
            break;
        default:
            break;
        }
        for (const auto& [runsIn, system] : m_Systems)
            if (runsIn == static_cast<Phase>(phase))
                Guard("A system of the frame failed", [&system = *system] { system.Frame(); });
    }
}

SceneObject& World::Create(std::string name, SceneObject* parent)
{
    return Enter(std::unique_ptr<SceneObject>(new SceneObject(std::move(name))), parent);
}

SceneObject& World::Enter(std::unique_ptr<SceneObject> object, SceneObject* parent)
{
    SceneObject& entered = *object;
    SceneObject& target = parent ? *parent : *m_Root;
    target.Attach(std::move(object), target.ChildCount());
    target.m_World->Adopt(entered);
    entered.RefreshActive();
    return entered;
}

void World::Adopt(SceneObject& object)
{
    object.m_World = this;
    for (const auto& child : object.m_Children)
        Adopt(*child);
}

// Life cycle

namespace {

// The components below and on an object, parents first. Inactive branches are skipped.
void ListActive(SceneObject& object, std::vector<Ref<Component>>& list)
{
    for (const auto& component : object.Components())
        list.push_back(component.get());
    for (std::size_t i = 0; i < object.ChildCount(); ++i)
        if (object.Child(i).Active())
            ListActive(object.Child(i), list);
}

} // namespace

void World::MarkActive(SceneObject& object, bool active)
{
    object.m_ActiveInTree = active;
    for (const auto& child : object.m_Children)
        if (child->m_Active)
            MarkActive(*child, active);
}

// Any hook may activate, add, move or destroy objects, so each step checks the state again.
void World::Activate(SceneObject& object)
{
    MarkActive(object, true);
    std::vector<Ref<Component>> components;
    ListActive(object, components);
    Begin(components);
}

void World::Deactivate(SceneObject& object)
{
    std::vector<Ref<Component>> components;
    ListActive(object, components);
    MarkActive(object, false);
    for (const Ref<Component>& component : components)
        if (component && !component->m_Object->m_ActiveInTree) {
            component->StopTasks();
            Stop(*component);
        }
}

void World::Begin(const std::vector<Ref<Component>>& components)
{
    using Stage = Component::LifeStage;
    BecomeCurrent();
    for (const Ref<Component>& entry : components) {
        Component* component = entry.Get();
        if (!component || component->m_Stage != Stage::New || !component->m_Object->m_ActiveInTree)
            continue;
        component->m_Stage = Stage::Creating;
        Guard(*component, [&] { component->OnCreate(); });
        component->m_Stage = Stage::Created;
    }
    for (const Ref<Component>& component : components)
        if (component)
            Start(*component);
}

void World::Start(Component& component)
{
    if (component.m_Running || !component.m_Enabled || component.m_Stage != Component::LifeStage::Created ||
        !component.m_Object->m_ActiveInTree)
        return;
    BecomeCurrent();
    component.m_Running = true;
    if (!component.m_HadFirstFrame)
        m_FirstFrames.Add(component);
    if (component.m_Type->Updates())
        m_Updates.Add(component);
    if (component.m_Type->UpdatesLate())
        m_LateUpdates.Add(component);
    Guard(component, [&] { component.OnEnable(); });
}

void World::Stop(Component& component)
{
    if (!component.m_Running)
        return;
    BecomeCurrent();
    component.m_Running = false;
    m_FirstFrames.Remove(component);
    m_Updates.Remove(component);
    m_LateUpdates.Remove(component);
    Guard(component, [&] { component.OnDisable(); });
}

void World::End(Component& component)
{
    const Component::LifeStage before = std::exchange(component.m_Stage, Component::LifeStage::Ended);
    component.StopTasks();
    Stop(component);
    if (before == Component::LifeStage::Created)
        Guard(component, [&] { component.OnDestroy(); });
}

void World::End(SceneObject& object)
{
    object.m_Ended = true;
    object.Active(false);
    std::vector<Ref<Component>> components;
    do { // Repeats if a hook has reparented other objects into this subtree.
        components.clear();
        for (Component* component : object.GetInChildren<Component>(true))
            if (component->m_Stage != Component::LifeStage::Ended)
                components.push_back(component);
        for (const Ref<Component>& component : components)
            if (component->m_Object->IsWithin(object)) // A hook may have reparented it.
                End(*component);
    } while (!components.empty());
    object.Detach();
}

void World::DestroyNow()
{
    // Hooks may destroy more objects, which go in the same frame.
    while (!m_ComponentsToDestroy.empty() || !m_ObjectsToDestroy.empty()) {
        for (const Ref<Component>& doomed : std::exchange(m_ComponentsToDestroy, {})) {
            if (!doomed)
                continue;
            End(*doomed);
            auto& siblings = doomed->m_Object->m_Components;
            const auto place = std::ranges::find(siblings, doomed.Get(), &std::unique_ptr<Component>::get);
            const std::unique_ptr<Component> last = std::move(*place); // Destroyed once the list is consistent again.
            siblings.erase(place);
        }
        for (const Ref<SceneObject>& doomed : std::exchange(m_ObjectsToDestroy, {}))
            if (doomed)
                End(*doomed);
    }
}

// Update lists

void World::Calls::Add(Component& component)
{
    const Entry entry{component.m_Order, &component};
    if (m_Running) {
        m_Added.push_back(entry);
        return;
    }
    const auto before = [](const Entry& a, const Entry& b) { return a.Order < b.Order; };
    m_Entries.insert(std::upper_bound(m_Entries.begin(), m_Entries.end(), entry, before), entry);
}

void World::Calls::Remove(const Component& component)
{
    std::erase_if(m_Added, [&](const Entry& entry) { return entry.Called == &component; });
    const auto before = [](const Entry& entry, std::uint64_t order) { return entry.Order < order; };
    const auto place = std::lower_bound(m_Entries.begin(), m_Entries.end(), component.m_Order, before);
    if (place == m_Entries.end() || place->Called != &component)
        return;
    if (m_Running)
        place->Called = nullptr;
    else
        m_Entries.erase(place);
}

template <class Hook> void World::Calls::Run(Hook hook)
{
    m_Running = true;
    for (std::size_t i = 0; i < m_Entries.size(); ++i)
        if (Component* component = m_Entries[i].Called)
            Guard(*component, [&] { hook(*component); });
    m_Running = false;
    std::erase_if(m_Entries, [](const Entry& entry) { return !entry.Called; });
    for (const Entry& entry : std::exchange(m_Added, {}))
        Add(*entry.Called);
}
