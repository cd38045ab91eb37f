/*
 * Holds the pages for tickets, gems and items from torn pages. The ticket page shows a flat list:
 * a tap sets the index, ShowRecipe shows that row, and MakeOne checks it and sends one request.
 * Auto-making is a chain built on this: the answer starts the progress, and the end of the
 * progress calls MakeOne again while the switch is on. The other two pages share one table through
 * ItemRecipePage, which supplies recipes and requests to RecipeTree, and differ in their range of
 * groups and in what they choose first.
 */
#include <climits>

#include "features/forge/recipe_page.h"
#include "net/network_manager.h"
#include "things/things.h"
#include "ui/buttons/auto_raise.h"
#include "ui/items/tips_util.h"

struct CompoundAdmissionCellManifest {
  WIDGET(Text, text);
  WIDGET(Text, selectText);  // the same text while the cell is selected
};
class CompoundAdmissionCell : public CellOf<CompoundAdmissionCellManifest> {};
REGISTER(CompoundAdmissionCell);

struct CompoundTicketsCellManifest {
  WIDGET(Text, text);
};
class CompoundTicketsCell : public CellOf<CompoundTicketsCellManifest> {};
REGISTER(CompoundTicketsCell);

struct CompoundAdmissionUIPanelManifest {
  WIDGET(LoopVerticalScrollView, tree, CompoundAdmissionCell);
  WIDGET(TriggerListener, oneKeyButton);
  WIDGET(Image, oneKeyImage);
  WIDGET(SImage, currency);
  WIDGET(Text, price);
};

// Makes tickets and passes, one at a time or until the materials are used up.
class CompoundAdmissionUIPanel : public RecipePage {
 public:
  CompoundAdmissionUIPanel() : RecipePage(VIEW_ID_EQUIP_BAG) {}

 private:
  HANDLER(TriggerSelected);
  FIELD(Ref<Sprite>, autoImg);  // the button's pictures while auto-making is off, and while it is on
  FIELD(Ref<Sprite>, stopImg);
  CompoundAdmissionUIPanelManifest ui;
  Ref<CompositeTicketCfgLoader> table_ = ConfigManager::Get<CompositeTicketCfgLoader>();
  // A position in table_, not a FunctionID. The list shows the rows in table order, so list
  // indexes and this value can be compared directly.
  int CurrentIndex_ = 0;
  AutoRaise makes_;  // makes one after another

  void Init() override {
    RecipePage::Init();
    ReadManifest(ui);
    ui.tree->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      auto& row = cell.As<CompoundAdmissionCell>()->ui;
      for (auto& text : {row.text, row.selectText})
        SetText(text, GetLanguageText(table_->GetValue(index)->FunctionName));
      // Both cases are needed because the cells are reused: one that showed the chosen row may now
      // show another and must lose its mark.
      const auto button = ButtonOn(cell->node);
      index == CurrentIndex_ ? button->DoSelectDontExcute() : button->DoDeselect();
    }});
    SetBtnClick(ui.oneKeyButton, {this, [this] {
      // Sends only the first request; OnProgressEnd sends the following ones.
      if (makes_.Turn(!makes_.isOn)) MakeOne();
    }});
    const Ref<Image> ofButton = ui.oneKeyButton->node->GetBelow<Image>();
    // Without an oneKeyImage widget, the pictures are shown on an Image below the button.
    makes_ = {.image = ui.oneKeyImage ? ui.oneKeyImage : ofButton, .beginImage = autoImg, .endImage = stopImg};
    makes_.Turn(false);
  }
  void Register() override {
    RecipePage::Register();
    ListenTo<TicketMade>();
  }
  void OnStart() override {
    makes_.Turn(false);
    // Negative numbers become 0. There is no upper limit here; ShowRecipe and Check test for a
    // missing row instead.
    CurrentIndex_ = std::max(0, Data().GetInt(0));
    ui.tree->Resume(table_->GetCount());
    ShowRecipe();
  }
  void OnDisable() override {
    RecipePage::OnDisable();
    makes_.Turn(false);
  }
  Row<CompositeTicketCfg> Chosen() const { return table_->GetValue(CurrentIndex_); }
  void TriggerSelected(int, Ref<Node> cell) {
    // The index must change before Refresh, because the cell handler compares against it.
    // Auto-making ends here so that it doesn't go on with the newly chosen ticket.
    CurrentIndex_ = ui.tree->GetIndex(cell);
    ui.tree->Refresh();
    makes_.Turn(false);
    StopProgress();
    ShowRecipe();
  }

  void ShowRecipe() override {
    auto row = Chosen();
    if (!row) return;
    ShowResult(row->GetItem);
    ShowNeeds(row->NeedItemList);
    SetText(page_.succeedText, Format("{0}%", {row->Rate}));
    if (auto currency = GameItemUtil::GetCapitalCfg(row->UpCapitalType)) SetPhoto(ui.currency, currency->Photo);
    SetText(ui.price, row->UpgradeCapitalValue, true);
  }
  // Gives the first obstacle in the order row, level, currency, items. For a missing item it also
  // shows that item's tips, so calling it has a visible effect.
  E_COMPOUND_FAILD_ENUM Check() const {
    auto row = Chosen();
    if (!row) return E_COMPOUND_FAILD_ENUM_UNKNOW;
    if (!IsReady(row->NeedLevel)) return E_COMPOUND_FAILD_ENUM_LEVEL;
    if (GameItemUtil::GetCapitalNum(row->UpCapitalType) < row->UpgradeCapitalValue) return E_COMPOUND_FAILD_ENUM_MONEY;
    const CompoundItem* missing = FindMissing(row->NeedItemList);
    if (missing) TipsUtil::OnlyShowTipsByID(missing->id);
    return missing ? E_COMPOUND_FAILD_ENUM_ITEM : E_COMPOUND_FAILD_ENUM_NONE;
  }
  // A failed check ends auto-making. If each making takes 3 of an item and the player has 7, two
  // requests go out and the third check stops the chain with 1 left.
  void MakeOne() {
    const E_COMPOUND_FAILD_ENUM failure = Check();
    if (failure == E_COMPOUND_FAILD_ENUM_NONE) return Send(MakeTicket{Chosen()->FunctionID});
    CompoundUtils::ErrorMessage(failure);
    makes_.Turn(false);
  }
  void Compound() override {
    makes_.Turn(false);
    StopProgress();
    MakeOne();
  }
  // `group` has two meanings: the error code after a failure, and the FunctionID after a success.
  // Progress starts only if that ticket is still the chosen one, so a late answer doesn't start it
  // for another row.
  void OnAnswer(const MakeOutcome& outcome) override {
    if (outcome.result != MakeOutcome::Made) CompoundUtils::ErrorMessage(E_COMPOUND_FAILD_ENUM(outcome.group));
    else if (Chosen() && Chosen()->FunctionID == outcome.group) StartProgress({.pause = 0.5f});
    ShowRecipe();
  }
  void OnProgressEnd() override {
    if (makes_.isOn) MakeOne();
  }
};
REGISTER(CompoundAdmissionUIPanel);

