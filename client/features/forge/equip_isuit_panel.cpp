/*
 * Lets the player raise worn suit pieces to epic and then legend level, or undo that, and shows
 * the costs and the bonuses of the suit. ScanEquips returns the slots to list and rebuilds the
 * counts in wornSuits_ in the same pass, so the list and the counts describe the same moment.
 * ShowSelected then turns the chosen slot and the tab in suitType_ into the preview, the two
 * action buttons, the costs and the rows for ShowBonus. A click on an action changes nothing here
 * but sends a request with the slot, and a change of the piece's SuitLevel property starts a new
 * scan.
 */
#include "features/forge/worn_pieces.h"
#include "net/network_manager.h"
#include "platform/widgets/layout.h"
#include "records/forge.h"
#include "tables/property_texts.h"
#include "tables/suits.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/chosen_rows.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

// ---- cells

struct EquipSuitEquipCellManifest {
  WIDGET(TriggerListener, select);  // if missing, the cell itself is the button
  WIDGET(Text, name);
  WIDGET(SImage, bg);
  WIDGET(SImage, equip_icon);
  WIDGET(SImage, frame);
  WIDGET(Text, count);
  WIDGET(Text, doc);
  WIDGET(Rect, star);
  WIDGET(Text, JieNum);
  WIDGET(Rect, redPoint);
};
class EquipSuitEquipCell : public CellOf<EquipSuitEquipCellManifest> {};
REGISTER(EquipSuitEquipCell);

struct EquipSuitPropCellManifest {
  WIDGET(Text, title);
  WIDGET(Rect, content);
  WIDGET(Text, prop1);
  WIDGET(Text, prop2);
  WIDGET(Text, prop3);
  WIDGET(Text, prop4);
};
class EquipSuitPropCell : public CellOf<EquipSuitPropCellManifest> {};
REGISTER(EquipSuitPropCell);

// An item that forging needs, or a locked slot.
class EquipSuitaIconCell : public Component {
 public:
  FIELD(Ref<Node>, icon);
  FIELD(Ref<Node>, count);
  FIELD(Ref<Node>, frame);
  FIELD(Ref<Node>, bg);
  FIELD(Ref<Node>, locked);
  int itemId = 0;

  // Clearing itemId matters because the slot is reused: otherwise a click would still refer to the
  // item shown before.
  void SetIconLock() {
    itemId = 0;
    SetText(count, "");
    SetActive(locked, true);
    SetActive(icon, false);
    ShowQuality(bg, {}, -1);
  }
  // Reads itemId, so the caller must set that first. With 3 in the bag and 5 needed the text is a
  // red "3/5"; from 5 on it turns white.
  void SetItemIcon(int needed) {
    const int64_t has = CountOf(itemId, VIEW_ID_EQUIP_BAG);
    SetActive(locked, false);
    SetActive(icon, true);
    FillSlot({icon, bg, {}, count}, itemId,
        Format("<color={0}>{1}/{2}</color>", {has < needed ? "#FF0000FF" : "#FFFFFFFF", has, needed}));
  }
  HANDLER(OnClickItem);
  void OnClickItem() { TipsUtil::OnlyShowTipsByID(itemId); }
};
REGISTER(EquipSuitaIconCell);

// ---- the panel

enum SUIT_TYPE { EPIC = 1, LEGEND };

struct EquipISuitPanelManifest {
  WIDGET(LoopVerticalScrollView, equipView, EquipSuitEquipCell);
  WIDGET(LoopVerticalScrollView, propView, EquipSuitPropCell);
  WIDGET(SImage, equip_preview, "Suit/equip_preview");
  WIDGET(SImage, preview_icon, "Suit/equip_preview/preview_icon");
  WIDGET(SImage, frame, "Suit/equip_preview/frame");
  WIDGET(Text, doc, "Suit/equip_preview/doc");
  WIDGET(Text, count, "Suit/equip_preview/count");
  WIDGET(Text, JieNum, "Suit/equip_preview/JieNum");
  WIDGET(Text, name, "Suit/equip_preview/name");
  WIDGET(Rect, star, "Suit/equip_preview/star");
  WIDGET(Rect, Attribute_preview, "Suit/Attribute_preview");
  WIDGET(Text, suitName, "Suit/Attribute_preview/name");
  WIDGET(EquipSuitaIconCell, cost1);
  WIDGET(EquipSuitaIconCell, cost2);
  WIDGET(EquipSuitaIconCell, cost3);
  WIDGET(TriggerListener, Upgrade_button, "Suit/Upgrade_button");
  WIDGET(TriggerListener, un_button, "Suit/un_button");
  WIDGET(TriggerListener, Epic_button, "Suit/Epic_button");
  WIDGET(TriggerListener, Legend_button, "Suit/Legend_button");
  WIDGET(TriggerListener, help_button);
  WIDGET(Rect, nothing);  // shown if there is nothing to forge
};

