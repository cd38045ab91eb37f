/*
 * Decodes a film from a clip in memory through FFmpeg. Both tracks read the same file: ReadPacket
 * queues what belongs to the other track, and Decode feeds a track's packets to its decoder. The
 * constructor opens the file and decodes the first picture, Show moves on to the picture due at a
 * given time, and SoundTrack converts samples as they are asked for. They share Parts without a
 * lock, so Show and the sound's Read must not run at the same time.
 */
#include "platform/video/film.h"

#include <algorithm>
#include <deque>
#include <stdexcept>
#include <utility>
#include <vector>

#include "platform/video/held.h"

namespace {
struct Track {
  AVStream* stream = nullptr;  // none if the film has no such track
  Codec decoder;
  std::deque<Packet> packets;  // read while looking for packets of the other track

  void Open(AVFormatContext* file, AVMediaType type) {
    const AVCodec* codec = nullptr;
    int index = av_find_best_stream(file, type, -1, -1, &codec, 0);
    if (index < 0) return;
    decoder.reset(avcodec_alloc_context3(codec));
    avcodec_parameters_to_context(decoder.get(), file->streams[index]->codecpar);
    decoder->thread_count = 0;  // one thread per core
    decoder->pkt_timebase = file->streams[index]->time_base;
    // Set only once the decoder is open, so `stream` also tells whether the track can be used.
    if (avcodec_open2(decoder.get(), codec, nullptr) == 0) stream = file->streams[index];
  }
};
}  // namespace

struct Film::Parts {
  Ref<VideoClip> clip;
  int64_t place = 0;  // position in the clip's file
  Held<AVIOContext, &avio_context_free> reader;
  Held<AVFormatContext, &avformat_close_input> file;
  Track pictures, sound;
  Frame next{av_frame_alloc()}, due{av_frame_alloc()};
  bool atEnd = false;
  double endTime = 0;  // when the last picture ends
  Scaler scaler;

  ~Parts() {
    // The file goes first because it still refers to the reader. Freeing the reader doesn't free
    // its buffer, and FFmpeg may have replaced the one it was given, so the current one is taken
    // from the reader.
    file.reset();
    if (reader) av_freep(&reader->buffer);
  }

  static int Read(void* self, uint8_t* to, int size) {
    Parts& film = *static_cast<Parts*>(self);
    int64_t count = std::min(int64_t(size), int64_t(film.clip->file.size()) - film.place);
    if (count <= 0) return AVERROR_EOF;
    std::copy_n(film.clip->file.data() + film.place, count, to);
    film.place += count;
    return int(count);
  }
  static int64_t Seek(void* self, int64_t offset, int from) {
    Parts& film = *static_cast<Parts*>(self);
    int64_t size = int64_t(film.clip->file.size());
    // This only asks for the size and must not move the place.
    if (from & AVSEEK_SIZE) return size;
    int64_t place = offset + (from == SEEK_CUR ? film.place : from == SEEK_END ? size : 0);
    return place < 0 || place > size ? -1 : film.place = place;
  }

  Packet ReadPacket(Track& track) {  // none at the end
    while (track.packets.empty()) {
      Packet packet(av_packet_alloc());
      if (av_read_frame(file.get(), packet.get()) < 0) return nullptr;
      // Packets of streams that belong to neither track are dropped, and freed with `packet`.
      for (Track* owner : {&pictures, &sound})
        if (owner->stream && owner->stream->index == packet->stream_index) {
          owner->packets.push_back(std::move(packet));
          break;
        }
    }
    Packet packet = std::move(track.packets.front());
    track.packets.pop_front();
    return packet;
  }

  bool Decode(Track& track, AVFrame* frame) {  // false at the end
    for (;;) {
      int result = avcodec_receive_frame(track.decoder.get(), frame);
      if (result == 0) return true;
      if (result != AVERROR(EAGAIN)) return false;
      // When no packets are left this sends null, which makes the decoder hand out the frames that
      // it still holds before it reports the end.
      avcodec_send_packet(track.decoder.get(), ReadPacket(track).get());  // skips damaged packets
    }
  }

  double TimeOf(const AVFrame* frame) const {
    // Times count from the start of the stream: with a time base of 1/90000 and a start of 9000,
    // the timestamp 99000 is at 1 second.
    int64_t start = pictures.stream->start_time == AV_NOPTS_VALUE ? 0 : pictures.stream->start_time;
    return double(frame->best_effort_timestamp - start) * av_q2d(pictures.stream->time_base);
  }

  void GoOn() {  // decodes the next picture
    atEnd = !Decode(pictures, next.get());
    // A damaged time may be hours ahead. Treat that as the end of the film.
    if (!atEnd && file->duration > 0) atEnd = TimeOf(next.get()) > double(file->duration) / AV_TIME_BASE + 1;
    // Returning here leaves `endTime` at the end of the last good picture.
    if (atEnd) return;
    // Without a usable rate, a picture lasts 0.04 seconds, as at 25 pictures per second.
    double rate = av_q2d(pictures.stream->avg_frame_rate);
    endTime = TimeOf(next.get()) + (rate > 1 ? 1 / rate : 0.04);
  }

