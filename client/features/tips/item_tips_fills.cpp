// The contents of the tips, for each kind of item.
#include "core/texts/numbers.h"
#include "features/tips/item_tips_panel.h"
#include "tables/equipment.h"
#include "tables/formula_parser.h"
#include "tables/named.h"
#include "tables/property_texts.h"
#include "tables/recipes.h"
#include "tables/runes.h"
#include "tables/task_steps.h"
#include "tables/tricks.h"
#include "things/things.h"
#include "ui/items/quality.h"

using GameItemUtil::GetLanguage;
using GameItemUtil::GetLanguageThenFormat;

static std::string Colored(std::string_view color, const std::string& text) {
  return Format("<color={0}>{1}</color>", {color, text});
}
static std::string GoodOrBad(bool isGood, const std::string& text) {
  return Colored(isGood ? "#00FF00" : "#FF0000", text);
}

// Picks the filler by kind, except that the jade of experience goes the way of items whatever its
// kind, because its text needs the experience stored in the object. A warehouse score of -1 means
// there is none.
void ItemTipsPanel::InitTips(
    const Ref<NetObject>& thing, ITEM_CLASSIFY kind, const Variant& showsWays, int warehouseScore) {
  ItemMainID_ = thing->ConfigID();
  const auto item = GameItemUtil::GetItemMainCfg(ItemMainID_);
  const bool isJade = item && ItemMainID_ == Named::JadeOfExperience;
  if (isJade || (item && kind == ITEM_CLASSIFY::ITEM)) {
    RefreshPanel();
    if (isJade) InitItemTips(*item, thing->Get(prop::CurExp), thing->Get(prop::MaxExp), showsWays, -1);
    else InitItemTips(*item, 0, 0, showsWays, warehouseScore);
  } else if (kind == ITEM_CLASSIFY::Equip) {
    RefreshPanel();
    InitMateriaTips(ItemMainID_);
  } else if (kind == ITEM_CLASSIFY::SOUL) {
    RefreshPanel();
    InitSoulTips(thing);
  }
}

// ---- parts of the tips

void ItemTipsPanel::RefreshPanel() {
  // Fillers turn on just the widgets they need, so whatever the last item showed has to be hidden
  // before any of them runs.
  SetText(ui.item_level, "");
  SetText(ui.item_type, "");
  const auto buttons = ui.btns->node->Children();
  // Button i belongs to action i: with two actions the first two children are shown. The actions
  // must therefore be stored before the contents are filled, as ShowTips does.
  for (size_t i = 0; i < buttons.size(); ++i) buttons[i]->SetActive(i < callBackList_.size());
  const std::initializer_list<WidgetOf<Node>> all{ui.propName, ui.prop, ui.resolveName, ui.resolveValue, ui.item_tips_1,
      ui.item_tips_2, ui.item_tips_3, ui.hrefEventPanel, ui.hrefEventTrigger, ui.warehouseScoreText,
      ui.qmshcompoundText};
  for (const WidgetOf<Node>& widget : all) SetActive(widget, false);
  MaskSet(false);
}
void ItemTipsPanel::MaskSet(bool shown) {
  SetActive(ui.mask, shown);
  // The offset is computed from y_, which Init saved, and not from the present one, so repeated
  // calls don't add up. InitItemTips relies on this, as RefreshPanel has already called MaskSet
  // once.
  ui.bg->SetOffsets({ui.bg->OffsetMin().x, shown ? y_ : y_ + 160}, ui.bg->OffsetMax());
  if (!shown) ui.itemTips->SetSize({513, 687.2f});
}
void ItemTipsPanel::ShowPicture(const std::string& photo, int quality) {
  FillSlot({ui.item_icon, ui.item_bg, ui.item_frame}, {.photo = photo, .color = quality});
}
void ItemTipsPanel::ShowProperties(const std::string& lines) {
  SetText(ui.prop, lines);
  SetActive(ui.propName, true);
  SetActive(ui.prop, true);
}
static void ShowLine(const Ref<Text>& line, const std::string& text) {
  SetText(line, text);
  SetActive(line, true);
}

// ---- items

