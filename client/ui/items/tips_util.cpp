/*
 * Turns an item ID or a NetObject into a Tips record and opens the panel that suits it.
 * GetItemClassify looks the ID up in the config tables to find its kind, and the kind, for
 * equipment often together with its EquipType, gives the panel's name. The functions with buttons
 * build their record through TipsOf, where a caption and its callback belong together by position.
 * No state is kept between calls, so the record has to carry whatever the panel is to show.
 */
#include "ui/items/tips_util.h"

#include "tables/equipment.h"
#include "tables/items.h"
#include "tables/runes.h"
#include "tables/skills.h"
#include "tables/souls.h"

using enum ITEM_CLASSIFY;

static void OpenTips(const std::string& panel, const Tips& tips) {
  if (auto open = PanelManager::OpenPanel<TipsPanel>(panel)) open->ShowTips(tips);
}
// Goes by the kind alone, so whatever isn't equipment, even an ID of kind NONE, ends in
// ItemTipsPanel. Callers that don't want this check for NONE first.
static void OpenTips(const Tips& tips) { OpenTips(tips.kind == Equip ? "EquipContrastPanel" : "ItemTipsPanel", tips); }
static void OpenWingTips(const Tips& tips) { OpenTips("WingContrastPanel", tips); }
static void OpenRuneTips(const Tips& tips) { OpenTips("RuneTipsPanel", tips); }

// Returns the panel for kinds that have one. For the others, "EquipContrastPanel" compares a piece with the worn one.
static std::string PanelForEquipment(std::string_view type, bool byId) {
  if (type == "Wing") return "WingContrastPanel";
  if (type == "BeastMaterial" || type == "FashionMaterial") return "ItemTipsPanel";
  const bool isFashion =
      type == "FashionWeapon" || type == "FashionCloth" || type == "FashionFoot" || type == "FashionWing";
  // A fashion piece gets FashionTipsPanel if just its ID is known. A FashionCloth with a NetObject
  // is compared like other equipment.
  return byId && isFashion ? "FashionTipsPanel" : "EquipContrastPanel";
}
static std::string PanelFor(const Tips& tips) {
  // FindPiece is asked for equipment alone. For other kinds the row stays null, which leads to the
  // shared ItemTipsPanel.
  auto row = tips.kind == Equip ? FindPiece(tips.id) : nullptr;
  return row ? PanelForEquipment(row->EquipType, !tips.thing) : "ItemTipsPanel";
}

// The tables are asked in a fixed order, so an ID found in two of them gets the kind of the
// earlier one. The index matters for items alone: 0 turns an item with both texts empty into NONE,
// and another value, such as 99, keeps it as ITEM.
ITEM_CLASSIFY TipsUtil::GetItemClassify(int id, int index) {
  if (auto item = GameItemUtil::GetItemMainCfg(id))
    return index == 0 && item->ItemBaseTips.empty() && item->ItemFunctionTips.empty() ? NONE : ITEM;
  if (FindPiece(id)) return Equip;
  if (ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(id)) return SOUL;
  if (ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(id)) return Rune;
  return ConfigManager::Get<SkillMainCfgLoader>()->Has(id) ? Skill : NONE;
}
std::string TipsUtil::GetButtonContent(BUTTON_CONTENT button) {
  return GameItemUtil::GetLanguage("Button_tips_" + std::to_string(int(button)));
}

void TipsUtil::OnlyShowTipsByID(int id, const PooledList& args) {
  Tips tips{id, GetItemClassify(id, 0)};
  std::tie(tips.argument) = ArgumentsAs<Variant>(args);
  if (tips.kind == Equip) tips.extra = tips.argument.GetString();  // an XML description of this certain piece
  if (tips.kind == Rune) return ShowRuneIDTips(id);
  // The row can't be null here, because GetItemClassify returns Equip for nothing but an ID that
  // FindPiece knows.
  const bool isWing = tips.kind == Equip && FindPiece(id)->EquipType == "Wing";
  // ClickWing takes an object, so a new one is made from the ID. A wing without a description goes
  // on to PanelFor, which also gives WingContrastPanel.
  if (isWing && !tips.extra.empty()) return ClickWing(New<NetObject>(0, id), {}, {}, tips.extra);
  if (tips.kind != NONE) OpenTips(PanelFor(tips), tips);
}
void TipsUtil::OnlyShowTipsByNetObj(const Ref<NetObject>& thing) {
  const Tips tips{thing->ConfigID(), GetItemClassify(thing->ConfigID(), 0), thing};
  if (tips.kind != NONE) OpenTips(PanelFor(tips), tips);
}
void TipsUtil::ShowRuneIDTips(int rune) { OpenRuneTips({rune, Rune}); }
void TipsUtil::ShowRuneNetObjectTips(const Ref<NetObject>& rune) { OpenRuneTips({rune->ConfigID(), Rune, rune}); }

// ---- tips with buttons

