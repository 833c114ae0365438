/*
 * Puts an arena's emblem on the decoration, with its chroma off while the arena is locked, and
 * plays the decoration's sound on enabling if so configured.
 */
#include "progression/arenas/arena_decoration.h"

#include "app/tools/models.h"
#include "kit/audio/audio_manager.h"
#include "ui/widgets/chroma.h"

REGISTER_COMPONENT(UIArenaPrefab, "ArenaDecoration");

void UIArenaPrefab::Assign(int arena, bool isLocked)
{
    SetSprite(m_Emblem, KSGameTools::Arena2Sprite(arena));
    m_Emblem->Object().Get<UIChroma>()->chroma(!isLocked);
}

void UIArenaPrefab::OnEnable()
{
    if (m_PlaysSound)
        AudioManager::PlaySound(audioChip());
}
