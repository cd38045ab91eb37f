/*
 * Keeps a volume in decibels for each group and moves it along fades in real time. SetFloat is a
 * fade without length, Step moves the running fades on, and Gain turns the current value into a
 * factor. Values are addressed with the ending ":Volume", while HasGroup and Gain take the bare
 * name of the group.
 */
#include "platform/audio/audio_mixer.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "base/clock.h"

namespace {
// A fade is running while `end` is later than `begin`; if they are equal, the value stands still.
struct Group {
  std::string_view name;
  float value = 0;
  float from = 0, to = 0;
  double begin = 0, end = 0;  // of a fade, in real time
};
Group groups[] = {{"Default"}, {"Voice"}, {"Fight"}, {"Environment"}, {"Music"}};

Group* Find(std::string_view name) {
  Group* group = std::ranges::find(groups, name, &Group::name);
  return group == std::end(groups) ? nullptr : group;
}
Group* OfValue(std::string_view name) {
  constexpr std::string_view end = ":Volume";
  return name.ends_with(end) ? Find(name.substr(0, name.size() - end.size())) : nullptr;
}
}  // namespace

bool AudioMixer::HasGroup(std::string_view group) { return Find(group); }

void AudioMixer::SetFloat(std::string_view name, float value) { Fade(name, value, 0); }

float AudioMixer::GetFloat(std::string_view name) {
  Group* group = OfValue(name);
  return group ? group->value : 0;
}

// Starts from the current value, so that a new fade can replace a running one without a jump. With
// 0 seconds the value changes at once, and Step leaves it alone.
void AudioMixer::Fade(std::string_view name, float value, double seconds) {
  Group* group = OfValue(name);
  if (!group) return;
  double now = FrameClock::RealNow();
  *group = {group->name, seconds > 0 ? group->value : value, group->value, value, now, now + seconds};
}

float AudioMixer::Gain(std::string_view name) {
  Group* group = Find(name);
  if (!group) return 1;
  // At -20 decibels the factor is 10^(-20 / 20) = 0.1. Values above 0 count as 0, so a group never
  // amplifies.
  return group->value <= -80 ? 0 : std::pow(10.0f, std::min(group->value, 0.0f) / 20);
}

void AudioMixer::Step() {
  double now = FrameClock::RealNow();
  for (Group& group : groups) {
    if (group.end <= group.begin) continue;
    // Two seconds into a fade of 8 seconds from 0 to -40, the share is 0.25 and the value -10. The
    // clamp makes a late step land exactly on the target.
    float share = float(std::clamp((now - group.begin) / (group.end - group.begin), 0.0, 1.0));
    group.value = std::lerp(group.from, group.to, share);
    if (share == 1) group.end = group.begin;
  }
}

void AudioMixer::Reset() {
  for (Group& group : groups) group = {group.name};
}
