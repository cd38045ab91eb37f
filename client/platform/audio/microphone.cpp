/*
 * Records through OpenAL's capture interface: opening starts the recording, the caller collects
 * samples from time to time, and destruction stops and closes the device.
 */
#include "platform/audio/microphone.h"

#include <AL/al.h>
#include <AL/alc.h>

std::unique_ptr<Microphone> Microphone::Open() {
  // The buffer holds rate * 2 = 32000 samples, two seconds of sound.
  ALCdevice* device = alcCaptureOpenDevice(nullptr, rate, AL_FORMAT_MONO16, rate * 2);
  if (!device) return nullptr;
  alcCaptureStart(device);
  return std::unique_ptr<Microphone>(new Microphone(device));
}

Microphone::~Microphone() {
  alcCaptureStop(static_cast<ALCdevice*>(device_));
  alcCaptureCloseDevice(static_cast<ALCdevice*>(device_));
}

void Microphone::Take(std::vector<int16_t>& samples) {
  int ready = 0;
  alcGetIntegerv(static_cast<ALCdevice*>(device_), ALC_CAPTURE_SAMPLES, 1, &ready);
  if (ready <= 0) return;
  const size_t before = samples.size();
  samples.resize(before + size_t(ready));
  alcCaptureSamples(static_cast<ALCdevice*>(device_), samples.data() + before, ready);
}
