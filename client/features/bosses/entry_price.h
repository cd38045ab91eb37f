#pragma once
#include "things/things.h"
#include "ui/panel.h"

// Asks before something takes a thing out of the bag: what for, what it is, and how many the player has. Whoever opens
// it says what happens then, and closes it.

struct NothingnessMessagePanelManifest {
  WIDGET(Rect, item);
  WIDGET(Text, m_messageChallenge);
  WIDGET(Text, m_messageCost);
  WIDGET(Text, prompt);  // what the rest of it would cost
  WIDGET(TriggerListener, m_sure);
};

class NothingnessMessagePanel : public UIBase {
 public:
  void Init(Callback<void()> confirm, const std::string& content1, const std::string& content2, int item, int count);

 private:
  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_sure, {this, [this](int, Ref<Node>) { confirm_(); }});
  }
  NothingnessMessagePanelManifest ui;
  Callback<void()> confirm_;
};
