#include "base/clock.h"

namespace {
struct State {
  int frame = 0;
  double now = 0, realNow = 0;
  float frameTime = 0, realFrameTime = 0, scale = 1;
} clockState;
}  // namespace

int FrameClock::Frame() { return clockState.frame; }
double FrameClock::Now() { return clockState.now; }
float FrameClock::FrameTime() { return clockState.frameTime; }
double FrameClock::RealNow() { return clockState.realNow; }
float FrameClock::RealFrameTime() { return clockState.realFrameTime; }
float FrameClock::Scale() { return clockState.scale; }
void FrameClock::SetScale(float scale) { clockState.scale = scale < 0 ? 0 : scale; }

void FrameClock::Advance(double realSeconds) {
  double gameSeconds = realSeconds * clockState.scale;
  ++clockState.frame;
  clockState.now += gameSeconds;
  clockState.realNow += realSeconds;
  clockState.frameTime = float(gameSeconds);
  clockState.realFrameTime = float(realSeconds);
}
void FrameClock::Reset() { clockState = {}; }
