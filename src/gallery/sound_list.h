// Lists all sounds of the content. A tap plays one by itself, and a second tap stops it.
#pragma once

#include "engine/audio/audio_source.h"
#include "engine/ui/controls/list_view.h"

class SoundList final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("List", &SoundList::m_List);
        type.Field("Speaker", &SoundList::m_Speaker);
        type.Field("Music", &SoundList::m_Music);
    }

    void OnEnable() override;
    void OnDisable() override;

private:
    void Play(const std::string& name);

    Ref<ListView> m_List;
    Ref<AudioSource> m_Speaker;
    Ref<AudioSource> m_Music; // The gallery's own, which is silent meanwhile.
};
