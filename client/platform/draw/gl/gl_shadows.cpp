/*
 * Draws depth into a square texture that shaders then compare against. Begin creates the texture
 * and its framebuffer when the size changes, and prepares them for drawing; End hands the texture
 * to the shadow unit. The framebuffer and viewport stay as Begin set them, so the caller must set
 * its own after End.
 */
#include "platform/draw/gl/gl_shadows.h"

#include "platform/draw/gl/gl_program.h"

// GL ignores the name 0, so this also works before the first Begin.
void GlShadows::Free() {
  glDeleteTextures(1, &texture_);
  glDeleteFramebuffers(1, &frame_);
}

void GlShadows::Begin(int pixels) {
  if (pixels_ != pixels) {
    Free();
    pixels_ = pixels;
    glGenTextures(1, &texture_);
    glBindTexture(GL_TEXTURE_2D, texture_);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT16, pixels, pixels);
    for (GLenum way : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, way, GL_LINEAR);
    for (GLenum edge : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, edge, GL_CLAMP_TO_EDGE);
    // A shader gets the result of a depth comparison instead of the depth itself.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glGenFramebuffers(1, &frame_);
    glBindFramebuffer(GL_FRAMEBUFFER, frame_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture_, 0);
    const GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
    glReadBuffer(GL_NONE);
  }
  glActiveTexture(GL_TEXTURE0 + GlProgram::ShadowUnit);  // unbound, because it must not be read while it is drawn
  glBindTexture(GL_TEXTURE_2D, 0);
  glActiveTexture(GL_TEXTURE0);
  glBindFramebuffer(GL_FRAMEBUFFER, frame_);
  glViewport(0, 0, pixels, pixels);
  // glClear obeys the depth mask; with it off, the previous picture would remain.
  glDepthMask(true);
  glClear(GL_DEPTH_BUFFER_BIT);
  // Pushes the drawn depths slightly away, so that lit surfaces do not shadow themselves.
  glEnable(GL_POLYGON_OFFSET_FILL);
  glPolygonOffset(1.5f, 2);
}

void GlShadows::End() {
  glDisable(GL_POLYGON_OFFSET_FILL);
  glActiveTexture(GL_TEXTURE0 + GlProgram::ShadowUnit);
  glBindTexture(GL_TEXTURE_2D, texture_);
  glActiveTexture(GL_TEXTURE0);
}
