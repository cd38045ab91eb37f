#include "platform/audio/audio.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <cstdlib>
#include <future>

#include "base/clock.h"
#include "base/log.h"
#include "platform/audio/audio_listener.h"
#include "platform/audio/audio_mixer.h"
#include "platform/audio/audio_source.h"
#include "platform/audio/voice.h"
#include "platform/device/files.h"
#include "platform/scene/node.h"

namespace {
constexpr int mixRate = 44100;

struct SoundDevice {
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  LPALCRENDERSAMPLESSOFT render = nullptr;  // of a loopback device alone
  double owed = 0;                          // frames that have not been mixed yet
  std::vector<float> mixed;

  void Open(bool loopback) {
    if (!loopback && !(device = alcOpenDevice(nullptr))) {
      LogInfo("no sound card: the game plays without sound");
      loopback = true;
    }
    ALCint inMemory[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY,
        mixRate, ALC_HRTF_SOFT, ALC_FALSE, 0};
    if (loopback) {
      auto open = LPALCLOOPBACKOPENDEVICESOFT(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
      render = LPALCRENDERSAMPLESSOFT(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
      device = open(nullptr);
    }
    context = alcCreateContext(device, loopback ? inMemory : nullptr);
    alcMakeContextCurrent(context);
    alDistanceModel(AL_LINEAR_DISTANCE_CLAMPED);
    alDopplerFactor(0);
  }
  ~SoundDevice() {
    if (!device) return;
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(device);
  }
} sound;
std::future<void> opening;  // of the sound card, by another thread

// Without this, a machine without a sound card prints a page of complaints.
void ChooseDrivers() {
  if (!Files::FolderExists("/dev/snd")) setenv("ALSOFT_DRIVERS", "-alsa,-oss,-sndio,", 0);
}

void PlaceListener() {
  Ref<AudioListener> listener = AudioListener::Current();
  if (!listener) return;
  Vec3 place = listener->node->Position(), forward = listener->node->Forward(), up = listener->node->Up();
  float axes[] = {forward.x, forward.y, -forward.z, up.x, up.y, -up.z};  // the library's z comes towards the viewer
  alListener3f(AL_POSITION, place.x, place.y, -place.z);
  alListenerfv(AL_ORIENTATION, axes);
}
}  // namespace

void Audio::Open() {
  ChooseDrivers();
  opening = std::async(std::launch::async, [] { sound.Open(false); });
}
void OpenSound() {
  if (opening.valid()) opening.get();
  if (!sound.device) {
    ChooseDrivers();
    sound.Open(false);
  }
}

void Audio::UseLoopback() {
  if (!sound.device) sound.Open(true);
}
const std::vector<float>& Audio::Mixed() { return sound.mixed; }

void Audio::Step() {
  AudioMixer::Step();
  if (opening.valid() || !sound.device) return;  // no sound yet
  PlaceListener();
  AudioSource::FollowAll();
  if (!sound.render) return;
  sound.mixed.clear();
  sound.owed += double(FrameClock::RealFrameTime()) * mixRate;
  while (sound.owed >= 1) {  // in pieces, so that streams do not run dry in a long frame
    int frames = std::min(int(sound.owed), mixRate / 10);
    size_t place = sound.mixed.size();
    sound.mixed.resize(place + size_t(frames) * 2);
    sound.render(sound.device, sound.mixed.data() + place, frames);
    sound.owed -= frames;
    AudioSource::FollowAll();
  }
}

void Audio::Stop() {
  AudioSource::StopAll();
  AudioMixer::Reset();
}
