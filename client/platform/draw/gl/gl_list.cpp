/*
 * Sorts the items of a view and joins suitable neighbours into one draw call. Draw needs its steps
 * in this order: Sort fills `ordered_`, SendPoses and SendPlaces write bones and places in that
 * order, and DrawFrom then takes one run after another. An index in `ordered_` is therefore also
 * an index in `places_`. For figures with bones SendPoses decides what joins, because they must
 * fit into one block; for the rest DrawFrom decides.
 */
#include "platform/draw/gl/gl_list.h"

// Counted in Vec4: 256 bones of 3 rows each, or 12288 bytes.
static constexpr size_t poseRows = 768;  // the size of the block "Pose" in the shaders
static const ShaderValues none;

GlList::GlList(GlPrograms& programs, GlTextures& textures) : programs_(programs), textures_(textures) {
  glGenBuffers(1, &placeBuffer_);
  glGenBuffers(1, &poseBuffer_);
  // The offsets given to glBindBufferRange must be multiples of this.
  glGetIntegerv(GL_UNIFORM_BUFFER_OFFSET_ALIGNMENT, &alignment_);
}
GlList::~GlList() {
  glDeleteBuffers(1, &placeBuffer_);
  glDeleteBuffers(1, &poseBuffer_);
}

void GlList::Draw(const View& view, const ShaderValues& globals) {
  Sort(view);
  SendPoses();
  SendPlaces();
  for (size_t at = 0; at < ordered_.size(); ++work.calls) at = DrawFrom(at, globals);
  meshes_.Leave();
}

// ---- the drawing order

bool GlList::Before(const Ordered& a, const Ordered& b) {
  if (a.item->order != b.item->order) return a.item->order < b.item->order;
  if (a.queue != b.queue) return a.queue < b.queue;
  // Passes that do not sort come first and are grouped by kind, so that DrawFrom finds equal
  // neighbours. Those that sort go from far to near whatever their kind, because the result of
  // blending depends on the order.
  bool sorts = a.program->shader.pass.sorts;
  if (sorts != b.program->shader.pass.sorts) return !sorts;
  if (sorts) return a.distance > b.distance;
  if (a.kind != b.kind) return a.kind < b.kind;
  return a.distance < b.distance;  // near objects first, because they hide others
}

// Returns equal values for the same program, material, mesh and part. Numbers are given in the order of appearance, so
// the same scene always gives the same picture.
GlList::Kind GlList::KindOf(const DrawItem& item, const GlProgram& program) {
  // The size is read before the insertion, so new things get 0, 1, 2 and known ones keep their
  // number. Null counts as a thing too.
  auto Number = [&](const void* thing) { return kinds_.try_emplace(thing, int(kinds_.size())).first->second; };
  return {Number(&program), Number(item.material), Number(item.mesh), item.part};
}

void GlList::Sort(const View& view) {
  ordered_.clear();
  kinds_.clear();
  for (const DrawItem& item : view.items) {
    if (!item.mesh || item.mesh->positions.empty() || item.part >= int(item.mesh->parts.size())) continue;
    GlProgram& program = programs_.For(item);
    if (programs_.onlySolid && program.shader.pass.queue != Shader::Solid) continue;
    int queue = item.material && item.material->queue ? item.material->queue : program.shader.pass.queue;
    // A scale such as (-1, 1, 1) has a negative determinant and reverses the winding of triangles,
    // which SetState makes up for. For a figure, the first bone decides.
    bool mirrored = glm::determinant(glm::mat3(item.bones.empty() ? item.world : item.bones[0])) < 0;
    ordered_.push_back({&item, &program, queue, KindOf(item, program), item.distance, mirrored, 0});
    // Adds the item a second time with another program for its hidden parts, but not while only
    // solid things are drawn.
    if (GlProgram* hidden = programs_.onlySolid ? nullptr : programs_.WhereHidden(item, program.shader))
      ordered_.push_back({&item, hidden, hidden->shader.pass.queue, KindOf(item, *hidden), item.distance, mirrored, 0});
  }
  // Stable, so items that compare equal keep the order in which they were collected.
  std::ranges::stable_sort(ordered_, Before);
}