constexpr int anyThing = 99;
static std::vector<std::string> CaptionsOf(const TipsUtil::Buttons& buttons) {
  std::vector<std::string> captions;
  for (BUTTON_CONTENT button : buttons) captions.push_back(TipsUtil::GetButtonContent(button));
  return captions;
}
// The index goes to GetItemClassify unchanged, so the caller decides whether an item without texts
// counts.
static Tips TipsOf(
    const Ref<NetObject>& thing, const TipsUtil::Buttons& buttons, const TipsUtil::Actions& actions, int index) {
  return {.id = thing->ConfigID(),
      .kind = TipsUtil::GetItemClassify(thing->ConfigID(), index),
      .thing = thing,
      .captions = CaptionsOf(buttons),
      .actions = actions};
}
static Tips TipsOf(int id, const TipsUtil::Buttons& buttons, const TipsUtil::Actions& actions,
    const std::string& extra = "", int score = -1) {
  return {.id = id,
      .kind = TipsUtil::GetItemClassify(id, anyThing),
      .captions = CaptionsOf(buttons),
      .actions = actions,
      .extra = extra,
      .warehouseScore = score};
}

void TipsUtil::ShowTipsByOneCallback(const Ref<NetObject>& thing, BUTTON_CONTENT button, TipsCallBack action) {
  OpenTips(TipsOf(thing, {button}, {action}, anyThing));
}
void TipsUtil::ShowTipsByOneCallback(
    int id, BUTTON_CONTENT button, TipsCallBack action, const std::string& extra, int warehouseScore) {
  OpenTips(TipsOf(id, {button}, {action}, extra, warehouseScore));
}
void TipsUtil::ShowTipsByTwoCallback(
    const Ref<NetObject>& thing, BUTTON_CONTENT one, TipsCallBack onOne, BUTTON_CONTENT two, TipsCallBack onTwo) {
  OpenTips(TipsOf(thing, {one, two}, {onOne, onTwo}, anyThing));
}
void TipsUtil::ShowTipsByTwoCallback(
    int id, BUTTON_CONTENT one, TipsCallBack onOne, BUTTON_CONTENT two, TipsCallBack onTwo) {
  OpenTips(TipsOf(id, {one, two}, {onOne, onTwo}));
}
void TipsUtil::ShowTipsByButtons(const Ref<NetObject>& thing, const Buttons& buttons, const Actions& actions) {
  // The number of buttons serves as the index. With two buttons an item without texts is still
  // shown; with none the index is 0, its kind becomes NONE and nothing opens.
  const Tips tips = TipsOf(thing, buttons, actions, int(buttons.size()));
  if (tips.kind != NONE) OpenTips(tips);
}
void TipsUtil::ShowTipsByButtons(int id, const Buttons& buttons, const Actions& actions, const std::string& extra) {
  OpenTips(TipsOf(id, buttons, actions, extra));
}

// ---- equipment and wings

void TipsUtil::ShowEquipSuit(int equipment, int suitLevel) {
  if (GetItemClassify(equipment, anyThing) != Equip) return;
  Ref<NetObject> piece = New<NetObject>(0, equipment);
  piece->Set(prop::SuitLevel, suitLevel);
  OpenTips({.id = equipment, .kind = Equip, .thing = piece, .ofSuit = true});
}

static Ref<NetObject> ObjectFrom(const object_info& info, int configId) {
  Ref<NetObject> object = New<NetObject>(0, configId);
  for (auto& [name, value] : info.propDic) object->SetPropString(name, value);
  for (auto& [record, rows] : info.recDic)
    for (size_t row = 0; row < rows.size(); ++row)
      object->AddRecordRow(record, int(row), RecordRow(rows[row].begin(), rows[row].end()));
  return object;
}
void TipsUtil::ShowEuquipInfoByDefine(int equipment, const object_info& piece, const object_info& owner) {
  auto row = FindPiece(equipment);
  if (!row) return;
  const Tips tips{.id = equipment, .kind = Equip, .thing = ObjectFrom(piece, equipment), .owner = ObjectFrom(owner, 0)};
  OpenTips(row->EquipType == "Wing" ? "WingContrastPanel" : "EquipContrastPanel", tips);
}

// The kind is set without a lookup and there is no object, so the caller must pass the ID of a
// wing.
void TipsUtil::BuyWingInStore(int wing, BUTTON_CONTENT button, TipsCallBack action, int price) {
  OpenWingTips({.id = wing,
      .kind = Equip,
      .price = {CapitalType::Gold, price},
      .captions = CaptionsOf({button}),
      .actions = {action}});
}
// The wing is asked for its ID at once, so it must be set. Its kind isn't looked up either.
void TipsUtil::ClickWing(
    const Ref<NetObject>& wing, const Buttons& buttons, const Actions& actions, const std::string& extra) {
  OpenWingTips({.id = wing->ConfigID(),
      .kind = Equip,
      .thing = wing,
      .captions = CaptionsOf(buttons),
      .actions = actions,
      .extra = extra});
}
