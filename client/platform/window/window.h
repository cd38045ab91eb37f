#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/math.h"

// What the window has to tell, as it came. Points are pixels of the player's picture from its lower
// left corner, as cameras take them.
struct WindowEvent {
  enum class Kind {
    PointerDown,
    PointerMove,
    PointerUp,  // a mouse button or a finger
    Scroll,                               // `delta` in notches
    KeyDown,
    KeyUp,                       // `text` names the key: "A", "Escape", "Left"
    Text,                                 // typed, as the keyboard layout and input method made it
    Composing,                            // not final yet; empty when it has ended
    Resized,
    Hidden,
    Shown,
    Quit
  } kind;
  int pointer = 0;  // 0 is the mouse, fingers count from 1
  int button = 0;   // of the mouse: 0 left, 1 middle, 2 right
  Vec2 at{0}, delta{0};
  std::string text;
  bool repeated = false;  // a key that is being held
};

struct WindowOptions {
  std::string title = "game";
  int width = 1280, height = 720;
  bool headless = false;    // drawn in memory; needs no display
  bool fullScreen = false;
  int samples = 0;          // a pixel; 0: what the machine does with ease
};

// The window and its drawing context. While it is open, GraphicsDevice::Current() draws into it.
// One at a time; it can be opened and closed as often as one likes.
class Window {
 public:
  // Throws std::runtime_error that says what is missing: no display, no OpenGL ES 3.
  explicit Window(const WindowOptions& options = {});
  ~Window();
  Window(const Window&) = delete;

  // What drivers read there. A window sets it by itself; whoever starts threads before it calls this first, since
  // nobody may read the environment while it changes.
  static void SetEnvironment(bool headless);

  std::vector<WindowEvent> TakeEvents();  // since the last call
  Vec2 Size() const;                      // in pixels
  void SetSize(Vec2 size);
  void StartDrawingAnew();  // after the driver has given up: TakeEvents does so by itself
  Vec4 SafeArea() const { return Vec4(0); }  // what notches take at the left, foot, right and top; desktops have none
  // where text is being entered, in pixels of the picture; none: nowhere
  void SetTyping(const std::optional<Box2>& area);

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};
