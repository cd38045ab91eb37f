/*
 * Ranks players by a number that each contest supplies as a function, and makes the page, the
 * leader's look and the prize letters from that order. CurrentRanking sorts anew on each call, and
 * ShownRanking cuts its result down to a page. EndContest stores that page in the world, and from
 * then on ShownRanking returns the stored one. Prizes come from CurrentRanking, not from the
 * stored page. An activity that AddContest hasn't registered has an empty ranking.
 */
#include "sandbox/answers/activities/contests.h"

#include "records/activities.h"
#include "sandbox/answers/events/regulars.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/world/seen_on.h"

namespace sandbox {

// `reached` decides the order, `unit` matters only for the conditions of prizes, and `shown` only
// for the page.
struct Contest {
  int64_t (*reached)(Player&);
  int64_t unit;
  int64_t (*shown)(Player&);
};
// Built on first use, because ANSWERS blocks run while static variables are initialised, in no
// fixed order between files.
static std::map<int, Contest>& Contests() {
  static std::map<int, Contest> contests;
  return contests;
}
void AddContest(int activity, int64_t (*reached)(Player&), int64_t unit, int64_t (*shown)(Player&)) {
  Contests()[activity] = {reached, unit, shown ? shown : reached};
}

std::vector<std::pair<int64_t, Ref<Player>>> CurrentRanking(World& w, int activity) {
  auto contest = Contests().find(activity);
  if (contest == Contests().end()) return {};
  // among equals, the one who was first leads, if that is known, and then the stronger one
  struct Entry {
    // Compared from left to right: the result, the negated time and the fight power. The time is
    // negated because larger values come first: of 100 and 200, -100 is ahead of -200.
    std::tuple<int64_t, int64_t, int64_t> merit;
    Ref<Player> who;
  };
  std::vector<Entry> entries;
  auto add = [&](const Ref<Player>& who) {
    const int64_t reached = contest->second.reached(*who);
    // Whoever has nothing to show yet gets no place, and so no prize either.
    if (reached <= 0) return;
    const std::vector<ActivityPart> parts = PartsOfActivity(*who, activity);
    entries.push_back({{reached, parts.empty() ? 0 : -SinceOf(parts[0]), who->Get(prop::FightPower)}, who});
  };
  for (auto& [name, role] : w.accounts.AllRoles()) Guarded(*role, [&] { add(role); });
  for (auto& regular : Regulars(w)) add(regular);
  // Complete ties keep the order of insertion, so roles of accounts come before regulars.
  std::ranges::stable_sort(entries, std::greater(), &Entry::merit);
  std::vector<std::pair<int64_t, Ref<Player>>> order;
  for (const Entry& entry : entries) order.emplace_back(std::get<0>(entry.merit), entry.who);
  return order;
}

struct EndedContests {
  FIELD(ById<ContestList>, all);
};  // of the world, by activity

static std::vector<int> LookOf(const Player& p) {
  std::vector<int> look;
  for (const char* property : {"Sex", "Faction", "Weapon", "Wing", "Body", "Head"}) look.push_back(SeenOn(p, property));
  return look;
}
ContestList ShownRanking(World& w, int activity) {
  constexpr size_t listed = 50;
  const auto& ended = w.State<EndedContests>().all;
  // A stored page takes precedence over the live order, even if it is empty.
  if (auto end = ended.find(activity); end != ended.end()) return end->second;
  ContestList list;
  for (auto& [reached, role] : CurrentRanking(w, activity)) {
    if (list.places.size() == listed) break;
    // The list is still empty only in the first round, so this is the look of the first place.
    if (list.places.empty()) list.leader = LookOf(*role);
    ContestPlace& place = list.places.emplace_back();
    place.name = role->name;
    // The entry surely exists here, because without it CurrentRanking returns nothing to loop
    // over.
    place.reached = int(Contests()[activity].shown(*role));
  }
  return list;
}
// emplace keeps an existing entry, so ending a contest a second time doesn't change its page.
void EndContest(World& w, int activity) { w.State<EndedContests>().all.emplace(activity, ShownRanking(w, activity)); }

static void ShowLook(Player& p, const std::vector<int>& look) {
  // A ranking without players has an empty look, and then nothing is sent.
  if (look.size() == 6) p.Send(LeaderLook{look[0], look[1], look[2], look[3], look[4], look[5]});
}
void ShowLeader(Player& p, const Player& leader) { ShowLook(p, LookOf(leader)); }

static void TellPlaces(int activity, const ContestList& shown, const std::vector<Ref<Player>>& players) {
  LeadingPlayers leading{.activity = activity};
  int number = 0;
  for (const ContestPlace& place : shown.places) leading.players.push_back({++number, place.name, place.reached});
  for (const Ref<Player>& p : players) p->Send(leading);
}
void TellAll(World& w, int activity) { TellPlaces(activity, ShownRanking(w, activity), w.accounts.Playing()); }
static void Tell(Player& p, int activity) {
  const ContestList shown = ShownRanking(p.world, activity);
  TellPlaces(activity, shown, {&p});
  if (!shown.leader.empty()) ShowLook(p, shown.leader);
}

// Only the right end of a row's range is compared, so the rows must be in ascending order. If the
// row up to place 1 asks for 50 and the one up to place 3 for 20, a first player with 30 gets the
// prize of the second row.
void SendPrize(Player& p, const activity_template_3Loader& activity, int place, int64_t reached) {
  auto contest = Contests().find(activity.ActivityId);
  // With a unit of 1000, a result of 12500 counts as 12. The division drops the rest.
  const int64_t counts = contest == Contests().end() ? reached : reached / contest->second.unit;
  for (const RankActivityCfg& row : activity.GetDatas()) {
    // Tries the next row until the player meets its condition.
    if (place > row.RangeRight() || counts < row.Condition) continue;
    return SendLetter(p, "letter_contest", Format("letter_contest_text#{0}#{1}", {activity.MenuName, place}),
        ForSex(row.itemInfoList, p.Get(prop::Sex)));
  }
}
void SendPrizes(World& w, const activity_template_3Loader& activity) {
  int place = 0;
  for (auto& [reached, player] : CurrentRanking(w, activity.ActivityId)) {
    ++place;
    // Regulars get no letter but do take up their place: a player behind a leading regular gets
    // the prize for place 2.
    if (!IsRegular(*player)) Guarded([&] { SendPrize(*player, activity, place, reached); });
  }
}

ANSWERS {
  AddActivities({.type = 3, .target = "n", .list = Tell});
  When(Renamed, [](Player& p, const std::string& before) {
    // Stored pages hold names as text, so they have to follow when a player is renamed.
    for (auto& [activity, list] : p.world.State<EndedContests>().all)
      for (ContestPlace& place : list.places)
        if (place.name == before) place.name = p.name;
  });
}

}  // namespace sandbox
