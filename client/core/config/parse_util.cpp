/*
 * Turns cells that hold several values into numbers, points and item lists, and filters item lists
 * by sex. The number parsers share ParseArray, which returns nothing for empty text and throws at
 * the first part that is no number. SplitItemInfo instead carries on after an entry with the wrong
 * number of parts.
 */
#include "core/config/parse_util.h"

#include <stdexcept>

#include "base/text.h"

std::vector<ItemInfo> ForSex(const std::vector<ItemInfo>& items, int sex) {
  constexpr int everybody = 99;
  std::vector<ItemInfo> his;
  for (const ItemInfo& item : items)
    if (item.jobChoose == everybody || item.jobChoose == sex) his.push_back(item);
  return his;
}

template <class T>
static std::vector<T> ParseArray(std::string_view text, char separator, size_t most = SIZE_MAX) {
  std::vector<T> values;
  if (text.empty()) return values;
  for (std::string_view part : Split(text, separator)) {
    // Checked before the part is parsed, so parts beyond the limit can't throw: with a limit of 3,
    // "1,2,3,x" gives 1, 2 and 3.
    if (values.size() == most) break;
    std::optional<T> value = ToNumber<T>(part);
    if (!value)
      throw std::invalid_argument("\"" + std::string(part) + "\" in \"" + std::string(text) + "\" is no number");
    values.push_back(*value);
  }
  return values;
}

std::vector<int> ConfigParseUtil::ParseIntArray(std::string_view text, char separator) {
  return ParseArray<int>(text, separator);
}
std::vector<float> ConfigParseUtil::ParseFloatArray(std::string_view text, char separator) {
  return ParseArray<float>(text, separator);
}

Vec3 ConfigParseUtil::ParseVec3(std::string_view text, char separator) {
  std::vector<float> values = ParseArray<float>(text, separator, 3);
  values.resize(3);
  return {values[0], values[1], values[2]};
}

void ConfigParseUtil::SplitItemInfo(std::string_view text, std::vector<ItemInfo>& items) {
  if (text.empty()) return;
  for (std::string_view entry : Split(text, ';')) {
    ItemInfo& item = items.emplace_back();
    auto parts = Split(entry, '_');
    if (parts.size() != 3 && parts.size() != 4) continue;
    // The item and the count are taken from the end, so that both lengths work: "0_x_1002_1" gives
    // item 1002, count 1, and "x" is skipped.
    item = {.configid = ParseInt(parts[parts.size() - 2]),
        .number = ParseInt(parts.back()),
        .jobChoose = ParseInt(parts[0])};
  }
}
