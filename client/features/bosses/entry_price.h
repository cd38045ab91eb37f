#pragma once
#include "tables/items.h"
#include "ui/panel.h"

// Asks before an item is taken from the bag: the purpose, the item, and how many the player has. The caller sets the
// action for "Yes", and closes the panel.

struct NothingnessMessagePanelManifest {
  WIDGET(SImage, m_icon);
  WIDGET(SImage, m_frame);
  WIDGET(SImage, m_bg);
  WIDGET(Text, costItemCountText);
  WIDGET(Text, m_messageChallenge);
  WIDGET(Text, m_messageCost);
  WIDGET(Text, prompt);  // the price of the missing items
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
  Callback<void()> confirm_;
  int itemID_ = 0;
};
