// The controls of a replay or a watched match: pause, speed, camera view and leaving. They fade in at a touch and out
// again soon after.
#pragma once

#include "battle/hud/hud_part.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/group.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"

class WLBattlePlayControl final : public HudPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Group", &WLBattlePlayControl::m_Group);
        type.Field("PauseButton", &WLBattlePlayControl::m_PauseButton);
        type.Field("PauseImage", &WLBattlePlayControl::m_PauseImage);
        type.Field("PlaySprite", &WLBattlePlayControl::m_PlaySprite);
        type.Field("SpeedButton", &WLBattlePlayControl::m_SpeedButton);
        type.Field("SpeedText", &WLBattlePlayControl::m_SpeedText);
        type.Field("CardsButton", &WLBattlePlayControl::m_CardsButton);
        type.Field("CardPanels", &WLBattlePlayControl::m_CardPanels);
        type.Field("OpenSeconds", &WLBattlePlayControl::m_OpenSeconds);
        type.Method("TogglePause", &WLBattlePlayControl::TogglePause);
        type.Method("NextSpeed", &WLBattlePlayControl::NextSpeed);
        type.Method("NextView", &WLBattlePlayControl::NextView);
        type.Method("ToggleCardPanels", &WLBattlePlayControl::ToggleCardPanels);
        type.Method("Leave", &WLBattlePlayControl::Leave);
    }

    void ResetTimer();
    void OnFirstFrame() override;

private:
    static constexpr float TimeScales[] = {1, 2, 4, 0.5f};

    void Begin() override;
    void Refresh() override;
    void TogglePause();
    void NextSpeed();
    void NextView();
    void ToggleCardPanels();
    void Leave() { Module().NotifyQuit(); }
    void Apply();

    Ref<Group> m_Group;
    Ref<Button> m_PauseButton, m_SpeedButton;
    Ref<Image> m_PauseImage;
    Asset<Texture> m_PlaySprite; // while paused
    Ref<Label> m_SpeedText;
    Ref<SceneObject> m_CardsButton, m_CardPanels; // the open hands of a replay
    float m_OpenSeconds = 1;

    std::size_t m_Speed = 0;
    bool m_Pause = false;
    double m_OpenTime = 0; // unscaled, so that the controls work while paused
    float m_FadeSpeed = 0;
};
