/*
 * Plays a league match between two guilds in one shared scene. The first player who arrives sets
 * up the field from the match's score, which belongs to the world and not to the scene, so a later
 * scene can continue it. After a truce, a check each second changes the holders of the places and
 * adds resources, until a side reaches the target, time runs out or the round is finished from
 * outside. Prizes and ranks come from the same score, which is forgotten when the scene of a
 * finished match ends.
 */
#include "records/events.h"
#include "records/instances.h"
#include "records/screens.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/guild/league.h"
#include "sandbox/world/coins.h"
#include "tables/guild_league.h"

namespace sandbox {

// A match of the league. Each place that a side holds gives it resources.

namespace {
constexpr int Nobody = 3;
constexpr int Flag = 18031;  // row of the npc table

struct LeagueField {
  using EndsWithServer = void;
  LeagueMatch match;
  // Filled by `BeginField` and empty in a scene where no match has begun, which is what `IsLeague`
  // asks. An index means the same place here, in `signs`, in `holds`, in the `LeagueFlags` rows
  // and in the score's `holders`.
  std::vector<Vec3> places;
  std::vector<Ref<SceneObject>> signs;  // the flags at the places
  std::vector<int> holds;  // seconds for which the other side has stood there alone
  std::map<int64_t, size_t> homes;  // by the guid of the server's fighters: the place that each defends
  bool hasBegun = false;
  int64_t countedAt = 0;
  const LeagueMatch::Guild& Of(int camp) const { return camp == BlueSide ? match.b : match.a; }
};
bool IsLeague(Scene& scene) { return !scene.State<LeagueField>().places.empty(); }
LeagueScore& ScoreIn(Scene& scene) { return ScoreOf(scene.world, scene.State<LeagueField>().match); }
// The resources that end a match early, from the first such condition in the league's rule, or 300
// if it has none.
int Target() {
  const RuleList values = LeagueRule()->RecursiveFindChildByExecute("condi_compare_value");
  return values.empty() ? 300 : values.front()->Int("compare_value2");
}
// A tie counts for red. The result, the prizes and the ranks all ask here, so they agree on who is
// first.
bool IsRedAhead(Scene& scene) { return Compare(ScoreIn(scene)) >= 0; }
void ShowSides(Scene& scene) {
  LeagueField& field = scene.State<LeagueField>();
  auto info = LeagueInfo::Of(scene);
  for (int camp : {RedSide, BlueSide}) {
    const int players =
        int(std::ranges::count_if(scene.Players(), [&](auto& p) { return p->Get(prop::Camp) == camp; }));
    int places = 0;
    for (const LeagueFlags& flag : LeagueFlags::Of(scene)) places += flag.holder == camp;
    info.Put({.camp = camp,
        .players = players,
        .places = places,
        .resources = ScoreIn(scene).Of(camp).resources,
        .guild = field.Of(camp).name});
  }
}
void Finish(Scene& scene) {
  const int winner = IsRedAhead(scene) ? RedSide : BlueSide;
  Decide(scene.world, scene.State<LeagueField>().match, winner == RedSide ? 0 : 1);
  EndEvent(scene, [winner](Player& p) { return p.Get(prop::Camp) == winner; });
}
int64_t EndOf(Scene& scene) {  // the latest end of the round
  return scene.Get(prop::StartTime) + EventOf(scene)->Int("ExecuteTime") * int64_t(1000);
}
bool Hold(Scene& scene) {
  constexpr float reach = 6;
  constexpr int patience = 3;
  if (IsOver(scene)) return false;
  LeagueField& field = scene.State<LeagueField>();
  LeagueScore& score = ScoreIn(scene);
  auto flags = LeagueFlags::Of(scene);
  // Counts whole seconds. The rest counts the next time.
  const int seconds = field.countedAt ? int((scene.world.Now() - field.countedAt) / 1000) : 0;
  // With `countedAt` at 10000 and the time at 12700, 2 seconds count and `countedAt` becomes
  // 12000, which leaves 700 ms for later. The first call just remembers the time.
  field.countedAt = field.countedAt ? field.countedAt + seconds * 1000 : scene.world.Now();
  for (size_t i = 0; i < field.places.size(); ++i) {
    // 0 if nobody is found, -1 once both camps are. No camp equals -1, so further players can't
    // change it back.
    int there = 0;  // the camp that stands there alone
    for (auto& p : scene.Players())
      if (p->IsShown() && !p->Get(prop::Dead) && glm::distance(p->at, field.places[i]) < reach)
        there = there == 0 || there == p->Get(prop::Camp) ? p->Get(prop::Camp) : -1;
    const int holder = flags[int(i)].holder;
    // Blue alone at a place of red raises the count from 0 to 1, 2 and 3 in three calls, and the
    // third takes the place. A call that finds nobody, both camps or just the holder's camp sets
    // it back to 0.
    field.holds[i] = there > 0 && there != holder ? field.holds[i] + 1 : 0;
    if (field.holds[i] >= patience) {
      // The holder must change in three places together: the rows that `Hold` and `AimInLeague`
      // read, the flag itself, and the score, from which `BeginField` restores the places.
      flags.Set(int(i), &LeagueFlags::holder, there);
      field.signs[i]->Set(prop::Camp, there);
      score.holders[i] = there;
      ++score.Of(there).flags;
    }
    // Reads the holder again, so a side that has just taken the place gets these seconds.
    if (flags[int(i)].holder != Nobody) score.Of(flags[int(i)].holder).resources += seconds;
  }
  ShowSides(scene);
  const bool isLate = scene.world.Now() > EndOf(scene);
  if (!isLate && score.red.resources < Target() && score.blue.resources < Target()) return true;
  return Finish(scene), false;
}

int SideOf(Player& p) {
  const auto match = LeagueMatchOf(p);
  return match && match->b.guild == p.Get(prop::GuildGuid) ? BlueSide : RedSide;
}
// Players near their own spawn can't attack or be attacked. `PKArea` tells the clients.
bool ShelterAtHome(Scene& scene) {
  constexpr float home = 9;
  for (auto& p : scene.Players()) {
    const Vec3 wakes = scene.place.Spawn(p->Get(prop::Camp) == BlueSide ? "blue" : "red").at;
    const int isHome = glm::distance(p->at, wakes) < home;
    if (p->Get(prop::PKArea) != isHome) p->Set(prop::PKArea, isHome);
  }
  return !IsOver(scene);
}

constexpr double Introduction = 60;  // seconds; clients show a countdown
double Introduces(Scene& scene) {  // seconds left before the fight
  return IsOver(scene) ? 0 : Introduction - double(scene.world.Now() - scene.Get(prop::StartTime)) / 1000;
}
// Decides for the server's fighters: attack enemies nearby, else take back the own place, and then the nearest place of
// the enemy.
Aim AimInLeague(Player& self) {
  constexpr float near = 12;
  Scene& scene = *self.scene.Get();
  const LeagueField& field = scene.State<LeagueField>();
  for (auto& other : scene.Players())
    if (CanBeHurt(*other) && IsEnemy(self, *other) && glm::distance(other->at, self.at) < near) return {other};
  const auto flags = LeagueFlags::Of(scene);
  const Vec3 home = field.places[field.homes.at(self.guid)];
  Vec3 wanted = home;
  float least = std::numeric_limits<float>::max();
  // Distances count from the own place, not from the fighter. The own place is 0 away, so it wins
  // whenever the side doesn't hold it. Places that nobody holds are wanted too. If the side holds
  // them all, the fighter goes home.
  for (size_t i = 0; i < field.places.size(); ++i) {
    const float way = glm::distance(field.places[i], home);
    if (flags[int(i)].holder == self.Get(prop::Camp) || way >= least) continue;
    least = way;
    wanted = field.places[i];
  }
  return {nullptr, wanted};
}
void Send(Scene& scene, const Player& first, int camp, int number, size_t place) {
  LeagueField& field = scene.State<LeagueField>();
  Wanderer who = WandererLike(first, number);
  who.aims = AimInLeague;
  Ref<Player> self = Bring(scene, who, field.places[place] + Vec3(1, 0, 1), camp);
  self->Set(prop::GuildName, field.Of(camp).name);
  field.homes[self->guid] = place;
}

void BeginField(Scene& scene, const LeagueMatch& match, const Player& first) {
  constexpr int places = 6;
  LeagueField& field = scene.State<LeagueField>();
  field.match = match;
  LeagueScore& score = ScoreIn(scene);
  score.holders.resize(places, Nobody);
  // A continued match keeps its first start, so its introduction and end don't move. `EndOf` reads
  // `StartTime`, so `EndsBy` has to come after both lines.
  if (score.start == 0) score.start = scene.Get(prop::StartTime);
  scene.Set(prop::StartTime, score.start);
  EndsBy(scene, EndOf(scene));
  for (int i = 0; i < places; ++i) {
    const Vec3 at = scene.place.Spawn("flag_" + std::to_string(i + 1)).at;
    const int holder = score.holders[size_t(i)];
    field.places.push_back(at);
    field.holds.push_back(0);
    field.signs.push_back(scene.Add(Flag, at, 0, {{"Camp", holder}, {"CantBeAttack", 1}}));
    LeagueFlags::Of(scene).Add({.holder = holder, .x = at.x, .z = at.z});
  }
  FightsIn(scene).isTruce = true;
  // Guilds of the server have fighters at their places already. The first player's guild gets two helpers.
  for (int camp : {RedSide, BlueSide}) {
    // A guild of the server starts at 0 and gets three fighters, a guild of players starts at 1
    // and gets two. Red's go to places 0, 1, 2 and blue's to 5, 4, 3, so the camps start apart.
    const bool areRivals = field.Of(camp).guild < 0;
    for (int i = areRivals ? 0 : 1; i < 3; ++i)
      Send(scene, first, camp, camp == RedSide ? i : 3 + i, size_t(camp == RedSide ? i : 5 - i));
  }
  ShowSides(scene);
  scene.Every(0.25, ShelterAtHome);
  // `Hold` starts only here, so nobody earns resources during the truce. If a continued match is
  // past its introduction, the delay is 0.
  scene.After(std::max(0.0, Introduces(scene)), [](Scene& begun) {
    if (IsOver(begun)) return;
    FightsIn(begun).isTruce = false;
    begun.Every(1, Hold);
  });
}
void Arrived(Player& p, const RuleCfg&) {
  constexpr double looksAround = 1;
  Scene& scene = *p.scene.Get();
  const auto match = LeagueMatchOf(p);
  // The match is checked first. A player without one leaves `hasBegun` false, so a later player
  // can still begin the field.
  if (match && !std::exchange(scene.State<LeagueField>().hasBegun, true)) BeginField(scene, *match, p);
  if (Introduces(scene) > 0)
    scene.After(looksAround, {&p, [&p, visit = p.loginNumber](Scene& here) {
      if (!IsOver(here) && p.loginNumber == visit) p.Send(ShowScreen{"LeagueLntroductionPanel"});
    }});
}
// Returns the prize for the guild's group, the result, and first or second place.
Amounts LeaguePrizes(Scene& scene, Player& p, const RuleCfg&, bool won) {
  const bool isFirst = IsRedAhead(scene) == (p.Get(prop::Camp) == RedSide);
  // Four ranks share a group: ranks 0 to 3 give 0, rank 5 gives 1.
  const int group = LeaguePlaceOf(p.world, p.Get(prop::GuildGuid)) / 4;
  auto prize = ConfigManager::Get<GuildLeaguePrizeCfgLoader>()->GetValue(group, won, isFirst ? 1 : 2);
  return prize && prize->PrizeArray.size() > 1 ? InPurse(Things{{prize->PrizeArray[0], prize->PrizeArray[1]}})
                                               : Amounts();
}
}  // namespace

void FinishLeagueFights(World& world, int round) {
  // The loop goes over a copy, which stays valid if ending a match changes the world's scenes. The
  // round is the key without its last two digits: 305 belongs to round 3.
  for (const Ref<Scene>& scene : std::vector(world.Scenes()))
    if (IsLeague(*scene) && scene->State<LeagueField>().match.key / 100 == round && !IsOver(*scene)) Finish(*scene);
}

ANSWERS {
  When(SceneEnded, [](Scene& scene) {  // the next players begin a new match
    // If the scene ends before the fight is over, the score stays for those who continue the
    // match.
    if (!IsLeague(scene) || !IsOver(scene)) return;
    ForgetScore(scene.world, scene.State<LeagueField>().match);
  });
  When(SceneLeft, [](Player& p, Scene& scene) {
    if (IsLeague(scene) && p.Get(prop::PKArea) != 0) p.Set(prop::PKArea, 0);
  });
  Event(EventDefine::GangsLeague,
      {.way = Way::Shared, .sides = Sides::Two, .isForGuilds = true, .mayCome = [](Player& p, const RuleCfg&) {
    const auto match = LeagueMatchOf(p);
    if (match && match->result == LeagueMatch::Open && p.world.LocalDate() - p.Real(prop::GuildTime) >= 1) return true;
    p.Notice("guild_league_not_you");
    return false;
  }, .whose = [](Player& p) {
    return LeagueMatchOf(p) ? LeagueMatchOf(p)->key : 0;
  }, .came = Arrived, .prizes = LeaguePrizes, .ended = [](Scene& scene, Player& p, const RuleCfg&, bool) {
    const LeagueField& field = scene.State<LeagueField>();
    auto ranks = LeagueRanks::Of(p);
    ranks.Clear();
    const int first = IsRedAhead(scene) ? RedSide : BlueSide;
    for (int camp : {first, RedSide + BlueSide - first}) {
      const LeagueSide& side = ScoreIn(scene).Of(camp);
      ranks.Add({.kills = side.kills, .deaths = side.deaths, .guild = field.Of(camp).name, .flags = side.flags});
    }
  }, .side = SideOf});
  When(Killed, [](SceneObject& who, SceneObject* by) {
    Ref<Scene> here = who.scene.Get();
    // Who is killed needs `configId` 0 to count, and so does the killer's master, whose camp gets
    // the kill. A death without a killer still counts.
    if (!here || who.configId != 0 || !IsLeague(*here) || IsOver(*here)) return;
    ++ScoreIn(*here).Of(who.Get(prop::Camp)).deaths;
    if (by && MasterOf(*by).configId == 0) ++ScoreIn(*here).Of(MasterOf(*by).Get(prop::Camp)).kills;
  });
}

}  // namespace sandbox
