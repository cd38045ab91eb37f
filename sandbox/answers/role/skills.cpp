/*
 * Teaches fighting styles, raises their skills and the places of the skill bar, and turns both
 * into attributes and power. Learned styles lie in KnownStyles, the levels of their skills in
 * StyleSkills, the levels of the bar's places in SkillPlaces and its contents in SkillBar. A
 * handler checks the wish, takes the price if there is one, and then changes these records. When
 * skill levels or styles have changed, TellPower must run, directly or through Equip, and Grow
 * follows so that AddSkills counts the new state. The red points for skills get their prices from
 * CostOfStep, as RaiseStyleSkill does, so both agree on which skills can rise.
 */
#include "properties/opening_days.h"
#include "properties/role.h"
#include "records/skills.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/role/heart_methods.h"
#include "sandbox/answers/role/skills.h"
#include "sandbox/world/containers.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/items.h"
#include "tables/skills.h"
#include "tables/style_growth.h"

namespace sandbox {

// Fighting styles that players learn, their skills, and the places of the skill bar.

namespace {
constexpr int PointsOfLevel = 10;  // progress that a skill needs for the next level

// The stage of the profession picks the entry, and stages past the end of the list use the last
// one. With a list of 10, 20, 30, stage 1 allows level 20 and stage 5 allows level 30.
int MostLevel(const Player& p, const TricksPropCfg& skill) {
  const int stage = std::clamp(p.Get(prop::TransferProfessionLevel), 0, int(skill.skillLevel.size()) - 1);
  return skill.skillLevel.empty() ? 1 : skill.skillLevel[size_t(stage)];
}

void AddSkill(Player& p, int style, int skill) {
  StyleSkills::Of(p).Add({.style = style, .skill = skill, .level = 1, .most = PointsOfLevel});
}
// Teaches a style with its first four skills. The others come with later stages.
void Learn(Player& p, int style) {
  auto skills = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(style);
  // Makes repeated calls harmless: Equip calls this for the styles in use each time a player
  // enters a scene, and a second pass would add the skills again.
  if (!skills || KnownStyles::Has(p, style)) return;
  for (const TricksPropCfg& skill : *skills)
    if (skill.SkillPosition < 4) AddSkill(p, style, skill.SkillID);
  KnownStyles::Of(p).Put({.style = style});
}

// Updates the power of each style. It depends on the player's level and on the levels of its skills.
void TellPower(Player& p) {
  // For a player of level 100 whose style has one skill at level 3 and the others at level 1, the
  // power is 600 + 40 × 100 + 150 × 2 = 4900. Skills at level 1 add nothing.
  constexpr int base = 600, ofLevel = 40, ofSkillLevel = 150;
  auto styles = KnownStyles::Of(p);
  int64_t all = 0;
  for (int i = 0; i < styles.Count(); ++i) {
    KnownStyles style = styles[i];
    int power = base + ofLevel * p.Get(prop::Level);
    for (const StyleSkills& skill : StyleSkills::Of(p))
      if (skill.style == style.style) power += ofSkillLevel * (skill.level - 1);
    // Stores the new power in the copy and compares the old one, so a record is written only if
    // its power has changed.
    if (std::exchange(style.fightPower, power) != power) styles.Set(i, style);
    all += power;
  }
  p.Set(prop::TotalSkillFightpower, all);
}

void LowerPlaces(Player& p) {  // if an update has removed their levels
  auto places = SkillPlaces::Of(p);
  for (int place = 0; place < places.Count(); ++place) {
    // The cap bounds the search below, which goes down one level at a time until the table has a
    // row. Level 1 is kept even without a row.
    int level = std::min(places[place].level, 1000);
    while (level > 1 && !ConfigManager::Get<SkillSlotLevelCfgLoader>()->GetCfg(place + 1, level)) --level;
    if (level == places[place].level) continue;
    places.Set(place, &SkillPlaces::level, level);
    // The levels of the places are part of the attributes through AddSkills.
    Grow(p);
  }
}

// Gives a new role its fighting styles and the skill bar.
void Equip(Player& p) {
  // Runs for new roles, on every entry to a scene and after a style or passive skill is learned.
  // Each step adds only what is still lacking, so repeated calls change nothing more, and older
  // roles receive skills that the tables have gained since.
  auto places = SkillPlaces::Of(p);
  for (const StylesInUse& slot : StylesInUse::Of(p))
    if (slot.style) Learn(p, slot.style);
  // Starts from the places that exist already: a role with three gets the fourth and the fifth,
  // both at level 1.
  for (int place = places.Count(); place < 5; ++place) places.Add({.unused = place + 1, .level = 1});
  if (p.Get(prop::FactionCombinationNum) == 0) p.Set(prop::FactionCombinationNum, 1);
  for (int style : ConfigManager::Get<TricksPropCfgLoader>()->GetAllConfigID())
    if (KnownStyles::Has(p, style))
      for (const TricksPropCfg& skill : *ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(style)) {
        View& known = p.Bag(skill.passive ? 9 : 4);
        // A skill that isn't passive becomes usable with its style, even without a record in
        // StyleSkills. A passive one must have such a record, which Learn or TeachSkill adds.
        const bool isLearned = !skill.passive || StyleSkills::Has(p, &StyleSkills::skill, skill.SkillID);
        if (isLearned && !known.Find(skill.SkillID)) known.Put(skill.SkillID);
      }
  TellPower(p);
}

void AddSkills(Player& p, Gains& gains) {
  // Three sources add up here: a fixed row for each known style, the row of each place of the bar
  // at its level, and the passive skill StillWater. What lies on the bar doesn't matter, only the
  // levels of its places.
  const auto places = SkillPlaces::Of(p);
  for (const KnownStyles& known : KnownStyles::Of(p))
    if (auto master = ConfigManager::Get<RoutineMasterLoader>()->GetConfig(known.style, 1)) gains.Add(master->PropList);
  for (int place = 0; place < places.Count(); ++place)
    if (const int level = places[place].level; level > 0)
      if (auto row = ConfigManager::Get<SkillSlotLevelCfgLoader>()->GetCfg(place + 1, level))
        gains.Add({row->upProp1, row->upProp2});
  // The share raises the attack in proportion, and `more` is a plain amount on top. Because both
  // go in here, code that works with the finished attack must not add StillWater again.
  const SkillStrength stronger = FromSkill(p, StillWater);
  gains.AddShare("AtkMul", stronger.share);
  gains.Add(prop::Atk, float(stronger.more));
}

// Returns the price of a skill's next level, or none if it can't rise.
std::optional<Amounts> CostOfStep(Player& p, const StyleSkills& his) {
  auto rows = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(his.style);
  // The row with the number of the present level holds the price of the step to the next one: row
  // 3 pays for the rise from 3 to 4. If there is no such row, the skill is at the end of the
  // table.
  auto cost = ConfigManager::Get<TricksConsumeCfgLoader>()->GetConfigByNum(his.skill, his.level);
  if (!rows || !cost) return {};
  auto skill = std::ranges::find(*rows, his.skill, &TricksPropCfg::SkillID);
  if (skill == rows->end() || his.level >= MostLevel(p, *skill)) return {};
  return cost->Cost();
}

// `any`: the item raises skills. `his`: it can raise one of the player's skills at the current stage of the profession.
struct RaisesSkills {
  bool any = false, his = false;
};
// Searches the price lists of all skills in the tables, also of those the player hasn't learned.
// This way `any` can be true while `his` stays false, and ThingOffered then tells the player to
// wait.
RaisesSkills WhatRaises(Player& p, int thing) {
  RaisesSkills raises;
  for (int style : ConfigManager::Get<TricksMainCfgLoader>()->GetAllConfigID())
    if (auto skills = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(style))
      for (const TricksPropCfg& skill : *skills) {
        const auto his = StyleSkills::Find(p, &StyleSkills::skill, skill.SkillID);
        const int most = MostLevel(p, skill);
        const auto costs = ConfigManager::Get<TricksConsumeCfgLoader>();
        for (int step = 1; auto cost = costs->GetConfigByNum(skill.SkillID, step); ++step) {
          if (std::ranges::count(cost->Cost(), thing, &std::pair<int, int>::first) == 0) continue;
          raises.any = true;
          // Steps that are paid already and steps above the limit of the stage don't count. For a
          // skill at level 3 with a limit of 5, only the prices of steps 3 and 4 matter.
          raises.his |= his && step >= his->level && step < most;
        }
      }
  return raises;
}

// Returns the bit of a style whose red point the player has hidden; style 1001 has the second bit.
int64_t HintOf(int style) {
  constexpr int bits = 64;
  // The remainders are taken before the shift. The second one keeps the shift below 64, the width
  // of the mask, since a longer shift is undefined in C++.
  return int64_t(1) << style % 1000 % bits;
}
Parts SkillsToRaise(Player& p) {
  Parts affordable;
  for (const StyleSkills& his : StyleSkills::Of(p)) {
    // Leaves out styles whose hint was hidden through HideStyleHint. This affects the red points
    // only, and the skills can still be raised.
    if (p.Get(prop::FactionUpgradeRedPointMask) & HintOf(his.style)) continue;
    if (auto cost = CostOfStep(p, his); cost && CanPay(p, *cost)) affordable.push_back(his.skill);
  }
  return affordable;
}
Parts SkillsAndStyles(Player& p) {  // also styles for which the player has all pages
  Parts affordable = SkillsToRaise(p);
  // named by their styles, because the same skills may belong to styles that nobody teaches
  for (int& part : affordable) part = StyleSkills::Find(p, &StyleSkills::skill, part)->style;
  // The mask of hidden hints isn't asked here, so a style that can be learned still shows.
  auto styles = ConfigManager::Get<TricksMainCfgLoader>();
  for (int style : styles->GetAllConfigID())
    if (auto book = styles->GetFramgment(style);
        book->Fragment > 0 && !KnownStyles::Has(p, style) && CanPay(p, {{book->ItemID, book->Fragment}}))
      affordable.push_back(style);
  return affordable;
}

// Returns the places of the bar whose next level the player can pay for, from 1 on.
Parts PlacesToTrain(Player& p) {
  const auto places = SkillPlaces::Of(p);
  auto table = ConfigManager::Get<SkillSlotLevelCfgLoader>();
  Parts affordable;
  for (int place = 1; place <= places.Count(); ++place) {
    const int level = places[place - 1].level;
    auto cost = table->GetCfg(place, level);
    // The row of the present level holds the price, and the row after it must exist, or the place
    // is at its highest level. TrainSkillPlace applies the same two conditions.
    if (cost && table->GetCfg(place, level + 1) && float(p.Get(prop::Practice)) >= cost->ExpendPractice &&
        CanPay(p, {{Silver, int64_t(cost->ExpendSilver)}}))
      affordable.push_back(place);
  }
  return affordable;
}

int64_t SumOf(const Amounts& things, int thing) {
  // An ID may occur in several entries, whose counts add up. The sum is 0 if it doesn't occur,
  // which ResetStyle takes as having no price.
  int64_t sum = 0;
  for (auto [id, count] : things)
    if (id == thing) sum += count;
  return sum;
}
}  // namespace

void TeachSkill(Player& p, int skill) {
  const int style = ConfigManager::Get<TricksPropCfgLoader>()->GetFactionIDBySkillID(skill);
  // Style 0 means that the table has no style for this skill.
  if (style == 0 || StyleSkills::Has(p, &StyleSkills::skill, skill)) return;
  AddSkill(p, style, skill);
  // Puts the skill among the usable ones if its style is known, and brings the power up to date.
  // If the style is still unknown, the record waits until Equip runs after the style is learned.
  Equip(p);
  Grow(p);
}
SkillStrength FromSkill(const SceneObject& who, int skill) {
  // Only objects with configId 0 can have learned skills here. For others the result is zero for
  // both values.
  if (who.configId != 0) return {};
  const int level = StyleSkills::Find(const_cast<SceneObject&>(who), &StyleSkills::skill, skill)->level;
  auto row = level > 0 ? ConfigManager::Get<SkillUpdateCfgLoader>()->GetSkillUpdateCfg(skill, level) : nullptr;
  return row ? SkillStrength{row->SkillValue1, row->SkillValue2} : SkillStrength();
}

ANSWERS {
  When(Growing, AddSkills);
  When(ThingOffered, [](Player& p, int thing, Need& need) {  // pages of a style, and items that teach a skill
    for (int style : ConfigManager::Get<TricksMainCfgLoader>()->GetAllConfigID())
      if (auto book = ConfigManager::Get<TricksMainCfgLoader>()->GetFramgment(style);
          book->ItemID == thing && book->Fragment > 0)
        need.Takes(0, KnownStyles::Has(p, style) ? 0 : book->Fragment, "style_is_known");
    auto row = GameItemUtil::GetItemMainCfg(thing);
    if (const int skill = row && row->SubType == "skill" ? ParseInt(row->CustomArgs) : 0; skill > 0)
      need.Takes(0, StyleSkills::Has(p, &StyleSkills::skill, skill) ? 0 : 1, "skill_is_known");
    // Speaks up only if the item is a price for some skill but for none that this player can raise
    // now. Items that raise no skill keep whatever the checks above have set.
    if (const RaisesSkills raises = WhatRaises(p, thing); raises.any && !raises.his)
      need.notYet = "skills_wait_for_stage";
  });
  constexpr int onMenu = 14, onOwn = 202, onOwnPage = 212, onStyle = 213, onUpgrade = 221, onUpgradePage = 222;
  LightFor({onMenu, onOwn, onOwnPage}, 0, SkillsAndStyles);
  LightFor(onStyle, 0, SkillsToRaise);
  LightFor({onMenu, onUpgrade, onUpgradePage}, 0, PlacesToTrain);
  When(NewRole, [](Player& p) {
    Equip(p);
    Grow(p);
  });
  When(LevelReached, [](Player& p, int level) {
    // Skips calls for levels that the player has passed already, since the power depends on the
    // present level alone.
    if (level == p.Get(prop::Level)) TellPower(p);
  });
  When(SceneEntered, [](Player& p) {
    // Lowers the places before Equip adds new ones, which start at level 1 and need no correction.
    LowerPlaces(p);
    Equip(p);
    FindMethods(p);
  });

  On<PutOnSkillBar>([](Player& p, const PutOnSkillBar& wish) {
    const auto [to, skill] = wish;
    // The bar has places 0 to 5. Skill 0 empties a place, and any other skill must be among those
    // the player can use.
    if (to < 0 || to > 5 || (skill != 0 && !p.Bag(OfSkills).Find(skill))) return p.Error(NotPossibleNow);
    // Must be read before the place is overwritten, because this skill moves to where the new one
    // came from. If place 1 holds A and place 4 holds B, putting B on 1 leaves A on 4.
    const int there = SkillBar::At(p, to);
    Records bar = p.Record(SkillBar::Record);
    // Sets the new place first, because the client shows what has left the place that changes.
    std::vector<int> others;
    for (int place = 0; place <= 5; ++place)
      if (skill != 0 && place != to && SkillBar::At(p, place) == skill) others.push_back(place);
    bar.Set(0, to, skill);
    for (int place : others) bar.Set(0, place, there);  // the skills swap places
  });

  On<TrainSkillPlace>([](Player& p, const TrainSkillPlace& wish) {
    auto places = SkillPlaces::Of(p);
    const int level = places[wish.place - 1].level;
    auto table = ConfigManager::Get<SkillSlotLevelCfgLoader>();
    auto cost = table->GetCfg(wish.place, level);
    if (!cost || !table->GetCfg(wish.place, level + 1)) return p.Error(NotPossibleNow);
    // Pay stands last because it takes the silver. A player with too little practice is turned
    // away before that.
    if (float(p.Get(prop::Practice)) < cost->ExpendPractice || !Pay(p, {{Silver, int64_t(cost->ExpendSilver)}}))
      return p.Notice("SkillUpgradePanel_poor");
    p.Add(prop::Practice, -int64_t(cost->ExpendPractice));
    places.Set(wish.place - 1, &SkillPlaces::level, level + 1);
    Grow(p);
  });

  On<LearnStyle>([](Player& p, const LearnStyle& wish) {
    auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetFramgment(wish.style);
    // Pay stands last here too, so the pages are taken only for a style that exists, can be
    // learned from pages and isn't known yet.
    if (!style || style->Fragment < 1 || KnownStyles::Has(p, wish.style) || !Pay(p, {{style->ItemID, style->Fragment}}))
      return p.Error(NotPossibleNow);
    // The style must be recorded first, because Equip hands out skills only for known styles.
    // StyleLearned is told at the end, when skills and attributes are up to date.
    Learn(p, wish.style);
    Equip(p);
    FindMethods(p);
    Grow(p);
    StyleLearned(p);
  });
  On<ChooseStyle>([](Player& p, const ChooseStyle& wish) {
    auto slots = StylesInUse::Of(p);
    // Wishes count places from 1, the slots from 0. `before` is negative if the style isn't in use
    // yet.
    const int place = wish.place - 1, before = slots.IndexOf(wish.style);
    if (place < 0 || place >= slots.Count() || !KnownStyles::Has(p, wish.style)) return p.Error(NotPossibleNow);
    // Swaps instead of doubling a style. With 1001 and 1002 in use, choosing 1002 for the first
    // place puts 1001 into the second. This must happen before the next line overwrites the slot.
    if (before >= 0) slots.Set(before, slots[place]);
    slots.Set(place, {.style = wish.style});
  });

  On<RaiseStyleSkill>([](Player& p, const RaiseStyleSkill& wish) {
    auto skills = StyleSkills::Of(p);
    const int row = skills.IndexOf(&StyleSkills::skill, wish.skill);
    // A skill that the player hasn't learned has no row and so no price. CostOfStep also refuses
    // at the limit of the stage.
    const auto cost = row < 0 ? std::nullopt : CostOfStep(p, skills[row]);
    if (!cost || !Pay(p, *cost)) return p.Error(NotPossibleNow);
    // Each payment raises a level, so there is never any progress in between.
    skills.Set(row, &StyleSkills::progress, 0);
    skills.Set(row, &StyleSkills::level, skills[row].level + 1);
    TellPower(p);
    Grow(p);
  });
  On<ResetStyle>([](Player& p, const ResetStyle& wish) {
    auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetFramgment(wish.style);
    // The named price lists an amount of gold for each number of stars, so TricksStar serves as
    // the ID to look up.
    const int price = style ? int(SumOf(AmountsOf(PriceNamed("FactionReset", "ResetCost")), style->TricksStar)) : 0;
    auto skills = StyleSkills::Of(p);
    bool isRaised = false;
    // Without a skill above level 1 there is nothing to give back, and the reset is refused before
    // it costs gold.
    for (const StyleSkills& skill : skills) isRaised |= skill.style == wish.style && skill.level > 1;
    if (!isRaised || price == 0 || !Pay(p, {{Gold, price}})) return p.Error(NotPossibleNow);
    // Collects the price of each step that was climbed. A skill at level 3 gives back steps 1 and
    // 2, since the row of step 3 would pay for level 4.
    Amounts paid;
    for (const StyleSkills& skill : skills)
      if (auto steps = ConfigManager::Get<TricksConsumeCfgLoader>()->GetConfig(skill.skill);
          steps && skill.style == wish.style)
        for (const TricksConsumeCfg& step : *steps)
          if (step.Number < skill.level) paid.Add(step.Cost());
    Give(p, paid);  // throws before a level is lost if an update has removed all of it
    for (int row = 0; row < skills.Count(); ++row) {
      if (skills[row].style != wish.style) continue;
      skills.Set(row, &StyleSkills::progress, 0);
      skills.Set(row, &StyleSkills::level, 1);
    }
    TellPower(p);
    Grow(p);
  });
  On<HideStyleHint>([](Player& p, const HideStyleHint& wish) {
    const int style = wish.style;
    if (!ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style)) return p.Error(NotPossibleNow);
    // Adds the bit and keeps those of other styles. SkillsToRaise reads the mask.
    p.Set(prop::FactionUpgradeRedPointMask, p.Get(prop::FactionUpgradeRedPointMask) | HintOf(style));
  });

  Word("learn STYLE: teaches the player a fighting style", [](Player& p, Args a) {
    // Learn ignores unknown styles silently, so the check is made here to give the tester an
    // answer.
    if (!ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(a.Int(0)))
      throw std::runtime_error("there is no style " + a.Text(0));
    Learn(p, a.Int(0));
    Equip(p);
    FindMethods(p);
    Grow(p);
    StyleLearned(p);
  });
}

}  // namespace sandbox
