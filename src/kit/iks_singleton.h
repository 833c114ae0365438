// Bases of singleton components. Content places one:
//
//   class KSEventManager final : public IKSSingleton<KSEventManager> { ... };
//   if (KSEventManager::Instance) ...
//
// or it is made on first use, on an object of its own that lasts as long as the game:
//
//   class SocialManager final : public Kestova::Utility::IComponentSingleton<SocialManager> { ... };
//   SocialManager::Instance().Login(...);
#pragma once

#include "base/format.h"
#include "base/log.h"
#include "engine/core/world.h"
#include "kit/delayed_calls.h"

template <class T> class IKSSingleton : public Component
{
public:
    static inline Ref<T> Instance; // Null before the first is created, and as soon as it is destroyed.

    // The first one stays. Another is removed before any of its hooks run.
    void OnCreate() final
    {
        if (Instance) {
            Duplicated();
            Enabled(false);
            Destroy(this);
            return;
        }
        Instance = static_cast<T*>(this);
        Init();
        KSWaitFrames::Begin(2, [self = Ref(*this)] {
            if (self)
                self->LateInit();
        });
    }
    void OnDestroy() final
    {
        if (Instance.Get() != this)
            return;
        Finish();
        Instance = nullptr;
    }

protected:
    virtual void Init() {}
    virtual void LateInit() {} // Two frames later, when whatever was created beside it is there.
    virtual void Finish() {}
    virtual void Duplicated() // Called on the one that is removed.
    {
        Log::Warning(Format("'{0}' has a second {1}, which is removed", Object().Name(), Type().Name()));
    }
};

namespace Kestova::Utility {

template <class T> class IComponentSingleton : public IKSSingleton<T>
{
public:
    static T& Instance()
    {
        Ref<T>& instance = IKSSingleton<T>::Instance;
        if (!instance)
            World::Current().Create("_auto_" + ComponentType::Of<T>().Name()).template Add<T>();
        return *instance;
    }
    static bool HasInstance() { return bool(IKSSingleton<T>::Instance); }
};

} // namespace Kestova::Utility
