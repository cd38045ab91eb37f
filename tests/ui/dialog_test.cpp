#include "core/texts/language.h"
#include "tests/sheets/screens.h"
#include "tests/widgets/screen.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/dialogs/common_message_panel.h"
#include "ui/dialogs/common_msg_toggle_panel.h"
#include "ui/dialogs/message_panel.h"
#include "ui/dialogs/text_panels.h"
#include "ui/openings/messages.h"
#include "ui/panels/out_of_sight.h"
#include "ui/widgets/shortcuts.h"

// The game's own dialogs.
struct DialogTest : ScreensTest {
  static std::string Lines() {  // the floating messages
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
  GameItemUtil::CommonMessage(Says("yes"), Says("no"),
      "Old Peng rows you to Crane Pass. The crossing takes one hour, and the next boat leaves at dawn.");
  Take("question");
  GameItemUtil::CommonMessage(Says("other"), Says("not other"), "Another?");
  // These clicks were meant for the first question.
  for (const char* button : {"yes", "no", "Exit"}) Click(question, button);
  EXPECT_EQ(Trace(), "");
  Frame(16);
  Click(question, "yes");
  EXPECT_EQ(Trace(), "other ");
  EXPECT_FALSE(PanelManager::IsOpen(question));

  // The handler for "Yes" may ask another question.
  GameItemUtil::CommonMessage(
      {&*PanelManager::Instance(), [] { GameItemUtil::CommonMessage(Says("sure"), "Sure?"); }}, Says("no"), "Leave?");
  Click(question, "yes");
  EXPECT_TRUE(PanelManager::IsOpen(question));
  Click(question, "yes2");
  EXPECT_EQ(Trace(), "sure ");
}

// The last question replaces the one before. It may have a single button.
TEST_F(DialogTest, OneButtonHasOneAnswer) {
  const auto isThere = [](const char* button) {
    return PanelManager::GetPanelTransform(question)->FindBelow(button)->IsActive();
  };
  GameItemUtil::CommonMessage(Says("yes"), Says("no"), "Stay?");
  GameItemUtil::CommonMessage(Says("gone"), "Leave already?");
  EXPECT_TRUE(isThere("yes2") && !isThere("yes") && !isThere("no"));
  Frame(16);
  Click(question, "Exit");
  EXPECT_EQ(Trace(), "");
  EXPECT_FALSE(PanelManager::IsOpen(question));
}

TEST_F(DialogTest, TellsAboutAnOptionOnlyWhenItIsChosen) {
  auto panel = PanelManager::OpenPanel<CommonMessagePanel>(question);
  auto ask = [&](bool chosen) {
    PanelManager::OpenPanel(question);
    panel->Init(Says("yes"), "Sell all of it?", chosen, "Keep what is bound",
        {&*panel, [](bool on) { trace += on ? "option " : "off "; }});
  };
  ask(true);
  Take("option");
  Click(question, "yes2");
  ask(true);
  Click(question, "PromitOption");
  Click(question, "yes2");
  EXPECT_EQ(Trace(), "option yes yes ");
  ask(true);
  PanelManager::OpenPanel<CommonMessagePanel>(question)->Init(Says("plain"), "Plain?");
  Frame(16);
  Click(question, "yes2");
  EXPECT_EQ(Trace(), "plain ");
}

TEST_F(DialogTest, ATogglesStateGoesWithTheAnswer) {
  auto panel = PanelManager::OpenPanel<CommonMsgTogglePanel>("CommonMsgTogglePanel");
  auto says = [](const char* word) -> Callback<void(bool)> {
    return {&*PanelManager::Instance(), [word](bool on) { trace += std::string(word) + (on ? "+" : "-"); }};
  };
  panel->Init(says("yes"), says("no"), "Call everybody?", false);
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

  // Messages appear even while all other panels are hidden.
  OutOfSight film;
  film.HideAllBut({});
  GameItemUtil::ShowSystemMessage("five");
  EXPECT_TRUE(PanelManager::GetPanelTransform("SystemMessagePanel")->IsActive());
  PanelManager::HidePanel("SystemMessagePanel");
  GameItemUtil::ShowSystemMessage("six");
  EXPECT_TRUE(PanelManager::GetPanelTransform("SystemMessagePanel")->IsActive());
  EXPECT_EQ(Lines(), "five six ");
  film.End();

  OpenPanel(Alert{.text = "The ferry has left."}, UILAYER::HIGH);
  Take("error");
  const Ref<Node> lines = PanelManager::GetPanelTransform("ErrorMessagePanel")->FindBelow("MessageText")->Parent();
  const int withOne = lines->ChildCount();
  OpenPanel(Alert{.text = "The ferry has left."}, UILAYER::HIGH);
  Frame(1);
  EXPECT_EQ(lines->ChildCount(), withOne + 1);
  Frame(70);
  EXPECT_EQ(lines->ChildCount(), withOne - 1);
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
  EXPECT_EQ(Trace(), "okbtn ");  // only once, and only if the player agrees
}
