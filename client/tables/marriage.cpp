/*
 * Answers questions about the tables of weddings, children and heart locks. Rows with bonus lists
 * turn their source texts into numbers in Init, while the loaders' methods scan or index the
 * loaded rows on each call. Table order matters, as it decides a child's step, the row for a level
 * and the index of a wish. A failed lookup gives null or 0.
 */
#include "tables/marriage.h"

#include "core/config/config_manager.h"
#include "tables/named.h"
#include "tables/number_lists.h"

REGISTER(MarryBabyCfgLoader);
REGISTER(MarryBabyPopCfgLoader);
REGISTER(MarryHeartLockCfgLoader);
REGISTER(MarryLoveCfgLoader);
REGISTER(MarryMainCfgLoader);
REGISTER(MarryOpentimeCfgLoader);
REGISTER(MarryWishesCfgLoader);

ThingCount MarryMainCfg::Price() const {
  int currency = 0, amount = 0;
  GameItemUtil::SerializeItemString(Coin, currency, amount);
  return {CapitalType(currency), amount};
}
Things MarryMainCfg::Gifts() const {
  Things gifts;
  // The text has no counts, so each ID stands for one item: "20310009;20210001" gives two gifts.
  for (std::string_view gift : SplitList(item, ';')) gifts.push_back({ParseInt(gift), 1});
  return gifts;
}

// ---- children

std::vector<int> MarryBabyCfgLoader::GetKeys() const {
  std::vector<int> keys;
  for (auto& [id, child] : GetData()) keys.push_back(id);
  return keys;
}
std::map<int, std::vector<Row<MarryBabyCfg>>> MarryBabyCfgLoader::GetSameSexChild() const {
  std::map<int, std::vector<Row<MarryBabyCfg>>> children;
  for (auto& [id, child] : GetData()) children[child.Sex].push_back(&child);
  return children;
}
int MarryBabyCfgLoader::GetThisChildStep(const Row<MarryBabyCfg>& child) const {
  int step = 0;
  for (auto& [id, other] : GetData())
    if (++step; child == Row(&other)) return step;
  return 0;
}
Row<MarryBabyCfg> MarryBabyCfgLoader::GetCurrentStepChild(int step) const {
  // Steps 0 and 1 both give index 0; the clamp also keeps a negative step from becoming a huge
  // size_t.
  const auto index = size_t(std::max(0, step - 1));
  return index < GetData().size() ? &GetData()[index].row : nullptr;
}

// An empty Prop leaves addPropList as the table supplied it.
void MarryBabyPropCfg::Init() { ParseSource(Prop, addPropList); }
Row<MarryBabyPropCfg> MarryBabyPopCfgLoader::GetChildPropByStepAndLevel(int activeId, int level, bool isMax) const {
  auto levels = GetBabyLevelsList(activeId);
  if (!levels || level > int(levels->size())) return nullptr;
  return isMax ? &levels->back() : &(*levels)[size_t(std::max(0, level - 1))];
}
Row<MarryBabyPropCfg> MarryBabyPopCfgLoader::GetChildPropCfgByLevel(int level) const {
  for (auto& [child, levels] : GetData()) {
    if (level >= 1 && level <= int(levels.size())) return &levels[size_t(level - 1)];
    // With two children of 10 levels each, level 12 misses the first, becomes 2 and picks the
    // second child's row at index 1.
    level -= int(levels.size());
  }
  return nullptr;
}

// ---- heart lock

void MarryHeartLockCfg::Init() {
  ParseSource(Prop, PropList);
  ParseSource(ShareProp, SharePropList);
}

// ---- wedding

std::string MarryOpentimeCfg::Label() const {
  // Pads one-digit minutes, so "5" shows as "05"; the hours stay as written.
  auto minute = [](const std::string& text) { return text.size() < 2 ? "0" + text : text; };
  return Time + ":" + minute(Minute) + " - " + OverTime + ":" + minute(OverMinute);
}
std::vector<Row<MarryOpentimeCfg>> MarryOpentimeCfgLoader::GetValue() const {
  std::vector<Row<MarryOpentimeCfg>> hours;
  for (auto& [id, hour] : GetData()) hours.push_back(&hour);
  return hours;
}
int MarryOpentimeCfgLoader::GetTotalMarryMinuteInCurTime(int hour, int minute) const {
  const int now = hour * 60 + minute;
  for (auto& [id, wedding] : GetData()) {
    // 20:00 to 20:30 becomes 1200 to 1230; both ends count, and a time between them also gives 30,
    // the whole length.
    const int start = ParseInt(wedding.Time) * 60 + ParseInt(wedding.Minute),
              end = ParseInt(wedding.OverTime) * 60 + ParseInt(wedding.OverMinute);
    if (start <= now && now <= end) return end - start;
  }
  return 0;
}
Row<MarryWishesCfg> MarryWishesCfgLoader::GetCfg(int type, int index) const {
  auto gifts = GetCfgList(type);
  return gifts && index >= 0 && index < int(gifts->size()) ? &(*gifts)[size_t(index)] : nullptr;
}
