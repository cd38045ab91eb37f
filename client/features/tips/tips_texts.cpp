/*
 * Turns a Tips value into the lines of text that a tip shows. TextsOf looks the id up in one table
 * after another, and the first match decides which helper fills the TipsTexts. When the tip
 * carries no thing, a fresh NetObject made from the id stands in, so that helpers can read
 * properties without a null check; those that must tell the two cases apart test tips.thing
 * instead. Nothing is kept between calls, but several lines depend on the main player's level or
 * belongings at that moment.
 */
#include "features/tips/tips_texts.h"

#include "base/join.h"
#include "core/texts/numbers.h"
#include "tables/equipment.h"
#include "tables/formula_parser.h"
#include "tables/named.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "tables/recipes.h"
#include "tables/roles.h"
#include "tables/runes.h"
#include "tables/skills.h"
#include "tables/souls.h"
#include "tables/task_steps.h"
#include "tables/tricks.h"

using GameItemUtil::GetLanguage;
using GameItemUtil::GetLanguageThenFormat;

static std::string Colored(bool isGood, const std::string& text) {
  return Format("<color={0}>{1}</color>", {isGood ? "#00FF00" : "#FF0000", text});
}
// Reads AddProp0 up to the one before `count`. A packed value of 0 or less, or one that yields no
// text, is skipped and leaves no blank line.
static std::string PropertiesOf(NetObject& thing, int count, std::string_view format = "{0} +{1}") {
  std::vector<std::string> lines;
  for (int i = 0; i < count; ++i)
    if (const int64_t packed = thing.GetPropLong("AddProp" + std::to_string(i)); packed > 0)
      if (auto line = GameItemUtil::GetPropertyFullFormat(packed, format, 1)) lines.push_back(*line);
  return Joined(lines, "\n");
}
static std::string NeededLevel(int level) {
  // A level below 1 means no requirement, hence no line. Otherwise the line turns red while the
  // main player is below it: at level 30, a thing for level 40 is red.
  if (level < 1) return "";
  return Format("<color={0}>{1}{2}</color>",
      {MainPlayer()->Get(prop::Level) < level ? "#FF0000FF" : "#FFEFAFFF", GetLanguage("text_ui_uselevel"), level});
}

// ---- items

constexpr int guildTicket = 20222009;

static std::string Amount(int64_t amount) {
  // The larger unit is tested first, as its amounts would pass the second test too. 25,000 becomes
  // 2.5 of the smaller unit, 250,000,000 becomes 2.5 of the larger, and 9,999 stays in plain
  // digits.
  if (amount > 99'999'999) return Format("{0:f2}", {double(amount) / 100'000'000}) + GetLanguage("text_ui_yi");
  if (amount > 9'999) return Format("{0:f2}", {double(amount) / 10'000}) + GetLanguage("text_ui_wan");
  return std::to_string(amount);
}

// Keys of the language packs between ","; what is no key is the text itself. Its {0} is what the thing is worth to
// this player.
static std::vector<std::string> StoryOf(const std::string& keys, int64_t worth) {
  std::vector<std::string> lines;
  if (keys.empty()) return lines;
  for (std::string_view key : Split(keys, ',')) {
    const std::string known = GetLanguage(key), text = known.empty() ? std::string(key) : known;
    // Only a text with the placeholder goes through Format; others are kept as they are.
    lines.push_back(text.find("{0") == text.npos ? text : Format(text, {worth}));
  }
  // Too many lines drop the whole story, not just the surplus: "a,b,c" gives three lines,
  // "a,b,c,d" gives none.
  return lines.size() > 3 ? std::vector<std::string>() : lines;
}

static std::string JadeStory(const ItemMainCfg& jade, NetObject& thing) {
  // The colour is the first argument of the text: red while the jade holds less than it can, green
  // once it is full.
  const int64_t has = thing.Get(prop::CurExp), holds = thing.Get(prop::MaxExp);
  return GetLanguageThenFormat(jade.ItemFunctionTips,
      {has < holds ? "#FF0000FF" : "#14E31EFF", GameItemUtil::FormatMoneyToString(has, 2),
          GameItemUtil::FormatMoneyToString(holds, 2)});
}
static std::string DescriptionOf(const ItemMainCfg& item) {
  constexpr int givesExperience = 11;
  if (item.CustomType != givesExperience) return item.ItemFunctionTips;
  // CustomArgs is a plain number here, which picks the formula together with the player's level.
  const std::string formula = ConfigManager::Get<AllocationExpCfgLoader>()->GetFormula(
      ParseInt(item.CustomArgs), MainPlayer()->Get(prop::Level));
  if (formula.empty()) return item.ItemFunctionTips;
  // The comma makes StoryOf split the experience off as a line of its own, which counts towards
  // the limit of three. It is no key, so it is shown as it stands.
  return item.ItemFunctionTips + "," + GetLanguage("text_ui_itemexp") +
      Colored(true, Amount(int64_t(FormulaParserManager::CalcFormula(MainPlayer(), formula))));
}

