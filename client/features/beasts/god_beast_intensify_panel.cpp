#include "features/beasts/beasts.h"
#include "platform/text/dropdown.h"
#include "platform/widgets/toggle.h"
#include "properties/beasts.h"
#include "records/great_beasts.h"
#include "tables/property_texts.h"
#include "tables/roles.h"
#include "things/bag_choice.h"
#include "ui/items/item_slot.h"
#include "ui/items/consume_helper.h"
#include "ui/lists/chosen_rows.h"
#include "ui/panel.h"

struct BeastPieceCellManifest {
  WIDGET(Rect, slot);
  WIDGET(Text, equip_name);
};
class BeastPieceCell : public CellOf<BeastPieceCellManifest> {};
REGISTER(BeastPieceCell);

struct GodBeastIntensifyPanelManifest {
  WIDGET(LoopVerticalScrollView, m_equipContent, BeastPieceCell);  // what beasts that help wear
  WIDGET(Rect, m_equip_info);           // the chosen piece
  WIDGET(Text, m_cur_level);
  WIDGET(Text, m_next_level);
  WIDGET(Text, m_prop_name);
  WIDGET(Text, m_prop_value);
  WIDGET(Text, m_prop_add_value);
  WIDGET(Text, m_proficiency_value);
  WIDGET(Slider, proficiencySlider);
  WIDGET(Dropdown, qualities);
  WIDGET(LoopVerticalScrollView, m_ScrollView, BackItemCell);      // what may be fed to it
  WIDGET(Toggle, chooseAllToggleBtn);
  WIDGET(Toggle, doubleToggleBtn);
  WIDGET(Text, doubling);
  WIDGET(TriggerListener, m_strengthen_button);
};

// The gear of beasts that help grows with what is fed to it: other gear, and what was made for that.
class GodBeastIntensifyPanel : public UIBase {
  HANDLER(GodBeastEquipClick);
  HANDLER(MaterialClick);
  HANDLER(OnFilter);
  using Thing = Ref<NetObject>;
  struct Filter {
    int most;
    const char* text;
  };
  static constexpr Filter filters[] = {
      {99, "text_ui_under_04"}, {3, "text_ui_under_03"}, {4, "text_ui_under_02"}, {5, "text_ui_under_01"}};

  GodBeastIntensifyPanelManifest ui;
  ChosenRows<Thing, &NetObjectManager::GetViewObjectIndex> worn;  // by their places
  Ref<BagChoice> materials;

  void Init() override {
    ReadManifest(ui);
    worn.Use(ui.m_equipContent,
        {this,
            [](Ref<LoopViewPoolCell> cell, const Thing& piece) {
      auto& its = cell.As<BeastPieceCell>()->ui;
      ShowItem(its.slot, FindLook(piece), PieceLevel(piece));
      SetText(its.equip_name, GameItemUtil::GetItemName(piece->ConfigID()));
    }},
        {this, &GodBeastIntensifyPanel::SetExpAdd});
    ui.m_ScrollView->SetHandler({this, &GodBeastIntensifyPanel::ShowMaterial});
    std::vector<std::string> texts;
    for (const Filter& filter : filters) texts.push_back(GetLanguageText(filter.text));
    ui.qualities->options = texts;
    ui.doubleToggleBtn->changed.Add({this, [this](bool on) {
      if (on) GameItemUtil::ShowSystemMessageByLanguage("text_ui_beast_1");
      SetExpAdd();
    }});
    ui.chooseAllToggleBtn->changed.Add({this, [this](bool on) { OnChooseAllChange(on); }});
    SetBtnClick(ui.m_strengthen_button, {this, &GodBeastIntensifyPanel::Strengthen});
  }
  void OnStart() override {
    ui.doubleToggleBtn->SetSilently(false);
    ui.qualities->SetSilently(0);
    ui.m_ScrollView->Resume(0);
    materials = nullptr;
    worn.Open(WornPieces());
    OfferMaterials();
  }
  void Register() override {
    const Callback<void()> show{this, [this] { worn.Show(WornPieces()); }};
    Listen(VIEW_ID_GODBEAST_EQUIP_BOX, show);
    for (const Thing& piece : WornPieces())
      for (const char* property : {"GodBeastEquipmentLevel", "GodBeastEquipmentExp"}) Listen(piece, property, show);
  }
  void OnClose() override { materials = nullptr; }