// Suits. Pieces that are forged to epic or legend level give bonuses together.
class EquipISuitPanel : public UIBase {
  EquipISuitPanelManifest ui;
  SUIT_TYPE suitType_ = EPIC;
  ChosenRows<int> equips_;  // the worn pieces, by slot
  // Pieces at level 0 are left out, so a lookup with level 0 finds nothing.
  std::map<std::pair<int, int>, int> wornSuits_;  // the number of worn pieces, by suit and level
  // Set by ShowSelected and read by ShowCosts, which locks all cost slots while it is false.
  bool canForge_ = false;
  // The rows behind propView. ShowBonus reads them by index, so they must be replaced before the
  // list is resumed with their number.
  EquipSuitCfgLoader::Rows bonuses_;

  void Init() override {
    ReadManifest(ui);
    ExplainOnClick(ui.help_button, "text_ui_suit");
    equips_.Use(ui.equipView, {this, &EquipISuitPanel::ShowEquip}, {this, &EquipISuitPanel::ShowSelected});
    ui.propView->SetHandler({this, &EquipISuitPanel::ShowBonus});
    SetBtnClick(ui.Epic_button, {this, [this] { ShowType(EPIC); }});
    SetBtnClick(ui.Legend_button, {this, [this] { ShowType(LEGEND); }});
    SetBtnClick(ui.Upgrade_button, {this, &EquipISuitPanel::OnClickForge});
    SetBtnClick(ui.un_button, {this, &EquipISuitPanel::OnClickUndo});
  }

  void OnStart() override {
    // Both buttons start disabled and stay so if there is no piece to select. ShowSelected sets
    // them again for the chosen piece, so this must come before the list opens.
    for (auto& button : {ui.Upgrade_button, ui.un_button}) button->disabled = true;
    // Hands over the slot chosen earlier, or 0 if there is none, so that reopening the panel can
    // keep the choice.
    equips_.Open(ScanEquips(), equips_.Chosen() ? *equips_.Chosen() : 0);
    const bool hasAny = equips_.Count() > 0;
    SetActive(ui.nothing, !hasAny);
    SetActive(ui.equip_preview, hasAny);
    SetActive(ui.Attribute_preview, hasAny);
    if (hasAny) return;
    // Without a piece ShowSelected returns early, so the costs and bonuses of an earlier opening
    // have to be cleared here.
    for (auto& cost : Costs()) cost->SetIconLock();
    ui.propView->Resume(0);
  }

  void Register() override {
    if (Ref<NetView> worn = NetObjectManager::GetView(VIEW_ID_EQUIP))
      worn->EnumerateOcuppied([this](int, const Ref<NetObject>& equip) {
        Listen(equip, NetObject::PropCallback{this, &EquipISuitPanel::OnProperty});
        return true;
      });
    // The cost texts contain the amounts in this bag, so a change there means drawing the selected
    // piece again.
    Listen(VIEW_ID_EQUIP_BAG, {this, &EquipISuitPanel::ShowSelected});
    Listen(GameEventTypes::RedPointRefresh, {this, [this](GameEventTypes, QuickVarList& args) {
      if (auto point = args.GetObject<Box<redPoint>>(0)) GameItemUtil::SetPanelOneRedPoint(node, point->value);
    }});
  }
  void OnProperty(Ref<NetObject>, const std::string& name, const Variant&, const Variant&) {
    // One piece's new level alters the count that other cells of the same suit show, hence a full
    // scan instead of an update of one cell.
    if (name == prop::SuitLevel) equips_.Show(ScanEquips());
  }

  // ---- worn pieces

  static Ref<NetObject> EquipAt(int slot) { return NetObjectManager::GetNetObject(VIEW_ID_EQUIP, slot); }
  // Looks the piece up by slot at each call, so it gives what is worn there now, and null if
  // nothing is chosen.
  Ref<NetObject> Selected() const { return equips_.Chosen() ? EquipAt(*equips_.Chosen()) : nullptr; }
  std::array<Ref<EquipSuitaIconCell>, 3> Costs() const { return {ui.cost1, ui.cost2, ui.cost3}; }

  std::vector<int> ScanEquips() {
    std::vector<int> places;
    wornSuits_.clear();
    if (Ref<NetView> worn = NetObjectManager::GetView(VIEW_ID_EQUIP))
      worn->EnumerateOcuppied([&](int slot, const Ref<NetObject>& equip) {
        auto row = FindPiece(equip->ConfigID());
        if (!row || row->SuitID == 0) return true;
        places.push_back(slot);
        // A piece that isn't forged yet is listed but not counted. The key has the exact level:
        // three epic and two legend pieces of one suit give a 3 and a 2, not a 5.
        if (const int level = equip->Get(prop::SuitLevel)) ++wornSuits_[{row->SuitID, level}];
        return true;
      });
    return places;
  }

