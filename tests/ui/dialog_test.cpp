#include "core/texts/language.h"
#include "platform/device/wall_clock.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/unmeant_taps.h"
#include "tests/sheets/screens.h"
#include "tests/widgets/screen.h"
#include "ui/buttons/obstacle.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/dialogs/common_message_panel.h"
#include "ui/dialogs/common_msg_toggle_panel.h"
#include "ui/dialogs/message_panel.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/spend_on_click.h"
#include "ui/widgets/shortcuts.h"

using GameItemUtil::NothingToPay;

// The dialogs as the game has them.
struct DialogTest : ScreensTest {
  static std::string Lines() {  // that float
    std::string all;
    for (auto& line : PanelManager::GetPanelTransform("SystemMessagePanel")->FindBelow("lines")->Children())
      if (line->IsActiveSelf()) all += line->GetBelow<Text>()->text.Get() + " ";
    return all;
  }
  static void SetUpTestSuite() {
    panels = "content/panels";
    ScreensTest::SetUpTestSuite();
  }
  void SetUp() override {
    Open(1280, 720);
    PanelManager::CreateInstance();
    trace.clear();
  }
  static void Click(const char* panel, std::string_view widget) {
    Ref<Node> open = PanelManager::GetPanelTransform(panel), button = open ? open->FindBelow(widget) : nullptr;
    ASSERT_TRUE(button) << widget;
    Pointers::Click(button);
  }
  static Callback<void()> Says(const char* word) {
    return {&*PanelManager::Instance(), [word] { trace += std::string(word) + " "; }};
  }
  static constexpr const char* question = "CommonMessagePanel";
};

TEST_F(DialogTest, AskOneThingAtATime) {
  GameItemUtil::CommonMessage(Says("yes"), Says("no"), NothingToPay(
      "Old Peng rows you to Crane Pass. The crossing takes one hour, and the next boat leaves at dawn."));
  Take("question");
  GameItemUtil::CommonMessage(Says("other"), {}, NothingToPay("Another?"));
  Click(question, "Yes1Btn");
  EXPECT_EQ(Trace(), "other ");
  EXPECT_FALSE(PanelManager::IsOpen(question));

  // An answer may ask again.
  GameItemUtil::CommonMessage(
      Says("yes"), {&*PanelManager::Instance(), [] {
    GameItemUtil::CommonMessage(Says("sure"), NothingToPay("Sure?"));
  }}, NothingToPay("Leave?"));
  Click(question, "NoBtn");
  EXPECT_TRUE(PanelManager::IsOpen(question));
  Click(question, "Yes2Btn");
  EXPECT_EQ(Trace(), "sure ");
}

// The price may rise while he reads, and midnight may come.
TEST_F(DialogTest, YesAsksAgainWhenItWouldDoSomethingElse) {
  int price = 20;
  const GameItemUtil::Question question_{
      &*PanelManager::Instance(), [&] { return price > 0 ? Format("Pay {0}?", {price}) : ""; }};
  const auto said = [] {
    return PanelManager::GetPanelTransform(question)->FindBelow("message")->Get<Text>()->text.Get();
  };
  GameItemUtil::CommonMessage(Says("paid"), {}, question_);
  price = 30;
  Click(question, "Yes1Btn");
  EXPECT_EQ(Trace(), "");
  ASSERT_TRUE(PanelManager::IsOpen(question));
  EXPECT_EQ(said(), "Pay 30?");
  EXPECT_TRUE(UnmeantTaps::Ignores(PanelManager::GetPanelTransform(question)->FindBelow("Yes1Btn"), {}))
      << "nobody has read it yet";
  Click(question, "Yes1Btn");
  EXPECT_EQ(Trace(), "paid ");

  GameItemUtil::CommonMessage(Says("paid"), {}, question_);
  Frame();
  EXPECT_TRUE(PanelManager::IsOpen(question));
  price = 0;
  Frame();
  EXPECT_FALSE(PanelManager::IsOpen(question)) << "there is nothing left to ask";
  EXPECT_EQ(Trace(), "");
}

