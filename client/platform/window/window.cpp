#include "platform/window/window.h"

#include <SDL.h>

#include <chrono>
#include <cstdlib>
#include <map>
#include <stdexcept>

#include "base/log.h"
#include "platform/device/files.h"
#include "platform/draw/gl/gl_device.h"
#include "platform/draw/png.h"

struct Window::Inside {
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  bool headless = false;
  std::map<SDL_FingerID, int> fingers;

  ~Inside() {
    GraphicsDevice::Use(nullptr);
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }
  Vec2 Size() const {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    return {width, height};
  }
  int Finger(SDL_FingerID id, bool ends);
  Vec2 InPicture(float x, float y) const;  // takes values from 0 to 1, with y downwards
  Vec2 FromMouse(float x, float y) const;
  void StartDrawing(int samples);
  bool isLost = false;  // the graphics driver has failed
  bool IsReset() const { return resetStatus && resetStatus() != 0; }  // the driver has lost all graphics data
  unsigned (*resetStatus)() = nullptr;  // none if the driver doesn't report this
  std::chrono::steady_clock::time_point nextRenewal;  // limits the attempts, in case the driver fails again
  void Add(const SDL_Event& event, std::vector<WindowEvent>& events);
  void AddPointer(const SDL_Event& event, std::vector<WindowEvent>& events);
};

// ---- opening the window

static int opened = 0;  // counts all windows so far
#ifdef __SANITIZE_ADDRESS__
// Drivers leak memory when they are unloaded. So programs that have opened a window are checked for wrong memory use,
// but not for leaks.
extern "C" int __lsan_is_turned_off() { return opened; }
#endif

static void Fail(const std::string& what) { throw std::runtime_error(what + ": " + SDL_GetError()); }

void Window::SetEnvironment(bool headless) {
  // Without a graphics card, the drawing threads of many games would block each other.
  if (headless) SDL_setenv("LP_NUM_THREADS", "0", false);
}

static void StartVideo(bool headless) {
  ++opened;
  Window::SetEnvironment(headless);
  SDL_SetMainReady();
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // reports fingers and mouse separately
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");  // shows the suggestions of an input method
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  if (headless) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  else SDL_ResetHint(SDL_HINT_VIDEODRIVER);
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
    Fail(headless ? "no drawing in memory" : "no display to open a window on");
  // Without a display, SDL draws in memory without an error, and the player would see no window.
  const char* wanted = SDL_GetHint(SDL_HINT_VIDEODRIVER);
  bool asked = headless || (wanted && std::string_view(wanted) == "offscreen");
  if (asked || std::string_view(SDL_GetCurrentVideoDriver()) != "offscreen") return;
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  throw std::runtime_error("no display to open a window on");
}

static void SetIcon(SDL_Window* window, const std::string& file) {
  Texture icon;
  ReadPng(Files::Read(file), icon);
  const int row = icon.width * 4;
  std::vector<uint8_t> pixels;
  for (int y = icon.height; y-- > 0;)  // SDL begins with the upper row
    pixels.insert(pixels.end(), icon.pixels.begin() + y * row, icon.pixels.begin() + (y + 1) * row);
  SDL_Surface* surface =
      SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), icon.width, icon.height, 32, row, SDL_PIXELFORMAT_RGBA32);
  SDL_SetWindowIcon(window, surface);
  SDL_FreeSurface(surface);
}

Window::Window(const WindowOptions& options) {
  StartVideo(options.headless);
  inside_ = std::make_unique<Inside>();
  inside_->headless = options.headless;
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // the picture has its own depth buffer
  Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  if (options.fullScreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
  constexpr int middle = SDL_WINDOWPOS_CENTERED;
  inside_->window = SDL_CreateWindow(options.title.c_str(), middle, middle, options.width, options.height, flags);
  if (!inside_->window) Fail("no window");
  if (!options.headless && !options.icon.empty()) Guarded([&] { SetIcon(inside_->window, options.icon); });
  SDL_StopTextInput();  // SDL turns it on, and an input method would take the keys that control the character
  SDL_DisableScreenSaver();
  inside_->StartDrawing(options.samples);
  Vec2 size = options.headless ? Vec2(options.width, options.height) : inside_->Size();
  GraphicsDevice::Current().SetSize(int(size.x), int(size.y));
}

Window::~Window() = default;

void Window::Inside::StartDrawing(int samples) {
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_RESET_NOTIFICATION, SDL_GL_CONTEXT_RESET_LOSE_CONTEXT);
  context = SDL_GL_CreateContext(window);
  if (!context) {  // not every driver reports resets
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_RESET_NOTIFICATION, SDL_GL_CONTEXT_RESET_NO_NOTIFICATION);
    context = SDL_GL_CreateContext(window);
  }
  if (!context) Fail("no OpenGL ES 3 to draw with");
  resetStatus = nullptr;
  for (const char* kind : {"KHR", "EXT"})
    if (!resetStatus && SDL_GL_ExtensionSupported(("GL_" + std::string(kind) + "_robustness").c_str()))
      resetStatus = reinterpret_cast<unsigned (*)()>(
          SDL_GL_GetProcAddress(("glGetGraphicsResetStatus" + std::string(kind)).c_str()));
  SDL_GL_SetSwapInterval(headless ? 0 : 1);
  GlWindow shown;
  shown.lost = [this] { isLost = true; };
  if (!headless) {
    shown.size = [this] { return Size(); };
    shown.show = [this] { SDL_GL_SwapWindow(window); };
  }
  GraphicsDevice::Use(MakeGlDevice(std::move(shown), samples));
}