  // ---- texts

  static std::string Titled(int level, const std::string& name) {
    return level == LEGEND ? GameItemUtil::GetLanguageThenFormat("PanelTextTools_54", {name})
        : level == EPIC    ? GameItemUtil::GetLanguageThenFormat("PanelTextTools_53", {name})
                           : name;
  }
  std::string NameOf(int level, const EquipMainCfg& row) const {
    return Titled(level, GetLanguageText("name_" + std::to_string(row.ID)));
  }
  // The first match wins, so the order matters: level 1 with a maximum of 1 must be tested before
  // level 1 in general, which then means that a further level exists. A combination that fits no
  // case gives an empty text without a lookup.
  std::string DocOf(int level, const EquipMainCfg& row) const {
    const int most = row.SuitMaxLevel;
    const char* key = row.SuitID == 0 ? "stringui_54"
        : most == 0                   ? "stringui_46"
        : level == 0                  ? "stringui_48"
        : level == 1 && most == 1     ? "stringui_47"
        : level == 1                  ? "stringui_49"
        : level == most               ? "stringui_53"
                                      : "";
    return *key ? GetLanguageText(key) : "";
  }

  // ---- the list of pieces

  void ShowEquip(Ref<LoopViewPoolCell> view, const int& place) {
    auto cell = view.As<EquipSuitEquipCell>();
    auto& its = cell->ui;
    const Ref<NetObject> equip = EquipAt(place);
    auto row = equip ? FindPiece(equip->ConfigID()) : nullptr;
    if (!row) return;
    constexpr int gear = 8;
    // The highest count shown depends on the item type: 5 for types below 8, 3 for the others. Two
    // pieces counted for such a type below 8 are thus shown as 2 of 5.
    const int level = equip->Get(prop::SuitLevel), whole = row->ItemType < gear ? 5 : 3;
    const auto count = wornSuits_.find({row->SuitID, level});
    cell->node->name = std::to_string(row->ID);  // red points find the cell by this name
    SetText(its.doc, DocOf(level, *row));
    SetText(its.count,
        count == wornSuits_.end() ? "" : GameItemUtil::GetLanguageThenFormat("stringui_50", {count->second, whole}));
    FillSlot({its.equip_icon, its.bg, its.frame, {}, its.JieNum, its.star}, row->ID);
    SetTextForColor(its.name, NameOf(level, *row), row->Color == 1 ? 0 : row->Color);
    const Ref<TriggerListener> button = its.select ? its.select : ButtonOn(cell->node);
    button->AddEventListener(PointerKind::Click, {this, &EquipISuitPanel::OnClickEquip});
    SetSelected(button, equips_.IsChosen(place));
    ShowRedPoint(cell, row->ID);
  }
  void OnClickEquip(int, Ref<Node> button) { equips_.Choose(button); }
  HANDLER(OnClickIcon);
  void OnClickIcon(int, Ref<Node> icon) {
    // Serves the icons in the list and the one in the preview, told apart by the node's name. An
    // icon in the list stands for the piece of its own cell, which needn't be the chosen one.
    const int* place = icon->name == "equip_icon" ? equips_.At(icon) : equips_.Chosen();
    if (place) TipsUtil::OnlyShowTipsByNetObj(EquipAt(*place));
  }

  void ShowType(SUIT_TYPE type) {
    if (equips_.Count() == 0) return;
    suitType_ = type;
    // The button of the type on show is hidden, which leaves the other one for switching.
    SetActive(ui.Epic_button, type != EPIC);
    SetActive(ui.Legend_button, type != LEGEND);
    equips_.Show();
  }

  // ---- the selected piece

  // The next level, if this page can forge it. Otherwise the current one.
  int ShownLevel(const EquipMainCfg& row, int level) const {
    // Legend can't be previewed from level 0, because epic comes first: 2 - 0 is more than 1, so
    // the result is 0. From level 1 with a maximum of 2 the legend tab gives 2, but with a maximum
    // of 1 it stays at 1. A legend piece on the epic tab gives 1 - 2 = -1 and so keeps its level
    // 2.
    if (row.SuitMaxLevel == 0 || suitType_ - level > 1) return 0;
    return suitType_ - level == 1 && level < row.SuitMaxLevel ? suitType_ : level;
  }

