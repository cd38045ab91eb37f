/*
 * The player picks a worn piece of a helping beast, marks materials from the bag and sees what the
 * piece would become before sending the request. The selected position, the filter and the list of
 * chosen materials are the shared state. After a change to any of them SetExpAdd has to run, since
 * it works out the preview from all of it. Choosing another piece or filter, or a change in the
 * bag, rebuilds the materials and drops the choice.
 */
#include "features/beasts/beasts.h"
#include "platform/widgets/toggle.h"
#include "properties/beasts.h"
#include "records/great_beasts.h"
#include "tables/property_texts.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "tables/formula_parser.h"
#include "ui/items/quality.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct GodBeastIntensifyPanelManifest {
  WIDGET(Rect, m_equipContent);  // equipment of the beasts that help
  WIDGET(Rect, m_equipNode);     // the template of its pieces
  WIDGET(Text, m_no_equip);
  WIDGET(Rect, m_equip_info);  // the selected piece
  WIDGET(Text, m_cur_level);
  WIDGET(Text, m_next_level);
  WIDGET(Text, m_prop_name);
  WIDGET(Text, m_prop_value);
  WIDGET(Text, m_prop_add_value);
  WIDGET(Text, m_proficiency_value);
  WIDGET(Slider, proficiencySlider);
  WIDGET(Text, m_button_Select_name);  // the selected filter, and the list to choose it from
  WIDGET(Rect, m_button_Select_Content);
  WIDGET(LoopVerticalScrollView, m_ScrollView, BackItemCell);      // materials for the piece
  WIDGET(Toggle, chooseAllToggleBtn);
  WIDGET(Toggle, doubleToggleBtn);  // its "Label" shows the price
  WIDGET(TriggerListener, m_strengthen_button);
};

// Improves the equipment of beasts that help. The player feeds it with other equipment and special materials.
class GodBeastIntensifyPanel : public UIBase {
  HANDLER(GodBeastEquipClick);
  HANDLER(MaterialClick);
  HANDLER(OnClickEvent);
  using Thing = Ref<NetObject>;
  // Unlike a filter for one colour, this one has an upper limit: with 4 it lets colours up to 4
  // through.
  struct Filter {
    int most;
    const char* text;
  };
  static constexpr Filter filters[] = {
      {99, "text_ui_under_04"}, {3, "text_ui_under_03"}, {4, "text_ui_under_02"}, {5, "text_ui_under_01"}};

  GodBeastIntensifyPanelManifest ui;
  // Counts from 1. At -1 no piece is selected.
  int selectEquipPos_ = -1;  // an index into all worn pieces
  // Points into the static table and starts at its first entry, so it is never null.
  const Filter* filter_ = filters;
  std::vector<Thing> godBeastEquipList_, equipMaterialList_;
  std::vector<Thing> chosen_;  // the selected materials, in the order in which the player chose them

