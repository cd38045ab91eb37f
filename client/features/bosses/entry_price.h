#pragma once
#include "tables/items.h"
#include "ui/panel.h"

// Asks before something takes a thing out of the bag: what for, what it is, and how many the player has. Whoever opens
// it says what happens then, and closes it.

struct NothingnessMessagePanelManifest {
  WIDGET(SImage, m_icon);
  WIDGET(SImage, m_frame);
  WIDGET(SImage, m_bg);
  WIDGET(Text, costItemCountText);
  WIDGET(Text, m_messageChallenge);
  WIDGET(Text, m_messageCost);
  WIDGET(Text, prompt);  // what the rest of it would cost
  WIDGET(TriggerListener, m_exit);
  WIDGET(TriggerListener, m_sure);
  WIDGET(TriggerListener, m_item);
};

class NothingnessMessagePanel : public UIBase {
 public:
  void Init(Callback<void()> confirm, const std::string& content1, const std::string& content2, const ItemMainCfg& cfg,
      const std::string& costCount, int count, int haveCount);

 private:
  void Init() override;
  NothingnessMessagePanelManifest ui;
  Callback<void()> m_confirm;
  int m_itemID = 0;
};
