#include "ui/dialogs/common_message_panel.h"

#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "platform/text/dropdown.h"
#include "platform/widgets/unmeant_taps.h"
#include "ui/buttons/begun.h"

REGISTER(CommonMessagePanel);

void CommonMessagePanel::Init() {
  ReadManifest(ui);
  if (Ref<Text> caption = ui.Yes2Btn ? ui.Yes2Btn->node->GetBelow<Text>() : nullptr) caption_ = caption->text;
  SetBtnClick(ui.Yes1Btn, {this, &CommonMessagePanel::Confirm});
  SetBtnClick(ui.Yes2Btn, {this, &CommonMessagePanel::Confirm});
  SetBtnClick(ui.NoBtn, {this, &CommonMessagePanel::Cancel});
  SetBtnClick(ui.PromitOption, {this, &CommonMessagePanel::ClickPromitOption});
  UnmeantTaps::NeedsReading(ui.Yes1Btn->node);
}

void CommonMessagePanel::Say(const std::string& text) {
  UnmeantTaps::IgnoreOn(node);  // a tap that is on its way was meant for the question before
  SetText(ui.message, said_ = text);
}

static DateTime Today() { return ServerTimeManager::GetCurrDateTime().Date(); }
void CommonMessagePanel::Show(const Question& question, bool two) {
  Dropdown::CloseOpenOne();
  SetActive(node->FindBelow("Close"), uiLayer != UILAYER::HIGH);  // what stops the game wants an answer
  question_ = question;
  day_ = Today();
  Say(question.Now());
  SetActive(ui.Yes1Btn, two);
  SetActive(ui.NoBtn, two);
  SetActive(ui.Yes2Btn, !two);
  SetActive(ui.PromitOption, false);
  isChoose_ = false;
  optionChoose_ = {};
}

void CommonMessagePanel::Init(Action confirm, Action cancel, const Question& question) {
  confirm_ = std::move(confirm);
  cancel_ = std::move(cancel);
  Show(question, true);
}
void CommonMessagePanel::Init(Action confirm, const Question& question) {
  InitSetBtnName(std::move(confirm), question, caption_);
}
void CommonMessagePanel::InitSetBtnName(Action confirm, const Question& question, const std::string& caption) {
  const bool doesSomething = bool(confirm);
  confirm_ = std::move(confirm);
  cancel_ = {};
  Show(question, false);
  SetCaption(ui.Yes2Btn, caption);
  SetActive(ui.NoBtn, doesSomething);  // else it only tells something
  UnmeantTaps::NeedsReading(ui.Yes2Btn->node, doesSomething);
}
void CommonMessagePanel::Init(Action confirm, const Question& question, bool chosen, const std::string& option,
    Callback<void(bool)> optionChoose) {
  Init(std::move(confirm), question);
  Offer(chosen, option, std::move(optionChoose));
}
void CommonMessagePanel::Offer(bool chosen, const std::string& option, Callback<void(bool)> optionChoose) {
  SetActive(ui.PromitOption, true);
  SetActive(ui.PromitOptionChoose, chosen);
  SetText(ui.PromitOptionText, option);
  isChoose_ = chosen;
  optionChoose_ = std::move(optionChoose);
}

template <class T>
static T Unboxed(const QuickVarList& args, int index) {
  auto box = args.GetObject<Box<T>>(index);
  return box ? box->value : T();
}
void CommonMessagePanel::Ask(QuickVarList& args) {
  Init(Unboxed<Action>(args, 0), Unboxed<Action>(args, 1), Unboxed<Question>(args, 2));
}
void CommonMessagePanel::Tell(QuickVarList& args) { Init(Unboxed<Action>(args, 0), Unboxed<Question>(args, 1)); }

void CommonMessagePanel::End() {
  const std::string why = question_.Over();
  Close();
  if (!why.empty()) GameItemUtil::ShowSystemMessageByLanguage(why);
}
void CommonMessagePanel::OnUpdate() {
  if (question_.IsOver()) return End();
}

// Whether "Yes" would still do what the player has read. Else he is asked again, or told that it can't be done any
// more. With a new day much begins anew that no words name, such as what is free, or which of several it is: then he
// looks once more.
bool CommonMessagePanel::IsStillMeant() {
  const std::string now = question_.Now();
  const bool isNewDay = !question_.IsFree() && std::exchange(day_, Today()) != Today();
  if (now == said_ && !isNewDay) return true;
  if (now.empty()) {
    End();
  } else {
    Say(now);
    GameItemUtil::ShowSystemMessageByLanguage(isNewDay ? "question_new_day" : "question_changed");
    if (isNewDay && !cancel_.action) Close();  // nobody waits for his answer
  }
  return false;
}

void CommonMessagePanel::Confirm(int, Ref<Node>) { Do(); }
// Whoever has to get him something first goes on with it afterwards. Does it say something else by then, he is asked
// again.
static void Begin(const KeptAction& confirm, const KeptAction& cancel, const GameItemUtil::Question& question,
    const std::string& said) {
  const Begun::Step step(confirm.owner, [=] {
    const std::string now = question.Now();
    if (now == said) Begin(confirm, cancel, question, said);
    else if (!now.empty()) GameItemUtil::CommonMessage(confirm.action, cancel.action, question);
  });
  confirm();
}
void CommonMessagePanel::Do() {
  if (!IsStillMeant()) return;
  const KeptAction confirm = confirm_, cancel = cancel_;
  const Question question = question_;
  const std::string said = said_;
  if (isChoose_) optionChoose_(true);
  Close();
  Begin(confirm, cancel, question, said);
}
void CommonMessagePanel::Cancel(int, Ref<Node>) {
  const KeptAction action = cancel_;
  Close();
  action();
}
void CommonMessagePanel::ClickPromitOption(int, Ref<Node>) {
  isChoose_ = !isChoose_;
  SetActive(ui.PromitOptionChoose, isChoose_);
}
