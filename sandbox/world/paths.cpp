/*
 * Reads a bitmap of walkable cells and finds paths on it. Find first tries the straight line with
 * IsFree; if that is blocked, it runs an A* search from cell to cell and then uses IsFree again to
 * drop needless turns. Cells are numbered row by row from the south-west corner, and CellOf and
 * MiddleOf convert between them and positions in metres.
 */
#include "sandbox/world/paths.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <functional>
#include <queue>
#include <stdexcept>

namespace sandbox {
namespace {
constexpr float Cell = 0.5f;  // metres
constexpr int Steps[8][2] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {1, -1}, {-1, 1}, {-1, -1}};
}  // namespace

Paths Paths::Read(std::string_view bitmap) {  // "P4 256 256", then a bit for each cell, from the northern row on
  Paths paths;
  const size_t head = bitmap.find('\n');
  const std::string_view line = bitmap.substr(0, head);
  const size_t space = line.rfind(' ');
  if (!line.starts_with("P4 ") || space == line.npos) throw std::runtime_error("this is no bitmap");
  // Only the last number is read. If it can't be parsed, `side_` stays 0 and the check below
  // throws. A multiple of 8 lets rows end on whole bytes.
  std::from_chars(line.data() + space + 1, line.data() + line.size(), paths.side_);
  const size_t cells = size_t(paths.side_) * size_t(paths.side_);
  if (paths.side_ < 8 || paths.side_ > 4096 || paths.side_ % 8 || bitmap.size() - head - 1 != cells / 8)
    throw std::runtime_error("a bitmap of another size");
  paths.open_.resize(cells);
  for (size_t cell = 0; cell < cells; ++cell) {
    const bool isOpen = uint8_t(bitmap[head + 1 + cell / 8]) >> (7 - cell % 8) & 1;
    const size_t row = cell / size_t(paths.side_);  // z counts to the north
    // The file begins with the northern row, so with a side of 256 its row 0 goes to row 255.
    paths.open_[(size_t(paths.side_) - 1 - row) * size_t(paths.side_) + cell % size_t(paths.side_)] = isOpen;
  }
  return paths;
}

int Paths::CellOf(Vec3 at) const {
  // Positions outside the map count as its edge cells. With a side of 256, x 3.2 and z 1 give
  // column 6, row 2 and cell 518.
  auto clamped = [&](float value) { return std::clamp(int(value / Cell), 0, side_ - 1); };
  return clamped(at.z) * side_ + clamped(at.x);
}
Vec3 Paths::MiddleOf(int cell, float height) const {
  return {(float(cell % side_) + 0.5f) * Cell, height, (float(cell / side_) + 0.5f) * Cell};
}

bool Paths::IsFree(Vec3 from, Vec3 to) const {
  // Without a bitmap there are no cells, so Find must get its answer here before it reaches the
  // search.
  if (side_ == 0) return true;
  const float length = std::hypot(to.x - from.x, to.z - from.z);
  // Keeps the samples less than a quarter of a metre apart. `from` itself isn't sampled.
  const int steps = int(length / (Cell / 2)) + 1;
  for (int i = 1; i <= steps; ++i)
    if (!IsOpen(CellOf(from + (to - from) * (float(i) / float(steps))))) return false;
  return true;
}

int Paths::NearestOpen(int cell) const {
  const int x = cell % side_, z = cell / side_;
  for (int ring = 0; ring < side_; ++ring) {
    int best = -1, least = 0;
    // Visits only the edge of the square: whole rows at both ends, and two cells in each row
    // between.
    for (int dz = -ring; dz <= ring; ++dz)
      for (int dx = -ring; dx <= ring; dx += std::abs(dz) == ring ? 1 : std::max(1, 2 * ring)) {
        if (x + dx < 0 || x + dx >= side_ || z + dz < 0 || z + dz >= side_) continue;
        const int other = cell + dz * side_ + dx, away = dx * dx + dz * dz;
        if (IsOpen(other) && (best < 0 || away < least)) {
          best = other;
          least = away;
        }
      }
    if (best >= 0) return best;
  }
  return cell;
}

std::vector<Vec3> Paths::Find(Vec3 from, Vec3 to) const {
  if (IsFree(from, to)) return {to};
  const int start = NearestOpen(CellOf(from)), goal = NearestOpen(CellOf(to));
  auto left = [&](int cell) {
    return std::hypot(float(cell % side_ - goal % side_), float(cell / side_ - goal / side_));
  };
  std::vector<float> walked(open_.size(), INFINITY);
  std::vector<int> before(open_.size(), -1);
  using Next = std::pair<float, int>;  // the shortest possible length of a path through this cell, and the cell
  std::priority_queue<Next, std::vector<Next>, std::greater<>> next;
  walked[size_t(start)] = 0;
  next.emplace(left(start), start);
  int nearest = start;
  while (!next.empty()) {
    const auto [guess, cell] = next.top();
    next.pop();
    if (guess > walked[size_t(cell)] + left(cell) + 0.01f) continue;  // a shorter path to this cell was found meanwhile
    // Remembered in case the goal can't be reached: the path then leads to the reached cell
    // closest to it.
    if (left(cell) < left(nearest)) nearest = cell;
    if (cell == goal) break;
    for (auto [dx, dz] : Steps) {
      const int x = cell % side_ + dx, z = cell / side_ + dz, other = z * side_ + x;
      if (x < 0 || x >= side_ || z < 0 || z >= side_ || !IsOpen(other)) continue;
      // don't cut the corner of an obstacle
      if (dx && dz && (!IsOpen(cell + dx) || !IsOpen(cell + dz * side_))) continue;
      const float way = walked[size_t(cell)] + (dx && dz ? 1.4142f : 1);
      if (way >= walked[size_t(other)]) continue;
      walked[size_t(other)] = way;
      before[size_t(other)] = cell;
      next.emplace(way + left(other), other);
    }
  }
  std::vector<Vec3> cells;  // from the end back to the start
  // The start keeps its -1 in `before`, because no way back to it is shorter than 0; that ends the
  // loop.
  for (int cell = nearest; cell >= 0; cell = before[size_t(cell)]) cells.push_back(MiddleOf(cell, to.y));
  std::ranges::reverse(cells);
  // The exact target replaces the middle of the last cell only if the search arrived and the
  // target didn't lie in an obstacle.
  if (nearest == goal && IsOpen(CellOf(to))) cells.back() = to;

  std::vector<Vec3> turns;  // only the ends of straight lines
  Vec3 at = cells.front();
  if (!IsOpen(CellOf(from))) turns.push_back(at);
  for (size_t i = 1; i < cells.size(); ++i)
    if (i + 1 == cells.size() || !IsFree(at, cells[i + 1])) {
      turns.push_back(cells[i]);
      at = cells[i];
    }
  // Happens when the path is a single cell and `from` is open; the result has at least one point.
  if (turns.empty()) turns.push_back(cells.back());
  return turns;
}

}  // namespace sandbox
