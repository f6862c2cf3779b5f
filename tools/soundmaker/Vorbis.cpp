/*
 * Encodes a signal in memory with libvorbis and returns the bytes of the file. Samples go in by
 * blocks, come out as packets, and libogg gathers these into pages that `write` appends to the
 * string. The three header packets must come first, and an empty block at the end tells the
 * encoder to finish.
 */
#include "soundmaker/Vorbis.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>

std::string ToVorbis(const Signal& signal, float quality) {
    int channels = signal.left == signal.right ? 1 : 2;
    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state state;
    vorbis_block block;
    ogg_stream_state stream;
    ogg_page page;
    ogg_packet packet, packets[3];
    vorbis_info_init(&info);
    vorbis_encode_init_vbr(&info, channels, Signal::rate, quality);
    vorbis_comment_init(&comment);
    vorbis_analysis_init(&state, &info);
    vorbis_block_init(&state, &block);
    ogg_stream_init(&stream, 1);

    std::string file;
    // Without flush, only pages that are full enough come out; with it, whatever is waiting does.
    // The page points into the stream's own memory, so it is copied at once.
    auto write = [&](bool flush) {
        while (flush ? ogg_stream_flush(&stream, &page) : ogg_stream_pageout(&stream, &page)) {
            file.append(reinterpret_cast<char*>(page.header), static_cast<size_t>(page.header_len));
            file.append(reinterpret_cast<char*>(page.body), static_cast<size_t>(page.body_len));
        }
    };
    vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
    for (ogg_packet& header : packets) ogg_stream_packetin(&stream, &header);
    // Flushed so that the sound starts on a fresh page, as Ogg Vorbis demands.
    write(true);

    // `<=` allows the extra round with count 0: 10000 samples go in as 4096, 4096, 1808 and 0. An
    // empty signal gets just that last round.
    for (size_t at = 0; at <= signal.Count();) {
        size_t count = std::min<size_t>(signal.Count() - at, 4096);  // 0 tells the end
        float** rows = vorbis_analysis_buffer(&state, static_cast<int>(count));
        std::copy_n(signal.left.begin() + static_cast<std::ptrdiff_t>(at), count, rows[0]);
        if (channels == 2) std::copy_n(signal.right.begin() + static_cast<std::ptrdiff_t>(at), count, rows[1]);
        vorbis_analysis_wrote(&state, static_cast<int>(count));
        // The encoder holds samples back until a block is complete, so one round may yield no
        // block or several.
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            while (vorbis_bitrate_flushpacket(&state, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                write(false);
            }
        }
        if (count == 0) break;
        at += count;
    }
    write(true);
    // Cleared in reverse order of setup, since the block relies on the state and the state on the
    // info.
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return file;
}
