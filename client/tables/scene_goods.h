#pragma once
#include "core/config/config_manager.h"

// A decoration in a scene, such as a rock or a tuft of grass. The first row of a table defines the grid that sorts the
// others: squares of Position.y metres over an area of size Scale.
struct SceneGoodsCfg {
  FIELD(std::string, position);   // "x,y,z"
  FIELD(std::string, rotation);   // in degrees
  FIELD(std::string, scale);
  FIELD(std::string, template_);  // the object that it copies

  void Init();  // reads the texts above
  Vec3 Position{0}, Rotation{0}, Scale{0};
};

// Decorations of scenes that are filled while the player walks. "NAME.goods" is the table of the level NAME.
class SceneGoodsCfgLoader : public ConfigLoaderBase {
 public:
  using Goods = std::vector<SceneGoodsCfg>;
  void OnLoad() override { AddLoader("bl"); }

  bool isExistsSceneGoodS(std::string_view scene) const { return bool(scenes_.Find(scene)); }
  int GetCount() const { return scenes_.Count(); }
  // Returns the decorations in the square of a position, or in a square `columns` and `rows` away; none if it is empty.
  // Squares are counted row by row, so the last square of a row is followed by the first of the next.
  const Goods* GetData(std::string_view scene, Vec3 position) const { return GetAroundData(scene, position, 0, 0); }
  const Goods* GetAroundData(std::string_view scene, Vec3 position, int columns, int rows) const;

 private:
  struct SceneGoodsInner {
    bool hasHeader = false;
    float cell = 1;
    int xCount = 0, zCount = 0;
    std::vector<Goods> squares;
    int IndexOf(Vec3 position) const { return int(position.x / cell) + xCount * int(position.z / cell); }
    void ReadRow(SceneGoodsCfg& row);
  };
  void AddLoader(const std::string& scene);
  TableOf<std::string, SceneGoodsInner> scenes_;
};
