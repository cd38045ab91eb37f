/*
 * Times the shaping of one mixed line of Latin and Chinese letters, and whole frames of a canvas
 * with many texts. The second shows what changed texts add to the layout and drawing.
 */
#include <benchmark/benchmark.h>

#include "platform/draw/camera.h"
#include "platform/scene/scene.h"
#include "platform/text/text.h"
#include "platform/widgets/canvas.h"

static void Shape(benchmark::State& state) {
  Ref<Font> font = Font::Default();
  MarkedText text;
  ReadMarkup("Level 42 礼物", true, text);
  for (auto _ : state) {
    // Clears the result of the round before, so that each round starts alike.
    for (Letter& letter : text.letters) letter.glyph = Letter::none;
    font->Shape(text.letters);
  }
}
BENCHMARK(Shape);

// 200 short texts on a canvas. The argument is how many of them change in every frame.
static void Texts(benchmark::State& state) {
  {
    // The inner block lets go of these references before the scene stops.
    Ref<Node> root = Scene::AddRect("Root", nullptr);
    root->Add<Canvas>();
    std::vector<Ref<Text>> texts;
    for (int i = 0; i < 200; ++i) texts.push_back(Scene::AddRect("Text", root)->Add<Text>());
    int round = 0;
    for (auto _ : state) {
      ++round;
      for (int i = 0; i < state.range(0); ++i) texts[size_t(i)]->SetText(Format("Level {0} 礼物", {(round + i) % 100}));
      Canvases::LayOut();
      Cameras::DrawAll();
    }
  }
  Scene::Stop();
}
BENCHMARK(Texts)->Arg(0)->Arg(200)->Unit(benchmark::kMicrosecond);
