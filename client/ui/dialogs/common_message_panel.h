#pragma once
#include "base/date_time.h"
#include "ui/panel.h"

// An action and its owner: a dialog may be the only one that still knows it.
struct KeptAction {
  KeptAction(GameItemUtil::Action action = {}) : action(std::move(action)), owner(this->action.Target()) {}
  void operator()() const { action(); }
  GameItemUtil::Action action;
  Ref<Object> owner;
};

struct CommonMessagePanelManifest {
  WIDGET(Text, message);
  WIDGET(TriggerListener, Yes1Btn);  // of two buttons
  WIDGET(TriggerListener, NoBtn);
  WIDGET(TriggerListener, Yes2Btn);  // in place of "Yes": "All right", or what the caller calls it
  WIDGET(TriggerListener, PromitOption);  // a choice beside it
  WIDGET(Image, PromitOptionChoose);      // its tick
  WIDGET(Text, PromitOptionText);
};

// The question that any feature may ask. There is one at a time: a new one takes the place of the one that
// is open. It is closed before an answer runs, so an answer may ask again.
//
//   GameItemUtil::CommonMessage({this, &Shop::Leave}, {}, GameItemUtil::NothingToPay("Leave?"));
//   PanelManager::OpenPanel<CommonMessagePanel>("CommonMessagePanel")->InitSetBtnName(buy, question, "Buy");
class CommonMessagePanel : public UIBase {
 public:
  using Action = GameItemUtil::Action;
  using Question = GameItemUtil::Question;
  void Init(Action confirm, Action cancel, const Question& question);
  void Init(Action confirm, const Question& question);
  void InitSetBtnName(Action confirm, const Question& question, const std::string& caption);
  // `optionChoose` is called with true before the action, if the option is chosen then.
  void Init(Action confirm, const Question& question, bool chosen, const std::string& option,
      Callback<void(bool)> optionChoose);
  // the same beside any question
  void Offer(bool chosen, const std::string& option, Callback<void(bool)> optionChoose);
  bool IsFree() const { return question_.IsFree(); }  // "Yes" costs nothing: the words say so

 private:
  CommonMessagePanelManifest ui;
  KeptAction confirm_, cancel_;
  Question question_;
  std::string said_;     // as the player reads it
  DateTime day_;         // on which he was asked
  std::string caption_;  // of the only button, unless another one is given
  bool isChoose_ = false;
  Callback<void(bool)> optionChoose_;

  OPERATION(Ask);
  OPERATION(Tell);
  void Ask(QuickVarList& args);
  void Tell(QuickVarList& args);

  void Init() override;
  void OnUpdate() override;
  void Destroy() override {
    confirm_ = cancel_ = {};
    question_ = {};
  }
  void Show(const Question& question, bool two);
  void Say(const std::string& text);
  void End();
  bool IsStillMeant();
  void Confirm(int, Ref<Node>);
  void Do();
  void Cancel(int, Ref<Node>);
  void ClickPromitOption(int, Ref<Node>);
};