  void ShowSelected() {
    const Ref<NetObject> equip = Selected();
    auto row = equip ? FindPiece(equip->ConfigID()) : nullptr;
    if (!row) return;
    const int level = equip->Get(prop::SuitLevel), shown = ShownLevel(*row, level);
    // The description tells the piece's real level, while the name, costs and bonuses below use
    // the shown level, which may be one ahead.
    SetText(ui.doc, DocOf(level, *row));
    SetText(ui.count, "");
    // Forging goes up one level at a time, so the tab must be exactly one above the piece. This
    // must be set before ShowCosts runs.
    canForge_ = row->SuitMaxLevel != 0 && level != row->SuitMaxLevel && suitType_ == level + 1;
    ui.Upgrade_button->disabled = !canForge_;
    ui.un_button->disabled = level < 1;
    SetTextForColor(ui.name, NameOf(shown, *row), row->Color == 1 ? 0 : row->Color);
    SetText(ui.suitName, Titled(shown, GetLanguageText("suit_" + std::to_string(row->SuitID))));
    SetActive(ui.preview_icon, true);
    FillSlot({ui.preview_icon, ui.equip_preview, ui.frame, {}, ui.JieNum, ui.star}, row->ID);
    ShowCosts(*row, shown);
    auto rows = ConfigManager::Get<EquipSuitCfgLoader>()->GetConfig(row->SuitID, shown);
    // A suit or level without rows gives an empty list, so no bonuses of the piece selected before
    // remain.
    bonuses_ = rows ? *rows : EquipSuitCfgLoader::Rows();
    ui.propView->Resume(int(bonuses_.size()));
  }
  void ShowCosts(const EquipMainCfg& row, int level) {
    auto step = ConfigManager::Get<ForgingCfgLoader>()->GetConfig(row.ForgingID, level);
    auto cost = step && canForge_ ? ConsumeHelper::GetConsume(step->ConsumeID) : nullptr;
    const auto costs = Costs();
    for (size_t i = 0; i < costs.size(); ++i) {
      // Slots beyond the number of needed items are locked. With two items the third slot is
      // locked, and without a cost all three are.
      if (!cost || i >= cost->items.size()) {
        costs[i]->SetIconLock();
        continue;
      }
      if (!GameItemUtil::GetItemMainCfg(cost->items[i].configid)) return;
      costs[i]->itemId = cost->items[i].configid;
      costs[i]->SetItemIcon(cost->items[i].number);
    }
  }

  void ShowBonus(Ref<LoopViewPoolCell> view, int index) {
    constexpr float height = 225, line = 45;
    constexpr Color green{1 / 255.0f, 128 / 255.0f, 2 / 255.0f};
    auto cell = view.As<EquipSuitPropCell>();
    auto& its = cell->ui;
    const EquipSuit& bonus = bonuses_.at(size_t(index));
    const auto count = wornSuits_.find({bonus.ID, bonus.Level});
    // Pieces of another level don't help: a bonus for five epic pieces isn't reached with three
    // epic and two legend ones.
    const bool isReached = count != wornSuits_.end() && count->second >= bonus.SuitCount;
    SetLanguageTextFormat(its.title, "stringui_51", {bonus.SuitCount});
    const std::pair<WidgetOf<Text>, int64_t> lines[] = {{its.prop1, bonus.SuitProp1}, {its.prop2, bonus.SuitProp2},
        {its.prop3, bonus.SuitProp3}, {its.prop4, bonus.SuitProp4}};
    // Starts with the height for all four lines and takes off 45 for each one that is hidden. A
    // bonus with two properties ends at 225 - 90 = 135, and the cell and its content both get that
    // height.
    float left = height;
    for (auto& [text, packed] : lines) {
      SetActive(WidgetOf<Node>(text->node), packed >= 1);
      // A property without a text leaves an empty line, which still takes up its height.
      if (packed >= 1) SetText(text, GameItemUtil::GetPropertyFullFormat(packed, "{0}+{1}", 1).value_or(""));
      else left -= line;
      SetTextColor(text, isReached ? green : Color(1, 1, 1));
    }
    cell->node->GetOrAdd<LayoutElement>()->preferred = Vec2(-1, left);
    its.content->SetSize({its.content->Width(), left});
  }

  // ---- requests to the server

  void OnClickForge() {
    const Ref<NetObject> equip = Selected();
    auto row = equip ? FindPiece(equip->ConfigID()) : nullptr;
    auto step = row ? ConfigManager::Get<ForgingCfgLoader>()->GetConfig(row->ForgingID, suitType_) : nullptr;
    if (!step) return;
    // The request names the slot but no level. Chosen holds a value here, because Selected would
    // otherwise have given null and led to the return above.
    if (ConsumeHelper::CheckConsume(step->ConsumeID)) Send(ForgeToSuit{.place = *equips_.Chosen()});
    else GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_7");
  }
  void OnClickUndo() {
    const Ref<NetObject> equip = Selected();
    // A piece at level 0 has nothing to undo, so no request is sent for it.
    if (equip && equip->Get(prop::SuitLevel) > 0) Send(ForgeBack{.place = *equips_.Chosen()});
  }
};
REGISTER(EquipISuitPanel);
