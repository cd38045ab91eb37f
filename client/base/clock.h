#pragma once

// The clock of the frame loop. Animations, sounds and timers use its time. It advances only when a frame begins, so a
// test can run an hour in a second. Main thread only.
class FrameClock {
 public:
  static int Frame();                // number of the frame, from 1 on; 0 before the first one
  static double Now();               // seconds of game time, which stops while the scale is 0
  static float FrameTime();          // game time since the last frame
  static double RealNow();           // seconds since the start, whatever the scale
  static float RealFrameTime();
  static float Scale();
  static void SetScale(float scale);  // 0 pauses, 0.5 is slow motion; from the next frame on

  static void Advance(double realSeconds);  // called by the frame loop alone
  static void Reset();
};
