/*
 * Runs the festival as parts of an activity, told apart by their text "b". Paid orders, spent
 * gold, won events and finished bounties arrive through the handlers at the end and advance the
 * gift, the spending record or the quest points, and TakeAtParty claims from these. The steps
 * differ by part: money paid, a mask of claimed rewards, or gold spent. At midnight, SendPrizes
 * ranks the spenders of each festival and pays those for whom it is over.
 */
#include <ranges>
#include <set>

#include "core/config/config_manager.h"
#include "properties/festivals.h"
#include "records/festival_party.h"
#include "sandbox/answers/activities/activities.h"
#include "sandbox/answers/festivals/festivals.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/answers/talk/letters.h"
#include "tables/activities.h"
#include "tables/festival_party.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "tables/tasks.h"

namespace sandbox {

// The elves' festival: a gift for buying gold, a lottery, quests with points for rewards, and a ranking of spent gold.

namespace {
constexpr int festival = 59;

struct SpentAtFestival {
  FIELD(int64_t, gold);
  FIELD(int64_t, since);  // decides among equals: the first one leads
  FIELD(int, activity);
  FIELD(bool, isPaid);  // the prize was sent
};
struct EndedFestivals {  // of worlds that were saved earlier: there, the only festival was paid if it stands here
  FIELD(std::vector<int>, paid);
};

// The code here reads the record only through this method, so that an old record gets its activity
// before it is compared. This happens once, because the activity is then no longer 0.
SpentAtFestival& SpentBy(Player& p) {
  constexpr int only = 24001;  // worlds that were saved earlier don't name it
  SpentAtFestival& spent = p.State<SpentAtFestival>();
  if (spent.gold > 0 && !spent.activity) {
    spent.activity = only;
    spent.isPaid = !p.world.State<EndedFestivals>().paid.empty();
  }
  return spent;
}

int LevelFor(const Player& p) { return WorldLevelOf(p.Get(prop::WorldAverageLevel)); }

std::optional<ActivityPart> FindPart(Player& p, const std::string& name) {
  for (const ActivityPart& part : PartsOf(p, festival))
    if (part.Text("b") == name) return part;
  return std::nullopt;
}

void Begin(ActivityPart& part) {
  if (part.Text("b") == "party_quest") {
    part.player.Set(prop::GrandPoint, 0);
    FestivalTasks::Of(part.player).Clear();
  }
  // A record that is still unpaid must stay, because SendPrizes needs it to send the prize.
  if (part.Text("b") == "party_rank" && SpentBy(part.player).isPaid) SpentBy(part.player) = {};
}

// ---- requests of players

void TakeGift(ActivityPart& part) {
  Player& p = part.player;
  if (part.GetStatus() != ActivityPart::Reached) return p.Error(NotPossibleNow);
  part.SetStatus(ActivityPart::Claimed);
  Reward(p, ConfigManager::Get<PartyChargeCfgLoader>()->GetRewardBySexAndLevel(p.Get(prop::Sex), LevelFor(p)));
}

void Draw(Player& p) {
  auto group = ConfigManager::Get<PartyDrawCfgLoader>()->GetCfgByLevel(LevelFor(p));
  std::vector<const PartyDrawCfg*> prizes;
  int all = 0;
  if (group)
    for (const PartyDrawCfg& row : *group)
      if (!ForSex({row.item_info}, p.Get(prop::Sex)).empty()) {
        prizes.push_back(&row);
        all += int(row.Percent * 100);
      }
  // The list of prizes is empty without a group, so this test must come before group->front() is
  // read. It also keeps a draw without prizes from costing gold.
  if (prizes.empty() || !Pay(p, {{Gold, group->front().Cost}})) return p.Error(NotPossibleNow);
  int chosen = Roll(1, std::max(1, all));
  // Walks along the weights until the roll is used up. With weights of 50 and 150, a roll of 60
  // leaves 10 after the first row and drops below 0 at the second, which wins. The weights must be
  // cut to an int just as in the sum above. If all are 0, the last row wins.
  const PartyDrawCfg& won = **std::ranges::find_if(
      prizes, [&](auto* row) { return (chosen -= int(row->Percent * 100)) <= 0 || row == prizes.back(); });
  Give(p, {won.item_info});
  p.Send(DrawnAtParty{{won.item_info.configid}});
}

std::vector<int> WaitingRewards(const ActivityPart& part) {
  const auto rewards = ConfigManager::Get<PartyQuestCfgLoader>()->GetRewardList(LevelFor(part.player));
  std::vector<int> waiting;
  for (int i = 0; i < int(rewards.size()); ++i)
    if (part.player.Get(prop::GrandPoint) >= rewards[size_t(i)]->NeedPoint && !(part.Steps() >> i & 1))
      waiting.push_back(i);
  return waiting;
}
// Each bit of the steps stands for a claimed reward. The part is "reached" while a reward waits.
void ShowRewards(ActivityPart& part) {
  part.SetStatus(WaitingRewards(part).empty() ? ActivityPart::NotReached : ActivityPart::Reached);
}
void TakeReward(ActivityPart& part, int index) {
  Player& p = part.player;
  const auto rewards = ConfigManager::Get<PartyQuestCfgLoader>()->GetRewardList(LevelFor(p));
  // The index comes from the player's request, so it is tested before the list is read. Below 31,
  // its bit also stays clear of the sign of an int.
  const bool isThere = index >= 0 && index < int(rewards.size()) && index < 31;
  if (!isThere || p.Get(prop::GrandPoint) < rewards[size_t(index)]->NeedPoint || part.Steps() >> index & 1)
    return p.Error(NotPossibleNow);
  part.Count(part.Steps() | 1 << index);
  ShowRewards(part);
  Reward(p, ForSex(rewards[size_t(index)]->itemInfoList, p.Get(prop::Sex)));
}

// Returns who has spent gold at this festival, the best first. After it has been paid, its ranking is shown until the
// next one.
std::vector<Ref<Player>> Spenders(World& w, int activity) {
  std::vector<Ref<Player>> spenders;
  bool isPaid = true;
  for (auto& [name, role] : w.accounts.AllRoles()) {
    const SpentAtFestival& spent = SpentBy(*role);
    if (spent.gold == 0 || spent.activity != activity) continue;
    spenders.push_back(role);
    isPaid &= spent.isPaid;
  }
  // While somebody here is unpaid, roles already paid drop out, so that an earlier run with the
  // same ID doesn't mix with this one. Once all are paid, all stay listed.
  if (!isPaid) std::erase_if(spenders, [](const Ref<Player>& who) { return SpentBy(*who).isPaid; });
  // The time is negated because the order is descending: with equal gold, times 1000 and 2000
  // become -1000 and -2000, and the earlier one leads.
  std::ranges::stable_sort(spenders, std::greater(), [](const Ref<Player>& who) {
    const SpentAtFestival& spent = SpentBy(*who);
    return std::pair(spent.gold, -spent.since);
  });
  return spenders;
}
void TellSpenders(World& w, int activity, const std::vector<Ref<Player>>& players) {
  constexpr size_t shown = 3;
  PartySpenders first;
  for (const Ref<Player>& who : Spenders(w, activity) | std::views::take(shown))
    first.places.push_back({who->name, who->Get(prop::Sex)});
  for (const Ref<Player>& p : players) p->Send(first);
}
void CountSpent(ActivityPart& part, int64_t gold) {
  Player& p = part.player;
  SpentAtFestival& spent = SpentBy(p);
  // Gold adds up only within one unpaid run; otherwise the sum starts again with this amount. The
  // time moves with each payment, so it tells when the present sum was reached.
  const bool goesOn = spent.activity == part.Activity() && !spent.isPaid;
  spent = {(goesOn ? spent.gold : 0) + gold, p.world.Now(), part.Activity()};
  // The steps are an int, so they stop at INT32_MAX while the record keeps the full sum.
  part.Count(int(std::min<int64_t>(spent.gold, INT32_MAX)));
  TellSpenders(p.world, part.Activity(), p.world.accounts.Playing());
}

// ---- prizes on the day after

// An update may move, prolong or remove a festival. Each player's goes on until the last day that the player knows.
bool IsOver(Player& p) {
  const SpentAtFestival& spent = SpentBy(p);
  const World& w = p.world;
  for (auto& row : ConfigManager::Get<PloyMenuLoader>()->GetData())
    if (row->ActivityId == spent.activity) {
      // On day 12, a row with GoingDay 10 began two days before today's midnight. Gold spent since
      // then belongs to this run, which lasts through its CloseDay. If no row decides, CanClaim
      // does.
      const int64_t begins = w.StartOfToday() + (row->GoingDay - w.DaysOpen()) * LengthOfDay;
      if (row->CloseDay < w.DaysOpen()) return true;
      if (spent.since >= begins) return false;
    }
  return !CanClaim(p, spent.activity);
}

void SendPrizes(World& w) {
  std::set<int> festivals;
  for (auto& [name, role] : w.accounts.AllRoles()) festivals.insert(SpentBy(*role).activity);
  for (int activity : festivals) {
    int place = 0;
    for (const Ref<Player>& player : Spenders(w, activity)) {
      SpentAtFestival& spent = SpentBy(*player);
      if (spent.isPaid || !IsOver(*player)) continue;
      // Set before the letter, so that a failure there can't lead to a second prize on another
      // night.
      spent.isPaid = true;
      ++place;
      Guarded([&] {
        if (auto row = ConfigManager::Get<PartyRankCfgLoader>()->PrizeFor(LevelFor(*player), place, spent.gold))
          SendLetter(*player, "letter_festival", Format("letter_festival_text#{0}", {place}),
              ForSex(row->itemInfoList, player->Get(prop::Sex)));
      });
    }
  }
}
}  // namespace

void CountAtFestival(Player& p, FestivalTask kind) {
  auto part = FindPart(p, "party_quest");
  if (!part) return;
  for (const PartyQuestCfg& task : ConfigManager::Get<PartyQuestCfgLoader>()->GetTaskList()) {
    if (task.ActvityID != int(kind)) continue;
    const auto row = FestivalTasks::Find(p, task.ActvityID);
    const int done = row ? row->done : 0;
    // With CountMax 3 and PointOne 10, the third quest of a kind still adds 10 points and the
    // fourth adds nothing.
    if (done >= task.CountMax) return;
    FestivalTasks::Of(p).Put({.kind = task.ActvityID, .done = done + 1});
    p.Add(prop::GrandPoint, task.PointOne);
    return ShowRewards(*part);
  }
}

ANSWERS {
  AddActivities({.type = festival, .target = "c", .begin = Begin, .claim = [](ActivityPart&, const Picked&) {
  }, .earned = [](ActivityPart& part) {
    if (part.Text("b") == "party_charge" && part.GetStatus() == ActivityPart::Reached) TakeGift(part);
    else if (part.Text("b") == "party_quest")
      for (int index : WaitingRewards(part)) TakeReward(part, index);
  }});
  On<TakeAtParty>([](Player& p, const TakeAtParty& wish) {
    for (ActivityPart& part : PartsOfActivity(p, wish.activity)) {
      if (part.Type() != festival || part.Key() != wish.part) continue;
      // Only the draw asks whether the festival still runs. The gift and the rewards can be
      // claimed as long as the part is listed.
      const std::string name = part.Text("b");
      if (name == "party_charge") return TakeGift(part);
      if (name == "party_draw" && Runs(p, part.Activity())) return Draw(p);
      if (name == "party_quest") return TakeReward(part, wish.reward.value_or(0));
      if (name == "party_rank") return TellSpenders(p.world, part.Activity(), {&p});
    }
    p.Error(NotPossibleNow);
  });
  When(OrderPaid, [](Player& p, int, double price) {
    // Fractions are cut off, but an order adds at least 1: a price of 0.99 counts as 1, and 6.5 as
    // 6.
    if (auto gift = FindPart(p, "party_charge")) gift->Step(gift->Steps() + std::max(1, int(price)));
  });
  When(MoneySpent, [](Player& p, CapitalType currency, int64_t amount) {
    if (auto part = currency == Gold ? FindPart(p, "party_rank") : std::nullopt; part && Runs(p, part->Activity()))
      CountSpent(*part, amount);
  });
  When(EventEnded, [](Player& p, int event, bool won) {
    // A lost event counts for no quest. Swept events arrive here as won, so they do count.
    auto rule = won ? FindRule(event) : nullptr;
    if (!rule) return;
    switch (EventDefine(rule->Int("EventDefine"))) {
      case EventDefine::RuneTower:
      case EventDefine::LaoJunGround:
      case EventDefine::LoseTower: return CountAtFestival(p, FestivalTask::Tower);
      case EventDefine::HeroChallenge: return CountAtFestival(p, FestivalTask::Hero);
      case EventDefine::WorldBoss: return CountAtFestival(p, FestivalTask::GreatBeast);
      default: return CountAtFestival(p, FestivalTask::Trial);
    }
  });
  When(TaskFinished, [](Player& p, int id) {
    auto task = FindTask(id);
    if (task && TaskLineType(task->Line) == TaskLineType::TASK_LINE_BOUNTYLINE)
      CountAtFestival(p, FestivalTask::Bounty);
  });
  When(Midnight, SendPrizes);
}

}  // namespace sandbox
