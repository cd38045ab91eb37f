#include "platform/audio/voice.h"

#include <AL/al.h>

#include <algorithm>

#include "base/log.h"

static unsigned MakeSource() {
  OpenSound();
  unsigned source = 0;
  alGetError();
  alGenSources(1, &source);
  if (alGetError() == AL_NO_ERROR) return source;
  LogInfo("too many sounds at once: one is left out");
  return 0;
}

Voice::Voice(Ref<AudioClip> clip)
    : source(MakeSource()), clip_(clip), stream_(clip->Buffer() ? nullptr : clip->Stream()),
      length_(clip->Frames()), rate_(clip->Rate()) {}
Voice::Voice(Ref<SoundStream> stream)
    : source(MakeSource()), stream_(std::move(stream)), length_(0), rate_(stream_->rate) {}

Voice::~Voice() {
  if (!source) return;
  alDeleteSources(1, &source);
  if (stream_) alDeleteBuffers(int(buffers_.size()), buffers_.data());
}

void Voice::Start(bool loops) {
  if (!source) return;
  if (stream_) {
    alGenBuffers(int(buffers_.size()), buffers_.data());
    for (unsigned buffer : buffers_) Fill(buffer, loops);
  } else {
    alSourcei(source, AL_BUFFER, int(clip_->Buffer()));
    alSourcei(source, AL_LOOPING, loops);
  }
  alSourcePlay(source);
}

bool Voice::Feed(bool loops) {
  if (!source) return false;
  int state = 0, done = 0;
  if (!stream_) {
    alSourcei(source, AL_LOOPING, loops);
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    return state == AL_PLAYING;
  }
  alGetSourcei(source, AL_BUFFERS_PROCESSED, &done);
  for (; done > 0; --done) {
    unsigned buffer;
    alSourceUnqueueBuffers(source, 1, &buffer);
    heard_ += waiting_.front();
    waiting_.pop_front();
    Fill(buffer, loops);
  }
  alGetSourcei(source, AL_SOURCE_STATE, &state);
  if (state != AL_PLAYING && !waiting_.empty()) alSourcePlay(source);  // it had run dry in a long frame
  return !waiting_.empty();
}

void Voice::Fill(unsigned buffer, bool loops) {
  size_t channels = size_t(stream_->channels), wanted = size_t(stream_->rate / 2), frames = 0;
  samples_.resize(wanted * channels);
  for (bool rewound = false;; rewound = true) {
    size_t count = stream_->Read(samples_.data() + frames * channels, wanted - frames);
    frames += count;
    if (frames == wanted || !loops || (rewound && count == 0)) break;
    stream_->Rewind();
  }
  if (frames == 0) return;
  alBufferData(buffer, channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples_.data(),
               int(frames * channels * 2), stream_->rate);
  alSourceQueueBuffers(source, 1, &buffer);
  waiting_.push_back(int64_t(frames));
}

double Voice::Time() const {
  if (!source) return 0;
  int offset = 0;
  alGetSourcei(source, AL_SAMPLE_OFFSET, &offset);  // from the first buffer that waits
  int64_t frames = heard_ + offset;
  return double(length_ ? frames % length_ : frames) / rate_;
}
