#include "platform/audio/audio.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <SDL_audio.h>

#include <algorithm>
#include <chrono>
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

// Mixes all playing sounds in memory.
struct SoundLibrary {
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  LPALCRENDERSAMPLESSOFT render = nullptr;
  double owed = 0;  // frames that are still to be mixed
  std::vector<float> mixed;

  void Open() {
    // Without this, a machine without a sound card prints a page of errors.
    if (!Files::FolderExists("/dev/snd")) setenv("ALSOFT_DRIVERS", "-alsa,-oss,-sndio,", 0);
    const ALCint inMemory[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT,
        ALC_FREQUENCY, mixRate, ALC_HRTF_SOFT, ALC_FALSE, 0};
    const auto open = LPALCLOOPBACKOPENDEVICESOFT(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    render = LPALCRENDERSAMPLESSOFT(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    device = open(nullptr);
    context = alcCreateContext(device, inMemory);
    alcMakeContextCurrent(context);
    alDistanceModel(AL_LINEAR_DISTANCE_CLAMPED);
    alDopplerFactor(0);
  }
  void MixFrame() {
    owed += double(FrameClock::RealFrameTime()) * mixRate;
    while (owed >= 1) {  // in pieces, so that streams don't run dry in a long frame
      const int frames = std::min(int(owed), mixRate / 10);
      const size_t place = mixed.size();
      mixed.resize(place + size_t(frames) * 2);
      render(device, mixed.data() + place, frames);
      owed -= frames;
      AudioSource::FollowAll();
    }
  }
  ~SoundLibrary() {
    if (!device) return;
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(device);
  }
} sound;

// Plays the mixed sound. Sounds don't depend on the card. If it disappears, such as an unplugged headset, they go on,
// and the game looks for it until it is back.
class SoundCard {
 public:
  void Open() {  // on another thread, because opening takes a moment
    opening_ = std::async(std::launch::async, [] {
      SDL_AudioQuit();  // needed because drivers don't always find a sound server that has restarted
      if (SDL_AudioInit(nullptr) != 0 || SDL_GetNumAudioDevices(false) == 0) return SDL_AudioDeviceID(0);
      const SDL_AudioSpec wanted{
          .freq = mixRate, .format = AUDIO_F32SYS, .channels = 2, .samples = 1024, .callback = &Fill};
      return SDL_OpenAudioDevice(nullptr, false, &wanted, nullptr, 0);
    });
  }
  void Close() {
    if (opening_.valid()) opening_.get();
    SDL_AudioQuit();
    card_ = 0;
    isLost_ = false;
  }
  ~SoundCard() { Close(); }

  bool TakesSound() {
    using namespace std::chrono_literals;
    const auto now = std::chrono::steady_clock::now();
    if (opening_.valid()) {
      if (opening_.wait_for(0s) != std::future_status::ready) return false;
      card_ = opening_.get();
      if (card_) SDL_PauseAudioDevice(card_, false);
      else if (!isLost_) LogInfo("no sound card: the game plays without sound");
      nextTry_ = now + 3s;
    }
    if (card_ && SDL_GetAudioDeviceStatus(card_) != SDL_AUDIO_STOPPED) return true;
    if (const SDL_AudioDeviceID lost = std::exchange(card_, 0)) {
      SDL_PauseAudioDevice(lost, true);  // otherwise SDL goes on asking for sound, and all sounds play twice as fast
      LogInfo("the sound card has gone");
      isLost_ = true;
    }
    if (isLost_ && now >= nextTry_) Open();
    return false;
  }

 private:
  static void Fill(void*, uint8_t* to, int bytes) { sound.render(sound.device, to, bytes / int(2 * sizeof(float))); }
  std::future<SDL_AudioDeviceID> opening_;
  SDL_AudioDeviceID card_ = 0;
  bool isLost_ = false;
  std::chrono::steady_clock::time_point nextTry_;
} card;

void PlaceListener() {
  Ref<AudioListener> listener = AudioListener::Current();
  if (!listener) return;
  Vec3 place = listener->node->Position(), forward = listener->node->Forward(), up = listener->node->Up();
  float axes[] = {forward.x, forward.y, -forward.z, up.x, up.y, -up.z};  // the library's z points towards the viewer
  alListener3f(AL_POSITION, place.x, place.y, -place.z);
  alListenerfv(AL_ORIENTATION, axes);
}
}  // namespace

void OpenSound() {
  if (!sound.device) sound.Open();
}
void Audio::Open() {
  OpenSound();
  card.Open();
}
void Audio::Close() { card.Close(); }

const std::vector<float>& Audio::Mixed() { return sound.mixed; }

void Audio::Step() {
  AudioMixer::Step();
  if (!sound.device) return;  // sound has not been opened yet
  PlaceListener();
  AudioSource::FollowAll();
  sound.mixed.clear();
  if (!card.TakesSound()) sound.MixFrame();
}

void Audio::Stop() {
  AudioSource::StopAll();
  AudioMixer::Reset();
}
