/*
 * Thins out a mesh step by step and hangs each coarser version on the one before it. The
 * constructor of Thinning joins corners into points, collects for each point the planes that it
 * should stay on, groups the triangles into shells and works out every point's cheapest merge.
 * Thin then carries out the cheapest merges up to a limit, and Made writes what is left as a new
 * mesh. Points and triangles stay merged between calls, so Thin must be called with growing
 * limits.
 */
#include "packer/models/coarse.h"

#include <array>
#include <map>
#include <numeric>

namespace {
using Vec3d = glm::dvec3;

// The normal must have length 1, or From would not measure a distance. A point 0.02 away from a
// plane of weight 0.25 counts 0.0004 * 0.25 = 0.0001.
struct Plane {
  Vec3d normal, through;
  double weight;
  double From(Vec3d point) const {  // returns the squared distance
    const double distance = glm::dot(normal, point - through);
    return distance * distance * weight;
  }
};

// Simplifies a mesh by merging points. Always merges those that change the shape least.
class Thinning {
 public:
  explicit Thinning(const Mesh& mesh) : mesh_(mesh) {
    // Corners at exactly the same position become one point, so a surface with doubled corners,
    // for instance where two colours meet, doesn't tear when a point moves.
    std::map<std::array<float, 3>, size_t> numbers;
    for (size_t part = 0; part < mesh.parts.size(); ++part)
      for (size_t i = 0; i + 2 < mesh.parts[part].size(); i += 3) {
        Triangle triangle{.part = part};
        for (size_t k = 0; k < 3; ++k) {
          const uint32_t corner = triangle.looks[k] = mesh.parts[part][i + k];
          const Vec3 at = mesh.positions[corner];
          const auto [number, isNew] = numbers.emplace(std::array{at.x, at.y, at.z}, points_.size());
          if (isNew) points_.push_back({.at = at, .owner = corner});
          triangle.points[k] = number->second;
        }
        // A triangle without area has no direction: its normal would be NaN and spoil each cost
        // that uses it.
        if (!IsFlat(triangle)) triangles_.push_back(triangle);
      }
    for (const Triangle& triangle : triangles_)
      for (size_t point : triangle.points) points_[point].planes.push_back({NormalOf(triangle), points_[point].at, 1});
    HoldBorders();
    FindShells();
    for (size_t i = 0; i < triangles_.size(); ++i)
      for (size_t point : triangles_[i].points) points_[point].triangles.push_back(i);
    for (size_t i = 0; i < points_.size(); ++i) FindMove(i);
  }

  // Continues until the next merge would change the shape by more than `change`, in metres.
  Ref<Mesh> Thin(float change) {
    for (;;) {
      // Costs are squared distances, so a change of 0.008 allows costs up to 0.000064. Merged
      // points cost `never`, which also ends the loop when nothing is left to merge.
      auto next = std::ranges::min_element(points_, {}, &Point::cost);
      if (next == points_.end() || next->cost > double(change) * change) break;
      const double cost = next->cost;
      FindMove(size_t(next - points_.begin()));  // its shell may have become smaller in the meantime
      if (next->cost <= cost) Move(size_t(next - points_.begin()));
    }
    return Made(change);
  }

 private:
  struct Triangle {
    std::array<size_t, 3> points;
    std::array<uint32_t, 3> looks;  // the corners of the original mesh
    size_t part;
    bool isGone = false;
  };
  // Triangles that are connected by corners, such as a leg, a sleeve or a button.
  struct Shell {
    Vec3d least{1e9}, most{-1e9};
    size_t triangles = 0;
  };
  struct Point {
    Vec3d at;
    // Stays right after merges, because a point takes the place of another and `at` itself doesn't
    // change.
    uint32_t owner;  // the corner of the mesh whose bones move this point
    std::vector<Plane> planes{};  // of all triangles that have met here
    std::vector<size_t> triangles{};
    size_t shell = 0;
    double cost = 0;     // of its cheapest merge, which is with point `to`
    size_t to = 0;
  };
  static constexpr double never = 1e30;

