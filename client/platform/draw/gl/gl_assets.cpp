/*
 * Keeps the driver's copies of textures, render targets and meshes, made at first use and sent
 * again when the version of the original differs. Entries are found by address but hold only a
 * weak owner; once that is gone, Sweep frees the entry or a new object at the same address takes
 * it over. GlTextures::Get serves reading and GetTarget drawing, while ManyFrame adds buffers with
 * several samples. GlMeshes packs the lists of a mesh into one vertex buffer and lets a vertex
 * array remember their layout.
 */
#include "platform/draw/gl/gl_assets.h"

#include "platform/draw/compressed_texture.h"

template <class Map, class Free>
static void SweepMap(Map& all, Free free) {
  std::erase_if(all, [&](auto& entry) {
    if (entry.second.owner) return false;
    free(entry.second);
    return true;
  });
}

// ---- textures

GlTextures::~GlTextures() {
  for (auto& entry : all_) Free(entry.second);
  for (auto& entry : many_) Free(entry.second);
}

void GlTextures::Sweep() {
  SweepMap(all_, [&](const Kept& kept) { Free(kept); });
  std::erase_if(many_, [&](const auto& entry) {
    // Clears the flag as it tests it, so an entry outlives the first Sweep after its last use and
    // goes at the next one if it stays unused.
    if (std::exchange(entry.second.isUsed, false)) return false;
    Free(entry.second);
    return true;
  });
}

// OpenGL ignores the name 0, so parts that were never made need no test.
void GlTextures::Free(const Kept& kept) {
  glDeleteTextures(1, &kept.texture);
  glDeleteFramebuffers(1, &kept.frame);
  glDeleteRenderbuffers(1, &kept.depth);
}

GlTextures::Kept& GlTextures::Find(const Texture& texture) {
  // The reference survives later insertions, because std::unordered_map does not move its
  // elements.
  Kept& kept = all_[&texture];
  if (kept.owner) return kept;
  if (kept.texture) Free(kept);  // it belongs to a deleted texture that had the same address
  kept = {};
  kept.owner = Ref<const Texture>(&texture);
  glGenTextures(1, &kept.texture);
  return kept;
}

static void SetWays(const Texture& texture, bool mipmaps) {  // for the bound texture
  GLint way = texture.smooth ? GL_LINEAR : GL_NEAREST, edge = texture.repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, way);
  // The mipmap filter is set only if smaller levels exist; without them the texture would be
  // incomplete and could not be sampled.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, mipmaps ? GL_LINEAR_MIPMAP_LINEAR : way);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
}

static bool SendBlocks(const Texture& texture) {
  const Ref<TextureBlocks> blocks = CompressedTexture::BlocksOf(texture);
  if (!blocks) return false;
  constexpr GLenum astc4x4 = 0x93B0, astc6x6 = 0x93B4;
  GLint level = 0;
  for (const std::string& data : blocks->levels) {
    // Each level halves the size but keeps at least one pixel: 48 x 12 at level 4 gives 3 x 1.
    const int width = std::max(1, texture.width >> level), height = std::max(1, texture.height >> level);
    glCompressedTexImage2D(GL_TEXTURE_2D, level++, blocks->edge == 6 ? astc6x6 : astc4x4, width, height, 0,
        GLsizei(data.size()), data.data());
  }
  // Must come before the levels are cleared, because it needs their number.
  SetWays(texture, blocks->levels.size() > 1);
  blocks->levels.clear();
  return true;
}

// For a render texture that is shown before a camera has drawn into it. Clears it and then restores the state of the
// current drawing.
void GlTextures::BeginUnseen(const RenderTexture& target) {
  // GetTarget binds the new framebuffer and Finish turns the scissor test off, so both are noted
  // first.
  GLint drawnInto = 0;
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &drawnInto);
  const bool isCut = glIsEnabled(GL_SCISSOR_TEST);
  GetTarget(target);
  glBindFramebuffer(GL_FRAMEBUFFER, GLuint(drawnInto));
  if (isCut) glEnable(GL_SCISSOR_TEST);
}

