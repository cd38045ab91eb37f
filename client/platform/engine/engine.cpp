#include "platform/engine/engine.h"

#include <chrono>
#include <optional>
#include <thread>

#include "platform/anim/animator.h"
#include "platform/audio/audio.h"
#include "platform/device/preferences.h"
#include "platform/device/threads.h"
#include "platform/draw/camera.h"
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
  bool quit = false;
  int undrawn = 0;  // frames in a row
  Moment lastFrame;
} state;

// A fast game has nobody who looks at every frame; pictures are drawn when they are taken. Frames in
// between leave their time to servers and other threads.
void Draw() {
  using namespace std::chrono_literals;
  if (!state.options.fast || ++state.undrawn == 10) state.undrawn = 0, Cameras::DrawAll();
  else std::this_thread::sleep_for(8ms);
}
}  // namespace

void Engine::Start(const EngineOptions& options) {
  state.options = options;
  state.quit = false, state.exitCode = 0;
  state.window.emplace(WindowOptions{.title = options.title, .width = options.width, .height = options.height, .headless = options.headless});
  SafeArea::Set(state.window->SafeArea());
  state.lastFrame = std::chrono::steady_clock::now();
}

void Engine::Stop() {
  Scene::Stop();
  Audio::Stop();
  Preferences::Flush();
  state.window.reset();
}

void Engine::Frame(double seconds) {
  FrameClock::Advance(seconds);
  for (const WindowEvent& event : PassInputOn(*state.window))
    if (event.kind == WindowEvent::Kind::Quit) Quit();
  MainThread::Deliver();
  Pointers::Deliver();
  Physics::Step();
  Scene::Update();        // managers first: they were made before everything else
  Scene::StepRoutines();
  Animators::Step(FrameClock::FrameTime());
  Canvases::LayOut();
  Scene::TellSizes();
  Scene::LateUpdate();    // sees this frame's poses and layout
  Scene::EndLeaving();
  Canvases::LayOut();
  Audio::Step();
  Draw();
  Scene::StepRoutines(Routine::Stage::EndOfFrame);
  Scene::FreeMemory();
  Preferences::Step();
}

void Engine::RunFrame() {
  std::chrono::duration<double> length(1.0 / state.framesPerSecond);
  if (state.options.fast) return Frame(1.0 / 30);
  auto next = state.lastFrame + std::chrono::duration_cast<std::chrono::steady_clock::duration>(length);
  std::this_thread::sleep_until(next);
  Moment now = std::chrono::steady_clock::now();
  std::chrono::duration<double> passed = now - std::exchange(state.lastFrame, now);
  Frame(std::min(passed.count(), 0.3333));  // after a long halt the game goes on where it was
}

void Engine::SetSize(int width, int height) { state.window->SetSize({width, height}); }
void Engine::SetFrameRate(int framesPerSecond) { state.framesPerSecond = std::clamp(framesPerSecond, 1, 240); }
void Engine::Quit(int exitCode) { state.quit = true, state.exitCode = exitCode; }
bool Engine::HasQuit() { return state.quit; }
int Engine::ExitCode() { return state.exitCode; }
