#pragma once
#include <string_view>

// Every sound belongs to a group: Default, Voice, Fight, Environment or Music. Each group has one setting, such as
// "Music:Volume", in decibels: 0 is full volume, -80 and below is silent. Unknown names change nothing and read as 0.
class AudioMixer {
 public:
  static bool HasGroup(std::string_view group);
  static void SetFloat(std::string_view name, float value);
  static float GetFloat(std::string_view name);
  // Changes the value to `value` evenly over `seconds`. SetFloat ends the fade.
  static void Fade(std::string_view name, float value, double seconds);

  static float Gain(std::string_view group);  // the factor for samples; 1 for an unknown group
  static void Step();  // called by Audio::Step
  static void Reset();
};
