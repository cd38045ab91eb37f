/*
 * Shows the soul recipes as a tree and picks the souls to spend by itself. ShowRecipe does the
 * main work: it shows price and needs, stores the picked souls in souls_ and whether they suffice
 * in itemEnough_, and works out the level of the result. Compound and Ask rely on these two fields
 * and don't search again, so ShowRecipe has to run after each change of the choice, the soul bags
 * or the currencies. Register connects it to the bags and currencies.
 */
#include "features/forge/recipe_page.h"
#include "net/network_manager.h"
#include "tables/formula_parser.h"
#include "tables/souls.h"
#include "things/things.h"
#include "ui/items/consume_helper.h"

struct CompoundSoulsUIPanelManifest {
  WIDGET(Text, needLevel);
  WIDGET(TriggerListener, exitButton);
};

// Makes a soul from other souls. Of each kind, it uses the one with most experience.
class CompoundSoulsUIPanel : public RecipeTree {
 public:
  CompoundSoulsUIPanel() : RecipeTree(VIEW_ID_EQUIP_BAG) { showsMarks_ = false; }

 private:
  static constexpr size_t places = 2;  // cells for souls; the first cell is for the price
  CompoundSoulsUIPanelManifest ui;
  // In the order of the recipe's needs. An entry's `thing` is null if no such soul was found.
  std::vector<CompoundUtils::Top> souls_;  // the souls that will be used
  bool itemEnough_ = false;

  void Init() override {
    RecipeTree::Init();
    ReadManifest(ui);
    SetBtnClick(ui.exitButton, {this, [this] { Close(); }});
    if (HasLines()) Tap({});
  }
  void OnStart() override { ShowRecipe(); }
  void Register() override {
    RecipeTree::Register();
    for (E_VIEW_ID_DEF bag : {VIEW_ID_SOUL_BAG, VIEW_ID_SOUL_BOX})
      Listen(bag, {this, &CompoundSoulsUIPanel::ShowRecipe});
    // The price's currency depends on the recipe, so the page listens to each currency in the
    // table instead of reconnecting with each choice.
    for (auto& [id, currency] : ConfigManager::Get<CapitalCfgLoader>()->GetData())
      Listen(MainPlayer(), currency.CapitalProp, {this, &CompoundSoulsUIPanel::ShowRecipe});
    ListenTo<SoulMade>();
  }
  std::vector<RecipeGroup> FindRecipes() const override {
    std::vector<RecipeGroup> groups;
    const auto table = ConfigManager::Get<CompositeSoulCfgLoader>();
    for (auto& [id, rows] : table->GetData()) {
      auto first = table->Find(id, 1);
      RecipeGroup& group = groups.emplace_back(RecipeGroup{first ? first->FunctionName : "", {}});
      for (const CompsiteSoulCfg& row : rows)
        group.recipes.push_back({row.FunctionID, row.List, row.ListName, row.GetItem, row.NeedLevel, row.Rate,
            row.NeedSoulList, row.NeedCapital, row.NeedNum});
    }
    return groups;
  }

  void ShowRecipe() override {
    LockAll();
    // chosen_ can be set without a recipe behind it; then the texts show dashes and the cells stay
    // locked.
    if (!chosen_) return;
    const Recipe* recipe = Chosen();
    SetText(page_.succeedText, recipe ? Format("{0}%", {recipe->rate}) : "-");
    SetText(ui.needLevel, recipe ? std::to_string(recipe->level) : "-");
    if (!recipe) return;
    ShowResult(recipe->makes);
    cells_[0]->SetItemLock(false);
    if (auto currency = GameItemUtil::GetCapitalCfg(recipe->currency)) cells_[0]->SetIcon(currency->Photo);
    cells_[0]->SetNumber(HaveAndNeed(GameItemUtil::GetCapitalNum(recipe->currency), recipe->price));

    souls_.clear();
    itemEnough_ = true;
    int64_t experience = 0;
    // Needs beyond the second are neither shown nor checked, which matches MakeSoul with its two
    // souls. Need i goes to cell i + 1, after the price.
    for (size_t i = 0; i < std::min(places, recipe->needs.size()); ++i) {
      const CompoundItem& need = recipe->needs[i];
      // The reference is good for this pass only, because the next emplace_back may move the
      // elements.
      const auto& best =
          souls_.emplace_back(CompoundUtils::FindItemTopExp(need.id, {VIEW_ID_SOUL_BOX, VIEW_ID_SOUL_BAG}));
      const Ref<CompoundItemCell>& cell = cells_[i + 1];
      cell->SetItemLock(false);
      cell->SetItemDes(need.id);
      cell->SetNumber(HaveAndNeed(best.count, need.count));
      cell->SetLevel(best.thing ? best.thing->Get(prop::Level) : 1);
      if (best.thing) experience += best.thing->Get(prop::Exp);
      itemEnough_ &= best.count >= need.count;
    }
    auto soul = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(recipe->makes);
    if (!soul) return;
    result_->SetProp1(soul->AddProp0);
    result_->SetProp2(soul->AddProp1);
    // The level counts the experience of the picked souls, so it is shown only when these suffice.
    if (itemEnough_) result_->SetLevel(LevelWith(experience, *soul));
  }
  // Spends the experience level by level, starting at 1; the formula gets the level to be reached.
  // If level 2 takes 100 and level 3 takes 200, then 250 pays for level 2, leaves 150 and gives 2.
  // A cost below 1 also ends the climb, as a formula that stays at 0 would otherwise never stop
  // the loop.
  static int LevelWith(int64_t experience, const SoulMainCfg& soul) {
    for (int level = 1;; ++level) {
      const float takes = FormulaParserManager::CalcFormula({{"Level", float(level + 1)}}, soul.UpgradeExp);
      if (takes < 1 || takes > float(experience)) return level;
      experience -= int64_t(takes);
    }
  }

  void Compound() override {
    const Recipe* recipe = Chosen();
    if (!recipe) return;
    // Reports the first obstacle only: level, then souls, then price.
    if (!IsReady(recipe->level)) CompoundUtils::ErrorMessage(E_COMPOUND_FAILD_ENUM_LEVEL, recipe->currency);
    else if (!itemEnough_) CompoundUtils::ErrorMessage(E_COMPOUND_FAILD_ENUM_ITEM, recipe->currency);
    else if (GameItemUtil::GetCapitalNum(recipe->currency) < recipe->price)
      CompoundUtils::ErrorMessage(E_COMPOUND_FAILD_ENUM_MONEY, recipe->currency);
    else Ask(*recipe);
  }
  void Ask(const Recipe& recipe) override {
    // A place without a soul is sent as an empty ChosenSoul, so the request has two entries even
    // for a recipe with one need.
    const auto at = [this](size_t i) {
      return i < souls_.size() && souls_[i].thing ? ChosenSoul{souls_[i].view, souls_[i].thing} : ChosenSoul();
    };
    Send(MakeSoul{recipe.FunctionID, recipe.List, at(0), at(1)});
  }
  void ShowMade(const Recipe& recipe) override { StartProgress({.both = !recipe.needs.empty(), .shines = false}); }
};
REGISTER(CompoundSoulsUIPanel);
