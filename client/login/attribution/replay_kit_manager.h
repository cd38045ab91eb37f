#pragma once

// Recording of the screen, for the button in the settings. No host of this game offers it.
struct ReplayKitManager {
  static void StartAndStopRecording() {}  // lasting
};
