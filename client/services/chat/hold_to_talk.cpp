/*
 * Turns press, slide and release into one recording and passes its chat text to the callback given
 * to Press. The finished recording comes by event to each enabled recorder, so the static latest_
 * decides which one takes it.
 */
#include "services/chat/hold_to_talk.h"

#include "services/chat/chat_markup.h"
#include "services/chat/voice_manager.h"

REGISTER(TalkRecorder);

void TalkRecorder::OnEnable() {
  recorded_.Listen(GameEventTypes::VoiceRecognizeFinish, {this, &TalkRecorder::OnRecorded});
  ShowState();
}
void TalkRecorder::OnDisable() {
  recorded_.EndAll();
  // Only a recording still held here is cancelled, not another recorder's.
  if (std::exchange(isPress_, false)) VoiceManager::AudioToolsCancelRecord();
  if (latest_ == this) latest_ = nullptr;
  sendVoice_ = false;
  ShowState();
}

void TalkRecorder::Press(Callback<void(const std::string&)> onSaid) {
  if (VoiceManager::AudioToolsIsRecording()) return LogInfo("正在录音");
  latest_ = this;
  onSaid_ = std::move(onSaid);
  VoiceManager::AudioToolsStartRecord();
  // With voice switched off the start does nothing, so both flags take the manager's state.
  isPress_ = sendVoice_ = VoiceManager::AudioToolsIsRecording();
  ShowState();
}
void TalkRecorder::Release() {
  if (!std::exchange(isPress_, false)) return;
  VoiceManager::AudioToolsStopRecord();
  ShowState();
}
void TalkRecorder::Slide(bool isOnButton) {
  if (isPress_) sendVoice_ = isOnButton;
}

void TalkRecorder::ShowState() {
  if (indicator) indicator->SetActive(isPress_);
}

void TalkRecorder::OnRecorded(GameEventTypes, QuickVarList& args) {
  const auto [recording, seconds, text, address] = ArgumentsAs<Variant, int, std::string, std::string>(args);
  // Clearing sendVoice_ here lets one press send at most once.
  if (latest_ == this && std::exchange(sendVoice_, false)) onSaid_(ChatMarkup::Voice(text, seconds, address));
}
