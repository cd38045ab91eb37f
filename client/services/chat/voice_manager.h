#pragma once
#include "core/game_event_manager.h"
#include "platform/voice/voice_kit.h"

struct ZvLoginInfo {
  std::string uid, nickname;
};

// The player's voice, on its way to others, and theirs. A recording that is ready raises VoiceRecognizeFinish: its
// path, how many seconds it takes, what was understood, and where others find it; what becomes of it is up to who
// listens. One that fails raises nothing.
//
// Buttons that are held to talk use TalkRecorder; what others have said stands in a VoiceBubble.
class VoiceManager : public ManagerTemplate<VoiceManager> {
 public:
  static void LoginBindingWithJQ(const ZvLoginInfo& info, const std::string& server);
  static void Logout();
  static bool IsLoginVocice() { return Instance()->isLoginVoice_; }  // a login has been asked for in this run

  static void AudioToolsStartRecord();  // without music, which comes back with the recording
  static void AudioToolsStopRecord();
  static void AudioToolsCancelRecord();
  static bool AudioToolsIsRecording() { return Instance()->isRecordVoice; }

  static void AudioToolsPlayOnlineAudio(const std::string& address);
  static const std::string& Playing() { return Instance()->playing_; }  // which one; "" for none

 private:
  void InitManager() override;
  void OnUpdate() override;
  void OnRecorded(const VoiceRecording& recording);
  void OnReceiveMessage(const VoiceMessage& message);
  void Play(const std::string& address, const std::string& path);

  Ref<VoiceKit> kit_;
  bool needRecordVoice = false, isRecordVoice = false, isLoginVoice_ = false, paused_ = false;
  std::string playing_;
};