// The settings that a new device takes over from the old one.
struct DrawingSettings {
  DrawingSettings() {
    GraphicsDevice& from = GraphicsDevice::Current();
    samples = from.samples, shaderDetail = from.shaderDetail, shadowDistance = from.shadowDistance;
    maxWidth = std::exchange(from.maxWidth, 0);  // removed first, because it would limit the size
    width = from.Width(), height = from.Height();
    globals = from.globals;
  }
  void Apply() const {
    GraphicsDevice& to = GraphicsDevice::Current();
    to.SetSize(width, height);
    to.samples = samples, to.maxWidth = maxWidth, to.shaderDetail = shaderDetail, to.shadowDistance = shadowDistance;
    to.globals = globals;
  }
  int width, height, samples, maxWidth, shaderDetail;
  float shadowDistance;
  ShaderValues globals;
};

// Replaces a failed graphics device. Everything drawn is also in the game's memory and is sent again when needed. If
// the driver isn't ready yet, the device that draws nothing keeps the settings until then.
void Window::StartDrawingAnew() {
  inside_->isLost = true;
  const DrawingSettings settings;
  GraphicsDevice::Use(nullptr);
  settings.Apply();
  SDL_GL_DeleteContext(std::exchange(inside_->context, nullptr));
  try {
    inside_->StartDrawing(settings.samples);
    settings.Apply();
    inside_->isLost = false;
  } catch (const std::exception& error) {
    LogErrorOnce(std::string("nothing is drawn until the driver is ready again: ") + error.what());
  }
}

// ---- size and text input

Vec2 Window::Size() const {
  // A window in memory keeps its first size. Only the size of the picture changes.
  if (inside_->headless) return {GraphicsDevice::Current().Width(), GraphicsDevice::Current().Height()};
  return inside_->Size();
}
void Window::SetSize(Vec2 size) {
  SDL_SetWindowSize(inside_->window, int(size.x), int(size.y));
  if (inside_->headless) GraphicsDevice::Current().SetSize(int(size.x), int(size.y));
}

void Window::SetTyping(const std::optional<Box2>& area) {
  if (!area) return SDL_StopTextInput();
  int width, height;
  SDL_GetWindowSize(inside_->window, &width, &height);
  GraphicsDevice& device = GraphicsDevice::Current();
  const Vec2 unit = Vec2(width, height) / Vec2(device.Width(), device.Height());
  const SDL_Rect place{
      int(area->x * unit.x), height - int(area->Top() * unit.y), int(area->width * unit.x), int(area->height * unit.y)};
  SDL_SetTextInputRect(&place);
  // A restart would discard the unfinished text of an input method.
  if (!SDL_IsTextInputActive() || SDL_HasScreenKeyboardSupport()) SDL_StartTextInput();
}

// ---- events

Vec2 Window::Inside::InPicture(float x, float y) const {
  return Vec2(x, 1 - y) * Vec2(GraphicsDevice::Current().Width(), GraphicsDevice::Current().Height());
}
Vec2 Window::Inside::FromMouse(float x, float y) const {
  int width = 1, height = 1;
  SDL_GetWindowSize(window, &width, &height);
  return InPicture(x / float(std::max(1, width)), y / float(std::max(1, height)));
}

int Window::Inside::Finger(SDL_FingerID id, bool ends) {  // returns a number for the finger: the lowest free one
  auto found = fingers.find(id);
  if (found == fingers.end()) {
    int number = 1;
    while (std::ranges::any_of(fingers, [&](auto& each) { return each.second == number; })) ++number;
    found = fingers.emplace(id, number).first;
  }
  int number = found->second;
  if (ends) fingers.erase(found);
  return number;
}

