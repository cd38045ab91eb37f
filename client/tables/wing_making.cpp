/*
 * Picks wing recipes by class and profession, and decodes the ranges of wing bonuses. The number
 * of recipes in a class decides whether the profession matters at all. Random ranges are decoded
 * into fields by Init, whereas RangeOf parses its texts at each call.
 */
#include "tables/wing_making.h"

#include "base/text.h"
#include "tables/equipment.h"
#include "tables/property_texts.h"

REGISTER(WingCompoundCfgLoader);
REGISTER(WingRandomPropCfgLoader);
REGISTER(WingRefineCfgLoader);

// Takes the highest NeedLevel among the possible results, since any of them may come out: levels
// 40 and 60 give 60. Wings without an equipment row are skipped, and 0 is returned if none is
// found.
int WingCompoundCfg::WornFrom() const {
  int level = 0;
  for (std::string_view wings : SplitList(GetItem, ','))
    if (auto piece = FindPiece(ParseInt(wings))) level = std::max(level, int(piece->NeedLevel));
  return level;
}
Row<WingCompoundCfg> WingCompoundCfgLoader::GetConfig(int wingClass, int prof) const {
  auto rows = GroupsOf::GetConfig(wingClass);
  if (!rows) return nullptr;
  // A single recipe serves every profession, so its Prof is not compared.
  if (rows->size() == 1) return &rows->front();
  auto found = std::ranges::find(*rows, prof, &WingCompoundCfg::Prof);
  return found == rows->end() ? nullptr : &*found;
}
std::vector<int> WingCompoundCfgLoader::GetLargeClassList() const {
  std::vector<int> classes;
  for (auto& [id, rows] : GetData()) classes.push_back(id);
  return classes;
}
std::vector<int> WingCompoundCfgLoader::GetSmallClassList(int wingClass) const {
  std::vector<int> professions;
  auto rows = GroupsOf::GetConfig(wingClass);
  // Repeated professions are listed once, in the order of their first recipe.
  if (rows && rows->size() > 1)
    for (const WingCompoundCfg& row : *rows)
      if (std::ranges::find(professions, row.Prof) == professions.end()) professions.push_back(row.Prof);
  return professions;
}
std::string WingCompoundCfgLoader::GetRankName(int wingClass) const {
  auto rows = GroupsOf::GetConfig(wingClass);
  return rows ? rows->front().RankName : "";
}
bool WingCompoundCfgLoader::IsMixtureProf(int wingClass) const {
  auto rows = GroupsOf::GetConfig(wingClass);
  return rows && rows->size() != 1;
}

static void ReadEnds(std::string_view text, int64_t& least, int64_t& most) {
  const auto ends = SplitList(text, ',');
  // Fewer than two parts leave both ends as they were; parts after the second are ignored.
  if (ends.size() < 2) return;
  least = ParseLong(ends[0]);
  most = ParseLong(ends[1]);
}
void WingRandomPropCfg::Init() {
  ReadEnds(AddProp1, Prop1And0, Prop1And1);
  ReadEnds(AddProp2, Prop2And0, Prop2And1);
}
std::vector<std::pair<int64_t, int64_t>> WingRandomPropCfg::Ranges() const {
  std::vector<std::pair<int64_t, int64_t>> ranges;
  for (auto range : {std::pair(Prop1And0, Prop1And1), std::pair(Prop2And0, Prop2And1)})
    if (range.first != 0 && range.second != 0) ranges.push_back(range);
  return ranges;
}

std::optional<std::pair<int, int>> WingRefineCfg::RangeOf(int property) const {
  for (const std::string* text : {&AddProp2, &AddProp1}) {
    const auto ends = SplitList(*text, ',');
    if (ends.size() != 2) continue;
    const int64_t least = ParseLong(ends[0]), most = ParseLong(ends[1]);
    // Both ends carry their property type, and both must match before the amounts are unpacked.
    // Otherwise the other column is tried.
    if (GameItemUtil::GetPropertyType(least) == property && GameItemUtil::GetPropertyType(most) == property)
      return std::pair(GameItemUtil::GetPropertyValue(least), GameItemUtil::GetPropertyValue(most));
  }
  return std::nullopt;
}