  void Init() override {
    ReadManifest(ui);
    ui.m_ScrollView->SetHandler({this, &GodBeastIntensifyPanel::OnItemShow});
    ui.doubleToggleBtn->changed.Add({this, &GodBeastIntensifyPanel::OnDoubleChange});
    ui.chooseAllToggleBtn->changed.Add({this, &GodBeastIntensifyPanel::OnChooseAllChange});
    SetBtnClick(ui.m_strengthen_button, {this, &GodBeastIntensifyPanel::ClickStrengthenBtn});
  }
  void OnStart() override {
    // Set silently, because the change handlers would show a message and calculate with lists that
    // aren't filled yet.
    ui.doubleToggleBtn->SetSilently(false);
    ui.chooseAllToggleBtn->SetSilently(false);
    // The order matters: this selects a piece, the next call fills the materials and clears the
    // choice, and the preview needs both.
    SetGodBeastEquipInfo();
    GetEquipMaterialList();
    SetExpAdd();
    SetText(ui.m_button_Select_name, GetLanguageText(filter_->text));
    SetText(Doubling(), GetLanguageText("text_ui_beast_19"));
  }
  void Register() override {
    if (const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_GODBEAST_EQUIP_BAG))
      Listen(bag, NetView::ViewCallback{this, [this](Ref<NetView>, NetViewChangeTypes, int, int, Ref<NetObject>) {
        // Used materials leave the bag, so the list is rebuilt and the choice cleared before the
        // preview is worked out again.
        GetEquipMaterialList();
        SetExpAdd();
      }});
    // The listeners are attached to the pieces that are in the box at this moment. Level and
    // experience are separate properties, and a change to either redraws the pieces and the
    // preview.
    for (const Thing& piece : ThingsIn(VIEW_ID_GODBEAST_EQUIP_BOX))
      for (const char* property : {"GodBeastEquipmentLevel", "GodBeastEquipmentExp"})
        Listen(piece, property, {this, [this] {
          SetGodBeastEquipInfo();
          SetExpAdd();
        }});
  }

  // ---- the worn pieces

  void SetGodBeastEquipInfo() {
    godBeastEquipList_.clear();
    // The record names the positions, and only beasts that help add their pieces. A piece without
    // a table row is left out, because AddGodBeastEquipItem reads its colour.
    for (const BeastGear& worn : BeastGear::Of(MainPlayer()))
      if (const GreatBeast beast(worn.position); beast.Helps())
        for (const Thing& piece : beast.gear)
          if (piece && FindPiece(piece->ConfigID())) godBeastEquipList_.push_back(piece);
    // With no selection Piece() is null, which isn't in the list either, so the first piece is
    // selected then too. An empty list gives -1.
    if (!std::ranges::count(godBeastEquipList_, Piece()))  // the chosen piece may have been taken off
      selectEquipPos_ = godBeastEquipList_.empty() ? -1 : PositionOf(godBeastEquipList_[0]);
    SetActive(ui.m_no_equip, godBeastEquipList_.empty());
    SetText(ui.m_no_equip, GetLanguageText("text_ui_beast_noequip"));
    const auto items = ShowCopies(ui.m_equipContent->node, ui.m_equipNode->node, int(godBeastEquipList_.size()));
    for (size_t i = 0; i < items.size(); ++i) AddGodBeastEquipItem(items[i], godBeastEquipList_[i]);
  }
  static int PositionOf(const Thing& piece) { return NetObjectManager::GetViewObjectIndex(piece); }
  // Only the position is stored, and the piece is looked up at each call, so callers get what lies
  // there now, or null.
  Thing Piece() const {
    return selectEquipPos_ > 0 ? NetObjectManager::GetNetObject(VIEW_ID_GODBEAST_EQUIP_BOX, selectEquipPos_) : nullptr;
  }
  void AddGodBeastEquipItem(const Ref<Node>& item, const Thing& piece) {
    const auto row = FindPiece(piece->ConfigID());
    // The name carries the position, and GodBeastEquipClick reads it back with KeyOf.
    item->name = std::to_string(PositionOf(piece));
    FillSlot({item, "equip_icon", "tupianbeijing", "equip_frame", nullptr, nullptr, "star"}, piece);
    SetTextForColor({item, "equip_name"},
        GameItemUtil::GetLanguage("name_" + std::to_string(piece->ConfigID())) + PieceLevel(piece), row->Color);
    SetSelected(item, PositionOf(piece) == selectEquipPos_);
  }
  void GodBeastEquipClick(int, Ref<Node> clicked) {
    // The exchange keeps the former position. A second tap on the same piece then stops early and
    // doesn't lose the chosen materials.
    const int before = std::exchange(selectEquipPos_, KeyOf(clicked));
    for (auto& item : ui.m_equipContent->node->Children()) SetSelected(item, KeyOf(item) == selectEquipPos_);
    if (before == selectEquipPos_) return;
    GetEquipMaterialList();
    SetExpAdd();
  }

  // ---- the materials

  void GetEquipMaterialList() {
    // The choice belongs to the old list and could name things that have left the bag or that the
    // filter now hides.
    chosen_.clear();
    // Silent, since OnChooseAllChange would otherwise run in the middle of the rebuilding.
    ui.chooseAllToggleBtn->SetSilently(false);
    equipMaterialList_ = ThingsIn(VIEW_ID_GODBEAST_EQUIP_BAG, [this](const Thing& thing) {
      auto row = FindPiece(thing->ConfigID());
      return row && row->Color <= filter_->most;
    });
    ui.m_ScrollView->Resume(int(equipMaterialList_.size()));
  }
  // "select_Button" opens and closes the list with "quality_1" to "quality_4".
  void OnClickEvent(int, Ref<Node> button) {
    if (button->name == "select_Button")
      return SetActive(ui.m_button_Select_Content, !ui.m_button_Select_Content->node->IsActiveSelf());
    // The number in the name counts from 1: "quality_2" takes index 1, which lets colours up to 3
    // through. Clamping keeps other numbers inside the table.
    filter_ = &filters[size_t(std::clamp(KeyOf(button, "quality_"), 1, 4) - 1)];
    SetText(ui.m_button_Select_name, GetLanguageText(filter_->text));
    GetEquipMaterialList();
    SetExpAdd();
    SetCostGodCoin();
    SetActive(ui.m_button_Select_Content, false);
  }
  bool IsChosen(const Thing& thing) const { return std::ranges::find(chosen_, thing) != chosen_.end(); }
  void OnItemShow(Ref<LoopViewPoolCell> shown, int index) {
    auto cell = shown.As<BackItemCell>();
    // The index must lie inside the list, otherwise at() throws. GetEquipMaterialList gives the
    // view the exact size.
    const Thing& thing = equipMaterialList_.at(size_t(index));
    ShowPiece(cell, thing);
    cell->node->name = std::to_string(PositionOf(thing));
    // Set for chosen and unchosen things alike, as a reused cell would keep the mark of an earlier
    // one.
    SetSelected(Ref<Node>(cell->node), IsChosen(thing));
  }
  void MaterialClick(int, Ref<Node> cell) {
    const int index = ui.m_ScrollView->GetIndex(cell);
    if (index < 0) return;
    const Thing thing = equipMaterialList_[size_t(index)];
    // Removing comes before the test of the limit, so a chosen material can be taken back even
    // when the limit is reached.
    if (IsChosen(thing)) std::erase(chosen_, thing);
    else if (IsReachMax()) return GameItemUtil::ShowSystemMessageByLanguage("text_ui_beast_20");
    else chosen_.push_back(thing);
    // Only this cell looks different now, so the rest of the list isn't redrawn.
    ui.m_ScrollView->Change(index);
    SetExpAdd();
    SetCostGodCoin();
  }
  void OnChooseAllChange(bool on) {  // selects only materials that the filter shows
    // The whole choice is replaced in both directions: switching off also drops materials that
    // were tapped one by one.
    chosen_ = on ? equipMaterialList_ : std::vector<Thing>();
    SetExpAdd();
    SetCostGodCoin();
    ui.m_ScrollView->Resume(int(equipMaterialList_.size()));
  }
  void OnDoubleChange(bool on) {
    if (on) GameItemUtil::ShowSystemMessageByLanguage("text_ui_beast_1");
    // The price takes the place of the toggle's text while it is on, and switching it off brings
    // the fixed text back.
    if (on) SetCostGodCoin();
    else SetText(Doubling(), GetLanguageText("text_ui_beast_19"));
    SetExpAdd();
  }

  // What the selected materials give. Materials that were never improved can count twice, for gold.
  struct Meal {
    int gain = 0, bonus = 0, price = 0;
  };
  Meal Chosen() const {
    Meal meal;
    for (const Thing& thing : chosen_) {
      auto row = FindPiece(thing->ConfigID());
      if (!row) continue;
      // Experience that a material has taken in before is passed on in full, on top of its own
      // value.
      const int learned = thing->Get(prop::GodBeastEquipmentTotalExp);
      meal.gain += learned + row->BeastExp;
      // With a BeastExp of 100 and a DoubleMoney of 5, a new material gives gain 100, bonus 100
      // and price 5. One that has learned 250 gives gain 350 and neither bonus nor price.
      if (learned < 1) meal.bonus += row->BeastExp;
      if (learned < 1) meal.price += row->DoubleMoney;
    }
    return meal;
  }
  // For those two materials this is 450, or 550 with the toggle on.
  int MoreExperience() const {
    const Meal meal = Chosen();
    return meal.gain + (ui.doubleToggleBtn->isOn ? meal.bonus : 0);
  }
  WidgetOf<Text> Doubling() const { return {ui.doubleToggleBtn->node, "Label"}; }
  void SetCostGodCoin() {
    SetText(Doubling(), GameItemUtil::GetLanguageThenFormat("text_ui_beast_18", {std::to_string(Chosen().price)}));
  }

  // The formulas come from the table and use the level under this name. The result is cut to a
  // whole number.
  static int At(const std::string& formula, int level) {
    return int(FormulaParserManager::CalcFormula({{"GodBeastEquipmentLevel", float(level)}}, formula));
  }
  bool IsReachMax() const {
    const Thing piece = Piece();
    const BeastPiece kind(piece ? piece->ConfigID() : 0);
    if (!kind) return false;
    int need = 0;
    // Adds up what the levels from 0 to MaxPartValue need. If that is 300 and the piece has taken
    // in 120, 180 are left: a choice worth 181 reaches the limit, one worth 180 doesn't.
    for (int level = 0; level <= kind.row->MaxPartValue; ++level) need += At(kind.growth->NeedExp, level);
    return need - piece->Get(prop::GodBeastEquipmentTotalExp) < MoreExperience();
  }

  // Shows what the selected piece would become.
  void SetExpAdd() {
    const Thing piece = Piece();
    const BeastPiece kind(piece ? piece->ConfigID() : 0);
    FillSlot({ui.m_equip_info->node, "icon", "tupianbeijing", "frame", nullptr, nullptr, "star"}, piece);
    SetText({ui.m_equip_info->node, "level"}, kind ? PieceLevel(piece) : "");
    // Without a piece the slot and its level have just been emptied, and there is nothing to
    // calculate.
    if (!kind) return;
    const int now = piece->Get(prop::GodBeastEquipmentLevel), exp = piece->Get(prop::GodBeastEquipmentExp);
    const int more = MoreExperience(), needNow = At(kind.growth->NeedExp, now);
    int level = now, need = needNow;
    // Takes the cost of one level after another from the experience. At level 3 with 30, and 250
    // more, the rest is 280. Costs of 100 and 150 leave 30 and lead to level 5, where 200 would be
    // needed. A cost of 0 or less ends the loop, which could otherwise run forever.
    for (int rest = exp + more; need > 0 && rest >= need; need = At(kind.growth->NeedExp, level)) {
      rest -= need;
      ++level;
    }
    SetText(ui.m_cur_level, now);
    SetText(ui.m_next_level, level);
    SetText(ui.m_prop_name, GameItemUtil::GetPropertyLanguage(kind.row->AddProp0).value_or(""));
    const int gives = At(kind.growth->AddProp, now);
    SetText(ui.m_prop_value, gives);
    // Shows only the growth: if the property is 60 now and 100 at the new level, the text is
    // "+40".
    SetText(ui.m_prop_add_value, "+" + std::to_string(At(kind.growth->AddProp, level) - gives));
    // The slider shows the present level without the materials: 30 of 100 is 0.3. A level that
    // costs nothing shows 0 instead of dividing by zero.
    SetSlider(ui.proficiencySlider, needNow > 0 ? float(exp) / float(needNow) : 0);
    SetTextFormat(ui.m_proficiency_value, Chosen().gain < 1 ? "{0} / {1}" : "{0} / {1}  + {2}", {exp, need, more});
  }
  void ClickStrengthenBtn() {
    // A missing piece is reported to the player, while an empty choice simply sends nothing.
    if (selectEquipPos_ < 1) return GameItemUtil::ShowSystemMessageByLanguage("text_ui_beast_noequip");
    if (chosen_.empty() || !Piece()) return;
    FeedBeastPiece wish{Piece(), bool(ui.doubleToggleBtn->isOn)};
    // The choice isn't cleared after sending. That happens when the bag reports its change and the
    // list is rebuilt.
    for (const Thing& thing : chosen_) wish.things.push_back(thing);
    Send(wish);
  }
};
REGISTER(GodBeastIntensifyPanel);
