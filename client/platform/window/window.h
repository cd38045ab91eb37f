#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/math.h"

// An event of the window. Points are pixels of the player's picture from its lower left corner, as for cameras.
struct WindowEvent {
  enum class Kind {
    PointerDown,
    PointerMove,
    PointerUp,  // of a mouse button or a finger
    Scroll,     // `delta` is in notches
    KeyDown,
    KeyUp,  // `text` is the key's name: "A", "Escape", "Left"
    Text,       // text from the keyboard layout or input method
    Composing,  // unfinished text of an input method; empty at its end
    Resized,
    Hidden,
    Shown,
    FocusLost,  // the player has turned to another window
    Quit
  } kind;
  int pointer = 0;  // 0 is the mouse, fingers start at 1
  int button = 0;   // of the mouse: 0 left, 1 middle, 2 right
  Vec2 at{0}, delta{0};
  std::string text;
  std::string place;      // the name that this key has on a US keyboard: the French "Z" lies at "W"
  bool repeated = false;  // the key is held down
};

struct WindowOptions {
  std::string title = "game";
  std::string icon;  // a PNG file
  int width = 1280, height = 720;
  bool headless = false;  // draws in memory, without a display
  bool fullScreen = false;
  int samples = 0;        // per pixel; 0: what the machine can easily do
};

// The window and its graphics device. While it is open, GraphicsDevice::Current() draws into it. Only one window can
// be open at a time.
class Window {
 public:
  // Throws std::runtime_error with the reason, such as no display or no OpenGL ES 3.
  explicit Window(const WindowOptions& options = {});
  ~Window();
  Window(const Window&) = delete;

  // Sets environment variables for drivers. Opening a window does this, too. Programs that start threads earlier
  // must call it first, because changing the environment isn't thread-safe.
  static void SetEnvironment(bool headless);

  std::vector<WindowEvent> TakeEvents();  // events since the last call
  Vec2 Size() const;                      // in pixels
  void SetSize(Vec2 size);
  void StartDrawingAnew();  // replaces a failed graphics device; TakeEvents calls it when needed
  // Space that notches take at the left, bottom, right and top; desktops have none.
  Vec4 SafeArea() const { return Vec4(0); }
  // The area where text is entered, in pixels of the picture. None turns text input off.
  void SetTyping(const std::optional<Box2>& area);

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};
