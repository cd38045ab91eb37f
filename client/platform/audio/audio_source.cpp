/*
 * Plays one voice per source and keeps it in step with the node and the settings. Start replaces
 * the current voice and enters the source in a shared list. FollowAll goes through that list,
 * feeds the voices, applies changed settings and stops what has ended. A source is listed just
 * while it has a voice, and Stop, which the destructor calls too, ends both, so the list keeps no
 * pointer to a destroyed source.
 */
#include "platform/audio/audio_source.h"

#include <AL/al.h>
#include <AL/alext.h>

#include <algorithm>

#include "platform/audio/audio_mixer.h"
#include "platform/audio/voice.h"
#include "platform/scene/node.h"

REGISTER(AudioSource);

static std::vector<AudioSource*> playing;

AudioSource::AudioSource() = default;
AudioSource::~AudioSource() { Stop(); }

void AudioSource::OnEnable() {
  if (playsWhenShown) Play();
}
void AudioSource::OnDisable() { Stop(); }

void AudioSource::Play() {
  if (clip && IsShown()) Start(std::make_unique<Voice>(clip));
}
void AudioSource::PlayStream(Ref<SoundStream> stream) {
  if (stream && IsShown()) Start(std::make_unique<Voice>(std::move(stream)));
}

void AudioSource::Start(std::unique_ptr<Voice> voice) {
  Stop();
  if (!voice->source) return;
  // Only a warning, because the sound still plays: Gain returns 1 for an unknown group.
  if (!AudioMixer::HasGroup(group)) LogWarning(node->name + ": there is no group of sounds \"" + group + '"');
  voice_ = std::move(voice);
  playing.push_back(this);
  // Comes before the voice starts, so that the first samples already have the right volume and
  // place.
  Apply();
  voice_->Start(loop);
}

void AudioSource::Stop() {
  if (voice_) std::erase(playing, this);
  voice_ = nullptr;
}

void AudioSource::Apply() {
  unsigned source = voice_->source;
  alSourcef(source, AL_GAIN, std::clamp(volume, 0.0f, 1.0f) * AudioMixer::Gain(group));
  alSourcef(source, AL_PITCH, std::clamp(pitch, 0.01f, 10.0f));
  // Without a place, the sound sits at the listener: position 0 relative to it, and no loss over
  // distance.
  Vec3 place = hasPlace ? node->Position() : Vec3(0);
  alSource3f(source, AL_POSITION, place.x, place.y, -place.z);
  alSourcei(source, AL_SOURCE_RELATIVE, !hasPlace);
  alSourcei(source, AL_SOURCE_SPATIALIZE_SOFT, hasPlace);
  alSourcef(source, AL_ROLLOFF_FACTOR, hasPlace ? 1.0f : 0.0f);
  alSourcef(source, AL_REFERENCE_DISTANCE, std::max(nearDistance, 0.0f));
  // The linear distance model divides by the span between the two distances, so the far one is
  // held at least 0.01 beyond nearDistance.
  alSourcef(source, AL_MAX_DISTANCE, std::max(farDistance, nearDistance + 0.01f));
}

void AudioSource::FollowAll() {
  // Goes through a copy, because Stop erases from `playing` during the loop.
  for (AudioSource* source : std::vector(playing)) {
    if (source->voice_->Feed(source->loop)) source->Apply();
    else source->Stop();
  }
}
void AudioSource::StopAll() {
  while (!playing.empty()) playing.back()->Stop();
}

double AudioSource::Time() const { return voice_ ? voice_->Time() : 0; }
double AudioSource::TimeLeft() const {
  // With 4 seconds of the clip left and a pitch of 2, the result is 2 seconds. Without a clip
  // there is no length to go by, so it is 0.
  return voice_ && clip ? std::max(0.0, clip->Length() - voice_->Time()) / std::max(pitch, 0.01f) : 0;
}
