// The goal animation: a mark flies from the fallen unit to the score, and a board of tokens lights up.
#pragma once

#include "engine/audio/audio_source.h"
#include "engine/core/assets/templates.h"
#include "engine/ui/group.h"
#include "engine/ui/text/label.h"

// Sides count from the viewing player here: 0 is ours.
class WLBattleScoreGet final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Scores", &WLBattleScoreGet::m_ScoreRoot);
        type.Field("Mark", &WLBattleScoreGet::m_ScoreGetPrefab);
        type.Field("Colors", &WLBattleScoreGet::m_Colors);
        type.Field("Sounds", &WLBattleScoreGet::m_ArrivalSounds);
        type.Field("SmoothTime", &WLBattleScoreGet::m_SmoothTime);
    }

    void Perform(Vec2 screenPosition, int side, int goals);
    // Ignored while a mark of that side is in flight.
    void Show(int side, int goals);

private:
    Routine CoFly(Ref<RectTransform> mark, int side, int goals);

    std::vector<Ref<Label>> m_ScoreRoot;
    Asset<Template> m_ScoreGetPrefab;
    std::vector<Color> m_Colors;
    std::vector<Asset<Sound>> m_ArrivalSounds;
    float m_SmoothTime = 1;
    std::array<int, 2> m_InFlight{};
};

class WLBattleScoreBoard final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Token", &WLBattleScoreBoard::m_ScoreToken);
        type.Field("Color", &WLBattleScoreBoard::m_Color);
        type.Field("Group", &WLBattleScoreBoard::m_BoardGroup);
    }

    void Show(int tokens); // for two seconds

private:
    Routine CoShow();

    Asset<Template> m_ScoreToken;
    Color m_Color;
    Ref<Group> m_BoardGroup;
};
