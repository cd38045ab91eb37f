/*
 * Works out from the properties of players and monsters how hard they hit, what health they lose
 * or regain, and when players rise in level. Strengthen writes the base values from
 * npc_powertype_cfg, and Total adds the bonuses to them for the damage formulas and the limit of
 * health. Measure only rolls a blow; health goes down in Lose, which ends in Die, and up in Gain.
 * Base values must be written before health is filled up, because the limit depends on them.
 */
#include "properties/role.h"
#include "sandbox/answers/fight/strength.h"

#include <algorithm>

#include "core/helpers/formula.h"
#include "records/gains.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/role/heart_methods.h"
#include "sandbox/answers/role/skills.h"
#include "sandbox/world/player.h"
#include "sandbox/world/scene.h"
#include "sandbox/world/world.h"
#include "tables/named.h"
#include "tables/npcs.h"
#include "tables/properties.h"

namespace sandbox {

// Bonuses apply in two rounds, flat before relative in each. With Atk 100, AtkAdd 20 and AtkMul
// 0.5 the first gives 180; TotalAtkAdd 20 and TotalAtkMul 0.1 then make it 220.
double Total(const SceneObject& who, const std::string& property) {
  const double own = (who.Real(property) + who.Real(property + "Add")) * (1 + who.Real(property + "Mul"));
  return (own + who.Real("Total" + property + "Add")) * (1 + who.Real("Total" + property + "Mul"));
}

bool IsToBegin(const Scene& here) { return here.Get(prop::StartTime) > here.world.Now(); }
bool CanBeHurt(const SceneObject& who) {
  Ref<Scene> here = who.scene.Get();
  const bool isToBegin = here && IsToBegin(*here), isSpared = who.configId == 0 && here && FightsIn(*here).isTruce;
  return who.IsShown() && !who.Get(prop::Dead) && !who.Get(prop::CantBeAttack) && who.Get(prop::MaxHP) > 0 &&
      !isToBegin && !isSpared;
}

float RadiusOf(const SceneObject& who) {
  auto row = FindNpc(who.configId);
  return row ? row->CollideRadius : 0.4f;
}
double SpeedOf(const SceneObject& who) {
  return who.Real(prop::MoveSpeedMnt) + who.Real(prop::MoveSpeed) * (1 + who.Real(prop::MoveSpeedMul));
}
double PaceOf(const SceneObject& who) {
  const double attack =
      std::max(0.0, (who.Real(prop::AtkSpeed) + who.Real(prop::AtkSpeedAdd)) * (1 + who.Real(prop::AtkSpeedMul)));
  // With 5000 attack speed the factor is 1 - 0.7 * 0.5 = 0.65, and it stays above 0.3 however high
  // the speed is. Cutting off negative speeds at 0 keeps it from exceeding 1.
  return 1 - 0.7 * attack / (attack + 5000);
}

double MeanBlow(const SceneObject& from, const SceneObject& to, double share, double more) {
  // At level 40 this is 1000, so a defence of 3000 leaves a quarter of the damage: 1000 / (1000 +
  // 3000). Defence reduces `more` in the same way.
  const double toughness = 200 + 20 * from.Get(prop::Level);  // the defence at which half of the damage is left
  return (Total(from, "Atk") * share + more) * toughness / (toughness + Total(to, "Def"));
}

// Returns a factor for fights against monsters of a much higher level. For each level above the fifth, the monster does
// 50% more damage and takes less. Low-level players don't notice it.
static double OddsOf(SceneObject& from, SceneObject& to, double amongPlayers) {
  constexpr int newcomer = 15, near = 5;
  const SceneObject &striker = MasterOf(from), &struck = MasterOf(to);
  const bool isPlayers = striker.configId == 0;
  if (isPlayers == (struck.configId == 0)) return isPlayers ? amongPlayers : 1;
  const SceneObject &player = isPlayers ? striker : struck, &beast = isPlayers ? to : from;
  // A player of level 10 counts as 15, so a beast of level 30 is 30 - 15 - 5 = 10 above: the
  // player's hits do half the damage, 1 / (1 + 1), and the beast's do six times as much, 1 + 5.
  const int above = beast.Get(prop::Level) - std::max(newcomer, player.Get(prop::Level)) - near;
  return above <= 0 ? 1 : isPlayers ? 1 / (1 + 0.1 * above) : 1 + 0.5 * above;
}

// Scripts that measure how strong players and monsters are switch it off.
struct LuckOfHits {
  using EndsWithServer = void;
  bool isOff = false;
};

Blow Measure(SceneObject& from, SceneObject& to, double share, double more, double least) {
  Fights& fights = FightsIn(*from.scene.Get());
  const bool isOrdinary = from.world.State<LuckOfHits>().isOff;
  // 0.5 is above the highest chance to miss, 0.4, and to parry, 0.05, and it turns the spread of
  // damage into 0.92 + 0.08 = 1.
  const auto chance = [&] { return isOrdinary ? 0.5 : fights.Share(); };
  const double hit = from.Real(prop::Hit) + from.Real(prop::HitAdd),
               dodge = to.Real(prop::Dodge) + to.Real(prop::DodgeAdd);
  // With equal values 3% of hits miss, and with 100 more dodge than hit 13%.
  if (chance() < std::clamp(0.03 + (dodge - hit) / 1000, 0.0, 0.4)) return {.isMissed = true};
  constexpr double fewest = 0.1, most = 0.75;  // otherwise gear, titles and training could make all hits critical
  const double sure = std::clamp((hit - dodge) / 1000, 0.0, 0.25);  // players who never miss have more critical hits
  Blow blow{
      .isCritical = chance() < std::min(most, fewest + from.Real(prop::CritRate) + FromMethods(from, "Fatal") + sure)};
  const bool isGuarded = Has(to, Named::OnGuard);
  blow.isParried = isGuarded || (!blow.isCritical && chance() < 0.05);
  if (isGuarded) blow.isCritical = false;
  const bool isFirst = to.Get(prop::HP) >= int64_t(Total(to, "MaxHP"));
  const SkillStrength first = isFirst ? FromSkill(from, RidgeWind) : SkillStrength(),
                      withstood = FromSkill(to, RootOfStone);
  double damage = MeanBlow(from, to, share, more + first.more) * (1 + first.share) * (0.92 + 0.16 * chance());
  damage *= OddsOf(from, to, fights.blows);
  if (fights.edge) damage *= fights.edge(from, to);
  // Critical hits, guards and parries change the damage after this floor, so a guarded hit may do
  // less than `least`.
  damage = std::max(damage, least);
  if (blow.isCritical) damage *= 1.6;
  // A guard counts as a parry as well, so 0.2 * 0.5 leaves a tenth.
  if (isGuarded) damage *= 0.2;
  if (blow.isParried) damage *= 0.5;
  blow.damage = int64_t(std::max(1.0, damage * (1 - withstood.share) * (1 - FromMethods(to, "Harm")) - withstood.more));
  return blow;
}

static void SetHealth(SceneObject& who, int64_t health) {
  const double most = std::max(1.0, Total(who, "MaxHP"));
  // The percentage is rounded up, so 501 of 1000 gives 51, and the last bit of health still shows
  // as 1.
  who.Set({{"HP", health}, {"HPRatio", std::clamp(int(double(health) * 100 / most + 0.999), 1, 100)}});
}

void Lose(SceneObject& who, int64_t health, SceneObject* by) {
  if (who.Get(prop::Dead)) return;
  // Comes before the health is lowered and counts no more than what is left: a blow of 500 against
  // 80 health counts as 80.
  if (by) Hurt(who, *by, std::min(health, who.Get(prop::HP)));
  if (health >= who.Get(prop::HP)) {
    auto kind = by ? FindNpc(by->configId) : nullptr;
    // set first, because clients read it as soon as the player is dead
    if (who.configId == 0) {
      who.Set(prop::PlayerKiller, !by ? "" : kind ? kind->Name : by->Get(prop::Name));
      who.Set(prop::Target, int64_t(0));
    }
    return who.Die(by);
  }
  SetHealth(who, who.Get(prop::HP) - health);
}
void Gain(SceneObject& who, int64_t health) {
  const auto most = int64_t(Total(who, "MaxHP"));
  if (!who.Get(prop::Dead) && who.Get(prop::HP) < most) SetHealth(who, std::min(who.Get(prop::HP) + health, most));
}

static void Strengthen(SceneObject& who, int type, int level, int64_t hasHealth = 0) {
  auto power = ConfigManager::Get<NpcPowertypeCfgLoader>()->GetConfig(type, level);
  auto value = [&](const std::string& formula) {
    return int64_t(StringToFormula::Eval(ReplaceAll(formula, "@Level", std::to_string(level))));
  };
  if (!power) return LogWarning(Format("npc_powertype_cfg has no {0} for {1}", {type, who.configId}));
  const int64_t health = value(power->MaxHP);
  who.Set({{"Level", level}, {"Atk", value(power->Atk)}, {"Def", value(power->Def)}, {"Hit", ParseLong(power->Hit)},
      {"Dodge", power->Dod}, {"MaxHP", health}, {"HP", std::max(health, hasHealth)}, {"HPRatio", 100}});
}
static int PowerOf(const SceneObject& monster, const NpcCfg& row, int level) {
  const Ref<Scene> here = monster.scene.Get();  // none while it returns to the open world
  if (!here || FightsIn(*here).powers.empty()) return row.PowerType;
  const std::vector<int>& there = FightsIn(*here).powers;
  const int power = row.BossType ? there.back() : there.front();
  // A row without MaxHP sends the monster back to its own PowerType. A missing row doesn't, and
  // Strengthen then logs it and leaves the monster unchanged.
  auto section = ConfigManager::Get<NpcPowertypeCfgLoader>()->GetConfig(power, level);
  return section && section->MaxHP.empty() ? row.PowerType : power;
}
void Strengthen(SceneObject& monster) {
  auto row = FindNpc(monster.configId);
  if (!row || row->Script != "AttackNpc") return;
  const int level = monster.Get(prop::Level) > 0 ? monster.Get(prop::Level) : std::max(row->Level, 1);
  Strengthen(monster, PowerOf(monster, *row, level), level);
}
void StrengthenPlayer(Player& player) {
  constexpr int Players = 100;  // row of players, plus the profession
  // The present health is passed on because gear may lift it above the table's MaxHP. Afterwards
  // it is cut or filled to the full limit, so a living player ends with full health.
  Strengthen(player, Players + player.Get(prop::Prof), player.Get(prop::Level), player.Get(prop::HP));
  const auto most = int64_t(Total(player, "MaxHP"));  // gear and skills count, too
  if (player.Get(prop::HP) > most) SetHealth(player, most);
  Gain(player, most);
  player.Set(
      prop::PlayerUpgradeExp, ConfigManager::Get<LevelExpUpgradeLoader>()->GetUpgradeExp(player.Get(prop::Level)));
}

bool HasLearnedAll(const Player& player) {
  return player.Get(prop::Level) >= ConfigManager::Get<LevelExpUpgradeLoader>()->Highest();
}
void GainExperience(Player& player, int64_t amount, std::optional<double> ofBeasts) {
  // The bonuses add up: 1000 with 0.5 for beasts and 0.25 for the world level gives 1750, not
  // 1875.
  amount = int64_t(double(amount) * (1 + ofBeasts.value_or(0) + player.Real(prop::WorldLevelExpRateAdd)));
  auto levels = ConfigManager::Get<LevelExpUpgradeLoader>();
  constexpr int Plain = 0, ByKilling = 3;
  player.Send(GainsExperience{.amount = amount, .source = ofBeasts ? ByKilling : Plain});
  ExperienceGained(player, amount);
  int64_t has = player.Get(prop::PlayerExp) + amount;
  int level = player.Get(prop::Level);
  // If level 5 needs 100 and level 6 needs 150, 270 leads to level 7 with 20 left. A need of 0 or
  // less ends the loop, and further experience is just kept.
  for (double needs; (needs = levels->GetUpgradeExp(level)) > 0 && double(has) >= needs; ++level) has -= int64_t(needs);
  player.Set(prop::PlayerExp, has);
  if (level != player.Get(prop::Level)) player.Set(prop::Level, level);
}

ANSWERS {
  Word("luck on|off: lets hits miss, be critical and vary in damage, or makes all of them ordinary",
      [](World& world, Args a) { world.State<LuckOfHits>().isOff = a.Text(0) == "off"; });
}

}  // namespace sandbox
