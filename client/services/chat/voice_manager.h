#pragma once
#include "core/game_event_manager.h"
#include "platform/voice/voice_kit.h"

struct ZvLoginInfo {
  std::string uid, nickname;
};

// Records the player's voice and plays the recordings of others. When a recording is ready, it raises
// VoiceRecognizeFinish with the path, the length in seconds, the recognised text and the address. Listeners decide what
// to do with it. Failed recordings raise no event.
//
// For buttons that are held to talk, use TalkRecorder. To show voice messages, use VoiceBubble.
class VoiceManager : public ManagerTemplate<VoiceManager> {
 public:
  static void LoginBindingWithJQ(const ZvLoginInfo& info, const std::string& server);
  static void Logout();
  static bool IsLoginVocice() { return Instance()->isLoginVoice_; }  // true after a login was requested in this run

  static void AudioToolsStartRecord();  // mutes the music until the recording ends
  static void AudioToolsStopRecord();
  static void AudioToolsCancelRecord();
  static bool AudioToolsIsRecording() { return Instance()->isRecordVoice_; }

  static void AudioToolsPlayOnlineAudio(const std::string& address);
  static const std::string& Playing() { return Instance()->playing_; }  // the address that is playing; "" for none

 private:
  void InitManager() override;
  void OnUpdate() override;
  void OnRecorded(const VoiceRecording& recording);
  void OnReceiveMessage(const VoiceMessage& message);
  void Play(const std::string& address, const std::string& path);

  Ref<VoiceKit> kit_;
  bool needRecordVoice_ = false, isRecordVoice_ = false, isLoginVoice_ = false, paused_ = false;
  std::string playing_;
};