GLuint GlTextures::Get(const Texture& texture) {
  Kept& kept = Find(texture);
  // A render texture gets its contents by drawing, so its version is not compared. Without a
  // framebuffer it has no storage yet.
  if (auto target = dynamic_cast<const RenderTexture*>(&texture)) {
    if (!kept.frame) BeginUnseen(*target);
    return kept.texture;
  }
  // Get binds the texture only as a side effect of sending it. Callers have to bind the returned
  // name themselves.
  if (kept.version == texture.version) return kept.texture;
  glBindTexture(GL_TEXTURE_2D, kept.texture);
  if (SendBlocks(texture)) {
    // A size of 0 makes a later upload of plain pixels reserve new storage instead of writing into
    // the compressed one.
    kept.width = kept.height = 0;
    kept.version = texture.version;
    return kept.texture;
  }
  const bool isComing = !texture.HasPixels();
  size_t bytes = size_t(texture.width) * texture.height * (texture.alphaOnly ? 1 : 4);
  const bool hasPixels = bytes && texture.pixels.size() >= bytes;
  // Comes before the upload, so that the driver reserves space for the mipmaps at once.
  SetWays(texture, texture.mipmaps && hasPixels);
  if (!hasPixels) {
    if (!isComing) LogError("the texture " + texture.name + " lacks pixels");
    // One clear pixel stands in until there are real ones.
    const uint32_t clear = 0;
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, &clear);
    kept.width = kept.height = 0;
  } else {
    GLenum format = texture.alphaOnly ? GL_RED : GL_RGBA, kind = texture.alphaOnly ? GL_R8 : GL_RGBA8;
    // Rows follow each other without padding. With the default alignment of 4, a one-byte row of
    // width 5 would be read as 8 bytes.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (kept.width == texture.width && kept.height == texture.height) {
      // With unchanged size only the rows from `unsent.first` up to `unsent.end` are sent. If that
      // range is empty, all rows are. For a width of 256 with 4 bytes per pixel, row 10 starts at
      // byte 10240.
      int first = std::max(0, texture.unsent.first), end = std::min(texture.unsent.end, texture.height);
      if (first >= end) {
        first = 0;
        end = texture.height;
      }
      const uint8_t* row = texture.pixels.data() + bytes / texture.height * first;
      glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, kept.width, end - first, format, GL_UNSIGNED_BYTE, row);
    } else
      glTexImage2D(GL_TEXTURE_2D, 0, GLint(kind), texture.width, texture.height, 0, format, GL_UNSIGNED_BYTE,
          texture.pixels.data());
    kept.width = texture.width;
    kept.height = texture.height;
    if (texture.alphaOnly) {
      // Makes the single channel read as white with that alpha: a stored 255 gives (1, 1, 1, 1), a
      // stored 0 gives (1, 1, 1, 0).
      for (GLenum part : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B})
        glTexParameteri(GL_TEXTURE_2D, part, GL_ONE);
      glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
    }
    // The driver computes the smaller levels from level 0, which must be in place by now.
    if (texture.mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
  }
  // The version stays old, so the next Get tries again. A texture that lacks pixels without
  // waiting for them does get its version below, and so its error is not logged every frame.
  if (isComing) return kept.texture;
  texture.SentPixels();
  kept.version = texture.version;
  texture.unsent = {};
  return kept.texture;
}

static GLuint MakeBuffer(GLenum format, int samples, int width, int height) {
  GLuint buffer;
  glGenRenderbuffers(1, &buffer);
  glBindRenderbuffer(GL_RENDERBUFFER, buffer);
  if (samples > 1) glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
  else glRenderbufferStorage(GL_RENDERBUFFER, format, width, height);
  return buffer;
}

static void Finish(GLuint depth, int width, int height) {  // for the bound framebuffer
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
    LogError("no picture of " + std::to_string(width) + " x " + std::to_string(height) + " to draw into");
  // The scissor test would limit the clear to a part of the picture.
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
}

GlTextures::Kept& GlTextures::GetTarget(const RenderTexture& target) {
  Kept& kept = Find(target);
  GLint most = 1;
  glGetIntegerv(GL_MAX_SAMPLES, &most);
  // A request for 8 samples becomes 4 where the driver allows 4; 0 becomes 1.
  int samples = std::clamp(target.samples, 1, int(most));
  // Returns without binding anything if the target still fits, so callers must bind the
  // framebuffer themselves.
  if (kept.frame && kept.width == target.width && kept.height == target.height && kept.samples == samples) return kept;
  // The texture keeps its name when the size changes. It is taken out first so that Free deletes
  // only the framebuffer and the depth buffer.
  GLuint texture = std::exchange(kept.texture, 0);
  Free(kept);
  kept.texture = texture;
  kept.width = target.width;
  kept.height = target.height;
  kept.samples = samples;
  // With several samples, depth is tested in the buffers of ManyFrame, and this framebuffer only
  // receives the finished colours.
  kept.depth = samples > 1 ? 0 : MakeBuffer(GL_DEPTH_COMPONENT24, 1, kept.width, kept.height);

  glBindTexture(GL_TEXTURE_2D, texture);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, kept.width, kept.height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  SetWays(target, false);
  glGenFramebuffers(1, &kept.frame);
  glBindFramebuffer(GL_FRAMEBUFFER, kept.frame);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
  Finish(kept.depth, kept.width, kept.height);
  return kept;
}

GLuint GlTextures::ManyFrame(const Kept& kept, bool isShared) {
  if (kept.samples == 1) return 0;
  // Targets of equal size and sample count use the same buffers, so the result must be copied out
  // before the next one is drawn. `isShared` is part of the key, which keeps targets that take one
  // view apart from the others.
  ManySamples& many = many_[{kept.width, kept.height, kept.samples, isShared}];
  many.isUsed = true;
  if (many.frame) return many.frame;
  many.color = MakeBuffer(GL_RGBA8, kept.samples, kept.width, kept.height);
  many.depth = MakeBuffer(GL_DEPTH_COMPONENT24, kept.samples, kept.width, kept.height);
  glGenFramebuffers(1, &many.frame);
  glBindFramebuffer(GL_FRAMEBUFFER, many.frame);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, many.color);
  Finish(many.depth, kept.width, kept.height);
  return many.frame;
}

