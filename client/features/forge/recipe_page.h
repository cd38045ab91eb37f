#pragma once  // To build a page with recipes: RecipePage, RecipeTree, CompoundItemCell, the part recipe_page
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

// The cell of a needed item or a product. It shows a lock while it is empty.
class CompoundItemCell : public CellOf<CompoundItemCellManifest> {
 public:
  FIELD(Ref<Node>, effect);  // where its effect plays

  virtual void SetItemLock(bool isLocked);
  void SetItemDes(int thing);
  void SetIcon(const std::string& sprite) { SetPhoto(ui.icon, sprite); }
  void SetNumber(const std::string& text);
  void ShowNumber(bool isShown) { SetActive(ui.count, isShown); }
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

// The same for equipment, with stars and rank.
class CompoundEquipItemCell : public CompoundItemCell {
 public:
  FIELD(Ref<Node>, selectMark);  // shown instead of a piece if the player must choose one

  void SetItemLock(bool isLocked) override;
  void SetSelectNetObject(const Ref<NetObject>& piece);  // lasting
  void SetSelectEquip();  // lasting
};

struct RecipePageManifest {
  WIDGET(Rect, result);  // contains a CompoundItemCell
  WIDGET(Rect, needs);  // contains a CompoundItemCell for each needed item
  WIDGET(Text, succeedText);
  WIDGET(TriggerListener, compoundButton);
  WIDGET(Image, leftProgress);
  WIDGET(Image, rightProgress);
  WIDGET(Rect, effect);
};

// A page where players make items from others. The server makes them. The page counts the materials, shows what is
// missing, and shows the progress.
class RecipePage : public UIBase {
 protected:
  explicit RecipePage(int bag) : bag_(bag) {}
  void Init() override;
  void Register() override {
    Listen(E_VIEW_ID_DEF(bag_), {this, [this] { ShowRecipe(); }});
  }
  virtual void ShowRecipe() = 0;  // shows the selected recipe
  virtual void Compound() = 0;
  template <IsMessage Made>
  void ListenTo() {  // to be called in Register, with the server's answer
    Listen<Made>({this, [this](const Made& made) { OnAnswer(made.outcome); }});
  }
  virtual void OnAnswer(const MakeOutcome& outcome) = 0;

  void LockAll();
  void ShowResult(int thing);
  void ShowNeeds(const std::vector<CompoundItem>& list);  // shows as many as there are cells
  int Has(int thing) const { return CompoundUtils::FindItemCount(thing, {bag_}); }
  bool IsReady(int level) const { return MainPlayer()->Get(prop::Level) >= level; }
  const CompoundItem* FindMissing(const std::vector<CompoundItem>& list) const;

  struct Progress {
    bool both = true;  // fills both parts of the bar
    float pause = 2;  // seconds that the full bar stays visible
    bool shines = true;
  };
  void StartProgress(const Progress& progress);
  void StopProgress();
  void OnDisable() override { StopProgress(); }
  virtual void OnProgressEnd() {}

  RecipePageManifest page_;
  Ref<CompoundItemCell> result_;
  std::vector<Ref<CompoundItemCell>> cells_;  // for needed items; those in `needs`, unless a page sets others

 private:
  Routine Fill(Progress progress);
  const int bag_;
};

struct Recipe {
  int FunctionID = 0, List = 0;
  std::string name;  // a language key
  // Makes: an item; level: the player's level that it needs; rate: the chance in percent.
  int makes = 0, level = 0, rate = 0;
  std::vector<CompoundItem> needs;
  int currency = 0, price = 0;
};
struct RecipeGroup {
  std::string name;  // a language key
  std::vector<Recipe> recipes;
  // The recipe with number 1, wherever it is in the list; its row also describes the group.
  const Recipe* First() const;
};

// Each of these nodes contains a "Text".
struct CompoundGemCellManifest {
  WIDGET(Rect, outer_select);  // a selected group; contains "collect" for an open group, "release" for a closed one
  WIDGET(Rect, outer_no);
  WIDGET(Rect, within_select);  // a selected recipe
  WIDGET(Rect, within_no);
};
class CompoundGemCell : public CellOf<CompoundGemCellManifest> {
 public:
  FIELD(float, groupHeight);  // 0: the cell's own height
  FIELD(float, recipeHeight);

  void SetSubButton(bool isRecipe, const std::string& name);
  void SelectButton(bool isSelected);
  void ShowButton() { Mark(true); }
  void HideButton() { Mark(false); }

 private:
  void Mark(bool isOpen);
  bool isRecipe_ = false;
};
class CompoundQMSHTCell : public CompoundGemCell {};  // for items made from torn pages

struct RecipeTreeManifest {
  WIDGET(LoopVerticalScrollView, tree, CompoundGemCell);
};

// A page whose recipes are in groups. At most one group is open.
class RecipeTree : public RecipePage {
 protected:
  struct Line {
    size_t group = 0;
    int recipe = -1;  // -1: the group itself
    bool operator==(const Line&) const = default;
  };
  using RecipePage::RecipePage;
  void Init() override;
  virtual std::vector<RecipeGroup> FindRecipes() const = 0;
  virtual void OnTapped(bool /*opens*/) { ShowRecipe(); }  // `opens`: the player has opened a group
  void ShowRecipe() override;
  void Compound() override;
  virtual void Ask(const Recipe& recipe) = 0;
  void OnAnswer(const MakeOutcome& outcome) override;
  virtual void ShowMade(const Recipe& recipe) { StartProgress({.both = recipe.needs.size() > 1}); }

  void Tap(const Line& line);  // does what a tap on the line does
  void Choose(const Line& line);  // selects a line and opens its group
  // The first line that makes `thing`; a group makes what its First makes.
  std::optional<Line> FindProduct(int thing) const;
  bool HasLines() const { return !groups_.empty(); }
  const Recipe* Chosen() const;  // none if a group or nothing is selected
  const Recipe* ChosenRow() const;  // for a group, its First
  std::optional<Line> chosen_;
  bool showsMarks_ = true;  // show on the selected group whether it is open

 private:
  void ShowTree();
  void ShowLine(Ref<LoopViewPoolCell> cell, int index);

  RecipeTreeManifest tree_;
  std::vector<RecipeGroup> groups_;
  std::vector<Line> lines_;  // the visible lines
  int open_ = -1;  // the open group; -1: none
};