  Vec3d Cross(const std::array<size_t, 3>& p) const {
    return glm::cross(points_[p[1]].at - points_[p[0]].at, points_[p[2]].at - points_[p[0]].at);
  }
  bool IsFlat(const Triangle& t) const {
    return t.points[0] == t.points[1] || t.points[1] == t.points[2] || t.points[2] == t.points[0] ||
        glm::length(Cross(t.points)) < 1e-12;
  }
  Vec3d NormalOf(const Triangle& triangle) const { return glm::normalize(Cross(triangle.points)); }
  Vec3d ColorOf(const Triangle& triangle) const {
    const uint32_t color = mesh_.colors.empty() ? ~0u : mesh_.colors[triangle.looks[0]];
    return Vec3d(color & 255, color >> 8 & 255, color >> 16 & 255) / 255.0;
  }

  // Adds upright planes where colours meet, at sharp edges and at the border of the surface, to keep them in place.
  void HoldBorders() {
    std::map<std::pair<size_t, size_t>, std::vector<size_t>> sides;
    for (size_t i = 0; i < triangles_.size(); ++i)
      for (size_t k = 0; k < 3; ++k)
        sides[std::minmax(triangles_[i].points[k], triangles_[i].points[(k + 1) % 3])].push_back(i);
    for (auto& [ends, around] : sides) {
      const Vec3d from = points_[ends.first].at, way = points_[ends.second].at - from;
      double weight = 1;
      // A side with one triangle, or more than two, is held with full weight. Between two
      // triangles of one colour, a flat surface gives 0.5 - 0.5 * 1 = 0 and a right angle 0.5,
      // which is squared to 0.25 below.
      if (around.size() == 2) {
        const Triangle &a = triangles_[around[0]], &b = triangles_[around[1]];
        weight = std::min(
            1.0, std::max(glm::distance(ColorOf(a), ColorOf(b)) * 3, 0.5 - 0.5 * glm::dot(NormalOf(a), NormalOf(b))));
      }
      for (size_t triangle : around)
        for (size_t end : {ends.first, ends.second})
          points_[end].planes.push_back(
              {glm::normalize(glm::cross(way, NormalOf(triangles_[triangle]))), from, weight * weight});
    }
  }

  void FindShells() {
    std::vector<size_t> above(points_.size());
    std::iota(above.begin(), above.end(), 0);
    auto top = [&](size_t point) {
      while (above[point] != point) point = above[point] = above[above[point]];
      return point;
    };
    for (const Triangle& triangle : triangles_)
      for (size_t point : triangle.points) above[top(point)] = top(triangle.points[0]);
    shells_.resize(points_.size());
    for (size_t i = 0; i < points_.size(); ++i) {
      Shell& shell = shells_[points_[i].shell = top(i)];
      shell.least = glm::min(shell.least, points_[i].at);
      shell.most = glm::max(shell.most, points_[i].at);
    }
    for (const Triangle& triangle : triangles_) ++shells_[points_[triangle.points[0]].shell].triangles;
  }

  // Returns the cost of merging one point into another. If a triangle would turn over, the cost is its whole size.
  double CostOf(const Point& from, size_t number, size_t to) const {
    const Vec3d target = points_[to].at;
    double cost = 0, weights = 0;
    for (const Plane& plane : from.planes) {
      cost += plane.From(target);
      weights += plane.weight;
    }
    // The mean keeps the cost comparable to a squared distance, however many planes a point has
    // gathered. Two planes of weight 1, missed by 0.01 and 0, give 0.00005, which a change of
    // 0.008 still allows.
    cost /= weights;
    size_t going = 0;
    for (size_t index : from.triangles) {
      const Triangle& triangle = triangles_[index];
      if (std::ranges::count(triangle.points, to)) {
        ++going;
        continue;
      }
      Vec3d after[3];
      for (size_t k = 0; k < 3; ++k) after[k] = triangle.points[k] == number ? target : points_[triangle.points[k]].at;
      const Vec3d cross = glm::cross(after[1] - after[0], after[2] - after[0]);
      // 0.2 is the cosine of about 78 degrees. A triangle that shrinks to a line has a cross
      // product of 0 and is caught by the equals sign.
      if (glm::dot(cross, NormalOf(triangle)) <= 0.2 * glm::length(cross))
        cost = std::max(cost, glm::dot(target - from.at, target - from.at));
    }
    // A shell that would become flat or vanish costs its whole size. So legs stay, but buttons may go.
    constexpr size_t solid = 14;
    constexpr double missed = 0.3;
    const Shell& shell = shells_[from.shell];
    const double size = glm::distance(shell.least, shell.most) * missed;
    // Asks whether fewer than 14 triangles would remain. The box is that of the shell before
    // thinning: a button 0.02 across costs at least 0.006 squared and may go at 0.008, while a
    // shell 0.5 across costs 0.15 squared, beyond the last limit of 0.1.
    return shell.triangles < solid + going ? std::max(cost, size * size) : cost;
  }

