#include "hud/buffs/buff_rows.h"

#include "core/texts/language.h"
#include "net/server_time_manager.h"

static int64_t Cell(const RecordRow& row, BuffColumn column) { return size_t(column) < row.size() ? row[size_t(column)].GetInt64() : 0; }

int BuffIn(const RecordRow& row) { return int(Cell(row, BuffColumn::Buff)); }

std::string BuffTimeText(const RecordRow& row) {
  constexpr int64_t minute = 60'000;
  const int64_t passed = std::max<int64_t>(0, ServerTimeManager::GetServerTime() - Cell(row, BuffColumn::Start));
  const int64_t left = Cell(row, BuffColumn::Duration) - passed, seconds = left / 1000;
  if (left < -999) return "";
  if (left >= minute) return GameItemUtil::GetLanguageThenFormat("BuffTimeBig", {seconds / 60, seconds % 60});
  return GameItemUtil::GetLanguageThenFormat("BuffTime", {seconds});
}
