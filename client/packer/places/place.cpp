/*
 * Reads the layout of a place and the kit of pieces from JSON into plain structures. The layout
 * counts z from the opposite edge, so PlaceReader converts every point, turn and cell row while
 * reading, and later code works in one space. Place::Read, Place::ReadWays and Piece::ReadAll run
 * inside Checked, which turns JSON exceptions into errors that name the file. Fields read with
 * at() are required, while those read with value() have a default.
 */
#include "packer/places/place.h"

#include <nlohmann/json.hpp>

using Json = nlohmann::ordered_json;

namespace {
template <class Step>
auto Checked(const std::string& file, std::string_view text, Step step) {
  try {
    return step();
  } catch (const Json::parse_error& error) {
    throw MistakeInJson(file, text, error.byte, error.what());
  } catch (const Json::exception& error) { throw ContentError(file, 0, error.what()); }
}

// Holds a reference to the parsed JSON, which has to live as long as the reader. The size is read
// at once, because Point needs it for every conversion.
class PlaceReader {
 public:
  PlaceReader(const Json& json) : json_(json), size_(json.at("size")) {}

  Place Read() const {
    Place place{.name = json_.at("name"), .title = json_.at("title"), .music = json_.value("music", "")};
    place.size = size_;
    place.cellSize = json_.at("cell");
    place.wade = json_.at("water").at("wade");
    place.rim = json_.at("rim");
    place.ridges = json_.at("ridges");
    // Rows are counted from the other edge: with a size of 512 and cells of 64 there are 8 rows,
    // so row 0 of the file becomes 7.
    const int rows = int(size_ / place.cellSize);
    for (const Json& cell : json_.at("cells"))
      place.cells.push_back({cell.at("x"), rows - 1 - cell.at("z").get<int>(), cell.at("file")});
    Each("spawns", [&](const Json& from) { Read(from, place.spawns.emplace_back()); });
    Each("people", [&](const Json& from) { Read(from, place.people.emplace_back()).figure = from.at("figure"); });
    Each("monsters", [&](const Json& from) {
      auto& monsters = Read(from, place.monsters.emplace_back());
      monsters.figure = from.at("figure");
      monsters.level = from.at("level");
      monsters.count = from.at("count");
      monsters.radius = from.at("radius");
    });
    place.ways = ReadWays();
    Each("patrols", [&](const Json& from) {
      place.patrols.push_back({from.at("name"), from.at("who"), Points(from.at("points"))});
    });
    Each("gather", [&](const Json& from) {
      place.gather.push_back({from.at("name"), from.at("title"), from.at("piece"), Points(from.at("spots"))});
    });
    Each("sounds", [&](const Json& from) {
      place.sounds.push_back({from.at("sound"), Points(from.at("spots")), from.at("radius"), from.at("volume")});
    });
    Each("pieces", [&](const Json& from) {
      auto& pieces = place.pieces.emplace_back(Place::Pieces{from.at("kind"), from.value("way", "pass"), {}});
      // Each entry has five numbers: the three of the point, then the turn and the size.
      for (const Json& at : from.at("at")) pieces.at.push_back({Point(at), Turn(at.at(3)), at.at(4)});
    });
    // Has to come after the spawns, since the start camera may be placed relative to one of them.
    ReadShots(place);
    ReadSurroundings(place);
    return place;
  }

  std::vector<Place::Way> ReadWays() const {
    std::vector<Place::Way> ways;
    Each("ways", [&](const Json& from) {
      auto& way = Read(from, ways.emplace_back());
      way.to = from.at("to");
      way.spawn = from.at("spawn");
      way.radius = from.at("radius");
    });
    return ways;
  }

 private:
  // Mirrors z within the place: with a size of 512, z = 100 becomes 412. Heights and x stay as
  // they are.
  Vec3 Point(const Json& at) const { return {at.at(0), at.at(1), size_ - at.at(2).get<float>()}; }
  std::vector<Vec3> Points(const Json& list) const {
    std::vector<Vec3> points;
    for (const Json& at : list) points.push_back(Point(at));
    return points;
  }
  // The turn has to follow the mirrored z: 0 becomes 180, 30 becomes 150 and 90 stays 90.
  static float Turn(float turn) { return 180 - turn; }

  template <class Spot>
  Spot& Read(const Json& from, Spot& spot) const {
    spot.name = from.value("name", "");
    spot.title = from.value("title", "");
    spot.at = Point(from.at("at"));
    // An entry without a turn gets 180 here, which comes out as 0.
    spot.turn = Turn(from.value("turn", 180.0f));
    return spot;
  }
  template <class Step>
  void Each(const char* list, Step step) const {
    // The list itself is required, even if it is empty; a layout without it is an error.
    for (const Json& from : json_.at(list)) step(from);
  }

