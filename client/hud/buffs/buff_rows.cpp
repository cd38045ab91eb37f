#include "hud/buffs/buff_rows.h"

#include "core/texts/language.h"
#include "net/server_time_manager.h"

std::string BuffTimeText(const Buffs& buff) {
  constexpr int64_t minute = 60'000;
  const int64_t passed = std::max<int64_t>(0, ServerTimeManager::GetServerTime() - buff.start);
  const int64_t left = buff.duration - passed, seconds = left / 1000;
  if (left < -999) return "";
  if (left >= minute) return GameItemUtil::GetLanguageThenFormat("BuffTimeBig", {seconds / 60, seconds % 60});
  return GameItemUtil::GetLanguageThenFormat("BuffTime", {seconds});
}
