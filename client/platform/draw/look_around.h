#pragma once

// A game that nobody looks at: few of its frames are drawn, and those of which a picture is taken. Cameras that others
// tell to draw, for a figure on a panel, do it then as well. Set by the frame loop.
struct UnseenGame {
  static inline bool now = false;
  static void LookAround();  // what Cameras::DrawAll does besides, such as telling nodes that they are in sight
};
