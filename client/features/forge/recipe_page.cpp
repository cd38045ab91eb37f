/*
 * Turns recipes into what the player sees and back into a request: cells draw one item each, a
 * page fills them and runs the progress bar, and the tree adds groups that fold open. A tap on a
 * line goes through Tap and ShowTree to OnTapped, which shows the recipe by default. The button
 * leads to Compound, which checks selection, level and materials before it calls Ask, and OnAnswer
 * then redraws the page. The tree's state is chosen_ and open_; lines_ is rebuilt from them, so a
 * change to either needs ShowTree to become visible. Init must come first, because it finds the
 * cells that the rest uses.
 */
#include "features/forge/recipe_page.h"

#include "platform/widgets/layout.h"
#include "tables/property_texts.h"
#include "things/things.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/tree_lines.h"

REGISTER(CompoundItemCell);
REGISTER(CompoundEquipItemCell);
REGISTER(CompoundGemCell);
REGISTER(CompoundQMSHTCell);

// ---- the cell of an item

void CompoundItemCell::Init() {
  constexpr int arrived = 8000011;
  // The second effect hangs on the end of the tween that SetEffect starts, so a cell without a
  // tween shows only the first one.
  if (ui.tween)
    ui.tween->finished.AddOnce({this, [this] { PlayUIEffect(arrived, effect, SortTypeEnum::FRONT, true); }});
}
void CompoundItemCell::SetEffect() {
  constexpr int begins = 8000002;
  if (effect) effect->SetLocalPosition({});
  PlayUIEffect(begins, effect, SortTypeEnum::FRONT, true);
  if (ui.tween) ui.tween->Play();
}

// Clears the item and hides the number even when it unlocks, so the order is SetItemLock, then
// SetItemDes, then SetNumber. The other way round, the cell would lose its tips and its count.
void CompoundItemCell::SetItemLock(bool isLocked) {
  SetActive(ui.lock, isLocked);
  SetActive(ui.item, !isLocked);
  ShowNumber(false);
  thing_ = 0;
}
void CompoundItemCell::SetItemDes(int thing) {
  thing_ = thing;
  const ItemLook look = FindDropLook(thing);
  FillSlot({ui.icon, ui.bg, ui.frame, {}, {}, ui.star}, look);
  SetRankNum(ui.rank, look.rank);
  SetActive(ui.star, look.star > 0);
  SetText(ui.name, GameItemUtil::GetItemName(thing));
  SetActive(ui.level, false);
  // ShowProperty writes nothing for a value of 0, so the texts of the previous item would stay
  // without this. SetLevel and SetProp1 must therefore follow SetItemDes.
  for (const char* property : {"equip/property1", "equip/property2"}) SetText({node, property}, "");
}
void CompoundItemCell::SetNumber(const std::string& text) {
  SetText(ui.count, text);
  ShowNumber(true);
}
void CompoundItemCell::SetLevel(int level) {
  SetText(ui.level, Format("lv.{0}", {level}));
  SetActive(ui.level, true);
}
void CompoundItemCell::EquipItemClick() {
  // SetItemLock has set thing_ to 0, so a tap on a locked cell does nothing.
  if (thing_ > 0) TipsUtil::OnlyShowTipsByID(thing_);
}
void CompoundItemCell::ShowProperty(const char* path, int packed) {
  if (packed > 0)
    SetText({node, path},
        Format("{0}:{1}",
            {GameItemUtil::GetPropertyLanguage(packed).value_or(""), GameItemUtil::GetProStr(int64_t(packed))}));
}

// Locking and unlocking both end the state that SetSelectEquip has set, so the mark can't stay on
// top of a piece or a lock.
void CompoundEquipItemCell::SetItemLock(bool isLocked) {
  CompoundItemCell::SetItemLock(isLocked);
  SetActive(selectMark, false);
}
void CompoundEquipItemCell::SetSelectNetObject(const Ref<NetObject>& piece) {
  SetItemLock(false);
  SetItemDes(piece->ConfigID());
}
void CompoundEquipItemCell::SetSelectEquip() {
  SetActive(ui.lock, false);
  SetActive(ui.item, false);
  SetActive(selectMark, true);
}

// ---- pages with recipes

