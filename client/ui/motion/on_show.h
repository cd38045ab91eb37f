#pragma once
#include "platform/widgets/pointer.h"
#include "platform/widgets/tween.h"

// Small effects when a node is shown. Sheets set them up; panels need no code for them.

class ReplayTweenOnShow : public Component {
 public:
  FIELD(Refs<Tween>, tweens);
  void Replay();

 protected:
  void OnEnable() override { Replay(); }
};

// Shows nodes one after another, and plays the tweens of each ReplayTweenOnShow in them.
class DelayManager : public Component {
 public:
  FIELD(std::vector<float>, delayTimeS);  // seconds, one per node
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

// Shows a few of its node's children, and changes them every few seconds.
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

// Shows a random picture: the name plus a number from StartIndex to EndIndex.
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
  FIELD(bool, Immediately);  // plays whenever the node is shown
  FIELD(bool, Tapped);       // plays whenever the player taps it
  HANDLER(PlayAudio);        // plays the sound `id`, for buttons in the sheet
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
void PlayAudio(int id);  // plays a UI sound

// A hint in four stages. The first hides all others, and each of the next adds its nodes.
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
