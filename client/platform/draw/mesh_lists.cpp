/*
 * Packs a mesh and its chain of coarser ones into lists of mostly small whole numbers, and unpacks
 * them. MeshWriter and MeshReader walk through corners, colours and triangles in the same order
 * and keep the same running state: the next new number, the last colour and the colours known at
 * each spot. A change to one side therefore needs its mirror image in the other. Positions are
 * rounded to a common step, and normals are stored where the triangles do not already give them.
 */
#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <map>
#include <stdexcept>
#include <utility>

#include "platform/assets/number_lists.h"
#include "platform/draw/facets.h"
#include "platform/draw/mesh.h"

// How bundles store meshes. Many corners share their place with others, in the same mesh or its coarser ones, so each
// place ("spot") is stored once. Most normals follow from the triangles, so only the others are stored.
namespace {
// These bits are part of the saved data, so new numbers for them would make existing data read
// wrongly.
enum Content { Normals = 1, Uvs = 2, Uvs2 = 4, Colors = 8, Bones = 16, Weights = 32, Facets = 64 };
constexpr int normalSteps = 1000;
constexpr float sameNormal = 0.99995f;  // the cosine of half a degree

struct MeshLists {
  // For each shape: its content, the number of corners, bones and parts, and the length of each part.
  std::vector<int32_t> shapes;
  // For each corner: its spot, its colour among those of the spot, and whether it has its own normal.
  std::vector<int32_t> spots, looks, turns;
  // Each number is the difference from the previous spot, which keeps most of them small.
  std::vector<int32_t> x, y, z, holds;  // for each spot; a hold is a set of bones and weights
  // For corners with a new colour or their own normal.
  std::vector<int32_t> red, green, blue, alpha, normalX, normalY, normalZ;
  // Each is the next unused corner number minus the corner, so 0 means a corner that appears for
  // the first time in order.
  std::vector<int32_t> triangles;
  std::vector<Vec4> uvs;                // for each spot, if the mesh has any
  std::vector<uint32_t> bones;          // for each hold
  std::vector<Vec4> weights;
  std::vector<float> changes;           // for each shape
  std::vector<Mat4> bindPoses;
  double steps = 1000;                  // units per metre

