#pragma once

// For a game that nobody watches. Few of its frames are drawn, besides those that a picture is taken of. Camera::Render
// then waits for the next drawn frame, such as for a figure on a panel. The frame loop sets it.
struct UnseenGame {
  static inline bool now = false;
  // Does everything that Cameras::DrawAll does except drawing, such as telling nodes that they are visible.
  static void LookAround();
};