// The same words may mean the first one of today by then.
TEST_F(DialogTest, YesOfYesterdayPaysNothing) {
  int64_t now = DateTime(2026, 5, 1, 23, 59).Milliseconds();
  WallClock::SetSource([&] { return now; });
  const auto passes = [&](int minutes) { now += minutes * int64_t(60'000); };
  const GameItemUtil::Question pays{&*PanelManager::Instance(), [] { return "Pay 10 gold?"; }};
  GameItemUtil::CommonMessage(Says("paid"), pays);
  passes(1);
  Click(question, "Yes2Btn");
  EXPECT_FALSE(PanelManager::IsOpen(question));
  EXPECT_EQ(Trace(), "");

  GameItemUtil::CommonMessage(Says("paid"), Says("refused"), pays);  // somebody waits for this answer
  passes(24 * 60);
  Click(question, "Yes1Btn");
  ASSERT_TRUE(PanelManager::IsOpen(question));
  Click(question, "Yes1Btn");
  EXPECT_EQ(Trace(), "paid ");

  GameItemUtil::CommonMessage(Says("left"), NothingToPay("Leave?"));
  passes(24 * 60);
  Click(question, "Yes2Btn");
  EXPECT_EQ(Trace(), "left ");
  WallClock::SetSource(nullptr);
}

// A second tap on "Free" would pay.
TEST_F(DialogTest, AButtonThatSaysSomethingElseTakesNoTapsYet) {
  GameItemUtil::CommonMessage(Says("yes"), NothingToPay("Leave?"));
  Frame(30);
  const Ref<Node> button = PanelManager::GetPanelTransform(question)->FindBelow("Yes2Btn");
  const Ref<Text> caption = button->GetBelow<Text>();
  const auto isIgnored = [&] { return UnmeantTaps::Ignores(button, {}); };
  caption->SetText("Free, in 9 s");
  Frame(30);
  caption->SetText("Free, in 8 s");
  EXPECT_FALSE(isIgnored()) << "it only counts";
  caption->SetText("20 gold");
  EXPECT_TRUE(isIgnored());
  Frame(30);
  button->SetActive(false);
  button->SetActive(true);
  EXPECT_FALSE(isIgnored()) << "it was only shown anew";
  button->SetActive(false);
  Frame(30);
  button->SetActive(true);
  EXPECT_TRUE(isIgnored());
}

// Only a tap on what the player has seen there counts, and he isn't slowed down by what he expects.
TEST_F(DialogTest, AButtonTakesTapsOnceItHasStoodThereForAMoment) {
  PanelManager::OpenPanel<CommonMessagePanel>(question)->Init(
      Says("yes"), NothingToPay("Sell it?"), false, "Keep one", {});
  const Ref<Node> panel = PanelManager::GetPanelTransform(question), button = panel->FindBelow("PromitOption");
  const auto middle = [&] {
    const Box2 area = ScreenArea(*button->GetRect());
    return Vec2(area.x + area.width / 2, area.y + area.height / 2);
  };
  const auto tap = [&] {
    for (auto phase : {Input::Phase::Down, Input::Phase::Up}) {
      Input::Finger(1, phase, middle().x, middle().y);
      Frame();
    }
  };
  const auto costs = [&](Things cost) { PricedAt(button, sameAgain, cost); };
  const auto moves = [&](float up) { panel->SetLocalPosition(panel->LocalPosition() + Vec3(0, up, 0)); };
  const auto slides = [&] {
    for (int i = 0; i < 15; ++i) {
      moves(-10);
      Frame();
    }
  };
  const auto goesOnFor = [&](Things cost) {
    tap();
    costs(cost);
  };
  const struct {
    const char* what;
    std::function<void()> happens;
    bool isIgnored;
  } changes[] = {
      {"rows above it have gone", [&] { moves(150); }, true},
      {"it slides", slides, false},
      {"it has got a price", [&] { costs({{CapitalType::Silver, 20}}); }, true},
      {"the same price is told again", [&] { costs({{CapitalType::Silver, 20}}); }, false},
      {"the price has risen by itself", [&] { costs({{CapitalType::Silver, 25}}); }, true},
      {"he raises something step by step", [&] { goesOnFor({{CapitalType::Silver, 30}}); }, false},
      {"the next step is much dearer", [&] { goesOnFor({{CapitalType::Silver, 300}}); }, true},
      {"the next step wants gold", [&] { goesOnFor({{CapitalType::Gold, 30}}); }, true},
  };
  for (const auto& change : changes) {
    Frame(35);  // he has read it
    ASSERT_FALSE(UnmeantTaps::Ignores(button, middle())) << "before: " << change.what;
    change.happens();
    Frame();
    EXPECT_EQ(UnmeantTaps::Ignores(button, middle()), change.isIgnored) << change.what;
  }
  Frame(15);
  button->SetActive(false);
  EXPECT_TRUE(UnmeantTaps::Ignores(nullptr, middle())) << "what lies behind it hasn't been seen";
  Frame(30);
  EXPECT_FALSE(UnmeantTaps::Ignores(nullptr, middle()));
}

// Many tap again within a second, when a tap seems not to have worked.
struct SecondTapTest : DialogTest {
  void SetUp() override {
    DialogTest::SetUp();
    PanelManager::OpenPanel<CommonMessagePanel>(question)->Init(Says("yes"), Says("no"), NothingToPay("Sell it?"));
    panel = PanelManager::GetPanelTransform(question);
    button = panel->FindBelow("Yes1Btn");
    for (const Ref<Node>& each : {button, panel->FindBelow("Close")})
      TriggerListener::Get(each)->AddEventListener(PointerKind::Click, {panel.get(), [this](int, Ref<Node>) {
        ++clicks;
      }});
    Rest();
  }
  static void Rest(double seconds = 4) { ScreenTest::Frame(seconds); }
  static Vec2 MiddleOf(const Ref<Node>& node) {
    const Box2 area = ScreenArea(*node->GetRect());
    return {area.x + area.width / 2, area.y + area.height / 2};
  }
  static void Tap(Vec2 at, int finger = 1) {  // two frames
    for (auto phase : {Input::Phase::Down, Input::Phase::Up}) {
      Input::Finger(finger, phase, at.x, at.y);
      Frame();
    }
  }
  void Cost(Things price, Purpose purpose = sameAgain) { PricedAt(button, purpose, price); }
  Ref<Node> panel, button;
  int clicks = 0;
};

TEST_F(SecondTapTest, MeansWhatTheFirstOneMeant) {
  using enum CapitalType;
  const Ref<Node> cross = panel->FindBelow("Close"), row = button->Parent();
  TriggerListener::Get(row);  // can be tapped, too
  const Ref<Text> rowText = row->GetOrAdd<Text>(), caption = button->GetBelow<Text>();
  const auto nothing = [] {};
  const struct {
    const char* what;  // between the two
    Ref<Node> tapped;
    bool hasCome;  // since the first one
    std::function<void()> happens;
    bool works;
    Things cost = {{Silver, 30}};  // of the first one
  } cases[] = {
      {"nothing", button, false, nothing, true},
      {"it has come", button, true, nothing, false},
      {"it has come, and another finger has tapped elsewhere", button, true, [] { Tap({5, 5}, 2); }, false},
      {"a cross has come", cross, true, nothing, true},
      {"it says something else", button, false, [&] { caption->SetText("Pay"); }, false},
      {"something else has been said there for less than a frame", button, false,
          [&] {
            caption->SetText("Pay");
            caption->SetText("Yes");
          },
          true},
      {"rows have moved up", button, false, [&] { panel->SetLocalPosition({0, 90, 0}); }, false},
      {"the next step costs 40 after 30", button, false, [&] { Cost({{Silver, 40}}); }, true},
      {"it costs more than twice as much", button, false, [&] { Cost({{Silver, 61}}); }, false},
      {"it costs gold", button, false, [&] { Cost({{Gold, 3}}); }, false},
      {"the same price buys the next thing", button, false, [&] { Cost({{Silver, 30}}, 2); }, false},
      {"the charm that it took along was the last", button, false, [&] { Cost({{Silver, 30}}); }, false,
          {{Silver, 30}, {20285025, 1}}},
      {"the row that it lies on says something else", button, false, [&] { rowText->SetText("Sold"); }, true},
  };
  for (const auto& each : cases)
    for (auto [frames, beside] : {std::pair{12, 0}, {24, 60}}) {  // up to 0.9 s later, and so many pixels
      Cost(each.cost);
      caption->SetText("Yes");
      rowText->SetText("For sale");
      panel->SetLocalPosition({0, 0, 0});
      each.tapped->SetActive(!each.hasCome);
      Frame();
      Rest();
      Tap(MiddleOf(each.tapped) + Vec2(beside, 0));
      each.tapped->SetActive(true);
      each.happens();
      Frame(frames);
      clicks = 0;
      Tap(MiddleOf(each.tapped));
      EXPECT_EQ(clicks, int(each.works)) << each.what << ", " << frames << " frames later, " << beside << " pixels";
    }
}

TEST_F(SecondTapTest, WhoeverTapsOnWaitsForThreeSecondsAtMost) {
  button->SetActive(false);
  Rest();
  Tap(MiddleOf(button));
  button->SetActive(true);
  Frame();
  double passed = 0;
  for (; clicks == 0 && passed < 6; passed += 0.6) {
    Rest(0.6 - 2 / 30.0);
    Tap(MiddleOf(button));
  }
  EXPECT_NEAR(passed, 3.3, 0.7);
}

// What is missing is bought and used up at once: for a moment the thing itself is the price.
TEST_F(SecondTapTest, StepByStepEachTapCounts) {
  const Things gold{{CapitalType::Gold, 10}}, thing{{20210001, 1}};
  Cost(gold);
  Rest();
  for (int step = 0; step < 10; ++step) {
    Tap(MiddleOf(button));
    Rest(0.3);
    Cost(thing);
    Frame();
    Cost(gold);
    Rest(0.4);
  }
  EXPECT_EQ(clicks, 10);
}

// Whoever is asked may say no; what only tells something has nothing to refuse.
TEST_F(DialogTest, AQuestionWithOneAnswerCanBeRefusedToo) {
  const auto mayRefuse = [] { return PanelManager::GetPanelTransform(question)->FindBelow("NoBtn")->IsActive(); };
  GameItemUtil::CommonMessage(Says("yes"), Says("no"), NothingToPay("Stay?"));
  GameItemUtil::CommonMessage(Says("gone"), NothingToPay("Leave already?"));
  EXPECT_TRUE(mayRefuse());
  Click(question, "NoBtn");
  EXPECT_EQ(Trace(), "") << "nor does the answer to another question count";
  EXPECT_FALSE(PanelManager::IsOpen(question));
  GameItemUtil::TellInWindow("The gate is shut.");
  EXPECT_FALSE(mayRefuse());
}

TEST_F(DialogTest, APaleButtonSaysWhatIsMissingInsteadOfDoingIt) {
  GameItemUtil::CommonMessage(Says("yes"), NothingToPay("Enter?"));
  const Ref<Node> button = PanelManager::GetPanelTransform(question)->FindBelow("Yes2Btn");
  ShowObstacle(button, "The gate is shut.");
  ShowObstacle(button, "Join a guild first.");
  EXPECT_TRUE(IsGrey(button));
  Pointers::Click(button);
  EXPECT_EQ(Trace(), "");
  EXPECT_EQ(Lines(), "Join a guild first. ");
  ShowObstacle(button, "");
  EXPECT_FALSE(IsGrey(button));
  Pointers::Click(button);
  EXPECT_EQ(Trace(), "yes ");
}

// It may go by itself just before the finger comes.
TEST_F(DialogTest, ALateTapOnItReachesNothingBehind) {
  GameItemUtil::CommonMessage(Says("yes"), NothingToPay("Leave?"));
  Frame(1);
  const Box2 button = ScreenArea(*PanelManager::GetPanelTransform(question)->FindBelow("Yes2Btn")->GetRect());
  const Vec2 middle(button.x + button.width / 2, button.y + button.height / 2);
  EXPECT_FALSE(UnmeantTaps::Ignores(nullptr, middle));
  PanelManager::ClosePanel(question);
  EXPECT_TRUE(UnmeantTaps::Ignores(nullptr, middle));
  EXPECT_FALSE(UnmeantTaps::Ignores(nullptr, {5, 5})) << "elsewhere the game goes on";
}

// A talk goes on wherever one taps; the finger goes to its words, and the chat lies behind them.
TEST_F(DialogTest, OneTapTooManyOnATalkReachesNothingBehind) {
  constexpr const char* talk = "TaskChatPanel";
  ASSERT_TRUE(PanelManager::OpenPanel(talk));
  const Box2 words = ScreenArea(*PanelManager::GetPanelTransform(talk)->FindBelow("m_taskDescribe")->GetRect());
  const Vec2 middle(words.x + words.width / 2, words.y + words.height / 2);
  Input::Finger(1, Input::Phase::Down, 5, 5);
  Frame(1);
  PanelManager::ClosePanel(talk);
  EXPECT_TRUE(UnmeantTaps::Ignores(nullptr, middle));
  EXPECT_FALSE(UnmeantTaps::Ignores(nullptr, {640, 500})) << "elsewhere the game goes on";
  EXPECT_TRUE(UnmeantTaps::IgnoresGround()) << "but nobody walks away";
  Input::Finger(1, Input::Phase::Up, 5, 5);
  Frame(40);
  EXPECT_FALSE(UnmeantTaps::IgnoresGround());
  ASSERT_TRUE(PanelManager::OpenPanel(talk));
  PanelManager::ClosePanel(talk);
  EXPECT_FALSE(UnmeantTaps::IgnoresGround()) << "it has gone by itself, and the next tap is meant for what he sees";
}

TEST_F(DialogTest, TellsAboutAnOptionOnlyWhenItIsChosen) {
  auto panel = PanelManager::OpenPanel<CommonMessagePanel>(question);
  auto ask = [&](bool chosen) {
    PanelManager::OpenPanel(question);
    panel->Init(Says("yes"), NothingToPay("Sell all of it?"), chosen, "Keep what is bound",
        {&*panel, [](bool on) { trace += on ? "option " : "off "; }});
  };
  ask(true);
  Take("option");
  Click(question, "Yes2Btn");
  ask(true);
  Click(question, "PromitOption");
  Click(question, "Yes2Btn");
  EXPECT_EQ(Trace(), "option yes yes ");
  ask(true);
  PanelManager::OpenPanel<CommonMessagePanel>(question)->Init(Says("plain"), NothingToPay("Plain?"));
  Click(question, "Yes2Btn");
  EXPECT_EQ(Trace(), "plain ");
}

TEST_F(DialogTest, ATogglesStateGoesWithTheAnswer) {
  auto panel = PanelManager::OpenPanel<CommonMsgTogglePanel>("CommonMsgTogglePanel");
  auto says = [](const char* word) -> Callback<void(bool)> {
    return {&*PanelManager::Instance(), [word](bool on) { trace += std::string(word) + (on ? "+" : "-"); }};
  };
  panel->Init(says("yes"), says("no"), NothingToPay("Call everybody?"), false);
  Take("toggle");
  Click("CommonMsgTogglePanel", "toggle");
  Click("CommonMsgTogglePanel", "no");
  EXPECT_EQ(Trace(), "no+");
}

TEST_F(DialogTest, MessagesFloatForAMoment) {
  for (const char* text : {"one", "two", "three"}) GameItemUtil::ShowSystemMessage(text);
  EXPECT_EQ(Lines(), "one two three ");
  Take("messages");
  GameItemUtil::ShowSystemMessage("four");
  EXPECT_EQ(Lines(), "two three four ");
  Frame(70);  // more than two seconds
  EXPECT_EQ(Lines(), "");

  PanelManager::OpenPanel("ErrorMessagePanel", UILAYER::HIGH, {2, "The ferry has left."});
  Take("error");
  Ref<Node> column = PanelManager::GetPanelTransform("ErrorMessagePanel")->FindBelow("MessageText")->Parent();
  EXPECT_EQ(column->ChildCount(), 2);
  PanelManager::OpenPanel("ErrorMessagePanel", UILAYER::HIGH, {2, "The ferry has left."});
  Frame(1);
  EXPECT_EQ(column->ChildCount(), 2);
  Frame(70);
  EXPECT_EQ(column->ChildCount(), 1);
}

TEST_F(DialogTest, WhatItSaysIsRead) {
  auto panel = PanelManager::OpenPanel<MessagePanel>(
      "MessagePanel", UILAYER::NORMAL, {"The server is being looked after. Please come back in an hour."});
  Take("message");
  for (const char* button : {"cancelbtn", "okbtn", "okbtn"}) {
    PanelManager::OpenPanel("MessagePanel");
    if (trace.empty()) panel->OkMessageEvent.Add(Says(button));
    Click("MessagePanel", button);
    EXPECT_FALSE(PanelManager::IsOpen("MessagePanel"));
  }
  EXPECT_EQ(Trace(), "okbtn ");  // once, and only when the player agrees
}