  // Fixes the order of the lists in the data for both writing and reading. `small` gets the lists
  // of whole numbers, `plain` the others; steps is handled before them.
  template <class Small, class Plain>
  void Each(Small small, Plain plain) {
    for (auto* list : {&shapes, &spots, &looks, &turns, &x, &y, &z, &holds, &red, &green, &blue, &alpha, &normalX,
             &normalY, &normalZ, &triangles})
      small(*list);
    plain(uvs);
    plain(bones);
    plain(weights);
    plain(changes);
    plain(bindPoses);
  }
};

using Steps = std::array<int32_t, 3>;
Steps StepsTo(Vec3 at, double steps) {
  return {int32_t(std::lround(at.x * steps)), int32_t(std::lround(at.y * steps)), int32_t(std::lround(at.z * steps))};
}
// Takes 64 bits because the reader passes sums of many differences. Writer and reader both round
// through here, so they see the same positions.
Vec3 PointAt(int64_t x, int64_t y, int64_t z, double steps) {
  return {float(double(x) / steps), float(double(y) / steps), float(double(z) / steps)};
}

// Gives each corner the normal of its triangle. With facets, the last corner of a triangle has priority.
void FaceTriangles(Mesh& mesh) {
  mesh.normals.assign(mesh.positions.size(), Vec3(0));
  for (auto& part : mesh.parts)
    for (size_t i = 0; i + 2 < part.size(); i += 3) {
      const Vec3 a = mesh.positions[part[i]],
                 across = glm::cross(mesh.positions[part[i + 1]] - a, mesh.positions[part[i + 2]] - a);
      const float size = glm::length(across);
      // A triangle without area has no direction and leaves its corners as they are; the test also
      // catches NaN.
      if (!(size > 0)) continue;
      // Without facets the last triangle at a corner wins. With facets the first two corners fill
      // in a normal that is still 0, while the third overwrites, because the triangle is drawn
      // with that one.
      for (size_t k = 0; k < 3; ++k)
        if (Vec3& normal = mesh.normals[part[i + k]]; k == 2 || !mesh.hasFacets || normal == Vec3(0))
          normal = across / size;
    }
}

// The colours used at each spot, the latest first. Corners mostly have the colour of another corner there.
class SpotColors {
 public:
  // Walks the spot's chain through known_. The result is a position in the current order, so it
  // means something only until the next Take or Add at this spot.
  int32_t Find(size_t spot, uint32_t color) {  // counts from 1; 0: the colour is new at this spot
    int32_t back = 1;
    for (int32_t at = First(spot); at >= 0; at = known_[size_t(at)].next, ++back)
      if (known_[size_t(at)].color == color) return back;
    return 0;
  }
  // Moves the colour at position `back` to the front. With the chain A B C, 2 returns B and leaves
  // B A C. Colours in frequent use thus keep small positions.
  uint32_t Take(size_t spot, int32_t back) {
    // First has made room for the spot here, so the later calls do not resize the list and `to`
    // stays valid.
    int32_t* to = &First(spot);
    while (*to >= 0 && --back > 0) to = &known_[size_t(*to)].next;
    if (*to < 0) throw std::runtime_error("a mesh with a colour that is not there");
    const int32_t taken = std::exchange(*to, known_[size_t(*to)].next);
    known_[size_t(taken)].next = std::exchange(First(spot), taken);
    return known_[size_t(taken)].color;
  }
  void Add(size_t spot, uint32_t color) {
    known_.push_back({color, First(spot)});
    First(spot) = int32_t(known_.size()) - 1;
  }

 private:
  struct Known {
    uint32_t color;
    int32_t next;
  };
  int32_t& First(size_t spot) {
    // Spots get their place on first use, even if they are just searched.
    if (spot >= first_.size()) first_.resize(spot + 1, -1);
    return first_[spot];
  }
  std::vector<int32_t> first_;  // for each spot; -1: none
  std::vector<Known> known_;
};

class MeshWriter {
 public:
  // Chooses one step size for the whole chain, because coarser meshes reuse the spots of finer
  // ones. Whole millimetres need 1000 steps per metre.
  explicit MeshWriter(const Mesh& finest) {
    float farthest = 1;
    bool isExact = true;  // most models are made in whole millimetres
    for (const Mesh* shape = &finest; shape; shape = shape->coarse.get())
      for (Vec3 at : shape->positions)
        for (float way : {at.x, at.y, at.z}) {
          farthest = std::max(farthest, std::abs(way));
          isExact = isExact && float(std::round(way * 1000.0) / 1000) == way;
        }
    // Other models get steps of 0.02 millimetres. Dividing by ten then keeps places within 2^29,
    // so that a difference of two fits in 32 bits: at 20000 metres, 50000 steps would give
    // 1000000000, so 5000 are used.
    if (!isExact) lists_.steps = 50000;
    while (farthest * lists_.steps > 1 << 29) lists_.steps /= 10;
  }

