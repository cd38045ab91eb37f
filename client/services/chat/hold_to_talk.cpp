#include "services/chat/hold_to_talk.h"

#include "services/chat/chat_markup.h"
#include "services/chat/voice_manager.h"

REGISTER(HoldToTalk);

void HoldToTalk::OnEnable() {
  recorded_.Listen(GameEventTypes::VoiceRecognizeFinish, {this, &HoldToTalk::OnRecorded});
  ShowState();
}
void HoldToTalk::OnDisable() {
  recorded_.EndAll();
  if (std::exchange(isPress, false)) VoiceManager::AudioToolsCancelRecord();
  if (latest_ == this) latest_ = nullptr;
  sendVoice = false;
  ShowState();
}

void HoldToTalk::OnPointer(PointerKind kind, PointerEvent&) {
  if (kind == PointerKind::Down) return Begin();
  if (!isPress) return;
  if (kind == PointerKind::Up) {
    isPress = false;
    VoiceManager::AudioToolsStopRecord();
  } else sendVoice = kind == PointerKind::Enter;
  ShowState();
}

void HoldToTalk::Begin() {
  if (VoiceManager::AudioToolsIsRecording()) return LogInfo("正在录音");
  latest_ = this;
  VoiceManager::AudioToolsStartRecord();
  isPress = sendVoice = VoiceManager::AudioToolsIsRecording();
  ShowState();
}

void HoldToTalk::ShowState() {
  if (indicator) indicator->SetActive(isPress);
}

void HoldToTalk::OnRecorded(GameEventTypes, QuickVarList& args) {
  const auto [recording, seconds, text, address] = ArgumentsAs<Variant, int, std::string, std::string>(args);
  if (latest_ == this && std::exchange(sendVoice, false)) onSaid(ChatMarkup::Voice(text, seconds, address));
}
