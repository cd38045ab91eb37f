/*
 * Encodes RGBA pictures as VP9 and 16-bit sound as Vorbis, and joins them into a WebM file in
 * memory. The constructor opens the encoders and writes the header, `Add` encodes one picture and
 * then sound up to the end of that picture, and `Finish` drains the encoders and hands out the
 * bytes. Both tracks go through `Encode`, which moves packets from an encoder to the container.
 * `Finish` comes last and only once, because it takes the output buffer away.
 */
#include "platform/video/film_writer.h"

#include <stdexcept>
#include <vector>

#include "platform/video/held.h"

namespace {
void Check(bool good, const char* what) {
  if (!good) throw std::runtime_error(std::string("no film can be made: ") + what);
}

struct WrittenTrack {
  Codec encoder;
  AVStream* stream = nullptr;
  Frame frame{av_frame_alloc()};

  void Open(AVFormatContext* film, const char* name, AVRational timeBase) {
    encoder->time_base = timeBase;
    // Puts the codec's setup data into the stream parameters instead of the packets, as WebM needs
    // it in its header. Must be set before the encoder is opened.
    encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    AVDictionary* options = nullptr;  // for pictures; the sound encoder ignores them
    av_dict_set(&options, "crf", "34", 0);
    av_dict_set(&options, "row-mt", "1", 0);
    av_dict_set(&options, "cpu-used", "4", 0);
    int result = avcodec_open2(encoder.get(), nullptr, &options);
    av_dict_free(&options);
    Check(result == 0, name);
    stream = avformat_new_stream(film, nullptr);
    avcodec_parameters_from_context(stream->codecpar, encoder.get());
  }
};

Codec MakeEncoder(const char* name) {
  const AVCodec* codec = avcodec_find_encoder_by_name(name);
  Check(codec, name);
  return Codec(avcodec_alloc_context3(codec));
}
}  // namespace

struct FilmWriter::Parts {
  AVFormatContext* film = nullptr;
  WrittenTrack pictures, sound;
  Ref<SoundStream> soundSource;
  Scaler scaler;
  Resampler resampler;
  std::vector<int16_t> samples;

  // Without `Finish`, the buffer is still attached and is closed here, as avformat_free_context
  // leaves it alone. After `Finish`, `pb` is null and nothing is freed twice.
  ~Parts() {
    uint8_t* bytes = nullptr;
    if (film && film->pb) avio_close_dyn_buf(film->pb, &bytes);
    av_free(bytes);
    avformat_free_context(film);
  }

  // An encoder may hold frames back and later give several packets for one frame, so each call
  // takes all that are ready.
  void Encode(WrittenTrack& track, AVFrame* frame) {  // none: flushes the encoder
    Check(avcodec_send_frame(track.encoder.get(), frame) == 0, "the encoder takes nothing more");
    Packet packet(av_packet_alloc());
    while (avcodec_receive_packet(track.encoder.get(), packet.get()) == 0) {
      packet->stream_index = track.stream->index;
      // At 25 pictures a second, picture 5 has the time 5 in the encoder, but 200 in a stream that
      // counts milliseconds.
      av_packet_rescale_ts(packet.get(), track.encoder->time_base, track.stream->time_base);
      Check(av_interleaved_write_frame(film, packet.get()) == 0, "a piece is not written");
    }
  }

  // `pts` counts samples. With pieces of 1024 samples at 48000 Hz and a limit of 0.04 s, the
  // pieces that start at 0 and 0.021 s are encoded, and the one at 0.043 s waits for the next
  // picture.
  void AddSoundUntil(double seconds) {
    AVFrame* frame = sound.frame.get();
    while (sound.encoder && double(frame->pts) / sound.encoder->sample_rate < seconds) {
      samples.assign(size_t(frame->nb_samples * soundSource->channels), 0);  // silence after the end of the sound
      soundSource->Read(samples.data(), size_t(frame->nb_samples));
      auto* from = reinterpret_cast<const uint8_t*>(samples.data());
      // The encoder may still refer to the last piece. If so, this gets a new buffer instead of
      // writing over it.
      av_frame_make_writable(frame);
      swr_convert(resampler.get(), frame->data, frame->nb_samples, &from, frame->nb_samples);
      Encode(sound, frame);
      frame->pts += frame->nb_samples;
    }
  }
};

