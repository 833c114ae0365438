// A tree of scene objects with its time, its tasks and the frame loop that drives them. A program has one; a test makes
// as many as it likes, one after the other or side by side.
#pragma once

#include "base/unique_name.h"
#include "engine/core/clock.h"
#include "engine/core/scene_object.h"
#include "engine/core/tasks.h"

// The phases of a frame, in order: input, physics contacts, component updates, tasks and timers, animations and tweens,
// late updates, UI layout, rendering. End-of-frame waits and deferred destruction come last.
enum class Phase
{
    Input,
    Contacts,
    Update,
    Tasks,
    Animation,
    LateUpdate,
    Layout,
    Render,
    EndOfFrame,
    Destruction,
    Count
};

// A subsystem that every world updates once a frame: `static constexpr Phase RunsIn = Phase::Animation;`, and in the
// .cpp file `REGISTER_SYSTEM(Tweens);`.
class System
{
public:
    virtual ~System() = default;
    virtual void Frame() = 0;
};

class World
{
public:
    explicit World(const Clock& clock);
    ~World();
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    // The world whose code is running, or has run last.
    static World& Current();

    void Frame();

    SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    SceneObject& Root() { return *m_Root; } // The hidden parent of all root objects.
    TaskRunner& Tasks() { return m_Tasks; }

    template <class T> T& Get()
    {
        for (const auto& [phase, system] : m_Systems)
            if (T* found = dynamic_cast<T*>(system.get()))
                return *found;
        throw std::logic_error("the world has no such system");
    }

    struct Times
    {
        double Start = 0, Real = 0, Game = 0, Unscaled = 0;
        float Delta = 0, UnscaledDelta = 0, Scale = 1;
        int Pauses = 0; // See TimePause.
        std::uint64_t Frame = 0;
        std::int64_t UtcLead = 0; // By so many milliseconds the device's clock is slow.
    };
    Times& Time() { return m_Times; }
    const Clock& GetClock() const { return m_Clock; }

private:
    friend class Component;
    friend class SceneObject;
    friend class TaskRunner;
    friend SceneObject& Instantiate(const SceneObject& original, SceneObject* parent);
    friend void Destroy(SceneObject* object);
    friend void Destroy(Component* component);
    template <class T> friend class RegisterSystem;

    using SystemMaker = std::unique_ptr<System> (*)();
    static std::vector<std::pair<Phase, SystemMaker>>& SystemMakers();

    // The update list of a phase, in creation order. Safe to change while it runs.
    class Calls
    {
    public:
        void Add(Component& component);
        void Remove(const Component& component);
        template <class Hook> void Run(Hook hook);
        bool Empty() const { return m_Entries.empty(); }

    private:
        struct Entry
        {
            std::uint64_t Order;
            Component* Called; // Null when it was removed while the phase runs.
        };
        std::vector<Entry> m_Entries;
        std::vector<Entry> m_Added;
        bool m_Running = false;
    };

    void BecomeCurrent();
    SceneObject& Enter(std::unique_ptr<SceneObject> object, SceneObject* parent);
    void Adopt(SceneObject& object);
    void MarkActive(SceneObject& object, bool active);

    // These run the pending life cycle hooks.
    void Activate(SceneObject& object); // Includes its subtree.
    void Deactivate(SceneObject& object);
    void Begin(const std::vector<Ref<Component>>& components);
    void Start(Component& component);
    void Stop(Component& component);
    void End(Component& component);
    void End(SceneObject& object);
    void DestroyNow();

    const Clock& m_Clock;
    Times m_Times;
    TaskRunner m_Tasks{*this};
    Calls m_FirstFrames, m_Updates, m_LateUpdates;
    std::vector<Ref<SceneObject>> m_ObjectsToDestroy;
    std::vector<Ref<Component>> m_ComponentsToDestroy;
    std::vector<std::pair<Phase, std::unique_ptr<System>>> m_Systems;
    std::unique_ptr<SceneObject> m_Root;
};

template <class T> class RegisterSystem
{
public:
    RegisterSystem()
    {
        World::SystemMakers().emplace_back(T::RunsIn,
                                           []() -> std::unique_ptr<System> { return std::make_unique<T>(); });
    }
};

#define REGISTER_SYSTEM(Class) static const RegisterSystem<Class> UNIQUE_NAME(s_Registered)
