#pragma once

// Screen recording, for the button in the settings. No platform supports it.
struct ReplayKitManager {
  static void StartAndStopRecording() {}  // lasting
};
