#include "ui/dialogs/common_message_panel.h"

#include "platform/text/dropdown.h"
#include "platform/widgets/unmeant_taps.h"

REGISTER(CommonMessagePanel);

void CommonMessagePanel::Init() {
  ReadManifest(ui);
  if (Ref<Text> caption = ui.Yes2Btn ? ui.Yes2Btn->node->GetBelow<Text>() : nullptr) caption_ = caption->text;
  SetBtnClick(ui.Yes1Btn, {this, &CommonMessagePanel::Confirm});
  SetBtnClick(ui.Yes2Btn, {this, &CommonMessagePanel::Confirm});
  SetBtnClick(ui.NoBtn, {this, &CommonMessagePanel::Cancel});
  SetBtnClick(ui.PromitOption, {this, &CommonMessagePanel::ClickPromitOption});
}

void CommonMessagePanel::Show(const std::string& text, bool two) {
  Dropdown::CloseOpenOne();
  UnmeantTaps::IgnoreOn(node);  // a tap that is on its way was meant for the question before
  SetActive(node->FindBelow("Close"), uiLayer != UILAYER::HIGH);  // what stops the game wants an answer
  SetText(ui.message, text);
  SetActive(ui.Yes1Btn, two), SetActive(ui.NoBtn, two);
  SetActive(ui.Yes2Btn, !two);
  SetActive(ui.PromitOption, false);
  isChoose_ = false;
  optionChoose_ = {};
}

void CommonMessagePanel::Init(Action confirm, Action cancel, const std::string& text) {
  confirm_ = std::move(confirm), cancel_ = std::move(cancel);
  Show(text, true);
}
void CommonMessagePanel::Init(Action confirm, const std::string& text) {
  InitSetBtnName(std::move(confirm), text, caption_);
}
void CommonMessagePanel::InitSetBtnName(Action confirm, const std::string& text, const std::string& caption) {
  confirm_ = std::move(confirm);
  Show(text, false);
  SetCaption(ui.Yes2Btn, caption);
}
void CommonMessagePanel::Init(Action confirm, const std::string& text, bool chosen, const std::string& option, Callback<void(bool)> optionChoose) {
  Init(std::move(confirm), text);
  Offer(chosen, option, std::move(optionChoose));
}
void CommonMessagePanel::Offer(bool chosen, const std::string& option, Callback<void(bool)> optionChoose) {
  SetActive(ui.PromitOption, true);
  SetActive(ui.PromitOptionChoose, chosen);
  SetText(ui.PromitOptionText, option);
  isChoose_ = chosen;
  optionChoose_ = std::move(optionChoose);
}

static GameItemUtil::Action ActionOf(const QuickVarList& args, int index) {
  auto box = args.GetObject<Box<GameItemUtil::Action>>(index);
  return box ? box->value : GameItemUtil::Action();
}
void CommonMessagePanel::Ask(QuickVarList& args) { Init(ActionOf(args, 0), ActionOf(args, 1), args.GetString(2)); }
void CommonMessagePanel::Tell(QuickVarList& args) { Init(ActionOf(args, 0), args.GetString(1)); }

void CommonMessagePanel::Confirm(int, Ref<Node>) {
  const KeptAction action = confirm_;
  if (isChoose_) optionChoose_(true);
  Close();
  action();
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
