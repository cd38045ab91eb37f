#include "features/forge/recipe_page.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/recipes.h"
#include "tables/equipment.h"
#include "tables/tricks.h"
#include "ui/dialogs/text_panels.h"
#include "things/equip_check.h"
#include "things/worn_things.h"

struct CompoundEquipPartCellManifest {
  WIDGET(TriggerListener, select);
  WIDGET(Rect, chosen);
  WIDGET(SImage, photo);
  WIDGET(Text, name);
};
class CompoundEquipPartCell : public CellOf<CompoundEquipPartCellManifest> {};
REGISTER(CompoundEquipPartCell);

struct CompoundEquipUIPanelManifest {
  WIDGET(LoopHorizontalScrollView, parts, CompoundEquipPartCell);
  WIDGET(TriggerListener, m_helpBtn);
};

// Equipment: a family, a rank of it, and then the part of the body.
class CompoundEquipUIPanel : public RecipePage {
 public:
  CompoundEquipUIPanel() : RecipePage({.tellsMissing = false}) {}

 private:
  CompoundEquipUIPanelManifest ui;
  int SelectEquipPart = CompoundEquipPartNone;
  mutable Recipe piece;  // of the chosen part

  void Init() override {
    RecipePage::Init();
    ReadManifest(ui);
    ui.parts->SetHandler({this, &CompoundEquipUIPanel::ShowPart});
    SetBtnClick(ui.m_helpBtn, {this, &CompoundEquipUIPanel::ShowRule});
    ShowParts();
  }
  void Register() override {
    RecipePage::Register();
    ListenTo<EquipmentMade>();
  }

  // A recipe of the tree is a rank; what is made comes with the part.
  std::vector<RecipeGroup> FindRecipes() const override {
    std::vector<RecipeGroup> groups;
    constexpr int anybody = 99;
    for (auto& [id, rows] : ConfigManager::Get<CompositeEquipCfgLoader>()->GetData()) {
      auto first = std::ranges::find_if(
          rows, [](const CompsiteEquipCfg& row) { return row.List == 1 && row.Type == CompoundEquipPartWeapon; });
      if (first == rows.end() || (first->NeedProf != anybody && first->NeedProf != player->Get(prop::Prof))) continue;
      RecipeGroup& group = groups.emplace_back(RecipeGroup{first->Name, {}});
      for (const CompsiteEquipCfg& row : rows)
        if (row.Type == CompoundEquipPartWeapon) group.recipes.push_back({row.FunctionID, row.List, row.RankName});
    }
    return groups;
  }
  const Recipe* Rank() const { return RecipePage::Chosen(); }
  Row<CompsiteEquipCfg> PartAt(int part) const {
    return Rank() ? ConfigManager::Get<CompositeEquipCfgLoader>()->Find(Rank()->FunctionID, Rank()->List, part)
                  : nullptr;
  }
  int FirstOf(const RecipeGroup&) const override { return 0; }
  const Recipe* Chosen() const override {
    auto row = PartAt(SelectEquipPart);
    if (!row) return nullptr;
    piece = {row->FunctionID, row->List, row->TypeName, row->GetItem, row->NeedLevel, row->Rate, row->NeedItemList};
    return &piece;
  }

  int shownGroup = -1, shownRank = 0;
  void OnUpdate() override {
    const int group = Rank() ? Rank()->FunctionID : -1, rank = Rank() ? Rank()->List : 0;
    if (group != shownGroup || rank != shownRank) {
      shownGroup = group;
      shownRank = rank;
      ShowParts();
    }
    RecipePage::OnUpdate();
  }

  std::vector<int> parts;  // the weapon of his own style first
  int tappedPart = CompoundEquipPartNone;  // he sees it in each rank that has it
  void ShowParts() {
    parts.clear();
    while (PartAt(int(parts.size()) + 1)) parts.push_back(int(parts.size()) + 1);
    auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(player->Get(prop::Faction));
    std::ranges::stable_partition(parts, [&](int part) {
      auto made = FindPiece(PartAt(part)->GetItem);
      return style && made && made->EquipType == "Weapon" && made->WeaponType == style->WeaponType;
    });
    const bool isThere = std::ranges::count(parts, tappedPart) > 0;
    SelectEquipPart = parts.empty() ? int(CompoundEquipPartNone) : isThere ? tappedPart : parts.front();
    SetActive(ui.parts, !parts.empty());
    ui.parts->ResumeInPlace(int(parts.size()));
    ShowAgain();
  }
  void ShowPart(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<CompoundEquipPartCell>()->ui;
    const int part = parts[size_t(index)];
    auto row = PartAt(part);
    SetPhoto(its.photo, row->Photo);
    SetText(its.name, GetLanguageText(row->TypeName));
    SetActive(its.chosen, part == SelectEquipPart);
    its.select->AddEventListener(PointerKind::Click, {this, [this, part](int, Ref<Node>) {
      SelectEquipPart = tappedPart = part;
      ui.parts->Refresh();
      ShowAgain();
    }});
  }
  void Ask(const Recipe& recipe) override { Send(MakeEquipment{recipe.FunctionID, recipe.List, int(SelectEquipPart)}); }

  void ShowRule(int, Ref<Node>) {
    if (const Recipe* recipe = Chosen())
      Explain(GameItemUtil::GetLanguageThenFormat("composite_equip_tips", {NeedsOf(*recipe)}));
  }
};
REGISTER(CompoundEquipUIPanel);
