#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/callback.h"
#include "platform/audio/audio_source.h"
#include "platform/audio/microphone.h"

struct VoiceSettings {
  std::string key, secret;  // who sends them. The secret signs what is sent; it is never sent itself, nor logged
  std::string folder;       // for recordings, also of others
  std::string sample;       // a file that is "said" instead of what the microphone hears; "" for the microphone
  std::string words;        // what is understood of every recording: nothing on this machine knows speech
};

enum VoiceStatus { VoiceDone = 0, VoiceNoMicrophone, VoiceTooShort, VoiceNoService, VoiceNoAddress };

struct VoiceRecording {
  int status = VoiceDone;  // anything else: there is none
  std::string path;        // on this machine
  int seconds = 0;
  std::string text, address;  // what has been understood, and where others find it
  size_t size = 0;            // of the file
};

// What the service itself has for the player.
struct VoiceMessage {
  enum Kind { Text = 1, Custom = 2, Voice = 5 } kind = Text;
  std::string sender, receiver, text, bytes, address;
  int seconds = 0;
};

// Records what the player says, keeps it where others can fetch it, and plays what they have said. Addresses
// come from others: only the service's own host is asked, for a bounded time and size, and what comes lies in a
// file that is named by a hash. Nothing here fails for its caller: the answer has a status. Main thread, the answers
// too.
class VoiceKit : public Component {
 public:
  static constexpr int longest = 60;  // seconds; what is said later is left out

  using Finished = Callback<void(const VoiceRecording&)>;
  using Fetched = Callback<void(int status, const std::string& path)>;

  // the address that recordings are sent to; it answers with the one where others find them, on the same host
  std::string service;

  int Initialise(VoiceSettings settings);
  Callback<void(const VoiceMessage&)> onReceived;
  void Receive(const VoiceMessage& message) {
    if (!paused_) onReceived.OnItsOwn(message);
  }  // the service's side
  void PauseReceiving(bool pause) { paused_ = pause; }

  void LogIn(const std::string& user, Callback<void(int status)> done);
  void LogOut(Callback<void(int status)> done);
  const std::string& User() const { return user_; }  // "": nobody is logged in

  int StartRecord();
  void StopRecord(Finished done);  // called once, when others can fetch it
  void CancelRecord();

  void Fetch(const std::string& address, Fetched done);
  void Play(const std::string& path, Callback<void()> done);  // done when it ends, or can't be played

 private:
  void OnUpdate() override;
  Routine Keep(Finished done);
  Routine Download(std::string address, Fetched done);
  std::string PathOf(const std::string& name) const;

  VoiceSettings settings_;
  std::string user_;
  bool paused_ = false;
  std::unique_ptr<Microphone> microphone_;  // while it records
  std::vector<int16_t> heard_;
  Ref<AudioSource> speaker_;
  Callback<void()> played_;
};
