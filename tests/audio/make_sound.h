#pragma once
#include <vorbis/vorbisenc.h>

#include <cmath>
#include <string>

// An Ogg Vorbis file with a steady tone.
inline std::string MakeSound(double seconds, int channels = 1, int rate = 44100) {
  std::string file;
  vorbis_info info;
  vorbis_comment comment;
  vorbis_dsp_state state;
  vorbis_block block;
  ogg_stream_state stream;
  vorbis_info_init(&info);
  vorbis_encode_init_vbr(&info, channels, rate, 0.4f);
  vorbis_comment_init(&comment);
  vorbis_analysis_init(&state, &info);
  vorbis_block_init(&state, &block);
  ogg_stream_init(&stream, 1);

  ogg_packet heads[3], packet;
  ogg_page page;
  auto write = [&] {
    file.append(reinterpret_cast<char*>(page.header), size_t(page.header_len));
    file.append(reinterpret_cast<char*>(page.body), size_t(page.body_len));
  };
  vorbis_analysis_headerout(&state, &comment, &heads[0], &heads[1], &heads[2]);
  for (ogg_packet& head : heads) ogg_stream_packetin(&stream, &head);
  while (ogg_stream_flush(&stream, &page)) write();

  int frames = int(seconds * rate);
  for (int at = 0; at <= frames; at += 1024) {
    int count = std::min(1024, frames - at);
    float** samples = vorbis_analysis_buffer(&state, 1024);
    for (int c = 0; c < channels; ++c)
      for (int i = 0; i < count; ++i) samples[c][i] = 0.5f * std::sin(float(at + i) * 440 * 6.2831853f / float(rate));
    if (count > 0) vorbis_analysis_wrote(&state, count);
    if (count < 1024) vorbis_analysis_wrote(&state, 0);  // the end
    while (vorbis_analysis_blockout(&state, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      while (vorbis_bitrate_flushpacket(&state, &packet)) {
        ogg_stream_packetin(&stream, &packet);
        while (ogg_stream_pageout(&stream, &page)) write();
      }
    }
  }
  while (ogg_stream_flush(&stream, &page)) write();
  ogg_stream_clear(&stream);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&state);
  vorbis_comment_clear(&comment);
  vorbis_info_clear(&info);
  return file;
}
