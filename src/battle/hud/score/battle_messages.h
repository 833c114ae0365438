// Messages that flash up over the battle, queued or immediately.
#pragma once

#include "engine/animation/animator.h"
#include "engine/audio/audio_source.h"
#include "engine/ui/text/label.h"

#include <deque>

// The look of one kind of message. It is active while its animation plays.
class WLBattleAnimationMessage final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Texts", &WLBattleAnimationMessage::m_Text);
        type.Field("Sound", &WLBattleAnimationMessage::m_Sound);
    }

    void Play(const std::vector<std::string>& texts); // from the start
    void OnLateUpdate() override;

private:
    std::vector<Ref<Label>> m_Text;
    Asset<Sound> m_Sound;
};

class WLBattleMessage final : public Component
{
public:
    enum class Animations
    {
        Warning,
        DoubleCrystal,
        Timer,
        AmbushBottom,
        AmbushTop,
        SelectCard,
        CountDownL1,
        CountDownL2,
        CountDownL3,
        CountDownL4,
        ExtraTimer,
        CrystalEmpty,
        CrystalFull,
        Inoperative
    };

    static void Describe(auto& type) { type.Field("Animations", &WLBattleMessage::m_Animations); }

    void ShowMessage(Animations animation, std::vector<std::string> texts);
    void ShowMessageImmediate(Animations animation, const std::vector<std::string>& texts);

    void OnUpdate() override;

private:
    struct Queued
    {
        Animations Animation;
        std::vector<std::string> Text;
    };

    WLBattleAnimationMessage& Record(Animations animation) const;

    std::vector<Ref<WLBattleAnimationMessage>> m_Animations; // by Animations; several may share one
    std::deque<Queued> m_Events;
    Ref<WLBattleAnimationMessage> m_Playing; // of the queue
};
