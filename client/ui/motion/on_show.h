#pragma once
#include "platform/widgets/pointer.h"
#include "platform/widgets/tween.h"

// Small things that happen when a node is shown. Sheets set them up; no panel needs code for them.

class ReplayTweenOnShow : public Component {
 public:
  FIELD(Refs<Tween>, tweens);
  void Replay();

 protected:
  void OnEnable() override { Replay(); }
};

// Shows nodes one after the other, each with the tweens of the ReplayTweenOnShow in it.
class DelayManager : public Component {
 public:
  FIELD(std::vector<float>, delayTimeS);  // seconds, one for each node
  FIELD(Refs<Node>, delayGoS);

 protected:
  void OnEnable() override;
  void OnUpdate() override;

 private:
  float time_ = 0;
  size_t shown_ = 0;
};

// Hides its node when it is first shown, and shows it for good after a while.
class Delay : public Component {
 public:
  FIELD(float, delayTime, 1.0f);

 protected:
  void OnEnable() override;

 private:
  void DelayFunc() { node->SetActive(true); }
  bool waited_ = false;
};

// Shows so many of its node's children, others every few seconds.
class SimpleChildActiveChange : public Component {
 public:
  FIELD(int, activeChildCount, 1);
  FIELD(float, changeDeltaTime, 3.0f);

 protected:
  void OnEnable() override { Choose(); }
  void OnLateUpdate() override;

 private:
  void Choose();
  float time_ = 0;
};

// A picture out of several: the name with a number from StartIndex to EndIndex.
class RandomSprite : public Component {
 public:
  FIELD(std::string, SpriteName);
  FIELD(int, StartIndex);
  FIELD(int, EndIndex);

 protected:
  void OnFirstFrame() override;
};

class UIAudio : public Component, public PointerReceiver {
 public:
  FIELD(int, audioId);
  FIELD(bool, Immediately);  // whenever it is shown
  FIELD(bool, Tapped);       // and whenever somebody taps it
  HANDLER(PlayAudio);        // of a sound, for buttons of the sheet
  void PlayAudio(int id);

  PointerKinds Receives() const override { return Tapped ? PointerKinds{PointerKind::Click} : PointerKinds{}; }
  void OnPointer(PointerKind, PointerEvent&) override {
    if (audioId > 0) PlayAudio(audioId);
  }

 protected:
  void OnEnable() override {
    if (Immediately && audioId > 0) PlayAudio(audioId);
  }
};
void PlayAudio(int id);  // a sound of the interface

// Four stages of a hint: the first hides all others, each of the next adds its nodes.
class Hand : public Component {
 public:
  FIELD(Refs<Node>, key1);
  FIELD(Refs<Node>, key2);
  FIELD(Refs<Node>, key3);
  FIELD(Refs<Node>, key4);
  HANDLER(Key1);
  HANDLER(Key2);
  HANDLER(Key3);
  HANDLER(Key4);
  void Key1();
  void Key2() { Turn(key2, true); }
  void Key3() { Turn(key3, true); }
  void Key4() { Turn(key4, true); }

 private:
  static void Turn(const Refs<Node>& nodes, bool on);
};
