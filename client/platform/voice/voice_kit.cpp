/*
 * Records from the microphone or a sample file, uploads the result, and downloads and plays the
 * recordings of others. `StopRecord` and `Fetch` start routines that leave encoding and writing to
 * the worker pool and then report a status, while `OnUpdate` collects samples and notices the end
 * of playback. Recordings lie in one folder under names from `PathOf`, so one that is already
 * there isn't downloaded again. `Initialise` has to come before `Play`, because it sets the
 * speaker.
 */
#include "platform/voice/voice_kit.h"

#include "base/text.h"
#include "platform/device/files.h"
#include "platform/device/hash.h"
#include "platform/device/http_client.h"
#include "platform/device/threads.h"
#include "platform/audio/sound_writer.h"
#include "platform/scene/node.h"

REGISTER(VoiceKit);

static constexpr WebLimits limits{.bytes = 1 << 20, .seconds = 15};  // a minute of sound takes a third of the size

int VoiceKit::Initialise(VoiceSettings settings) {
  settings_ = std::move(settings);
  speaker_ = node->GetOrAdd<AudioSource>();
  speaker_->group = "Voice";
  try {  // deletes recordings of earlier runs, because they can be downloaded again
    Files::MakeFolders(settings_.folder);
    for (const std::string& name : Files::List(settings_.folder))
      if (name.ends_with(".ogg")) Files::Delete(settings_.folder + "/" + name);
  } catch (const std::exception& error) {
    LogWarning(std::string("recordings cannot be kept: ") + error.what());
    return VoiceNoService;
  }
  return VoiceDone;
}

// Uses a hash, because `name` comes from other players and mustn't choose the path.
std::string VoiceKit::PathOf(const std::string& name) const { return settings_.folder + "/" + HashOf(name) + ".ogg"; }

void VoiceKit::LogIn(const std::string& user, Callback<void(int)> done) {
  user_ = user;
  done.CallGuarded(user.empty() ? VoiceNoService : VoiceDone);
}
void VoiceKit::LogOut(Callback<void(int)> done) {
  user_.clear();
  done.CallGuarded(VoiceDone);
}

// ---- recording

int VoiceKit::StartRecord() {
  // Drops the samples of an unfinished recording, so that they don't get into the new one.
  CancelRecord();
  if (settings_.sample.empty()) microphone_ = Microphone::Open();
  return settings_.sample.empty() && !microphone_ ? VoiceNoMicrophone : VoiceDone;
}
void VoiceKit::CancelRecord() {
  microphone_ = nullptr;
  heard_.clear();
}

void VoiceKit::OnUpdate() {
  if (microphone_) microphone_->Take(heard_);
  if (heard_.size() > size_t(longest) * Microphone::rate) heard_.resize(size_t(longest) * Microphone::rate);
  // Clears `played_` before the call, so that the callback can play the next recording and set its
  // own.
  if (played_ && !speaker_->IsPlaying()) std::exchange(played_, {}).CallGuarded();
}

void VoiceKit::StopRecord(Finished done) {
  // Takes what came in since the last update; without this the end would be missing.
  if (microphone_) microphone_->Take(heard_);
  microphone_ = nullptr;
  StartRoutine(Keep(std::move(done)));
}

Routine VoiceKit::Keep(Finished done) {
  // Shared with the worker, whose own reference keeps it alive. The routine touches it again only
  // after the work is done.
  struct Made : Object {
    std::vector<int16_t> heard;
    std::string file;
    double seconds = 0;
  };
  Ref<Made> made = New<Made>();
  made->heard = std::exchange(heard_, {});
  const std::string sample = settings_.sample;
  Ref<Work> work = WorkerPool::Shared().Run([made, sample] {
    made->file = sample.empty() ? WriteSound(made->heard, 1, Microphone::rate) : Files::Read(sample);
    // Loads the finished file back to measure its length, which works for a sample file as well.
    Ref<AudioClip> clip = New<AudioClip>();
    clip->Load(made->file);
    made->seconds = clip->Length();
  });
  co_await work;

  // Rounds to whole seconds, but gives at least 1: 2.4 becomes 2, and 2.5 becomes 3.
  VoiceRecording recording{
      .seconds = std::max(1, int(made->seconds + 0.5)), .text = settings_.words, .size = made->file.size()};
  constexpr double shortest = 0.5;  // seconds; shorter recordings are accidental taps
  // An error in the work is reported as too short as well. `done` then gets this status without an
  // upload.
  if (!work->Error().empty() || made->seconds < shortest) recording.status = VoiceTooShort;
  if (recording.status == VoiceDone) {
    recording.path = PathOf(made->file);
    work = WorkerPool::Shared().Run([made, path = recording.path] { Files::Write(path, made->file); });
    co_await work;
    std::vector<std::string> headers{"Content-Type: audio/ogg"};
    if (!settings_.key.empty())
      headers.insert(headers.end(),
          {"Voice-Key: " + settings_.key, "Voice-Signature: " + Signature(settings_.secret, made->file)});
    Ref<WebRequest> sent = WebRequest::Post(service, made->file, headers, limits);
    co_await sent;
    if (sent->Failed()) LogWarning("a recording cannot be sent: " + sent->Error());
    recording.status = sent->Failed() ? VoiceNoService : VoiceDone;
    recording.address = std::string(Trim(sent->Text()));
  }
  done.CallGuarded(recording);
}

// ---- other players' recordings

void VoiceKit::Fetch(const std::string& address, Fetched done) { StartRoutine(Download(address, std::move(done))); }

// Takes the address by value, because the caller's string may be gone when the routine goes on
// after a wait.
Routine VoiceKit::Download(std::string address, Fetched done) {
  const std::string path = PathOf(address), site = SiteOf(address);
  // An address without a site is refused even if `service` has none either.
  int status = !site.empty() && site == SiteOf(service) ? VoiceDone : VoiceNoAddress;
  if (status == VoiceDone && !Files::Exists(path)) {
    Ref<WebRequest> got = WebRequest::Get(address, limits);
    co_await got;
    status = got->Failed() ? VoiceNoService : VoiceDone;
    if (got->Failed()) {
      LogInfo("a recording does not come: " + got->Error());
    } else {
      Ref<Work> work = WorkerPool::Shared().Run([=] { Files::Write(path, got->Text()); });
      co_await work;
    }
  }
  // The path is given even after a failure, so the status has to be looked at first.
  done.CallGuarded(status, path);
}

void VoiceKit::Play(const std::string& path, Callback<void()> done) {
  if (played_) std::exchange(played_, {}).CallGuarded();  // only one recording plays at a time
  speaker_->Stop();
  try {
    Ref<AudioClip> clip = New<AudioClip>();
    clip->Load(Files::Read(path));
    speaker_->clip = clip;
    speaker_->Play();
  } catch (const std::exception& error) { LogInfo(std::string("a recording cannot be played: ") + error.what()); }
  // Also set after a failed load: the speaker is stopped by then, so `OnUpdate` reports the end as
  // usual.
  played_ = std::move(done);  // called in the next frame at the earliest
}
