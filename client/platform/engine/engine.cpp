#include "platform/engine/engine.h"

#include <chrono>
#include <optional>
#include <thread>

#include "base/watched_step.h"
#include "platform/anim/animator.h"
#include "platform/audio/audio.h"
#include "platform/device/credential_store.h"
#include "platform/device/frame_time.h"
#include "platform/device/preferences.h"
#include "platform/device/threads.h"
#include "platform/draw/camera.h"
#include "platform/draw/look_around.h"
#include "platform/input/window_input.h"
#include "platform/physics/physics.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/pointer.h"
#include "platform/widgets/safe_area.h"
#include "platform/window/window.h"

using Moment = std::chrono::steady_clock::time_point;

namespace {
struct State {
  EngineOptions options;
  std::optional<Window> window;
  int framesPerSecond = 30, exitCode = 0;
  bool quit = false, hurries = false, hidden = false;
  int frames = 0;
  Moment lastFrame, nextDrawing;
  double worked = 0;  // in milliseconds
  auto FrameLength() const {
    return std::chrono::duration_cast<Moment::duration>(std::chrono::duration<double>(1.0 / framesPerSecond));
  }
} state;

// Draws a frame if it is due. Games with the option `fast` draw only one frame in ten, and without a window one in 60,
// which is two seconds. A hidden window draws once a second. While the game hurries, drawing takes a third of the time
// at most and leaves the rest to other threads.
void Draw() {
  using namespace std::chrono_literals;
  const Moment now = std::chrono::steady_clock::now();
  // Between drawings, a fast game pauses for servers that run on their own time.
  if (state.options.fast && ++state.frames % 10) {
    if (!FrameTime::stands) std::this_thread::sleep_for(8ms);
    return;
  }
  if (!state.options.fast && state.hurries && now < state.nextDrawing) return std::this_thread::sleep_for(1ms);
  if (UnseenGame::now && state.frames % 60) return UnseenGame::LookAround();
  if (state.hidden && ++state.frames % state.framesPerSecond) return UnseenGame::LookAround();
  Cameras::DrawAll();
  const Moment end = std::chrono::steady_clock::now();
  state.nextDrawing = std::max(now + state.FrameLength(), end + 2 * (end - now));
}
}  // namespace

void Engine::Start(const EngineOptions& options) {
  state.options = options;
  Texture::decodesLater = !options.fast;
  UnseenGame::now = options.fast && options.headless;
  state.quit = state.hurries = state.hidden = false;
  state.exitCode = 0;
  Window::SetEnvironment(options.headless);
  if (!options.fast) Audio::Open();  // not in fast games, because a sound card plays in real time
  state.window.emplace(WindowOptions{.title = options.title,
      .icon = options.icon,
      .width = options.width,
      .height = options.height,
      .headless = options.headless});
  SafeArea::Set(state.window->SafeArea());
  state.lastFrame = std::chrono::steady_clock::now();
}

void Engine::Stop() {
  Scene::Stop();
  Audio::Stop();
  Preferences::Flush();
  CredentialStore::Flush();
  state.window.reset();
}

void Engine::Frame(double seconds) {
  const WatchedStep step("a frame");
  const double begin = OwnTime();
  FrameClock::Advance(seconds);
  for (const WindowEvent& event : PassInputOn(*state.window)) {
    if (event.kind == WindowEvent::Kind::Quit) Quit();
    if (event.kind == WindowEvent::Kind::Hidden || event.kind == WindowEvent::Kind::Shown)
      state.hidden = event.kind == WindowEvent::Kind::Hidden;
  }
  MainThread::Deliver();
  Pointers::Deliver();
  Physics::Step();
  Scene::Update();      // managers come first, because they were created first
  Scene::StepRoutines();
  Animators::Step(FrameClock::FrameTime());
  Canvases::LayOut();
  Scene::TellSizes();
  Scene::LateUpdate();  // after this frame's poses and layout are ready
  Scene::EndLeaving();
  Canvases::LayOut();
  Audio::Step();
  const double drawing = OwnTime();
  Draw();
  const double drawn = OwnTime();
  Scene::StepRoutines(Routine::Stage::EndOfFrame);
  Scene::FreeMemory();
  Preferences::Step();
  state.worked += OwnTime() - drawn + drawing - begin;
}

void Engine::RunFrame() {
  if (state.options.fast) return Frame(1.0 / 30);
  if (!state.hurries) std::this_thread::sleep_until(state.lastFrame + state.FrameLength());
  Moment now = std::chrono::steady_clock::now();
  std::chrono::duration<double> passed = now - std::exchange(state.lastFrame, now);
  Frame(std::min(passed.count(), 0.3333));  // after a long pause, the game continues where it was
}

void Engine::SetSize(int width, int height) { state.window->SetSize({width, height}); }
void Engine::SetFrameRate(int framesPerSecond) { state.framesPerSecond = std::clamp(framesPerSecond, 1, 240); }
void Engine::Hurry(bool hurries) { state.hurries = hurries; }
double Engine::Worked() { return state.worked; }
double Engine::OwnTime() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}
bool Engine::IsHidden() { return state.hidden; }
void Engine::Quit(int exitCode) {
  state.quit = true;
  state.exitCode = exitCode;
}
bool Engine::HasQuit() { return state.quit; }
int Engine::ExitCode() { return state.exitCode; }
