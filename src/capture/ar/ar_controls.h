// The HUD's side of AR mode: the switch, and the panels for scanning and for the pause. On the same object as
// KSCaptureUI.
#pragma once

#include "engine/ui/image.h"

class ARControls final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Button", &ARControls::m_Button);
        type.Field("Icon", &ARControls::m_Icon);
        type.Field("InARSprite", &ARControls::m_InARSprite);
        type.Field("RepositionButton", &ARControls::m_RepositionButton);
        type.Field("ScanPanel", &ARControls::m_ScanPanel);
        type.Field("PausePanel", &ARControls::m_PausePanel);
        type.Method("TrySwitchAR", &ARControls::TrySwitchAR);
        type.Method("Reposition", &ARControls::Reposition);
    }

    // Shows the switch where there is AR, and continues in AR mode if the last encounter ended in it.
    void StartFight();
    void TrySwitchAR();

    void ShowInScanAR(bool show);
    void ShowARPause(bool show) { SetActive(m_PausePanel, show); }

    // For the tutorial.
    bool CheckAndRequestPermission(bool justCheck);
    void CheckAndTryEnableARButton();
    void InvokeARButton();

private:
    void Reposition();

    Ref<SceneObject> m_Button, m_RepositionButton, m_ScanPanel, m_PausePanel;
    Ref<Image> m_Icon;
    Asset<Texture> m_InARSprite;
};

// On the scan panel: offers the way back once the player has searched for a while.
class KSARInScan final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Return", &KSARInScan::m_Return); }

    void OnEnable() override { StartTask(CoOfferReturn()); }
    void OnDisable() override { SetActive(m_Return, false); }

private:
    Routine CoOfferReturn();

    Ref<SceneObject> m_Return;
};
