// The guide of a scene, as the features below it know it. The scene runs it when it is ready for the player, and stops
// it when it leaves.
#pragma once

#include "engine/core/scene_object.h"

class UIGuide : public Component
{
public:
    virtual void Run() = 0;
    virtual void Stop() = 0;

    // Whether it is leading the player right now: the back key and other ways out are closed meanwhile.
    virtual bool IsProcessingTask() const { return false; }
    // Whether the player can only touch what it shows.
    virtual bool BlocksScreen() const { return false; }
    static void RunCurrent()
    {
        if (Current)
            Current->Run();
    }
    static void StopCurrent()
    {
        if (Current)
            Current->Stop();
    }
    static bool IsLeading() { return Current && Current->IsProcessingTask(); }
    static bool IsBlocking() { return Current && Current->BlocksScreen(); }

    void OnCreate() override { Current = *this; }

protected:
    static inline Ref<UIGuide> Current; // The latest scene's.
};
