#include "gallery/scene_view.h"

#include "engine/ui/canvas.h"

#include <glm/geometric.hpp>

#include <bit>
#include <cmath>

static const RegisterComponent<SceneView> registered("SceneView");

namespace {

std::uint32_t s_FreeLayers = 0xffff0000; // The upper half serves views, the lower one the game.

void SetLayer(SceneObject& object, int layer)
{
    object.Layer(layer);
    for (std::size_t i = 0; i < object.ChildCount(); ++i)
        SetLayer(object.Child(i), layer);
}

} // namespace

void SceneView::OnCreate()
{
    m_Image = Object().Get<Image>();
    const auto cameras = Object().GetInChildren<Camera>(true);
    if (!cameras.empty())
        m_Camera = *cameras[0];
}

void SceneView::OnEnable()
{
    if (!s_FreeLayers || !m_Camera)
        return;
    m_Layer = std::countr_zero(s_FreeLayers);
    s_FreeLayers &= s_FreeLayers - 1;
    SetLayer(Object(), m_Layer);
    m_Camera->Mask = 1u << m_Layer;
    m_Camera->Background.A = 0;
    m_Camera->Enabled(false); // Until the layout has given it a size.
}

void SceneView::OnUpdate()
{
    if (m_Layer >= 0)
        FitTexture();
}

void SceneView::OnDisable()
{
    if (m_Layer >= 0)
        s_FreeLayers |= 1u << m_Layer;
    m_Layer = -1;
}

void SceneView::FitTexture()
{
    // Enlarged views get more pixels, in few steps: a growing one isn't drawn on another texture each frame.
    const float scale = glm::length(Vec3(Object().ToWorld()[0])) / Canvas::PixelsPerUnit();
    const float detail = scale > 2 ? 3 : scale > 1.2f ? 2 : 1;
    const Vec2 pixels = m_Image->Transform().Size() * Canvas::PixelsPerUnit() * detail;
    const int width = static_cast<int>(std::lround(pixels.x)), height = static_cast<int>(std::lround(pixels.y));
    if (width < 1 || height < 1)
        return;
    m_Camera->Enabled(true);
    if (m_Camera->Target && m_Camera->Target->Width() == width && m_Camera->Target->Height() == height)
        return;
    m_Camera->Target = std::make_shared<RenderTexture>(width, height);
    m_Image->OverrideSprite(m_Camera->Target);
}
