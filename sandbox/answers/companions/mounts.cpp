/*
 * Keeps the player's single mount in place 1 of the Mounts bag and handles its feeding, riding,
 * skills and looks. Stand puts a mount there, ShapeMount ties its gains to its level, and Raise
 * uses both to climb through levels and along the chain of stages. MountFacadeCfgId holds the look
 * in use, which may be the ID of a mount or of a skin. Skins with a time limit move between
 * MountSkins and EndedLooks through EndLooks, and TellLooks sums up what the owned ones give.
 * Stand, ShapeMount and Raise leave the call of Grow to their callers.
 */
#include <ranges>

#include "properties/fishing.h"
#include "records/functions.h"
#include "records/mounts.h"
#include "records/moving.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/companions/companions.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/containers.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/look_again.h"
#include "sandbox/world/needs.h"
#include "tables/formula_parser.h"
#include "tables/mounts.h"
#include "tables/named.h"
#include "tables/properties.h"

namespace sandbox {

// The player's mount: riding, levels and stages, skills, looks.

namespace {
// The order matters: RaiseMount treats everything from NextLevel upwards as a change of gains, and
// the value itself is sent to the player.
enum Result { Nothing, MoreExperience, NextLevel, NextStage };

Row<MountAttributeCfg> RowOf(int mount) { return ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(mount); }

// What a mount gives at a level of its stage.
std::vector<PropInfo> GainsAt(const Item& mount, int level) {
  // The row is used unchecked, so the mount's ID must be in the table.
  auto row = RowOf(mount.configId);
  auto more = ConfigManager::Get<MountFormulaCfgLoader>()->GetConfig(row->FormulaID);
  std::vector<PropInfo> gains = Unpack({row->AddProp0, row->AddProp1, row->AddProp2});
  const int steps[] = {more ? more->UpgradeValue0 : 0, more ? more->UpgradeValue1 : 0, more ? more->UpgradeValue2 : 0};
  // Level 1 gives the plain values of the row. A base of 100 with a step of 20 gives 100 + 20 * 4
  // = 180 at level 5; without a formula row the steps are 0 and the level changes nothing.
  for (size_t i = 0; i < gains.size(); ++i) gains[i].propValue += float(steps[i] * (level - 1));
  return gains;
}
void ShapeMount(Item& mount, int level) {  // sets the level, and what it gives
  SetGains(mount, GainsAt(mount, level));
  mount.Set(prop::Level, level);
}
// Sets the mount. If the player has chosen the look of another mount, it stays.
void Stand(Player& p, int id, int level) {
  constexpr int inMetres = 10000;
  // Has to be fetched before PutAt fills the place, because the look is compared with the former
  // mount below.
  Ref<Item> before = p.Bag(Mounts).At(1);
  auto row = RowOf(id);
  // Type and value are joined as digits, not added: type 12 with a value of 80000 becomes 128.
  // Ride reads the value back from this property.
  const int64_t speed = ParseLong(std::to_string(GameItemUtil::GetPropertyType(row->AddProp3)) +
      std::to_string(GameItemUtil::GetPropertyValue(row->AddProp3) / inMetres));
  Ref<Item> mount = p.Bag(Mounts).PutAt(1, id, 1, {{"Level", level}, {"Exp", int64_t(0)}, {"AddProp3", speed}});
  ShapeMount(*mount, level);
  // The first mount brings its own look. Later the look follows only if it was that of the former
  // mount, so a skin in use survives a change of stage.
  if (!before || p.Get(prop::MountFacadeCfgId) == before->configId) p.Set(prop::MountFacadeCfgId, id);
  if (p.Get(prop::MountFacadeState)) Ride(p, true);  // updates the speed
}
void GiveFirstMount(Player& p) {
  if (!p.Bag(Mounts).At(1)) Stand(p, Named::FirstMount, 1);
}

// Returns 0 at the end of the chain and for a mount that has no row there; Raise and GiveMount
// rely on this to stop.
int NextOf(int mount) {
  auto chain = ConfigManager::Get<MountUpCfgLoader>()->GetConfig(mount);
  return chain ? chain->NextRankID : 0;
}

constexpr int64_t gain = 30;  // experience for each feeding
int64_t NeedAt(const MountAttributeCfg& row, int level) {
  return int64_t(FormulaParserManager::CalcFormula({{"Level", float(level)}}, row.UpgradeExp));
}
// Counts how much food the mount needs up to the last level of the last stage.
void CountFood(Player& p, int food, Need& need) {
  Ref<Item> mount = p.Bag(Mounts).At(1);
  // With a mount, the stages before it count as done until the loop reaches it. Without one, the
  // whole chain is counted.
  bool isBehind = bool(mount);
  for (int id = Named::FirstMount; auto row = RowOf(id); id = NextOf(id)) {
    const bool isHere = mount && mount->configId == id;
    isBehind &= !isHere;
    if (row->NeedItem != food) continue;
    int64_t missing = isHere ? -mount->Get(prop::Exp) : 0;
    // The last level of a stage also has to be filled if another stage follows. With a MaxLevel of
    // 10, levels 1 to 10 count in that case, but only 1 to 9 in the final stage.
    for (int level = isHere ? mount->Get(prop::Level) : 1; !isBehind && level < row->MaxLevel + (NextOf(id) > 0);
        ++level)
      missing += NeedAt(*row, level);
    // Rounds up to whole feedings, so 100 missing experience needs 4. This is done once for each
    // stage, because a surplus passes from level to level but is lost when the stage changes.
    need.Takes(MountsOpen, std::max<int64_t>(0, missing + gain - 1) / gain);
  }
}

Result Raise(Player& p, Item& mount) {
  auto row = RowOf(mount.configId);
  const int level = mount.Get(prop::Level), next = NextOf(row->ID);
  // The end of the chain is tested before Pay, so a mount that can't grow any more eats nothing.
  // At the highest level of an earlier stage, feeding goes on until the next stage is earned.
  if ((level >= row->MaxLevel && next <= 0) || !Pay(p, {{row->NeedItem, 1}})) return Nothing;
  const int64_t has = mount.Get(prop::Exp) + gain, needs = NeedAt(*row, level);
  if (has < needs) {
    mount.Set(prop::Exp, has);
    return MoreExperience;
  }
  if (level >= row->MaxLevel) {
    // Stand replaces the item in place 1 and starts it with no experience, so the surplus isn't
    // carried over and the old mount isn't touched again.
    Stand(p, next, 1);
    return NextStage;
  }
  ShapeMount(mount, level + 1);
  // With 90 gathered and 100 needed, a feeding makes 120 and leaves 20. One feeding raises the
  // mount by one level at most, even if the rest would do for another.
  mount.Set(prop::Exp, has - needs);
  return NextLevel;
}

// ---- looks of the mount

void TellLooks(Player& p) {  // sums up what all looks give
  // Looks that give the same property are merged into one entry. A look without a row in the table
  // adds nothing.
  std::map<int, float> sums;
  for (const MountSkins& known : MountSkins::Of(p))
    if (auto look = ConfigManager::Get<MountSkinCfgLoader>()->GetConfig(known.skin))
      for (const PropInfo& gain : Unpack({look->AddProp0, look->AddProp1, look->AddProp2}))
        sums[gain.propName] += gain.propValue;
  std::vector<PropInfo> gains;
  for (auto [property, sum] : sums) gains.push_back({property, sum});
  SetGains(p, gains, MountSkinGains::Record);
  Grow(p);
}
// Works in milliseconds, like the clock it is compared with: 7 days add 604'800'000. A look
// missing from the table also yields 0, so callers that care have to look up the row themselves.
int64_t EndOf(int skin, int64_t activated) {  // 0: it stays
  constexpr int64_t Day = 86'400'000;
  auto look = ConfigManager::Get<MountSkinCfgLoader>()->GetConfig(skin);
  return look && look->ActiveDay > 0 ? activated + look->ActiveDay * Day : 0;
}
// Only the start is kept. The end is worked out anew from the table at each check.
struct EndedLook {
  FIELD(int64_t, activated);
};
struct EndedLooks {
  FIELD(ById<EndedLook>, all);
};  // kept, because the clock may only have been ahead for a while
void EndLooks(Player& p) {  // removes looks whose time is over
  auto looks = MountSkins::Of(p);
  auto& ended = p.State<EndedLooks>().all;
  // The condition also does the work: a look whose end lies ahead again goes back to the player
  // with its old start, unless the player owns it anyway. Its entry is dropped in both cases.
  const bool comeBack = std::erase_if(ended, [&](auto& look) {
    // An end of 0 counts as over here, so a look that has lost its row stays among the ended ones.
    const bool isOver = EndOf(look.first, look.second.activated) <= p.world.Now();
    if (!isOver && !MountSkins::Has(p, look.first)) looks.Put({.skin = look.first, .activated = look.second.activated});
    return !isOver;
  }) > 0;
  bool hasEnded = false;
  int64_t next = 0;
  // Runs backwards, so that removing a row doesn't disturb those still to be visited.
  for (int row = looks.Count() - 1; row >= 0; --row) {
    const MountSkins own = looks[row];
    const int64_t until = EndOf(own.skin, own.activated);
    const bool isOver = until > 0 && until <= p.world.Now(),
               isKnown = bool(ConfigManager::Get<MountSkinCfgLoader>()->GetConfig(own.skin));
    // Keeps the earliest end that is still ahead; 0 means that none is.
    if (until > p.world.Now()) next = next > 0 ? std::min(next, until) : until;
    // A look that is over or has no row can't stay in use, so the mount's own takes its place.
    // This needs a mount in place 1.
    if ((isOver || !isKnown) && p.Get(prop::MountFacadeCfgId) == own.skin)
      p.Set(prop::MountFacadeCfgId, p.Bag(Mounts).At(1)->configId);
    if (!isOver) continue;  // looks that an update has removed stay, because the next one may have them again
    ended[own.skin].activated = own.activated;
    looks.Remove(row);
    hasEnded = true;
  }
  if (hasEnded) GivesAway(p);
  // Comes after both passes, so that the sums cover exactly the looks that the player owns now.
  if (hasEnded || comeBack) TellLooks(p);
  // Asks for another run of this function at the earliest end; each run then sets up the following
  // one.
  if (next > 0) LookAgain(p, next, EndLooks);
}
}  // namespace

int64_t PowerOfMount(Player& p) {
  Ref<Item> mount = p.Bag(Mounts).At(1);
  // Works from the tables rather than from the gains stored on the item, and counts a level below
  // 1 as 1.
  return mount && RowOf(mount->configId)
      ? GameItemUtil::GetFightPowerByPropList(GainsAt(*mount, std::max(1, mount->Get(prop::Level))))
      : 0;
}

static void ShowLook(Player& p, int look) {  // the look in use gives a bonus
  p.Set(prop::MountFacadeCfgId, look);
  Grow(p);
}

// Returns the places of skills whose next level the player can pay for.
static Parts SkillsToLearn(Player& p) {
  Parts affordable;
  Ref<Item> mount = p.Bag(Mounts).At(1);
  if (auto row = mount ? RowOf(mount->configId) : nullptr)
    for (auto& [line, levels] : ConfigManager::Get<MountSkillCfgLoader>()->GetData()) {
      const MountSkillCfg* known = nullptr;
      // A row with SkillID 0 matches even for a player who knows nothing, and stands for the first
      // step. The last match wins, so the rows must run from low to high.
      for (const MountSkillCfg& level : levels)
        if (level.SkillID == 0 || p.Bag(OfLore).Find(level.SkillID)) known = &level;
      if (known && !known->ActiveID.empty() && row->RankLevel >= known->NeedRank &&
          CanPay(p, AmountsOf(known->ActiveID)))
        affordable.push_back(line - 1);
    }
  return affordable;
}

static Parts MayFeed(Player& p) {
  Ref<Item> mount = p.Bag(Mounts).At(1);
  auto row = mount ? RowOf(mount->configId) : nullptr;
  auto chain = row ? ConfigManager::Get<MountUpCfgLoader>()->GetConfig(row->ID) : nullptr;
  // Has to agree with the test in Raise, or the point would light up for a mount that refuses
  // food.
  const bool canGrow = row && (mount->Get(prop::Level) < row->MaxLevel || (chain && chain->NextRankID > 0));
  constexpr int noSkill = -1;  // the page of skills reads the parts of all points of this screen
  return canGrow && CanPay(p, {{row->NeedItem, 1}}) ? Parts{noSkill} : Parts{};
}

static Parts LooksToWake(Player& p) {
  Parts looks;
  for (auto& [id, look] : ConfigManager::Get<MountSkinCfgLoader>()->GetData())
    if (!MountSkins::Has(p, id) && CanPay(p, {{look.ActiveID, 1}})) looks.push_back(id);
  return looks;
}

void Ride(Player& p, bool rides) {
  Ref<Item> mount = p.Bag(Mounts).At(1);
  // in metres a second
  const double pace = mount ? double(GameItemUtil::GetPropertyValue(mount->Get(prop::AddProp3))) : 0;
  // Only the surplus over the player's own speed is stored: a mount with 9 and a player with 5
  // give 4. A slower mount gives 0 instead of holding the player back.
  p.Set({{"MoveSpeedMnt", rides ? std::max(0.0, pace - p.Real(prop::MoveSpeed)) : 0.0},
      {"MountFacadeState", int(rides)}});
}

void GiveMount(Player& p, int levels) {
  int mount = Named::FirstMount;
  // The levels are counted across all stages. If each has 10, a value of 23 uses up two stages and
  // gives the third mount at level 3, while 10 stays at the first. The clamp catches values below
  // 1 and those beyond the end of the chain.
  for (int next = 0; levels > RowOf(mount)->MaxLevel && (next = NextOf(mount)) > 0; mount = next)
    levels -= RowOf(mount)->MaxLevel;
  Stand(p, mount, std::clamp(levels, 1, RowOf(mount)->MaxLevel));
}

ANSWERS {
  When(NewRole, GiveFirstMount);
  When(LetGo, [](Player& p, MovementMode next) {
    if (p.Get(prop::MountFacadeState) && next != MovementMode::Mount) Ride(p, false);
  });
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    for (auto& [id, look] : ConfigManager::Get<MountSkinCfgLoader>()->GetData()) {
      if (look.ActiveID != thing) continue;
      const bool isKnown = MountSkins::Has(p, id);
      if (look.ActiveDay < 1) {
        need.Takes(MountsOpen, isKnown ? 0 : 1, "look_is_known");
        continue;
      }
      need.Takes(MountsOpen, Need::Always);  // after its time is over the player can use the next one
      // WakeMountSkin refuses a look that the player still has, so a further item would have to
      // wait.
      if (isKnown || p.HomeOf(thing).Count(thing) > 0) need.notYet = "look_is_known";
    }
    CountFood(p, thing, need);
    for (auto& [line, levels] : ConfigManager::Get<MountSkillCfgLoader>()->GetData()) {
      bool isBehind = false;
      for (const MountSkillCfg& level : levels | std::views::reverse) {
        // Rows are visited from the last to the first, and the known row sets isBehind only after
        // its own cost is counted, because that cost pays for the next level.
        for (auto [each, count] : AmountsOf(level.ActiveID))
          if (each == thing) need.Takes(MountsOpen, isBehind ? 0 : count);
        isBehind |= level.SkillID != 0 && p.Bag(OfLore).Find(level.SkillID);
      }
    }
  });
  When(SceneEntered, [](Player& p) {
    // Must come before EndLooks, which reads the mount in place 1 without a check.
    GiveFirstMount(p);
    EndLooks(p);
  });
  constexpr int onTab = 204, onPage = 207, onSkills = 210, onFeed = 209;
  LightFor({onTab, onPage, onSkills}, 0, SkillsToLearn);
  LightFor(onFeed, 0, MayFeed);
  constexpr int onLooks = 16006, onMenu = 16016, function = 3;
  LightFor({onLooks, onMenu}, function, LooksToWake);

  // Riding opens at a certain level. Players can't ride while they fight or fish.
  On<RideMount>([](Player& p, const RideMount& wish) {
    constexpr int Riding = 101;
    const bool may = FunctionStates::Find(p, Riding)->status == 0;
    const bool isBusy = p.Get(prop::Dead) || p.Get(prop::FightState) || p.Get(prop::StartGoFishingTime) > 0;
    // A refused wish isn't an error; it ends the ride, just like a wish to dismount.
    Ride(p, may && wish.rides && !isBusy);
  });
  On<RaiseMount>([](Player& p) {
    Ref<Item> mount = p.Bag(Mounts).At(1);
    const Result result = mount ? Raise(p, *mount) : Nothing;
    // Mere experience changes no gains, so Grow is left out. The answer is sent in any case, with
    // Nothing if there is no mount or no food.
    if (result >= NextLevel) Grow(p);
    p.Send(MountRaised{result});
  });
  On<ShowMountAs>([](Player& p, const ShowMountAs& wish) {
    Ref<Item> mount = p.Bag(Mounts).At(1);
    auto look = RowOf(wish.mount);
    // Any mount in the table may lend its look, owned or not, as long as its Color isn't above
    // that of the present one.
    if (!mount || !look || look->Color > RowOf(mount->configId)->Color) return p.Error(NotPossibleNow);
    ShowLook(p, look->ID);
  });

  On<TeachMount>([](Player& p, const TeachMount& wish) {
    Ref<Item> known = p.Bag(OfLore).Find(wish.skill), mount = p.Bag(Mounts).At(1);
    auto table = ConfigManager::Get<MountSkillCfgLoader>();
    auto row = table->GetConfig(wish.skill, known ? 1 : 0);
    auto isKnown = [&](const MountSkillCfg& level) { return level.SkillID != 0 && p.Bag(OfLore).Find(level.SkillID); };
    if (!row || row->ActiveID.empty() || !mount) return p.Error(NotPossibleNow);
    // A skill that the player doesn't have can only be begun at the row with SkillID 0, and only
    // while no other skill of the line is known. Otherwise the bag could hold two skills of one
    // line.
    if (!known && (row->SkillID != 0 || std::ranges::any_of(*table->GetConfig(row->ID), isKnown)))
      return p.Error(NotPossibleNow);
    // The rank is compared first, because Pay takes the items at once.
    if (RowOf(mount->configId)->RankLevel < row->NeedRank || !Pay(p, AmountsOf(row->ActiveID)))
      return p.Error(NotPossibleNow);
    if (known) p.Bag(OfLore).Remove(known->slot);
    p.Bag(OfLore).Put(row->NextSkillID);
    Grow(p);
  });

  On<WakeMountSkin>([](Player& p, const WakeMountSkin& wish) {
    auto look = ConfigManager::Get<MountSkinCfgLoader>()->GetConfig(wish.skin);
    if (!look || MountSkins::Has(p, look->ID) || !Pay(p, {{look->ActiveID, 1}})) return p.Error(NotPossibleNow);
    MountSkins::Of(p).Put({.skin = look->ID, .activated = p.world.Now()});
    // Called here because EndLooks sums up only if a look has ended or come back. EndLooks is
    // still needed, to plan the end of the new look.
    TellLooks(p);
    EndLooks(p);
  });
  On<WearMountSkin>([](Player& p, const WearMountSkin& wish) {
    if (!MountSkins::Has(p, wish.skin)) return p.Error(NotPossibleNow);
    ShowLook(p, wish.skin);
  });
  On<TakeOffMountSkin>([](Player& p) {
    // Once the look is the mount's own ID again, Stand lets it follow the next change of stage.
    if (Ref<Item> mount = p.Bag(Mounts).At(1)) ShowLook(p, mount->configId);
  });

  Word("mount ID [LEVEL]: gives the player this mount instead of the present one", [](Player& p, Args a) {
    // Stand uses the row without a check, so an unknown ID has to be stopped here.
    if (!RowOf(a.Int(0))) throw std::runtime_error("there is no mount " + a.Text(0));
    Stand(p, a.Int(0), a.Int(1, 1));
    Grow(p);
  });
  Word("ride [MOUNT]: mounts; without a value, dismounts", [](Player& p, Args a) {
    p.Set(prop::MountFacadeCfgId, a.Int(0, p.Get(prop::MountFacadeCfgId)));
    Ride(p, a.Count() > 0);
  });
}

}  // namespace sandbox
