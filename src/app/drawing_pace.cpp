#include "app/drawing_pace.h"

#include "app/module_manager.h"
#include "engine/core/clock.h"
#include "engine/core/input.h"
#include "engine/graphics/stage.h"

bool DrawingPace::DrawsNext()
{
    const bool isResting = IsResting();
    m_Drew = !m_Drew || !isResting;
    return m_Drew;
}

bool DrawingPace::IsResting()
{
    constexpr double UntilAtRest = 10;
    constexpr int HighRate = 60;
    const Input& input = World::Current().Get<Input>();
    const Camera* const camera = World::Current().Get<Stage>().MainCamera();
    const Mat4 view = camera ? camera->Object().ToWorld() : Mat4(1);
    const bool hasMoved = std::exchange(m_View, view) != view;
    const Ref<WLModuleManager>& modules = WLModuleManager::Instance;
    if (hasMoved || !input.Pointers().empty() || !input.Keys().empty() || !modules ||
        !modules->IsIn(WLModuleManager::LOBBY) || modules->TargetFrameRate() >= HighRate)
        m_LastStir = Time::Real();
    return Time::Real() - m_LastStir > UntilAtRest;
}
