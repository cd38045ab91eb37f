#pragma once
#include <string>
#include <string_view>

// Small values that outlast the run, by name: switches, volumes, the last role. Kept in memory and
// written a moment after a change, so they may be set every frame. A value of another kind than
// the one asked for reads as the fallback. A damaged file is set aside, and all values are the
// fallbacks again. Any thread.
class Preferences {
 public:
  static int GetInt(std::string_view name, int fallback = 0);
  static float GetFloat(std::string_view name, float fallback = 0);
  static std::string GetString(std::string_view name, std::string_view fallback = "");
  static void SetInt(std::string_view name, int value);
  static void SetFloat(std::string_view name, float value);
  static void SetString(std::string_view name, std::string_view value);
  static bool Has(std::string_view name);
  static void Delete(std::string_view name);

  static void Flush();   // on the disk when it returns; a failure is logged
  static void Step();    // for the frame loop: writes changes that are a second old, on a worker thread
  static void Reload();  // forgets what was not flushed; for another data folder
};