// Stores the upper three rows of a matrix that glm keeps by columns. The fourth is 0, 0, 0, 1 for
// a placement and is left out.
GlList::Rows GlList::RowsOf(const Mat4& m) {
  return {{{m[0][0], m[1][0], m[2][0], m[3][0]}, {m[0][1], m[1][1], m[2][1], m[3][1]},
      {m[0][2], m[1][2], m[2][2], m[3][2]}}};
}

void GlList::SendPlaces() {
  places_.clear();
  // Items with bones get an entry as well, though it is not read, to keep the indices equal to
  // those of `ordered_`.
  for (const Ordered& each : ordered_) places_.push_back(RowsOf(each.item->world));
  glBindBuffer(GL_ARRAY_BUFFER, placeBuffer_);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(places_.size() * sizeof(Rows)), places_.data(), GL_STREAM_DRAW);
}

void GlList::SendPoses() {
  poses_.clear();
  const Ordered* first = nullptr;  // the first figure of a draw call
  size_t start = 0;                // where that figure's block starts
  for (Ordered& each : ordered_) {
    const auto& bones = each.item->bones;
    const size_t count = std::min(bones.size(), poseRows / 3);
    // A figure joins if it looks the same, draws the same range and still fits into the block.
    // With 60 bones each, four figures take 240 places; a fifth would need 300 of 256 and starts a
    // new block.
    each.joins = first && count && SameBut(*first, each) && SameRun(*first->item, *each.item) &&
        poses_.size() + count <= start + poseRows / 3;
    if (!each.joins) {
      // A new block is padded to the required alignment. Rows has 48 bytes, so with an alignment
      // of 256 blocks start at multiples of 16 entries.
      first = count ? &each : nullptr;
      while (count && poses_.size() * sizeof(Rows) % size_t(alignment_)) poses_.emplace_back();
      start = poses_.size();
    }
    each.pose = GLintptr(poses_.size() * sizeof(Rows));
    for (size_t i = 0; i < count; ++i) poses_.push_back(RowsOf(bones[i]));
  }
  if (poses_.empty()) return;
  // DrawFrom always binds a full block, which would otherwise reach past the end of the buffer.
  poses_.resize(poses_.size() + poseRows / 3);  // the last block must have its full size
  glBindBuffer(GL_UNIFORM_BUFFER, poseBuffer_);
  glBufferData(GL_UNIFORM_BUFFER, GLsizeiptr(poses_.size() * sizeof(Rows)), poses_.data(), GL_STREAM_DRAW);
}

// ---- the draw calls

// True if one call can draw both, apart from their places and ranges.
bool GlList::SameBut(const Ordered& a, const Ordered& b) {
  const DrawItem &x = *a.item, &y = *b.item;
  // `kind` covers program, material, mesh and part. Bone counts must agree because one call has a
  // single pose step.
  return a.kind == b.kind && a.mirrored == b.mirrored && x.overrides == y.overrides && x.texture == y.texture &&
      x.bones.size() == y.bones.size();
}

