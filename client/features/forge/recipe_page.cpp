#include "features/forge/recipe_page.h"

#include "net/things_in.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/lists/tree_lines.h"

REGISTER(CompoundGemCell);

void RecipePage::Init() {
  ReadManifest(page);
  groups_ = FindRecipes();
  page.tree->SetHandler({this, &RecipePage::ShowLine});
  SetBtnClick(page.compoundButton, {this, [this](int, Ref<Node>) { Compound(); }});
  SetActive(page.progress, false);
  SelectFirst();
}
void RecipePage::Register() {
  for (int view : habits_.views) Listen(E_VIEW_ID_DEF(view), {this, &RecipePage::Show});
  for (auto& [id, currency] : ConfigManager::Get<CapitalCfgLoader>()->GetData())
    Listen(MainPlayer(), currency.CapitalProp, {this, &RecipePage::Show});
}

// ---- the recipes

void RecipePage::ShowTree() {
  const std::vector<Line> before = std::exchange(lines_, {});
  for (size_t group = 0; group < groups_.size(); ++group) {
    const bool isNamed = !groups_[group].name.empty();
    if (isNamed) lines_.push_back({group, -1});
    if (!isNamed || open_ == int(group))
      for (int recipe = 0; recipe < int(groups_[group].recipes.size()); ++recipe) lines_.push_back({group, recipe});
  }
  ResumeTree(*page.tree, before, lines_, chosen_, {chosen_.group, -1});
}
void RecipePage::ShowLine(Ref<LoopViewPoolCell> cell, int index) {
  const Line line = lines_.at(size_t(index));
  auto& its = cell.As<CompoundGemCell>()->ui;
  const bool isGroup = line.recipe < 0, isOpen = open_ == int(line.group);
  SetActive(its.group, isGroup);
  SetActive(its.recipe, !isGroup);
  if (isGroup) {
    SetText(its.group, GetLanguageText(groups_[line.group].name));
  } else {
    SetText(its.recipe, GetLanguageText(groups_[line.group].recipes[size_t(line.recipe)].name));
  }
  SetActive(its.collect, isGroup && isOpen);
  SetActive(its.release, isGroup && !isOpen);
  SetActive(its.chosen, line.group == chosen_.group && line.recipe == chosen_.recipe);
  its.select->AddEventListener(
      PointerKind::Click, {this, [this, line](int, Ref<Node>) { Select(line.group, line.recipe); }});
}
void RecipePage::Select(size_t group, int recipe) {
  if (group >= groups_.size()) return;
  if (recipe < 0 && open_ != int(group)) {
    open_ = int(group);
    recipe = FirstOf(groups_[group]);
  } else open_ = recipe < 0 ? -1 : int(group);
  chosen_ = {group, recipe};
  madeAt_ = 0;
  SetActive(page.progress, false);
  ShowTree();
  ShowAgain();
}
// The first one that can be made; else the first of all.
void RecipePage::SelectFirst() {
  for (size_t group = 0; group < groups_.size(); ++group)
    for (size_t recipe = 0; recipe < groups_[group].recipes.size(); ++recipe)
      if (CanMake(groups_[group].recipes[recipe])) return Select(group, int(recipe));
  const auto any = std::ranges::find_if(groups_, [](const RecipeGroup& group) { return !group.recipes.empty(); });
  if (any != groups_.end()) Select(size_t(any - groups_.begin()), 0);
}
bool RecipePage::CanMake(const Recipe& recipe) const {
  return player->Get(prop::Level) >= recipe.level &&
      (recipe.price == 0 || CountOf(CapitalType(recipe.currency)) >= recipe.price) &&
      std::ranges::all_of(recipe.needs, [&](const CompoundItem& need) { return Has(need.id) >= need.count; });
}
std::string RecipePage::NeedsOf(const Recipe& recipe) const {
  std::string lines;
  for (const CompoundItem& need : recipe.needs)
    lines +=
        GameItemUtil::GetItemName(need.id) + " " + std::to_string(need.count) + GetLanguageText("text_ui_count") + "\n";
  return lines;
}
bool RecipePage::SelectWhere(const std::function<bool(const Recipe&)>& fits) {
  for (size_t group = 0; group < groups_.size(); ++group)
    for (size_t recipe = 0; recipe < groups_[group].recipes.size(); ++recipe)
      if (fits(groups_[group].recipes[recipe])) {
        Select(group, int(recipe));
        return true;
      }
  return false;
}
const Recipe* RecipePage::Chosen() const {
  const bool is = chosen_.group < groups_.size() && chosen_.recipe >= 0 &&
      size_t(chosen_.recipe) < groups_[chosen_.group].recipes.size();
  return is ? &groups_[chosen_.group].recipes[size_t(chosen_.recipe)] : nullptr;
}

// ---- the chosen one