  void FindMove(size_t number) {
    Point& point = points_[number];
    point.cost = never;
    for (size_t index : point.triangles)
      for (size_t to : triangles_[index].points) {
        if (to == number) continue;
        if (const double cost = CostOf(point, number, to); cost < point.cost) {
          point.cost = cost;
          point.to = to;
        }
      }
  }

  void Move(size_t number) {
    Point& from = points_[number];
    Point& to = points_[from.to];
    // The target takes over the planes, so later merges are still measured against the original
    // surface.
    to.planes.insert(to.planes.end(), from.planes.begin(), from.planes.end());
    std::vector<size_t> touched{from.to};
    for (size_t index : std::exchange(from.triangles, {})) {
      Triangle& triangle = triangles_[index];
      touched.insert(touched.end(), triangle.points.begin(), triangle.points.end());
      std::ranges::replace(triangle.points, number, from.to);
      triangle.isGone = IsFlat(triangle);
      if (triangle.isGone) --shells_[from.shell].triangles;
      else to.triangles.push_back(index);
    }
    from.cost = never;
    // The gone triangles must leave the lists before FindMove runs: they have no usable normal,
    // and would count as triangles that the point still has.
    for (size_t point : touched)
      std::erase_if(points_[point].triangles, [&](size_t index) { return triangles_[index].isGone; });
    std::ranges::sort(touched);
    touched.erase(std::unique(touched.begin(), touched.end()), touched.end());
    // Other points of the shell keep a cost from when it had more triangles; Thin works it out
    // again before it merges them.
    for (size_t point : touched)
      if (point != number) FindMove(point);
  }

  Ref<Mesh> Made(float change) const {
    Ref<Mesh> made = New<Mesh>();
    made->change = change;
    made->bindPoses = mesh_.bindPoses;
    made->parts.assign(mesh_.parts.size(), {});
    auto copy = [](auto& from, auto& to, uint32_t corner) {
      if (!from.empty()) to.push_back(from[corner]);
    };
    for (const Triangle& triangle : triangles_) {
      if (triangle.isGone) continue;
      for (size_t k = 0; k < 3; ++k) {
        // Position and bones follow the point, while colours and texture places stay with the
        // triangle's original corner. Each triangle gets three corners of its own, so neighbours
        // with another colour or normal don't blend.
        const uint32_t look = triangle.looks[k], owner = points_[triangle.points[k]].owner;
        // The size is the number of the new corner only until its position is added on the next
        // line.
        made->parts[triangle.part].push_back(uint32_t(made->positions.size()));
        copy(mesh_.positions, made->positions, owner);
        copy(mesh_.bones, made->bones, owner);
        copy(mesh_.weights, made->weights, owner);
        copy(mesh_.uvs, made->uvs, look);
        copy(mesh_.uvs2, made->uvs2, look);
        copy(mesh_.colors, made->colors, look);
        if (!mesh_.normals.empty()) made->normals.push_back(Vec3(NormalOf(triangle)));
      }
    }
    made->FitBounds();
    return made;
  }

  const Mesh& mesh_;
  std::vector<Point> points_;
  std::vector<Triangle> triangles_;
  std::vector<Shell> shells_;  // by the index of a point that represents each shell
};
}  // namespace

Ref<Mesh> WithCoarse(Ref<Mesh> mesh) {
  Thinning thinning(*mesh);
  Mesh* last = mesh.get();
  for (float change : {0.008f, 0.014f, 0.024f, 0.04f, 0.065f, 0.1f}) {
    const Ref<Mesh> coarse = thinning.Thin(change);
    if (coarse->positions.empty()) break;
    // A version is kept if it has less than 80% of the corners of the last one kept: after 3000,
    // 2400 is dropped and 2397 is kept. Thinning goes on from a dropped version too.
    if (coarse->positions.size() * 10 < last->positions.size() * 8) last = (last->coarse = coarse).get();
  }
  return mesh;
}
