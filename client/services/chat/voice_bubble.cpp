#include "services/chat/voice_bubble.h"

#include "services/chat/voice_manager.h"

REGISTER(VoiceBubble);

void VoiceBubble::Show(const ChatData& line) {
  voiceURL = line.isVoice ? line.voiceURL : "";
  node->SetActive(line.isVoice);
  SetText(duration, line.voiceDuration + "s");
  ShowState();
}
void VoiceBubble::OnPointer(PointerKind, PointerEvent&) { VoiceManager::AudioToolsPlayOnlineAudio(voiceURL); }

void VoiceBubble::ShowState() {
  const bool isHeard = !voiceURL.empty() && VoiceManager::Playing() == voiceURL;
  SetActive(speaking, isHeard);
  SetActive(silent, !isHeard);
}