void GlTextures::Free(const ManySamples& many) {
  glDeleteFramebuffers(1, &many.frame);
  glDeleteRenderbuffers(1, &many.color);
  glDeleteRenderbuffers(1, &many.depth);
}

// ---- meshes

GlMeshes::~GlMeshes() {
  for (auto& entry : all_) Free(entry.second);
}
void GlMeshes::Sweep() {
  SweepMap(all_, [&](const Kept& kept) { Free(kept); });
}

void GlMeshes::Free(const Kept& kept) {
  glDeleteVertexArrays(1, &kept.array);
  glDeleteBuffers(1, &kept.vertices);
  glDeleteBuffers(1, &kept.corners);
}

const GlMeshes::Kept& GlMeshes::Use(const Mesh& mesh) {
  // Skips the binding while the same mesh is drawn repeatedly. The owner is compared too, because
  // a new mesh may have the address of a deleted one.
  if (bound_ && bound_->version == mesh.version && bound_->owner.SameOrigin(Ref<const Mesh>(&mesh))) return *bound_;
  Kept& kept = all_[&mesh];
  if (!kept.owner) {
    if (kept.array) Free(kept);
    kept = {};
    kept.owner = Ref<const Mesh>(&mesh);
    glGenVertexArrays(1, &kept.array);
    glGenBuffers(1, &kept.vertices);
    glGenBuffers(1, &kept.corners);
  }
  // Must be bound before Send, because the vertex array records the attributes and the index
  // buffer set there.
  glBindVertexArray(kept.array);
  if (kept.version != mesh.version) Send(kept, mesh);
  // Points into `all_`, so Leave has to be called before a Sweep that may erase the entry.
  // GlList::Draw ends with it.
  bound_ = &kept;
  return kept;
}

void GlMeshes::Send(Kept& kept, const Mesh& mesh) {
  size_t count = mesh.positions.size(), total = 0;
  auto Room = [&](auto& list) {
    // The same length test as in Put, so `total` is what Put fills. 100 corners with positions and
    // uvs need 1200 + 800 bytes, and the uvs start at 1200.
    if (list.size() == count) total += count * sizeof(list[0]);
  };
  Room(mesh.positions);
  Room(mesh.normals);
  Room(mesh.uvs);
  Room(mesh.uvs2);
  Room(mesh.colors);
  Room(mesh.bones);
  Room(mesh.weights);
  glBindBuffer(GL_ARRAY_BUFFER, kept.vertices);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(total), nullptr, kept.version ? GL_DYNAMIC_DRAW : GL_STATIC_DRAW);
  size_t at = 0;
  auto Put = [&](GLuint place, auto& list, GLint numbers, GLenum type) {
    // A disabled attribute gives the shader a constant instead, such as the white that GlDevice
    // sets for place 4.
    if (list.size() != count || !count) return glDisableVertexAttribArray(place);
    size_t size = count * sizeof(list[0]);
    glBufferSubData(GL_ARRAY_BUFFER, GLintptr(at), GLsizeiptr(size), list.data());
    glEnableVertexAttribArray(place);
    auto start = reinterpret_cast<const void*>(at);
    // Bone numbers must arrive as integers. The other byte list, the colours, is scaled so that
    // 255 becomes 1.
    if (place == 5) glVertexAttribIPointer(place, numbers, type, 0, start);
    else glVertexAttribPointer(place, numbers, type, type == GL_UNSIGNED_BYTE, 0, start);
    at += size;
  };
  Put(0, mesh.positions, 3, GL_FLOAT);
  Put(1, mesh.normals, 3, GL_FLOAT);
  Put(2, mesh.uvs, 2, GL_FLOAT);
  Put(3, mesh.uvs2, 2, GL_FLOAT);
  Put(4, mesh.colors, 4, GL_UNSIGNED_BYTE);
  Put(5, mesh.bones, 4, GL_UNSIGNED_BYTE);
  Put(6, mesh.weights, 4, GL_FLOAT);

  std::vector<uint32_t> corners;
  kept.parts.clear();
  for (auto& part : mesh.parts) {
    // All parts share one index buffer: after a first part of 6 corners, the second starts at byte
    // 24.
    kept.parts.push_back({corners.size() * sizeof(uint32_t), GLsizei(part.size())});
    corners.insert(corners.end(), part.begin(), part.end());
  }
  for (uint32_t& corner : corners)
    if (corner >= count) corner = 0;  // a wrong triangle is better than reading outside the lists
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, kept.corners);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof(uint32_t)), corners.data(), GL_DYNAMIC_DRAW);
  kept.version = mesh.version;
}
