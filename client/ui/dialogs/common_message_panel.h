#pragma once
#include "ui/panel.h"

// Keeps an action together with its owner, because the dialog may hold the last reference to it.
struct KeptAction {
  KeptAction(GameItemUtil::Action action = {}) : action(std::move(action)), owner(this->action.Target()) {}
  void operator()() const { action(); }
  GameItemUtil::Action action;
  Ref<Object> owner;
};

struct CommonMessagePanelManifest {
  WIDGET(Text, message, "message");
  WIDGET(TriggerListener, Yes1Btn);  // the first of two buttons
  WIDGET(TriggerListener, NoBtn);
  WIDGET(TriggerListener, Yes2Btn);  // the only button: "OK", or the caller's caption
  WIDGET(TriggerListener, PromitOption);  // an optional choice next to the buttons
  WIDGET(Image, PromitOptionChoose);      // its tick
  WIDGET(Text, PromitOptionText);
};

// The question that any feature may ask. Only one is open: a new question replaces it. The panel closes before the
// action of "Yes" runs, so that action may ask again.
//
//   GameItemUtil::CommonMessage({this, &Shop::Leave}, {}, GetLanguageText("shop_leave"));
//   PanelManager::OpenPanel<CommonMessagePanel>("CommonMessagePanel")->InitSetBtnName(buy, question, "Buy");
class CommonMessagePanel : public UIBase {
 public:
  using Action = GameItemUtil::Action;
  void Init(Action confirm, Action cancel, const std::string& text);
  void Init(Action confirm, const std::string& text);
  void InitSetBtnName(Action confirm, const std::string& text, const std::string& caption);
  // If the player has ticked the option, `optionChoose` is called with true before `confirm`.
  void Init(Action confirm, const std::string& text, bool chosen, const std::string& option,
      Callback<void(bool)> optionChoose);

 private:
  HANDLER(ClickPromitOption);
  CommonMessagePanelManifest ui;
  KeptAction confirm_, cancel_;
  std::string caption_;  // the default caption of the only button
  std::string asked_;      // the current question; "" while the panel is closed
  double askedAt_ = -1;    // when this question replaced another one; -1: it didn't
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