FilmWriter::FilmWriter(int width, int height, int picturesASecond, Ref<SoundStream> sound)
    : parts_(std::make_unique<Parts>()) {
  Parts& all = *parts_;
  av_log_set_level(AV_LOG_QUIET);
  Check(avformat_alloc_output_context2(&all.film, nullptr, "webm", nullptr) >= 0, "webm");

  all.pictures.encoder = MakeEncoder("libvpx-vp9");
  AVCodecContext& encoder = *all.pictures.encoder;
  encoder.width = width;
  encoder.height = height;
  encoder.pix_fmt = AV_PIX_FMT_YUV420P;
  encoder.framerate = {picturesASecond, 1};
  encoder.thread_count = 0;
  all.pictures.Open(all.film, "pictures", {1, picturesASecond});
  all.pictures.stream->avg_frame_rate = encoder.framerate;
  AVFrame& frame = *all.pictures.frame;
  frame.width = width;
  frame.height = height;
  frame.format = encoder.pix_fmt;
  frame.pts = 0;
  av_frame_get_buffer(&frame, 0);

  if (sound) {
    all.soundSource = sound;
    all.sound.encoder = MakeEncoder("libvorbis");
    AVCodecContext& voice = *all.sound.encoder;
    voice.sample_rate = sound->rate;
    voice.sample_fmt = AV_SAMPLE_FMT_FLTP;
    voice.bit_rate = 96000;
    av_channel_layout_default(&voice.ch_layout, sound->channels);
    all.sound.Open(all.film, "sound", {1, sound->rate});
    AVFrame& piece = *all.sound.frame;
    piece.nb_samples = voice.frame_size ? voice.frame_size : 1024;
    piece.format = voice.sample_fmt;
    piece.pts = 0;
    piece.sample_rate = sound->rate;
    av_channel_layout_copy(&piece.ch_layout, &voice.ch_layout);
    av_frame_get_buffer(&piece, 0);
    SwrContext* made = nullptr;
    swr_alloc_set_opts2(&made, &voice.ch_layout, voice.sample_fmt, sound->rate, &voice.ch_layout, AV_SAMPLE_FMT_S16,
        sound->rate, 0, nullptr);
    all.resampler.reset(made);
    Check(swr_init(made) >= 0, "sound");
  }
  // The header lists the streams, so both tracks must be open by now.
  Check(avio_open_dyn_buf(&all.film->pb) == 0 && avformat_write_header(all.film, nullptr) >= 0, "header");
}
FilmWriter::~FilmWriter() = default;

void FilmWriter::Add(const Texture& picture) {
  Parts& all = *parts_;
  AVFrame* frame = all.pictures.frame.get();
  Check(picture.width == frame->width && picture.height == frame->height, "a picture of another size");
  int width = frame->width, height = frame->height, row = width * 4;
  // The call takes over the old scaler and either returns it, if it still fits, or frees it, hence
  // the release.
  all.scaler.reset(sws_getCachedContext(all.scaler.release(), width, height, AV_PIX_FMT_RGBA, width, height,
      AV_PIX_FMT_YUV420P, SWS_BILINEAR, nullptr, nullptr, nullptr));
  // Textures start with the lowest row.
  const uint8_t* top[] = {picture.pixels.data() + size_t(row) * size_t(height - 1)};
  // A negative step reads the rows backwards: 3 rows of 8 bytes are read from the offsets 16, 8
  // and 0.
  int stride[] = {-row};
  av_frame_make_writable(frame);
  sws_scale(all.scaler.get(), top, stride, 0, height, frame->data, frame->linesize);
  all.Encode(all.pictures, frame);
  ++frame->pts;
  all.AddSoundUntil(double(frame->pts) / all.pictures.encoder->framerate.num);
}

std::string FilmWriter::Finish() {
  Parts& all = *parts_;
  all.Encode(all.pictures, nullptr);
  if (all.sound.encoder) all.Encode(all.sound, nullptr);
  Check(av_write_trailer(all.film) == 0, "end");
  uint8_t* bytes = nullptr;
  // Detaching `pb` keeps the destructor from closing it again.
  int size = avio_close_dyn_buf(std::exchange(all.film->pb, nullptr), &bytes);
  std::unique_ptr<uint8_t, decltype(&av_free)> hold(bytes, &av_free);
  return {reinterpret_cast<char*>(bytes), size_t(size)};
}
