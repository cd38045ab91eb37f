#pragma once
#include <string_view>

// Every sound belongs to one of the groups Default, Voice, Fight, Environment and Music. Each has
// one value that settings can turn, "Music:Volume", in decibels: 0 is full, -80 and less silent.
// Unknown names change nothing and read as 0.
class AudioMixer {
 public:
  static bool HasGroup(std::string_view group);
  static void SetFloat(std::string_view name, float value);
  static float GetFloat(std::string_view name);
  // Goes there evenly over so many seconds; setting the value ends it.
  static void Fade(std::string_view name, float value, double seconds);

  static float Gain(std::string_view group);  // what samples are multiplied with; 1 for an unknown group
  static void Step();   // by Audio::Step
  static void Reset();
};
