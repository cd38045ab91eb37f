#include <algorithm>

#include "core/config/system_cfg.h"
#include "properties/role.h"
#include "records/bosses.h"
#include "records/fights.h"
#include "records/gains.h"
#include "records/settings.h"
#include "records/team.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/drops.h"
#include "sandbox/answers/bosses/lairs.h"
#include "sandbox/answers/daily/daily.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/fight/felled.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/talk/inform.h"
#include "sandbox/answers/tasks/quests.h"
#include "sandbox/answers/teams/teams.h"
#include "sandbox/answers/vip/vip.h"
#include "sandbox/world/today.h"
#include "tables/event_rules.h"
#include "tables/npcs.h"
#include "tables/properties.h"
#include "tables/scenes.h"

// Defeat and revival. Monsters return to their home after a while. Players revive where they lie for gold, or for
// nothing where the scene lets players wake.
namespace sandbox {
namespace {
Row<NpcCfg> KindOfFallen(const SceneObject& who) { return FindNpc(who.configId); }

// Shows what happens at a moment of a defeated monster's rule: start when it dies, finish when it disappears, raise
// when it returns.
void Show(const SceneObject& who, std::string_view moment) {
  constexpr int FallenBeasts = 110699;
  Ref<RuleCfg> rule = FindRule(FallenBeasts);
  auto kind = KindOfFallen(who);
  if (!rule || !kind || !who.scene) return;
  RuleMessage told{.host = who.id, .rule = FallenBeasts};
  for (auto& part : rule->FindChildByExecute(moment))
    for (auto& node : part->Childs()) {
      const std::string& models = node->GetProp("models");
      if (!models.empty() && !std::ranges::count(Split(models, ';'), kind->ModelName)) continue;
      RuleCode& code = told.codes.emplace_back(RuleCode{node->ID});
      const MivoPoint at{.x = who.at.x, .y = who.at.y, .z = who.at.z};
      if (node->NodeName == "exe_effect_position") code.values = {node->Int("effect_id"), at, 0};
    }
  if (!told.codes.empty()) who.scene->Send(SERVER_CUSTOMMSG_RULE_SEND, told);
}

double TeamBonus(Player& p) {  // a bonus for experience in a team
  return ParseDouble(SystemValue("exp", "team" + std::to_string(TeamMembers::Of(p).Count())));
}

// Returns the player with this ID. Also finds players who have lost their connection while others defeated the monster.
Ref<Player> WhoFought(Scene& scene, int64_t id) {
  if (Ref<SceneObject> who = scene.Find(id)) return who.As<Player>();
  for (auto& [name, role] : scene.world.accounts.AllRoles())
    if (role->id == id && role->IsAway()) return role;
  return nullptr;
}

// Returns the players who share the reward. Each gets a share by damage. Team members split theirs with members who are
// near or have attacked, too. In a team's event all participants share, because one may have died and be on the way
// back. There everybody gets the full experience, because each has paid for the entry.
std::map<int64_t, double> SharesOf(const Monster& monster, Scene& scene) {  // by object ID
  double total = 0;
  for (auto& [id, damage] : monster.anger) total += double(damage);
  std::map<int64_t, double> shares;
  for (auto& [id, damage] : monster.anger) {
    Ref<Player> player = WhoFought(scene, id);
    if (!player) continue;
    std::vector<Ref<Player>> together = scene.Players();
    if (std::ranges::find(together, player) == together.end()) together.push_back(player);
    std::erase_if(together, [&](auto& mate) {  // players controlled by the server get no share
      constexpr float near = 30;
      if (mate->IsLed()) return true;
      if (mate == player) return false;
      if (IsForTeam(scene)) return !mate->CountsAsOnline();
      const bool isMate = player->Get(prop::TeamID) != 0 && mate->Get(prop::TeamID) == player->Get(prop::TeamID);
      const bool takesPart = monster.anger.contains(mate->id) || glm::distance(mate->at, monster.who->at) < near;
      return !isMate || !mate->CountsAsOnline() || !takesPart;
    });
    const double parts = IsForTeam(scene) ? 1 : double(together.size());
    for (auto& mate : together) shares[mate->id] += double(damage) / total / parts;
  }
  return shares;
}
// Returns the killer, then the others who are still there, by their shares.
std::vector<Ref<Player>> FelledBy(const std::map<int64_t, double>& shares, Scene& scene, Player* killer) {
  std::vector<Ref<Player>> those;
  for (auto& [id, share] : shares)
    if (Ref<Player> player = WhoFought(scene, id); player && player->scene.Get().get() == &scene)
      those.push_back(player);
  std::ranges::stable_sort(
      those, std::greater(), [&](auto& player) { return std::pair(player.get() == killer, shares.at(player->id)); });
  if (those.empty() && killer) those.emplace_back(killer);
  return those;
}

// Players should level up mainly by the story, quests and events. So all monsters that come back give at most two
// levels a day together, and then a fifth of their experience until midnight. For low levels the limit is that of level
// 20.
int64_t LearnedOfBeasts(Player& p, int64_t taught) {
  constexpr double least = 5'000;
  constexpr int level = 1'000'000, most = 2 * level;  // a level has a million parts
  constexpr int lessByThen = 5;
  int& learned = Today(p, "learned of beasts");
  if (learned >= most) return std::max<int64_t>(1, taught / lessByThen);
  const double needed = ConfigManager::Get<LevelExpUpgradeLoader>()->GetUpgradeExp(p.Get(prop::Level));
  learned += int(std::min(1.0, double(taught) / std::max(least, needed)) * level);
  if (learned >= most && !HasLearnedAll(p)) p.Notice("beasts_teach_less");
  return taught;
}
void Reward(const Monster& monster, Scene& scene, const std::map<int64_t, double>& shares) {
  auto kind = KindOfFallen(*monster.who);
  const bool teachesAsEver = !FightsIn(scene).comeBack || IsWatched(scene);
  for (auto& [id, share] : shares) {
    Ref<Player> player = WhoFought(scene, id);
    if (!player) continue;
    const bool isTask = Hunts(*player, monster.who->configId);
    BroughtDown(*player, *monster.who, share);
    if (!kind || kind->Exp <= 0) continue;
    constexpr int onWatch = 6;  // row of "allocation_exp_cfg"
    const int64_t taught =
        monster.who->Get(prop::Level) > monster.level ? Experience(*player, onWatch) : int64_t(kind->Exp);
    const double more = TeamBonus(*player) + AllowedByVip(*player, ActionType::VIP_TYPE_MONSTER_EXP_RATE) / 100.0;
    const int64_t learned = std::max<int64_t>(1, int64_t(double(taught) * (1 + more) * share));
    GainExperience(*player, teachesAsEver || isTask ? learned : LearnedOfBeasts(*player, learned),
        player->Real(prop::MonsterExpRateAdd));
    const int practice = kind->BossType ? 20 : 1;  // for the player's training
    player->Add(prop::Practice, practice);
    player->Send(GainsPractice{practice});
  }
}

void ComeBack(Monster& monster, Scene& scene) {
  SceneObject& who = *monster.who;
  if (!who.Get(prop::Dead) || who.scene) return;  // it was called back meanwhile
  if (HasGoneHome(who, scene)) return;
  who.at = monster.home;
  who.orient = monster.orient;
  who.Set({{"Dead", 0}, {"Target", int64_t(0)}, {"FightState", 0}, {"MoveSpeed", monster.walkSpeed}});
  who.Set(prop::Level, monster.level);
  Strengthen(who);
  if (auto kind = KindOfFallen(who); kind && kind->BossType) LetBeWhoRests(scene);
  scene.Put(monster.who);
  scene.After(0.4, {&who, [&who](Scene&) { Show(who, "raise"); }});  // seconds until clients have created the monster
}

void Bury(const Ref<SceneObject>& who, Scene& scene) {
  constexpr double Corpse = 2.5;
  const double absence = AbsenceOf(*who) - Corpse;
  scene.After(Corpse, {who.get(), [=](Scene& here) {
    if (!who->Get(prop::Dead)) return;  // it was revived
    Show(*who, "finish");
    here.After(0.2, {who.get(), [who](Scene& now) {
      if (who->Get(prop::Dead)) now.Remove(who);
    }});
    if (FightsIn(here).comeBack)
      here.After(absence, {&here, [id = who->id](Scene& later) {
        auto& monsters = FightsIn(later).monsters;
        if (auto fallen = monsters.find(id); fallen != monsters.end()) ComeBack(fallen->second, later);
      }});
  }});
}

// Counts monsters that a player defeats soon after one another. A streak begins with the second.
struct Streak {
  using EndsWithServer = void;
  int kills = 0;
  int64_t last = 0;
};
void CountInARow(Player& p) {
  constexpr int64_t pause = 10'000;
  Streak& streak = p.State<Streak>();
  streak.kills = p.world.Now() - streak.last < pause ? streak.kills + 1 : 1;
  streak.last = p.world.Now();
  p.Set(prop::LinkKill, streak.kills > 1 ? streak.kills : 0);
}

// Protection of a player who has just revived.
struct Safety {
  using EndsWithServer = void;
  int64_t until = 0;  // 0 once it is over
};

// Revives the player next to a monster that stands on the same spot.
void StandUpHere(Player& p) {
  Ref<Scene> here = p.scene.Get();
  for (auto& [id, monster] : FightsIn(*here).monsters) {
    const SceneObject& other = *monster.who;
    const float room = RadiusOf(other) + 1.5f;
    if (other.Get(prop::Dead) || !other.scene || glm::distance(p.at, other.at) >= room) continue;
    const Vec3 away = (p.at - other.at) * Vec3(1, 0, 1);
    const Vec3 beside = other.at + (glm::length(away) < 0.1f ? Vec3(0, 0, -1) : glm::normalize(away)) * room;
    p.Relocate(here->place.OnGround(beside.x, beside.z, p.at), p.orient);
  }
  StandUpSafe(p, 1);
}

bool MayStandUp(Player& p) {
  return p.Get(prop::Dead) && p.scene && FightsIn(*p.scene.Get()).mends && LetsStandUp(*p.scene.Get());
}
bool MayPayToStandUp(Player& p) {  // only where the game offers it
  return MayStandUp(p) && RuleUtils::SellsRevival(p.scene->Get(prop::EventID));
}
bool StandUpForGold(Player& p) {
  if (!Pay(p, {GoldFor(p, ParseInt(PriceNamed("Resurgence", "ResurgenceExpendDiamond")))})) return false;
  StandUpHere(p);
  Gets(p, "his health");
  return true;
}

void WakeWhereHeCameIn(Player& p) {
  if (!p.scene->row.IsVisited()) LetGoOf(p);  // in an event the monsters have stayed as they were
  const Place::Spot spot = ArrivalOf(p);
  p.Relocate(p.scene->FreePlace(spot.at), ToOrient(spot.turn));
  const Ref<RuleCfg> event = EventOf(*p.scene.Get());
  StandUpSafe(p, event && IsContest(*event) ? 1 : 0.5);
}

// Players can choose to be revived for gold automatically, a limited number of times. If they die too often in a scene,
// they are asked. No gold is spent shortly before an event ends or an area sends the player out.
struct RisesByHimself {
  using EndsWithServer = void;
  int scene = 0;
  int times = 0;
};
void StandUpByHimself(Player& p) {
  constexpr double fallen = 2;  // seconds
  if (p.Get(prop::OffLineAutoRelive) == 1)
    p.world.After(fallen, {&p, [&p] {
      if (!MayPayToStandUp(p)) return;
      if (IsThrownOut(p) || EndsTooSoon(p)) return WakeWhereHeCameIn(p);
      auto& rises = p.State<RisesByHimself>();
      if (rises.scene != p.scene->row.id) rises = {.scene = p.scene->row.id};
      const int most = ParseInt(ConfigManager::Get<GlobalCfgLoader>()->GetValue("Resurgence", "MostByHimself"));
      if (rises.times >= most) return p.Notice("rises_no_more_here", {most});
      if (StandUpForGold(p)) ++rises.times;
    }});
}
}  // namespace

double AbsenceOf(const SceneObject& monster) {
  if (Ref<Scene> here = monster.scene.Get(); here && IsCalledBack(monster, *here)) return 10;
  const bool isOfStory = !SystemValue("StoryFoes", std::to_string(monster.configId)).empty();
  // Another one takes its place for the story; players who must fight it find it there at once.
  if (isOfStory) return 180;
  auto kind = KindOfFallen(monster);
  return kind && kind->BossType ? 54 : 20;
}

Player* WhoseBlow(SceneObject& fallen, SceneObject* by) {
  auto* p = dynamic_cast<Player*>(by);
  Ref<Scene> here = fallen.scene.Get();
  if (!p && by && here)
    for (auto& player : here->Players())
      if (player->id == by->Get(prop::MasterID)) p = player.get();
  return p;
}

bool LetsStandUp(const Scene& scene) {
  const auto place = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene.row.id);
  return !place || place->ReliveType != 0;
}
void StandUp(Player& p, double share) {
  if (!p.Get(prop::Dead)) return;
  p.Set(prop::PlayerKiller, "");
  p.Set(prop::Dead, 0);
  Gain(p, int64_t(Total(p, "MaxHP") * share));
}