  // Call it from the finest mesh to the coarsest, as the reader rebuilds them in that order. Lists
  // and corners are checked first, since the code below uses them as indices.
  void Add(const Mesh& mesh) {
    const size_t count = mesh.positions.size();
    for (size_t size : {mesh.normals.size(), mesh.uvs.size(), mesh.uvs2.size(), mesh.colors.size(), mesh.bones.size(),
             mesh.weights.size()})
      if (size && size != count) throw std::runtime_error("a mesh whose lists differ in length");
    for (auto& part : mesh.parts)
      for (uint32_t corner : part)
        if (corner >= count) throw std::runtime_error("a mesh with a corner that it does not have");

    int content = mesh.hasFacets ? int(Facets) : 0;
    auto note = [&](auto& list, int bit) { content |= list.empty() ? 0 : bit; };
    note(mesh.normals, Normals);
    note(mesh.uvs, Uvs);
    note(mesh.uvs2, Uvs2);
    note(mesh.colors, Colors);
    note(mesh.bones, Bones);
    note(mesh.weights, Weights);
    // Next reads these four in the same order, followed by the length of each part.
    for (size_t number : {size_t(content), count, mesh.bindPoses.size(), mesh.parts.size()})
      lists_.shapes.push_back(int32_t(number));
    lists_.changes.push_back(mesh.change);
    // The chain shares one list of bind poses. A coarser mesh may have none, but not different
    // ones.
    if (lists_.bindPoses.empty()) lists_.bindPoses = mesh.bindPoses;
    if (!mesh.bindPoses.empty() && mesh.bindPoses != lists_.bindPoses)
      throw std::runtime_error("a coarse mesh with bones of its own");

    int32_t next = 0;  // the number of the next new spot
    for (size_t i = 0; i < count; ++i) {
      const int32_t spot = SpotOf(mesh, i);
      // The spots 0 1 0 2 are stored as 0 0 2 0. `next` starts again at 0 for each mesh while
      // spots are numbered across all of them, so a coarser mesh can also produce negative
      // numbers.
      lists_.spots.push_back(next - spot);
      next = std::max(next, spot + 1);
      if (content & Colors) AddColor(size_t(spot), mesh.colors[i]);
    }
    if (content & Normals) AddNormals(mesh);
    next = 0;
    for (auto& part : mesh.parts) {
      lists_.shapes.push_back(int32_t(part.size()));
      for (uint32_t corner : part) {
        lists_.triangles.push_back(next - int32_t(corner));
        next = std::max(next, int32_t(corner) + 1);
      }
    }
  }

  std::string Data() {
    MsgWriter out;
    Write(out, lists_.steps);
    lists_.Each([&](auto& list) { WriteSmall(out, list); }, [&](auto& list) { WritePlain(out, list); });
    return out.data;
  }

 private:
  using Number = std::array<uint32_t, 8>;  // all values of a spot or a hold
  template <class T>
  static T At(const std::vector<T>& list, size_t i) {
    // An absent list counts as zeros, so meshes with and without it can still share spots.
    return i < list.size() ? list[i] : T(0);
  }

  // Returns the number of the corner's spot and stores the spot if it is new. Corners share one if
  // rounded place, texture coordinates, bones and weights all agree; colour and normal are kept
  // per corner.
  int32_t SpotOf(const Mesh& mesh, size_t i) {
    const Vec4 weights = At(mesh.weights, i);
    Number tie{At(mesh.bones, i)};
    // The bits are compared, not the numbers, so the values come back exactly and even NaN has a
    // fixed order in the map.
    for (int k = 0; k < 4; ++k) tie[size_t(k) + 1] = std::bit_cast<uint32_t>(weights[k]);
    // The size is taken before the insertion, so a new hold gets the next free number.
    const auto [hold, isNewHold] = holds_.emplace(tie, int32_t(holds_.size()));
    if (isNewHold) {
      lists_.bones.push_back(At(mesh.bones, i));
      lists_.weights.push_back(weights);
    }

    const Steps at = StepsTo(mesh.positions[i], lists_.steps);
    const Vec4 uvs(At(mesh.uvs, i), At(mesh.uvs2, i));
    Number key{uint32_t(at[0]), uint32_t(at[1]), uint32_t(at[2]), uint32_t(hold->second)};
    for (int k = 0; k < 4; ++k) key[size_t(k) + 4] = std::bit_cast<uint32_t>(uvs[k]);
    const auto [spot, isNew] = spots_.emplace(key, int32_t(spots_.size()));
    if (!isNew) return spot->second;
    lists_.x.push_back(at[0] - last_[0]);
    lists_.y.push_back(at[1] - last_[1]);
    lists_.z.push_back(at[2] - last_[2]);
    last_ = at;
    lists_.holds.push_back(hold->second - std::exchange(lastHold_, hold->second));
    if (!mesh.uvs.empty() || !mesh.uvs2.empty()) {
      // Spots of earlier meshes without texture coordinates have no entry yet. Filling the gap
      // keeps the index equal to the spot's number.
      lists_.uvs.resize(spots_.size() - 1);
      lists_.uvs.push_back(uvs);
    }
    return spot->second;
  }

