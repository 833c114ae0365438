// Renders a stage: each camera's view, then the screen-space overlays.
#pragma once

#include "engine/graphics/stage.h"
#include "engine/render/draw_list.h"
#include "engine/render/draw_target.h"
#include "engine/render/post_processor.h"
#include "engine/render/shadow_map.h"

#include <optional>

class StageRenderer
{
public:
    // For software rendering it saves effort where that is least seen.
    explicit StageRenderer(bool isSoftware) : m_IsSoftware(isSoftware), m_List(isSoftware) {}

    void Draw(const Stage& stage, DrawTarget& screen);

private:
    DrawTarget& ViewFor(const Stage& stage, DrawTarget& screen);
    void DrawView(const Stage& stage, const Camera& camera, DrawTarget& target);
    void DrawShadows(ShaderProgram::View& view, const Camera& camera, const Quat& sunRotation,
                     std::vector<DrawItem> seen, std::vector<DrawItem>& all);
    void DrawScreen(const Stage& stage, const DrawTarget& screen);

    const bool m_IsSoftware;
    DrawList m_List;
    ShadowMap m_Shadows;
    PostProcessor m_PostProcessor;
    std::optional<DrawTarget> m_View;
    int m_FramesKept = -1; // Since m_View was drawn. Negative: it isn't kept.
    bool m_IsOddFrame = false;
};
