/*
 * Keeps pets, allies and wings as items in three bags and takes them through their levels. Level 1
 * stands for a companion that is known but not yet won. Raising and feeding lead to Learn, which
 * turns experience into levels, and to Shape, which works out what the new level gives. Guests,
 * who stay for a limited time, are judged by their EnableTime instead; LeaveTimed ends their stay
 * and arranges its own next run. Requests that cost something pay after their other checks, then
 * change the companion and call Grow. The level tables also tell how many books and how much food
 * are still useful.
 */
#include "records/companions.h"
#include "records/functions.h"
#include "records/things.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/companions/companions.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/vip/vip.h"
#include "sandbox/world/bag_moments.h"
#include "sandbox/world/containers.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/look_again.h"
#include "sandbox/world/needs.h"
#include "tables/companion_gear.h"
#include "tables/companions.h"
#include "tables/functions.h"
#include "tables/growth.h"
#include "tables/named.h"
#include "tables/new_functions.h"
#include "tables/skills.h"

namespace sandbox {

// Pets, allies and grown wings: winning, raising, teaching and dressing them. One of each can be with the player.

namespace {
constexpr int WingType = 3, LevelOfNewAlly = 2;

Row<CommonModelCfg> ModelOf(const Item& companion) {
  return ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(companion.configId);
}
Row<CommonGrowthUpgradeCfg> LevelOf(const CommonModelCfg& model, int level) {
  return ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->GetConfig(model.ActiveID, level);
}
// The bag number comes from the client's request, so other bags give null here. Callers must
// expect null for an empty slot too.
Ref<Item> CompanionAt(Player& p, int view, int slot) {
  return view == Fighting || view == AtRest || view == Pets ? p.Bag(view).SeenAt(slot) : nullptr;
}
bool IsActive(Player& p, const Item& companion) {
  auto model = ModelOf(companion);
  // A guest is active until its EnableTime, whatever its level; the others are active from level
  // 2.
  return model &&
      (model->IsAddTime == 1 ? companion.Get(prop::EnableTime) > p.world.Now() : companion.Get(prop::Level) > 1);
}

// A companion without a model or a level row counts as not highest.
bool IsHighest(const Item& companion) {
  auto model = ModelOf(companion);
  auto row = model ? LevelOf(*model, companion.Get(prop::Level)) : nullptr;
  return row && row->MaxLevel == 1;
}
bool HasCome(Player& p, int ally) {
  return std::ranges::any_of(std::array{Fighting, AtRest}, [&](int view) { return bool(p.Bag(view).Find(ally)); });
}

// True if the skill is known at any level.
bool IsAmong(const std::vector<int>& known, int skill) {
  // Each level of a skill has its own ID, and BaseSkill joins them. The ID to look for must
  // therefore be that of the first level.
  return std::ranges::any_of(known, [skill](int each) {
    auto other = FindSkill(each);
    return other && other->BaseSkill == skill;
  });
}
bool Knows(Item& companion, int skill) { return IsAmong(SkillsOf(companion), skill); }
bool CanBegin(Item& companion, const SkillMainCfg& skill) {  // a skill that this companion can learn
  // The model lists its skills as text, hence the conversion. Knows comes first, so a skill that
  // was already raised can't be begun again at its first level.
  return !Knows(companion, skill.ID) &&
      std::ranges::find(ModelOf(companion)->skillBagArray, std::to_string(skill.ID)) !=
      ModelOf(companion)->skillBagArray.end();
}
// Adds the skills that open with the companion's level. Books raise them.
void OpenSkills(Item& companion) {
  auto model = ModelOf(companion);
  auto opening = model ? ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->GetUnLockSkill(model->ActiveID) : nullptr;
  if (!opening) return;
  // The number of opening rows reached tells how many skills are open, counted from the front of
  // the model's list. With rows for levels 5, 10 and 20, a companion of level 12 has the first
  // two.
  const auto open =
      size_t(std::ranges::count_if(*opening, [&](auto& row) { return row->Level <= companion.Get(prop::Level); }));
  // The list may be shorter than the number of rows reached, so the smaller of the two is the
  // limit. Known skills are skipped, which allows calling this again after each change of level.
  for (size_t i = 0; i < std::min(open, model->skillBagArray.size()); ++i)
    if (const int skill = ParseInt(model->skillBagArray[i]); !Knows(companion, skill))
      CompanionSkills::Of(companion).Add({.skill = skill, .active = skill});
}

// Companions that can take books and food: those that the player has, and allies that can still be won.
struct Pupil {
  Row<CommonModelCfg> model;
  // The defaults describe an ally who is still to be won: she will arrive at this level, without
  // experience, and Pupils sets only her model.
  int level = LevelOfNewAlly;
  int64_t experience = 0;
  std::vector<int> skills;
};
std::vector<Pupil> Pupils(Player& p) {
  std::vector<Pupil> pupils;
  for (int view : {Fighting, AtRest, Pets})
    for (auto& [slot, companion] : p.Bag(view).Items())
      if (auto model = ModelOf(*companion))
        pupils.push_back({model, companion->Get(prop::Level), companion->Get(prop::Exp), SkillsOf(*companion)});
  // Allies without a letter are left out, because MeetAll gives them to the player anyway.
  for (auto& ally : ConfigManager::Get<CommonModelCfgLoader>()->GetBeauty())
    if (ally->GrowthItem > 0 && !HasCome(p, ally->ID)) pupils.push_back({.model = ally});
  return pupils;
}

int OpensWith(const CommonModelCfg& model) {
  return model.NPCType == 1 ? AlliesOpen : model.NPCType == WingType ? WingsOpen : PetsOpen;
}

// Counts how many of a book the companion can use: one for each further level of a skill, even if that isn't open yet.
// The first level needs no book.
void CountBooks(const Pupil& pupil, int book, Need& need) {
  for (const std::string& id : pupil.model->skillBagArray) {
    // Stays true while the walk along the skill's levels hasn't passed the known one. If level 2
    // of 4 is known and each level takes this book, levels 1 and 2 report 0 and levels 3 and 4
    // report 1 each, so two books are useful.
    bool isBehind = IsAmong(pupil.skills, ParseInt(id));
    for (auto skill = FindSkill(ParseInt(id)); skill; skill = FindSkill(skill->NextSkill)) {
      const bool isFirst = skill->ID == ParseInt(id);
      if (skill->SkillBook == book) need.Takes(OpensWith(*pupil.model), isBehind || isFirst ? 0 : 1);
      // Must follow the report above: the book for the known level itself is already used and has
      // to count as 0.
      isBehind &= std::ranges::count(pupil.skills, skill->ID) == 0;
    }
  }
}

// Counts how much of a food the companion can eat up to its highest level.
void CountFood(const Pupil& pupil, int food, Need& need) {
  auto thing = GameItemUtil::GetItemMainCfg(food);
  // Guests don't grow by food. Refusing items that give less than 1 experience also keeps the
  // division below from dividing by zero.
  if (pupil.model->IsAddTime == 1 || !thing || thing->ActiveOfferExp < 1) return;
  // Exp holds only what was gathered since the last level, so it is subtracted once from the sum
  // of the remaining steps. With 30 experience, steps of 100 and 200 left and a food worth 50, 270
  // are missing; (270 + 49) / 50 rounds up to 6 items.
  int64_t missing = -pupil.experience;
  bool isHis = false;
  for (int level = 1;; ++level) {
    auto row = LevelOf(*pupil.model, level);
    // Ends at the highest level, at a missing row, or at a row whose own level is lower than the
    // one asked for, since the loop has no other limit.
    if (!row || row->Level < level || row->MaxLevel == 1) break;
    if (row->UpgradeType == 0) continue;
    // Looks at the prices of lower levels too, so a food is recognised even if the steps still
    // ahead don't name it.
    for (auto [each, count] : CostOf(row->ConsumeID)) isHis |= each == food;
    if (level >= pupil.level) missing += row->UpgradeExp;
  }
  if (isHis)
    need.Takes(
        OpensWith(*pupil.model), std::max<int64_t>(0, missing + thing->ActiveOfferExp - 1) / thing->ActiveOfferExp);
}

// Sets the companion's level and the sum of what all levels give.
void Shape(Item& companion, int level) {
  auto model = ModelOf(companion);
  std::vector<PropInfo> gains;
  // Each row gives its gains when its level is left, so level 4 adds up rows 1 to 3 and level 1
  // gives nothing. The sum starts from zero each time, which lets Shape lower a companion as well.
  for (int each = 1; each < level; ++each) {
    auto row = ConfigManager::Get<CommonGrowthPropCfgLoader>()->GetConfig(LevelOf(*model, each)->PropID);
    std::vector<int64_t> packed;
    if (row)
      for (const std::string& property : row->propArray) packed.push_back(ParseLong(property));
    for (const PropInfo& gain : Unpack(packed)) {
      // Keeps one entry for each property: 10 from one level and 15 from the next become a single
      // 25.
      auto known = std::ranges::find(gains, gain.propName, &PropInfo::propName);
      if (known == gains.end()) {
        gains.push_back(gain);
      } else {
        known->propValue += gain.propValue;
      }
    }
  }
  SetGains(companion, gains);
  companion.Set({{"Level", level}, {"FightPower", int64_t(GameItemUtil::GetFightPowerByPropList(gains))}});
  // This only adds skills. A guest who falls back to level 1 keeps those already learned.
  OpenSkills(companion);
}
// Adds a companion, unless the player has it already.
Ref<Item> Meet(Player& p, int view, int id, int level) {
  // Looks in all three bags, because an ally may have moved from rest to the player's side. A
  // known companion keeps its level, and `level` is ignored, but skills that have opened are still
  // added.
  for (int each : {Fighting, AtRest, Pets})
    if (Ref<Item> known = p.Bag(each).Find(id)) return OpenSkills(*known), known;
  Ref<Item> companion = p.Bag(view).PutAt(p.Bag(view).FreeSlot(), id, 1, {{"Exp", int64_t(0)}});
  Shape(*companion, level);
  return companion;
}
void MeetAll(Player& p) {
  // The first pet starts at level 2 and is active at once; the others start at level 1 and must be
  // won.
  for (auto& pet : ConfigManager::Get<CommonModelCfgLoader>()->GetPet())
    if (pet->ActiveID > 0) Meet(p, Pets, pet->ID, pet->ID == Named::FirstPet ? 2 : 1);
  for (auto& wings : ConfigManager::Get<CommonModelCfgLoader>()->GetWing())
    if (wings->ActiveID > 0) Meet(p, Pets, wings->ID, 1);
  for (auto& ally : ConfigManager::Get<CommonModelCfgLoader>()->GetBeauty())
    if (ally->ActiveID > 0 && ally->GrowthItem == 0) Meet(p, AtRest, ally->ID, 1);
}

// Adds experience. Sets "Level" before "Exp", because clients wait for "Exp".
void Learn(Item& companion, int64_t experience) {
  auto model = ModelOf(companion);
  int64_t has = companion.Get(prop::Exp) + experience;
  // One gift can raise several levels, and the rest is carried over. With 80 experience and 150
  // more, a step of 100 leaves 130, which isn't enough for a next step of 200. A step without
  // experience ends the loop, which otherwise could go on without using up anything.
  for (auto row = LevelOf(*model, companion.Get(prop::Level));
      row->UpgradeExp > 0 && row->MaxLevel != 1 && has >= row->UpgradeExp;
      row = LevelOf(*model, companion.Get(prop::Level))) {
    has -= row->UpgradeExp;
    Shape(companion, companion.Get(prop::Level) + 1);
  }
  companion.Set(prop::Exp, has);
}

// Adds the bonus for VIPs. Parts of a point count the next time.
struct FasterGrowth {
  // What is left of the bonus, below 100 after each call. It belongs to the player, so all
  // companions share it.
  FIELD(int64_t, hundredths);
};
int64_t WithVip(Player& p, int64_t experience) {
  int64_t& rest = p.State<FasterGrowth>().hundredths;
  rest += experience * AllowedByVip(p, ActionType::VIP_TYPE_BEAUTY_UP);
  // At 5 percent, 15 experience bring 75 hundredths and no extra point. The next 15 make 150:
  // exchange returns the 150 for one extra point and keeps 50.
  return experience + std::exchange(rest, rest % 100) / 100;
}

template <int type>
bool AreAllGrown(Player& p) {  // true if no companion of this type needs food any more
  // Also true if the player has no companion of this type. Companions not yet won do count, as
  // they can still grow.
  return std::ranges::none_of(std::array{Fighting, AtRest, Pets}, [&](int view) {
    return std::ranges::any_of(p.Bag(view).Items(), [](auto& entry) {
      auto model = ModelOf(*entry.second);
      return model && model->NPCType == type && model->IsAddTime != 1 && !IsHighest(*entry.second);
    });
  });
}

bool ComesWith(int function, const Item& companion) {
  auto show = ConfigManager::Get<FunctionShowCfgLoader>()->GetConfig(function);
  // The level must still be 1, so the gift ends once the companion has been raised.
  return show && ParseInt(show->OpenTypeArg) == companion.configId && companion.Get(prop::Level) <= 1;
}

// True for the first pet or ally while the client announces their function. It then costs nothing.
bool IsPresent(Player& p, const Item& companion) {
  for (auto& [id, function] : ConfigManager::Get<ButtonControlCfgLoader>()->GetData()) {
    const bool brings =
        (function.NewFunID == PetsOpen || function.NewFunID == AlliesOpen) && ComesWith(function.NewFunID, companion);
    // The announcement is stored under the button's ID, while ComesWith needs the function that
    // the button opens.
    if (const auto told = NewFunctionRows::Find(p, id); brings && told && told->shown == 0) return true;
  }
  return false;
}

// Returns the next step that has a price. None at the highest level, and for companions that only stay for some days.
Row<CommonGrowthUpgradeCfg> StepOf(const Item& companion) {
  auto model = ModelOf(companion);
  auto row = model && model->IsAddTime != 1 ? LevelOf(*model, companion.Get(prop::Level)) : nullptr;
  // Callers treat null as "can't be raised" and so don't have to tell the reasons apart.
  return row && row->UpgradeType != 0 && row->MaxLevel != 1 ? row : nullptr;
}
template <int type>
Parts ToRaise(Player& p) {
  // Feeds the red points: a companion is listed only if its next step can be paid right now.
  Parts affordable;
  for (int view : {Fighting, AtRest, Pets})
    for (auto& [slot, companion] : p.Bag(view).Items())
      if (auto step = StepOf(*companion);
          step && ModelOf(*companion)->NPCType == type && CanPay(p, CostOf(step->ConsumeID)))
        affordable.push_back(companion->configId);
  return affordable;
}

int64_t LearnedFrom(const Amounts& things) {  // as much as if the player fed each item from the bag
  // A price whose items give no experience still teaches 10. Three items worth 20 each teach 60.
  constexpr int64_t least = 10;
  int64_t experience = 0;
  for (auto [thing, count] : things)
    if (auto row = GameItemUtil::GetItemMainCfg(thing)) experience += row->ActiveOfferExp * count;
  return std::max(least, experience);
}
void Raise(Player& p, const RaiseCompanion& wish) {
  Ref<Item> companion = CompanionAt(p, wish.bag, wish.companion);
  // Must come before StepOf, which returns null at the highest level too; the player would then
  // get an error instead of this notice.
  if (companion && IsHighest(*companion)) return p.Notice("system_92002052");
  auto row = companion ? StepOf(*companion) : nullptr;
  if (!row) return p.Error(NotPossibleNow);
  // Gives the full experience of the step, so the level rises at once, without a price or a VIP
  // bonus.
  if (IsPresent(p, *companion)) Learn(*companion, row->UpgradeExp);
  else if (wish.comesFree == 1) return;  // the player has tapped on a free ally, but has won her meanwhile
  else if (const Amounts price = CostOf(row->ConsumeID); Pay(p, price))
    Learn(*companion, WithVip(p, LearnedFrom(price)));
  else return p.Error(NotPossibleNow);
  Grow(p);
}

// ---- the companion at the player's side

int BestPet(Player& p) {  // 0 if there is none
  // Of pets with equal level the first one found stays, because only a higher level replaces it.
  Ref<Item> best;
  for (auto& [slot, pet] : p.Bag(Pets).Items())
    if (IsActive(p, *pet) && ModelOf(*pet)->NPCType != WingType &&
        (!best || pet->Get(prop::Level) > best->Get(prop::Level)))
      best = pet;
  return best ? best->configId : 0;
}
void LeaveTimed(Player& p) {  // ends the time of pets that stay only for some days
  int64_t next = 0;
  for (auto& [slot, pet] : p.Bag(Pets).Items()) {
    const int64_t until = pet->Get(prop::EnableTime);
    if (until > p.world.Now()) {
      // Remembers the earliest end among the guests still here. The run at that time looks for the
      // next one.
      next = next > 0 ? std::min(next, until) : until;
      if (pet->Get(prop::Level) < 2) Shape(*pet, 2);  // the clock was ahead for a while
    } else if (until > 0 && pet->Get(prop::Level) > 1) {
      GivesAway(p);
      Shape(*pet, 1);  // the pet no longer gives its strength
    }
  }
  // Comes after the loop, because the pet at the player's side may be one whose time has just
  // ended. BestPet can return 0, and then none is shown.
  if (Ref<Item> pet = p.Bag(Pets).Find(p.Get(prop::CutePet)); pet && !IsActive(p, *pet))
    p.Set(prop::CutePet, BestPet(p));
  Grow(p);
  if (next > 0) LookAgain(p, next, LeaveTimed);
}
void TakeAlly(Player& p, const MoveThing& wish) {  // moves an ally from rest to the player's side
  Ref<Item> ally = p.Bag(AtRest).SeenAt(wish.thing);
  if (!ally) return;  // a second tap; the ally who has just come back rests in that place
  if (!IsActive(p, *ally) || wish.to != Fighting || wish.place != 1) return p.Error(NotPossibleNow);
  // Place 1 at the player's side may be taken; the exchange then sends the former ally to rest in
  // the slot that the new one leaves.
  p.Bag(AtRest).Exchange(ally->slot, p.Bag(Fighting), 1);
  // Must be set before BringAlly, which reads it to know whom to bring. The former ally sees the
  // new value on her next beat and leaves the scene.
  p.Set(prop::FightPet, ally->configId);
  BringAlly(p);
  Grow(p);
}

// ---- gear

void TakeOff(Player& p, const Ref<Item>& companion, int what) {  // `what` is a place of the gear, or an accessory
  // Small numbers are places of the shared gear and need no companion. Larger ones are item IDs of
  // accessories, which belong to one companion.
  if (what <= 4) {
    const int free = p.Bag().FreeSlot();
    if (!p.Bag(OfAllies).At(what)) return;
    if (!free) return p.Error(BagFull);
    p.Bag(OfAllies).Exchange(what, p.Bag(), free);
    return Grow(p);
  }
  if (!companion) return p.Error(NotPossibleNow);
  auto keepsakes = Keepsakes::Of(*companion);
  // Not found means that it is already off, as after a second tap, so nothing is given back.
  const int row = keepsakes.IndexOf(&Keepsakes::item, what);
  if (row < 0) return;
  keepsakes.Remove(row);
  Give(p, {{what, 1}});
  Grow(p);
}
void PutOn(Player& p, const Ref<Item>& companion, int slot) {  // all allies share their gear
  Ref<Item> thing = p.Bag().SeenAt(slot);
  if (!thing) return;
  if (const int place = GetEquipPos<BeautyEquipType>(thing->configId)) {
    if (p.Get(prop::Level) < FindPiece(thing->configId)->NeedLevel) return p.Error(NotPossibleNow);
    // The piece worn before lands in the slot that the new one leaves, so this works even with a
    // full bag.
    p.Bag().Exchange(slot, p.Bag(OfAllies), place);
    return Grow(p);
  }
  auto row = GameItemUtil::GetItemMainCfg(thing->configId);
  const int id = thing->configId;
  // Take stands last, so the item leaves the bag only if it is an accessory and there is a
  // companion to wear it.
  if (!companion || !row || row->Script != "GrowthEquip" || !p.Bag().Take(slot)) return p.Error(NotPossibleNow);
  // Each position holds one accessory. The old one goes back to the bag first, or it would be lost
  // when the new one is put there.
  if (const auto worn = Keepsakes::Find(*companion, row->EquipPos)) TakeOff(p, companion, worn->item);
  Keepsakes::Of(*companion).Put({.position = row->EquipPos, .item = id});
  Gets(p, "an accessory on his ally");
  Grow(p);
}
}  // namespace

std::vector<int> SkillsOf(Item& companion) {
  std::vector<int> skills;
  // The active ID names the level reached, because teaching replaces it with the ID of the next
  // level.
  for (const CompanionSkills& known : CompanionSkills::Of(companion)) skills.push_back(known.active);
  return skills;
}
int64_t WonPets(Player& p) {
  return std::ranges::count_if(p.Bag(Pets).Items(),
      [&](auto& pet) { return IsActive(p, *pet.second) && ModelOf(*pet.second)->NPCType != WingType; });
}
int64_t PowerOfPets(Player& p) {
  int64_t power = 0;
  for (auto& [slot, pet] : p.Bag(Pets).Items())
    if (auto model = ModelOf(*pet); model && model->NPCType != WingType) power += pet->Get(prop::FightPower);
  return power;
}
int64_t WonAllies(Player& p) {
  int64_t count = 0;
  for (int view : {Fighting, AtRest})
    for (auto& [slot, ally] : p.Bag(view).Items()) count += IsActive(p, *ally);
  return count;
}

void MeetFirst(Player& p, int function) {
  if (function != PetsOpen && function != AlliesOpen) return;
  // Teaches just enough for the first step. ComesWith no longer holds after that, so a second call
  // raises nothing.
  for (auto& [slot, companion] : p.Bag(function == PetsOpen ? Pets : AtRest).Items())
    if (auto step = ComesWith(function, *companion) ? StepOf(*companion) : nullptr) Learn(*companion, step->UpgradeExp);
  Grow(p);
}

ANSWERS {
  When(NewRole, MeetAll);
  constexpr int onAllies = 203, onPets = 214, onWings = 215;
  LightFor(onAllies, AlliesOpen, ToRaise<1>);
  LightFor(onPets, PetsOpen, ToRaise<2>);
  LightFor(onWings, WingsOpen, ToRaise<WingType>);
  When(SceneEntered, [](Player& p) {
    // Repeated on each entry so that players also get companions that were added to the tables
    // after their role was made. Known ones aren't added again.
    MeetAll(p);
    LeaveTimed(p);
  });

  On<RaiseCompanion>(Raise);
  On<FeedCompanion>([](Player& p, const FeedCompanion& wish) {
    Ref<Item> companion = CompanionAt(p, wish.bag, wish.companion);
    auto thing = GameItemUtil::GetItemMainCfg(wish.food);
    if (companion && IsHighest(*companion)) return p.Notice("system_92002052");
    const bool isGuest = companion && ModelOf(*companion)->IsAddTime == 1;  // guests would forget what they learn
    // Food can't win a companion: one that isn't active yet is refused here, and its first level
    // comes through RaiseCompanion.
    if (!companion || isGuest || !thing || thing->ActiveOfferExp < 1 || !IsActive(p, *companion) ||
        !Pay(p, {{wish.food, 1}}))
      return p.Error(NotPossibleNow);
    Learn(*companion, WithVip(p, thing->ActiveOfferExp));
    Grow(p);
  });
  On<TeachCompanion>([](Player& p, const TeachCompanion& wish) {
    // In this form of the request the field holds a skill; otherwise it holds the bag of the
    // companion.
    if (wish.IsForAllAllies()) return Teach(p, wish.skillOrBag);
    Ref<Item> companion = CompanionAt(p, wish.skillOrBag, *wish.companion);
    auto skills = ConfigManager::Get<SkillMainCfgLoader>();
    auto skill = companion ? skills->GetValue(wish.skill.value_or(0)) : nullptr;
    if (!skill) return p.Error(NotPossibleNow);
    auto known = CompanionSkills::Of(companion);
    // The request must name the level that the companion has now. An outdated level isn't found,
    // and CanBegin then refuses it because the skill is already known, so a repeated request can't
    // pay twice.
    const int row = known.IndexOf(&CompanionSkills::active, skill->ID);
    if (row < 0 && !CanBegin(*companion, *skill)) return p.Error(NotPossibleNow);
    // A new skill takes the book of its first level, a known one that of the following level.
    // After the last level there is no next one, and the request is refused.
    auto next = row < 0 ? skill : skills->GetValue(skill->NextSkill);
    if (!next || next->SkillBook == 0 ||
        LevelOf(*ModelOf(*companion), companion->Get(prop::Level))->JieNum < next->NeedRank ||
        !Pay(p, {{next->SkillBook, 1}}))
      return p.Error(NotPossibleNow);
    if (row < 0) known.Add({.skill = next->ID, .active = next->ID});
    else {
      known.Set(row, &CompanionSkills::active, next->ID);
      known.Set(row, &CompanionSkills::skill, next->ID);
    }
    Grow(p);
  });

  On<BringCompanion>([](Player& p, const BringCompanion& wish) {
    Ref<Item> pet = p.Bag(Pets).At(wish.place);
    if (!pet || !IsActive(p, *pet)) return p.Error(NotPossibleNow);
    // Grown wings lie in the same bag as pets but are worn, so they must not become the pet at the
    // player's side.
    if (ModelOf(*pet)->NPCType == WingType) return WearGrownWings(p, pet->configId);
    p.Set(prop::CutePet, pet->configId);
    LeaveTimed(p);
  });
  On<MoveThing>(AtRest, TakeAlly);

  On<DressCompanion>(
      [](Player& p, const DressCompanion& wish) { PutOn(p, CompanionAt(p, wish.bag, wish.companion), wish.thing); });
  On<UndressCompanion>(
      [](Player& p, const UndressCompanion& wish) { TakeOff(p, CompanionAt(p, wish.bag, wish.companion), wish.what); });

  // A pet with limited time stays three more days for each item of its kind, as soon as the items come.
  When(ThingCame, [](Player& p, int thing) {
    constexpr int64_t stay = 3 * 86'400'000ll;
    // Takes all items of this kind at once, so that several that came together are used in one
    // step.
    const int things = p.HomeOf(thing).Count(thing);
    for (auto& [slot, pet] : p.Bag(Pets).Items())
      if (auto model = ModelOf(*pet);
          model && model->IsAddTime == 1 && model->GrowthItem == thing && things > 0 && Pay(p, {{thing, things}})) {
        Shape(*pet, 2);
        // Adds to the time that is left: with one day left, two items make seven days. If the stay
        // is already over, it counts from now and makes six.
        pet->Set(prop::EnableTime, std::max(p.world.Now(), pet->Get(prop::EnableTime)) + stay * things);
        Gets(p, "three days with a guest");
        // Plans the end of the new stay and calls Grow, so the guest's strength counts at once.
        return LeaveTimed(p);
      }
  });
  // An ally comes when the player uses her letter.
  When(ThingUsed, [](Player& p, int thing, int) {
    for (auto& ally : ConfigManager::Get<CommonModelCfgLoader>()->GetBeauty())
      if (ally->GrowthItem == thing) {
        Meet(p, AtRest, ally->ID, LevelOfNewAlly);
        p.Notice("ally_comes", {"name_" + std::to_string(ally->ID)});
        // Once lore has been raised, a new ally must get her share of it too, which Grow alone
        // wouldn't give her.
        if (p.Get(prop::BeautyUpLevel) > 1) TellLore(p);
        else Grow(p);
      }
  });
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    for (auto& ally : ConfigManager::Get<CommonModelCfgLoader>()->GetBeauty())
      if (ally->GrowthItem == thing) need.Takes(AlliesOpen, HasCome(p, ally->ID) ? 0 : 1, "ally_is_here");
    for (auto& pet : ConfigManager::Get<CommonModelCfgLoader>()->GetPet())  // each item prolongs the pet's stay
      if (pet->GrowthItem == thing) need.Takes(PetsOpen, Need::Always);
    // Includes allies still to be won, so books and gifts for them are reported as useful
    // beforehand.
    for (const Pupil& pupil : Pupils(p)) {
      CountBooks(pupil, thing, need);
      CountFood(pupil, thing, need);
    }
  });
  When(ThingTried, [](Player& p, int thing, std::string& refusal) {
    for (auto& ally : ConfigManager::Get<CommonModelCfgLoader>()->GetBeauty())
      if (ally->GrowthItem == thing && HasCome(p, ally->ID)) refusal = "ally_is_here";
    auto row = GameItemUtil::GetItemMainCfg(thing);
    // Things that aren't food keep the refusal they have, including the one set above for an
    // ally's letter.
    if (!row || row->ActiveOfferExp < 1) return;
    if (row->ItemBaseTips == "kind_pet_food") refusal = AreAllGrown<2>(p) ? "pets_are_grown" : "food_is_for_pets";
    else refusal = AreAllGrown<1>(p) ? "allies_are_grown" : "gift_is_for_allies";
  });

  Word("raise ID LEVEL: sets the level of a pet or ally of the player", [](Player& p, Args a) {
    for (int view : {Fighting, AtRest, Pets})
      if (Ref<Item> companion = p.Bag(view).Find(a.Int(0))) {
        Shape(*companion, a.Int(1));
        // Experience counts within a level, so the amount gathered at the old level must not carry
        // over.
        companion->Set(prop::Exp, int64_t(0));
        return Grow(p);
      }
    throw std::runtime_error("the player does not know " + a.Text(0));
  });
}

}  // namespace sandbox
