/*
 * Turns the JSON layout of a place into a Place, and answers where players arrive and how high the
 * ground is. Read goes through the lists with a LayoutReader, which converts points and turns into
 * the game's space on the way. Points of pieces that aren't floors are kept in `onGround`, and the
 * OnGround methods take heights from the nearest of them.
 */
#include "sandbox/world/place.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace sandbox {
using Json = nlohmann::json;

namespace {
// The file counts z from the north edge, and turns start at the south.
struct LayoutReader {
  const Json& layout;
  const float size = layout.at("size");

  // With a size of 128, a z of 28 from the north edge becomes 100.
  Vec3 Point(const Json& at) const { return {at.at(0), at.at(1), size - at.at(2).get<float>()}; }
  template <class Step>
  void Each(const char* list, Step step) const {
    if (layout.contains(list))
      for (const Json& from : layout.at(list)) step(from);
  }
  template <class Spot>
  Spot& Read(const Json& from, std::vector<Spot>& spots) const {
    // The returned reference is valid only until the next spot is added to the list, so callers
    // fill in their own fields at once.
    Spot& spot = spots.emplace_back();
    spot.name = from.value("name", "");
    spot.title = from.value("title", "");
    spot.at = Point(from.at("at"));
    // 180 in the file, or no turn at all, becomes 0 (north); 0 becomes 180 (south).
    spot.turn = 180 - from.value("turn", 180.0f);
    return spot;
  }
};
}  // namespace

Place Place::Read(std::string_view text) {
  const Json layout = Json::parse(text);
  const LayoutReader reader{layout};
  Place place;
  reader.Each("spawns", [&](const Json& from) { reader.Read(from, place.spawns); });
  reader.Each("people", [&](const Json& from) { reader.Read(from, place.people); });
  reader.Each("monsters", [&](const Json& from) {
    Monsters& monsters = reader.Read(from, place.monsters);
    monsters.level = from.at("level");
    monsters.count = from.at("count");
    monsters.radius = from.at("radius");
  });
  reader.Each("ways", [&](const Json& from) {
    Way& way = reader.Read(from, place.ways);
    way.to = from.at("to");
    way.spawn = from.at("spawn");
    way.radius = from.at("radius");
  });
  reader.Each("patrols", [&](const Json& from) {
    Patrol& patrol = place.patrols.emplace_back(Patrol{from.at("name"), from.at("who"), {}});
    for (const Json& at : from.at("points")) patrol.points.push_back(reader.Point(at));
  });
  reader.Each("pieces", [&](const Json& from) {
    if (from.value("way", "pass") != "floor")
      for (const Json& at : from.at("at")) place.onGround.push_back(reader.Point(at));
  });
  // Spawn relies on this when it falls back to the first one.
  if (place.spawns.empty()) throw std::runtime_error("a place where nobody can arrive");
  return place;
}

const Place::Spot& Place::Spawn(std::string_view name) const {
  auto found = std::ranges::find(spawns, name, &Spot::name);
  return found == spawns.end() ? spawns.front() : *found;
}

Vec3 Place::OnGround(float x, float z) const {
  auto distance = [&](Vec3 at) { return (at.x - x) * (at.x - x) + (at.z - z) * (at.z - z); };
  auto nearest = std::ranges::min_element(onGround, {}, distance);
  return {x, nearest == onGround.end() ? 0 : nearest->y, z};
}
Vec3 Place::OnGround(float x, float z, Vec3 near) const {
  // The height of `near` holds if no piece is closer to the point, also when there are no pieces.
  // With `near` 2 m away, a piece at 1 m wins and one at 3 m doesn't.
  const bool isNearest = std::ranges::none_of(onGround, [&](Vec3 at) {
    return glm::distance(Vec2(at.x, at.z), Vec2(x, z)) < glm::distance(Vec2(near.x, near.z), Vec2(x, z));
  });
  return isNearest ? Vec3(x, near.y, z) : OnGround(x, z);
}

}  // namespace sandbox
