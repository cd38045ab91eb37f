/*
 * Moves a film through the states Idle, Asked and Playing, one step in each late update. `Play`
 * only asks; `Begin` then opens the film and starts its sound, and `GoOn` advances the time and
 * shows the matching picture until the film ends.
 */
#include "platform/video/video_player.h"

#include <cmath>

#include "base/clock.h"
#include "platform/scene/node.h"

REGISTER(VideoClip);
REGISTER(VideoPlayer);

void VideoPlayer::Play() {
  if (state_ == State::Idle) state_ = State::Asked;
}

void VideoPlayer::Stop() {
  if (speaker_) speaker_->Stop();
  speaker_ = nullptr;
  film_ = nullptr;
  state_ = State::Idle;
}

void VideoPlayer::Rewind() {
  if (state_ == State::Playing) {
    Stop();
    Play();
  }
}

void VideoPlayer::OnLateUpdate() {
  if (std::exchange(firstFrame_, false) && startsByItself) Play();
  if (state_ == State::Asked) Begin();
  else if (state_ == State::Playing) GoOn();
}

void VideoPlayer::Begin() {
  try {
    if (!clip) throw std::runtime_error("it has no clip");
    film_ = New<Film>(clip);
    Ref<SoundStream> sound = film_->Sound();
    speaker_ = sound ? node->GetOrAdd<AudioSource>() : nullptr;
    if (speaker_) speaker_->PlayStream(sound);
  } catch (const std::exception& error) {
    LogWarning(node->name + " cannot play " + (clip ? clip->name + ": " : "its film: ") + error.what());
    return Finish(1);
  }
  state_ = State::Playing;
  time_ = 0;
  film_->Show(0, *texture);
  events(this, VideoEvent::Started, 0);
}

void VideoPlayer::GoOn() {
  time_ += FrameClock::RealFrameTime();
  if (speaker_ && speaker_->IsPlaying()) {  // keeps pictures in time with the sound
    double heard = speaker_->Time();
    // Small differences are left, so that the time runs evenly: with the sound at 2.00, a time of
    // 2.05 stays and 2.10 goes back to 2.00.
    if (std::abs(heard - time_) > 0.08) time_ = heard;
  }
  if (!film_->Show(time_, *texture)) Finish(0);
}

void VideoPlayer::Finish(int error) {
  // Stops first, so that a callback finds the player idle and can call `Play` again.
  Stop();
  events(this, VideoEvent::FinishedPlaying, error);
}
