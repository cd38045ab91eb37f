/*
 * Invents 40 players for the world and keeps them in one list, where the index is their number: 0
 * is the strongest and 39 the weakest. Guid, level, gear and first score all follow from that
 * number. The first player to enter a scene starts a chain of timers that makes them one by one,
 * while Regulars makes all that remain at once. At midnight a second chain raises those whose
 * level has fallen behind. DoubleOf turns a player into a Wanderer.
 */
#include "properties/arena.h"
#include "properties/rankings.h"
#include "sandbox/answers/events/regulars.h"

#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/companions/companions.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/containers.h"
#include "tables/equipment.h"
#include "tables/rune_tower.h"
#include "tables/tricks.h"

namespace sandbox {
namespace {
// Number n has the guid FirstOfThem - n, so FirstOfThem minus a guid gives the number back. It
// comes out negative for guids above this.
constexpr int64_t FirstOfThem = -1'000'000;  // their guids are below this; wanderers of events have higher ones
constexpr int Strongest = 45, Weakest = 14;  // levels at the beginning
constexpr int HomeServer = 1, Servers = 3;

// The index of a name is the regular's number, and Standings are kept under it, so a name that
// moves within the list takes over another one's score.
constexpr const char* Names[] = {"Yan Luo", "Bai Heng", "HomewardMoth", "Gao Yi", "Lan Xue", "Qin Dao", "Pei Shan",
    "MagnoliaMoon", "Jiang Li", "Tao Ran", "Meng Yu", "Shi Quan", "Fang Rou", "Duan Ke", "Xie Lan", "Luo Shu",
    "Han Bing", "Cui Wan", "Kong Min", "Zhu Sheng", "Yao Ji", "Ding Hai", "Song Mei", "Pan Tie", "Liao Fei", "Hua Dong",
    "Wei Qiu", "Xu Lian", "Ren Bo", "Ye Zhen", "Cao Ping", "Feng Xiao", "Dai Yun", "Shao Gang", "Jin Que", "Lu Fan",
    "Tian Hong", "Mei Duo", "Guo Man", "An Jing"};
constexpr int Count = int(std::size(Names));

struct Standing {  // in the duels of all servers
  FIELD(int, score);
  FIELD(int, played);
  FIELD(int, won);
  FIELD(int, streak);
};
struct Standings {
  FIELD(ById<Standing>, all);  // by guid; only those who have fought against players
};

// Gives the best gear for this level and fighting style, up to a quality.
void GiveGear(Player& p, int quality, int level) {
  std::map<int, Row<EquipMainCfg>> best;  // by the place of the gear
  const auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(p.Get(prop::Faction));
  for (auto& [id, piece] : ConfigManager::Get<EquipMainCfgLoader>()->GetData()) {
    if (piece.Color > quality || piece.NeedLevel > level || (piece.Prof != 99 && piece.Prof != p.Get(prop::Prof)))
      continue;
    // Without a style for the player's Faction, weapons of any type that pass the other checks are
    // allowed.
    if (style && piece.EquipType == "Weapon" && piece.WeaponType != style->WeaponType) continue;
    auto place = ConfigManager::Get<EquipBoxLoader>()->GetConfigInfo(piece.EquipType);
    // best[] adds an empty row for a new place, which this same condition then fills, so none is
    // empty in the loop below. Of two pieces with equal scores, the earlier one stays.
    if (place && (!best[place->Pos] || best[place->Pos]->EquipScore < piece.EquipScore)) best[place->Pos] = &piece;
  }
  for (auto& [place, piece] : best) {
    if (Ref<Item> thing = p.Bag(Worn).PutAt(place, piece->ID)) ThingMade(p, *thing);
  }
}

// Returns the level for a regular. The first one follows the best player, but stays some levels behind; the last stays
// weakest.
int LevelOf(World& world, int number) {
  constexpr int behind = 2;
  int strongest = Strongest;
  for (auto& [name, role] : world.accounts.AllRoles()) strongest = std::max(strongest, role->Get(prop::Level) - behind);
  // With a best player of level 60, number 0 gets 58, number 20 gets 58 - 44 * 20 / 39 = 36, and
  // number 39 gets 14.
  return strongest - (strongest - Weakest) * number / (Count - 1);
}

// Sets the level, with the gear, mount and companions of a typical player at that level.
void RiseTo(Player& p, int number, int level) {
  p.Set(prop::Level, level);
  // Integer division makes three groups: quality 5 for numbers 0 to 13, 4 up to 26, and 3 for the
  // rest.
  GiveGear(p, 5 - 3 * number / Count, level);
  GiveMount(p, level / 4);
  p.Bag(Mounts).At(1)->Set(prop::FightPower, int64_t(level) * level);
  for (int view : {Fighting, AtRest, Pets})
    if (Ref<Item> companion = p.Bag(view).At(1))
      companion->Set({{"Level", std::max(1, level / 4)}, {"FightPower", int64_t(level) * level}});
  constexpr int above = 4;  // levels that the monsters of a floor may be above the regular
  for (auto& [floor, row] : ConfigManager::Get<RuneTowerCfgLoader>()->GetData()) {
    const Ref<RuleCfg> event = FindRule(floor);
    const RuleList there = event ? event->RecursiveFindChildByExecute("exe_create_npc") : RuleList();
    // Each floor that fits overwrites the one before, so the last fitting one in the table's order
    // stays. Floors without a rule or monsters are passed over.
    if (!there.empty() && there.front()->Int("Level") <= level + above) p.Set(prop::RuneSchedule, floor);
  }
  Grow(p);
  StrengthenPlayer(p);
}

// Makes the first ten stronger than their gear does. The very first gets the strength of the gear twice.
void GrowFurther(Player& p, Gains& gains) {
  constexpr int first = 10;
  const int64_t number = FirstOfThem - p.guid;
  if (number < 0 || number >= first) return;
  Gains worn;
  AddWorn(p, worn);
  // The gear is added up apart from `gains`, so that only its share is scaled: number 0 adds all
  // of it again, number 5 half, number 9 a tenth.
  gains.Add(worn.all, float(first - number) / first);
}

Ref<Player> NewRegular(World& world, const char* name, int number) {
  constexpr int keys[] = {6, 1, 5, 2};
  const int key = keys[number % int(std::size(keys))], level = LevelOf(world, number), rest = Count - 1 - number;
  Ref<Player> p = New<Player>(world, "", name, 0, FirstOfThem - number, key);
  // Every fourth regular comes from another server, by turns: number 3 from server 2, number 7
  // from server 3, number 11 from 2 again.
  p->Set({{"Level", level}, {"ServerID", number % 4 == 3 ? 2 + number / 4 % (Servers - 1) : HomeServer}});
  if (const auto row = world.tables.roles.find(key); row != world.tables.roles.end() && !row->second.heads.empty())
    p->Set(prop::Head, row->second.heads[size_t(number) % row->second.heads.size()]);
  NewRole(*p);
  const auto& kept = world.State<Standings>().all;
  const auto own = kept.find(number);
  // A kept standing wins over the invented one. Invented scores fall with the number: number 0 has
  // 936 points and 96 wins in 164 duels, number 39 has 0 points and 3 wins in 8.
  const Standing at = own != kept.end()
      ? own->second
      : Standing{.score = 24 * rest, .played = 8 + 4 * rest, .won = 3 + 12 * rest / 5, .streak = 2 + rest / 4};
  p->Set({{"LadderScore", at.score}, {"LadderPlayCount", at.played}, {"LadderTotalWins", float(at.won)},
      {"LadderWins", at.streak}, {"MoBaScore", 40 * rest}});
  RiseTo(*p, number, level);
  return p;
}

struct All {
  using EndsWithServer = void;
  std::vector<Ref<Player>> regulars;
  bool theyCome = false;
};
bool AddOne(World& world) {  // false once all are there
  auto& regulars = world.State<All>().regulars;
  if (regulars.size() == std::size(Names)) return false;
  regulars.push_back(NewRegular(world, Names[regulars.size()], int(regulars.size())));
  return true;
}

// Each takes the server a moment, so they are made one after the other.
constexpr double Pause = 0.2;
void LetThemCome(World& world) {
  // The next timer is set only after a regular was added, so the chain ends by itself, even if
  // Regulars has made the others meanwhile.
  world.After(Pause, {&world, [&world] {
    if (AddOne(world)) LetThemCome(world);
  }});
}
void LetThemGrow(World& world, int number = 0) {
  world.After(Pause, {&world, [&world, number] {
    auto& regulars = world.State<All>().regulars;
    if (number >= int(regulars.size())) return;
    Player& p = *regulars[size_t(number)];
    // Regulars never sink: if LevelOf gives the same level or a lower one, they keep what they
    // have.
    if (const int level = LevelOf(world, number); level > p.Get(prop::Level)) RiseTo(p, number, level);
    LetThemGrow(world, number + 1);
  }});
}
}  // namespace

const std::vector<Ref<Player>>& Regulars(World& world) {
  while (AddOne(world)) {}
  return world.State<All>().regulars;
}

void KeepStanding(Player& regular) {
  // The key is the number and not the guid, as NewRegular looks it up. LadderTotalWins is set as a
  // float, hence Real.
  regular.world.State<Standings>().all[int(FirstOfThem - regular.guid)] = {.score = regular.Get(prop::LadderScore),
      .played = regular.Get(prop::LadderPlayCount),
      .won = int(regular.Real(prop::LadderTotalWins)),
      .streak = regular.Get(prop::LadderWins)};
}

Ref<Player> SomebodyWith(World& world, int64_t guid) {
  if (guid >= 0) return world.accounts.WithGuid(guid);
  auto& all = Regulars(world);
  // For a negative guid above FirstOfThem the difference is negative and turns into a huge size_t,
  // so the check below returns none.
  const auto number = size_t(FirstOfThem - guid);
  return number < all.size() ? all[number] : nullptr;
}
Ref<Player> SomebodyCalled(Player& asker, std::string_view name) {
  if (Ref<Player> role = asker.world.accounts.Role(name)) return role;
  const auto isMeant = [name](auto& who) { return std::string_view(who->name) == name; };
  // People in the asker's scene come before the regulars, because a wanderer made by DoubleOf has
  // the same name as its model.
  if (asker.scene) {
    const auto here = asker.scene->Players();
    if (auto found = std::ranges::find_if(here, isMeant); found != here.end()) return *found;
  }
  auto& all = Regulars(asker.world);
  auto found = std::ranges::find_if(all, isMeant);
  return found == all.end() ? nullptr : *found;
}
Ref<Player> RoleOrWord(Player& asker, const std::string& name) {
  Ref<Player> role = asker.world.accounts.Role(name);
  // Returns none for regulars and wanderers too, but with a different notice than for a name that
  // nobody has.
  if (!role) asker.Notice(SomebodyCalled(asker, name) ? "friends_passing" : "chat_nobody", {name});
  return role;
}

Wanderer DoubleOf(const Player& who) {
  Player& p = const_cast<Player&>(who);  // containers are only read
  Wanderer copy{who.name, who.Get(prop::RoleKey), who.Get(prop::Level),
      {{"Faction", who.Get(prop::Faction)}, {"Head", who.Get(prop::Head)}, {"GradeID", who.Get(prop::GradeID)}}};
  for (auto& [place, piece] : p.Bag(Worn).Items()) copy.worn.emplace_back(place, piece->configId);
  for (auto [property, added, worn] : {std::tuple("Atk", "AtkAdd", "TotalAtkAdd"), {"Def", "DefAdd", "TotalDefAdd"},
           {"MaxHP", "MaxHPAdd", "TotalMaxHPAdd"}})
    if (const auto more = int64_t(Total(who, property) - who.Real(property) - who.Real(worn)); more > 0)
      copy.more.emplace_back(added, more);
  return copy;
}

ANSWERS {
  When(SceneEntered, [](Player& p) {
    // std::exchange returns the old value, so only the first entry since the server started begins
    // the chain.
    if (!std::exchange(p.world.State<All>().theyCome, true)) LetThemCome(p.world);
  });
  When(Midnight, [](World& world) { LetThemGrow(world); });
  When(Growing, GrowFurther);
  Word("gear LEVEL: puts the best gear for that level on the player", [](Player& p, Args a) {
    // The highest int lifts the limit on quality, while level, Prof and weapon type still count.
    GiveGear(p, std::numeric_limits<int>::max(), a.Int(0));
    Grow(p);
  });
}

}  // namespace sandbox
