#include "cards/items/crafted_card_window.h"

#include "engine/animation/animator.h"
#include "kit/audio/audio_manager.h"

REGISTER_COMPONENT(UIShowSynthesizeWindow, "ShowSynthesizeWindow");

void UIShowSynthesizeWindow::Show(Asset<Texture> sprite, std::string_view title, std::string_view subtitle)
{
    SetSprite(m_TargetItemImage, std::move(sprite));
    SetText(m_TitleText, title);
    SetText(m_TargetItemSubTitle, subtitle);
    UIGenericWindow::Show();
}

void UIShowSynthesizeWindow::OnAssignForeground()
{
    UIGenericWindow::OnAssignForeground();
    Object().Get<Animator>()->Play("STATE-INIT");
    AudioManager::PlaySound(m_ShowAudioClip);
}

void UIShowSynthesizeWindow::PointerDown(PointerEvent&)
{
    if (!Object().Get<Animator>()->Playing())
        Close();
}
