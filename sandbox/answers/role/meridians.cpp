/*
 * Runs meridians and talents, which both add to the player's strength through Growing.
 * OpenMeridians opens meridians by level, and StrengthenMeridian raises them with a chance to
 * fail; CostOfMeridian decides for the red points and for the request whether a step is possible.
 * Talents take a point and a price each, and ReturnTalents gives these back on entering a scene if
 * the table has lost one of them. Changes go into the records before Grow is called, because
 * AddMeridians and AddTalents read them from there.
 */
#include "properties/role.h"
#include "records/role.h"
#include "records/skills.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/client_knows.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "sandbox/world/today.h"
#include "tables/formula_parser.h"
#include "tables/meridians.h"
#include "tables/talents.h"

namespace sandbox {

// Meridians open with the player's level, and are strengthened with some luck. Talents cost points.

namespace {
void OpenMeridians(Player& p) {
  auto meridians = Meridians::Of(p);
  for (auto& [id, row] : ConfigManager::Get<PulseMainCfgLoader>()->GetData()) {
    // Closed meridians get a row as well, which the lookup below relies on.
    if (!meridians.Has(id)) meridians.Put({.meridian = id});
    // The level is the second part of the condition: "1,30" opens at level 30. A condition with
    // fewer than two parts never opens the meridian here.
    const auto condition = Split(row.OpenCondition, ',');
    if (meridians.Find(id)->open || condition.size() < 2 || p.Get(prop::Level) < ParseInt(condition[1])) continue;
    meridians.Put({.meridian = id, .level = 1, .open = 1});
    Grow(p);
  }
}
}  // namespace

static void AddMeridians(Player& p, Gains& gains) {
  for (const Meridians& his : Meridians::Of(p)) {
    auto row = ConfigManager::Get<PulseMainCfgLoader>()->GetConfig(his.meridian);
    if (!row || !his.open) continue;
    gains.Add({row->AddProp1, row->AddProp2});
    // Steps add up. A step leads from its Level to the next one, so a meridian of level 3 gets
    // those of levels 1 and 2, and one of level 1 gets none. The kind of property comes from the
    // meridian's row, and just the amount comes from the step.
    for (auto& [steps, levels] : ConfigManager::Get<PulseStrongLoader>()->GetData())
      for (const PulseStrongCfg& step : levels)
        if (steps == row->UpGradeID && step.Level < his.level)
          for (auto [own, more] :
              {std::pair(row->AddProp1, int64_t(step.UpgradeProp1)), {row->AddProp2, step.UpgradeProp2}})
            gains.all.push_back({GameItemUtil::GetPropertyType(own), float(GameItemUtil::GetPropertyValue(more))});
  }
}
static void AddTalents(Player& p, Gains& gains) {
  // GeniusEffect is a text with a single packed gain. Talents without a row give nothing.
  for (const Talents& his : Talents::Of(p))
    if (auto talent = ConfigManager::Get<GeniusSkillLoader>()->GetValue(his.talent))
      gains.Add(Unpack({ParseLong(talent->GeniusEffect)}));
}

// If an update has removed a talent of the player, all points and prices come back, because the tree may have changed.
static void ReturnTalents(Player& p) {
  auto learned = Talents::Of(p);
  auto talents = ConfigManager::Get<GeniusSkillLoader>();
  Amounts paid;
  bool isWhole = true;
  // Adds up the prices of the talents that still have a row, and notes whether one is gone. The
  // sum is used only in that case.
  for (const Talents& his : learned) {
    auto talent = talents->GetValue(his.talent);
    isWhole &= bool(talent);
    if (auto cost = talent ? ConfigManager::Get<GeniusExpendLoader>()->GetValue(talent->GeniusExpend) : nullptr)
      paid.Add(cost->Cost());
  }
  if (isWhole) return;
  // Each learned talent is worth one point, with or without a row. The count must be read before
  // the list is cleared.
  p.Add(prop::GeniusPoint, learned.Count());
  learned.Clear();
  Give(p, paid);
  Grow(p);
}

// Returns the talents that can be learned. The first one closes the other trees.
static Parts TalentsToLearn(Player& p) {
  const auto learned = Talents::Of(p);
  auto talents = ConfigManager::Get<GeniusSkillLoader>();
  // While no first talent is found, the talents of all types are offered.
  auto first = talents->GetValue(learned[0].talent);
  Parts open;
  if (p.Get(prop::GeniusPoint) > 0)
    for (auto& [id, talent] : talents->GetData())
      if ((!first || talent.GeniusType == first->GeniusType) && !learned.Has(id)) open.push_back(id);
  return open;
}

// Returns the price of a meridian's next step, or none if the player can't take it.
static std::optional<Amounts> CostOfMeridian(Player& p, int meridian) {
  const auto his = Meridians::Find(p, meridian);
  auto row = ConfigManager::Get<PulseMainCfgLoader>()->GetConfig(meridian);
  // The row of the current level holds the price for the next one: at level 1 it is the step to
  // level 2.
  auto step = row ? ConfigManager::Get<PulseStrongLoader>()->GetConfig(row->UpGradeID, his->level) : nullptr;
  // The test of `step` must come first: a step is only found if there is a row, so MaxLevel can be
  // read after it.
  if (!step || !his->open || his->level >= row->MaxLevel || p.Get(prop::Level) < step->NeedLevel) return {};
  // The price is a formula of the current level. One of 100 times Level would cost 400 at level 4;
  // fractions are cut off.
  return Amounts{{CapitalType(step->UpCapitalType),
      int(FormulaParserManager::CalcFormula({{"Level", float(his->level)}}, step->UpgradeCapitalValue))}};
}
static Parts MeridiansToStrengthen(Player& p) {
  Parts ready;
  for (auto& [id, row] : ConfigManager::Get<PulseMainCfgLoader>()->GetData())
    if (auto cost = CostOfMeridian(p, id); cost && CanPay(p, *cost)) ready.push_back(id);
  return ready;
}

ANSWERS {
  constexpr int onHero = 13, onTab = 219, onPage = 220;
  LightFor({onHero, onTab, onPage}, 0, MeridiansToStrengthen);
  When(ThingOffered, [](Player& p, int thing, Need& need) {  // items that help with a later step
    // Goes through the levels of each meridian until the table has no further step.
    for (auto& [id, row] : ConfigManager::Get<PulseMainCfgLoader>()->GetData())
      for (int level = 1; auto step = ConfigManager::Get<PulseStrongLoader>()->GetConfig(row.UpGradeID, level); ++level)
        if (std::ranges::count(step->RateItems(), thing, &AddRateItem::item_id)) {
          // At level 4 with a maximum of 10, the steps 4 to 9 are still ahead. They ask for the
          // item without a fixed number, since failed tries use it up too.
          const bool isBefore = level < row.MaxLevel && level >= Meridians::Find(p, id)->level;
          need.Takes(0, isBefore ? Need::Always : 0, "meridians_are_strong");
        }
  });
  When(Growing, AddMeridians);
  When(Growing, AddTalents);
  When(SceneEntered, ReturnTalents);
  constexpr int onTalents = 206;
  LightFor(onTalents, 0, TalentsToLearn);  // the page with ways to become stronger links to talents
  When(LevelReached, [](Player& p, int level) {
    // Gives a point at levels 10, 15, 20 and so on, which makes 5 by level 30. Unlike the handler
    // for opening, this one must count every level reported, even if the player is already beyond
    // it.
    if (level >= 10 && level % 5 == 0) p.Add(prop::GeniusPoint, 1);
  });
  When(NewRole, OpenMeridians);
  When(SceneEntered, OpenMeridians);
  When(LevelReached, [](Player& p, int level) {
    // One call at the final level is enough, because OpenMeridians compares all meridians with the
    // level the player has now.
    if (level == p.Get(prop::Level)) OpenMeridians(p);
  });

  On<StrengthenMeridian>([](Player& p, const StrengthenMeridian& wish) {
    // A copy, so the record stays as it was until the price is paid and the attempt has succeeded.
    Meridians his = *Meridians::Find(p, wish.meridian);
    auto row = ConfigManager::Get<PulseMainCfgLoader>()->GetConfig(wish.meridian);
    auto step = row ? ConfigManager::Get<PulseStrongLoader>()->GetConfig(row->UpGradeID, his.level) : nullptr;
    auto price = CostOfMeridian(p, wish.meridian);
    if (!price) return p.Error(NotPossibleNow);
    // The player may tap again without the item for better luck.
    if (!HasSeenPrice(p, Format("meridian {0}", {wish.meridian}), price->front().count)) return;
    // With a price there is also a step, so this needs no test of its own.
    float luck = step->SuccessRate;
    // Only an item that the step itself lists can help. Its count joins the price and its rate is
    // added to the chance; any other ID is ignored.
    for (const AddRateItem& help : step->RateItems())
      if (help.item_id == wish.help) {
        price->emplace_back(help.item_id, help.item_count);
        luck += help.rate;
      }
    // Paid before the outcome is drawn, so a failed attempt costs the full price, including the
    // helping item.
    if (!Pay(p, *price)) return p.Error(NotPossibleNow);
    if (!Succeeds(p, luck)) return p.Notice("pulse_failed");
    ++his.level;
    Meridians::Of(p).Put(his);
    Grow(p);
  });
  // Ten times fill the bar, which then gives some qi.
  On<ReflectOnMeridian>([](Player& p) {
    constexpr int OfADay = 30, Breath = 100;
    if (Today(p, "reflections") >= OfADay) return p.Notice("pulse_tomorrow");
    ++Today(p, "reflections");
    // Ten additions of 0.1 end slightly below 1 in floating point, so the bar counts as full above
    // 0.99. It then pays out and starts again at 0. The 30 times of a day thus fill it three
    // times, for 300 in all.
    const double ratio = p.Real(prop::UnderstandRatio) + 0.1;
    if (ratio > 0.99) Give(p, {{LifeBreath, Breath}});
    p.Set(prop::UnderstandRatio, ratio > 0.99 ? 0.0 : ratio);
    Gets(p, "some insight");
    Gets(p, "a step towards his breath");
  });

  On<LearnTalent>([](Player& p, const LearnTalent& wish) {
    auto talent = ConfigManager::Get<GeniusSkillLoader>()->GetValue(wish.talent);
    auto cost = talent ? ConfigManager::Get<GeniusExpendLoader>()->GetValue(talent->GeniusExpend) : nullptr;
    // Pay is the last test, so a refused wish costs nothing. An unknown talent has no cost and is
    // refused by the first one.
    if (!cost || p.Get(prop::GeniusPoint) < 1 || Talents::Has(p, wish.talent) || !Pay(p, cost->Cost()))
      return p.Error(NotPossibleNow);
    Talents::Of(p).Put({.talent = wish.talent});
    p.Add(prop::GeniusPoint, -1);
    Grow(p);
    p.Send(TalentLearned{wish.talent});
  });
  Word("talents POINTS: gives points for talents", [](Player& p, Args a) {
    // Replaces the number of points instead of adding to it, then has the red points updated to
    // match.
    p.Set(prop::GeniusPoint, a.Int(0));
    LookForMore(p);
  });
}

}  // namespace sandbox
