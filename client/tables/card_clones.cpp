/*
 * Tells when the card dungeon is open, how its cards look and what prizes cost. Opening days are
 * regrouped from pairs of week and day into weeks by day, which IsOpen checks. Card rows sit in a
 * map by level and card type, which OfLevel and Find search.
 */
#include "tables/card_clones.h"

#include "base/text.h"
#include "tables/items.h"

REGISTER(CardCloneMainCfgLoader);
REGISTER(CardCloneCfgLoader);
REGISTER(CardPrizeCfgLoader);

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
  // Days 1 to 7 are week 1, and day 8 is week 2, as (8 + 6) / 7 = 2. Times are compared as text,
  // which needs two-digit hours; both ends are included.
  return weeks != dic.end() && std::ranges::count(weeks->second, (moment.Day() + 6) / 7) > 0 && open_time <= time &&
      time <= close_time;
}

void CardCloneCfgLoader::ReadRow(CardCloneCfg& row) {
  MaxLevel = std::max(MaxLevel, row.ID);
  // std::move is only a cast, so the indices are still read from an intact row. A repeated pair
  // replaces the earlier row.
  levels_[row.ID][row.CardType] = std::move(row);
}
const std::map<int, CardCloneCfg>& CardCloneCfgLoader::OfLevel(int level) const {
  // Static, because a reference to it is returned.
  static const std::map<int, CardCloneCfg> none;
  const auto found = levels_.find(level);
  return found == levels_.end() ? none : found->second;
}
const CardCloneCfg* CardCloneCfgLoader::Find(int level, int card) const {
  const auto& cards = OfLevel(level);
  const auto found = cards.find(card);
  return found == cards.end() ? nullptr : &found->second;
}
std::string CardCloneCfgLoader::GetPhoto(int level, int card) const {
  const CardCloneCfg* row = Find(level, card);
  return row ? row->CardPhoto : "";
}
int CardCloneCfgLoader::GetEffect(int level, int card) const {
  const CardCloneCfg* row = Find(level, card);
  return row ? row->CardEffect : 0;
}

bool CardPrizeCfgLoader::GetNeedCapital(int prize, int& currency, int& amount) const {
  // Set first, so an unknown prize also leaves zeros.
  currency = amount = 0;
  const auto row = GetConfig(prize);
  return row && GameItemUtil::SerializeItemString(row->BuyHuoBi, currency, amount);
}
