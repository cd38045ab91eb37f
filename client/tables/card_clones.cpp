#include "tables/card_clones.h"

#include "base/text.h"

REGISTER(CardCloneMainCfgLoader);

std::optional<CardCloneMainCfgLoader::CardClone> CardCloneMainCfgLoader::GetCardClone() const {
  if (GetData().empty()) return {};
  const CardCloneMainCfg& row = GetData().front().row;
  CardClone clone{row.NeedLevel, row.BeginTime, row.EndTime, {}};
  for (std::string_view entry : SplitList(row.OpenTime, ';'))
    if (auto parts = Split(entry, ','); parts.size() == 2) clone.dic[ParseInt(parts[1])].push_back(ParseInt(parts[0]));
  return clone;
}

bool CardCloneMainCfgLoader::CardClone::IsOpen(DateTime moment) const {
  const auto weeks = dic.find(moment.DayOfWeek());
  const std::string time = moment.ToString("HH:mm:ss");
  return weeks != dic.end() && std::ranges::count(weeks->second, (moment.Day() + 6) / 7) > 0 && open_time <= time && time <= close_time;
}
