#include "engine/audio/mixer.h"

#include "base/log.h"
#include "engine/audio/limiter.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <atomic>
#include <stdexcept>

namespace {

constexpr int BufferSamples = 1024;

std::span<float> AsSamples(void* buffer, int bytes)
{
    return {static_cast<float*>(buffer), static_cast<std::size_t>(bytes) / sizeof(float)};
}

// An effect of a channel, which runs in the mixer's thread.
struct StreamPlayer
{
    static void Play(int, void* buffer, int bytes, void* player)
    {
        auto& [stream, left] = *static_cast<StreamPlayer*>(player);
        const std::span<float> samples = AsSamples(buffer, bytes);
        const std::size_t count = std::min(samples.size(), left);
        stream->Read(samples.first(count));
        if (left != SIZE_MAX)
            left -= count;
    }
    static void End(int, void* player) { delete static_cast<StreamPlayer*>(player); }

    std::unique_ptr<SoundStream> Stream;
    std::size_t Left; // SIZE_MAX for a loop.
};

bool OpenDevice()
{
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0)
        return false;
    // Opening a missing device makes the system's sound library spam the log.
    // Floating-point sums don't clip before the limiter sees them.
    if (SDL_GetNumAudioDevices(0) != 0 &&
        Mix_OpenAudioDevice(Mixer::SampleRate, AUDIO_F32SYS, Mixer::Speakers, BufferSamples, nullptr, 0) == 0)
    {
        static Limiter limiter(Mixer::SampleRate);
        Mix_SetPostMix([](void*, Uint8* stream, int bytes) { limiter.Apply(AsSamples(stream, bytes)); }, nullptr);
        return true;
    }
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

std::atomic<bool> DeviceIsLost = false;

int NoticeLoss(void*, SDL_Event* event)
{
    const SDL_AudioDeviceEvent& device = event->adevice;
    if (event->type == SDL_AUDIODEVICEREMOVED && !device.iscapture && device.which != 0) // 0: it wasn't open.
        DeviceIsLost = true;
    return 0;
}

} // namespace

Mixer& Mixer::Get()
{
    static Mixer mixer;
    return mixer;
}

Mixer::Mixer()
{
    if (!Open())
        Log::Info("There is no sound device: sounds play unheard");
    SDL_AddEventWatch(NoticeLoss, nullptr);
    int rate = 0, speakers = 0;
    Uint16 format = 0;
    Mix_QuerySpec(&rate, &format, &speakers);
    m_BytesPerSecond = double(rate) * speakers * SDL_AUDIO_BITSIZE(format) / 8;
}

bool Mixer::Open()
{
    if (OpenDevice())
        return true;
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    const bool isOpen = OpenDevice();
    SDL_ResetHint(SDL_HINT_AUDIODRIVER);
    if (!isOpen)
        throw std::runtime_error(SDL_GetError());
    return false;
}

void Mixer::Update()
{
    constexpr std::uint64_t RetryMilliseconds = 2000;
    if (!DeviceIsLost || SDL_GetTicks64() < m_NextTry)
        return;
    std::vector<int> volumes;
    for (std::size_t i = 0; i < m_Channels.size(); ++i)
        volumes.push_back(Mix_Volume(static_cast<int>(i), -1));
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    DeviceIsLost = false;
    if (!Open())
        DeviceIsLost = true;
    m_NextTry = SDL_GetTicks64() + RetryMilliseconds;

    Mix_AllocateChannels(static_cast<int>(m_Channels.size()));
    for (std::size_t i = 0; i < m_Channels.size(); ++i)
        if (m_Channels[i].Taken && m_Channels[i].Loops) {
            Mix_Volume(static_cast<int>(i), volumes[i]);
            Play(static_cast<int>(i), true);
        }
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

void Mixer::Play(int channel, bool loop, double from)
{
    m_Channels[static_cast<std::size_t>(channel)].Loops = loop;
    const Sound& sound = *m_Channels[static_cast<std::size_t>(channel)].Played;
    int repeats = 0;
    if (auto stream = sound.Stream()) {
        // The channel repeats some silence, which an effect fills with the stream. It ends with the channel.
        const std::size_t length = stream->Length() * Speakers;
        if (loop)
            stream->Seek(from);
        repeats = static_cast<int>(length * sizeof(float) / sound.Samples()->alen);
        Mix_RegisterEffect(channel, StreamPlayer::Play, StreamPlayer::End,
                           new StreamPlayer{std::move(stream), loop ? SIZE_MAX : length});
    }
    Mix_PlayChannel(channel, sound.Samples(), loop ? -1 : repeats);
}

void Mixer::Release(int channel) { m_Channels[static_cast<std::size_t>(channel)].Taken = false; }
