/*
 * Times Animators::Step for figures that share one controller with two layers, running below and
 * an idle or hit state above. The figures are set up before the measured loop, so only the steps
 * count.
 */
#include <benchmark/benchmark.h>

#include "platform/anim/animator.h"
#include "platform/scene/scene.h"

// 60 figures with 31 bones, half of them hit while they run. Goal: well under 2 ms a frame.

static constexpr int bones = 31;

static Ref<AnimationClip> MakeClip(const char* name, float degrees) {
  Ref<AnimationClip> clip = New<AnimationClip>();
  clip->name = name;
  clip->loops = true;
  for (int bone = 0; bone < bones; ++bone) {
    auto& track = clip->tracks.emplace_back(AnimationClip::Track{.bone = "bone" + std::to_string(bone)});
    // Both ends are included, which gives 31 keys. As 6.28 is nearly a full turn, the last key
    // almost equals the first and the loop closes without a jump.
    for (int i = 0; i <= 30; ++i)
      track.rotations.push_back(FromEuler({degrees * std::sin(float(i) / 30 * 6.28f), 0, 0}));
  }
  return clip;
}

static void Crowd(benchmark::State& state) {
  Ref<AnimatorController> controller = New<AnimatorController>();
  controller->clips = {MakeClip("run", 30), MakeClip("hit", 10)};
  controller->layers = {
      {.states = {{.name = "run", .clip = "run"}}}, {.states = {{.name = "Idle"}, {.name = "Hit", .clip = "hit"}}}};
  controller->Connect();
  for (int i = 0; i < 60; ++i) {
    Ref<Animator> figure = Scene::Add("figure")->Add<Animator>();
    Ref<Node> above = figure->node;
    // Each bone hangs below the one before, a chain 31 deep.
    for (int bone = 0; bone < bones; ++bone) above = Scene::Add("bone" + std::to_string(bone), above);
    figure->SetController(controller);
    if (i % 2) figure->Play("Hit");
  }
  for (auto _ : state) Animators::Step(1 / 30.0f);
  Scene::Stop();
}
BENCHMARK(Crowd)->Unit(benchmark::kMillisecond);
