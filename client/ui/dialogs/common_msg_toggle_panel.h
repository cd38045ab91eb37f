#pragma once
#include "platform/widgets/toggle.h"
#include "ui/panel.h"

struct CommonMsgTogglePanelManifest {
  WIDGET(Text, toptext);
  WIDGET(Text, message);
  WIDGET(Toggle, toggle);
  WIDGET(TriggerListener, yes);
  WIDGET(TriggerListener, no);
};

// A question with a switch beside it, such as "do not ask again". Both answers get its state.
class CommonMsgTogglePanel : public UIBase {
 public:
  using ToggleMsgDelegate = Callback<void(bool isOn)>;
  void Init(ToggleMsgDelegate confirm, ToggleMsgDelegate cancel, const GameItemUtil::Question& question, bool isOn,
      const std::string& title = "");

 private:
  CommonMsgTogglePanelManifest ui;
  ToggleMsgDelegate confirm_, cancel_;
  GameItemUtil::Question question_;
  std::string said_;  // as the player reads it
  Ref<Object> owners_[2];  // the dialog may be the only one that still knows them

  void Init() override;
  void OnUpdate() override;
  void Say(const std::string& text) { SetText(ui.message, said_ = text); }
  void Confirm(int, Ref<Node>) { if (question_.Now() == said_) Answer(confirm_); }  // else he reads the new words first
  void Cancel(int, Ref<Node>) { Answer(cancel_); }
  void Answer(ToggleMsgDelegate answer);
};