  static std::vector<Thing> WornPieces() {
    std::vector<Thing> pieces;
    for (const GreatBeast& beast : GreatBeasts())
      if (beast.Helps())
        for (const Thing& piece : beast.gear)
          if (piece) pieces.push_back(piece);
    return pieces;
  }
  Thing Piece() const { return worn.Chosen() ? *worn.Chosen() : nullptr; }
  static Row<EquipMainCfg> RowOf(const Thing& thing) { return FindPiece(thing->ConfigID()); }

  // ---- what is fed

  void OfferMaterials() {  // none of them chosen
    ui.chooseAllToggleBtn->SetSilently(false);
    const int most = filters[ui.qualities->value].most;
    materials = New<BagChoice>(VIEW_ID_GODBEAST_EQUIP_BAG, [most](const Thing& thing) {
      auto row = RowOf(thing);
      return row && row->Color <= most;
    }, Callback<void()>{this, &GodBeastIntensifyPanel::ShowMaterials});
    materials->keepsSent = true;
    materials->onBag = [this] { materials->Clear(); };
    ui.m_ScrollView->Resume(int(materials->Offered().size()));
    SetExpAdd();
  }
  void ShowMaterials() {
    if (!materials) return;
    const int count = int(materials->Offered().size());
    ui.m_ScrollView->ResumeInPlace(count);
    if (materials->Chosen().empty()) ui.chooseAllToggleBtn->SetSilently(false);
    SetExpAdd();
  }
  void ShowMaterial(Ref<LoopViewPoolCell> shown, int index) {
    auto cell = shown.As<BackItemCell>();
    if (!materials || index >= int(materials->Offered().size())) return cell->Reset();
    ShowPiece(cell, materials->Offered()[size_t(index)]);
    SetActive(cell->cellmanifest().chosen, materials->Has(index));
  }
  void OnFilter(int) { OfferMaterials(); }
  void OnChooseAllChange(bool on) {  // whatever there is, so all of it is shown
    if (on && ui.qualities->value != 0) {
      ui.qualities->SetSilently(0);
      OfferMaterials();
      ui.chooseAllToggleBtn->SetSilently(true);
    }
    if (materials && on) materials->ChooseAll();
    else if (materials) materials->Clear();
  }

  // Only what was never strengthened counts twice.
  struct Meal {
    int experience = 0, bonus = 0;
  };
  Meal Chosen() const {
    Meal meal;
    for (const Thing& thing : materials->Chosen()) {
      auto row = RowOf(thing);
      const int learned = thing->Get(prop::GodBeastEquipmentTotalExp);
      meal.experience += learned + row->BeastExp;
      if (learned < 1) meal.bonus += row->BeastExp;
    }
    return meal;
  }
  int PriceOfEaten(const Thing& piece, const BeastPiece& kind) const {  // the rest stays in the bag, and costs nothing
    BeastPiece::Level now{piece->Get(prop::GodBeastEquipmentLevel), piece->Get(prop::GodBeastEquipmentExp)};
    int price = 0;
    for (const Thing& thing : materials->Chosen()) {
      if (kind.Need(now.level) < 1) break;
      const int learned = thing->Get(prop::GodBeastEquipmentTotalExp), worth = RowOf(thing)->BeastExp;
      const bool isTwice = learned < 1 && kind.TakesTwice(now, worth);
      now = kind.Fed(now, learned + worth * (1 + isTwice));
      if (isTwice) price += RowOf(thing)->DoubleMoney;
    }
    return price;
  }
  Things PriceOfMeal() const {  // only what counts twice costs something
    const Thing piece = Piece();
    const BeastPiece kind(piece ? piece->ConfigID() : 0);
    const int due = materials && kind && ui.doubleToggleBtn->isOn ? PriceOfEaten(piece, kind) : 0;
    return due > 0 ? Things{{CapitalType::Gold, due}} : Things();
  }
  bool IsReachMax() const {
    const Thing piece = Piece();
    const BeastPiece kind(piece ? piece->ConfigID() : 0);
    const Meal meal = Chosen();
    return kind &&
        kind.NeedInAll() - piece->Get(prop::GodBeastEquipmentTotalExp) <=
        meal.experience + (ui.doubleToggleBtn->isOn ? meal.bonus : 0);
  }
  void MaterialClick(int, Ref<Node> cell) {
    const int index = ui.m_ScrollView->GetIndex(cell);
    if (!materials || index < 0 || index >= int(materials->Offered().size())) return;
    if (!materials->Has(index) && IsReachMax()) return GameItemUtil::ShowSystemMessageByLanguage("text_ui_beast_20");
    materials->Toggle(index);
  }

