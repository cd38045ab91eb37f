#pragma once
#include <gtest/gtest.h>

#include "platform/input/input.h"
#include "platform/scene/scene.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/image.h"
#include "platform/widgets/pointer.h"
#include "tests/trace.h"

// A screen with 1280 x 720 pixels. A canvas unit is two thirds of a pixel.
struct ScreenTest : testing::Test {
  Ref<Node> root;
  Ref<Canvas> canvas;

  void SetUp() override {
    trace.clear();
    GraphicsDevice::Current().SetSize(1280, 720);
    root = Scene::AddRect("Root", nullptr);
    canvas = root->Add<Canvas>();
    Frame();
  }
  void TearDown() override { Scene::Stop(); }

  static void Frame(double seconds = 1 / 30.0) {
    FrameClock::Advance(seconds);
    Pointers::Deliver();
    Scene::Update();
    Scene::StepRoutines();
    Canvases::LayOut();
    Scene::LateUpdate();
    Canvases::LayOut();
    Cameras::DrawAll();
    Scene::StepRoutines(Routine::Stage::EndOfFrame);
    Scene::FreeMemory();
  }

  // Adds a rectangle. `area` is in canvas units, from the lower left corner of `parent`.
  static Ref<Node> AddBox(std::string name, Ref<Node> parent, Box2 area) {
    Ref<Node> node = Scene::AddRect(std::move(name), std::move(parent));
    node->GetRect()->SetAnchors({0, 0}, {0, 0});
    node->GetRect()->SetPivot({0, 0});
    node->GetRect()->SetAnchoredPosition({area.x, area.y});
    node->GetRect()->SetSize({area.width, area.height});
    return node;
  }
  static Ref<Image> AddImage(std::string name, Ref<Node> parent, Box2 area) {
    return AddBox(std::move(name), std::move(parent), area)->Add<Image>();
  }

  // Moves a finger to `place`, in canvas units, and runs the frame that notices it.
  static void Touch(Input::Phase phase, Vec2 place, int finger = 1) {
    Input::Finger(finger, phase, place.x * 2 / 3, place.y * 2 / 3);
    Frame();
  }
  static void Tap(Vec2 place) {
    Touch(Input::Phase::Down, place);
    Touch(Input::Phase::Up, place);
  }
};
