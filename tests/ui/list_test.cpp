#include "ui/lists/loop_scroll_view.h"

#include "platform/widgets/layout_groups.h"
#include "tests/widgets/screen.h"
#include "ui/bindings/view_binding.h"
#include "ui/lists/center_on_child.h"
#include "ui/lists/chosen_rows.h"
#include "ui/lists/message_control.h"
#include "ui/lists/plain_lists.h"
#include "ui/lists/rows_height.h"
#include "ui/lists/tree_lines.h"

class RowCell : public LoopViewPoolCell {
 public:
  void OnStart() override { ++uses; }
  void Init() override { ++made; }
  static inline int made = 0, uses = 0;
};
REGISTER(RowCell);

struct ListTest : ScreenTest {
  Ref<LoopScrollView> list;
  int filled = 0;

  // A view of 400 x 400 units, with rows of 100 units and gaps of 10.
  template <class List, class Layout>
  void MakeList() {
    RowCell::made = RowCell::uses = 0;
    Ref<Node> view = AddBox("List", root, {100, 100, 400, 400});
    view->Add<TouchArea>();
    Ref<Node> content = AddBox("Content", view, {0, 0, 100, 100});
    content->GetRect()->SetAnchors({0, 1}, {0, 1});
    content->GetRect()->SetPivot({0, 1});
    content->GetRect()->SetAnchoredPosition({0, 0});
    Ref<SizeFitter> fitter = content->Add<SizeFitter>();
    fitter->width = fitter->height = FitTo::Preferred;
    if constexpr (std::derived_from<Layout, LinearLayout>) content->Add<Layout>()->spacing = 10;
    else {
      content->Add<Layout>()->constraint = GridCount::Columns;
      content->Get<Layout>()->count = 3;
    }

    Ref<LoopViewPool> pool = Scene::AddRect("Pool", view)->Add<LoopViewPool>();
    Ref<Node> pattern = AddBox("Cell", pool->node, {0, 0, 100, 100});
    pattern->SetActive(false);
    pool->cell = pattern->Add<RowCell>();
    list = view->Add<List>();
    list->content = content->GetRect();
    list->templatePool = pool;
    list->SetHandler({canvas.get(), [this](Ref<LoopViewPoolCell> cell, int index) {
      ++filled;
      cell->node->name = std::to_string(index);
    }});
  }
  void SetUp() override {
    ScreenTest::SetUp();
    MakeList<LoopVerticalScrollView, VerticalLayout>();
  }
  std::string Shown() {
    std::string names;
    for (auto& child : list->content->node->Children()) names += child->name + " ";
    return names;
  }
};

