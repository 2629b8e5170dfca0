/*
 * Encodes a stereo recording as an Ogg Vorbis file in memory. Samples go into the encoder in
 * portions, come out as blocks, become packets and are gathered into pages, which append() adds to
 * the file. The three header packets have to go in before any sound. Encoder keeps the libraries'
 * states together and frees them also when an exception ends the work.
 */
#include "content/baker/Synthesizer.h"

#include <algorithm>
#include <stdexcept>
#include <vorbis/vorbisenc.h>

namespace {

// The encoder's states, freed in the opposite order.
struct Encoder {
    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state state;
    vorbis_block block;
    ogg_stream_state stream;

    // The order matters: the state is built on info, and the block on the state.
    Encoder() {
        vorbis_info_init(&info);
        if (vorbis_encode_init_vbr(&info, 2, sampleRate, 0.4f)) throw std::runtime_error("no Vorbis encoder");
        vorbis_comment_init(&comment);
        vorbis_analysis_init(&state, &info);
        vorbis_block_init(&state, &block);
        ogg_stream_init(&stream, 1);
    }
    // The states point to memory of their own and to each other, so a copy would free everything
    // twice.
    Encoder(const Encoder&) = delete;
    ~Encoder() {
        ogg_stream_clear(&stream);
        vorbis_block_clear(&block);
        vorbis_dsp_clear(&state);
        vorbis_comment_clear(&comment);
        vorbis_info_clear(&info);
    }
};

}

static void append(std::string& file, const ogg_page& page) {
    file.append(reinterpret_cast<const char*>(page.header), page.header_len);
    file.append(reinterpret_cast<const char*>(page.body), page.body_len);
}

std::string encodeOgg(const Recording& recording) {
    Encoder encoder;
    std::string file;
    ogg_page page;
    ogg_packet headers[3];
    vorbis_analysis_headerout(&encoder.state, &encoder.comment, &headers[0], &headers[1], &headers[2]);
    for (ogg_packet& header : headers) ogg_stream_packetin(&encoder.stream, &header);
    // The sound begins on a page of its own.
    while (ogg_stream_flush(&encoder.stream, &page)) append(file, page);

    // The left channel's length counts for both, so the right one must have at least as many
    // samples.
    std::size_t size = recording.left.size();
    // The condition includes size itself for one more round with a count of 0. With 5000 samples
    // the counts are 4096, 904 and 0; then at becomes 5001 and the loop ends.
    for (std::size_t at = 0; at <= size;) {
        // Nothing more to come ends the stream.
        std::size_t count = std::min<std::size_t>(4096, size - at);
        float** buffer = vorbis_analysis_buffer(&encoder.state, int(count));
        std::copy_n(recording.left.data() + at, count, buffer[0]);
        std::copy_n(recording.right.data() + at, count, buffer[1]);
        vorbis_analysis_wrote(&encoder.state, int(count));
        at += std::max<std::size_t>(count, 1);
        // A portion doesn't match a block: it may complete none or several, so all that are ready
        // are taken out before more samples go in.
        while (vorbis_analysis_blockout(&encoder.state, &encoder.block) == 1) {
            vorbis_analysis(&encoder.block, nullptr);
            vorbis_bitrate_addblock(&encoder.block);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&encoder.state, &packet)) {
                ogg_stream_packetin(&encoder.stream, &packet);
                while (ogg_stream_pageout(&encoder.stream, &page)) append(file, page);
            }
        }
    }
    while (ogg_stream_flush(&encoder.stream, &page)) append(file, page);
    return file;
}
