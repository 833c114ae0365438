#include "engine/audio/mixer.h"

#include "base/log.h"
#include "engine/audio/limiter.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <stdexcept>

namespace {

constexpr int SampleRate = 44100, Speakers = 2, BufferSamples = 1024;

bool OpenDevice()
{
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0)
        return false;
    // Opening a missing device makes the system's sound library spam the log.
    // Floating-point sums don't clip before the limiter sees them.
    if (SDL_GetNumAudioDevices(0) != 0 &&
        Mix_OpenAudioDevice(SampleRate, AUDIO_F32SYS, Speakers, BufferSamples, nullptr, 0) == 0)
    {
        static Limiter limiter(SampleRate);
        Mix_SetPostMix(
            [](void*, Uint8* stream, int bytes) {
                limiter.Apply({reinterpret_cast<float*>(stream), static_cast<std::size_t>(bytes) / sizeof(float)});
            },
            nullptr);
        return true;
    }
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

} // namespace

Mixer& Mixer::Get()
{
    static Mixer mixer;
    return mixer;
}

Mixer::Mixer()
{
    if (!OpenDevice()) {
        Log::Info("There is no sound device: sounds play unheard");
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
        if (!OpenDevice())
            throw std::runtime_error(SDL_GetError());
    }
    int rate = 0, speakers = 0;
    Uint16 format = 0;
    Mix_QuerySpec(&rate, &format, &speakers);
    m_BytesPerSecond = double(rate) * speakers * SDL_AUDIO_BITSIZE(format) / 8;
}

Mixer::~Mixer()
{
    Mix_HaltChannel(-1);
    m_Channels.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

int Mixer::Take(Asset<Sound> sound)
{
    for (std::size_t i = 0; i < m_Channels.size(); ++i)
        if (!m_Channels[i].Taken && !Mix_Playing(static_cast<int>(i)))
            m_Channels[i].Played = nullptr;
    auto free = std::ranges::find_if(m_Channels, [](const Channel& channel) { return !channel.Played; });
    if (free == m_Channels.end()) {
        free = m_Channels.emplace(free);
        Mix_AllocateChannels(static_cast<int>(m_Channels.size()));
    }
    *free = {true, std::move(sound)};
    return static_cast<int>(free - m_Channels.begin());
}

void Mixer::Release(int channel) { m_Channels[static_cast<std::size_t>(channel)].Taken = false; }
