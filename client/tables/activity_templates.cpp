/*
 * Turns the text of attributes into lists and models, and feeds the finished rows to the tables.
 * Load calls ReadActivity, whose callback hands each row to Add. ForPlayer chooses by sex only
 * when a caller asks, so the stored rows stay the same for every player. The loaders here then
 * group their rows by day, condition or level.
 */
#include "tables/activity_templates.h"

#include "base/text.h"
#include "core/config/document.h"

REGISTER(activity_template_7Loader);
REGISTER(activity_template_57Loader);
REGISTER(activity_template_19Loader);

void Parse(std::string_view text, ItemList& items) { ConfigParseUtil::SplitItemInfo(text, items); }
void Parse(std::string_view text, CommaList& texts) {
  for (std::string_view part : SplitList(text, ',')) texts.emplace_back(part);
}
// "2,1_guard;2_singer" becomes MODEL with guard under 1 and singer under 2. Without a comma only
// the kind is set, and entries without "_" are skipped.
void Parse(std::string_view text, ShownModel& model) {
  const auto parts = Split(text, ',');
  model.showType = UIMODEL_SHOWTYPE(ParseInt(parts[0]));
  if (parts.size() < 2) return;
  for (std::string_view entry : Split(parts[1], ';'))
    if (auto words = Split(entry, '_'); words.size() > 1) model.showDic[ParseInt(words[0])] = words[1];
}

// 0 as long as there is no main player.
static int Sex() { return MainPlayer() ? MainPlayer()->Get(prop::Sex) : 0; }

std::vector<ItemInfo> ForPlayer(const ItemList& items) { return ForSex(items, Sex()); }
std::string ForPlayer(const ShownModel& model) {
  constexpr int everybody = 99;
  // The order matters: an entry for 99 wins over one for the player's own sex.
  for (int whom : {everybody, Sex()})
    if (auto found = model.showDic.find(whom); found != model.showDic.end()) return found->second;
  return "";
}

void ReadActivity(const Document& document, const RowClass& rowClass, const std::function<void(void*)>& add) {
  ReadRows(rowClass, document, [&](void* row) {
    // Must come before add, which moves the row into the table and files it under its key.
    rowClass.init(row);
    add(row);
  });
}


static int FirstOf(const std::string& data) { return ParseInt(Split(data, ',')[0]); }
// Row 12003 belongs to activity 12, as the division drops the last three digits.
static bool IsPartOf(int activity, int row) { return row / 1000 == activity; }

// The keys are text and sort as such: "10" comes before "2".
std::map<std::string, activity_template_7Loader::Rows> activity_template_7Loader::GetSevenDic() const {
  std::map<std::string, Rows> days;
  for (const ConditionRow& row : rows_) days[row.dayTime].push_back(&row);
  return days;
}
activity_template_7Loader::Rows activity_template_7Loader::GetActivityStateRows() const {
  Rows rows;
  for (const ConditionRow& row : rows_) {
    auto known = std::ranges::find_if(rows, [&](auto& one) { return one->actvityData == row.actvityData; });
    if (known == rows.end()) rows.push_back(&row);
    else *known = &row;
  }
  return rows;
}

// Conditions come in pairs, and the first one found stands for both. Those from 75 to 80 count as one.
std::vector<int> activity_template_7Loader::GetSamllActivityType(int activity) const {
  std::vector<int> types;
  auto has = [&](int type) { return std::ranges::find(types, type) != types.end(); };
  for (auto& [id, row] : byId_.Entries()) {
    if (!IsPartOf(activity, id)) continue;
    const int type = FirstOf(row->actvityData);
    // 77 is stored as 79, so the next one from 75 to 80 finds it there. Of 3, 4 and 5 in that
    // order, 3 and 5 remain: 4 is dropped because of 3, and 5 stays since 4 was never added.
    if (type >= 75 && type <= 80) {
      if (!has(79)) types.push_back(79);
    } else if (!has(type) && !has(type - 1)) types.push_back(type);
  }
  return types;
}

// Unlike template 7, this keeps every distinct value, without pairing neighbours.
std::vector<int> activity_template_57Loader::GetSamllActivityType(int activity) const {
  std::vector<int> types;
  for (const LevelRewardRow& row : rows_) {
    const int type = FirstOf(row.actvityData);
    if (IsPartOf(activity, row.activityId) && std::ranges::find(types, type) == types.end()) types.push_back(type);
  }
  return types;
}

// The level must match exactly: "3,1" and "3,2" are found for 3, but not for 4.
std::vector<Row<WheelTurn>> activity_template_19Loader::GetCfgByVIPLevel(int level) const {
  std::vector<Row<WheelTurn>> turns;
  for (const WheelTurn& row : rows_)
    if (FirstOf(row.vipCfg) == level) turns.push_back(&row);
  return turns;
}