void StandUpSafe(Player& p, double share) {
  constexpr double safe = 5;
  if (!p.Get(prop::Dead)) return;
  const int64_t until = p.State<Safety>().until = p.world.Now() + int64_t(safe * 1000);
  p.Set(prop::CantBeAttack, 1);
  p.world.After(safe, {&p, [&p, until] {
    if (p.State<Safety>().until != until) return;
    p.State<Safety>().until = 0;
    p.Set(prop::CantBeAttack, 0);
  }});
  StandUp(p, share);
}

bool MayGoOn(Player& p) { return p.Get(prop::Dead) || p.State<Safety>().until > 0; }

void AwaitBeasts(Scene& scene, int config) {
  for (auto& [id, monster] : FightsIn(scene).monsters)
    if (monster.who->configId == config) ComeBack(monster, scene);
}

ANSWERS {
  When(Killed, [](SceneObject& who, SceneObject* by) {
    Ref<Scene> here = who.scene.Get();
    if (!here) return;
    Fights& fights = FightsIn(*here);
    if (auto cast = fights.casts.find(who.id); cast != fights.casts.end()) Ref<Cast>(cast->second)->End();
    EndFightBuffs(who);
    if (auto* player = dynamic_cast<Player*>(&who)) {
      LetGo(*player, MovementMode::Run);
      StandUpByHimself(*player);
      const Ref<RuleCfg> event = EventOf(*here);
      const bool saysItself = event && IsContest(*event);  // the event's own screen says so
      Player* foe = WhoseBlow(who, by);
      if (foe && !saysItself) Inform(*player, "PVPshuiyuPanel_17", {foe->Get(prop::Name)});
    }
    if (auto fallen = fights.monsters.find(who.id); fallen != fights.monsters.end()) {
      who.Stop();
      Show(who, "start");
      auto* killer = by ? dynamic_cast<Player*>(&MasterOf(*by)) : nullptr;
      if (killer) {
        fallen->second.anger.try_emplace(killer->id, 1);
        CountInARow(*killer);
      }
      const auto shares = SharesOf(fallen->second, *here);
      LeaveThings(who, FelledBy(shares, *here, killer));
      Reward(fallen->second, *here, shares);
      fallen->second.anger.clear();
      BossDamage::Of(who).Clear();
      Bury(&who, *here);
    } else if (Player* player = who.configId ? WhoseBlow(who, by) : nullptr) {
      LeaveThings(who, {player});
      BroughtDown(*player, who, 1);
    }
  });

  On<ReviveHere>([](Player& p) {
    if (!MayPayToStandUp(p)) return;
    if (IsThrownOut(p) || EndsTooSoon(p)) return WakeWhereHeCameIn(p);  // free of charge
    if (!StandUpForGold(p)) p.Notice("system_91000049");
  });
  On<ReviveByItself>([](Player& p, const ReviveByItself& wish) {
    p.Set(prop::OffLineAutoRelive, int(wish.isOn));
    p.State<RisesByHimself>() = {};
  });
  On<ReviveForFree>([](Player& p) {
    if (MayStandUp(p)) WakeWhereHeCameIn(p);
  });
}

}  // namespace sandbox
