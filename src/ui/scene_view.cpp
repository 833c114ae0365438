#include "ui/scene_view.h"

#include "engine/ui/canvas.h"
#include "kit/layers.h"
#include "kit/tools/scene_tools.h"

#include <glm/geometric.hpp>

#include <bit>
#include <cmath>

using namespace KSGlobalDefine;

REGISTER_COMPONENT(SceneView, "SceneView");

// A bit mask of all layers in that range.
static std::uint32_t s_FreeLayers = LayerMask(LAYER_UNSEEN) - LayerMask(LAYER_VIEWS);

void SceneView::OnCreate()
{
    m_Image = Object().Get<Image>();
    const auto cameras = Object().GetInChildren<Camera>(true);
    if (!cameras.empty())
        m_Camera = *cameras[0];
}

void SceneView::OnEnable()
{
    // Hidden until there is something to show.
    m_Image->Enabled(false);
    if (m_Camera)
        m_Camera->Enabled(false);
    TakeLayer();
}

void SceneView::OnUpdate()
{
    if (m_Layer < 0)
        TakeLayer();
    if (m_Layer >= 0)
        FitTexture();
}

void SceneView::OnDisable()
{
    if (m_Layer >= 0)
        s_FreeLayers |= LayerMask(m_Layer);
    m_Layer = -1;
    // A closed window frees its render texture.
    if (m_Image)
        m_Image->OverrideSprite(nullptr);
    if (m_Camera) {
        m_Camera->Enabled(false);
        m_Camera->Target = nullptr;
    }
}

void SceneView::TakeLayer()
{
    if (s_FreeLayers && m_Camera) {
        m_Layer = std::countr_zero(s_FreeLayers);
        s_FreeLayers &= ~LayerMask(m_Layer);
        m_Camera->Mask = LayerMask(m_Layer);
        m_Camera->Background.A = 0;
    }
    for (std::size_t i = 0; i < Object().ChildCount(); ++i)
        KSCoreTools::SetLayer(Object().Child(i), m_Layer >= 0 ? m_Layer : LAYER_UNSEEN);
}

void SceneView::FitTexture()
{
    // The render texture's size changes in coarse steps, so that a growing view doesn't reallocate it every frame.
    const float scale = glm::length(Vec3(Object().ToWorld()[0])) / Canvas::PixelsPerUnit();
    const float detail = scale > 2 ? 3 : scale > 1.2f ? 2 : 1;
    const Vec2 pixels = m_Image->Transform().Size() * Canvas::PixelsPerUnit() * detail;
    const int width = static_cast<int>(std::lround(pixels.x)), height = static_cast<int>(std::lround(pixels.y));
    if (width < 1 || height < 1)
        return;
    m_Camera->Enabled(true);
    m_Image->Enabled(true);
    if (m_Camera->Target && m_Camera->Target->Width() == width && m_Camera->Target->Height() == height)
        return;
    m_Camera->Target = std::make_shared<RenderTexture>(width, height);
    m_Image->OverrideSprite(m_Camera->Target);
}
