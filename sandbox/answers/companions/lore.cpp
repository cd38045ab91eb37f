/*
 * Turns gear and notes into lore experience and teaches the skills that allies share. GiveLore
 * works out what is missing up to the highest level, takes no more pieces than that needs and
 * hands the sum to Learn, which stores level and rest in BeautyUpLevel and BeautyUpExp. TellLore
 * then writes the resulting share into each ally and lets the player Grow. Known skills are items
 * in the OfLore bag, and Teach swaps one for its successor, so a line of skills holds one item at
 * a time.
 */
#include <ranges>

#include "records/companions.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/may_part.h"
#include "sandbox/answers/companions/companions.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/containers.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/companions.h"
#include "tables/equipment.h"
#include "tables/formula_parser.h"
#include "tables/growth.h"
#include "tables/items.h"

namespace sandbox {

// Lore: what all allies of a player learn together, from gear that the player gives away and from notes.

namespace {
constexpr int Lines = 1;  // the lines of "common_growth_level_cfg" for lore

int LoreInNotes(int thing) {
  constexpr int Read = 3000;
  auto row = GameItemUtil::GetItemMainCfg(thing);
  return row && row->Type == Read ? row->OfferExp : 0;
}
// Returns the lore in one piece; 0 for items that a player shouldn't lose by mistake.
int LoreIn(Item& thing) {
  // Gear is decided here alone: a piece that fails MayPart gives 0 and is not looked up as a note.
  if (auto piece = FindPiece(thing.configId)) return MayPart(thing) ? piece->BeautyExp : 0;
  return LoreInNotes(thing.configId);
}

int LoreFor(int level) {  // for the next level; 0 at the highest one
  auto levels = ConfigManager::Get<CommonGrowthLevelCfgLoader>();
  // A level's row holds the cost of leaving it, so the highest level has to be found by the lack
  // of a following row, whatever its own formula says.
  auto row = levels->GetConfig(Lines, level + 1) ? levels->GetConfig(Lines, level) : nullptr;
  return row ? int(FormulaParserManager::CalcFormula({{"BeautyUpLevel", float(level)}}, row->UpgradeExp)) : 0;
}
int64_t LoreMissing(Player& p) {  // up to the highest level; 0 if that is reached
  int level = std::max(1, p.Get(prop::BeautyUpLevel));
  int64_t all = 0;
  for (int needs = LoreFor(level); needs > 0; needs = LoreFor(++level)) all += needs;
  // Costs of 100 and 150 with 30 already gathered leave 220. The minimum of 1 keeps 0 reserved for
  // the highest level.
  return all > 0 ? std::max<int64_t>(1, all - p.Get(prop::BeautyUpExp)) : 0;
}
void Learn(Player& p, int experience) {
  int level = std::max(1, p.Get(prop::BeautyUpLevel)), has = p.Get(prop::BeautyUpExp) + experience;
  // At level 1 with 30 gathered, 100 more and costs of 100 and 150, the player reaches level 2 and
  // keeps 30. At the highest level the loop stops and the surplus stays.
  for (int needs = LoreFor(level); needs > 0 && has >= needs; needs = LoreFor(++level)) has -= needs;
  p.Set({{"BeautyUpLevel", level}, {"BeautyUpExp", has}});
  TellLore(p);
}

int RankOf(Player& p, int companion) {  // 0 if the player doesn't have this ally
  for (int view : {17, 16})
    if (Ref<Item> known = p.Bag(view).Find(companion)) {
      auto model = ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(companion);
      auto level = model ? ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->GetConfig(
                               model->ActiveID, std::max(1, known->Get(prop::Level)))
                         : nullptr;
      return level ? level->JieNum : 0;
    }
  return 0;
}
// Returns the places of these skills in the list of allies' skills.
Parts SkillsToTeach(Player& p) {
  Parts affordable;
  int place = 0;
  for (auto& [line, levels] : ConfigManager::Get<CommonGrowthSkillCfgLoader>()->GetData()) {
    // Such lines are skipped before the place is counted, so they don't shift the places of later
    // ones.
    if (levels.size() < 2) continue;
    const CommonGrowthSkillCfg* now = &levels.front();
    // The last known row wins; if none is known, the first row stands for the step that begins the
    // line.
    for (auto& row : levels)
      if (row.SkillID != 0 && p.Bag(OfLore).Find(row.SkillID)) now = &row;
    if (now->HasItem && now->NextSkillID != 0 && RankOf(p, now->NeedPet) >= now->NeedRank &&
        CanPay(p, {{now->ItemID, now->ItemCount}}))
      affordable.push_back(place);
    ++place;
  }
  return affordable;
}
}  // namespace

void TellLore(Player& p) {
  constexpr double share = 0.005;
  for (int view : {16, 17})
    for (auto& [slot, ally] : p.Bag(view).Items()) {
      LoreGains::Of(ally).Put({.unused = "", .share = float(share * (p.Get(prop::BeautyUpLevel) - 1))});
    }
  Grow(p);
}

void Teach(Player& p, int skill) {
  for (auto& [line, levels] : ConfigManager::Get<CommonGrowthSkillCfgLoader>()->GetData()) {
    auto isKnown = [&](auto& row) { return row.SkillID != 0 && p.Bag(OfLore).Find(row.SkillID); };
    const bool isNew = std::ranges::none_of(levels, isKnown);
    for (auto& row : levels) {
      // The meaning of the skill depends on the line. In a new line it is the one to learn, in a
      // known line the one to replace: with rows 0 to 501 and 501 to 502, asking for 501 twice
      // gives 501, then 502.
      if (isNew ? row.SkillID != 0 || row.NextSkillID != skill : row.SkillID != skill || !isKnown(row)) continue;
      Ref<Item> known = isNew ? nullptr : p.Bag(OfLore).Find(skill);
      // Pay comes last because it takes the items; a failed check before it costs nothing.
      if (!row.HasItem || row.NextSkillID == 0 || RankOf(p, row.NeedPet) < row.NeedRank ||
          !Pay(p, {{row.ItemID, row.ItemCount}}))
        return p.Error(NotPossibleNow);
      if (known) p.Bag(OfLore).Remove(known->slot);
      p.Bag(OfLore).Put(row.NextSkillID);
      return Grow(p);
    }
  }
  p.Error(NotPossibleNow);
}

ANSWERS {
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    for (auto& [line, levels] : ConfigManager::Get<CommonGrowthSkillCfgLoader>()->GetData()) {
      bool isBehind = false;
      for (const CommonGrowthSkillCfg& level : levels | std::views::reverse) {
        // Going from the last row back, the known row is still counted in full, since its cost
        // buys the next level. Only rows before it ask for 0.
        if (level.HasItem && level.ItemID == thing) need.Takes(AlliesOpen, isBehind ? 0 : level.ItemCount);
        isBehind |= level.SkillID != 0 && p.Bag(OfLore).Find(level.SkillID);
      }
    }
    if (LoreInNotes(thing) > 0) need.Takes(AlliesOpen, LoreMissing(p) > 0 ? Need::Always : 0);
  });
  constexpr int onSkills = 205;
  LightFor(onSkills, AlliesOpen, SkillsToTeach);

  On<GiveLore>([](Player& p, const GiveLore& wish) {
    const int64_t missing = LoreMissing(p);
    if (missing == 0) return p.Notice("lore_highest");
    int64_t lore = 0;
    for (int slot : wish.things) {
      Ref<Item> thing = p.Bag().At(slot);
      const int each = thing ? LoreIn(*thing) : 0;
      if (each < 1 || lore >= missing) continue;  // the rest stays in the bag
      // Rounds up: 220 missing at 100 each takes 3 pieces, if the player has them.
      const int pieces = int(std::min<int64_t>(thing->KnownAmount(), (missing - lore + each - 1) / each));
      if (p.Bag().Take(slot, pieces)) lore += int64_t(each) * pieces;
    }
    if (lore > 0) Learn(p, int(lore));
    p.Send(LoreGiven{lore > 0});
  });
  When(SceneEntered, [](Player& p) {
    if (p.Get(prop::BeautyUpLevel) > 1) TellLore(p);
  });  // also for allies that came since the last time
}

}  // namespace sandbox
