#include <array>

#include "features/forge/recipe_page.h"
#include "figures/show_models.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "tables/equipment.h"
#include "tables/wing_making.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/item_slot.h"
#include "ui/lists/list_rows.h"

struct CompoundWingSelectItemCellManifest {
  WIDGET(TriggerListener, select);
  WIDGET(Rect, slot);
  WIDGET(Text, m_name_text);
  WIDGET(Text, m_value_text);
};
class CompoundWingSelectItemCell : public CellOf<CompoundWingSelectItemCellManifest> {};
REGISTER(CompoundWingSelectItemCell);

struct CompoundWingUIPanelManifest {
  WIDGET(RenderRotation, m_render);        // the wings, when it is certain which they will be
  WIDGET(Rect, m_wingGetRandom);           // else those that may come
  WIDGET(TriggerListener, m_wingButton);   // a place for the old wings
  WIDGET(Rect, m_equip);                   // "0" to "4": places for feathers
  WIDGET(Rect, m_select);                  // what fits into the tapped place, instead of the recipe
  WIDGET(LoopVerticalScrollView, m_selectScrollView, CompoundWingSelectItemCell);
  WIDGET(TriggerListener, m_selectCloseBtn);
  WIDGET(TriggerListener, m_onekeyButton);
  WIDGET(TriggerListener, m_helpButton);
};

// Wings: of cloth and crystal, of older wings, and of feathers, which make it more likely that they hold.
class CompoundWingUIPanel : public RecipePage {
 public:
  CompoundWingUIPanel() : RecipePage({}) {}

 private:
  HANDLER(OnClickFeather);
  static constexpr size_t equipMaxNum = 5;
  static constexpr int wingPlace = -1;
  CompoundWingUIPanelManifest ui;
  Ref<NetObject> wing;
  std::array<Ref<NetObject>, equipMaxNum> feathers;  // the very things that the player has chosen
  ListRows<Ref<NetObject>> offered;
  int place = wingPlace;               // that they are offered for
  double compoundCompleteTime = -10;

  void Init() override {
    RecipePage::Init();
    ReadManifest(ui);
    offered.Use(ui.m_selectScrollView, {this, &CompoundWingUIPanel::ShowOffer});
    SetBtnClick(ui.m_wingButton, {this, [this](int, Ref<Node>) {
      if (!Row() || Row()->NeedWing.empty() || (Wings().empty() && TellWornWings())) return;
      Offer(wingPlace, Wings());
    }});
    SetBtnClick(ui.m_selectCloseBtn, {this, [this](int, Ref<Node>) { ShowSelect(false); }});
    SetBtnClick(ui.m_onekeyButton, {this, &CompoundWingUIPanel::FillAll});
    SetBtnClick(ui.m_helpButton, {this, &CompoundWingUIPanel::ShowHelp});
    Select(0, 0);
  }
  void Register() override {
    RecipePage::Register();
    Listen<WingsMade>({this, &CompoundWingUIPanel::OnWingsMade});
  }
  void OnStart() override {
    Empty();
    ShowAgain();
  }
  void ShowSelect(bool shown) {  // in the place of the recipes
    SetActive(ui.m_select, shown);
    SetActive(page.tree, !shown);
  }
  void Empty() {
    wing = nullptr;
    feathers = {};
    ShowSelect(false);
  }

  // ---- the recipes