static std::string Amount(int64_t amount) {
  // The larger unit is tried first. 250,000,000 becomes "2.50" and 12,345 becomes "1.23", each
  // with its unit after it, while 9,999 stays as it is.
  if (amount > 99'999'999) return Format("{0:f2}", {double(amount) / 100'000'000}) + GetLanguage("text_ui_yi");
  if (amount > 9'999) return Format("{0:f2}", {double(amount) / 10'000}) + GetLanguage("text_ui_wan");
  return std::to_string(amount);
}

void ItemTipsPanel::InitItemTips(
    const ItemMainCfg& item, int64_t curExp, int64_t maxExp, const Variant& showsWays, int warehouseScore) {
  const int quality = std::max(1, item.Color);
  ShowPicture(item.Photo, quality);
  SetTextForColor(ui.item_name, GetLanguage(Format("name_{0}", {item.ID})), quality);
  // The type is shown if the row lists one or two keys, and is the first of them. With three or
  // more the text stays empty, as RefreshPanel left it.
  if (const auto kinds = Split(item.ItemBaseTips, ','); !item.ItemBaseTips.empty() && kinds.size() < 3)
    SetText(ui.item_type, GetLanguage(kinds[0]));
  ShowScoreOrPages(item, warehouseScore);
  // CustomArgs is worked out as a formula for the main player, and the result replaces {0} in the
  // lines of the description.
  SetItemDesAndDrop(
      JadeOrStory(item, curExp, maxExp), int64_t(FormulaParserManager::CalcFormula(MainPlayer(), item.CustomArgs)));
  SetItemUseLevel(item.NeedLevel);
  // A card with actions doesn't offer the ways to get the item. Returning here also keeps the mask
  // that ShowScoreOrPages may have turned on, which the MaskSet below would overrule.
  if (!callBackList_.empty()) return;
  // An empty argument keeps the present setting, which OnDisable puts back to true.
  if (!showsWays.IsEmpty()) isShowLink_ = showsWays.GetBool();
  const bool opensWays = !item.HrefEvent.empty() && isShowLink_;
  SetActive(ui.hrefEventTrigger, opensWays);
  MaskSet(opensWays);
  if (opensWays) DoHrefEvent();
  else SetActive(ui.hrefEventPanel, false);
}

// Adds a line for two special cases: the price of a guild ticket against the warehouse score, and
// the pages owned against those a recipe needs.
void ItemTipsPanel::ShowScoreOrPages(const ItemMainCfg& item, int warehouseScore) {
  constexpr int guildTicket = 20222009, itsScore = 2000;
  // The line shows the price, not the player's score; the score decides the colour. 2000 gives
  // green and 1999 gives red.
  if (item.ID == guildTicket && warehouseScore >= 0)
    ShowLine(ui.warehouseScoreText, GoodOrBad(warehouseScore >= itsScore, std::to_string(itsScore)));
  const std::string composes = TipsUtil::GetButtonContent(BUTTON_CONTENT::Compound);
  // The pages matter just when the card offers to compose, which is recognised by the caption of
  // the button.
  if (item.Script != "Qmsht" || !std::ranges::count(nameList_, composes)) return;
  const auto recipe = ConfigManager::Get<CompsiteItemCfgLoader>()->GetCfgByGetItem(item.ID);
  // Counts the first ingredient of the recipe. With 3 pages of 5 the line is a red "3/5"; without
  // a recipe the need is 0.
  const int64_t has = CountOf(Named::TornPage, VIEW_ID_QMSHT_BOX),
                needs = recipe && !recipe->NeedItemList.empty() ? recipe->NeedItemList.front().count : 0;
  ShowLine(ui.qmshcompoundText, GoodOrBad(has >= needs, Format("{0}/{1}", {has, needs})));
  MaskSet(true);
}