static std::string NoteOf(const ItemMainCfg& item, const Tips& tips) {
  // The ticket's note is the fixed number 2000, green from a score of 2000 on and red below. A
  // negative score gives no such note.
  if (item.ID == guildTicket && tips.warehouseScore >= 0) return Colored(tips.warehouseScore >= 2000, "2000");
  // The pages are counted only when the tip offers the compound button.
  if (item.Script != "Qmsht" ||
      std::ranges::find(tips.captions, TipsUtil::GetButtonContent(BUTTON_CONTENT::Compound)) == tips.captions.end())
    return "";
  auto recipe = ConfigManager::Get<CompsiteItemCfgLoader>()->GetCfgByGetItem(item.ID);
  // Only the recipe's first ingredient is compared. Without a recipe `needs` is 0, so the text is
  // green.
  const int64_t has = CountOf(Named::TornPage, VIEW_ID_QMSHT_BOX),
                needs = recipe && !recipe->NeedItemList.empty() ? recipe->NeedItemList.front().count : 0;
  return GameItemUtil::GetItemName(Named::TornPage) + " " + Colored(has >= needs, Format("{0}/{1}", {has, needs}));
}

static void AddItem(const ItemMainCfg& item, const Tips& tips, NetObject& thing, TipsTexts& texts) {
  const auto kinds = Split(item.ItemBaseTips, ',');
  // The first key alone names the kind, and only when there are one or two; three or more leave
  // the kind empty.
  if (!item.ItemBaseTips.empty() && kinds.size() < 3) texts.kind = GetLanguage(kinds[0]);
  texts.level = NeededLevel(item.NeedLevel);
  texts.properties = PropertiesOf(thing, 3);
  texts.note = NoteOf(item, tips);
  // The jade's story needs the numbers of the thing itself, so it bypasses the keys that StoryOf
  // would split.
  if (item.ID == Named::JadeOfExperience) texts.story = {JadeStory(item, thing)};
  else
    texts.story =
        StoryOf(DescriptionOf(item), int64_t(FormulaParserManager::CalcFormula(MainPlayer(), item.CustomArgs)));
  if (!item.HrefEvent.empty())
    for (std::string_view link : Split(item.HrefEvent, ',')) texts.ways.push_back(ParseInt(link));
}

// ---- souls, materials, skills

static bool HasWorth(const SoulMainCfg& soul) { return soul.MSType > 0 && (soul.MSType & (soul.MSType - 1)) == 0; }
static void AddSoul(const SoulMainCfg& soul, const Tips& tips, NetObject& thing, TipsTexts& texts) {
  texts.kind = GetLanguage(soul.ItemBaseTips);
  texts.story = {GetLanguage(soul.ItemFunctionTips)};
  const bool isPowder = soul.Type == Named::Powder;
  // A mere type counts as level 1. Powder has no level line.
  if (!isPowder) texts.level = tips.thing ? GetLanguageThenFormat("soul_1", {thing.Get(prop::Level)}) : "LV.1";
  int64_t worth = soul.DecomposeValue;
  // what was spent in another currency comes back in that one, and isn't part of this worth
  const int invested = soul.UpCapitalType == soul.DecomposeCapitalType ? thing.Get(prop::UpgradeCoin) : 0;
  // For powder the sum is multiplied by the amount: a value of 100 and 3 pieces give 300. For
  // another soul, 100 and 50 invested give 150. A mere type keeps the table's value.
  if (tips.thing) worth = (worth + invested) * (isPowder ? thing.Get(prop::Amount, 1) : 1);
  // HasWorth accepts an MSType with exactly one bit set: 4 & 3 is 0, so 4 passes, while 6 & 5 is
  // 4, so 6 doesn't.
  if (HasWorth(soul) || (isPowder && !tips.thing)) texts.note = GetLanguageThenFormat("tips_soul_worth", {worth});
  if (!tips.thing) {
    if (!isPowder) texts.properties = PropertiesOf(thing, 2, "{0}+{1}");
    return;
  }
  texts.properties = GameItemUtil::GainLines(tips.thing);
}

