// Base of singleton components:
//
//   class KSEventManager final : public IKSSingleton<KSEventManager> { ... };
//   if (KSEventManager::Instance) ...
#pragma once

#include "base/format.h"
#include "base/log.h"
#include "engine/core/scene_object.h"

template <class T> class IKSSingleton : public Component
{
public:
    static inline Ref<T> Instance; // Null before the first is created, and as soon as it is destroyed.

    // The first one stays. Another is removed before any of its hooks run.
    void OnCreate() final
    {
        if (Instance) {
            Log::Warning(Format("'{0}' has a second {1}, which is removed", Object().Name(), Type().Name()));
            Enabled(false);
            Destroy(this);
            return;
        }
        Instance = static_cast<T*>(this);
        Init();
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
    virtual void Finish() {}
};
