/*
 * Fills the list with sound names while the gallery's music is paused, and sends each row's click
 * to one shared speaker, so a new sound ends the previous one.
 */
#include "gallery/sound_list.h"

#include "engine/core/assets/content_list.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"

REGISTER_COMPONENT(SoundList, "SoundList");

void SoundList::OnEnable()
{
    m_Music->Pause();
    m_List->Fill<Button>(Content::Names<Sound>(), [this](Button& row, const std::string& name) {
        row.Object().Find("Caption")->Get<Label>()->Text(name);
        row.OnClick.Remove(*this);
        row.OnClick.Add(*this, [this, name] { Play(name); });
    });
}

void SoundList::OnDisable()
{
    if (m_Music)
        m_Music->Resume();
}

void SoundList::Play(const std::string& name)
{
    // Must be read before Stop: afterwards nothing would be playing, and a second tap would
    // restart the sound.
    const bool stops = m_Speaker->IsPlaying() && m_Speaker->Sound()->Name() == name;
    m_Speaker->Stop();
    const Asset<Sound> sound = stops ? nullptr : LoadAsset<Sound>(name);
    if (!sound)
        return;
    m_Speaker->Sound(sound);
    m_Speaker->Loop(sound->Stream() != nullptr); // Music.
    m_Speaker->Play();
}