  void Paint(Texture& texture) {
    int width = due->width, height = due->height;
    if (texture.width != width || texture.height != height) {
      texture.width = width;
      texture.height = height;
      texture.pixels.assign(size_t(width) * size_t(height) * 4, 255);
    }
    // The call reuses or frees the old context, so `scaler` must give it up first and take the
    // result.
    scaler.reset(sws_getCachedContext(scaler.release(), width, height, AVPixelFormat(due->format), width, height,
        AV_PIX_FMT_RGBA, SWS_POINT, nullptr, nullptr, nullptr));
    if (!scaler) return;
    int row = width * 4;
    // Writing begins at the last row in memory and goes back by a negative stride, which flips the
    // picture.
    uint8_t* top[] = {texture.pixels.data() + size_t(row) * size_t(height - 1)};  // textures start with the lowest row
    int stride[] = {-row};
    sws_scale(scaler.get(), due->data, due->linesize, 0, height, top, stride);
    texture.Changed();
  }
};

Film::Film(Ref<VideoClip> clip) : parts_(std::make_unique<Parts>()) {
  av_log_set_level(AV_LOG_QUIET);  // the code that plays the film reports errors
  constexpr int piece = 32768;
  parts_->clip = std::move(clip);
  parts_->reader.reset(avio_alloc_context(
      static_cast<uint8_t*>(av_malloc(piece)), piece, 0, parts_.get(), &Parts::Read, nullptr, &Parts::Seek));
  AVFormatContext* file = avformat_alloc_context();
  file->pb = parts_->reader.get();
  // A failed open frees `file` itself, so `parts_` may own it only afterwards.
  if (avformat_open_input(&file, nullptr, nullptr, nullptr) < 0) throw std::runtime_error("no readable film");
  parts_->file.reset(file);
  if (avformat_find_stream_info(file, nullptr) >= 0) parts_->pictures.Open(file, AVMEDIA_TYPE_VIDEO);
  if (!parts_->pictures.stream) throw std::runtime_error("a film without pictures, or in an unknown form");
  parts_->sound.Open(file, AVMEDIA_TYPE_AUDIO);
  parts_->GoOn();
  if (parts_->atEnd) throw std::runtime_error("a film without a single good picture");
}
Film::~Film() = default;

bool Film::Show(double seconds, Texture& texture) {
  Parts& film = *parts_;
  bool other = false;
  // At 25 pictures per second, a call at 0.10 after one at 0 decodes the pictures for 0.04 and
  // 0.08 but paints only the second. Time can't go back: an earlier time leaves the texture as it
  // is.
  while (!film.atEnd && film.TimeOf(film.next.get()) <= seconds) {  // skips pictures that are late
    std::swap(film.due, film.next);
    film.GoOn();
    other = true;
  }
  if (other) film.Paint(texture);
  return !film.atEnd || seconds < film.endTime;
}

// ---- the sound

struct Film::SoundTrack : SoundStream {
  Ref<Film> film;
  Frame frame{av_frame_alloc()};
  Resampler resampler;
  std::vector<int16_t> samples;  // decoded, but not yet played

  explicit SoundTrack(Film* of) : film(of) {
    AVCodecContext& decoder = *film->parts_->sound.decoder;
    // Mono stays mono, and more than two channels are mixed down to two. The rate doesn't change,
    // so a frame needs no more room after conversion than its own number of samples.
    channels = std::min(decoder.ch_layout.nb_channels, 2);
    rate = decoder.sample_rate;
    AVChannelLayout heard;
    av_channel_layout_default(&heard, channels);
    SwrContext* made = nullptr;
    swr_alloc_set_opts2(
        &made, &heard, AV_SAMPLE_FMT_S16, rate, &decoder.ch_layout, decoder.sample_fmt, rate, 0, nullptr);
    resampler.reset(made);
    if (swr_init(made) < 0) throw std::runtime_error("a film with sound in an unknown form");
  }

  size_t Read(int16_t* to, size_t frames) override {
    size_t wanted = frames * size_t(channels);
    // If 1024 stereo frames are wanted and the decoder gives 1000 at a time, two rounds make 4000
    // samples; 2048 are handed out and 1952 wait for the next call. Fewer than wanted come only at
    // the end.
    while (samples.size() < wanted && film->parts_->Decode(film->parts_->sound, frame.get())) {
      size_t before = samples.size();
      samples.resize(before + size_t(frame->nb_samples) * size_t(channels));
      auto* place = reinterpret_cast<uint8_t*>(samples.data() + before);
      auto* from = const_cast<const uint8_t**>(frame->extended_data);
      int count = swr_convert(resampler.get(), &place, frame->nb_samples, from, frame->nb_samples);
      samples.resize(before + size_t(std::max(count, 0)) * size_t(channels));
    }
    size_t count = std::min(wanted, samples.size());
    std::copy_n(samples.begin(), count, to);
    samples.erase(samples.begin(), samples.begin() + ptrdiff_t(count));
    return count / size_t(channels);
  }
  void Rewind() override {}  // a film can only be read once
};

// Each SoundTrack draws on the film's one sound decoder, so two of them would divide the sound
// between them.
Ref<SoundStream> Film::Sound() { return parts_->sound.stream ? New<SoundTrack>(this) : nullptr; }