static void AddRune(const RuneMainCfg& rune, const Tips& tips, TipsTexts& texts) {
  texts.kind = GetLanguage("kind_rune");
  texts.story = {GetLanguage(rune.ItemFunctionTips)};
  if (!rune.HrefEvent.empty())
    for (std::string_view link : Split(rune.HrefEvent, ',')) texts.ways.push_back(ParseInt(link));
  int64_t worth = rune.DecomposeValue;
  // The amount is raised to at least 1, so that 0 doesn't wipe out the value. The coins are added
  // after multiplying: 100 times 3 plus 50 is 350.
  if (tips.thing) worth = worth * std::max(1, tips.thing->Get(prop::Amount)) + tips.thing->Get(prop::UpgradeCoin);
  texts.note = GetLanguageThenFormat("tips_soul_worth", {worth});
  // Powder stops here, with story, ways and worth already set, since it has neither level nor
  // properties to show.
  if (rune.Type == Named::Powder) return;
  texts.level = Format("Lv.{0}", {tips.thing ? tips.thing->Get(prop::Level) : rune.Level});
  std::vector<std::string> lines;
  for (int64_t packed : RuneMainCfgLoader::GetPropList(rune))
    if (auto line = GameItemUtil::GetPropertyFullFormat(packed, "{0}+{1}", 2)) lines.push_back(*line);
  texts.properties = tips.thing ? GameItemUtil::GainLines(tips.thing) : Joined(lines, "\n");
}

static std::string SkillStory(int id, const SkillMainCfg& skill) {
  auto description = [](int of) {
    const std::string text = GetLanguage("skill_description_" + std::to_string(of));
    // SetDes fills in descriptions with placeholders; the rest are taken from the language pack
    // directly.
    return text.find('{') == text.npos ? text : SkillFactionUtil::SetDes(of, 1);
  };
  // Such skills show up to three sections: this level, the next and the highest. The last is left
  // out when this is the highest; when the next one is, it appears in both sections.
  if (skill.BaseSkill > 0) {
    std::string text = GetLanguage("god_things_skillnew") + "\n" + description(id);
    if (skill.NextSkill > 0) text += "\n" + GetLanguage("god_things_skillnext") + "\n" + description(skill.NextSkill);
    const int highest = ConfigManager::Get<SkillMainCfgLoader>()->GetMaxSkillID(skill.BaseSkill);
    return highest == id ? text : text + "\n" + GetLanguage("god_things_skillmax") + "\n" + description(highest);
  }
  auto growth = ConfigManager::Get<SkillUpdateCfgLoader>()->GetSkillUpdateCfgNyShowID(id, 1);
  const std::string text = GetLanguage("skill_description_" + std::to_string(id));
  if (!growth || text.find('{') == text.npos) return text;
  const bool isTime = growth->SkillProperty1 == "Countdown" || growth->SkillProperty1 == "BufferAddTime";
  // A time is divided by 1000, so 5000 gives "5"; another value is a share, so 0.25 gives "25%".
  // Both lose their fraction.
  const std::string first =
      isTime ? std::to_string(int(growth->SkillValue1 / 1000)) : std::to_string(int(growth->SkillValue1 * 100)) + "%";
  return Format(text, {first, Format("+{0}", {growth->SkillValue2}), "MAX", ""});
}

TipsTexts TextsOf(const Tips& tips) {
  TipsTexts texts;
  texts.look = tips.thing ? FindLook(tips.thing) : FindLook(tips.id);
  texts.name = GameItemUtil::GetItemName(tips.id);
  Ref<NetObject> thing = tips.thing ? tips.thing : New<NetObject>(0, tips.id);
  // The order of the tables decides: an id found among items is never looked up further down.
  // Skills come last and also need the tip's kind to say so.
  if (auto item = GameItemUtil::GetItemMainCfg(tips.id)) AddItem(*item, tips, *thing, texts);
  else if (auto piece = FindPiece(tips.id)) {
    texts.kind = GetLanguage(piece->ItemBaseTips);
    texts.level = NeededLevel(piece->NeedLevel);
    texts.story = {GetLanguage(piece->ItemFunctionTips)};
  } else if (auto soul = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(tips.id))
    AddSoul(*soul, tips, *thing, texts);
  else if (auto rune = ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(tips.id)) AddRune(*rune, tips, texts);
  else if (tips.kind == ITEM_CLASSIFY::Skill && ConfigManager::Get<SkillMainCfgLoader>()->Has(tips.id)) {
    texts.name = GetLanguage("skill_name_" + std::to_string(tips.id));
    // Language texts may hold a backslash followed by an n as two characters; they become real
    // line breaks here.
    texts.story = {ReplaceAll(SkillStory(tips.id, *FindSkill(tips.id)), "\\n", "\n")};
  }
  return texts;
}
