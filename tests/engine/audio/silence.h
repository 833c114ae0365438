// Test sounds that need no audio device: one second of silence.
#pragma once

#include "base/bytes.h"
#include "engine/audio/sound.h"

inline std::string SilentWave()
{
    constexpr std::uint32_t rate = 8000, bytes = rate * 2;
    ByteWriter wav;
    wav.Bytes("RIFF");
    wav.UInt32(36 + bytes);
    wav.Bytes("WAVEfmt ");
    wav.UInt32(16);
    wav.UInt16(1);
    wav.UInt16(1);
    wav.UInt32(rate);
    wav.UInt32(rate * 2);
    wav.UInt16(2);
    wav.UInt16(16);
    wav.Bytes("data");
    wav.UInt32(bytes);
    wav.Bytes(std::string(bytes, '\0'));
    return wav.Take();
}

inline std::shared_ptr<Sound> Silence()
{
    setenv("SDL_AUDIODRIVER", "none of this name", 1); // A machine without a sound device.
    return Sound::Decode(SilentWave(), "silence");
}
