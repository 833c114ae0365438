// Renders a stage: each camera's view, then the screen-space overlays.
#pragma once

#include "engine/graphics/stage.h"
#include "engine/render/draw_list.h"
#include "engine/render/draw_target.h"
#include "engine/render/post_processor.h"
#include "engine/render/shadow_map.h"

class StageRenderer
{
public:
    void Draw(const Stage& stage, DrawTarget& screen);

private:
    void DrawView(const Stage& stage, const Camera& camera, DrawTarget& target);
    void DrawShadows(ShaderProgram::View& view, const Camera& camera, const Quat& sunRotation,
                     std::vector<DrawItem> seen, std::vector<DrawItem>& all);
    void DrawScreen(const Stage& stage, const DrawTarget& screen);

    DrawList m_List;
    ShadowMap m_Shadows;
    PostProcessor m_PostProcessor;
    bool m_IsOddFrame = false;
};
