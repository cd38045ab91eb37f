#include "ui/lists/loop_scroll_view.h"

#include "platform/widgets/layout_groups.h"
#include "tests/widgets/screen.h"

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

  // A view of 400 by 400 on rows of 100, 10 apart.
  template <class List, class Layout> void MakeList() {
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
    else content->Add<Layout>()->constraint = GridCount::Columns, content->Get<Layout>()->count = 3;

    Ref<LoopViewPool> pool = Scene::AddRect("Pool", view)->Add<LoopViewPool>();
    Ref<Node> pattern = AddBox("Cell", pool->node, {0, 0, 100, 100});
    pattern->SetActive(false);
    pool->cell = pattern->Add<RowCell>();
    list = view->Add<List>();
    list->content = content->GetRect();
    list->templatePool = pool;
    list->SetHandler({canvas.get(), [this](Ref<LoopViewPoolCell> cell, int index) { ++filled, cell->node->name = std::to_string(index); }});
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
  EXPECT_EQ(filled, 0);  // not before its own update
  Frame();
  EXPECT_EQ(Shown(), "0 1 2 3 ");
  EXPECT_EQ(list->GetIndex(list->GetRect(2)), 2);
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

  list->SetNormalizedPosition(1, 1);  // to the first of the rows that exist
  for (int i = 0; i < 5; ++i) Frame();
  EXPECT_LE(list->content->node->ChildCount(), 7);
}

TEST_F(ListTest, FollowsItsDataWithSingleCells) {
  list->Resume(8);
  Frame();
  filled = 0;
  list->Change(2), list->Change(7);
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
  Frame(), Frame();
  EXPECT_EQ(Shown(), "4 5 6 7 ");
  list->Movement(1);  // no row before the first
  EXPECT_EQ(list->itemTypeStart, 0);
  list->ClearCells();
  Frame();
  EXPECT_EQ(Shown(), "");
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
  list->SetHandler({canvas.get(), [&](Ref<LoopViewPoolCell>, int index) { if (index == 1 && refills++ < 3) list->Resume(30); }});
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
  list->Resume(7, 5);  // rows begin where they are whole
  Frame();
  EXPECT_EQ(Shown(), "0 1 2 3 4 5 6 ");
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
