/*
 * Turns the texts in draw records into prizes and log lines, and shows the log and the time left
 * for the draw panels. One parser reads both a player's own prizes and those of the winners, so
 * both use the same text form. The log lines are shown cell by cell, or handed as a list to a
 * separate window.
 */
#include "features/draws/drawn.h"

#include "core/open_with.h"
#include "services/activities/activity_time.h"
#include "things/things.h"

// Reads items from a text like "20210001,5;20210006,1".
static std::vector<AwardItemInfo> ReadThings(const std::string& text) {
  std::vector<AwardItemInfo> things;
  // An entry with fewer than two parts is skipped; parts after the second are ignored.
  for (std::string_view entry : SplitList(text, ';'))
    if (const auto parts = Split(entry, ','); parts.size() > 1)
      things.push_back({ParseInt(parts[0]), ParseInt(parts[1])});
  return things;
}

std::vector<AwardItemInfo> ReadAwards(const PrizesDrawn& drawn) {
  if (drawn.times != 1 && drawn.times != 10) return {};
  std::vector<AwardItemInfo> things = ReadThings(drawn.things);
  // A single draw yields at most one prize, even if the text lists more.
  if (drawn.times == 1 && things.size() > 1) things.resize(1);
  return things;
}

std::vector<std::string> ReadLog(const PrizeWinners& winners) {
  std::vector<std::string> lines;
  for (const PrizeWinner& winner : winners.winners)
    for (const AwardItemInfo& won : ReadThings(winner.things))
      lines.push_back(GameItemUtil::GetLanguageThenFormat("text_ui_acitvity_8",
          {PlainText(winner.player), GameItemUtil::GetItemName(won.AwardItemId), won.AwardItenNum}));
  return lines;
}

void ShowDrawTime(WidgetOf<Text> time, int activity, std::initializer_list<WidgetOf<Node>> buttons) {
  ShowActivityTime(time, activity);
  const auto info = INewActvity::GetOpenInfo(activity);
  const DateTime now = ServerTimeManager::GetCurrDateTime();
  // Both comparisons are strict, so a button is not yet grey at endTime itself. The draw panels
  // refuse clicks on grey buttons.
  for (const WidgetOf<Node>& button : buttons) SetGrey(button, info && info->endTime < now && now < info->GetAwardTime);
}

void ShowLogLine(const Ref<LoopViewPoolCell>& cell, const std::vector<std::string>& lines, int index) {
  // For an index outside the lines the cell is left untouched.
  if (index < 0 || index >= int(lines.size())) return;
  SetText(cell.As<FactionWarehouseMsgCell>()->ui.msg, ReplaceAll(lines[size_t(index)], "\\n", "\n"));
}
void OpenLog(const std::vector<std::string>& lines) {
  PooledList args;
  for (const std::string& line : lines) args->Add(line);
  OpenWith("PrizeCollectRecordsPanel", "InitData", args);
}
