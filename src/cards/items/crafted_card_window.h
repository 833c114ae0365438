// Reveals a limited card that the player has just crafted. A touch closes it once the reveal is over.
#pragma once

#include "engine/audio/sound.h"
#include "engine/ui/image.h"
#include "ui/windows/generic_window.h"

class UIShowSynthesizeWindow : public UIGenericWindow, public OnPointerDown
{
public:
    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("Image", &UIShowSynthesizeWindow::m_TargetItemImage);
        type.Field("SubTitle", &UIShowSynthesizeWindow::m_TargetItemSubTitle);
        type.Field("Sound", &UIShowSynthesizeWindow::m_ShowAudioClip);
    }

    void Show(Asset<Texture> sprite, std::string_view title, std::string_view subtitle);

    void OnAssignForeground() override;
    void PointerDown(PointerEvent&) override;

private:
    Ref<Image> m_TargetItemImage;
    Ref<Label> m_TargetItemSubTitle;
    Asset<Sound> m_ShowAudioClip;
};