// Returns text for SetItemDesAndDrop, so commas separate lines. The jade gets its progress, red
// until curExp reaches maxExp; items that give experience get the amount for the player's level;
// others keep their plain description.
std::string ItemTipsPanel::JadeOrStory(const ItemMainCfg& item, int64_t curExp, int64_t maxExp) const {
  constexpr int givesExperience = 11;
  if (item.ID == Named::JadeOfExperience)
    return GetLanguageThenFormat(item.ItemFunctionTips,
        {curExp < maxExp ? "#FF0000FF" : "#14E31EFF", GameItemUtil::FormatMoneyToString(curExp, 2),
            GameItemUtil::FormatMoneyToString(maxExp, 2)});
  const std::string formula = item.CustomType != givesExperience
      ? ""
      : ConfigManager::Get<AllocationExpCfgLoader>()->GetFormula(
            ParseInt(item.CustomArgs), MainPlayer()->Get(prop::Level));
  if (formula.empty()) return item.ItemFunctionTips;
  // The comma makes the amount a line of its own, which counts towards the three lines that
  // SetItemDesAndDrop accepts.
  return item.ItemFunctionTips + "," + GetLanguage("text_ui_itemexp") +
      Colored("#00FF00FF", Amount(int64_t(FormulaParserManager::CalcFormula(MainPlayer(), formula))));
}

// Shows up to three lines. `text` has them as language keys or plain texts, separated by ",". {0} in a line is replaced
// by `worth`.
void ItemTipsPanel::SetItemDesAndDrop(const std::string& text, int64_t worth) {
  const Ref<Text> lines[] = {ui.item_tips_1, ui.item_tips_2, ui.item_tips_3};
  const auto parts = Split(text, ',');
  // Four parts or more show nothing at all, rather than the first three.
  if (text.empty() || parts.size() > std::size(lines)) return;
  for (size_t i = 0; i < parts.size(); ++i) {
    const std::string known = GetLanguage(parts[i]);
    // A part without a translation is taken as plain text. This lets JadeOrStory pass sentences
    // that are already complete.
    SetTextFormat(lines[i], known.empty() ? std::string(parts[i]) : known, {worth});
    SetActive(lines[i], true);
  }
}
void ItemTipsPanel::SetItemUseLevel(int needed) {
  // The needed level itself is enough: for 30, a player at 29 sees red and one at 30 the normal
  // colour. A need below 1 leaves the line empty.
  const bool isTooYoung = MainPlayer()->Get(prop::Level) < needed;
  SetText(ui.item_level,
      needed < 1 ? ""
                 : Colored(isTooYoung ? "#FF0000FF" : "#FFEFAFFF",
                       Format("{0}{1}", {GetLanguage("text_ui_uselevel"), needed})));
}

void ItemTipsPanel::InitMateriaTips(int id) {
  const auto piece = FindPiece(id);
  if (!piece) return;
  ShowPicture(piece->Photo, piece->Color);
  SetText(ui.item_type, GetLanguage(piece->ItemBaseTips));
  SetTextForColor(ui.item_name, GetLanguage(Format("name_{0}", {id})), piece->Color);
  ShowLine(ui.item_tips_1, GetLanguage(piece->ItemFunctionTips));
}

// ---- souls and runes

static bool IsPowder(const SoulMainCfg& soul) { return soul.Type == Named::Powder; }
// True if exactly one bit is set: 4 & 3 is 0, so 4 passes, while 6 & 5 is 4, so 6 fails. Zero
// would pass the bit test and is excluded first.
static bool HasWorth(const SoulMainCfg& soul) { return soul.MSType > 0 && (soul.MSType & (soul.MSType - 1)) == 0; }

