/*
 * Draws views with OpenGL ES 3 into textures and shows the player's picture in the window. Draw
 * chooses the framebuffer, sends the view's data, clears, hands the items to GlList and finally
 * merges several samples into the target's texture. While SunView is taking its picture, Draw
 * fills the shadow picture instead, and later views get the matrix for it from `toShadow_`.
 * Present copies the picture to framebuffer 0, sweeps old copies and checks for errors; once
 * `lost_` is set, Draw and Present do nothing more.
 */
#include "platform/draw/gl/gl_device.h"

#include <stdexcept>

#include "base/clock.h"
#include "platform/draw/compressed_texture.h"
#include "platform/draw/gl/gl_list.h"
#include "platform/draw/gl/gl_shadows.h"
#include "platform/draw/sun_view.h"

namespace {
// The order of the fields must match the shaders. Only Mat4 and Vec4 occur, so no padding falls
// between them.
struct ViewData {  // the layout of the block "View" in the shaders
  Mat4 toView, toClip;
  Vec4 eye, toSun, sun, sky, ground, fog, fogReach, skyLow, skyMiddle, skyTop;
  Mat4 toShadow;
};
Vec4 Times(Color color, float share) { return {color.r * share, color.g * share, color.b * share, color.a}; }

class GlDevice : public GraphicsDevice {
 public:
  explicit GlDevice(GlWindow window) : window_(std::move(window)) {
    glGenBuffers(1, &viewBuffer_);
    glVertexAttrib4f(4, 1, 1, 1, 1);  // the default colour, for meshes without colours
  }
  ~GlDevice() override { glDeleteBuffers(1, &viewBuffer_); }
  void Draw(View& view) override;
  void Present() override;
  void WarmUp() override { isCold_ = true; }
  Ref<Texture> Read(Ref<RenderTexture> target) override;

 private:
  // Takes over the current size and sample count at each call; GetTarget then rebuilds the storage
  // if they have changed.
  RenderTexture& Picture() {  // the player's picture
    picture_->width = Width();
    picture_->height = Height();
    picture_->samples = samples;
    picture_->takesOneView = false;
    return *picture_;
  }
  void SendView(const View& view);
  void DrawShadows(const View& view);
  void Clear(const View& view);
  static DrawItem SkyItem();
  void CheckErrors();
  bool MakeShader();

