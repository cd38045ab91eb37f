/*
 * Lets the player make equipment in three steps: a family, a rank and a part. FindRecipes turns
 * the table into one group per family that fits the player's profession, with one recipe per rank.
 * OnTapped then lists the parts of the tapped rank, ChoosePart stores the picked one, and
 * ShowRecipe fills the cells with its needs. Compound looks the same row up again through PartAt,
 * checks it and sends the request. The choose and recipe areas replace each other, and Compound
 * reads the visibility of the recipe as a sign that the part belongs to the chosen rank.
 */
#include "features/forge/recipe_page.h"
#include "kits/shop/text_and_photo_cell.h"
#include "net/network_manager.h"
#include "tables/equipment.h"
#include "things/things.h"
#include "ui/dialogs/text_panels.h"

struct CompoundEquipUIPanelManifest {
  WIDGET(Rect, item);  // `item` and `equip1` to `equip3` contain a CompoundEquipItemCell for a needed item
  WIDGET(Rect, equip1);
  WIDGET(Rect, equip2);
  WIDGET(Rect, equip3);
  WIDGET(Rect, choose);  // replaces the recipe
  WIDGET(Rect, recipe);
  WIDGET(Rect, partArea);
  WIDGET(Rect, prompt);  // replaces the parts
  WIDGET(LoopVerticalScrollView, parts, ExchangesTextAndPhotoCell);
  WIDGET(TriggerListener, m_helpBtn);
};

// Makes equipment. The player chooses a family, a rank and then the part of the body.
class CompoundEquipUIPanel : public RecipeTree {
 public:
  CompoundEquipUIPanel() : RecipeTree(VIEW_ID_EQUIP_BAG) {}

 private:
  HANDLER(ChoosePart);
  CompoundEquipUIPanelManifest ui;
  // The part number as the table counts it, which is the list index plus one: the first cell of
  // the list is part 1.
  int SelectEquipPart_ = CompoundEquipPartNone;

  void Init() override {
    ReadManifest(ui);
    for (auto& place : {ui.item, ui.equip1, ui.equip2, ui.equip3})
      cells_.push_back(place->node->GetBelow<CompoundItemCell>());
    RecipeTree::Init();
    ui.parts->SetHandler({this, &CompoundEquipUIPanel::ShowPart});
    SetBtnClick(ui.m_helpBtn, {this, &CompoundEquipUIPanel::ShowRule});
    SetActive(ui.m_helpBtn, false);
  }
  void OnStart() override { ShowParts(chosen_.has_value()); }
  void Register() override {
    RecipeTree::Register();
    ListenTo<EquipmentMade>();
  }

  // A recipe of the tree is a rank. The product also depends on the part.
  std::vector<RecipeGroup> FindRecipes() const override {
    std::vector<RecipeGroup> groups;
    const auto table = ConfigManager::Get<CompositeEquipCfgLoader>();
    for (auto& [id, rows] : table->GetData()) {
      // The weapon row of rank 1 speaks for the whole family: its NeedProf decides whether the
      // family is listed, and its Name becomes the title. A family without that row is left out.
      auto first = table->Find(id, 1, CompoundEquipPartWeapon);
      if (!first || !IsForProfession(first->NeedProf, MainPlayer()->Get(prop::Prof))) continue;
      RecipeGroup& group = groups.emplace_back(RecipeGroup{first->Name, {}});
      for (const CompsiteEquipCfg& row : rows)
        if (row.Type == CompoundEquipPartWeapon) group.recipes.push_back({row.FunctionID, row.List, row.RankName});
    }
    return groups;
  }
  // Gives null while no rank is chosen or if the rank has no such part, so callers can use it as a
  // test too.
  Row<CompsiteEquipCfg> PartAt(int part) const {
    const Recipe* rank = ChosenRow();
    return rank ? ConfigManager::Get<CompositeEquipCfgLoader>()->Find(rank->FunctionID, rank->List, part) : nullptr;
  }

  void OnTapped(bool opens) override {
    SetActive(ui.m_helpBtn, false);
    // Without a chosen rank the part is forgotten and the parts are hidden. If the tap opens a
    // group, its first rank is tapped right away, so chosen_ must be set whenever `opens` is true.
    if (Chosen()) return ShowParts(true);
    SelectEquipPart_ = CompoundEquipPartNone;
    ShowParts(false);
    if (opens) Tap({chosen_->group, 0});
  }
  void ShowParts(bool shown) {
    SetActive(ui.partArea, shown);
    SetActive(ui.prompt, !shown);
    SetActive(ui.choose, true);
    SetActive(ui.recipe, false);
    // Counts up from part 1 to the first gap, so the part numbers of a rank must follow each
    // other: with rows for 1, 2 and 4, only two parts are listed.
    int count = 0;
    while (PartAt(count + 1)) ++count;
    if (shown) ui.parts->Resume(count);
  }
  void ShowPart(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<ExchangesTextAndPhotoCell>()->ui;
    // The row exists because ShowParts limited the list to the parts that PartAt finds for the
    // chosen rank.
    auto row = PartAt(index + 1);
    SetPhoto(its.photo, row->Photo);
    SetText(its.name, GetLanguageText(row->TypeName));
  }
  void ChoosePart(int, Ref<Node> cell) {
    if (!Chosen()) return;
    SelectEquipPart_ = ui.parts->GetIndex(cell) + 1;
    ShowRecipe();
  }

  void ShowRecipe() override {
    auto row = PartAt(SelectEquipPart_);
    if (!row) return;
    SetActive(ui.choose, false);
    SetActive(ui.recipe, true);
    ShowResult(row->GetItem);
    ShowNeeds(row->NeedItemList);
    SetText(page_.succeedText, Format("{0}%", {row->Rate}));
    SetActive(ui.m_helpBtn, true);
  }
  void Compound() override {
    // After another level was chosen, the last part is still known, but its recipe isn't shown yet.
    auto row = Chosen() && ui.recipe->node->IsActiveSelf() ? PartAt(SelectEquipPart_) : nullptr;
    // Only the first obstacle is reported: an incomplete choice, then the level, then the items.
    if (!row) CompoundUtils::ErrorMessage(E_COMPOUND_FAILD_ENUM_UNKNOW);
    else if (!IsReady(row->NeedLevel)) CompoundUtils::ErrorMessage(E_COMPOUND_FAILD_ENUM_LEVEL);
    else if (FindMissing(row->NeedItemList)) CompoundUtils::ErrorMessage(E_COMPOUND_FAILD_ENUM_ITEM);
    else Send(MakeEquipment{row->FunctionID, row->List, SelectEquipPart_});
  }
  // Compound sends the request itself, because MakeEquipment also needs the part.
  void Ask(const Recipe&) override {}
  void ShowMade(const Recipe&) override { StartProgress({}); }

  void ShowRule() {
    auto row = PartAt(SelectEquipPart_);
    if (!row) return;
    std::string lines;
    for (const CompoundItem& need : row->NeedItemList)
      lines +=
          Format("{0} {1}{2}\n", {GameItemUtil::GetItemName(need.id), need.count, GetLanguageText("text_ui_count")});
    Explain(GameItemUtil::GetLanguageThenFormat("composite_equip_tips", {lines}));
  }
};
REGISTER(CompoundEquipUIPanel);
