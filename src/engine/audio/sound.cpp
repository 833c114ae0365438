#include "engine/audio/sound.h"

#include "engine/audio/mixer.h"

#include <SDL_mixer.h>

#include <array>
#include <stdexcept>

std::shared_ptr<Sound> Sound::Decode(std::string bytes, const std::string&)
{
    Mixer::Get(); // Samples are converted to the device's format.
    if (bytes.starts_with("OggS")) {
        static std::array<float, Mixer::SampleRate> silence{};
        const auto sound = std::make_shared<Sound>(
            Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(silence.data()), static_cast<Uint32>(sizeof silence)));
        sound->m_Streamed = std::make_shared<const std::string>(std::move(bytes));
        sound->Stream(); // Throws if it is faulty.
        return sound;
    }
    SDL_RWops* const stream = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    Mix_Chunk* const samples = Mix_LoadWAV_RW(stream, 1);
    if (!samples)
        throw std::runtime_error(Mix_GetError());
    return std::make_shared<Sound>(samples);
}

Sound::~Sound() { Mix_FreeChunk(m_Samples); }

std::unique_ptr<SoundStream> Sound::Stream() const
{
    return m_Streamed ? std::make_unique<SoundStream>(m_Streamed) : nullptr;
}

double Sound::Seconds() const
{
    if (const auto stream = Stream())
        return static_cast<double>(stream->Length()) / Mixer::SampleRate;
    return m_Samples->alen / Mixer::Get().BytesPerSecond();
}
