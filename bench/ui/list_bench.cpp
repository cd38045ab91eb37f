/*
 * Measures a long list that shows its rows through a pool of cells. The setup builds the view, the
 * content and a pattern cell by hand, then connects them with the list and a handler that fills a
 * cell for an index. Each timed round moves the content by one row and runs the steps of a frame,
 * with or without drawing.
 */
#include <benchmark/benchmark.h>

#include "bench/ui/frame.h"
#include "platform/text/text.h"
#include "platform/widgets/image.h"
#include "platform/widgets/layout_groups.h"
#include "ui/lists/loop_scroll_view.h"

// A list of 10,000 rows, with a picture and two texts each, scrolls by a row in each frame. Goal, without drawing: 0.02
// ms a frame.

namespace {
// Init finds the texts by the names of the nodes below the pattern, so both places have to agree.
struct ScoreCell : LoopViewPoolCell {
  Ref<Text> name, score;
  void Init() override {
    name = node->Find("Name")->Get<Text>();
    score = node->Find("Score")->Get<Text>();
  }
};
REGISTER(ScoreCell);

// Places a box by its distance from the parent's upper left corner. As y points up, it is negated:
// 20 down becomes -20.
Ref<Node> AddBox(const char* name, const Ref<Node>& parent, Box2 area) {
  Ref<Node> node = Scene::AddRect(name, parent);
  node->GetRect()->SetAnchors({0, 1}, {0, 1});
  node->GetRect()->SetPivot({0, 1});
  node->GetRect()->SetAnchoredPosition({area.x, -area.y});
  node->GetRect()->SetSize({area.width, area.height});
  return node;
}

void ScrollListOf10000(benchmark::State& state) {
  GraphicsDevice::Current().SetSize(1280, 720);
  Ref<Node> root = Scene::AddRect("Root", nullptr);
  root->Add<Canvas>();
  Frame();
  Ref<Node> view = AddBox("List", root, {100, 100, 600, 800});
  Ref<Node> content = AddBox("Content", view, {0, 0, 600, 100});
  // Lets the content take the size that its layout asks for.
  Ref<SizeFitter> fitter = content->Add<SizeFitter>();
  fitter->width = fitter->height = FitTo::Preferred;
  content->Add<VerticalLayout>()->spacing = 10;
  Ref<LoopViewPool> pool = Scene::AddRect("Pool", view)->Add<LoopViewPool>();
  Ref<Node> pattern = AddBox("Cell", pool->node, {0, 0, 600, 100});
  pattern->Add<Image>();
  AddBox("Name", pattern, {20, 20, 300, 60})->Add<Text>();
  AddBox("Score", pattern, {400, 20, 180, 60})->Add<Text>();
  pattern->SetActive(false);
  pool->cell = pattern->Add<ScoreCell>();
  Ref<LoopVerticalScrollView> list = view->Add<LoopVerticalScrollView>();
  list->content = content->GetRect();
  list->templatePool = pool;
  list->SetHandler(+[](Ref<LoopViewPoolCell> cell, int index) {
    cell.As<ScoreCell>()->name->text = "Wanderer " + std::to_string(index);
    cell.As<ScoreCell>()->score->text = std::to_string(10'000 - index);
  });
  // Comes after the content, the pool and the handler are set, as the list needs them to show
  // rows.
  list->Resume(10'000);
  Frame();
  for (auto _ : state) {
    // Starts over shortly before the end, so that the list never runs out of rows however many
    // rounds there are.
    if (list->itemTypeEnd > 9'980) list->Resume(10'000);
    // A cell of 100 and the spacing of 10 make one row.
    list->content->SetAnchoredPosition(list->content->AnchoredPosition() + Vec2(0, 110));
    // The steps are written out instead of calling Frame, so that drawing is optional and freeing
    // memory is not timed.
    FrameClock::Advance(1 / 30.0);
    Scene::Update();
    Canvases::LayOut();
    Scene::LateUpdate();
    Canvases::LayOut();
    if (state.range(0)) Cameras::DrawAll();
    state.PauseTiming();
    Scene::FreeMemory();
    state.ResumeTiming();
  }
  state.counters["rows seen"] = list->itemTypeEnd - list->itemTypeStart;
  Scene::Stop();
}
BENCHMARK(ScrollListOf10000)->ArgName("drawn")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
}  // namespace
