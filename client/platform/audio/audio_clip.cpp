/*
 * Decodes Ogg Vorbis sounds from memory. Load checks the format and then takes one of two paths: a
 * short clip is decoded to samples, which Buffer passes to the sound library on first request,
 * while a long clip keeps its compressed file, which each reader from Stream decodes anew.
 */
#include "platform/audio/audio_clip.h"

#include <AL/al.h>
#include <vorbis/vorbisfile.h>

#include <cstring>
#include <stdexcept>

#include "platform/audio/voice.h"

REGISTER(AudioClip);

namespace {
constexpr double longestDecoded = 6;  // seconds

// Reads an Ogg Vorbis file from memory.
class VorbisStream : public SoundStream {
 public:
  // The bytes are not copied, so `owner` has to keep them in place while the stream reads. Load
  // passes none, because it reads only while it has `data` at hand.
  VorbisStream(Ref<Object> owner, std::string_view file) : owner_(std::move(owner)), file_(file) {
    // The null callback is the one for closing: there is no file to close.
    if (ov_open_callbacks(this, &vorbis_, nullptr, 0, {&ReadFile, &Seek, nullptr, &Tell}) != 0)
      throw std::runtime_error("no Ogg Vorbis sound");
    const vorbis_info* info = ov_info(&vorbis_, -1);
    channels = info->channels;
    readsAhead = true;
    rate = int(info->rate);
  }
  ~VorbisStream() override { ov_clear(&vorbis_); }

  int64_t Frames() { return ov_pcm_total(&vorbis_, -1); }
  void Rewind() override { ov_pcm_seek(&vorbis_, 0); }

  size_t Read(int16_t* samples, size_t frames) override {
    char* to = reinterpret_cast<char*>(samples);
    size_t frameSize = size_t(channels) * 2, left = frames * frameSize;
    // ov_read often delivers less than it is asked for, so it is called until the buffer is full
    // or the sound ends.
    while (left > 0) {
      int part;
      long count = ov_read(&vorbis_, to, int(std::min(left, size_t(1) << 20)), 0, 2, 1, &part);
      if (count == OV_HOLE) continue;  // skips a damaged piece
      // The format may change midway in a chained file. Reading stops there, and the piece just
      // decoded isn't counted, since its samples would be spread over the wrong channels.
      if (count <= 0 || ov_info(&vorbis_, -1)->channels != channels) break;
      to += count;
      left -= size_t(count);
    }
    // For 4 stereo frames, 16 bytes are wanted; if 8 are left over, 2 frames were read.
    return frames - left / frameSize;
  }

 private:
  static VorbisStream& Self(void* self) { return *static_cast<VorbisStream*>(self); }
  static size_t ReadFile(void* to, size_t size, size_t count, void* self) {
    std::string_view rest = Self(self).file_.substr(Self(self).place_);
    size_t bytes = std::min(size * count, rest.size());
    std::memcpy(to, rest.data(), bytes);
    Self(self).place_ += bytes;
    return size ? bytes / size : 0;
  }
  static int Seek(void* self, ogg_int64_t offset, int from) {
    size_t size = Self(self).file_.size();
    int64_t place = offset + int64_t(from == SEEK_CUR ? Self(self).place_ : from == SEEK_END ? size : 0);
    // Keeps place_ between 0 and the size, which ReadFile relies on: substr throws if it starts
    // beyond the end.
    if (place < 0 || place > int64_t(size)) return -1;
    Self(self).place_ = size_t(place);
    return 0;
  }
  static long Tell(void* self) { return long(Self(self).place_); }

  Ref<Object> owner_;  // keeps the file's bytes alive
  std::string_view file_;
  size_t place_ = 0;
  OggVorbis_File vorbis_;
};
}  // namespace

AudioClip::~AudioClip() {
  if (buffer_) alDeleteBuffers(1, &buffer_);
}

void AudioClip::Load(std::string data) {
  VorbisStream stream(nullptr, data);
  // ov_pcm_total reports errors as negative numbers, so the last test refuses these along with
  // empty sounds.
  if (stream.channels > 2 || stream.rate < 8000 || stream.rate > 192000 || stream.Frames() <= 0)
    throw std::runtime_error("a sound needs one or two channels at 8,000 to 192,000 Hz");
  channels_ = stream.channels;
  rate_ = stream.rate;
  frames_ = stream.Frames();
  // Length needs rate_ and frames_, which are therefore set before. At 44,100 Hz, 264,600 frames
  // are exactly 6 seconds and still get decoded here.
  if (Length() > longestDecoded) {
    file_ = std::move(data);
    return;
  }
  samples_.resize(size_t(frames_ * channels_));
  // Decoding may yield fewer frames than the file announces, so the count and the samples shrink
  // to what really came out.
  frames_ = int64_t(stream.Read(samples_.data(), size_t(frames_)));
  if (frames_ == 0) throw std::runtime_error("a sound without anything to hear");
  samples_.resize(size_t(frames_ * channels_));
}

unsigned AudioClip::Buffer() {
  // A long clip has no samples and returns 0 here, which tells the caller to use Stream.
  if (buffer_ || samples_.empty()) return buffer_;
  OpenSound();
  alGenBuffers(1, &buffer_);
  alBufferData(buffer_, channels_ == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples_.data(),
      int(samples_.size() * 2), rate_);
  // The library has its own copy by now. The swap gives the memory back, which clear() would not
  // do.
  std::vector<int16_t>().swap(samples_);
  return buffer_;
}

Ref<SoundStream> AudioClip::Stream() { return New<VorbisStream>(Ref<Object>(this), file_); }
