#pragma once  // To add a button that the player holds to talk: TalkRecorder, the part talk_button
#include "net/subscriptions.h"
#include "platform/scene/node.h"

// Records the player's voice while a button is held. If the finger slides off the button, the recording is dropped. If
// it slides back, the recording is sent. The owner must check whether the player may talk, and gets the recording as a
// chat text:
//
//   talk = node->GetOrAdd<TalkRecorder>();
//   void OnPressVoiceBtn() {
//     talk->Press({this, [to = channel](const std::string& said) { Send(SpeakInChat{to, 1, said}); }});
//   }
//
// The recording arrives seconds later, when the player may have chosen another channel. So copy the channel.
// If its node is hidden, nothing is sent.
class TalkRecorder : public Component {
 public:
  FIELD(Ref<Node>, indicator);  // shown during a recording

  void Press(Callback<void(const std::string& said)> onSaid);
  void Release();
  void Slide(bool isOnButton);

 private:
  void OnEnable() override;
  void OnDisable() override;
  void ShowState();
  void OnRecorded(GameEventTypes event, QuickVarList& args);

  static inline TalkRecorder* latest_ = nullptr;  // the recorder that started the current recording
  bool isPress_ = false, sendVoice_ = false;
  Callback<void(const std::string&)> onSaid_;
  Subscriptions recorded_;
};
