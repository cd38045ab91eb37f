#pragma once
#include <GLES3/gl3.h>

// The picture taken from the sun, for shadows.
class GlShadows {
 public:
  ~GlShadows() { Free(); }
  void Begin(int pixels);  // starts drawing into it
  void End();              // ends drawing; shaders can read it from now on

 private:
  void Free();
  GLuint texture_ = 0, frame_ = 0;
  int pixels_ = 0;
};
