#pragma once
#include <string_view>
#include <vector>

#include "base/math.h"
#include "base/members.h"

struct ItemInfo {
  FIELD(int, configid);
  FIELD(int, number);
  FIELD(int, jobChoose);
};
std::vector<ItemInfo> ForSex(const std::vector<ItemInfo>& items, int sex);

// A point in a column of a row.
struct RowPoint {
  FIELD(float, x);
  FIELD(float, y);
  FIELD(float, z);
  operator Vec3() const { return {x, y, z}; }
  RowPoint& operator=(Vec3 point) {
    x = point.x;
    y = point.y;
    z = point.z;
    return *this;
  }
};

// Reads columns that hold several values. Parts that aren't numbers throw std::invalid_argument.
class ConfigParseUtil {
 public:
  static std::vector<int> ParseIntArray(std::string_view text, char separator);
  static std::vector<float> ParseFloatArray(std::string_view text, char separator);  // lasting
  static Vec3 ParseVec3(std::string_view text, char separator);  // missing parts are 0; further parts are ignored

  // Reads entries such as "1_1001_5;0_x_1002_1": first `jobChoose`, last the item and the count. Adds an item for
  // each entry; malformed entries give an empty one.
  static void SplitItemInfo(std::string_view text, std::vector<ItemInfo>& items);
};
