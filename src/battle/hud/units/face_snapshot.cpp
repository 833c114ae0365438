#include "battle/hud/units/face_snapshot.h"

#include "kit/layers.h"
#include "kit/tools/scene_tools.h"

REGISTER_COMPONENT(UIFaceRT, "FaceRT");

void UIFaceRT::Picture(float delay)
{
    m_DelayTime = delay;
    Object().Active(true);
}

Routine UIFaceRT::CoRenderFace()
{
    co_await Seconds(m_DelayTime);
    if (m_Target) {
        const int layer = m_Target->Layer();
        KSCoreTools::SetLayer(*m_Target, KSGlobalDefine::LAYER_MODEL_UI);
        co_await NextFrame();
        if (m_Target)
            KSCoreTools::SetLayer(*m_Target, layer);
    }
    Object().Active(false);
}
