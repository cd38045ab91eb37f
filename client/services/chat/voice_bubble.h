#pragma once  // To show what somebody has said in a line: VoiceBubble, the part voice_bubble
#include "platform/text/text.h"
#include "platform/widgets/pointer.h"
#include "services/chat/chat_module_manager.h"
#include "ui/widgets/shortcuts.h"

// What somebody has said, in a line of a talk: how long it takes, and whether it is heard just now. A tap plays it.
class VoiceBubble : public Component, public PointerReceiver {
 public:
  FIELD(Ref<SImage>, speaking);  // shown while it is heard
  FIELD(Ref<Node>, silent);      // and while it is not

  static Ref<VoiceBubble> On(const Ref<Node>& node);  // every node that a cell shows a voice in can be one
  void Show(const ChatData& line);  // hidden for a line that was typed

  PointerKinds Receives() const override { return {PointerKind::Click}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 private:
  void OnCreate() override { SetPhoto(speaking, "voice_heard"); }
  void OnEnable() override { ShowState(); }
  void OnUpdate() override { ShowState(); }
  void ShowState();
  std::string voiceURL;
};