  void ReadShots(Place& place) const {
    const Json& camera = json_.at("camera");
    if (camera.contains("at")) {  // behind a player who arrives there
      const Place::Spot* start = place.FindSpawn(camera.at("at").get<std::string>());
      // An unknown spawn counts as the origin with a turn of 0. For a spawn at (10, 0, 20) with
      // turn 0, "back" 6 and "up" 3 put the camera at (10, 3, 14), aimed at a point 3 metres ahead
      // of the spawn.
      Vec3 at = start ? start->at : Vec3(0), forward = FromEuler({0, start ? start->turn : 0, 0}) * Vec3(0, 0, 1);
      place.shots["start"] = {at - forward * camera.at("back").get<float>() + Vec3(0, camera.at("up"), 0),
          at + forward * 3.0f + Vec3(0, camera.at("look"), 0), camera.at("fov")};
    } else {
      for (auto& [name, shot] : camera.items())
        place.shots[name] = {Point(shot.at("from")), Point(shot.at("to")), shot.at("fov")};
    }
  }

  void ReadSurroundings(Place& place) const {
    const Json &light = json_.at("light"), &sky = json_.at("sky"), &fog = json_.at("fog");
    auto number = [](const Json& value) { return std::to_string(value.get<float>()); };
    // This is a direction and no point, so z just changes its sign and the size isn't added.
    const Json& from = light.at("sunFrom");
    place.surroundings = {"toSun",
        number(from.at(0)) + " " + number(from.at(1)) + " " + std::to_string(-from.at(2).get<float>()), "sun",
        light.at("sun"), "sky", light.at("sky"), "ground", light.at("ground"), "sunShare", number(light.at("sunShare")),
        "aroundShare", number(light.at("skyShare")), "fog", fog.at("colour"), "fogFrom", number(fog.at("from")),
        "fogTo", number(fog.at("to")), "fogMost", number(fog.at("most")), "skyLow", sky.at("low"), "skyMiddle",
        sky.at("middle"), "skyTop", sky.at("top")};
  }

  const Json& json_;
  float size_;
};
}  // namespace

Place Place::Read(const std::string& file, std::string_view text) {
  return Checked(file, text, [&] {
    const Json json = Json::parse(text);
    return PlaceReader(json).Read();
  });
}

// Reads just the size and the ways, so a mistake in the other fields of the layout isn't noticed
// here, as long as the JSON can be parsed.
std::vector<Place::Way> Place::ReadWays(const std::string& file, std::string_view text) {
  return Checked(file, text, [&] {
    const Json json = Json::parse(text);
    return PlaceReader(json).ReadWays();
  });
}

// Returns the first spawn of that name, or null. The pointer leads into `spawns` and is valid as
// long as that list isn't changed.
const Place::Spot* Place::FindSpawn(std::string_view name) const {
  auto found = std::ranges::find(spawns, name, &Spot::name);
  return found == spawns.end() ? nullptr : &*found;
}

std::map<std::string, Piece> Piece::ReadAll(const std::string& file, std::string_view text) {
  return Checked(file, text, [&] {
    std::map<std::string, Piece> pieces;
    const Json json = Json::parse(text);
    for (auto& [name, from] : json.items()) {
      Piece& piece = pieces[name];
      piece.file = from.at("file");
      piece.way = from.at("way");
      piece.height = from.at("height");
      auto areas = [](const Json& list, std::vector<Area>& to) {  // x is negated, as in models
        for (const Json& area : list) to.push_back({-area.at(0).get<float>(), area.at(1), area.at(2), area.at(3)});
      };
      areas(from.at("block"), piece.blocks);
      areas(from.at("shadow"), piece.shadows);
      for (const Json& surface : from.at("floor")) {
        auto& corners = piece.floors.emplace_back();
        for (size_t i = 0; i < 4; ++i)
          corners[i] = {-surface.at(i).at(0).get<float>(), surface.at(i).at(1), surface.at(i).at(2)};
        // Makes every floor face up, whichever way round its corners are listed. Swapping the
        // second and the fourth reverses the order around the edge: (0,0), (1,0), (1,1), (0,1) in
        // x and z becomes (0,0), (0,1), (1,1), (1,0). The split into triangles relies on corners
        // in order around the edge.
        if (glm::cross(corners[1] - corners[0], corners[2] - corners[0]).y < 0) std::swap(corners[1], corners[3]);
      }
    }
    return pieces;
  });
}
