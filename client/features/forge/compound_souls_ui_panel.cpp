#include "features/forge/recipe_page.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "tables/formula_parser.h"
#include "tables/property_texts.h"
#include "tables/souls.h"
#include "ui/items/consume_helper.h"
#include "ui/items/item_slot.h"

// Souls from souls: of each kind the one with the most experience goes into the new one.
class CompoundSoulsUIPanel : public RecipePage {
 public:
  CompoundSoulsUIPanel()
      : RecipePage({.views = {VIEW_ID_SOUL_BOX, VIEW_ID_SOUL_BAG},
            .shownNeeds = 2,
            .tellsMissing = false,
            .moneyLast = true}) {}

 private:
  static constexpr size_t places = 2;
  void Register() override {
    RecipePage::Register();
    ListenTo<SoulMade>();
  }
  std::vector<RecipeGroup> FindRecipes() const override {
    std::vector<RecipeGroup> groups;
    for (auto& [id, rows] : ConfigManager::Get<CompositeSoulCfgLoader>()->GetData()) {
      RecipeGroup& group = groups.emplace_back(RecipeGroup{rows.front().FunctionName, {}});
      for (const CompsiteSoulCfg& row : rows)
        group.recipes.push_back({row.FunctionID, row.List, row.ListName, row.GetItem, row.NeedLevel, row.Rate,
            row.NeedSoulList, row.NeedCapital, row.NeedNum});
    }
    return groups;
  }
  // of equals one that isn't worn
  static CompoundUtils::Top Best(int soul) {
    return CompoundUtils::FindItemTopExp(soul, {VIEW_ID_SOUL_BAG, VIEW_ID_SOUL_BOX});
  }
  int64_t Has(int soul) const override { return Best(soul).count; }

  void ShowRecipe(const Recipe& recipe) override {
    RecipePage::ShowRecipe(recipe);
    auto soul = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(recipe.makes);
    if (!soul) return;
    std::string note;
    if (player->Get(prop::Level) < recipe.level)
      note = GameItemUtil::GetLanguageThenFormat("recipe_level", {recipe.level}) + "   ";
    for (int packed : {soul->AddProp0, soul->AddProp1})
      if (packed > 0)
        if (auto line = GameItemUtil::GetPropertyFullFormat(packed, "{0}:{1}", 1)) note += *line + "   ";
    if (const int level = LevelOf(recipe, *soul)) note += "lv." + std::to_string(level);
    SetText(page.resultNote, note);
    const auto slots = SlotsOf(page.needs->node, int(std::min(places, recipe.needs.size())));
    for (size_t i = 0; i < slots.size(); ++i) {  // a raised one can be told by its level
      const auto best = Best(recipe.needs[i].id);
      const int its = best.thing ? best.thing->Get(prop::Level) : 0;
      const std::string count = HaveAndNeed(best.count, recipe.needs[i].count);
      ShowItem(slots[i], FindLook(recipe.needs[i].id), its > 1 ? Format("lv.{0} {1}", {its, count}) : count);
    }
  }
  // All that go into it: of each kind the chosen one, then the plainest, and worn ones last.
  static std::vector<Ref<NetObject>> SoulsFor(const Recipe& recipe) {
    std::vector<Ref<NetObject>> souls;
    for (size_t i = 0; i < std::min(places, recipe.needs.size()); ++i) {
      const CompoundItem& need = recipe.needs[i];
      const Ref<NetObject> best = Best(need.id).thing;
      auto others = ThingsIn({VIEW_ID_SOUL_BAG, VIEW_ID_SOUL_BOX},
          [&](auto& soul) { return soul->ConfigID() == need.id && soul != best; });
      std::ranges::stable_sort(others, {},
          [](const Ref<NetObject>& soul) { return std::pair(soul->ID() == VIEW_ID_SOUL_BOX, soul->Get(prop::Exp)); });
      others.resize(std::min(others.size(), size_t(std::max(0, need.count - 1))));
      if (best) souls.push_back(best);
      souls.insert(souls.end(), others.begin(), others.end());
    }
    return souls;
  }
  // With the experience of all that goes into it; 0 while something is missing.
  static int LevelOf(const Recipe& recipe, const SoulMainCfg& soul) {
    int64_t experience = 0;
    for (size_t i = 0; i < std::min(places, recipe.needs.size()); ++i) {
      const auto best = Best(recipe.needs[i].id);
      if (best.count < recipe.needs[i].count || !best.thing) return 0;
    }
    for (const Ref<NetObject>& used : SoulsFor(recipe)) {
      auto kind = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(used->ConfigID());
      // a soul that was raised with another currency passes on no experience: its money comes back
      if (kind && kind->UpCapitalType == soul.UpCapitalType) experience += used->Get(prop::Exp);
    }
    int level = 1;
    for (;; ++level) {
      const float needs = FormulaParserManager::CalcFormula({{"Level", float(level + 1)}}, soul.UpgradeExp);
      if (needs < 1 || needs > float(experience)) return level;
      experience -= int64_t(needs);
    }
  }

  void Ask(const Recipe& recipe) override {
    std::vector<Ref<NetObject>> souls;
    for (size_t i = 0; i < std::min(places, recipe.needs.size()); ++i)
      if (const auto best = Best(recipe.needs[i].id); best.thing) souls.push_back(best.thing);
    const auto at = [&](size_t i) { return i < souls.size() ? ChosenSoul{souls[i]->ID(), souls[i]} : ChosenSoul(); };
    Send(MakeSoul{recipe.FunctionID, recipe.List, at(0), at(1)});
  }
};
REGISTER(CompoundSoulsUIPanel);
