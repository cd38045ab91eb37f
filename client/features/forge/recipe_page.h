#pragma once  // To build a page on which things are made of others: RecipePage, RecipeTree, CompoundItemCell, the part recipe_page
#include "records/recipes.h"
#include "tables/recipes.h"
#include "things/compound_utils.h"
#include "ui/motion/simple_tween.h"
#include "ui/panel.h"

struct CompoundItemCellManifest {
  WIDGET(Rect, lock);
  WIDGET(Rect, item);
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Rect, star);
  WIDGET(Text, rank);
  WIDGET(Text, name);
  WIDGET(Text, count);
  WIDGET(Text, level);
  WIDGET(SimpleTween, tween);
};

// What goes into something, or comes of it; a lock where there is nothing.
class CompoundItemCell : public CellOf<CompoundItemCellManifest> {
 public:
  FIELD(Ref<Node>, effect);  // where it shines

  virtual void SetItemLock(bool isLocked);
  void SetItemDes(int thing);
  void SetIcon(const std::string& sprite) { SetPhoto(ui.icon, sprite); }
  void SetNumber(const std::string& text);
  void SetNumberActivie(bool isShown) { SetActive(ui.count, isShown); }
  void SetLevel(int level);
  void SetProp1(int packed) { ShowProperty("equip/property1", packed); }
  void SetProp2(int packed) { ShowProperty("equip/property2", packed); }
  void SetEffect();  // lasting

 private:
  HANDLER(EquipItemClick);
  void EquipItemClick();
  void Init() override;
  void ShowProperty(const char* path, int packed);
  int thing_ = 0;
};

// The same for a piece to wear, with its stars and its rank.
class CompoundEquipItemCell : public CompoundItemCell {
 public:
  FIELD(Ref<Node>, selectMark);  // instead of a piece: one is to be chosen

  void SetItemLock(bool isLocked) override;
  void SetSelectNetObject(const Ref<NetObject>& piece);  // lasting
  void SetSelectEquip();  // lasting
};

struct RecipePageManifest {
  WIDGET(Rect, result);  // a CompoundItemCell
  WIDGET(Rect, needs);  // a CompoundItemCell for each of what it takes
  WIDGET(Text, succeedText);
  WIDGET(TriggerListener, compoundButton);
  WIDGET(Image, leftProgress);
  WIDGET(Image, rightProgress);
  WIDGET(Rect, effect);
};

// A page on which things are made of others. The server makes them; the page counts what there is, says what is
// missing, and shows how far it has come.
class RecipePage : public UIBase {
 protected:
  explicit RecipePage(int bag) : bag_(bag) {}
  void Init() override;
  void Register() override {
    Listen(E_VIEW_ID_DEF(bag_), {this, [this] { ShowRecipe(); }});
  }
  virtual void ShowRecipe() = 0;  // the chosen one
  virtual void Compound() = 0;
  template <IsMessage Made>
  void ListenTo() {  // for Register: the server's answer
    Listen<Made>({this, [this](const Made& made) { OnAnswer(made.outcome); }});
  }
  virtual void OnAnswer(const MakeOutcome& outcome) = 0;

  void LockAll();
  void ShowResult(int thing);
  void ShowNeeds(const std::vector<CompoundItem>& list);  // as many as there are cells for
  int Has(int thing) const { return CompoundUtils::FindItemCount(thing, {bag_}); }
  bool IsReady(int level) const { return MainPlayer()->Get(prop::Level) >= level; }
  const CompoundItem* FindMissing(const std::vector<CompoundItem>& list) const;

  struct Progress {
    bool both = true;  // parts of the bar
    float pause = 2;  // seconds that it stands there full
    bool shines = true;
  };
  void StartProgress(const Progress& progress);
  void StopProgress();
  void OnDisable() override { StopProgress(); }
  virtual void OnProgressEnd() {}

  RecipePageManifest page;
  Ref<CompoundItemCell> result;
  std::vector<Ref<CompoundItemCell>> cells;  // of what it takes; those in `needs`, unless a page has its own

 private:
  Routine Fill(Progress progress);
  const int bag_;
};

struct Recipe {
  int FunctionID = 0, List = 0;
  std::string name;  // a language key
  int makes = 0, level = 0, rate = 0;  // a thing, the player's level that it takes, percent
  std::vector<CompoundItem> needs;
  int currency = 0, price = 0;
};
struct RecipeGroup {
  std::string name;  // a language key
  std::vector<Recipe> recipes;
  const Recipe* First() const;  // number 1, wherever it stands: its row is that of the group, too
};

// Each look has a "Text".
struct CompoundGemCellManifest {
  WIDGET(Rect, outer_select);  // a chosen group: with "collect" while it is open, with "release" while it is closed
  WIDGET(Rect, outer_no);
  WIDGET(Rect, within_select);  // a chosen recipe
  WIDGET(Rect, within_no);
};
class CompoundGemCell : public CellOf<CompoundGemCellManifest> {
 public:
  FIELD(float, groupHeight);  // 0: as the cell itself
  FIELD(float, recipeHeight);

  void SetSubButton(bool isRecipe, const std::string& name);
  void SelectButton(bool isSelected);
  void ShowButton() { Mark(true); }
  void HideButton() { Mark(false); }

 private:
  void Mark(bool isOpen);
  bool isRecipe_ = false;
};
class CompoundQMSHTCell : public CompoundGemCell {};  // of what is put together from torn pages

struct RecipeTreeManifest {
  WIDGET(LoopVerticalScrollView, tree, CompoundGemCell);
};

// The same with recipes in groups, of which one at most is open.
class RecipeTree : public RecipePage {
 protected:
  struct Line {
    size_t group = 0;
    int recipe = -1;  // the group itself
    bool operator==(const Line&) const = default;
  };
  using RecipePage::RecipePage;
  void Init() override;
  virtual std::vector<RecipeGroup> FindRecipes() const = 0;
  virtual void OnTapped(bool /*opens*/) { ShowRecipe(); }  // opens: a group that was closed
  void ShowRecipe() override;
  void Compound() override;
  virtual void Ask(const Recipe& recipe) = 0;
  void OnAnswer(const MakeOutcome& outcome) override;
  virtual void ShowMade(const Recipe& recipe) { StartProgress({.both = recipe.needs.size() > 1}); }

  void Tap(const Line& line);  // as the player does
  void Choose(const Line& line);  // its group is open
  std::optional<Line> FindProduct(int thing) const;  // what comes first: groups make what their First does
  bool HasLines() const { return !groups_.empty(); }
  const Recipe* Chosen() const;  // none: a group, or nothing
  const Recipe* ChosenRow() const;  // of a group its First
  std::optional<Line> chosen;
  bool showsMarks = true;  // whether the chosen group is open

 private:
  void ShowTree();
  void ShowLine(Ref<LoopViewPoolCell> cell, int index);

  RecipeTreeManifest tree_;
  std::vector<RecipeGroup> groups_;
  std::vector<Line> lines_;  // that are seen
  int open_ = -1;  // the group
};
