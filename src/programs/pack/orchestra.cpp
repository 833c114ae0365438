#include "programs/pack/orchestra.h"

#include <fluidsynth.h>
#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <memory>
#include <mutex>
#include <stdexcept>

namespace {

constexpr int MusicRate = 44100, MusicSpeakers = 2;
constexpr const char* Instruments = "/usr/share/sounds/sf3/FluidR3Mono_GM.sf3";

template <auto Delete> struct Deleter
{
    void operator()(auto* object) const { Delete(object); }
};
template <class T, auto Delete> using Owned = std::unique_ptr<T, Deleter<Delete>>;

// The first one sets up what all share. Another thread's wouldn't wait for that: every note would be equally loud.
fluid_synth_t* NewSynthesizer(fluid_settings_t* settings)
{
    static std::mutex s_Making;
    const std::lock_guard lock(s_Making);
    return new_fluid_synth(settings);
}

} // namespace

std::vector<float> PlayInALoop(const std::string& midi)
{
    for (const int level : {FLUID_ERR, FLUID_WARN, FLUID_INFO})
        fluid_set_log_function(level, nullptr, nullptr);
    const Owned<fluid_settings_t, delete_fluid_settings> settings(new_fluid_settings());
    fluid_settings_setnum(settings.get(), "synth.sample-rate", MusicRate);
    fluid_settings_setint(settings.get(), "synth.dynamic-sample-loading", 1); // Only the instruments that play.
    constexpr std::pair<const char*, double> ConcertHall[] = {
        {"synth.reverb.room-size", 0.5},
        {"synth.reverb.damp", 0.3},
        {"synth.reverb.width", 0.8},
        {"synth.reverb.level", 0.7},
    };
    for (const auto& [name, value] : ConcertHall)
        fluid_settings_setnum(settings.get(), name, value);
    const Owned<fluid_synth_t, delete_fluid_synth> synth(NewSynthesizer(settings.get()));
    if (fluid_synth_sfload(synth.get(), Instruments, 1) == FLUID_FAILED)
        throw std::runtime_error(std::string("the instruments are missing: ") + Instruments);
    const Owned<fluid_player_t, delete_fluid_player> player(new_fluid_player(synth.get()));
    fluid_player_add_mem(player.get(), midi.data(), midi.size());
    fluid_player_play(player.get());

    std::vector<float> played;
    const auto playOn = [&] {
        constexpr int Block = 64; // The player's own step.
        played.resize(played.size() + Block * MusicSpeakers);
        float* const end = &*played.end() - Block * MusicSpeakers;
        fluid_synth_write_float(synth.get(), Block, end, 0, MusicSpeakers, end, 1, MusicSpeakers);
    };
    // The file's end is some ticks after the last quarter note's.
    const int quarter = static_cast<unsigned char>(midi.at(12)) << 8 | static_cast<unsigned char>(midi.at(13));
    do
        playOn();
    while (fluid_player_get_current_tick(player.get()) <
           fluid_player_get_total_ticks(player.get()) / quarter * quarter);
    const std::size_t length = played.size();

    constexpr std::size_t EchoSeconds = 8;
    while (played.size() < length + EchoSeconds * MusicRate * MusicSpeakers)
        playOn();
    for (std::size_t i = length; i < played.size(); ++i)
        played[i % length] += played[i];
    played.resize(length);
    return played;
}

std::string EncodeVorbis(const std::vector<float>& stereo)
{
    constexpr float Quality = 0.3f; // From 0 to 1.
    vorbis_info format;
    vorbis_info_init(&format);
    const Owned<vorbis_info, vorbis_info_clear> ownedFormat(&format);
    if (vorbis_encode_init_vbr(&format, MusicSpeakers, MusicRate, Quality) != 0)
        throw std::runtime_error("this can't be encoded");
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    const Owned<vorbis_comment, vorbis_comment_clear> ownedComment(&comment);
    vorbis_dsp_state encoder;
    vorbis_analysis_init(&encoder, &format);
    const Owned<vorbis_dsp_state, vorbis_dsp_clear> ownedEncoder(&encoder);
    vorbis_block block;
    vorbis_block_init(&encoder, &block);
    const Owned<vorbis_block, vorbis_block_clear> ownedBlock(&block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);
    const Owned<ogg_stream_state, ogg_stream_clear> ownedStream(&stream);

    std::string file;
    const auto writePages = [&](auto next) {
        for (ogg_page page; next(&stream, &page) != 0;) {
            file.append(reinterpret_cast<const char*>(page.header), static_cast<std::size_t>(page.header_len));
            file.append(reinterpret_cast<const char*>(page.body), static_cast<std::size_t>(page.body_len));
        }
    };
    ogg_packet header, comments, codes;
    vorbis_analysis_headerout(&encoder, &comment, &header, &comments, &codes);
    for (ogg_packet* packet : {&header, &comments, &codes})
        ogg_stream_packetin(&stream, packet);
    writePages(ogg_stream_flush);

    constexpr std::size_t AtOnce = 4096;
    for (std::size_t done = 0, all = stereo.size() / MusicSpeakers; done <= all;) {
        const std::size_t count = std::min(all - done, AtOnce); // 0 marks the end.
        float** const channels = vorbis_analysis_buffer(&encoder, static_cast<int>(AtOnce));
        for (std::size_t i = 0; i < count; ++i)
            for (std::size_t channel = 0; channel < MusicSpeakers; ++channel)
                channels[channel][i] = stereo[(done + i) * MusicSpeakers + channel];
        vorbis_analysis_wrote(&encoder, static_cast<int>(count));
        while (vorbis_analysis_blockout(&encoder, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&encoder, &packet) != 0;) {
                ogg_stream_packetin(&stream, &packet);
                writePages(ogg_stream_pageout);
            }
        }
        if (count == 0)
            break;
        done += count;
    }
    writePages(ogg_stream_flush);
    return file;
}
