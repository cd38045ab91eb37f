/*
 * Clips the triangles of all grounds to the square around the origin, then cuts from each piece
 * what pieces of other grounds hide. All grounds are clipped first, because each is compared with
 * those before and after it. TakeAwayBelow splits a piece along the sides of one cover and drops
 * the part closely below it. Covers are whole pieces, not their visible remains, so a ground that
 * is hidden itself still hides what lies closely below it.
 */
#include "effects/seen_ground.h"

#include <algorithm>

namespace {
using Corners = std::vector<Vec3>;
constexpr float thick = 1;  // in metres: ground this close above another one hides it

// SideAt doesn't normalise `inwards`, so a depth is scaled by the length of the side; its sign
// tells inside from outside.
struct Side {  // a side of a piece: a line, and the direction to the inside
  Vec2 inwards;
  float from;
  float Depth(Vec3 corner) const { return glm::dot(Vec2(corner), inwards) - from; }
  Side Turned() const { return {-inwards, -from}; }
};

struct Room {
  // The limits start reversed, so the first Take replaces them and an empty room never overlaps
  // another.
  Vec3 low{1e9f}, high{-1e9f};
  void Take(const Room& other) {
    low = glm::min(low, other.low);
    high = glm::max(high, other.high);
  }
  bool MayLieUnder(const Room& cover) const {
    return low.x < cover.high.x && cover.low.x < high.x && low.y < cover.high.y && cover.low.y < high.y &&
        low.z < cover.high.z && cover.low.z < high.z + thick;
  }
};

struct Piece {
  explicit Piece(Corners all) : corners(std::move(all)) {
    for (Vec3 corner : corners) {
      room.Take({corner, corner});
      middle += corner / float(corners.size());
    }
  }
  Side SideAt(size_t i) const {
    // The perpendicular of an edge points in or out depending on the order of the corners, so it
    // is turned towards the middle. This needs convex pieces.
    const Vec2 from(corners[i]), way = Vec2(corners[(i + 1) % corners.size()]) - from;
    const Side side{{-way.y, way.x}, way.x * from.y - way.y * from.x};
    return side.Depth(middle) < 0 ? side.Turned() : side;
  }
  bool LiesBeyondASideOf(const Piece& other) const {
    // Pieces that only share an edge must not count as overlapping, even with rounding errors.
    constexpr float noticed = 1e-6f;
    for (size_t i = 0; i < other.corners.size(); ++i) {
      const Side side = other.SideAt(i);
      if (std::ranges::all_of(corners, [&](Vec3 corner) { return side.Depth(corner) < noticed; })) return true;
    }
    return false;
  }
  float HeightAt(Vec3 at) const {
    const Vec3 up = glm::cross(corners[1] - corners[0], corners[2] - corners[0]);
    // Solves the plane of the piece for z; a piece without a slope to solve, such as a vertical
    // one, gives its middle height.
    return up.z == 0 ? middle.z : middle.z - glm::dot(Vec2(up), Vec2(at - middle)) / up.z;
  }
  Corners corners;
  Vec3 middle{0};
  Room room;
};

struct Ground {
  std::vector<Piece> pieces;
  Room room;
};

Corners Cut(const Corners& corners, const Side& side) {
  Corners left;
  for (size_t i = 0; i < corners.size(); ++i) {
    const Vec3 corner = corners[i], next = corners[(i + 1) % corners.size()];
    const float here = side.Depth(corner), there = side.Depth(next);
    if (here >= 0) left.push_back(corner);
    // Only a real change of sign adds a crossing, so a corner exactly on the line isn't doubled.
    // Depths 1 and -3 cross at 1 / 4 of the way.
    if (here * there < 0) left.push_back(glm::mix(corner, next, here / (here - there)));
  }
  return left.size() < 3 ? Corners() : left;
}

void TakeAwayBelow(const Piece& cover, std::vector<Piece>& pieces) {
  std::vector<Piece> seen;
  for (Piece& piece : pieces) {
    const bool meets =
        piece.room.MayLieUnder(cover.room) && !piece.LiesBeyondASideOf(cover) && !cover.LiesBeyondASideOf(piece);
    std::vector<Piece> beside;
    Corners below = meets ? piece.corners : Corners();
    // Each side splits off what is outside it and passes on the rest, so the parts in `beside` are
    // convex and don't overlap, and `below` ends as the part under the cover.
    for (size_t i = 0; i < cover.corners.size() && !below.empty(); ++i) {
      const Side side = cover.SideAt(i);
      if (Corners out = Cut(below, side.Turned()); !out.empty()) beside.emplace_back(std::move(out));
      below = Cut(below, side);
    }
    const float above = below.empty() ? 0 : cover.HeightAt(Piece(below).middle) - Piece(below).middle.z;
    // With the cover 0.4 m above, only the parts beside it stay; at 3 m, or if nothing is below,
    // the piece stays whole and unsplit.
    if (above > 0 && above < thick) std::ranges::move(beside, std::back_inserter(seen));
    else seen.push_back(std::move(piece));
  }
  pieces = std::move(seen);
}
}  // namespace

std::vector<Corners> SeenFromAbove(const std::vector<Corners>& triangles) {
  constexpr Side edges[] = {{{1, 0}, -0.5f}, {{-1, 0}, -0.5f}, {{0, 1}, -0.5f}, {{0, -1}, -0.5f}};
  std::vector<Ground> grounds;
  for (const Corners& all : triangles) {
    Ground& ground = grounds.emplace_back();
    for (size_t i = 0; i + 2 < all.size(); i += 3) {
      Corners corners{all[i], all[i + 1], all[i + 2]};
      for (const Side& edge : edges) corners = Cut(corners, edge);
      if (!corners.empty()) ground.room.Take(ground.pieces.emplace_back(std::move(corners)).room);
    }
  }
  std::vector<Corners> seen;
  for (const Ground& ground : grounds)
    for (const Piece& whole : ground.pieces) {
      // Each cover works on what the previous ones left. With grounds at 0, 0.8 and 1.6 m, only
      // the top one remains where all overlap.
      std::vector<Piece> left{whole};
      for (const Ground& other : grounds)
        if (&other != &ground && whole.room.MayLieUnder(other.room))
          for (const Piece& cover : other.pieces)
            if (whole.room.MayLieUnder(cover.room)) TakeAwayBelow(cover, left);
      for (Piece& piece : left) seen.push_back(std::move(piece.corners));
    }
  return seen;
}