void Window::Inside::AddPointer(const SDL_Event& event, std::vector<WindowEvent>& events) {
  using enum WindowEvent::Kind;
  const auto& finger = event.tfinger;
  auto Finger = [&](WindowEvent::Kind kind) {
    Vec2 moved = InPicture(finger.dx, finger.dy) - InPicture(0, 0);
    events.push_back({kind, this->Finger(finger.fingerId, kind == PointerUp), 0, InPicture(finger.x, finger.y), moved});
  };
  switch (event.type) {
    case SDL_FINGERDOWN: return Finger(PointerDown);
    case SDL_FINGERMOTION: return Finger(PointerMove);
    case SDL_FINGERUP: return Finger(PointerUp);
    case SDL_MOUSEMOTION: {
      Vec2 at = FromMouse(float(event.motion.x), float(event.motion.y));
      Vec2 before = FromMouse(float(event.motion.x - event.motion.xrel), float(event.motion.y - event.motion.yrel));
      return events.push_back({PointerMove, 0, 0, at, at - before});
    }
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      if (event.button.button > 3) return;
      Vec2 at = FromMouse(float(event.button.x), float(event.button.y));
      return events.push_back(
          {event.type == SDL_MOUSEBUTTONDOWN ? PointerDown : PointerUp, 0, event.button.button - 1, at});
    }
    case SDL_MOUSEWHEEL: {
      Vec2 at = FromMouse(float(event.wheel.mouseX), float(event.wheel.mouseY));
      return events.push_back({Scroll, 0, 0, at, {event.wheel.preciseX, event.wheel.preciseY}});
    }
  }
}

// Names the key by its letter. Alphabets without Latin letters take the name from its place, so that Ctrl+V works.
static void NameKey(const SDL_Keysym& key, WindowEvent& event) {
  const bool isSign = key.sym > ' ' && !(key.sym & SDLK_SCANCODE_MASK) && key.sym != SDLK_DELETE;
  const char* place = SDL_GetScancodeName(key.scancode);
  event.text = isSign && key.sym > SDLK_DELETE ? place : SDL_GetKeyName(key.sym);
  event.place = isSign ? place : event.text;
}

void Window::Inside::Add(const SDL_Event& event, std::vector<WindowEvent>& events) {
  using enum WindowEvent::Kind;
  auto Plain = [&](WindowEvent::Kind kind, std::string text = "") {
    events.push_back({.kind = kind, .text = std::move(text)});
  };
  switch (event.type) {
    case SDL_QUIT: return Plain(Quit);
    case SDL_RENDER_DEVICE_RESET:  // a phone's driver was reset while the game was hidden
      isLost = true;
      return;
    case SDL_TEXTINPUT: return Plain(Text, event.text.text);
    case SDL_TEXTEDITING: return Plain(Composing, event.edit.text);
    case SDL_TEXTEDITING_EXT:  // for long texts
      Plain(Composing, event.editExt.text);
      return SDL_free(event.editExt.text);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      Plain(event.type == SDL_KEYDOWN ? KeyDown : KeyUp);
      NameKey(event.key.keysym, events.back());
      events.back().repeated = event.key.repeat;
      return;
    case SDL_WINDOWEVENT:
      switch (event.window.event) {
        case SDL_WINDOWEVENT_HIDDEN:
        case SDL_WINDOWEVENT_MINIMIZED: return Plain(Hidden);
        case SDL_WINDOWEVENT_SHOWN:
        case SDL_WINDOWEVENT_RESTORED: return Plain(Shown);
        case SDL_WINDOWEVENT_FOCUS_LOST: return Plain(FocusLost);
      }
      if (event.window.event != SDL_WINDOWEVENT_SIZE_CHANGED || headless) return;
      GraphicsDevice::Current().SetSize(int(Size().x), int(Size().y));
      return Plain(Resized);
    default: return AddPointer(event, events);
  }
}

std::vector<WindowEvent> Window::TakeEvents() {
  std::vector<WindowEvent> events;
  for (SDL_Event event; SDL_PollEvent(&event);) inside_->Add(event, events);
  const auto now = std::chrono::steady_clock::now();
  if (now < inside_->nextRenewal || (!inside_->isLost && !inside_->IsReset())) return events;
  inside_->nextRenewal = now + std::chrono::seconds(1);
  StartDrawingAnew();
  return events;
}
