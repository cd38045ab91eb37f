#include "core/helpers/layer.h"
#include "platform/input/input.h"
#include "platform/physics/physics.h"
#include "play/cameras/free_cam_third_person_controller.h"
#include "play/input/input_manager.h"
#include "play/input/joy_stick_ctr.h"
#include "play/input/ui_touch_input.h"
#include "tests/entity/world.h"

// Touches on the controls of the screen. The window has 1280 x 720 pixels, and a canvas unit is one pixel.
struct InputTest : EntityTest {
  Ref<Camera> camera;
  Ref<PointerEvent> finger = New<PointerEvent>();
  InputTest() {
    InputManager::CreateInstance();
    camera = Scene::Add("camera")->Add<Camera>();
    camera->orthographic = true;
    camera->orthographicSize = 360;
    camera->node->SetPosition({0, 0, -10});
    finger->pressCamera = camera;
  }
  static float Axis(std::string_view name) { return InputManager::GetAxis(name); }
  static Ref<Rect> AddRect(const char* name, Ref<Node> parent, float size) {
    Ref<Rect> rect = Scene::AddRect(name, parent)->Get<Rect>();
    rect->SetSize({size, size});
    return rect;
  }
  void At(Component& receiver, PointerKind kind, Vec2 fromMiddle) {
    finger->position = Vec2(640, 360) + fromMiddle;
    dynamic_cast<PointerReceiver&>(receiver).OnPointer(kind, *finger);
  }
};

TEST_F(InputTest, TheStickComesToTheThumbAndStaysInItsCircle) {
  Ref<Node> area = Scene::AddRect("area", nullptr);
  Ref<Rect> base = AddRect("base", area, 200), knob = AddRect("knob", area, 80);
  Ref<JoyStickCtr> stick = New<JoyStickCtr>();
  stick->joy = base;
  stick->stick = knob;
  area->Attach(stick);
  At(*stick, PointerKind::Down, {50, 20});
  EXPECT_LT(glm::distance(base->AnchoredPosition(), Vec2(50, 20)), 0.01f);
  struct Case {
    Vec2 drag, axes;
  };
  for (auto& [drag, axes] : {Case{{50, 0}, {0.5f, 0}}, {{0, -100}, {0, -1}}, {{300, 400}, {0.6f, 0.8f}}}) {
    At(*stick, PointerKind::Drag, Vec2(50, 20) + drag);
    EXPECT_NEAR(Axis("Horizontal"), axes.x, 0.001) << drag.x;
    EXPECT_NEAR(Axis("Vertical"), axes.y, 0.001) << drag.x;
  }
  At(*stick, PointerKind::Up, {0, 0});
  EXPECT_EQ(Axis("Horizontal"), 0);
  EXPECT_EQ(knob->AnchoredPosition(), Vec2(0, 0));
}

TEST_F(InputTest, AClickIsShortAndTwoFingersZoom) {
  Ref<UITouchInput> surface = Scene::AddRect("surface", nullptr)->Add<UITouchInput>();
  surface->node->Get<Rect>()->SetSize({1000, 500});
  for (bool isHeld : {false, true}) {
    At(*surface, PointerKind::Down, {10, 20});
    EXPECT_TRUE(InputManager::GetButton("Touch Screen"));
    EXPECT_EQ(InputManager::lastScreenTouchPosition, Vec2(650, 380));
    if (isHeld) Run(0.2f);
    At(*surface, PointerKind::Up, {10, 20});
    EXPECT_FALSE(InputManager::GetButton("Touch Screen"));
    EXPECT_EQ(InputManager::GetButton("click"), !isHeld);
    At(*surface, PointerKind::Click, {10, 20});
  }
  auto place = [](int id, Input::Phase phase, float x) { Input::Finger(id, phase, x, 100); };
  place(1, Input::Phase::Down, 100);
  place(2, Input::Phase::Down, 200);
  Input::NextFrame();
  for (int id : {1, 2}) {
    finger->finger = id;
    At(*surface, PointerKind::Down, {0, 0});
  }
  Frame();
  EXPECT_EQ(Axis("Zoom"), 0) << "nothing has moved yet";
  place(2, Input::Phase::Move, 250);
  Input::NextFrame();
  Frame();
  EXPECT_NEAR(Axis("Zoom"), 0.1, 0.001);
  At(*surface, PointerKind::Up, {0, 0});
  Frame();
  EXPECT_EQ(Axis("Zoom"), 0);
}

TEST_F(InputTest, TapsOnTheGroundWalkUnlessTheyAreForbidden) {
  Scene::DestroyNow(camera->node);
  LoadVillage();
  NetObjectManager::SetMainPlayerID(7);
  Ref<PlayerEntity> player = AddPlayer(7, Scene::Find("Spawns/start")->Position());
  Until([&] { return player->Ready(); });
  Ref<FreeCamThirdPersonController> view = player->node->Add<FreeCamThirdPersonController>();
  view->SetControlTarget(player, Camera::Main());
  view->UseValueResetCamera(12, 270, false);
  InputManager::lastScreenTouchPosition = Vec2(Camera::Main()->WorldToScreen(player->Position() + Vec3(0, 0, 4)));
  for (bool isForbidden : {true, false}) {
    InputManager::CantClickNpc = isForbidden;
    InputManager::Continue(nullptr, player);
    EXPECT_EQ(player->IsAutoMoving(), !isForbidden);
    EXPECT_EQ(InputManager::IsMoveByClickScreen, !isForbidden);
  }
  const Vec3 start = player->Position();
  Run(3);
  EXPECT_NEAR(player->Position().z - start.z, 4, 0.5);
  EXPECT_FALSE(InputManager::IsMoveByClickScreen) << "the walk is over";
  GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
}
