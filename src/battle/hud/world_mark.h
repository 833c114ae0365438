// Keeps a UI object over a point of the battlefield: bars, floating texts, markers, pop-ups.
#pragma once

#include "battle/hud/hud_part.h"

class WorldMark final : public HudPart
{
public:
    static void Describe(auto& type) { type.Field("Offset", &WorldMark::m_OffsetPos); }

    // When the target is destroyed, the mark stays over its last position.
    void Follow(Ref<SceneObject> target);
    void StayAt(Vec3 worldPosition);

private:
    void Refresh() override;

    Vec2 m_OffsetPos{0, 0}; // in the parent's units
    Ref<SceneObject> m_Target;
    Vec3 m_WorldPosition{0, 0, 0};
};
