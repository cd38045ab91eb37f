#pragma once
#include <string>

// One run of the engine: the window, or a picture in memory, and the frames in their fixed order.
// Everything that happens in a frame is called here, by name; other code relies on that order.
struct EngineOptions {
  std::string title;
  int width = 1280, height = 720;
  bool headless = false;  // no window; the picture can still be read
  bool fast = false;      // every frame lasts 1/30 s and waits for nothing
};

class Engine {
 public:
  static void Start(const EngineOptions& options);  // throws what the window throws
  static void Stop();  // ends the scene and all state, so that another run can start

  static void Frame(double seconds);
  static void RunFrame();            // one frame of the length that has passed, no sooner than the rate allows
  static void SetSize(int width, int height);  // of the window
  static void SetFrameRate(int framesPerSecond);
  static void Hurry(bool hurries);  // while a player waits for something to load: frames don't wait, and few are drawn

  static double Worked();  // milliseconds of its own thread, in all frames, drawing aside
  static double OwnTime();  // of the thread that asks, however busy the machine is

  static bool IsHidden();  // the window is: the player does something else
  static void Quit(int exitCode = 0);  // after this frame
  static bool HasQuit();
  static int ExitCode();
};