// Recipes of "composite_item_cfg". Groups up to 1000 are gems, higher ones are items made from torn pages.
class ItemRecipePage : public RecipeTree {
 protected:
  // Both limits belong to the range: group 1000 is on the gem page and 1001 on the other one.
  ItemRecipePage(int from, int to, int bag) : RecipeTree(bag), from_(from), to_(to) {}
  void Register() override {
    RecipeTree::Register();
    ListenTo<GemMade>();
  }

 private:
  void Ask(const Recipe& recipe) override { Send(MakeGem{recipe.FunctionID, recipe.List}); }
  void OnAnswer(const MakeOutcome& outcome) override {  // both pages receive the answer
    if (node->IsActive()) RecipeTree::OnAnswer(outcome);
  }
  std::vector<RecipeGroup> FindRecipes() const override {
    std::vector<RecipeGroup> groups;
    const auto table = ConfigManager::Get<CompsiteItemCfgLoader>();
    for (auto& [id, rows] : table->GetData()) {
      if (id < from_ || id > to_) continue;
      // A group without a row for list 1 gets an empty title, but its recipes are still added.
      auto first = table->Find(id, 1);
      RecipeGroup& group = groups.emplace_back(RecipeGroup{first ? first->FunctionName : "", {}});
      for (const CompsiteItemCfg& row : rows)
        group.recipes.push_back(
            {row.FunctionID, row.List, row.ListName, row.GetItem, row.NeedLevel, row.Rate, row.NeedItemList});
    }
    return groups;
  }
  const int from_, to_;
};

class CompoundGemUIPanel : public ItemRecipePage {
 public:
  CompoundGemUIPanel() : ItemRecipePage(INT_MIN, 1000, VIEW_ID_EQUIP_BAG) {}

 private:
  void Init() override {
    ItemRecipePage::Init();
    if (HasLines()) Tap({});
  }
};
REGISTER(CompoundGemUIPanel);

// Opened with two values; the second is the item to make.
class CompoundQMSHTUIPanel : public ItemRecipePage {
 public:
  CompoundQMSHTUIPanel() : ItemRecipePage(1001, INT_MAX, VIEW_ID_QMSHT_BOX) {}

 private:
  void OnStart() override {
    // Without values, or if no recipe makes the wanted item, the default line is chosen.
    if (HasLines()) Choose((Data().Count() > 0 ? FindProduct(Data().GetInt(1)) : std::nullopt).value_or(Line()));
  }
};
REGISTER(CompoundQMSHTUIPanel);