  // Must change colors_ exactly as ColorAt does, otherwise later positions would name other
  // colours.
  void AddColor(size_t spot, uint32_t color) {
    const int32_t back = colors_.Find(spot, color);
    lists_.looks.push_back(back);
    if (back) {
      colors_.Take(spot, back);
      return;
    }
    int shift = 0;
    for (auto* part : {&lists_.red, &lists_.green, &lists_.blue, &lists_.alpha}) {
      // The difference wraps around at 256: from 250 to 4 is stored as 10, and the reader's 260
      // becomes 4 again.
      part->push_back(int8_t(uint8_t(color >> shift) - uint8_t(lastColor_ >> shift)));
      shift += 8;
    }
    colors_.Add(spot, lastColor_ = color);
  }

  // Computes the normals that the reader will find by itself and stores those that differ too
  // much.
  void AddNormals(const Mesh& mesh) {
    Ref<Mesh> faced = New<Mesh>();
    faced->parts = mesh.parts;
    faced->hasFacets = mesh.hasFacets;
    for (Vec3 position : mesh.positions) {  // rounded, as the reader will see them
      const auto [x, y, z] = StepsTo(position, lists_.steps);
      faced->positions.push_back(PointAt(x, y, z, lists_.steps));
    }
    FaceTriangles(*faced);
    // With facets only the last corner of a triangle shows its normal, so differences at other
    // corners are not stored.
    std::vector<bool> isSeen(mesh.positions.size(), !mesh.hasFacets);
    if (mesh.hasFacets)
      for (auto& part : mesh.parts)
        for (size_t i = 2; i < part.size(); i += 3) isSeen[part[i]] = true;
    for (size_t i = 0; i < isSeen.size(); ++i) {
      const Vec3 normal = mesh.normals[i];
      // The computed normal has length 1 or 0, so only the length of the mesh's own normal has to
      // be factored in. Where no triangle gave a direction, the product is 0 and a normal other
      // than 0 is stored.
      const bool isOwn = isSeen[i] && glm::dot(normal, faced->normals[i]) < sameNormal * glm::length(normal);
      lists_.turns.push_back(isOwn);
      if (!isOwn) continue;
      // Stored in thousandths: 0 0.6 0.8 becomes 0 600 800.
      const auto [x, y, z] = StepsTo(normal, normalSteps);
      lists_.normalX.push_back(x);
      lists_.normalY.push_back(y);
      lists_.normalZ.push_back(z);
    }
  }

  MeshLists lists_;
  // Kept across calls of Add, which lets coarser meshes refer to spots that finer ones have
  // stored.
  std::map<Number, int32_t> holds_, spots_;
  SpotColors colors_;
  Steps last_{};  // the place of the last new spot
  int32_t lastHold_ = 0;
  uint32_t lastColor_ = 0;
};
}  // namespace

std::string Mesh::SaveLists() const {
  MeshWriter out(*this);
  for (const Mesh* shape = this; shape; shape = shape->coarse.get()) {
    // If ShareCorners returns nothing, the mesh is written as it is.
    const Ref<Mesh> shared = ShareCorners(*shape);
    out.Add(shared ? *shared : *shape);
  }
  return out.Data();
}

