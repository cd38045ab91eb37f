/*
 * Shows and plays the voice message of a chat line, and compares addresses with VoiceManager at
 * every update to follow the playback.
 */
#include "services/chat/voice_bubble.h"

#include "services/chat/voice_manager.h"

REGISTER(VoiceBubble);

Ref<VoiceBubble> VoiceBubble::On(const Ref<Node>& node) {
  const Ref<VoiceBubble> known = node->GetBelow<VoiceBubble>();
  return known ? known : node->Add<VoiceBubble>();
}
void VoiceBubble::Show(const ChatData& line) {
  voiceURL_ = line.isVoice ? line.voiceURL : "";
  node->SetActive(line.isVoice);
  ShowState();
}
void VoiceBubble::OnPointer(PointerKind, PointerEvent&) { VoiceManager::AudioToolsPlayOnlineAudio(voiceURL_); }

void VoiceBubble::ShowState() {
  // Playing() is empty when nothing plays, so an empty address must not match it.
  const bool isHeard = !voiceURL_.empty() && VoiceManager::Playing() == voiceURL_;
  SetActive(speaking, isHeard);
  SetActive(silent, !isHeard);
}
