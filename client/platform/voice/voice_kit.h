#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/callback.h"
#include "platform/audio/audio_source.h"
#include "platform/audio/microphone.h"

struct VoiceSettings {
  std::string key, secret;  // identify this client. The secret signs recordings; it is never sent or logged
  std::string folder;       // for all recordings, including those of other players
  std::string sample;       // a sound file that replaces the microphone; "" to use the microphone
  std::string words;        // the text for every recording, because nothing here recognises speech
};

enum VoiceStatus { VoiceDone = 0, VoiceNoMicrophone, VoiceTooShort, VoiceNoService, VoiceNoAddress };

struct VoiceRecording {
  int status = VoiceDone;  // other values: the recording failed
  std::string path;        // the local file
  int seconds = 0;
  std::string text, address;  // the recognised text, and where other players can download the recording
  size_t size = 0;            // of the file, in bytes
};

// A message from the voice service to the player.
struct VoiceMessage {
  enum Kind { Text = 1, Custom = 2, Voice = 5 } kind = Text;
  std::string sender, receiver, text, bytes, address;
  int seconds = 0;
};

// Records the player's voice, uploads it for others, and plays their recordings. Addresses come from other players. So
// only the service's own host is asked, with limits for time and size, and files are named by a hash. Errors are
// reported as a status. Main thread, including callbacks.
class VoiceKit : public Component {
 public:
  static constexpr int longest = 60;  // seconds; the rest is cut off

  using Finished = Callback<void(const VoiceRecording&)>;
  using Fetched = Callback<void(int status, const std::string& path)>;

  // Recordings are sent to this address. It answers with the address where others can download them, on the same
  // host.
  std::string service;

  int Initialise(VoiceSettings settings);
  Callback<void(const VoiceMessage&)> onReceived;
  void Receive(const VoiceMessage& message) {
    if (!paused_) onReceived.CallGuarded(message);
  }  // called by the service
  void PauseReceiving(bool pause) { paused_ = pause; }

  void LogIn(const std::string& user, Callback<void(int status)> done);
  void LogOut(Callback<void(int status)> done);
  const std::string& User() const { return user_; }  // "" if nobody is logged in

  int StartRecord();
  void StopRecord(Finished done);  // `done` is called once, after the upload
  void CancelRecord();

  void Fetch(const std::string& address, Fetched done);
  // `done` is called at the end, or if the file can't be played.
  void Play(const std::string& path, Callback<void()> done);

 private:
  void OnUpdate() override;
  Routine Keep(Finished done);
  Routine Download(std::string address, Fetched done);
  std::string PathOf(const std::string& name) const;

  VoiceSettings settings_;
  std::string user_;
  bool paused_ = false;
  std::unique_ptr<Microphone> microphone_;  // set while recording
  std::vector<int16_t> heard_;
  Ref<AudioSource> speaker_;
  Callback<void()> played_;
};
