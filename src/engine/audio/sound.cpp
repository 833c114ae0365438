#include "engine/audio/sound.h"

#include "engine/audio/mixer.h"

#include <SDL_mixer.h>

#include <stdexcept>

std::shared_ptr<Sound> Sound::Decode(std::string bytes, const std::string&)
{
    Mixer::Get(); // Samples are converted to the device's format.
    SDL_RWops* const stream = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    Mix_Chunk* const samples = Mix_LoadWAV_RW(stream, 1);
    if (!samples)
        throw std::runtime_error(Mix_GetError());
    return std::make_shared<Sound>(samples);
}

Sound::~Sound() { Mix_FreeChunk(m_Samples); }

double Sound::Seconds() const { return m_Samples->alen / Mixer::Get().BytesPerSecond(); }
