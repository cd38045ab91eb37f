/*
 * Plays one clip at a time by its index in `clips_`. Step moves the time on in lengths of the
 * clip, so 0.5 seconds of a 2 second clip add 0.25, then samples and shows the pose.
 */
#include "platform/anim/clip_player.h"

REGISTER(ClipPlayer);

int ClipPlayer::Find(std::string_view name) const {
  for (size_t i = 0; i < clips_.size(); ++i)
    if (clips_[i]->name == name) return int(i);
  return -1;
}

void ClipPlayer::AddClip(Ref<AnimationClip> clip) {
  if (int index = Find(clip->name); index >= 0) clips_[size_t(index)] = std::move(clip);
  else clips_.push_back(std::move(clip));
  bones_.Bind(node, clips_);
}

bool ClipPlayer::Play(std::string_view name) {
  playing_ = Find(name);
  time_ = 0;
  return playing_ >= 0;
}

void ClipPlayer::Step(float seconds) {
  if (playing_ < 0) return;
  const AnimationClip& clip = *clips_[size_t(playing_)];
  time_ += double(seconds / clip.length);
  bones_.Take(playing_, clip.ShareAt(time_), pose_);
  bones_.Show(pose_);
  // Comes after Show, so that the last pose of the clip is still shown.
  if (time_ >= 1 && !clip.loops) Stop();
}
