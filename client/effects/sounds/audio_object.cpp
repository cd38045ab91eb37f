/*
 * Runs one sound through its states: initial, fade-in, playing, fade-out and expired. The
 * constructor places and activates the body, and AudioManager then calls Update each frame, which
 * first waits for the clip, then starts it and controls the volume. All changes of state go
 * through Enter, which restarts the clock and sets the volume or switches the node off.
 */
#include "effects/sounds/audio_object.h"

#include "base/variant.h"

// Only sounds of fights and places have a position. All others are equally loud everywhere.
static bool HasPlace(int group) {
  return group == int(AudioGroupTypes::Fight) || group == int(AudioGroupTypes::Environment);
}

AudioObject::Body::Body(Ref<Node> parent, const AudioCfg& config)
    : id(config.ID),
      node(Scene::Add(std::to_string(config.ID), std::move(parent))),
      source(),
      clip(Format("audio/audio_{0}.bundle", {LowerCase(config.AssetName)}), config.AssetName) {
  // The node stays inactive until an AudioObject takes the body, so the source is fully set up by
  // then.
  node->SetActive(false);
  source = node->Add<AudioSource>();
  source->loop = config.Loop;
  source->group = NameOf(AudioGroupTypes(config.Priority));
  source->hasPlace = HasPlace(config.Priority);
}
AudioObject::Body::~Body() {
  if (node) Scene::Destroy(node);
}

bool AudioObject::Body::Load() {
  if (clip.Arrives()) source->clip = clip.Get();
  // True also after a failed load; the caller tells the cases apart by the source's clip.
  return !clip.IsLoading();
}

AudioObject::AudioObject(Row<AudioCfg> config, Ref<Body> body, Anchor anchor)
    : config_(config),
      body_(body),
      anchor_(anchor) {
  body_->node->SetPosition(anchor_.Position());
  // Starts silent if there is a fade-in, so that no loud moment precedes it.
  body_->source->volume = config_->Fadein > 0 ? 0 : config_->Volume;
  body_->node->SetActive(true);
}

float AudioObject::CurrentAudioTime() const {
  return body_ && body_->source->clip ? float(body_->source->clip->Length()) : 0;
}

void AudioObject::Enter(State state) {
  state_ = state;
  elapsed_ = 0;
  // The body is gone once the manager has taken it back; a late Stop then only sets the state.
  if (!body_ || !body_->node) return;
  if (state == State::Expired) body_->node->SetActive(false);
  else body_->source->volume = state == State::FadeIn ? 0 : config_->Volume;
}

void AudioObject::MoveOn() {
  switch (state_) {
    // Fades with a length of 0 are skipped, which also keeps Update from dividing by zero.
    case State::Initial: return Enter(config_->Fadein > 0 ? State::FadeIn : State::Playing);
    case State::FadeIn: return Enter(State::Playing);
    case State::Playing: return Enter(config_->Fadeout > 0 ? State::FadeOut : State::Expired);
    default: return Enter(State::Expired);
  }
}

void AudioObject::Stop() {
  // Only a playing sound can fade out. During a fade-in, or a fade-out already under way, it ends
  // at once.
  if (state_ == State::Playing) MoveOn();
  else Enter(State::Expired);
}

void AudioObject::Update() {
  if (Expired()) return;
  AudioSource& source = *body_->source;
  // Until the clip is there, no time is counted and a lost anchor isn't noticed.
  if (!source.clip) {
    if (body_->Load()) {
      if (source.clip) {
        source.Play();
      } else {
        StopImmediate();
      }
    }
    return;
  }
  if (anchor_.IsLost()) return StopImmediate();
  elapsed_ += int(FrameClock::FrameTime() * 1000);
  switch (state_) {
    case State::Initial: MoveOn(); break;
    case State::FadeIn:
      // With a volume of 0.8 and a fade-in of 400 ms, 100 ms give 0.2.
      source.volume = config_->Volume * std::min(1.0f, float(elapsed_) / float(config_->Fadein));
      if (elapsed_ > config_->Fadein) MoveOn();
      break;
    case State::Playing:
      // A fade-out of 500 ms begins when less than 0.5 s is left, so it ends about with the clip.
      // A loop leaves this state only by Stop, StopImmediate or a lost anchor.
      if (!IsLoop() && (!source.IsPlaying() || source.TimeLeft() < config_->Fadeout / 1000.0)) MoveOn();
      break;
    case State::FadeOut:
      source.volume = config_->Volume * std::max(0.0f, 1 - float(elapsed_) / float(config_->Fadeout));
      if (elapsed_ > config_->Fadeout) MoveOn();
      break;
    case State::Expired: break;
  }
  if (!Expired() && anchor_.GetNode()) body_->node->SetPosition(anchor_.Position());
}
