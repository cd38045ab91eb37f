#pragma once
#include <string>

// Runs the engine: opens the window, or a picture in memory, and runs frames. Frame calls every step of a frame by
// name, in a fixed order that other code relies on.
struct EngineOptions {
  std::string title, icon;  // `icon` is a PNG file
  int width = 1280, height = 720;
  bool headless = false;  // no window; the picture can still be read
  bool fast = false;      // each frame lasts 1/30 s of game time and starts at once
};

class Engine {
 public:
  static void Start(const EngineOptions& options);  // throws if the window can't be opened
  static void Stop();  // ends the scene and clears all state, so that Start works again

  static void Frame(double seconds);
  static void RunFrame();  // runs one frame for the time that has passed; waits if the frame rate requires it
  static void SetSize(int width, int height);  // of the window
  static void SetFrameRate(int framesPerSecond);
  static void Hurry(bool hurries);  // for loading screens: frames don't wait, and few of them are drawn

  static double Worked();  // milliseconds that its thread has worked in all frames, without drawing
  static double OwnTime();  // processor time of the calling thread, so other programs don't change it

  static bool IsHidden();  // true if the window is hidden or minimised
  static void Quit(int exitCode = 0);  // after the current frame
  static bool HasQuit();
  static int ExitCode();
};
