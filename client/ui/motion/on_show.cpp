/*
 * Small effects that sheets attach to nodes, mostly started by the node being shown: replayed
 * tweens, delayed or random children, random pictures, sounds and staged hints. They work by
 * switching nodes on and off, which in turn can start the effects on those nodes.
 */
#include "ui/motion/on_show.h"

#include "effects/sounds/audio_manager.h"
#include "platform/device/random.h"
#include "ui/panels/panel_manager.h"

REGISTER(ReplayTweenOnShow);
REGISTER(DelayManager);
REGISTER(Delay);
REGISTER(SimpleChildActiveChange);
REGISTER(RandomSprite);
REGISTER(UIAudio);
REGISTER(Hand);

void ReplayTweenOnShow::Replay() {
  for (auto& tween : tweens)
    if (tween) {
      tween->ResetToBeginning();
      tween->PlayForward();
    }
}

void DelayManager::OnEnable() {
  time_ = 0;
  shown_ = 0;
  for (auto& shown : delayGoS)
    if (shown) shown->SetActive(false);
}
void DelayManager::OnUpdate() {
  if (shown_ >= delayTimeS.size()) return;
  time_ += FrameClock::FrameTime();
  for (size_t i = 0; i < std::min(delayTimeS.size(), delayGoS.size()); ++i) {
    // Each delay counts from when this node was shown, not from the previous one: 1 and 1.5 are
    // half a second apart.
    if (time_ < delayTimeS[i] || !delayGoS[i] || delayGoS[i]->IsActiveSelf()) continue;
    delayGoS[i]->SetActive(true);
    for (auto& replay : delayGoS[i]->GetAllBelow<ReplayTweenOnShow>(false)) replay->Replay();
    ++shown_;
  }
}

void Delay::OnEnable() {
  // DelayFunc enables the node again and so leads back here; without the flag it would be hidden
  // once more. The flag is never reset, so the delay happens once.
  if (std::exchange(waited_, true)) return;
  node->SetActive(false);
  CallLater(delayTime, {this, &Delay::DelayFunc});
}

void SimpleChildActiveChange::Choose() {
  time_ = 0;
  Refs<Node> children = node->Children();
  // Draws every child exactly once, without repeats. With five children and a count of 2, the
  // first two drawn are shown and the other three hidden.
  for (int left = activeChildCount; !children.empty(); --left) {
    const int chosen = Random::Game().Int(0, int(children.size()));
    children[chosen]->SetActive(left > 0);
    children.erase(children.begin() + chosen);
  }
}
void SimpleChildActiveChange::OnLateUpdate() {
  time_ += FrameClock::FrameTime();
  if (time_ > changeDeltaTime) Choose();
}

void RandomSprite::OnFirstFrame() {
  // The upper bound is exclusive, hence the + 1: indices 1 to 3 can give 1, 2 or 3.
  SetPhoto(Ref<Node>(node), SpriteName + std::to_string(Random::Game().Int(StartIndex, EndIndex + 1)));
}

void UIAudio::PlayAudio(int id) {
  // Remembered, so that later taps or showings play this sound too.
  audioId = id;
  ::PlayAudio(id);
}
void PlayAudio(int id) { AudioManager::PlayAudio(id, PanelManager::cachePanelMgrTransform()); }

void Hand::Turn(const Refs<Node>& nodes, bool on) {
  for (auto& shown : nodes)
    if (shown) shown->SetActive(on);
}
void Hand::Key1() {
  // Hiding comes first, so a node that is in `key1` and in a later group ends up visible.
  for (auto* group : {&key1, &key2, &key3, &key4}) Turn(*group, false);
  Turn(key1, true);
}