  // ---- the piece, and what it becomes of that

  void GodBeastEquipClick(int, Ref<Node> cell) {
    if (!worn.At(cell) || worn.IsChosen(*worn.At(cell))) return;
    worn.Choose(cell);
    OfferMaterials();
  }
  void SetExpAdd() {
    if (!materials) return;
    const Thing piece = Piece();
    const BeastPiece kind(piece ? piece->ConfigID() : 0);
    const Meal meal = Chosen();
    const bool isDouble = ui.doubleToggleBtn->isOn;
    const Things price = PriceOfMeal();
    const int64_t due = price.empty() ? 0 : price.front().count;
    SetText(ui.doubling,
        isDouble ? GameItemUtil::GetLanguageThenFormat("text_ui_beast_18", {due})
                 : GetLanguageText("text_ui_beast_19"));
    SetActive(ui.m_equip_info, bool(kind));
    if (!kind) return;

    const int level = piece->Get(prop::GodBeastEquipmentLevel), exp = piece->Get(prop::GodBeastEquipmentExp);
    const int more = meal.experience + (isDouble ? meal.bonus : 0);
    const BeastPiece::Level then = kind.Fed({level, exp}, more);
    const int need = kind.Need(then.level);
    ShowItem({ui.m_equip_info->node, "slot"}, FindLook(piece), PieceLevel(piece));
    SetText({ui.m_equip_info->node, "name"}, GameItemUtil::GetItemName(piece->ConfigID()));
    SetText(ui.m_cur_level, level);
    SetText(ui.m_next_level, then.level);
    SetText(ui.m_prop_name, GameItemUtil::GetPropertyLanguage(kind.row->AddProp0).value_or(""));
    SetText(ui.m_prop_value, kind.Bonus(level));
    SetText(ui.m_prop_add_value, "+" + std::to_string(kind.Bonus(then.level) - kind.Bonus(level)));
    const int needNow = kind.Need(level);  // whatever is chosen, the bar is as full as the piece is
    SetSlider(ui.proficiencySlider, needNow > 0 ? std::min(1.0f, float(exp) / float(needNow)) : 1);
    if (need < 1) return SetText(ui.m_proficiency_value, GetLanguageText("text_ui_beast_20"));  // also after this meal
    SetTextFormat(ui.m_proficiency_value, more < 1 ? "{0} / {1}" : "{0} / {1}  + {2}", {exp, need, more});
  }
  void Strengthen(int, Ref<Node>) {
    const Thing piece = Piece();
    if (!piece) return GameItemUtil::ShowSystemMessageByLanguage("text_ui_beast_noequip");
    if (materials && !materials->Chosen().empty())
      materials->Send(FeedBeastPiece{piece, bool(ui.doubleToggleBtn->isOn)});
  }
};
REGISTER(GodBeastIntensifyPanel);
