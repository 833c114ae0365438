// Marks work that takes real time outside of the frame loop: a download, a job on a worker thread. While any is alive,
// the driver's manual clock passes only a millisecond a frame, so that no timeout fires early.
#pragma once

#include <atomic>

class BackgroundWork
{
public:
    BackgroundWork() { ++s_Count; }
    BackgroundWork(const BackgroundWork&) { ++s_Count; }
    BackgroundWork& operator=(const BackgroundWork&) = default;
    ~BackgroundWork() { --s_Count; }

    static bool IsRunning() { return s_Count > 0; }

private:
    static inline std::atomic<int> s_Count = 0;
};
