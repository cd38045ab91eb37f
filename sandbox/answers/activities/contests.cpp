#include "sandbox/answers/activities/contests.h"

#include "sandbox/answers/events/regulars.h"
#include "sandbox/answers/talk/letters.h"

namespace sandbox {

struct Contest { int64_t (*reached)(Player&); int64_t unit; };
static std::map<int, Contest>& Contests() {
  static std::map<int, Contest> contests;
  return contests;
}
void AddContest(int activity, int64_t (*reached)(Player&), int64_t unit) { Contests()[activity] = {reached, unit}; }

std::vector<std::pair<int64_t, Ref<Player>>> OrderOf(World& w, int activity) {
  std::vector<std::pair<int64_t, Ref<Player>>> order;
  auto contest = Contests().find(activity);
  if (contest == Contests().end()) return order;
  for (auto& [name, role] : w.accounts.AllRoles())
    if (const int64_t reached = contest->second.reached(*role); reached > 0) order.emplace_back(reached, role);
  for (auto& regular : Regulars(w))
    if (const int64_t reached = contest->second.reached(*regular); reached > 0) order.emplace_back(reached, regular);
  std::ranges::stable_sort(order, std::greater(), [](auto& entry) { return entry.first; });
  return order;
}

static void Tell(Player& p, int activity) {
  constexpr size_t listed = 50;
  const auto order = OrderOf(p.world, activity);
  std::vector<Variant> list{activity};
  for (size_t i = 0; i < std::min(listed, order.size()); ++i)
    list.insert(list.end(), {int(i) + 1, order[i].second->name, int(order[i].first)});
  p.Send(p.world.write.Custom(SERVER_CUSTOMMSG_NEW_ACTIVITY_RANK_REF, list));
  if (order.empty()) return;
  Player& first = *order[0].second;
  p.Send(SERVER_CUSTOMMSG_ACK_RANK_ACTIVITY_FIRST_BASE_INFO,
      {first.Int("Sex"), first.Int("Faction"), first.Int("Weapon"), first.Int("Wing"), first.Int("Body"),
          first.Int("Head")});
}

void SendPrize(Player& p, const activity_template_3Loader& activity, int place, int64_t reached) {
  auto contest = Contests().find(activity.ActivityId);
  const int64_t counts = contest == Contests().end() ? reached : reached / contest->second.unit;
  for (const RankActivityCfg& row : activity.GetDatas()) {
    if (place > row.RangeRight() || counts < row.Condition) continue;  // the next one that he has reached enough for
    Amounts prizes;
    for (const ItemInfo& item : row.itemInfoList)
      if (item.jobChoose == 99 || item.jobChoose == p.Int("Sex")) prizes.emplace_back(item.configid, item.number);
    return SendLetter(p, "letter_contest", Format("letter_contest_text#{0}#{1}", {activity.MenuName, place}), prizes);
  }
}
void SendPrizes(World& w, const activity_template_3Loader& activity) {
  int place = 0;
  for (auto& [reached, player] : OrderOf(w, activity.ActivityId)) {
    ++place;
    if (!IsRegular(*player)) SendPrize(*player, activity, place, reached);
  }
}

ANSWERS { AddActivities({.type = 3, .target = "n", .list = Tell}); }

}  // namespace sandbox
