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