TEST_F(ListTest, FillsOnlyWhatIsSeen) {
  list->Resume(10'000);
  EXPECT_EQ(filled, 0);  // the list fills its rows in its own update
  Frame();
  EXPECT_EQ(Shown(), "0 1 2 3 ");
  EXPECT_EQ(list->GetIndex(Scene::AddRect("button", list->GetRect(2))), 2);
  EXPECT_EQ(list->GetIndex(list->node), -1);
  EXPECT_EQ(list->GetLoopCell(4), nullptr);

  int seen = 0;
  for (int i = 0; i < 3000; ++i) {
    list->content->SetAnchoredPosition(list->content->AnchoredPosition() + Vec2(0, 40));
    Frame();
    seen = std::max(seen, list->content->node->ChildCount());
  }
  EXPECT_LE(seen, 7);
  EXPECT_LE(RowCell::made, 7);
  EXPECT_NEAR(filled, 3000 * 40 / 110 + 4, 2);
  EXPECT_NEAR(list->itemTypeStart, 3000 * 40 / 110, 2);

  list->SetNormalizedPosition(1, 1);  // scrolls to the first existing row
  for (int i = 0; i < 5; ++i) Frame();
  EXPECT_LE(list->content->node->ChildCount(), 7);
}

TEST_F(ListTest, OtherRowsDoNotGlideWithThoseBefore) {
  Ref<UICenterOnChild> center = list->node->Add<UICenterOnChild>();
  list->Resume(20, 8);
  for (int i = 0; i < 3; ++i) Frame();
  list->content->SetAnchoredPosition(list->content->AnchoredPosition() + Vec2(0, 45));
  center->Recenter();
  Frame();
  list->Resume(2);  // another tab
  for (int i = 0; i < 60; ++i) Frame();
  EXPECT_EQ(Shown(), "0 1 ");
  EXPECT_NEAR(list->content->AnchoredPosition().y, 0, 1);
}

TEST_F(ListTest, BeginsAnewWithItsFirstRowOrStaysWhereItWasPulled) {
  const auto pulled = [&](float by) {
    list->Resume(20);
    Frame();
    list->content->SetAnchoredPosition({0, by});
    Frame();
  };
  for (float by : {60.0f, 330.0f, 1500.0f}) {
    pulled(by);
    list->Resume(20);
    Frame();
    EXPECT_EQ(Shown(), "0 1 2 3 ") << by;
    EXPECT_EQ(list->content->AnchoredPosition().y, 0) << by;
  }
  pulled(60);
  list->ResumeInPlace(19);
  Frame();
  EXPECT_EQ(list->content->AnchoredPosition().y, 60);
  list->ClearCells();
  list->ResumeInPlace(20);
  Frame();
  EXPECT_EQ(list->content->AnchoredPosition().y, 0);

  pulled(0);  // while a finger holds it
  Touch(Input::Phase::Down, {300, 300});
  Touch(Input::Phase::Move, {300, 350});
  Touch(Input::Phase::Move, {300, 400});
  const float held = list->content->AnchoredPosition().y;
  list->Resume(20);
  Touch(Input::Phase::Move, {300, 410});
  EXPECT_GT(held, 40);
  EXPECT_NEAR(list->content->AnchoredPosition().y, 10, 1);
}

TEST_F(ListTest, AllThingsStayInReachInAWiderList) {
  Scene::DestroyNow(list->node);
  MakeList<LoopVerticalScrollView, GridLayout>();
  list->Resume(60, 6);
  for (int i = 0; i < 3; ++i) Frame();
  ASSERT_EQ(list->itemTypeStart, 3);
  list->content->node->Get<GridLayout>()->count = 4;
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_EQ(list->itemTypeStart, 0);
}

// "a" and "b" are groups, and one of them is open.
TEST_F(ListTest, AGroupOpensWhereItIs) {
  using Lines = std::vector<std::string>;
  const Lines first{"a", "a1", "a2", "a3", "b", "c", "d", "e"}, second{"a", "b", "b1", "b2", "b3", "c", "d", "e"};
  ResumeTree<std::string>(*list, {}, first, "a", "a");
  Frame();
  list->content->SetAnchoredPosition({0, 330});
  for (int i = 0; i < 5; ++i) Frame();
  auto heightOf = [&](int index) { return list->GetRect(index)->Position().y; };
  const float before = heightOf(4);
  ResumeTree<std::string>(*list, first, second, "b", "b");
  for (int i = 0; i < 5; ++i) Frame();
  EXPECT_NEAR(heightOf(1), before, 1);
  list->Resume(8);
  Frame();
  ResumeTree<std::string>(*list, second, second, "e", "e");  // as if something else selected this entry
  for (int i = 0; i < 5; ++i) Frame();
  EXPECT_TRUE(list->GetRect(7));
}

TEST_F(ListTest, ItsBarTellsOfAllRowsAndLeadsToAny) {
  Ref<Node> track = AddBox("Bar", list->node, {390, 0, 10, 400});
  Ref<Scrollbar> bar = track->Add<Scrollbar>();
  list->node->SetActive(false);
  list->verticalScrollbar = bar;
  list->verticalScrollbarVisibility = ScrollbarVisibility::AutoHide;
  list->node->SetActive(true);
  list->Resume(2);
  Frame();
  Frame();
  EXPECT_FALSE(track->IsActiveSelf());
  list->Resume(100);
  Frame();
  Frame();
  EXPECT_TRUE(track->IsActiveSelf());
  EXPECT_LT(bar->size, 0.1f);
  EXPECT_FLOAT_EQ(bar->value, 1);
  bar->value = 0.5f;
  for (int i = 0; i < 5; ++i) Frame();
  EXPECT_NEAR(list->itemTypeStart, 48, 4);
  EXPECT_NEAR(bar->value, 0.5f, 0.03f);
}

TEST_F(ListTest, FollowsItsDataWithSingleCells) {
  list->Resume(8);
  Frame();
  filled = 0;
  list->Change(2);
  list->Change(7);
  EXPECT_EQ(filled, 1);
  list->GetRect(1)->name = "old";
  list->Add(1);
  EXPECT_EQ(Shown(), "0 1 old 2 ");
  Frame();
  list->Remove(0);
  EXPECT_EQ(Shown(), "1 old 2 ");
  EXPECT_EQ(list->totalCount, 8);
  list->Remove(8);
  EXPECT_EQ(list->totalCount, 8);
  Frame();
  list->Refresh();
  EXPECT_EQ(Shown(), "0 1 2 3 ");

  list->Movement(7);
  Frame();
  Frame();
  EXPECT_EQ(Shown(), "4 5 6 7 ");
  list->Movement(1);  // there is no row before the first one
  EXPECT_EQ(list->itemTypeStart, 0);
  list->node->SetActive(false);
  ResetLogCounts();
  list->Movement(7);  // updates for a closed screen
  EXPECT_EQ(CountedLogs().lastError, "");
  list->node->SetActive(true);
  list->ClearCells();
  Frame();
  EXPECT_EQ(Shown(), "");
}

TEST_F(ListTest, KeepsItsMarginWhereverItOpens) {
  list->content->SetAnchoredPosition({-11, 0});
  for (int first : {0, 5, 0}) {
    list->Resume(20, first);
    Frame();
    EXPECT_EQ(list->content->AnchoredPosition().x, -11) << first;
  }
}

TEST_F(ListTest, RowsMayHideBeginAnewOrEndTheList) {
  list->SetHandler({canvas.get(), [](Ref<LoopViewPoolCell> cell, int index) {
    cell->node->name = std::to_string(index);
    cell->node->SetActive(index % 2 == 1);
  }});
  list->Resume(30);
  Frame();
  EXPECT_EQ(Shown(), "0 1 2 3 4 5 6 7 ");

  int refills = 0;
  list->SetHandler({canvas.get(), [&](Ref<LoopViewPoolCell>, int index) {
    if (index == 1 && refills++ < 3) list->Resume(30);
  }});
  list->Resume(30);
  Frame();
  EXPECT_EQ(list->itemTypeEnd, list->content->node->ChildCount());

  list->SetHandler({canvas.get(), [&](Ref<LoopViewPoolCell>, int) { Scene::DestroyNow(list->node); }});
  list->Resume(3);
  ResetLogCounts();
  Frame();
  EXPECT_EQ(list, nullptr);
  EXPECT_EQ(CountedLogs().lastError, "");
}

TEST_F(ListTest, OthersRunSidewaysOrInGrids) {
  Scene::DestroyNow(list->node);
  MakeList<LoopHorizontalScrollView, HorizontalLayout>();
  list->Resume(50);
  Frame();
  EXPECT_EQ(Shown(), "0 1 2 3 ");
  Touch(Input::Phase::Down, {480, 300});
  Touch(Input::Phase::Move, {300, 300});
  Touch(Input::Phase::Move, {100, 300});
  EXPECT_EQ(Shown(), "1 2 3 4 5 ");

  Scene::DestroyNow(list->node);
  MakeList<LoopVerticalScrollView, GridLayout>();
  list->Resume(7, 5);  // begins with a whole row
  Frame();
  EXPECT_EQ(Shown(), "0 1 2 3 4 5 6 ");

  list->Resume(60);
  for (int wanted : {33, 59, 1, 20}) {
    Frame();
    list->Movement(wanted);
    Frame();
    Frame();
    const Ref<Node> row = list->GetRect(wanted);
    ASSERT_TRUE(row) << wanted;
    const Vec3 middle = list->node->ToLocal(row->ToWorld(Vec3(50, -50, 0)));
    EXPECT_TRUE(list->node->GetRect()->Area().Contains(Vec2(middle))) << wanted;
  }
}

TEST_F(ListTest, KeepsFewIdleCells) {
  Ref<LoopViewPool> pool = list->templatePool;
  std::vector<Ref<LoopViewPoolCell>> cells;
  for (int i = 0; i < 60; ++i) cells.push_back(pool->FetchItem());
  for (auto& cell : cells) pool->PutItem(cell->node);
  EXPECT_EQ(pool->node->ChildCount(), 1 + 49);
  pool->childTemps = {nullptr, pool->cell};
  Ref<LoopViewPoolCell> holder = pool->FetchItem();
  Ref<LoopViewPoolCell> held = holder->GetChild(1);
  EXPECT_EQ(held->node->Parent(), holder->node);
  EXPECT_EQ(holder->GetChild(0), nullptr);
  pool->PutItem(holder->node);
  EXPECT_EQ(held->node->Parent(), pool->node);
  EXPECT_EQ(pool->FetchChild(1), held);
}

// Messages with different heights, the newest at the bottom.
TEST_F(ListTest, HistoriesKeepTheirLatestMessages) {
  Ref<ScrollRect> area = list->node->Add<ScrollRect>();
  area->content = list->content;
  Ref<LoopViewPool> pool = list->templatePool;
  Scene::DestroyNow(list);
  pool->cell->node->Add<LayoutElement>()->preferred = Vec2(100, 100);
  Ref<MessageControl> history = area->node->Add<MessageControl>();
  history->rect = area;
  history->pool = pool;
  history->newestFirst = false;
  history->itemHandler = {
      canvas.get(), [](Ref<LoopViewPoolCell> cell, int index) { cell->node->name = std::to_string(index); }};
  auto shown = [&] {
    std::string names;
    for (auto& child : area->content->node->Children()) names += child->name + " ";
    return names;
  };
  history->Resume(29);
  Frame();
  EXPECT_EQ(shown(), "24 25 26 27 28 ");
  history->AddMessage();
  history->AddMessage();  // the 31st message: the owner has deleted the oldest one
  EXPECT_EQ(shown(), "24 25 26 27 28 29 29 ");
  EXPECT_EQ(history->totalcount, 30);
  EXPECT_EQ(history->itemIndexStart, 23);
  Frame();
  EXPECT_NEAR(area->NormalizedPosition(1), 0, 0.01);

  area->SetNormalizedPosition(1, 1);
  Touch(Input::Phase::Down, {300, 300});
  Touch(Input::Phase::Move, {300, 200});
  Touch(Input::Phase::Move, {300, 100});
  Touch(Input::Phase::Up, {300, 100});
  EXPECT_EQ(shown(), "21 22 24 25 26 27 28 29 29 ");
  AddBox("Picture", area->content->node, {0, 0, 100, 100});  // a sheet may have its own nodes there
  history->Resume(0);
  EXPECT_EQ(shown(), "");

  // Hidden rows take no space.
  history->itemHandler = {canvas.get(), [](Ref<LoopViewPoolCell> cell, int index) {
    cell->node->name = std::to_string(index);
    cell->node->SetActive(index < 25);
  }};
  history->Resume(29);
  EXPECT_EQ(shown(), "20 21 22 23 24 25 26 27 28 ");
  history->Resume(0);

  // A short history may rest slightly beside its end. It must still follow new messages.
  history->Resume(1);
  area->content->SetAnchoredPosition(area->content->AnchoredPosition() - Vec2(0, 0.005f));
  EXPECT_EQ(area->NormalizedPosition(1), 0);
}

TEST_F(ListTest, PlainRowsMayHoldOthers) {
  Ref<ItemPool> pool = AddBox("Rows", root, {0, 0, 100, 100})->Add<ItemPool>();
  EXPECT_EQ(pool->FetchItem(), nullptr);
  pool->temp = AddBox("Row", root, {0, 0, 100, 100});
  pool->childTemps = {nullptr, AddBox("Gift", root, {0, 0, 10, 10})};
  Ref<Node> row = pool->FetchItem();
  EXPECT_EQ(pool->FetchChild(row, 0), nullptr);
  Ref<Node> gift = pool->FetchChild(row, 1);
  EXPECT_EQ(gift->Parent(), row);
  pool->PutItem(row);
  EXPECT_EQ(pool->FetchItem(), row);
  EXPECT_EQ(row->ChildCount(), 0);
  EXPECT_EQ(pool->FetchChild(row, 1), gift);
}

TEST_F(ListTest, FollowsAContainer) {
  Ref<NetView> bag = New<NetView>(6, 3);
  auto put = [&](int slot, int amount) {
    Ref<NetObject> thing = New<NetObject>(6, 100 + slot);
    thing->Set(prop::Amount, amount);
    bag->AddViewObject(slot, thing);
    return thing;
  };
  Ref<NetObject> first = put(1, 5);
  ViewBindingCallback fill{&*list, [](Ref<LoopViewPoolCell>, int slot, Ref<NetObject> thing) {
    trace += std::to_string(slot) + (thing ? "x" + thing->GetPropToString(prop::Amount) : "-") + " ";
  }};
  Ref<ViewBinding> binding = New<ViewBinding>(list, bag, fill);
  Frame();
  EXPECT_EQ(Trace(), "1x5 2- 3- ");
  Ref<NetObject> last = put(3, 1);
  EXPECT_EQ(Trace(), "3x1 ");
  last->Set(prop::Amount, 2);
  EXPECT_EQ(Trace(), "3x2 ");
  bag->MoveViewObject(3, 2);
  EXPECT_EQ(Trace(), "3- 2x2 ");
  bag->RemoveViewObject(1);
  first->Set(prop::Amount, 7);  // this item is no longer in the view
  EXPECT_EQ(Trace(), "1- ");
  binding = nullptr;
  last->Set(prop::Amount, 9);
  EXPECT_EQ(Trace(), "");
}

TEST_F(ListTest, RowsStayWhereThePlayerHasPulledThem) {
  const auto named = [](Ref<LoopViewPoolCell> cell, const int& row) { cell->node->name = std::to_string(row); };
  ListRows<int> rows;
  rows.Use(list, {canvas.get(), named});
  rows.Open({10, 11, 12, 13, 14, 15, 16, 17, 18, 19});
  Frame();
  list->content->SetAnchoredPosition({0, 330});
  for (int i = 0; i < 5; ++i) Frame();
  const int first = list->itemTypeStart;
  EXPECT_GT(first, 0);
  const Ref<Node> last = list->GetRect(list->itemTypeEnd - 1);
  EXPECT_EQ(std::to_string(*rows.At(last)), last->name);
  rows.Show({20, 21, 22, 23, 24, 25, 26, 27, 28});  // one row has been removed
  EXPECT_EQ(rows.At(last), nullptr);
  Frame();
  EXPECT_EQ(list->itemTypeStart, first);
  EXPECT_EQ(list->GetRect(first)->name, std::to_string(20 + first));
}

TEST_F(ListTest, TheChosenRowStaysChosen) {
  const auto named = [](Ref<LoopViewPoolCell> cell, const int& row) { cell->node->name = std::to_string(row); };
  ChosenRows<int> rows;
  rows.Use(list, {canvas.get(), named},
      {canvas.get(), [&] { trace += rows.Chosen() ? std::to_string(*rows.Chosen()) + " " : "none "; }});
  rows.Open({10, 11, 12, 13}, 11);
  Frame();
  rows.Choose(list->GetRect(2));
  rows.Show({9, 10, 11, 12, 13});
  rows.Show({9, 10, 11, 13});  // the next row takes its place
  rows.Show({9});
  rows.Show({});
  EXPECT_EQ(Trace(), "11 12 12 13 9 none ");
}

TEST_F(ListTest, HeightFollowsWhoeverSaysIt) {  // a cell that now shows another item, with a shorter text
  Ref<Node> view = AddBox("View", root, {0, 0, 100, 100});
  Ref<ScrollRect> scroll = view->Add<ScrollRect>();
  Ref<Node> text = AddBox("Text", view, {0, 0, 100, 300});
  text->Add<LayoutElement>()->preferred = Vec2(-1, 300);
  scroll->content = text->GetRect();
  Ref<LayoutElement> said = view->Add<LayoutElement>();
  said->preferred = Vec2(-1, 300);
  view->Add<RowsHeight>();
  Frame();
  EXPECT_EQ(Layouts::Preferred(*view, 1), 300);
  said->preferred = Vec2(-1, 120);
  EXPECT_EQ(Layouts::Preferred(*view, 1), 120);
}
