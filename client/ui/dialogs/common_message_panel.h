#pragma once
#include "ui/panel.h"

// An action and its owner: a dialog may be the only one that still knows it.
struct KeptAction {
  KeptAction(GameItemUtil::Action action = {}) : action(std::move(action)), owner(this->action.Target()) {}
  void operator()() const { action(); }
  GameItemUtil::Action action;
  Ref<Object> owner;
};

struct CommonMessagePanelManifest {
  WIDGET(Text, message, "message");
  WIDGET(TriggerListener, Yes1Btn);  // of two buttons
  WIDGET(TriggerListener, NoBtn);
  WIDGET(TriggerListener, Yes2Btn);  // the only one: "All right", or what the caller calls it
  WIDGET(TriggerListener, PromitOption);  // a choice beside it
  WIDGET(Image, PromitOptionChoose);      // its tick
  WIDGET(Text, PromitOptionText);
};

// The question that any feature may ask. There is one at a time: a new one takes the place of the one that
// is open. It is closed before "Yes" runs, so that may ask again.
//
//   GameItemUtil::CommonMessage({this, &Shop::Leave}, {}, GetLanguageText("shop_leave"));
//   PanelManager::OpenPanel<CommonMessagePanel>("CommonMessagePanel")->InitSetBtnName(buy, question, "Buy");
class CommonMessagePanel : public UIBase {
 public:
  using Action = GameItemUtil::Action;
  void Init(Action confirm, Action cancel, const std::string& text);
  void Init(Action confirm, const std::string& text);
  void InitSetBtnName(Action confirm, const std::string& text, const std::string& caption);
  // `optionChoose` is called with true before the action, if the option is chosen then.
  void Init(Action confirm, const std::string& text, bool chosen, const std::string& option,
      Callback<void(bool)> optionChoose);

 private:
  HANDLER(ClickPromitOption);
  CommonMessagePanelManifest ui;
  KeptAction confirm_, cancel_;
  std::string caption_;  // of the only button, unless another one is given
  std::string asked_;      // "" while it is closed
  double askedAt_ = -1;    // when it has taken the place of another question
  bool isChoose_ = false;
  Callback<void(bool)> optionChoose_;

  OPERATION(Ask);
  OPERATION(Tell);
  void Ask(QuickVarList& args);
  void Tell(QuickVarList& args);

  void Init() override;
  void OnClose() override { asked_.clear(); }
  void Destroy() override { confirm_ = cancel_ = {}; }
  bool IsUnread() const;
  void Show(const std::string& text, bool two);
  void Confirm();
  void Cancel();
  void DoExit();
  void ClickPromitOption();
};
