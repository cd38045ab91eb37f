/*
 * Encodes samples to Ogg Vorbis in memory. The input goes to libvorbis in small steps; finished
 * blocks become packets, the packets are collected into Ogg pages, and the pages are appended to
 * one string. The three header packets must come first, and an empty write must end the sound
 * before the last pages are flushed.
 */
#include "platform/audio/sound_writer.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <stdexcept>

namespace {
// The parts of the encoder. They are freed in the opposite order.
struct Encoder {
  vorbis_info info;
  vorbis_comment comment;
  vorbis_dsp_state state;
  vorbis_block block;
  ogg_stream_state stream;
  std::string file;

  Encoder(int channels, int rate) {
    constexpr float quality = 0.2f;  // from 0 to 1
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, channels, rate, quality) != 0) {
      // The destructor doesn't run when the constructor throws, so this part is freed here.
      vorbis_info_clear(&info);
      throw std::runtime_error(
          "no sound has " + std::to_string(channels) + " channels at " + std::to_string(rate) + " Hz");
    }
    vorbis_comment_init(&comment);
    vorbis_analysis_init(&state, &info);
    vorbis_block_init(&state, &block);
    ogg_stream_init(&stream, 1);
  }
  ~Encoder() {
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
  }

  void Write(const ogg_page& page) {
    file.append(reinterpret_cast<char*>(page.header), size_t(page.header_len));
    file.append(reinterpret_cast<char*>(page.body), size_t(page.body_len));
  }
  // A flush also gives out pages that aren't full, unlike the pageout in WriteReady, which waits
  // for enough data.
  void WriteRest() {
    ogg_page page;
    while (ogg_stream_flush(&stream, &page)) Write(page);
  }
  void WriteHeads() {
    ogg_packet heads[3];
    vorbis_analysis_headerout(&state, &comment, &heads[0], &heads[1], &heads[2]);
    for (ogg_packet& head : heads) ogg_stream_packetin(&stream, &head);
    WriteRest();  // the sound must begin on a page of its own
  }
  void WriteReady() {
    ogg_packet packet;
    ogg_page page;
    while (vorbis_analysis_blockout(&state, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      while (vorbis_bitrate_flushpacket(&state, &packet)) ogg_stream_packetin(&stream, &packet);
    }
    while (ogg_stream_pageout(&stream, &page)) Write(page);
  }
};
}  // namespace

std::string WriteSound(std::span<const int16_t> samples, int channels, int rate) {
  Encoder encoder(channels, rate);
  encoder.WriteHeads();
  constexpr size_t step = 1024;  // frames at a time
  const size_t width = size_t(channels);
  // Stereo with 5000 samples has 2500 frames, taken as 1024, 1024 and 452. Samples that don't fill
  // a last frame are left out.
  for (size_t at = 0, frames = samples.size() / width; at < frames; at += step) {
    const size_t count = std::min(step, frames - at);
    // The encoder wants one array of floats per channel, from -1 to just below 1: -32768 becomes
    // -1 and 16384 becomes 0.5.
    float** to = vorbis_analysis_buffer(&encoder.state, int(count));
    for (size_t i = 0; i < count; ++i)
      for (size_t channel = 0; channel < width; ++channel)
        to[channel][i] = float(samples[(at + i) * width + channel]) / 32768;
    vorbis_analysis_wrote(&encoder.state, int(count));
    encoder.WriteReady();
  }
  vorbis_analysis_wrote(&encoder.state, 0);  // marks the end
  encoder.WriteReady();
  encoder.WriteRest();
  return encoder.file;
}