void RecipePage::Init() {
  ReadManifest(page_);
  result_ = page_.result->node->GetBelow<CompoundItemCell>();
  result_->Begin();
  // A page that has filled cells_ before this call keeps its own. Otherwise each child of `needs`
  // must contain a cell, in the order in which the needs are listed.
  if (cells_.empty())
    for (auto& place : page_.needs->node->Children()) cells_.push_back(place->GetBelow<CompoundItemCell>());
  for (auto& cell : cells_) cell->Begin();
  SetBtnClick(page_.compoundButton, {this, [this] { Compound(); }});
  StopProgress();
}
void RecipePage::LockAll() {
  result_->SetItemLock(true);
  for (auto& cell : cells_) cell->SetItemLock(true);
}
void RecipePage::ShowResult(int thing) {
  result_->SetItemLock(false);
  result_->SetItemDes(thing);
}
// With four cells and two needs, cells 0 and 1 show items while 2 and 3 are locked. Needs beyond
// the last cell aren't drawn, though FindMissing still checks them.
void RecipePage::ShowNeeds(const std::vector<CompoundItem>& list) {
  for (size_t i = 0; i < cells_.size(); ++i) {
    cells_[i]->SetItemLock(i >= list.size());
    if (i >= list.size()) continue;
    cells_[i]->SetItemDes(list[i].id);
    cells_[i]->SetNumber(HaveAndNeed(Has(list[i].id), list[i].count));
  }
}
// The result points into `list`, so it is valid only as long as the list is.
const CompoundItem* RecipePage::FindMissing(const std::vector<CompoundItem>& list) const {
  const auto missing =
      std::ranges::find_if(list, [this](const CompoundItem& need) { return Has(need.id) < need.count; });
  return missing == list.end() ? nullptr : &*missing;
}

void RecipePage::StartProgress(const Progress& progress) {
  constexpr int made = 8000061;
  // Ends a bar that is still running, without its message and without OnProgressEnd, so two
  // routines don't fill the same parts.
  StopProgress();
  if (!node->IsActive()) return;
  SetActive(page_.leftProgress, true);
  // Fill writes to both parts in any case; hiding the right one is what makes the bar one-sided.
  SetActive(page_.rightProgress, progress.both);
  if (progress.shines) PlayUIEffect(made, page_.effect, SortTypeEnum::FRONT, true);
  StartRoutine(Fill(progress), "Fill");
}
void RecipePage::StopProgress() {
  StopRoutine("Fill");
  for (auto& part : {page_.leftProgress, page_.rightProgress}) {
    part->fillAmount = 0;
    SetActive(part, false);
  }
}
// Takes its argument by value, because the routine lives on after StartProgress has returned and a
// reference to a temporary would dangle.
Routine RecipePage::Fill(Progress progress) {
  constexpr int steps = 10;
  // Step 3 sets the parts to 0.3, and the bar is full after ten waits of 0.01 seconds.
  for (int step = 1; step <= steps; ++step) {
    co_await Seconds(0.01f);
    for (auto& part : {page_.leftProgress, page_.rightProgress}) part->fillAmount = float(step) / steps;
  }
  GameItemUtil::ShowSystemMessageByLanguage("Composite_1");
  co_await Seconds(progress.pause);
  for (auto& part : {page_.leftProgress, page_.rightProgress}) SetActive(part, false);
  OnProgressEnd();
}

// ---- pages with groups of recipes

void CompoundGemCell::SetSubButton(bool isRecipe, const std::string& name) {
  isRecipe_ = isRecipe;
  if (const float height = isRecipe ? recipeHeight : groupHeight; height > 0)
    node->GetOrAdd<LayoutElement>()->preferred = Vec2(-1, height);
  // A cell in the list is used again for other lines, so all four looks go off first. SelectButton
  // touches only the pair that fits isRecipe_ and then leaves exactly one visible.
  for (auto& look : {ui.outer_select, ui.outer_no, ui.within_select, ui.within_no}) {
    SetActive(look, false);
    SetText({look->node, "Text"}, name);
  }
  SelectButton(false);
}
void CompoundGemCell::SelectButton(bool isSelected) {
  SetActive(isRecipe_ ? ui.within_select : ui.outer_select, isSelected);
  SetActive(isRecipe_ ? ui.within_no : ui.outer_no, !isSelected);
}
void CompoundGemCell::Mark(bool isOpen) {
  SetActive({ui.outer_select->node, "collect"}, isOpen);
  SetActive({ui.outer_select->node, "release"}, !isOpen);
}

const Recipe* RecipeGroup::First() const {
  const auto first = std::ranges::find(recipes, 1, &Recipe::List);
  return first == recipes.end() ? nullptr : &*first;
}

