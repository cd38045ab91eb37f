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

// A point as a column of a row.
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

// Columns of text that hold several values. A part that is no number throws std::invalid_argument.
class ConfigParseUtil {
 public:
  static std::vector<int> ParseIntArray(std::string_view text, char separator);
  static std::vector<float> ParseFloatArray(std::string_view text, char separator);  // lasting
  static Vec3 ParseVec3(std::string_view text, char separator);  // what is missing is 0; a fourth part is nothing

  // "1_1001_5;0_x_1002_1": profession, item and count, the last two at the end of each entry.
  // Adds one item for every entry, an empty one for what has another shape.
  static void SplitItemInfo(std::string_view text, std::vector<ItemInfo>& items);
};
