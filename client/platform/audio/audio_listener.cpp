/*
 * Keeps the enabled listeners in the order in which they were shown, so that the one before takes
 * over when the last is hidden.
 */
#include "platform/audio/audio_listener.h"

#include <vector>

REGISTER(AudioListener);

static std::vector<AudioListener*> shownOnes;

Ref<AudioListener> AudioListener::Current() { return shownOnes.empty() ? nullptr : shownOnes.back(); }
void AudioListener::OnEnable() { shownOnes.push_back(this); }
void AudioListener::OnDisable() { std::erase(shownOnes, this); }