void RecipeTree::Init() {
  RecipePage::Init();
  ReadManifest(tree_);
  groups_ = FindRecipes();
  tree_.tree->SetHandler({this, &RecipeTree::ShowLine});
  ShowTree();
}
void RecipeTree::ShowTree() {
  const std::vector<Line> before = std::exchange(lines_, {});
  // Three groups with group 1 open and two recipes in it give {0}, {1}, {1, 0}, {1, 1}, {2}. An
  // open_ of -1 matches no group, so only the groups remain.
  for (size_t group = 0; group < groups_.size(); ++group) {
    lines_.push_back({group});
    if (open_ == int(group))
      for (int recipe = 0; recipe < int(groups_[group].recipes.size()); ++recipe) lines_.push_back({group, recipe});
  }
  const Line at = chosen_.value_or(Line());
  ResumeTree(*tree_.tree, before, lines_, at, {at.group});
}
void RecipeTree::ShowLine(Ref<LoopViewPoolCell> cell, int index) {
  const Line line = lines_.at(size_t(index));
  const auto button = cell.As<CompoundGemCell>();
  const RecipeGroup& group = groups_[line.group];
  // A chosen recipe highlights its group too: with {1, 0} chosen, both {1, 0} and {1, -1} count as
  // chosen.
  const bool isGroup = line.recipe < 0, isOpen = open_ == int(line.group),
             isChosen = chosen_ && (line == *chosen_ || line == Line{chosen_->group});
  button->SetSubButton(!isGroup, GetLanguageText(isGroup ? group.name : group.recipes[size_t(line.recipe)].name));
  button->SelectButton(isChosen);
  if (showsMarks_) isOpen ? button->ShowButton() : button->HideButton();
  // The handler keeps a copy of the line, because Tap rebuilds lines_ and a reference into it
  // would dangle.
  ButtonOn(cell->node)->AddEventListener(PointerKind::Click, {this, [this, line] { Tap(line); }});
}
// A tap on closed group 2 sets open_ to 2, and a second tap sets it to -1. A tap on a recipe keeps
// its group open and reports `opens` as false.
void RecipeTree::Tap(const Line& line) {
  const bool isGroup = line.recipe < 0, opens = isGroup && open_ != int(line.group);
  chosen_ = line;
  open_ = isGroup && !opens ? -1 : int(line.group);
  ShowTree();
  OnTapped(opens);
}
void RecipeTree::Choose(const Line& line) {
  chosen_ = line;
  open_ = int(line.group);
  ShowTree();
  ShowRecipe();
}
std::optional<RecipeTree::Line> RecipeTree::FindProduct(int thing) const {
  for (size_t group = 0; group < groups_.size(); ++group) {
    // The group comes before its recipes, so a product of recipe number 1 is found as the group's
    // line. Chosen gives nothing for that line, but ChosenRow gives the recipe.
    if (const Recipe* first = groups_[group].First(); first && first->makes == thing) return Line{group};
    const auto& recipes = groups_[group].recipes;
    const auto found = std::ranges::find(recipes, thing, &Recipe::makes);
    if (found != recipes.end()) return Line{group, int(found - recipes.begin())};
  }
  return std::nullopt;
}
const Recipe* RecipeTree::Chosen() const { return chosen_ && chosen_->recipe >= 0 ? ChosenRow() : nullptr; }
const Recipe* RecipeTree::ChosenRow() const {
  if (!chosen_) return nullptr;
  const RecipeGroup& group = groups_[chosen_->group];
  return chosen_->recipe < 0 ? group.First() : &group.recipes[size_t(chosen_->recipe)];
}

void RecipeTree::ShowRecipe() {
  if (!chosen_) return;
  const Recipe* recipe = Chosen();
  // Everything is locked first, so a selected group, for which Chosen returns null, leaves only
  // locks and a dash.
  LockAll();
  SetText(page_.succeedText, recipe ? Format("{0}%", {recipe->rate}) : "-");
  if (!recipe) return;
  ShowResult(recipe->makes);
  ShowNeeds(recipe->needs);
}
void RecipeTree::Compound() {
  const Recipe* recipe = Chosen();
  if (!recipe) return;
  if (!IsReady(recipe->level)) return CompoundUtils::ErrorMessage(E_COMPOUND_FAILD_ENUM_LEVEL);
  if (const CompoundItem* missing = FindMissing(recipe->needs)) {
    TipsUtil::OnlyShowTipsByID(missing->id);
    return CompoundUtils::ErrorMessage(E_COMPOUND_FAILD_ENUM_ITEM);
  }
  Ask(*recipe);
}
void RecipeTree::OnAnswer(const MakeOutcome& outcome) {
  if (outcome.result != MakeOutcome::Made) {
    // After a failure, `group` carries the error code and not the group of a recipe.
    CompoundUtils::ErrorMessage(E_COMPOUND_FAILD_ENUM(outcome.group));
    return ShowRecipe();
  }
  // The player may have selected something else since the request, and then the answer starts no
  // bar here. ChosenRow lets a selected group match through its First.
  const Recipe* recipe = ChosenRow();
  if (!recipe || recipe->FunctionID != outcome.group || recipe->List != outcome.recipe) return;
  ShowMade(*recipe);
  ShowRecipe();
}
