// Decodes a long sound piece by piece while it plays, so that its length costs no memory.
#pragma once

#include <memory>
#include <span>
#include <string>

struct stb_vorbis;

class SoundStream
{
public:
    // Ogg Vorbis in the mixer's format. Throws if it is anything else.
    explicit SoundStream(std::shared_ptr<const std::string> bytes);
    ~SoundStream();
    SoundStream(const SoundStream&) = delete;
    SoundStream& operator=(const SoundStream&) = delete;

    std::size_t Length() const; // In samples for each speaker.

    void Seek(double second); // Of any round: -1 is a second before the end, which leads to the start.

    // The next samples, for the left and the right speaker in turn. After the last one the first one follows.
    void Read(std::span<float> stereo);

private:
    std::shared_ptr<const std::string> m_Bytes;
    stb_vorbis* m_Decoder;
};
