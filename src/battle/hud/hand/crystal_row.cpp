/*
 * Shows a crystal amount as a row of single crystals, a label and an effect with a looping sound
 * when full. The set hands each crystal its own part of the value, and the crystal turns that into
 * a fill and an animation state.
 */
#include "battle/hud/hand/crystal_row.h"

#include "base/format.h"
#include "engine/animation/animator.h"
#include "kit/audio/audio_manager.h"

REGISTER_COMPONENT(WLBattleCrystal, "BattleCrystal");
REGISTER_COMPONENT(WLBattleCrystalSet, "BattleCrystalSet");

void WLBattleCrystal::Show(float ratio, bool isMarked)
{
    static constexpr const char* Animations[] = {"Empty", "Progressive", "Full", "Use"};
    m_Fill->Amount(std::clamp(ratio, 0.0f, 1.0f));
    // A mark wins over the fill, so a crystal about to be spent shows Use even though it is full.
    const State state = isMarked     ? State::Use
                        : ratio >= 1 ? State::Full
                        : ratio > 0  ? State::Progressive
                                     : State::Empty;
    // Played only on a change; a call each frame would keep restarting the animation.
    if (std::exchange(m_State, state) != state)
        Object().Get<Animator>()->Play(Animations[static_cast<int>(state)]);
}

void WLBattleCrystalSet::Refresh(float value, int limit, int cost, bool isFull)
{
    while (std::ssize(m_Crystals) < limit)
        m_Crystals.emplace_back(Instantiate(*m_CrystalPrefab, m_Row.Get()).Get<WLBattleCrystal>());
    const int whole = static_cast<int>(value);
    // With value 2.5 the crystals get 2.5, 1.5, 0.5, -0.5 and so on: two full, one half filled,
    // the rest empty. A cost of 2 marks the first two, a cost of 3 marks none.
    for (int i = 0; i < limit; ++i)
        m_Crystals[i]->Show(value - static_cast<float>(i), i < cost && whole >= cost);
    SetText(m_Label, Format(m_LabelFormat, whole, limit));

    SetActive(m_FullEffect, isFull);
    if (isFull && !m_FullSoundSE)
        m_FullSoundSE = AudioManager::PlaySound(m_FullSound, AudioManager::INFINITE_LOOP);
    else if (!isFull && m_FullSoundSE)
        AudioManager::StopSound(std::exchange(m_FullSoundSE, nullptr));
}

// The loop would outlast the row otherwise. Clearing the handle lets a later Refresh start it
// again.
void WLBattleCrystalSet::OnDisable() { AudioManager::StopSound(std::exchange(m_FullSoundSE, nullptr)); }