size_t GlList::DrawFrom(size_t start, const ShaderValues& globals) {
  const Ordered& first = ordered_[start];
  const DrawItem& item = *first.item;
  const GlMeshes::Kept& mesh = meshes_.Use(*item.mesh);
  auto [offset, length] = mesh.parts[item.part];
  // A negative count means up to the end of the part: with a length of 300 and a start at 120,
  // both -1 and 240 give 180.
  GLsizei from = std::clamp(item.first, 0, int(length)), rest = length - from;
  GLsizei count = item.count < 0 ? rest : std::min(item.count, rest);

  size_t end = start + 1;
  const bool bends = !item.bones.empty();
  auto isSame = [&](const Ordered& next) {
    return bends ? next.joins : SameBut(first, next) && SameRun(item, *next.item);
  };
  while (end < ordered_.size() && isSame(ordered_[end])) ++end;  // the same mesh at other places
  GLsizei places = GLsizei(end - start);
  // Neighbouring parts of one mesh are drawn together.
  for (; places == 1 && !bends && end < ordered_.size() && SameBut(first, ordered_[end]); ++end) {
    // Joins ranges that follow each other at the same place: 0 to 30 and 30 to 42 become one call
    // with 42 corners. `places` stays 1 while `end` moves past the joined items.
    const DrawItem& next = *ordered_[end].item;
    if (next.world != item.world || next.first != from + count || next.count < 0 || next.first + next.count > length)
      break;
    count += next.count;
  }

  SetState(first, globals);
  if (!bends) {
    glBindBuffer(GL_ARRAY_BUFFER, placeBuffer_);
    for (GLuint row = 0; row < 3; ++row) {
      glEnableVertexAttribArray(7 + row);
      // OpenGL ES 3.0 has no first instance for a draw call, so the run's start goes into the
      // pointer: start 5, row 1 gives 5 * 48 + 16 = 256.
      size_t at = start * sizeof(Rows) + row * sizeof(Vec4);
      glVertexAttribPointer(7 + row, 4, GL_FLOAT, false, sizeof(Rows), reinterpret_cast<const void*>(at));
      glVertexAttribDivisor(7 + row, 1);
    }
  } else {
    // Joined figures lie in the block without gaps, this many rows apart: 60 for 20 bones.
    first.program->SetPoseStep(GLuint(std::min(item.bones.size(), poseRows / 3) * 3));
    glBindBufferRange(GL_UNIFORM_BUFFER, GlProgram::PoseBlock, poseBuffer_, first.pose, poseRows * sizeof(Vec4));
  }
  work.triangles += int64_t(count) / 3 * places;
  size_t corners = offset + size_t(from) * sizeof(uint32_t);
  glDrawElementsInstanced(GL_TRIANGLES, count, GL_UNSIGNED_INT, reinterpret_cast<const void*>(corners), places);
  return end;
}

static void Switch(GLenum what, bool on) {
  if (on) {
    glEnable(what);
  } else {
    glDisable(what);
  }
}

void GlList::SetState(const Ordered& first, const ShaderValues& globals) {
  const DrawItem& item = *first.item;
  const Shader::Pass& pass = first.program->shader.pass;
  Switch(GL_DEPTH_TEST, pass.testsDepth);
  // GL_GREATER draws only where something nearer is already there. GL_LEQUAL lets things at depth
  // 1 pass against the cleared depth of 1, where GL_LESS would reject them.
  glDepthFunc(pass.isBehind ? GL_GREATER : pass.queue == Shader::FarAway ? GL_LEQUAL : GL_LESS);
  glDepthMask(pass.writesDepth);
  Switch(GL_CULL_FACE, !pass.bothSides);
  glFrontFace(first.mirrored ? GL_CCW : GL_CW);
  Switch(GL_BLEND, pass.blend != Shader::Blend::None);
  // Alpha has its own factors, so 0.5 over 0.5 gives 0.75. Adding light leaves the alpha of the
  // picture as it was.
  GLenum onto = pass.blend == Shader::Blend::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA;
  glBlendFuncSeparate(GL_SRC_ALPHA, onto, pass.blend == Shader::Blend::Add ? GL_ZERO : GL_ONE, onto);

  first.program->Use();
  const ShaderValues& own = item.overrides ? *item.overrides : none;
  const ShaderValues& materials = item.material ? static_cast<const ShaderValues&>(*item.material) : none;
  first.program->SetValues(own, materials, globals);
  if (const Texture* texture = GlPrograms::TextureOf(item)) glBindTexture(GL_TEXTURE_2D, textures_.Get(*texture));
}
