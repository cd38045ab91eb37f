#pragma once  // To build a page on which things are made of others, with recipes, parts, chance and price: RecipePage, the part recipe_page
#include "records/recipes.h"
#include "tables/recipes.h"
#include "things/compound_utils.h"
#include "things/things.h"
#include "ui/panel.h"

struct Recipe {
  int FunctionID = 0, List = 0;
  std::string name;  // a language key
  int makes = 0, level = 0, rate = 0;  // a thing, the player's level that it takes, percent
  std::vector<CompoundItem> needs;
  int currency = 0, price = 0;
};
struct RecipeGroup {
  std::string name;  // a language key; recipes of a group without one stand by themselves
  std::vector<Recipe> recipes;
};

struct CompoundGemCellManifest {
  WIDGET(TriggerListener, select);
  WIDGET(Rect, chosen);
  WIDGET(Text, group);
  WIDGET(Text, recipe);
  WIDGET(Rect, collect);  // the group is open
  WIDGET(Rect, release);  // it is closed
};
class CompoundGemCell : public CellOf<CompoundGemCellManifest> {};

struct RecipePageManifest {
  WIDGET(LoopVerticalScrollView, tree, CompoundGemCell);
  WIDGET(Rect, choose);  // instead of the recipe while none is chosen
  WIDGET(Rect, recipe);
  WIDGET(Rect, result);
  WIDGET(Text, resultName);
  WIDGET(Text, resultNote);
  WIDGET(Rect, needs);
  WIDGET(Text, price);
  WIDGET(Text, succeedText);
  WIDGET(Slider, progress);
  WIDGET(Rect, effect);
  WIDGET(TriggerListener, compoundButton);
};

// A page on which things are made of others: recipes in groups that open and close, and what the chosen one takes and
// makes.
// The server makes it; a page says which recipes there are, how it asks for one, and in which respects it differs.
class RecipePage : public UIBase {
 protected:
  struct Habits {
    std::vector<int> views{VIEW_ID_EQUIP_BAG};  // where the parts lie
    size_t shownNeeds = 4;
    bool tellsMissing = true;  // shows what is to say about a thing that is missing
    bool moneyLast = false;  // looks for the things first, and names the currency that is missing
    float pause = 2;  // seconds that the success stands there
  };
  struct Line {
    size_t group = 0;
    int recipe = -1;
    bool operator==(const Line&) const = default;
  };
  explicit RecipePage(Habits habits) : habits_(std::move(habits)) {}
  virtual std::vector<RecipeGroup> FindRecipes() const = 0;
  virtual void Ask(const Recipe& recipe) = 0;
  virtual const Recipe* Chosen() const;  // none: a group, or nothing
  virtual int FirstOf(const RecipeGroup&) const { return -1; }  // chosen as the group opens; -1: the group itself
  virtual int64_t Has(int thing) const { return CompoundUtils::FindItemCount(thing, habits_.views); }
  virtual void ShowRecipe(const Recipe& recipe);
  virtual void OnMade() {}  // the success has stood there long enough
  virtual void OnFailed() {}
  template <IsMessage Made>
  void ListenTo() {  // for Register: the server's answer
    Listen<Made>({this, [this](const Made& made) { OnAnswer(made.outcome); }});
  }
  void Answered() { ShowAgain(); }
  void ShowMade();

  void Init() override;
  void Register() override;
  void OnUpdate() override;
  void OnDisable() override {
    madeAt_ = 0;
    SetActive(page.progress, false);
  }

  void Select(size_t group, int recipe);  // -1: the group, which opens or closes
  void SelectFirst();
  bool CanMake(const Recipe& recipe) const;
  std::string NeedsOf(const Recipe& recipe) const;  // to be read, a line for each
  static bool TellWorn(const std::function<bool(const NetObject&)>& fits);  // he wears what is missing: false if not
  bool SelectProduct(int thing) {
    return SelectWhere([=](auto& recipe) { return recipe.makes == thing; });
  }
  bool SelectWhere(const std::function<bool(const Recipe&)>& fits);  // the first one; false: none does
  virtual bool Compound();  // false when something is missing, which the player reads
  void ShowAgain() { changed_ = true; }  // in this frame
  void ShowTree();

  RecipePageManifest page;
  Ref<NetObject> player = MainPlayer();

 private:
  E_COMPOUND_FAILD_ENUM Check(const Recipe* recipe) const;
  void OnAnswer(const MakeOutcome& outcome);
  void ShowLine(Ref<LoopViewPoolCell> cell, int index);
  void Show();

  const Habits habits_;
  std::vector<RecipeGroup> groups_;
  std::vector<Line> lines_;  // that are seen
  int open_ = -1;  // the group
  Line chosen_;
  bool changed_ = false;
  double madeAt_ = 0;
};