  GlWindow window_;
  Ref<RenderTexture> picture_ = New<RenderTexture>();
  GlPrograms programs_;
  GlTextures textures_;
  // Refers to the two members above, which must therefore be declared before it and be destroyed
  // after it.
  GlList list_{programs_, textures_};
  GlShadows shadows_;
  Mat4 toShadow_{1};  // from the world to the sun's picture, whose coordinates go from 0 to 1
  GLuint viewBuffer_ = 0;
  // `frame_` counts the calls of Present while shaders may be missing, `turn_` is the period of 60
  // frames that was swept last.
  int frame_ = 0, turn_ = 0;
  bool lost_ = false, isCold_ = false;  // isCold_: shaders may be missing
};

// ---- drawing a view

void GlDevice::Draw(View& view) {
  if (lost_) return;
  programs_.detail = shaderDetail;
  // False while the shadow picture is being taken, so that programs do not read the picture they
  // draw into.
  programs_.shadows = SunView::Now() == SunView::Step::Taken;
  if (SunView::Now() == SunView::Step::Taking) return DrawShadows(view);
  const RenderTexture& into = view.target ? *view.target : Picture();
  GlTextures::Kept& target = textures_.GetTarget(into);
  const GLuint many = textures_.ManyFrame(target, into.takesOneView);
  glBindFramebuffer(GL_FRAMEBUFFER, many ? many : target.frame);
  glViewport(0, 0, target.width, target.height);
  SendView(view);
  Clear(view);
  if (view.clear == View::Clear::Sky) view.items.push_back(SkyItem());
  list_.Draw(view, globals);
  work = list_.work;
  if (!many) return;
  // Merges the samples into the target's texture. Both sides have the same size, as a blit from
  // several samples requires. Depth is not copied.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, many);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target.frame);
  glBlitFramebuffer(
      0, 0, target.width, target.height, 0, 0, target.width, target.height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

DrawItem GlDevice::SkyItem() {  // farther away than everything else
  // Static because the item holds bare pointers, which must stay good until the list has been
  // drawn.
  static const Ref<Material> look = New<Material>("Sky");
  static const Ref<Mesh> triangle = [] {  // the shader computes the corners itself
    Ref<Mesh> mesh = New<Mesh>();
    mesh->positions.resize(3);
    mesh->parts = {{0, 2, 1}};
    return mesh;
  }();
  return {.mesh = triangle.get(), .material = look.get(), .distance = 1e9f};
}

void GlDevice::DrawShadows(const View& view) {
  // Halves the clip coordinates and adds 0.5, so -1 becomes 0 and 1 stays 1. It is set before
  // SendView, which sends it, and stays for the views drawn later.
  toShadow_ = Placement(Vec3(0.5f), Quat(1, 0, 0, 0), Vec3(0.5f)) * view.toClip * view.toView;
  shadows_.Begin(SunView::pixels);
  SendView(view);
  // Makes GlList leave out everything that is not solid. It must be reset, since all views use the
  // same programs.
  programs_.onlySolid = true;
  list_.Draw(view, globals);
  programs_.onlySolid = false;
  shadows_.End();
}

void GlDevice::SendView(const View& view) {
  const Lighting& light = view.lighting;
  // A zero vector has no direction and normalizing it would give NaN, so the sun then stands
  // straight above.
  Vec3 toSun = light.toSun == Vec3(0) ? Vec3(0, 1, 0) : glm::normalize(light.toSun);
  // Column 3 of the inverse is the eye's position in the world. The fog's end is moved to at least
  // 0.01 behind its start: 50 to 50 becomes 50 to 50.01.
  ViewData data{view.toView, view.toClip * view.toView, glm::inverse(view.toView)[3], Vec4(toSun, 0),
      Times(light.sun, light.sunShare), Times(light.sky, light.aroundShare), Times(light.ground, light.aroundShare),
      Times(light.fog, 1),
      {light.fogFrom, std::max(light.fogTo, light.fogFrom + 0.01f), light.fogMost, light.ridgeLight},
      Times(light.skyLow, 1), Times(light.skyMiddle, 1), Times(light.skyTop, 1), toShadow_};
  glBindBuffer(GL_UNIFORM_BUFFER, viewBuffer_);
  glBufferData(GL_UNIFORM_BUFFER, sizeof data, &data, GL_STREAM_DRAW);
  glBindBufferBase(GL_UNIFORM_BUFFER, GlProgram::ViewBlock, viewBuffer_);
}

void GlDevice::Clear(const View& view) {
  if (view.clear == View::Clear::Nothing) return;
  // A clear obeys the depth mask, which the last draw call may have turned off.
  glDepthMask(true);
  // Premultiplies the background: (1, 0.5, 0) with alpha 0.5 becomes (0.5, 0.25, 0), and alpha
  // stays 0.5.
  Vec4 color = Times(view.background, view.background.a);
  glClearColor(color.x, color.y, color.z, color.w);
  glClear(GL_DEPTH_BUFFER_BIT | (view.clear == View::Clear::Color ? GL_COLOR_BUFFER_BIT : 0));
  if (view.covered.empty()) return;
  glEnable(GL_SCISSOR_TEST);
  // Nothing has a depth below 0, so whatever tests with GL_LESS is rejected inside these boxes.
  glClearDepthf(0);  // as if something was right in front of the viewer
  for (const Box2& box : view.covered) {
    glScissor(int(box.x), int(box.y), int(box.width), int(box.height));
    glClear(GL_DEPTH_BUFFER_BIT);
  }
  // Later clears count on a depth of 1 and on the whole picture being open.
  glClearDepthf(1);
  glDisable(GL_SCISSOR_TEST);
}

// ---- showing and reading the picture

void GlDevice::Present() {
  if (lost_) return;
  // If the size has changed since the last Draw, this makes a new and empty picture.
  GlTextures::Kept& picture = textures_.GetTarget(Picture());
  if (window_.show) {
    Vec2 size = window_.size();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    // Pixels that match one to one are copied exactly; otherwise they are blended to fit the
    // window.
    GLenum way = int(size.x) == picture.width && int(size.y) == picture.height ? GL_NEAREST : GL_LINEAR;
    glBlitFramebuffer(0, 0, picture.width, picture.height, 0, 0, int(size.x), int(size.y), GL_COLOR_BUFFER_BIT, way);
    window_.show();
  } else {
    glFlush();
  }
  // Frees unused copies from time to time, even if few frames are drawn.
  if (const int turn = FrameClock::Frame() / 60; std::exchange(turn_, turn) != turn) {
    // Runs when the quotient changes, not just at multiples of 60, so a step from frame 59 to 61
    // counts too.
    textures_.Sweep();
    list_.Sweep();
  }
  // One at a time, because compiling all at once would stop the picture.
  if (isCold_ && ++frame_ % 3 == 0) isCold_ = MakeShader();
  CheckErrors();
}

void GlDevice::CheckErrors() {
  constexpr GLenum contextLost = 0x0507;
  // The driver may hold several errors and returns one per call. The loop ends at a loss, because
  // a lost context may go on reporting.
  for (GLenum error; !lost_ && (error = glGetError()) != GL_NO_ERROR;) {
    lost_ = error == contextLost || error == GL_OUT_OF_MEMORY;
    if (lost_) LogError("the graphics driver has given up (" + std::to_string(error) + ")");
    else LogError("the graphics driver reports the error " + std::to_string(error));
    // Called once per device, since neither this loop nor Present goes on after a loss.
    if (lost_ && window_.lost) window_.lost();
  }
}

Ref<Texture> GlDevice::Read(Ref<RenderTexture> target) {
  const RenderTexture& from = target ? *target : Picture();
  Ref<Texture> read = Texture::Make(from.width, from.height);
  if (lost_) return read;
  // Reads the framebuffer with single samples, because glReadPixels cannot read from one with
  // several.
  glBindFramebuffer(GL_FRAMEBUFFER, textures_.GetTarget(from).frame);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, from.width, from.height, GL_RGBA, GL_UNSIGNED_BYTE, read->pixels.data());
  for (uint8_t* pixel = read->pixels.data(); pixel < read->pixels.data() + read->pixels.size(); pixel += 4) {
    if (!target) pixel[3] = 255;  // the player's picture is opaque
    // Alpha 255 needs no division and 0 allows none. With alpha 128, a stored 64 becomes 127; a
    // stored 200 would give 398 and is limited to 255.
    if (pixel[3] == 0 || pixel[3] == 255) continue;
    // The colours are premultiplied with alpha. Pictures need them without.
    for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(std::min(255, pixel[i] * 255 / pixel[3]));
  }
  return read;
}

// Compiles one shader that the current quality may need. Returns false if none is missing.
bool GlDevice::MakeShader() {
  // Stops after one compilation, and Present calls again later. When none is missing, `isCold_`
  // becomes false and the search rests until WarmUp.
  for (auto [shader, switches] : UsualShaders()) {
    if (SunView::pixels > 0 && shader->pass.queue == Shader::Solid) switches |= Shadowed;
    if (shaderDetail < 300) switches |= Simpler;
    if (!programs_.Has(*shader, switches)) {
      programs_.Get(*shader, switches);
      return true;
    }
  }
  return false;
}
}  // namespace

static bool HasExtension(std::string_view name) {
  GLint count = 0;
  glGetIntegerv(GL_NUM_EXTENSIONS, &count);
  for (GLint i = 0; i < count; ++i)
    if (name == reinterpret_cast<const char*>(glGetStringi(GL_EXTENSIONS, GLuint(i)))) return true;
  return false;
}

std::unique_ptr<GraphicsDevice> MakeGlDevice(GlWindow window, int samples) {
  // Null without a current context. `major` then stays 0 and the exception below follows.
  auto version = reinterpret_cast<const char*>(glGetString(GL_VERSION));
  GLint major = 0;
  if (version) glGetIntegerv(GL_MAJOR_VERSION, &major);
  if (major < 3)
    throw std::runtime_error(std::string("drawing needs OpenGL ES 3; here is ") + (version ? version : "none"));
  std::string_view renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  auto device = std::make_unique<GlDevice>(std::move(window));
  // These two are Mesa's renderers that run on the processor, where several samples per pixel
  // would be slow.
  bool withoutCard = renderer.starts_with("llvmpipe") || renderer.starts_with("softpipe");
  device->hasCard = !withoutCard;
  CompressedTexture::areRead = !withoutCard && HasExtension("GL_KHR_texture_compression_astc_ldr");
  // An explicit number wins; GetTarget later limits it to what the driver can do.
  device->samples = samples ? samples : withoutCard ? 1 : 4;
  LogInfo("drawing with " + std::string(renderer) + ", " + version);
  return device;
}
