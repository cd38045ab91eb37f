#pragma once
#include <string>
#include <string_view>

// Saves small values by name: switches, volumes, the last role. They are kept in memory and written shortly after a
// change, so they may be set every frame. If a value has another type than the one asked for, the fallback is
// returned. A damaged file is set aside, and all values return to their fallbacks. Any thread.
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

  static void Flush();   // writes to disk before it returns; a failure is logged
  static void Step();    // for the frame loop: a worker thread writes changes that are a second old
  static void Reload();  // drops unsaved changes; used when the data folder changes
};
