/*
 * Helpers that the panels of the season pass share. Progress holds a copy of the player's level,
 * experience and season rows, so a panel has to read it again after a change and before showing
 * it. The other functions work from their arguments, the player's properties and the tables, and
 * keep nothing between calls.
 */
#include "features/season_pass/season_pass.h"

#include "behaviour/links/hyperlink_manager.h"
#include "core/open_with.h"
#include "base/date_time.h"
#include "platform/device/wall_clock.h"
#include "platform/widgets/scroll_rect.h"

namespace SeasonPass {
using GameItemUtil::GetLanguage;
using GameItemUtil::GetLanguageThenFormat;

// The level has to be set before ReadSeason, which looks for the row of this level.
void Progress::Read() {
  Level = Number("SeasonCardLevel");
  Exp = Number("SeasonCardExp");
  ReadSeason();
}
void Progress::ReadSeason() {
  Season = Number("Season");
  seasonCardMainCfgs = ConfigManager::Get<SeasonCardMainCfgLoader>()->GetInfo(Season);
  for (auto& row : seasonCardMainCfgs)
    if (row->Level == Level) UpgradeExp = row->UpgradeExp;
}
// The experience comes as text too, so that a caller can colour it, while the bar uses the number.
// 500 of 2000 fills a quarter, and a need of 0 gives an empty bar instead of a division by zero.
void Progress::Show(const Ref<Text>& text, const Ref<Slider>& bar, const std::string& exp) const {
  SetText(text, GetLanguageThenFormat("TongxingzhengJiangliUIPanel_9", {Format("{0}/{1}", {exp, UpgradeExp})}));
  SetSlider(bar, UpgradeExp > 0 ? float(Exp) / float(UpgradeExp) : 0);
}
std::string SeasonText(int season) { return GetLanguageThenFormat("TongxingzhengJiangliUIPanel_2", {season}); }
std::string EndTime(int k) {
  constexpr int open = 1;
  // With 7 days of rest, 30 open days and a `k` of 1, an open season ends 36 days after its start.
  // In another state only the rest counts, which gives 6 days.
  const int days =
      Rules()->Number("OrderRestTIme") + (Number("SeasonCardState") == open ? Rules()->Number("OrderOpenTIme") : 0) - k;
  // In seconds, with the clock's offset added before the date is made, since it can move the day.
  // 64 bits are needed because the milliseconds below don't fit into 32.
  const int64_t began = MainPlayer()->Get(prop::SeasonCardStateStartZeroTime) + WallClock::OffsetSeconds();
  return GetLanguageThenFormat(
      "TongxingzhengJiangliUIPanel_3", {(DateTime(began * 1000) + TimeSpan::FromDays(days)).ToString("yyyy/MM/dd")});
}

// Level 57 shows 5 and 7 in the first two pictures, level 100 shows 10 and 0, and level 125 shows
// 1, 2 and 5 in the last three. There is no picture for a fourth digit.
void SetLivel(int level, const std::array<Ref<SImage>, 5>& figures) {
  const bool hasTwo = level <= 100;
  const std::string digits = std::to_string(level);
  for (size_t i = 0; i < figures.size(); ++i) {
    const bool isShown = (i < 2) == hasTwo;
    SetActive(figures[i], isShown);
    if (isShown)
      SetPhoto(figures[i], Format("pass_{0}", {!hasTwo ? digits[i - 2] - '0' : i == 0 ? level / 10 : level % 10}));
  }
}

// Skips entries without an amount, so an empty text gives no rewards. Parts after the second are
// ignored.
std::vector<Prize> PrizesIn(const std::string& text) {
  std::vector<Prize> prizes;
  for (std::string_view entry : Split(text, ';'))
    if (const auto parts = Split(entry, ','); parts.size() >= 2)
      prizes.push_back({ParseInt(parts[0]), std::string(parts[1])});
  return prizes;
}
// Each currency has an item of its own, with a name and a description.
static int KeyOf(int thing) {
  // A negative number means a currency, which is replaced by the id of its item.
  return thing < 0 ? ConfigManager::Get<ItemMainCfgLoader>()->GetCapitalIdByType(CurrencyOf(thing)) : thing;
}
std::string NameOf(int thing) { return GetLanguage(Format("name_{0}", {KeyOf(thing)})); }
std::string TextAbout(int thing) { return GetLanguage(Format("description_{0}_2", {KeyOf(thing)})); }

void SetUsable(const Ref<TriggerListener>& button, bool isUsable) {
  SetGrey(button, !isUsable);
  button->disabled = !isUsable;
}
void OpenRecharge() { OpenWith("RechargeSelectUIPanel", "SelectRecharge"); }
void ToFirstLine(const Ref<Text>& text) {
  if (Ref<ScrollRect> around = text->node->GetAbove<ScrollRect>()) around->SetNormalizedPosition(1, 1);
}

std::string TextOf(const SeasonTasks& task, const Variant& progress) {
  constexpr int escort = 1, allOfWeek = 33;
  const std::string key = Format("Seasoncard_TaskContent_{0}", {task.condition});
  // This text is complete without numbers. An escort's text takes the name of its level before the
  // progress and the target, and the others take just these two.
  if (task.condition == allOfWeek) return GetLanguage(key);
  if (task.condition == escort)
    return GetLanguageThenFormat(key, {GetLanguage(Format("Escort_Level_{0}", {task.tip})), progress, task.target});
  return GetLanguageThenFormat(key, {progress, task.target});
}
// Returns null if the season has no such quest, so callers have to check it.
Row<SeasonCardTaskCfg> RowOf(const SeasonTasks& task) {
  for (auto& row : ConfigManager::Get<SeasonCardTaskCfgLoader>()->GetInfo(Number("Season")))
    if (row->ID == task.task) return row;
  return nullptr;
}
// Does nothing for a quest without a row or with a link of 0.
void GoTo(const SeasonTasks& task) {
  if (auto row = RowOf(task); row && row->HrefEvent != 0) HyperlinkManager::BeginHyperlink(row->HrefEvent);
}
}  // namespace SeasonPass