  std::vector<RecipeGroup> FindRecipes() const override {
    std::vector<RecipeGroup> groups;
    for (auto& [id, rows] : ConfigManager::Get<WingCompoundCfgLoader>()->GetData()) {
      const bool isOne = rows.size() == 1;
      RecipeGroup& group = groups.emplace_back(RecipeGroup{isOne ? "" : rows.front().RankName, {}});
      for (const WingCompoundCfg& row : rows) {
        Recipe recipe{
            row.ID, isOne ? 0 : row.Prof, isOne ? row.RankName : row.TypeName, ParseInt(Split(row.GetItem, ',')[0])};
        recipe.level = row.WornFrom();
        for (auto [thing, count] : GameItemUtil::AnalyseItemString(row.NeedItem))
          recipe.needs.push_back({thing, int(count)});
        group.recipes.push_back(std::move(recipe));
      }
    }
    return groups;
  }
  int FirstOf(const RecipeGroup& group) const override {  // the player's own
    const auto own = std::ranges::find(group.recipes, player->Get(prop::Prof), &Recipe::List);
    return own == group.recipes.end() ? 0 : int(own - group.recipes.begin());
  }
  ::Row<WingCompoundCfg> Row() const {
    return Chosen() ? ConfigManager::Get<WingCompoundCfgLoader>()->GetConfig(Chosen()->FunctionID, Chosen()->List)
                    : nullptr;
  }
  int NeededRank() const { return Row() && !Row()->NeedWing.empty() ? ParseInt(Split(Row()->NeedWing, ',')[0]) : 0; }

  float Rate() const {
    float rate = Row()->BaseRate;
    for (auto& feather : feathers)
      if (feather) rate += feather->GetPropFloat("AddWingCompoundRate");
    return std::min(rate, Row()->MaxLimitRate);
  }
  bool IsCertainAsCanBe() const { return Rate() > Row()->MaxLimitRate - 0.001f; }
  static bool IsInBag(const Ref<NetObject>& thing) {
    return thing &&
        NetObjectManager::GetNetObject(VIEW_ID_EQUIP_BAG, NetObjectManager::GetViewObjectIndex(thing)) == thing;
  }

  int shownClass = 0, shownProf = 0;
  void ShowRecipe(const Recipe& recipe) override {
    if (std::pair(shownClass, shownProf) != std::pair(recipe.FunctionID, recipe.List)) Empty();
    shownClass = recipe.FunctionID;
    shownProf = recipe.List;
    if (!IsInBag(wing)) wing = nullptr;
    for (auto& feather : feathers)
      if (!IsInBag(feather)) feather = nullptr;
    RecipePage::ShowRecipe(recipe);
    SetLanguageTextFormat(page.succeedText, "refine_chance", {std::to_string(int(Rate() * 100 + 0.001f)) + " %"});
    SetActive(ui.m_wingButton, NeededRank() > 0);
    ShowItem(ui.m_wingButton, wing);
    SetActive({ui.m_wingButton->node, "label"}, !wing);
    for (size_t i = 0; i < equipMaxNum; ++i) ShowItem(ui.m_equip->node->FindChild(std::to_string(i)), feathers[i]);
    ShowResults();
  }
  void ShowResults() {
    const auto wings = Split(Row()->GetItem, ',');
    SetActive(ui.m_wingGetRandom, wings.size() > 1);
    SetActive(ui.m_render, wings.size() == 1);
    SetActive(page.result, wings.size() == 1);
    Things things;
    for (std::string_view id : wings) things.emplace_back(ParseInt(id), 1);
    ShowItems(ui.m_wingGetRandom, things);
    if (wings.size() > 1) SetText(page.resultName, GetLanguageText("wings_by_luck"));
    if (wings.size() == 1) ShowWing(ui.m_render, things[0].thing, uiName);
  }

  // ---- what goes into it

  template <class Fits>
  static std::vector<Ref<NetObject>> ThingsThat(Fits fits) {
    return ThingsIn(VIEW_ID_EQUIP_BAG, [&](auto& thing) {
      auto row = FindPiece(thing->ConfigID());
      return row && fits(*row);
    });
  }
  std::vector<Ref<NetObject>> Wings() const {
    return ThingsThat([this](const EquipMainCfg& row) {
      return row.EquipType == "Wing" && row.Rank == NeededRank() && row.IsAddTime != 1 &&
          (Chosen()->List < 1 || IsForProfession(row.Prof, Chosen()->List));
    });
  }
  bool TellWornWings() const {
    return TellWorn([this](const NetObject& piece) {
      auto row = FindPiece(piece.ConfigID());
      return row && row->EquipType == "Wing" && row->Rank == NeededRank();
    });
  }
  static std::vector<Ref<NetObject>> Feathers() {
    auto found =
        ThingsThat([](const EquipMainCfg& row) { return row.EquipType != "Wing" && row.AddWingCompoundRate > 0; });
    std::ranges::stable_sort(found, {}, [](const Ref<NetObject>& thing) { return thing->Get(prop::Color); });
    return found;
  }