void ItemTipsPanel::ShowSoulHead(const SoulMainCfg& soul, const std::string& level, bool hasWorth, int64_t worth) {
  ShowPicture(soul.Photo, soul.Color);
  SetText(ui.item_type, GetLanguage(soul.ItemBaseTips));
  SetTextForColor(ui.item_name, GetLanguage(Format("name_{0}", {soul.ID})), soul.Color);
  SetText(ui.item_level, IsPowder(soul) ? "" : level);
  SetActive(ui.resolveName, hasWorth);
  SetActive(ui.resolveValue, hasWorth);
  SetText(ui.resolveNum, worth);
  ShowLine(ui.item_tips_1, GetLanguage(soul.ItemFunctionTips));
}
// For a soul that exists as an object, so its level, upgrade cost and amount count. InitSoulItem
// does the same from the table alone.
void ItemTipsPanel::InitSoulTips(const Ref<NetObject>& thing) {
  if (const auto soul = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(thing->ConfigID())) {
    // If raising the soul cost another currency, that is refunded separately and isn't part of its value.
    const int spent = soul->UpCapitalType == soul->DecomposeCapitalType ? thing->Get(prop::UpgradeCoin) : 0;
    // A soul with a value of 100 and 50 spent in the same currency is worth 150. For powder this
    // is multiplied by the size of the pile.
    const int64_t worth = soul->DecomposeValue + spent;
    ShowSoulHead(*soul, GetLanguageThenFormat("soul_1", {thing->Get(prop::Level)}), HasWorth(*soul),
        worth * (IsPowder(*soul) ? thing->Get(prop::Amount, 1) : 1));
  }
  // The gains come from the object, so they are shown even if the table has no row for it.
  if (const std::string lines = GameItemUtil::GainLines(thing); !lines.empty()) ShowProperties(lines);
}
void ItemTipsPanel::InitSoulItem(int id) {
  ItemMainID_ = id;
  RefreshPanel();
  const auto soul = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(id);
  if (!soul) return;
  // There is no object to ask, so the card shows level 1 and the bare table value, without any
  // upgrade cost.
  ShowSoulHead(*soul, "LV.1", IsPowder(*soul) || HasWorth(*soul), soul->DecomposeValue);
  if (IsPowder(*soul)) return;
  std::string lines = GameItemUtil::GetPropertyFullFormat(soul->AddProp0, "{0}+{1}", 1).value_or("");
  if (soul->AddProp1 > 0)
    lines += "\n" + GameItemUtil::GetPropertyFullFormat(soul->AddProp1, "{0}+{1}", 1).value_or("");
  ShowProperties(lines);
  // Writes the same lines again, now in the colour of the soul's quality.
  SetTextForColor(ui.prop, lines, soul->Color);
}
void ItemTipsPanel::InitRuneItem(int id) {
  ItemMainID_ = id;
  RefreshPanel();
  const auto rune = ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(id);
  if (!rune) return;
  ShowPicture(rune->Photo, rune->Color);
  SetTextForColor(ui.item_name, GetLanguage(Format("name_{0}", {id})), rune->Color);
}

// ---- skills

static std::string GrowthText(const SkillUpdateCfg& growth, const std::string& text) {
  // Times are stored in thousandths: 5000 becomes "5". Other values are fractions: 0.25 becomes
  // "25%".
  const bool isTime = growth.SkillProperty1 == "Countdown" || growth.SkillProperty1 == "BufferAddTime";
  const std::string first =
      isTime ? std::to_string(int(growth.SkillValue1 / 1000)) : std::to_string(int(growth.SkillValue1 * 100)) + "%";
  return GameItemUtil::FormatStringByLanguage(text, {first, Format("+{0}", {growth.SkillValue2}), "MAX", ""});
}

void ItemTipsPanel::ShowSkill(int id) {
  RefreshPanel();
  ItemMainID_ = id;
  // The row is used below without a test for null, so an unknown id has to stop here.
  if (!ConfigManager::Get<SkillMainCfgLoader>()->Has(id)) return;
  const auto skill = FindSkill(id);
  const auto description = [](int of) {  // replaces the values in descriptions of the next levels
    const std::string text = GetLanguage(Format("skill_description_{0}", {of}));
    return text.find('{') == text.npos ? text : SkillFactionUtil::SetDes(of, 1);
  };
  SetText(ui.item_name, GetLanguage(Format("skill_name_{0}", {id})));
  ShowPicture(skill->SkillIcon, -1);
  // The language texts hold a backslash followed by an n, which is turned into a real line break
  // here.
  std::string text = ReplaceAll(GetLanguage(Format("skill_description_{0}", {id})), "\\n", "\n");
  if (const auto growth = ConfigManager::Get<SkillUpdateCfgLoader>()->GetSkillUpdateCfgNyShowID(id, 1))
    text = GrowthText(*growth, text);
  // Skills with a base skill drop the text made so far and list the present level, the next one if
  // there is one, and the highest.
  if (skill->BaseSkill > 0) {
    text = GetLanguage("god_things_skillnew") + "\n" + description(id);
    if (skill->NextSkill > 0) text += "\n" + GetLanguage("god_things_skillnext") + "\n" + description(skill->NextSkill);
    text += "\n" + GetLanguage("god_things_skillmax") + "\n" +
        description(ConfigManager::Get<SkillMainCfgLoader>()->GetMaxSkillID(skill->BaseSkill));
  }
  ShowLine(ui.item_tips_1, text);
}
