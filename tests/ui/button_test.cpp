#include "core/game_event_manager.h"
#include "tests/widgets/screen.h"
#include "ui/buttons/trigger_listener.h"

struct TriggerTest : ScreenTest {
  Ref<TriggerListener> Add(const char* name, Box2 area, std::initializer_list<PointerKind> kinds) {
    Ref<TriggerListener> button = AddImage(name, root, area)->node->Add<TriggerListener>();
    for (PointerKind kind : kinds) button->AddListener(kind, {canvas.get(), &TriggerTest::Tell});
    return button;
  }
  static void Tell(int kind, Ref<Node> node) { trace += node->name + std::string(NameOf(PointerKind(kind))) + " "; }
  void Hold(double seconds) {
    for (; seconds > 0; seconds -= 0.1) Frame(0.1);
  }
};

TEST_F(TriggerTest, TellsTapsFromLongPresses) {
  using enum PointerKind;
  Ref<TriggerListener> a = Add("a", {0, 0, 100, 100}, {Down, Up, Click, Submit});
  GameEventManager::RegisterEvent(GameEventTypes::ClickWidget,
      {a.get(), [](GameEventTypes, QuickVarList& args) { trace += "tap:" + args.GetString(0) + " "; }});
  GameEventManager::RegisterEvent(
      GameEventTypes::LongPressGuide, {a.get(), [](GameEventTypes, QuickVarList&) { trace += "guide "; }});
  struct {
    const char* name;
    double hold;
    bool slideOff;
    const char* told;
  } cases[] = {
      {"tap", 0.2, false, "aDown aUp tap:a aClick "},
      {"held", 0.7, false, "aDown aSubmit aUp "},
      {"held long", 3.5, false, "aDown aSubmit guide aUp "},
      {"slid off", 0.2, true, "aDown aUp "},
      {"tap again", 0.2, false, "aDown aUp tap:a aClick "},
  };
  for (auto& [name, hold, slideOff, told] : cases) {
    Touch(Input::Phase::Down, {50, 50});
    Hold(hold);
    if (slideOff) Touch(Input::Phase::Move, {300, 300});
    Touch(Input::Phase::Up, slideOff ? Vec2(300, 300) : Vec2(50, 50));
    EXPECT_EQ(Trace(), told) << name;
  }
  a->disabled = true;
  Tap({50, 50});
  Pointers::Click(a->node);
  EXPECT_EQ(Trace(), "");
  a->disabled = false;
  a->SetEnabled(false);
  Tap({50, 50});
  EXPECT_EQ(Trace(), "");
  Pointers::Click(a->node);
  EXPECT_EQ(Trace(), "tap:a aClick ");
  a->AddEventListener(Click, {a.get(), [] { trace += "only "; }});
  Pointers::Click(a->node);
  EXPECT_EQ(Trace(), "tap:a only ");
}

TEST_F(TriggerTest, OneTabIsSelected) {
  using enum PointerKind;
  Ref<TriggerListenerGroup> group = root->Add<TriggerListenerGroup>();
  std::vector<Ref<TriggerListener>> tabs;
  for (const char* name : {"a", "b", "c"}) {
    Ref<TriggerListener> tab = Add(name, {tabs.size() * 100.0f, 0, 100, 100}, {Select, Deselect});
    tab->istoggle = true;
    tab->triggerListenerGroup = group;
    tab->triggerArg = {name};
    group->AddTrigger(tab);
    tabs.push_back(tab);
  }
  Tap({50, 50});
  Tap({50, 50});
  EXPECT_EQ(Trace(), "aSelect ");
  Tap({150, 50});
  EXPECT_EQ(Trace(), "bSelect aDeselect ");
  tabs[1]->DoSelect();  // code can select it again
  EXPECT_EQ(Trace(), "bSelect ");

  tabs[0]->AddListener(Select, {group.get(), [&] { tabs[2]->DoSelect(); }});
  tabs[0]->DoSelect();
  EXPECT_EQ(Trace(), "aSelect cSelect bDeselect cDeselect ");
  EXPECT_EQ(group->selectedTrigger, tabs[0]);
  EXPECT_TRUE(tabs[0]->Selected() && !tabs[2]->Selected());

  group->OnFinishHandler = {group.get(), [](const Variant& argument) { trace += argument.ToString(); }};
  group->DoFinish();
  EXPECT_EQ(Trace(), "abc");
}
