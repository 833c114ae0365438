#include "engine/audio/sound_stream.h"

#include "engine/audio/mixer.h"

#define STB_VORBIS_HEADER_ONLY
#include <stb_vorbis.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

SoundStream::SoundStream(std::shared_ptr<const std::string> bytes) : m_Bytes(std::move(bytes))
{
    int error = 0;
    m_Decoder = stb_vorbis_open_memory(reinterpret_cast<const unsigned char*>(m_Bytes->data()),
                                       static_cast<int>(m_Bytes->size()), &error, nullptr);
    if (!m_Decoder)
        throw std::runtime_error("this is no Ogg Vorbis file");
    const stb_vorbis_info format = stb_vorbis_get_info(m_Decoder);
    if (format.sample_rate != Mixer::SampleRate || format.channels != Mixer::Speakers || Length() == 0) {
        stb_vorbis_close(m_Decoder);
        throw std::runtime_error("an Ogg Vorbis file needs 44100 Hz and two channels");
    }
}

SoundStream::~SoundStream() { stb_vorbis_close(m_Decoder); }

std::size_t SoundStream::Length() const { return stb_vorbis_stream_length_in_samples(m_Decoder); }

void SoundStream::Seek(double second)
{
    const double round = static_cast<double>(Length()), sample = second * Mixer::SampleRate;
    stb_vorbis_seek(m_Decoder, static_cast<unsigned>(sample - std::floor(sample / round) * round));
}

void SoundStream::Read(std::span<float> stereo)
{
    for (bool isAtStart = false; !stereo.empty();) {
        const int count =
            Mixer::Speakers * stb_vorbis_get_samples_float_interleaved(m_Decoder, Mixer::Speakers, stereo.data(),
                                                                       static_cast<int>(stereo.size()));
        if (count == 0) {
            if (isAtStart) { // The file is damaged.
                std::ranges::fill(stereo, 0.0f);
                return;
            }
            stb_vorbis_seek_start(m_Decoder);
        }
        isAtStart = count == 0;
        stereo = stereo.subspan(static_cast<std::size_t>(count));
    }
}
