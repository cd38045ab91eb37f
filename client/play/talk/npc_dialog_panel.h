#pragma once
#include "ui/panel.h"

// An NPC asks the player a question. The code that opens the panel sets what the answers do. Each answer closes the
// panel.

struct NpcDialogPanelManifest {
  WIDGET(Text, m_dialogName);
  WIDGET(Text, m_dialogDescribe);
  WIDGET(TriggerListener, m_exit);
  WIDGET(TriggerListener, m_sure);
  WIDGET(TriggerListener, m_cancel);
};

class NpcDialogPanel : public UIBase {
 public:
  using Action = Callback<void()>;
  void InitButtonAction(Action confirm, Action cancel) {
    confirm_ = std::move(confirm);
    abolish_ = std::move(cancel);
  }

 private:
  void Init() override;
  void Destroy() override { confirm_ = abolish_ = {}; }
  void DoClick() { Answer(confirm_); }
  void DoExit() { Answer(abolish_); }
  void Answer(Action action);

  NpcDialogPanelManifest ui;
  Action confirm_, abolish_;
};