void RecipePage::Show() {
  const Recipe* recipe = Chosen();
  SetActive(page.recipe, recipe);
  SetActive(page.choose, !recipe);
  if (recipe) ShowRecipe(*recipe);
}
void RecipePage::ShowRecipe(const Recipe& recipe) {
  ShowItem(page.result, recipe.makes);
  SetText(page.resultName, GameItemUtil::GetItemName(recipe.makes));
  SetText(page.resultNote,
      player->Get(prop::Level) < recipe.level ? GameItemUtil::GetLanguageThenFormat("recipe_level", {recipe.level})
                                              : "");
  const auto slots = SlotsOf(page.needs->node, int(std::min(habits_.shownNeeds, recipe.needs.size())));
  for (size_t i = 0; i < slots.size() && i < recipe.needs.size(); ++i)
    ShowItem(slots[i], FindLook(recipe.needs[i].id), HaveAndNeed(Has(recipe.needs[i].id), recipe.needs[i].count));
  SetLanguageTextFormat(
      page.succeedText, recipe.rate < 100 ? "recipe_chance" : "refine_chance", {std::to_string(recipe.rate) + "%"});
  SetActive(page.price->node->Parent(), recipe.price > 0);
  ShowCost(page.price, {{CapitalType(recipe.currency), recipe.price}});
}

// ---- asked

E_COMPOUND_FAILD_ENUM RecipePage::Check(const Recipe* recipe) const {
  if (!recipe) return E_COMPOUND_FAILD_ENUM_UNKNOW;
  if (player->Get(prop::Level) < recipe->level) return E_COMPOUND_FAILD_ENUM_LEVEL;
  const bool canPay = recipe->price == 0 || CountOf(CapitalType(recipe->currency)) >= recipe->price;
  if (!canPay && !habits_.moneyLast) return E_COMPOUND_FAILD_ENUM_MONEY;
  for (const CompoundItem& need : recipe->needs) {
    if (Has(need.id) >= need.count) continue;
    if (habits_.tellsMissing) TipsUtil::OnlyShowTipsByID(need.id);
    return E_COMPOUND_FAILD_ENUM_ITEM;
  }
  return canPay ? E_COMPOUND_FAILD_ENUM_NONE : E_COMPOUND_FAILD_ENUM_MONEY;
}
bool RecipePage::TellWorn(const std::function<bool(const NetObject&)>& fits) {
  const auto found = ThingsIn({VIEW_ID_EQUIP, VIEW_ID_WEAPON_BOX}, [&](auto& piece) { return fits(*piece); });
  if (!found.empty())
    GameItemUtil::ShowSystemMessageByLanguage(
        "recipe_takes_none_worn", {GameItemUtil::GetItemName(found.front()->ConfigID())});
  return !found.empty();
}
bool RecipePage::Compound() {
  const Recipe* recipe = Chosen();
  if (const auto failure = Check(recipe); failure != E_COMPOUND_FAILD_ENUM_NONE) {
    const auto isMissing = [&](const NetObject& piece) {
      return std::ranges::any_of(recipe->needs,
          [&](const CompoundItem& need) { return need.id == piece.ConfigID() && Has(need.id) < need.count; });
    };
    if (failure == E_COMPOUND_FAILD_ENUM_ITEM && TellWorn(isMissing)) return false;
    CompoundUtils::ErrorMessage(failure, recipe && habits_.moneyLast ? recipe->currency : -1);
    return false;
  }
  Ask(*recipe);
  return true;
}

// ---- answered

void RecipePage::OnAnswer(const MakeOutcome& outcome) {
  Answered();
  if (!outcome.succeeds) {
    CompoundUtils::ErrorMessage(E_COMPOUND_FAILD_ENUM(outcome.group));
    return OnFailed();
  }
  const Recipe* recipe = Chosen();
  if (recipe && recipe->FunctionID == outcome.group && outcome.recipe.value_or(recipe->List) == recipe->List)
    ShowMade();
}
void RecipePage::ShowMade() {
  constexpr int made = 8000061;
  PlayUIEffect(made, page.effect, SortTypeEnum::FRONT, true);
  SetActive(page.progress, true);
  SetSlider(page.progress, 0);
  madeAt_ = FrameClock::Now();
}
void RecipePage::OnUpdate() {
  if (std::exchange(changed_, false)) Show();
  if (madeAt_ == 0) return;
  constexpr float fills = 0.1f;  // seconds
  const auto passed = float(FrameClock::Now() - madeAt_);
  if (page.progress->value < 1) {
    SetSlider(page.progress, std::min(1.0f, passed / fills));
    if (passed >= fills) GameItemUtil::ShowSystemMessageByLanguage("Composite_1");
  } else if (passed >= fills + habits_.pause) {
    madeAt_ = 0;
    SetActive(page.progress, false);
    OnMade();
  }
}
