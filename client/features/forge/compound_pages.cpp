#include <climits>

#include "features/forge/recipe_page.h"
#include "net/network_manager.h"
#include "records/recipes.h"

struct CompoundAdmissionUIPanelManifest {
  WIDGET(TriggerListener, oneKeyButton);
};

// Tickets and passes, one by one or for as long as there is something to make them of.
class CompoundAdmissionUIPanel : public RecipePage {
 public:
  CompoundAdmissionUIPanel() : RecipePage({.pause = 0.5f}) {}

 private:
  CompoundAdmissionUIPanelManifest ui;
  bool isOneKey = false;  // one after the other

  void Init() override {
    RecipePage::Init();
    ReadManifest(ui);
    SetBtnClick(ui.oneKeyButton, {this, [this](int, Ref<Node>) {
      SetOneKey(!isOneKey);
      if (isOneKey) MakeOne();
    }});
  }
  void Register() override {
    RecipePage::Register();
    ListenTo<TicketMade>();
  }
  void OnStart() override {
    SetOneKey(false);
    const auto [recipe] = Given<int>();
    Select(0, std::max(0, recipe));
  }
  std::vector<RecipeGroup> FindRecipes() const override {
    RecipeGroup all;
    auto table = ConfigManager::Get<CompositeTicketCfgLoader>();
    for (int i = 0; i < table->GetCount(); ++i) {
      auto row = table->GetValue(i);
      all.recipes.push_back({row->FunctionID, 0, row->FunctionName, row->GetItem, row->NeedLevel, row->Rate,
          row->NeedItemList, row->UpCapitalType, row->UpgradeCapitalValue});
    }
    return {std::move(all)};
  }
  void ShowRecipe(const Recipe& recipe) override {
    if (std::exchange(made_, recipe.FunctionID) != recipe.FunctionID) SetOneKey(false);
    RecipePage::ShowRecipe(recipe);
  }
  void Ask(const Recipe& recipe) override { Send(MakeTicket{recipe.FunctionID}); }
  void SetOneKey(bool on) {
    isOneKey = on;
    SetCaption(ui.oneKeyButton, GetLanguageText(on ? "PanelTextTools_120" : "PanelTextTools_123"));
  }
  void MakeOne() {
    if (!RecipePage::Compound()) SetOneKey(false);
  }
  bool Compound() override {
    SetOneKey(false);
    return RecipePage::Compound();
  }
  int made_ = 0;
  void OnMade() override {
    if (isOneKey) MakeOne();
  }
};
REGISTER(CompoundAdmissionUIPanel);

// Recipes of "composite_item_cfg": gems up to group 1000, then what is put together from torn pages.
class ItemRecipePage : public RecipePage {
 protected:
  ItemRecipePage(int from, int to, int view) : RecipePage({.views = {view}, .shownNeeds = 2}), from_(from), to_(to) {}
  void Register() override {
    RecipePage::Register();
    ListenTo<GemMade>();
  }
  void Ask(const Recipe& recipe) override { Send(MakeGem{recipe.FunctionID, recipe.List}); }

 private:
  std::vector<RecipeGroup> FindRecipes() const override {
    std::vector<RecipeGroup> groups;
    for (auto& [id, rows] : ConfigManager::Get<CompsiteItemCfgLoader>()->GetData()) {
      if (id < from_ || id > to_) continue;
      RecipeGroup& group = groups.emplace_back(RecipeGroup{rows.front().FunctionName, {}});
      for (const CompsiteItemCfg& row : rows)
        group.recipes.push_back(
            {row.FunctionID, row.List, row.ListName, row.GetItem, row.NeedLevel, row.Rate, row.NeedItemList});
    }
    return groups;
  }
  const int from_, to_;
};

// Opened with what shall be made, or as it was.
class CompoundGemUIPanel : public ItemRecipePage {
 public:
  CompoundGemUIPanel() : ItemRecipePage(0, 1000, VIEW_ID_EQUIP_BAG) {}

 private:
  void OnStart() override {
    const auto [product] = Given<int>();
    SelectProduct(product);
  }
};
REGISTER(CompoundGemUIPanel);

class CompoundQMSHTUIPanel : public ItemRecipePage {
 public:
  CompoundQMSHTUIPanel() : ItemRecipePage(1001, INT_MAX, VIEW_ID_QMSHT_BOX) {}

 private:
  void OnStart() override {
    const auto [page, product] = Given<std::string, int>();
    if (!SelectProduct(product)) SelectFirst();
  }
};
REGISTER(CompoundQMSHTUIPanel);
