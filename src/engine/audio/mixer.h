// The audio device and its channels, opened when the first sound is loaded. Without a device everything works silently.
#pragma once

#include "engine/audio/sound.h"

#include <cstdint>
#include <vector>

class Mixer
{
public:
    static constexpr int SampleRate = 44100, Speakers = 2;

    static Mixer& Get();

    // Opens the device again after it was lost, as when the system's sound server restarts: the loops start anew. To be
    // called once a frame.
    void Update();

    double BytesPerSecond() const { return m_BytesPerSecond; }

    // Reserves a channel for the sound until it is released.
    int Take(Asset<Sound> sound);

    // Plays the sound that a channel was reserved for. Streamed music that loops may begin at any second of any round.
    void Play(int channel, bool loop, double from = 0);

    // A sound that is still playing runs to its end.
    void Release(int channel);

private:
    Mixer();
    ~Mixer();
    bool Open(); // False if there is no device.

    struct Channel
    {
        bool Taken = false;
        Asset<Sound> Played; // Kept while the device may still read it.
        bool Loops = false;
    };
    std::vector<Channel> m_Channels;
    double m_BytesPerSecond = 0;
    std::uint64_t m_NextTry = 0; // To open a lost device, in milliseconds.
};
