/*
 * Measures the layout of a full canvas when nothing, one picture, one text or everything changes
 * between frames. FullScreen builds the screen and keeps its images and texts in lists, through
 * which the benchmarks change them. Each timed round makes its change and then runs the same
 * frame, so the results can be compared with NothingMoves.
 */
#include <benchmark/benchmark.h>

#include "platform/text/text.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/image.h"
#include "platform/widgets/pointer.h"

// A full screen without drawing: 300 pictures with eight textures, and 200 short texts. Goals: under 1 ms a frame when
// something moves, under 0.1 ms when nothing does.

struct FullScreen {
  Ref<Node> root = Scene::AddRect("Root", nullptr);
  std::vector<Ref<Image>> images;
  std::vector<Ref<Text>> texts;

  FullScreen() {
    root->Add<Canvas>();
    std::vector<Ref<Sprite>> sprites;
    for (int i = 0; i < 8; ++i) sprites.push_back(Sprite::Make(Texture::Make(64, 64, {1, 1, 1, 1})));
    for (auto& sprite : sprites) sprite->cuts = {20, 20, 20, 20};
    for (int i = 0; i < 100; ++i) {  // rows with three pictures and two texts
      Ref<Node> row = Add("Row", root, {float(i % 10) * 180 - 900, float(i / 10) * 100 - 500}, {170, 90});
      images.push_back(row->Add<Image>());
      images.push_back(Add("Icon", row, {-50, 0}, {64, 64})->Add<Image>());
      images.push_back(Add("Button", row, {50, 0}, {64, 64})->Add<Image>());
      // Relies on the order above, three images per row. The icon, k = 1, takes one of sprites 1
      // to 7, and the other two share sprite 0: the icon of row 9 gets sprite 3.
      for (int k = 0; k < 3; ++k) images[i * 3 + k]->sprite = sprites[k == 1 ? 1 + i % 7 : 0];
      for (int k = 0; k < 2; ++k) {
        texts.push_back(Add("Text", row, {0, k * 30.0f}, {170, 40})->Add<Text>());
        texts.back()->text = k ? "长剑 +7" : "Ridge Wolf";
      }
    }
    // The first frame does the initial layout, which should not be timed.
    Frame();
  }
  ~FullScreen() { Scene::Stop(); }

  static Ref<Node> Add(const char* name, const Ref<Node>& parent, Vec2 at, Vec2 size) {
    Ref<Node> node = Scene::AddRect(name, parent);
    node->GetRect()->SetAnchoredPosition(at);
    node->GetRect()->SetSize(size);
    return node;
  }
  static void Frame() {
    FrameClock::Advance(1 / 30.0);
    Pointers::Deliver();
    Canvases::LayOut();
    Cameras::DrawAll();
  }
};

static void NothingMoves(benchmark::State& state) {
  FullScreen screen;
  for (auto _ : state) screen.Frame();
}
BENCHMARK(NothingMoves)->Unit(benchmark::kMicrosecond);

static void OnePictureMoves(benchmark::State& state) {
  FullScreen screen;
  float x = 0;
  for (auto _ : state) {
    // The icon of the first row jumps between 0 and 1, so its position differs in each frame.
    screen.images[1]->node->GetRect()->SetAnchoredPosition({x = 1 - x, 0});
    screen.Frame();
  }
  state.counters["batches"] = double(screen.root->Get<Canvas>()->Batches().size());
}
BENCHMARK(OnePictureMoves)->Unit(benchmark::kMicrosecond);

static void OneTextChanges(benchmark::State& state) {
  FullScreen screen;
  int seconds = 0;
  for (auto _ : state) {
    // Counts 1 to 59 and then 0, so the text is a new one each time.
    screen.texts[0]->text = std::to_string(++seconds % 60);
    screen.Frame();
  }
}
BENCHMARK(OneTextChanges)->Unit(benchmark::kMicrosecond);

static void EverythingChanges(benchmark::State& state) {
  FullScreen screen;
  float alpha = 0;
  for (auto _ : state) {
    // Climbs by 0.01 until it is above 0.9 and then falls to 0.5. No two frames in a row have the
    // same value, so every color really changes.
    alpha = alpha > 0.9f ? 0.5f : alpha + 0.01f;
    for (auto& image : screen.images) image->color = {1, 1, 1, alpha};
    for (auto& text : screen.texts) text->color = {0, 0, 0, alpha};
    screen.Frame();
  }
}
BENCHMARK(EverythingChanges)->Unit(benchmark::kMicrosecond);