namespace {
// Unpacks one mesh per call of Next, from the finest to the coarsest. Data that does not fit
// together ends in a std::runtime_error.
class MeshReader {
 public:
  explicit MeshReader(std::string_view data) {
    MsgReader in(data);
    Read(in, lists_.steps);
    lists_.Each([&](auto& list) { ReadSmall(in, list); }, [&](auto& list) { ReadPlain(in, list); });
    const size_t spots = lists_.x.size(), owned = lists_.normalX.size(), colored = lists_.red.size();
    // Lists that are read with a common index must be equally long, so the code below checks just
    // one of them. Each mesh uses up one entry of `changes`, which limits the chain to 32.
    Check(lists_.steps > 0 && lists_.changes.size() <= 32 && lists_.y.size() == spots && lists_.z.size() == spots &&
        lists_.holds.size() == spots && lists_.bones.size() == lists_.weights.size() &&
        lists_.normalY.size() == owned && lists_.normalZ.size() == owned && lists_.green.size() == colored &&
        lists_.blue.size() == colored && lists_.alpha.size() == colored);
    FindSpots();
  }
  bool AtEnd() const { return shape_ == lists_.shapes.size(); }

  void Next(Mesh& mesh) {
    const int32_t content = Shape();
    // The declarations are evaluated from left to right, so the calls take the numbers in the
    // order in which Add wrote them.
    const size_t count = size_t(Shape()), bones = size_t(Shape()), parts = size_t(Shape());
    Check(count <= lists_.spots.size() - corner_ && bones <= lists_.bindPoses.size() &&
        parts <= lists_.shapes.size() - shape_ && change_ < lists_.changes.size());
    mesh.hasFacets = content & Facets;
    mesh.change = lists_.changes[change_++];
    mesh.bindPoses.assign(lists_.bindPoses.begin(), lists_.bindPoses.begin() + ptrdiff_t(bones));
    // Corners come first, because triangles are checked against their count, and normals last,
    // because they are computed from both.
    ReadCorners(mesh, content, count);
    ReadTriangles(mesh, parts);
    if (content & Normals) ReadNormals(mesh);
    corner_ += count;
  }

 private:
  static void Check(bool isWhole) {
    if (!isWhole) throw std::runtime_error("a mesh whose lists do not fit together");
  }
  // Sizes are never negative, so the conversion to size_t cannot turn one into a huge number.
  int32_t Shape() {
    Check(shape_ < lists_.shapes.size() && lists_.shapes[shape_] >= 0);
    return lists_.shapes[shape_++];
  }

  // Adds up the differences to get places and holds. The sums have 64 bits, so they do not
  // overflow with 32-bit differences.
  void FindSpots() {
    int64_t x = 0, y = 0, z = 0, hold = 0;
    spots_.reserve(lists_.x.size());
    holds_.reserve(lists_.x.size());
    for (size_t i = 0; i < lists_.x.size(); ++i) {
      x += lists_.x[i];
      y += lists_.y[i];
      z += lists_.z[i];
      hold += lists_.holds[i];
      Check(hold >= 0 && size_t(hold) < lists_.bones.size());
      spots_.push_back(PointAt(x, y, z, lists_.steps));
      holds_.push_back(size_t(hold));
    }
    // Spots after the last one with texture coordinates get an entry too, so each spot is a valid
    // index.
    lists_.uvs.resize(spots_.size());
  }

