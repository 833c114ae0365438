#include "battle/hud/score/battle_messages.h"

#include "kit/audio/audio_manager.h"

REGISTER_COMPONENT(WLBattleAnimationMessage, "BattleAnimationMessage");
REGISTER_COMPONENT(WLBattleMessage, "BattleMessage");

void WLBattleAnimationMessage::Play(const std::vector<std::string>& texts)
{
    for (std::size_t i = 0; i < std::min(texts.size(), m_Text.size()); ++i)
        SetText(m_Text[i], texts[i]);
    Object().Active(true);
    Object().Get<Animator>()->Play("Show");
    AudioManager::PlaySound(m_Sound);
}

void WLBattleAnimationMessage::OnLateUpdate()
{
    if (!Object().Get<Animator>()->Playing())
        Object().Active(false);
}

WLBattleAnimationMessage& WLBattleMessage::Record(Animations animation) const
{
    return *m_Animations.at(static_cast<std::size_t>(animation));
}

void WLBattleMessage::ShowMessage(Animations animation, std::vector<std::string> texts)
{
    m_Events.push_back({animation, std::move(texts)});
}

void WLBattleMessage::ShowMessageImmediate(Animations animation, const std::vector<std::string>& texts)
{
    Record(animation).Play(texts);
}

void WLBattleMessage::OnUpdate()
{
    if (m_Events.empty() || (m_Playing && m_Playing->Object().Active()))
        return;
    m_Playing = Record(m_Events.front().Animation);
    m_Playing->Play(m_Events.front().Text);
    m_Events.pop_front();
}
