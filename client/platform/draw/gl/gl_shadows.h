#pragma once
#include <GLES3/gl3.h>

// The picture that the sun takes of a view: how far it reaches.
class GlShadows {
 public:
  ~GlShadows() { Free(); }
  void Begin(int pixels);  // what is drawn now goes into it
  void End();              // and shaders can read it from now on

 private:
  void Free();
  GLuint texture_ = 0, frame_ = 0;
  int pixels_ = 0;
};