  void ReadCorners(Mesh& mesh, int32_t content, size_t count) {
    auto make = [&](auto& list, int bit) { list.resize(content & bit ? count : 0); };
    mesh.positions.resize(count);
    make(mesh.uvs, Uvs);
    make(mesh.uvs2, Uvs2);
    make(mesh.colors, Colors);
    make(mesh.bones, Bones);
    make(mesh.weights, Weights);
    Check(!(content & Colors) || count <= lists_.looks.size() - look_);
    int64_t next = 0;
    for (size_t i = 0; i < count; ++i) {
      // Undoes `next - spot` of the writer: 0 0 2 0 gives the spots 0 1 0 2.
      const int64_t spot = next - lists_.spots[corner_ + i];
      Check(spot >= 0 && size_t(spot) < spots_.size());
      next = std::max(next, spot + 1);
      const size_t at = size_t(spot), hold = holds_[at];
      mesh.positions[i] = spots_[at];
      if (content & Uvs) mesh.uvs[i] = Vec2(lists_.uvs[at]);
      if (content & Uvs2) mesh.uvs2[i] = {lists_.uvs[at].z, lists_.uvs[at].w};
      if (content & Bones) mesh.bones[i] = lists_.bones[hold];
      if (content & Weights) mesh.weights[i] = lists_.weights[hold];
      if (content & Colors) mesh.colors[i] = ColorAt(at);
    }
  }

  // A look of 0 means that a new colour follows in the colour lists; other numbers are positions
  // among the colours of the spot.
  uint32_t ColorAt(size_t spot) {
    if (const int32_t back = lists_.looks[look_++]) return colors_.Take(spot, back);
    Check(color_ < lists_.red.size());
    int shift = 0;
    uint32_t color = 0;
    for (auto* part : {&lists_.red, &lists_.green, &lists_.blue, &lists_.alpha}) {
      color |= uint32_t(uint8_t((lastColor_ >> shift) + uint32_t((*part)[color_]))) << shift;
      shift += 8;
    }
    ++color_;
    colors_.Add(spot, lastColor_ = color);
    return color;
  }

  void ReadTriangles(Mesh& mesh, size_t parts) {
    mesh.parts.resize(parts);
    int64_t next = 0;
    for (auto& part : mesh.parts) {
      const size_t length = size_t(Shape());
      // Compared with what is left before memory is reserved, so a wrong length fails here.
      Check(length <= lists_.triangles.size() - triangle_);
      part.reserve(length);
      for (size_t i = 0; i < length; ++i) {
        // Corner numbers belong to this mesh alone, unlike spots, so they are checked against its
        // own positions.
        const int64_t corner = next - lists_.triangles[triangle_++];
        if (corner < 0 || size_t(corner) >= mesh.positions.size())
          throw std::runtime_error("a mesh with a corner that it does not have");
        next = std::max(next, corner + 1);
        part.push_back(uint32_t(corner));
      }
    }
  }

  // Starts with the normals computed from the triangles and replaces the marked ones. The
  // positions are the rounded ones that the writer also used, so unmarked normals come out as it
  // expected.
  void ReadNormals(Mesh& mesh) {
    Check(mesh.positions.size() <= lists_.turns.size() - turn_);
    FaceTriangles(mesh);
    for (Vec3& normal : mesh.normals) {
      if (!lists_.turns[turn_++]) continue;
      Check(normal_ < lists_.normalX.size());
      normal = PointAt(lists_.normalX[normal_], lists_.normalY[normal_], lists_.normalZ[normal_], normalSteps);
      ++normal_;
    }
  }

  MeshLists lists_;
  std::vector<Vec3> spots_;
  std::vector<size_t> holds_;  // for each spot
  SpotColors colors_;
  // How far each list has been read. These run on from mesh to mesh, whereas `next` starts again
  // in each.
  size_t shape_ = 0, change_ = 0, corner_ = 0, look_ = 0, color_ = 0, triangle_ = 0, turn_ = 0, normal_ = 0;
  uint32_t lastColor_ = 0;
};
}  // namespace

// Fills this mesh first and then appends a new coarser one for as long as shapes remain. Bounds
// are not part of the data, so they are computed from the positions.
void Mesh::LoadLists(std::string_view data) {
  MeshReader in(data);
  Mesh* shape = this;
  for (;;) {
    shape->Clear();
    in.Next(*shape);
    shape->FitBounds();
    if (in.AtEnd()) return;
    shape = (shape->coarse = New<Mesh>()).get();
  }
}
