#pragma once
#include <gtest/gtest.h>

#include "platform/anim/animator.h"
#include "platform/scene/scene.h"
#include "tests/trace.h"

// A figure with one bone, "arm", and clips that lift it. The arm's height tells which clip plays.
inline Ref<AnimationClip> Clip(std::string name, float from, float to, float length = 1, bool loops = false) {
  Ref<AnimationClip> clip = New<AnimationClip>();
  clip->name = std::move(name);
  clip->length = length;
  clip->loops = loops;
  clip->tracks = {{.bone = "arm", .positions = {{0, from, 0}, {0, to, 0}}}};
  return clip;
}

using Way = AnimatorController::Way;
using State = AnimatorController::State;

struct AnimatorTest : testing::Test {
  // The base layer has Stand (at 1), Run (at 2), Walk (from 0 to 1 in 2 s, repeated) and Dead (from 0 to 8). The layer
  // Skill has Idle (empty), Hit (at 5, returns to Idle at its end) and Skill_0.Action_1. The layer Added has Idle and
  // Hit (from 0 to 1).
  Ref<AnimatorController> Controller() {
    Ref<AnimatorController> made = New<AnimatorController>();
    made->parameters = {{.name = "run"}, {.name = "down", .kind = ParameterKind::Trigger},
        {.name = "pace", .kind = ParameterKind::Number, .value = 1}};
    made->clips = {Clip("stand", 1, 1), Clip("run", 2, 2), Clip("walk", 0, 1, 2, true), Clip("dead", 0, 8, 2),
        Clip("hit", 5, 5), Clip("shake", 3, 4)};
    Way run{.to = "Run", .when = {{.parameter = "run"}}, .seconds = 1};
    Way halt{.to = "Stand", .when = {{.parameter = "run", .set = false}}, .seconds = 0};
    Way down{.to = "Dead", .when = {{.parameter = "down"}}, .seconds = 0};
    Way over{.to = "Idle", .atEnd = true, .seconds = 0};
    made->layers = {{.name = "base",
                        .states = {{.name = "Stand", .clip = "stand", .ways = {run, down}},
                            {.name = "Run", .clip = "run", .ways = {halt}},
                            {.name = "Walk", .clip = "walk", .speed = "pace"}, {.name = "Dead", .clip = "dead"}}},
        {.name = "skill",
            .states = {{.name = "Idle"}, {.name = "Hit", .clip = "hit", .ways = {over}},
                {.name = "Skill_0.Action_1", .clip = "walk"}}},
        {.name = "added", .adds = true, .states = {{.name = "Idle"}, {.name = "Hit", .clip = "shake"}}}};
    made->Connect();
    return made;
  }

  Ref<Node> figure = Scene::Add("figure"), arm = Scene::Add("arm", Scene::Add("body", figure));
  Ref<Animator> animator = figure->Add<Animator>();

  void SetUp() override {
    trace.clear();
    animator->SetController(Controller());
  }
  void TearDown() override { Scene::Stop(); }
  float After(double seconds) {
    Animators::Step(float(seconds));
    return arm->LocalPosition().y;
  }
};
