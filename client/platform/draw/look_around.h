#pragma once

// A fast game without a window draws few frames: one now and then, and those that a picture is taken of. In between,
// Camera::Render only remembers the camera, and draws with the next such frame. The engine sets `now`.
struct UnseenGame {
  static inline bool now = false;
  // Does everything that Cameras::DrawAll does except drawing, such as telling nodes that they are visible.
  static void LookAround();
};
