#include "ui/text/time_left.h"

#include "platform/device/wall_clock.h"
#include "tests/core/tables.h"
#include "tests/trace.h"
#include "ui/widgets/shortcuts.h"

// Texts with the remaining time. The test controls the server's clock.
struct TimeLeftTest : testing::Test {
  Tables tables;
  int64_t now = DateTime(2026, 5, 1, 12).Milliseconds();
  Ref<Node> panel;
  Ref<Text> text;

  TimeLeftTest() {
    trace.clear();
    WallClock::SetSource([this] { return now; }, 3600);
    tables.Add("language", "Value\npack\n");
    tables.AddTexts("pack",
        "activity_Cumulative_04\t{0}d {1}h {2}m {3}s\nsystem_91000062\tended\nwait\t{0} s\n"
        "text_ui_second\ts\ntext_ui_minute\tm\n");
    Tables::Load();
    panel = Scene::Add("panel");
    text = Scene::AddRect("text", panel)->Add<Text>();
  }
  ~TimeLeftTest() override { WallClock::SetSource(nullptr); }
  std::string After(double seconds) {  // returns the text after `seconds`, and the trace
    now += int64_t(seconds * 1000);
    Scene::Frame(0.01);
    return text->text.Get() + (trace.empty() ? "" : ", " + Trace());
  }
};

TEST_F(TimeLeftTest, ComesInTheFormsOfTheGame) {
  constexpr int64_t days = 2 * 86400 + 3 * 3600 + 4 * 60 + 5;
  struct {
    TimeLook look;
    int64_t seconds;
    const char *shown, *over;
  } cases[] = {
      {{}, days, "51:04:05", "00:00:00"},
      {{.form = TimeForm::Minutes, .text = "({0})"}, 3725, "(62:05)", "(00:00)"},
      {{.form = TimeForm::Seconds, .text = "wait"}, 59, "59 s", "0 s"},
      {{.form = TimeForm::Units}, 65, "1m5s", "0s"},
      {ActivityTime, days, "2d 3h 4m 5s", "ended"},
      {{.write = [](int64_t seconds) { return seconds > 60 ? "long" : "soon"; }}, 100, "long", "soon"},
  };
  for (auto& [look, seconds, shown, over] : cases) {
    ShowTimeLeft(text, now + seconds * 1000, look);
    EXPECT_EQ(text->text.Get(), shown);
    EXPECT_EQ(After(double(seconds)), over) << shown;
    ShowTimeLeft(text, ServerTimeManager::GetCurrDateTime() + TimeSpan{seconds * 1000}, look);
    EXPECT_EQ(text->text.Get(), shown) << "as a date of the server";
  }
  // Depending on the screen, the remaining time is rounded down, counted by full seconds from the start, or goes on
  // below 0.
  for (auto& [look, shown] :
      {std::pair(TimeLook{.form = TimeForm::Seconds}, "1 0 0"), {{.form = TimeForm::Seconds, .ticks = true}, "2 1 0"},
          {{.form = TimeForm::Seconds, .goesOn = true}, "1 0 -2"}}) {
    ShowTimeLeft(text, now + 1900, look);
    const std::string first = text->text, second = After(1), last = After(3);
    EXPECT_EQ(first + " " + second + " " + last, shown);
  }
  ShowTimePassed(text, now - 7500, {.form = TimeForm::Minutes});
  EXPECT_EQ(After(1), "00:08");
}

TEST_F(TimeLeftTest, GoesOnWhileItIsHiddenAndTellsTheEndOnce) {
  ShowTimeLeft(text, now + 3000, {.form = TimeForm::Seconds, .onOver = {panel.get(), [] { trace += "over"; }}});
  panel->SetActive(false);
  for (auto& [seconds, shown] : {std::pair(0.1, "2"), {1, "1"}, {1.8, "0"}, {60, "0, over"}, {-62, "2"}, {5, "0"}})
    EXPECT_EQ(After(seconds), shown);  // goes back when the server's clock is corrected

  ShowTimeLeft(text, now - 1, {.onOver = {panel.get(), [] { trace += "had passed before "; }}});
  ShowTimeLeft(text, now + 1000, {.onOver = {panel.get(), [] { trace += "stopped "; }}});
  StopTime(text);
  EXPECT_EQ(After(2), "00:00:01");
}

TEST_F(TimeLeftTest, AFailingTextKeepsNoOtherFromItsEnd) {
  const Ref<Text> broken = Scene::AddRect("broken", panel)->Add<Text>();
  bool fails = false;
  ShowTimeLeft(text, now + 3000, {.onOver = {panel.get(), [] { trace += "over"; }}});
  ShowTimeLeft(broken, now + 3000, {.write = [&](int64_t) -> std::string {
    if (fails) throw std::runtime_error("no such value");
    return "fine";
  }});
  fails = true;
  EXPECT_EQ(After(3), "00:00:00, over");
}

TEST_F(TimeLeftTest, WritingATextMayStartAndStopOthers) {
  std::vector<Ref<Text>> others;
  for (int i = 0; i < 20; ++i) others.push_back(Scene::AddRect("other", panel)->Add<Text>());
  ShowTimeLeft(text, now + 9000, {.write = [&](int64_t seconds) -> std::string {
    for (auto& other : others) ShowTimeLeft(other, now + 5000);
    if (seconds < 8) StopTime(text);
    return std::to_string(seconds);
  }});
  for (const char* shown : {"8", "7", "7"}) EXPECT_EQ(After(1), shown);
  EXPECT_EQ(others[7]->text.Get(), "00:00:04");
}

TEST_F(TimeLeftTest, LeavesTextsToWhoeverWritesThere) {
  ShowTimeLeft(text, now + 9000, {.onOver = {panel.get(), [] { trace += "over"; }}});
  text->SetText("sold out");
  for (double seconds : {5, 5}) EXPECT_EQ(After(seconds), "sold out");
  ShowTimeLeft(text, now + 9000);
  ResetLogCounts();
  Scene::Destroy(panel);
  Scene::Frame(0.01);
  now += 5000;
  Scene::Frame(0.01);
  EXPECT_EQ(CountedLogs().errors, 0);
}
