/*
 * Plays a clip or a stream on one OpenAL source. A clip with a buffer is attached whole, while
 * other sound goes through a queue of pieces of a quarter second. Start queues the first piece,
 * and Feed has to be called again and again to take back played buffers and fill them with new
 * pieces. With readsAhead, a worker prepares the next piece, and the piece's lock keeps it from
 * being read twice.
 */
#include "platform/audio/voice.h"

#include <AL/al.h>

#include <algorithm>
#include <numeric>

#include "base/log.h"
#include "platform/device/threads.h"

static unsigned MakeSource() {
  OpenSound();
  unsigned source = 0;
  // Clears an older error, so that the check below concerns only this source.
  alGetError();
  alGenSources(1, &source);
  if (alGetError() == AL_NO_ERROR) return source;
  static bool isTold = false;  // logged once, because a fight would fill the log
  if (!std::exchange(isTold, true)) LogInfo("too many sounds at once: some are left out");
  return 0;
}

Voice::Voice(Ref<AudioClip> clip)
    : source(MakeSource()),
      clip_(clip),
      stream_(clip->Buffer() ? nullptr : clip->Stream()),
      length_(clip->Frames()),
      rate_(clip->Rate()) {}
Voice::Voice(Ref<SoundStream> stream)
    : source(MakeSource()),
      stream_(std::move(stream)),
      length_(0),
      rate_(stream_->rate) {}

Voice::~Voice() {
  if (!source) return;
  // The source goes first, because OpenAL refuses to delete buffers that are still attached to
  // one.
  alDeleteSources(1, &source);
  if (stream_) alDeleteBuffers(int(buffers_.size()), buffers_.data());
}

// ---- streams

class Voice::Piece : public Object {
 public:
  Piece(Ref<SoundStream> stream, bool loops) : stream_(std::move(stream)), loops_(loops) {}

  void Read() {  // reads once, on the first thread that needs it
    std::scoped_lock hold(lock_);
    if (isRead_) return;
    const size_t channels = size_t(stream_->channels), wanted = size_t(stream_->rate / 4);
    samples.resize(wanted * channels);
    // A looping piece runs across the seam: with 5000 of 11025 frames left, it rewinds and reads
    // the other 6025. A stream that gives nothing even after rewinding ends the loop.
    for (bool rewound = false;; rewound = true) {
      const size_t count = stream_->Read(samples.data() + frames * channels, wanted - frames);
      frames += count;
      if (frames == wanted || !loops_ || (rewound && count == 0)) break;
      stream_->Rewind();
    }
    // Set last, so that IsRead, which takes no lock, is true only when the samples are complete.
    isRead_ = true;
  }
  bool IsRead() const { return isRead_; }

  std::vector<int16_t> samples;  // filled once it is read
  size_t frames = 0;

 private:
  Ref<SoundStream> stream_;
  const bool loops_;
  std::mutex lock_;
  std::atomic<bool> isRead_ = false;
};

void Voice::ReadAhead(bool loops) {
  next_ = New<Piece>(stream_, loops);
  // The worker's own reference keeps the piece alive if the voice is destroyed meanwhile.
  if (stream_->readsAhead) WorkerPool::Shared().Run([piece = next_] { piece->Read(); });
}

void Voice::Queue(unsigned buffer, bool loops) {
  if (!next_) next_ = New<Piece>(stream_, loops);
  next_->Read();
  atEnd_ = next_->frames == 0;
  if (atEnd_) {
    next_ = nullptr;
    return;
  }
  alBufferData(buffer, stream_->channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, next_->samples.data(),
      int(next_->frames * size_t(stream_->channels) * 2), stream_->rate);
  alSourceQueueBuffers(source, 1, &buffer);
  waiting_.push_back(int64_t(next_->frames));
  ReadAhead(loops);
}

double Voice::SecondsLeft() const {
  int offset = 0;
  alGetSourcei(source, AL_SAMPLE_OFFSET, &offset);
  return double(std::accumulate(waiting_.begin(), waiting_.end(), int64_t(-offset))) / rate_;
}

// ---- playing

void Voice::Start(bool loops) {
  if (!source) return;
  if (stream_) {
    alGenBuffers(int(buffers_.size()), buffers_.data());
    free_.assign(buffers_.begin() + 1, buffers_.end());
    Queue(buffers_[0], loops);
  } else {
    alSourcei(source, AL_BUFFER, int(clip_->Buffer()));
    alSourcei(source, AL_LOOPING, loops);
  }
  alSourcePlay(source);
}

bool Voice::Feed(bool loops) {
  constexpr double leastSeconds = 0.15;  // with less queued, there is no time to wait for a worker
  if (!source) return false;
  int state = 0, done = 0;
  if (!stream_) {
    alSourcei(source, AL_LOOPING, loops);
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    return state == AL_PLAYING;
  }
  alGetSourcei(source, AL_BUFFERS_PROCESSED, &done);
  for (; done > 0; --done) {
    alSourceUnqueueBuffers(source, 1, &free_.emplace_back());
    heard_ += waiting_.front();
    waiting_.pop_front();
  }
  // An unfinished piece is left to the worker until little sound remains: 33075 queued frames at
  // offset 30000 leave 3075, or 0.07 seconds at 44100 Hz, so the piece is then read here.
  auto isNeeded = [&] { return !stream_->readsAhead || !next_ || next_->IsRead() || SecondsLeft() < leastSeconds; };
  while (!free_.empty() && (!atEnd_ || loops) && isNeeded()) {
    Queue(free_.back(), loops);
    if (atEnd_) break;  // the stream has no sound
    free_.pop_back();
  }
  alGetSourcei(source, AL_SOURCE_STATE, &state);
  if (state != AL_PLAYING && !waiting_.empty()) alSourcePlay(source);  // the queue ran empty in a long frame
  return !waiting_.empty();
}

double Voice::Time() const {
  if (!source) return 0;
  int offset = 0;
  alGetSourcei(source, AL_SAMPLE_OFFSET, &offset);  // counted from the first queued buffer
  int64_t frames = heard_ + offset;
  // The count goes on when a streamed clip loops: 66150 frames of a clip with 44100 give 22050, or
  // 0.5 seconds at 44100 Hz.
  return double(length_ ? frames % length_ : frames) / rate_;
}
