#pragma once  // To have a button that is held to talk: TalkRecorder, the part talk_button
#include "net/subscriptions.h"
#include "platform/scene/node.h"

// Records the player's voice while he holds a button. He slides off to have it dropped, and back to
// have it sent. The owner gets what is to be sent, ready for the chat, and asks whether the player may:
//
//   talk = node->GetOrAdd<TalkRecorder>();
//   talk->onSaid = {this, [this](const std::string& said) { Send(SpeakInChat{channel, 1, said}); }};
//   void OnPressVoiceBtn() { talk->Press(); }
//
// When its node is hidden, nothing is sent.
class TalkRecorder : public Component {
 public:
  FIELD(Ref<Node>, indicator);  // shown while he talks
  Callback<void(const std::string& said)> onSaid;

  void Press();
  void Release();
  void Slide(bool isOnButton);

 private:
  void OnEnable() override;
  void OnDisable() override;
  void ShowState();
  void OnRecorded(GameEventTypes event, QuickVarList& args);

  static inline TalkRecorder* latest_ = nullptr;  // whose recording it is
  bool isPress = false, sendVoice = false;
  Subscriptions recorded_;
};
