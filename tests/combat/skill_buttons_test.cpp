// The requests that touches on skill buttons send.
#include "hud/skills/panel_operations.h"
#include "hud/skills/skill_cells.h"
#include "platform/widgets/canvas.h"
#include "play/input/input_manager.h"
#include "tests/combat/fight.h"

namespace {
// The window has 1280 x 720 pixels, and a canvas unit is one pixel. The camera looks from the south.
struct ButtonTest : FightTest {
  Ref<Camera> flat;
  Ref<PointerEvent> finger = New<PointerEvent>();
  ButtonTest() {
    InputManager::CreateInstance();
    flat = Scene::Add("flat")->Add<Camera>();
    flat->orthographic = true;
    flat->orthographicSize = 360;
    flat->node->SetPosition({0, 0, -10});
    finger->pressCamera = flat;
    Camera::Main()->node->SetRotation({1, 0, 0, 0});
  }
  static Vec2 MiddleOf(const Ref<Node>& node) {
    const Box2 area = ScreenArea(*node->GetRect());
    return {area.x + area.width / 2, area.y + area.height / 2};
  }
  static Ref<Rect> AddRect(const char* name, Ref<Node> parent, float size) {
    Ref<Rect> rect = Scene::AddRect(name, parent)->Get<Rect>();
    rect->SetSize({size, size});
    return rect;
  }
  PointerEvent& At(Vec2 fromMiddle, int id = 0) {
    finger->position = Vec2(640, 360) + fromMiddle;
    finger->finger = id;
    return *finger;
  }
};

struct SkillButtonTest : ButtonTest {
  Ref<DualTouchSkillCell> cell;
  Ref<DualTouchSkillEventCell> button;
  Ref<DualTouchSkillCancelCell> cancel;
  SkillButtonTest() {
    Ref<Node> panel = Scene::AddRect("panel", nullptr);
    cell = AddRect("skill_1", panel, 100)->node->Add<DualTouchSkillCell>();
    cell->orientation = AddRect("ring", panel, 200);
    cell->orientation_arrow = AddRect("knob", cell->orientation->node, 80);
    cell->orientation_main = cell->orientation;
    cell->cancel = AddRect("cancel", panel, 100);
    button = AddRect("touch", cell->node, 100)->node->Add<DualTouchSkillEventCell>();
    button->cell = cell;
    cancel = cell->cancel->node->Add<DualTouchSkillCancelCell>();
    cancel->cell = {cell};
  }
  void Bind(int useType) {
    SkillMainCfg& row = Skill(combo[0]);
    row.SkillUseType = useType;
    row.ShapeX = 4;
    row.ChoiceSphereX = 2;
    row.CheckDistance = 0;
    cell->InitCell(combo[0], false, 1001);
  }
  void Do(PointerKind kind, Vec2 where) { button->OnPointer(kind, At(where)); }
};
}  // namespace

TEST_F(SkillButtonTest, AGestureIsWhatItsSkillTakes) {
  const std::string used = Format("USE_SKILL {0}", {combo[0]});
  enum UseType { tap, stick, stickAndCancel, point, direction, hold, unknown = 7 };
  struct Case {
    UseType type;
    const char* atLast;
    bool cancelled;
    std::string said;
  } cases[] = {{tap, "click", false, used + " 0.00 me"}, {tap, "drag", false, ""}, {stick, "drag", false, ""},
      {stickAndCancel, "drag", false, ""},
      {point, "click", false, used + " 0.00 me wolf"},  // uses the selected target by itself
      {point, "drag", false, used + " 1.57 me (0.00,4.00)"}, {point, "drag", true, ""},
      {direction, "drag", false, used + " 1.57 me"}, {direction, "drag", true, ""},
      {hold, "click", false, used + " 0.00 me"}, {unknown, "click", false, ""}};
  for (auto& [type, atLast, cancelled, said] : cases) {
    Bind(type);
    player->SetOrient(0, true);
    Do(PointerKind::Down, {0, 0});
    Run(0.1f);
    if (atLast == std::string("drag")) Do(PointerKind::Drag, {0, 300});
    Run(0.1f);
    if (cancelled) cancel->OnPointer(PointerKind::Enter, *finger);
    Do(PointerKind::Up, {0, 300});
    if (atLast == std::string("click")) Do(PointerKind::Click, {0, 0});
    EXPECT_EQ(SaidWithin(0.3f), said) << type << " " << atLast << cancelled;
    EXPECT_EQ(InputManager::GetAxis(InputManager::skillVerticalAxisName), 0);
    Run(1);
  }
}

