#pragma once  // To show a voice message in a chat line: VoiceBubble, the part voice_bubble
#include "platform/text/text.h"
#include "platform/widgets/pointer.h"
#include "services/chat/chat_module_manager.h"
#include "ui/widgets/shortcuts.h"

// A voice message in a chat line. Shows its length and whether it is playing. A tap plays it.
class VoiceBubble : public Component, public PointerReceiver {
 public:
  FIELD(Ref<SImage>, speaking);  // shown while it plays
  FIELD(Ref<Node>, silent);      // shown while it doesn't play

  static Ref<VoiceBubble> On(const Ref<Node>& node);  // adds a bubble to the node if it has none
  void Show(const ChatData& line);  // hides the bubble for typed lines

  PointerKinds Receives() const override { return {PointerKind::Click}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 private:
  void OnCreate() override { SetPhoto(speaking, "voice_heard"); }
  void OnEnable() override { ShowState(); }
  void OnUpdate() override { ShowState(); }
  void ShowState();
  std::string voiceURL_;
};
