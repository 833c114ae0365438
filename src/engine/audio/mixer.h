// The sound device with its channels, opened when the first sound is loaded. Without a device all goes the same way,
// unheard.
#pragma once

#include "engine/audio/sound.h"

#include <vector>

class Mixer
{
public:
    static Mixer& Get();

    double BytesPerSecond() const { return m_BytesPerSecond; }

    // A channel for the sound, the caller's until it is released.
    int Take(Asset<Sound> sound);

    // What it still plays goes on to its end.
    void Release(int channel);

private:
    Mixer();
    ~Mixer();

    struct Channel
    {
        bool Taken = false;
        Asset<Sound> Played; // Kept while the device may still read it.
    };
    std::vector<Channel> m_Channels;
    double m_BytesPerSecond = 0;
};
