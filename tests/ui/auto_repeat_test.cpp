/*
 * Checks a button that repeats a request: a tap sends the first, each answer sends the next, and
 * any of several events ends the run. Sent requests are logged as "ask " in the shared trace. All
 * cases use the same button, one after another, so each also proves that a new run can start after
 * the last one ended.
 */
#include "ui/buttons/auto_repeat.h"

#include "platform/widgets/pointer.h"
#include "tests/core/tables.h"
#include "tests/trace.h"
#include "ui/widgets/shortcuts.h"

TEST(AutoRepeat, SendsTheNextAfterTheAnswerUntilSomethingEndsIt) {
  Tables tables;
  tables.Add("language", "Value\npack\n");
  tables.AddTexts("pack", "stop\tStop\n");
  Tables::Load();
  Ref<Node> panel = Scene::Add("panel");
  Ref<TriggerListener> button = Scene::AddRect("auto", panel)->Add<TriggerListener>();
  Ref<Text> caption = Scene::AddRect("caption", button->node)->Add<Text>();
  caption->SetText("Auto");
  trace.clear();
  // The request succeeds while fodder is left, and kind is the thing that the price names. The
  // cases change both to end a run.
  int fodder = 100, kind = 1;
  Ref<AutoRepeat> upgrades =
      AutoRepeat::On(button, {panel.get(), [&] { return fodder-- > 0 ? trace += "ask ", true : false; }},
          {.caption = "stop", .price = {panel.get(), [&] { return Things{{kind, 1}}; }}});
  auto wait = [](double seconds) { for (; seconds > 0; seconds -= 0.05) Scene::Frame(0.05); };
  // three cells have changed
  auto answer = [&] {
    upgrades->Answered();
    upgrades->Answered();
    upgrades->Answered();
    wait(0.3);
  };

  struct { const char* name; std::function<void()> end; const char* sent;
  } cases[] = {
      {"a tap", [&] { Pointers::Click(button->node); }, "ask ask ask "},
      {"a lack",
          [&] {
    fodder = 0;
    answer();
    fodder = 100;
  }, "ask ask ask "},
      {"another thing would go",
          [&] {
    kind = 2;
    answer();
  }, "ask ask ask "},
      {"a refusal", [&] { GameEventManager::RaiseEvent(GameEventTypes::EngineServerErrorCode); }, "ask ask ask "},
      {"silence", [&] { wait(5.2); }, "ask ask ask "},
      {"the panel goes",
          [&] {
    panel->SetActive(false);
    panel->SetActive(true);
  }, "ask ask ask "},
  };
  // The tap and two answers send three requests. After the end another answer must send none, so
  // all cases expect the same trace. Silence of 5.2 seconds ends a run, while the one second
  // waited here must not.
  for (auto& [name, end, sent] : cases) {
    Pointers::Click(button->node);
    wait(1);  // nothing more without an answer
    EXPECT_EQ(caption->text.Get(), "Stop");
    answer();
    answer();
    end();
    EXPECT_FALSE(upgrades->Repeats()) << name;
    answer();
    EXPECT_EQ(Trace(), sent) << name;
    EXPECT_EQ(caption->text.Get(), "Auto") << name;
  }
}
