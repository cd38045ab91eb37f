#pragma once
#include <gtest/gtest.h>

#include "platform/scene/scene.h"
#include "tests/trace.h"

// Writes its events into the trace.
struct Probe : Component {
  FIELD(int, number);
  FIELD(Ref<Node>, target);
  FIELD(std::vector<Ref<Probe>>, others);
  HANDLER(OnClick);
  HANDLER(OnValue);
  HANDLER(OnBare);
  void OnClick(int eventType, Ref<Node> button) { trace += button->name + std::to_string(eventType); }
  void OnValue(int value) { trace += std::to_string(value); }
  void OnBare() { trace += "bare" + std::to_string(number); }

  std::string name;
  Callback<void()> onUpdate, onEnable;
  void OnCreate() override {
    name = node->name;
    trace += name + "create ";
  }
  void OnEnable() override {
    trace += name + "enable ";
    onEnable();
  }
  void OnFirstFrame() override { trace += name + "first "; }
  void OnUpdate() override {
    trace += name + ' ';
    onUpdate();
  }
  void OnLateUpdate() override { trace += name + "late "; }
  void OnDisable() override { trace += name + "disable "; }
  void OnDestroy() override { trace += name + "destroy "; }
};

struct SceneTest : testing::Test {
  void SetUp() override { trace.clear(); }
  void TearDown() override { Scene::Stop(); }
};