TEST_F(SkillButtonTest, ACoolingSkillSaysSoAndAimsNowhere) {
  constexpr int point = 3;
  Skill(combo[0]).CoolDownCategory = 5;
  Bind(point);
  const int64_t now = ServerTimeManager::GetServerTime();
  player->netObject->AddRecordRow("cooldown_rec", 0, {5, now, now + 100'000});
  Do(PointerKind::Down, {0, 0});
  EXPECT_FALSE(cell->SkillOperation()->IsEntry);
  Do(PointerKind::Up, {0, 0});
  EXPECT_EQ(SaidWithin(1), "");
}

// The short cooldown that all skills share doesn't hide a longer one, even after the bar has changed.
TEST_F(SkillButtonTest, ItsOwnCoolDownIsShownUntilItEnds) {
  constexpr int tap = 0, own = 5, shared = 0;
  Ref<Text> seconds = Scene::AddRect("seconds", cell->node)->Add<Text>();
  cell->panelData = R"({"cdText": {"path": "seconds", "name": "Text"}})";
  cell->Begin();
  Skill(combo[0]).CoolDownCategory = own;
  const int64_t now = ServerTimeManager::GetServerTime();
  player->netObject->AddRecordRow("cooldown_rec", 0, {own, now, now + 60'000});
  Bind(tap);
  player->netObject->AddRecordRow("cooldown_rec", 1, {shared, now, now + 1'000});
  Run(0.1f);
  EXPECT_EQ(seconds->text.Get(), "60");
}

// If the skill bar changes while the player aims, the stick is released.
TEST_F(SkillButtonTest, AnotherSkillEndsTheAim) {
  constexpr int direction = 4;
  Bind(direction);
  Do(PointerKind::Down, {0, 0});
  Do(PointerKind::Drag, {300, 0});
  EXPECT_EQ(InputManager::GetAxis(InputManager::skillHorizontalAxisName), 1);
  Bind(direction);
  EXPECT_EQ(InputManager::GetAxis(InputManager::skillHorizontalAxisName), 0);
  EXPECT_FALSE(cell->orientation->node->IsActiveSelf());
  Do(PointerKind::Up, {300, 0});
  EXPECT_EQ(SaidWithin(0.3f), "");
}

TEST_F(ButtonTest, TouchesOnALargerNodeBecomeOthers) {
  struct Ear : Object {
    std::string heard;
    void Hear(PointerKind kind, PointerEvent& event) {
      heard += (heard.empty() ? "" : " ") + std::string(NameOf(kind));
      if (kind == PointerKind::Drag) heard += Format("{0:F2},{1:F2}", {event.delta.x, event.delta.y});
    }
  };
  Ref<Ear> ear = New<Ear>();
  Ref<Node> panel = Scene::AddRect("panel", nullptr), node = AddRect("button", panel, 50)->node;
  Ref<UIEventExpandItem> item = node->Add<UIEventExpandItem>();
  item->eventTarget = AddRect("area", panel, 200)->node;
  item->joyStickTarget = AddRect("stick", panel, 100)->node;
  Scene::AddRect("joyicon", item->joyStickTarget);
  item->cancelTarget = AddRect("cancel", panel, 100)->node;
  Ref<Node> zone = Scene::AddRect("skill_cancel_ico", item->cancelTarget);
  for (PointerKind kind :
      {PointerKind::Down, PointerKind::Up, PointerKind::Click, PointerKind::Drag, PointerKind::Cancel})
    node->GetOrAdd<EventTrigger>()->Add(kind, {ear.get(), &Ear::Hear});
  const Vec2 centre = MiddleOf(item->joyStickTarget);

  auto touch = [&](PointerKind kind, Vec2 way, int id = 1) {
    At({0, 0}, id).position = centre + way;
    Pointers::Send(item->eventTarget, kind, *finger);
  };
  struct Case {
    UIEventExpandEnum kind;
    bool cancels;
    std::string heard;
  } cases[] = {{UIEventExpandEnum::Click, false, "Up"}, {UIEventExpandEnum::HoldPress, false, "Down Down Up Up Click"},
      {UIEventExpandEnum::JoyStick, false, "Down Drag1.00,0.00 Drag0.00,0.50 Up"},
      {UIEventExpandEnum::JoyStickAndCancel, false, "Down Drag1.00,0.00 Drag0.00,0.50 Up"},
      {UIEventExpandEnum::JoyStickAndCancel, true, "Down Drag1.00,0.00 Drag0.00,0.50 Cancel"},
      {UIEventExpandEnum::None, false, ""}, {UIEventExpandEnum::Count, false, ""}};
  for (auto& [kind, cancels, heard] : cases) {
    ear->heard.clear();
    EXPECT_EQ(bool(item->ChangeToEventType(kind)), !heard.empty());
    touch(PointerKind::Down, {0, 0});
    touch(PointerKind::Drag, {80, 0});
    touch(PointerKind::Drag, {0, 25});
    // a second finger
    touch(PointerKind::Down, {0, 0}, 2);
    touch(PointerKind::Drag, {-9, 0}, 2);
    touch(PointerKind::Up, {0, 0}, 2);
    if (cancels) {
      Pointers::Send(zone, PointerKind::Enter, *finger);
      finger->finger = 1;
      Pointers::Send(zone, PointerKind::Enter, *finger);
    }
    touch(PointerKind::Up, {0, 25});
    touch(PointerKind::Click, {0, 25});
    EXPECT_EQ(ear->heard, heard);
    item->OnLevel();
  }
}

TEST_F(ButtonTest, AnyButtonOfAPanelCanHaveASkill) {
  Ref<Node> panel = Scene::AddRect("panel", nullptr), node = AddRect("skill_1", panel, 50)->node;
  Ref<UIEventExpandItem> item = node->Add<UIEventExpandItem>();
  item->eventTarget = AddRect("area", panel, 200)->node;
  item->joyStickTarget = AddRect("stick", panel, 100)->node;
  Skill(combo[0]).CheckDistance = 0;
  Skill(combo[0]).ShapeX = 4;
  const std::string used = Format("USE_SKILL {0}", {combo[0]});
  struct Case {
    Ref<SkillUIOperationBase> operation;
    std::string said;
  } cases[] = {{New<SkillUIOperationClick>(), used + " 0.00 me"},
      {New<SkillUIOperationPosition>(), used + " 1.57 me (0.00,4.00)"},
      {New<SkillUIOperationRectangle>(), used + " 1.57 me"}, {New<SkillUIOperationSector>(), ""}};
  for (auto& [operation, said] : cases) {
    operation->InitOperation(player, nullptr, node, &std::as_const(Skill(combo[0])), false);
    operation->OnEntry();
    for (PointerKind kind : {PointerKind::Down, PointerKind::Drag, PointerKind::Up, PointerKind::Click}) {
      finger->position = MiddleOf(item->joyStickTarget) + Vec2(0, kind == PointerKind::Down ? 0 : 200);
      Pointers::Send(item->eventTarget, kind, *finger);
      Frame();
      operation->OnUpdate();
    }
    operation->OnLevel();
    EXPECT_EQ(SaidWithin(0.3f), said);
    player->SetOrient(0, true);
    Run(1);
  }
}

TEST_F(ButtonTest, ASkillTurnsWithTheStickAsLongAsItRuns) {
  Ref<Node> panel = Scene::AddRect("panel", nullptr), node = AddRect("skill_1", panel, 50)->node;
  Ref<UIEventExpandItem> item = node->Add<UIEventExpandItem>();
  item->eventTarget = AddRect("area", panel, 200)->node;
  item->joyStickTarget = AddRect("stick", panel, 100)->node;
  Skill(combo[0]).AngularSpeed = 2;
  Ref<SkillUIOperationRotate> turning = New<SkillUIOperationRotate>();
  turning->InitOperation(player, nullptr, node, &std::as_const(Skill(combo[0])), false);
  turning->OnEntry();
  auto touch = [&](PointerKind kind, Vec2 way) {
    finger->position = MiddleOf(item->joyStickTarget) + way;
    Pointers::Send(item->eventTarget, kind, *finger);
  };
  touch(PointerKind::Down, {0, 0});
  touch(PointerKind::Drag, {0, 200});
  Said();
  GameEventManager::RaiseEvent(GameEventTypes::BeginSkill, PooledList{combo[0]});
  EXPECT_EQ(Said(), "SKILL_ROTATE 1.57 2.00");
  turning->OnUpdate();
  EXPECT_EQ(Said(), "");
  GameEventManager::RaiseEvent(GameEventTypes::EndSkill, PooledList{combo[0]});
  touch(PointerKind::Drag, {200, 0});
  turning->OnUpdate();
  EXPECT_EQ(Said(), "") << "it has ended";
  EXPECT_FALSE(item->joyStickTarget->IsActiveSelf());
  turning->OnLevel();
}