  void OnClickFeather(int, Ref<Node> slot) {
    const int at = std::clamp(KeyOf(slot), 0, int(equipMaxNum) - 1);
    if (feathers[size_t(at)]) {
      feathers[size_t(at)] = nullptr;
      return ShowAgain();
    }
    if (Row() && IsCertainAsCanBe()) return GameItemUtil::ShowSystemMessageByLanguage("wing_chance_at_its_top");
    auto free = Feathers();
    std::erase_if(
        free, [this](const Ref<NetObject>& thing) { return std::ranges::find(feathers, thing) != feathers.end(); });
    Offer(at, std::move(free));
  }
  void Offer(int where, std::vector<Ref<NetObject>> things) {
    place = where;
    offered.Open(std::move(things));
    ShowSelect(true);
  }
  void ShowOffer(Ref<LoopViewPoolCell> cell, const Ref<NetObject>& thing) {
    auto& its = cell.As<CompoundWingSelectItemCell>()->ui;
    const float luck = thing->GetPropFloat("AddWingCompoundRate");
    ShowItem(its.slot, thing);
    SetText(its.m_name_text, GameItemUtil::GetItemName(thing->ConfigID()));
    SetText(its.m_value_text, luck > 0 ? Format("+{0}%", {int(luck * 100 + 0.001f)}) : "");
    its.select->AddEventListener(PointerKind::Click, {this, [this, thing](int, Ref<Node>) {
      (place == wingPlace ? wing : feathers[size_t(place)]) = thing;
      ShowSelect(false);
      ShowAgain();
    }});
  }

  // ---- asked and answered

  bool Rests() const {
    constexpr double rest = 3;  // seconds after the last one
    return FrameClock::Now() - compoundCompleteTime < rest;
  }
  void FillAll(int, Ref<Node>) {
    if (Rests() || !Row()) return;
    feathers = {};
    const auto found = Feathers();
    for (size_t i = 0; i < std::min(equipMaxNum, found.size()); ++i) {
      feathers[i] = found[i];
      if (IsCertainAsCanBe()) break;
    }
    if (const auto wings = Wings(); NeededRank() > 0 && !wings.empty()) wing = wings.front();
    if (found.empty() && !wing) GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_13");
    ShowAgain();
  }
  bool Compound() override {
    if (Rests()) return false;
    const Recipe* recipe = Chosen();
    const bool hasAll = recipe &&
        std::ranges::all_of(recipe->needs, [this](const CompoundItem& need) { return Has(need.id) >= need.count; });
    if (hasAll && NeededRank() > 0 && !IsInBag(wing)) {
      if (Wings().empty() && TellWornWings()) return false;
      GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_127", {NeededRank()});
      return false;
    }
    return RecipePage::Compound();
  }
  void Ask(const Recipe& recipe) override {
    std::vector<Ref<NetObject>> used;
    for (auto& feather : feathers)
      if (IsInBag(feather)) used.push_back(feather);
    const Ref<NetObject> old = NeededRank() > 0 ? wing : nullptr;
    Send(MakeWings{recipe.FunctionID, old ? ThingPlace(old) : ThingPlace(-1), recipe.List, {used.begin(), used.end()}});
  }
  void OnWingsMade(const WingsMade& made) {
    compoundCompleteTime = FrameClock::Now();
    Empty();
    Answered();
    if (made.succeeds) ShowMade();
    else CompoundUtils::ErrorMessage(E_COMPOUND_FAILD_ENUM_RANDOM);
  }
  void ShowHelp(int, Ref<Node>) {
    if (!Row()) return;
    std::string list;
    if (NeededRank() > 0) list += GameItemUtil::GetLanguageThenFormat("wing_of_rank", {NeededRank()}) + "\n";
    Explain(GameItemUtil::GetLanguageThenFormat("text_ui_wing", {list + NeedsOf(*Chosen())}));
  }
};
REGISTER(CompoundWingUIPanel);
