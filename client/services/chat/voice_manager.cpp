/*
 * Connects the game to the voice kit: login, recording and playback. A recording runs from
 * AudioToolsStartRecord to AudioToolsStopRecord, and its result comes later in OnRecorded, which
 * raises the event for the listeners. Playback first fetches the file of an address, then plays
 * it, and playing_ holds the address meanwhile. All this depends on needRecordVoice_, which is
 * read once in InitManager.
 */
#include "services/chat/voice_manager.h"

#include "core/update/client_config.h"
#include "effects/sounds/audio_manager.h"
#include "net/network_manager.h"
#include "platform/device/folders.h"
#include "platform/device/hash.h"
#include "platform/device/host_bridge.h"
#include "platform/engine/engine.h"

REGISTER(VoiceManager);

void VoiceManager::InitManager() {
  needRecordVoice_ = GameInfoManager::GetAttibuteBool("voice", true);
  LogInfo(std::string("voice messages: ") + (needRecordVoice_ ? "on" : "off"));
  // Without voice kit_ stays null, so the other methods must check needRecordVoice_, or a flag
  // that depends on it, before they use it.
  if (!needRecordVoice_) return;
  kit_ = node->Add<VoiceKit>();
  const int status = kit_->Initialise({.key = GameInfoManager::GetAttibute("voice_key"),
      .secret = GameInfoManager::GetAttibute("voice_secret"),
      .folder = Format("{0}/{1}/voice", {Folders::Files(), Folders::Platform()}),
      .sample = GameInfoManager::GetAttibute("voice_sample"),
      .words = GameInfoManager::GetAttibute("voice_words")});
  LogInfo(Format("voice kit: {0}", {status}));
  kit_->onReceived = {this, &VoiceManager::OnReceiveMessage};
}

void VoiceManager::OnUpdate() {
  // The exchange stores the new state and returns the old one, so the kit is told only of changes.
  // If paused_ was false and the game is now hidden, paused_ becomes true and PauseReceiving(true)
  // is called once.
  if (!needRecordVoice_ || std::exchange(paused_, Engine::IsHidden()) == Engine::IsHidden()) return;
  LogInfo(paused_ ? "voice: paused" : "voice: resumed");
  kit_->PauseReceiving(paused_);
}

// ---- login

// Returns the address of the voice service. It is in the configuration, or else on the game server, at the players'
// port plus three.
static std::string Service() {
  // A configured address wins. Otherwise a server port of 7000 gives port 7003.
  if (const std::string named = GameInfoManager::GetAttibute("voice_service"); !named.empty()) return named;
  const ChannelInfo server = NetworkManager::Account()->Info();
  return Format("http://{0}:{1}/voices", {server.serverHost, ParseInt(server.serverPort) + 3});
}

void VoiceManager::LoginBindingWithJQ(const ZvLoginInfo& info, const std::string&) {
  Ref<VoiceManager> voice = Instance();
  if (!voice->needRecordVoice_) return;
  voice->isLoginVoice_ = true;
  // The kit needs the address of the service before it logs in.
  voice->kit_->service = Service();
  voice->kit_->LogIn(info.uid, {voice.get(), [](int status) { LogInfo(Format("On Audio Login:{0}", {status})); }});
}
void VoiceManager::Logout() {
  Ref<VoiceManager> voice = Instance();
  if (!voice->needRecordVoice_ || voice->kit_->User().empty()) return;
  voice->kit_->LogOut({voice.get(), [](int status) { LogInfo(Format("Logout Code:{0}", {status})); }});
}

// ---- recording

void VoiceManager::AudioToolsStartRecord() {
  Ref<VoiceManager> voice = Instance();
  if (!voice->needRecordVoice_) return;
  voice->isRecordVoice_ = true;
  static const std::vector<std::string> permissions{"android.permission.READ_PHONE_STATE",
      "android.permission.RECORD_AUDIO", "android.permission.WRITE_EXTERNAL_STORAGE"};
  // One missing permission is enough to request all three.
  if (!std::ranges::all_of(permissions, [](auto& name) { return HostBridge::Call("CheckSelfPermission", {name}); }))
    HostBridge::Call("RequestPermissions", {permissions});
  AudioManager::SetMusicVolume(0);
  LogInfo(Format("start record:{0}", {voice->kit_->StartRecord()}));
}
void VoiceManager::AudioToolsStopRecord() {
  Ref<VoiceManager> voice = Instance();
  LogInfo("stop record");
  // isRecordVoice_ stays true until OnRecorded, so TalkRecorder refuses a new press while the
  // result is still pending.
  if (voice->isRecordVoice_) voice->kit_->StopRecord({voice.get(), &VoiceManager::OnRecorded});
}
void VoiceManager::AudioToolsCancelRecord() {
  Ref<VoiceManager> voice = Instance();
  LogInfo("cancel record");
  if (!voice->needRecordVoice_) return;
  voice->kit_->CancelRecord();
  voice->isRecordVoice_ = false;
  AudioManager::RestoreSettings();
}
void VoiceManager::OnRecorded(const VoiceRecording& recording) {
  // The flag and the sound are reset before the status is checked, so that a failed recording
  // neither blocks the next one nor leaves the music muted.
  isRecordVoice_ = false;
  AudioManager::RestoreSettings();
  LogInfo(Format("recorded: {0}, {1} bytes, {2}, {3}",
      {recording.status, int64_t(recording.size), recording.address, recording.path}));
  if (recording.status != VoiceDone) return;
  // TalkRecorder::OnRecorded unpacks these by position, so their order and types must stay the
  // same on both sides.
  PooledList args{recording.path, recording.seconds, recording.text, recording.address};
  GameEventManager::RaiseEvent(GameEventTypes::VoiceRecognizeFinish, args);
}

// ---- playing

void VoiceManager::AudioToolsPlayOnlineAudio(const std::string& address) {
  Ref<VoiceManager> voice = Instance();
  LogInfo("play " + address);
  if (!voice->needRecordVoice_) return;
  // The address is copied into the callback, because the fetch may finish after the caller's
  // string is gone.
  voice->kit_->Fetch(address, {voice.get(), [self = voice.get(), address](int status, const std::string& path) {
    LogInfo(Format("voice fetched: {0}", {status}));
    if (status == VoiceDone) self->Play(address, path);
  }});
}
void VoiceManager::Play(const std::string& address, const std::string& path) {
  kit_->Play(path, {this, [this] {
    LogInfo("voice played");
    playing_.clear();
  }});
  playing_ = address;  // set after Play, because Play ends the previous recording
}

void VoiceManager::OnReceiveMessage(const VoiceMessage& message) {
  const std::string between = Format(" from {0} to {1}", {message.sender, message.receiver});
  if (message.kind == VoiceMessage::Text) LogInfo("voice service: " + message.text + between);
  if (message.kind == VoiceMessage::Custom) LogInfo("voice service: " + Base64(message.bytes) + between);
  if (message.kind != VoiceMessage::Voice) return;
  LogInfo(Format("voice service: {0}, {1} s", {message.text, message.seconds}) + between);
  // Messages that arrive from the service play by themselves. They don't set playing_, so no
  // bubble shows them as playing.
  kit_->Fetch(message.address, {this, [this](int status, const std::string& path) {
    if (status == VoiceDone) kit_->Play(path, {});
  }});
}
