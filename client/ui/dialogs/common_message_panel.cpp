#include "ui/dialogs/common_message_panel.h"

#include "platform/text/dropdown.h"

REGISTER(CommonMessagePanel);

void CommonMessagePanel::Init() {
  ReadManifest(ui);
  if (Ref<Text> caption = ui.Yes2Btn ? ui.Yes2Btn->node->GetBelow<Text>() : nullptr) caption_ = caption->text;
  SetBtnClick(ui.Yes1Btn, {this, &CommonMessagePanel::Confirm});
  SetBtnClick(ui.Yes2Btn, {this, &CommonMessagePanel::Confirm});
  SetBtnClick(ui.NoBtn, {this, &CommonMessagePanel::Cancel});
  SetBtnClick(node->FindBelow("Exit"), {this, &CommonMessagePanel::DoExit});
}

void CommonMessagePanel::Show(const std::string& text, bool two) {
  Dropdown::CloseOpenOne();
  SetActive(node->FindBelow("Exit"), uiLayer != UILAYER::HIGH);  // what stops the game wants an answer
  SetText(ui.message, text);
  SetActive(ui.Yes1Btn, two);
  SetActive(ui.NoBtn, two);
  SetActive(ui.Yes2Btn, !two);
  SetActive(ui.PromitOption, false);
  isChoose_ = false;
  optionChoose_ = {};
}

void CommonMessagePanel::Init(Action confirm, Action cancel, const std::string& text) {
  confirm_ = std::move(confirm);
  cancel_ = std::move(cancel);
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
void CommonMessagePanel::Init(Action confirm, const std::string& text, bool chosen, const std::string& option,
    Callback<void(bool)> optionChoose) {
  Init(std::move(confirm), text);
  SetActive(ui.PromitOption, true);
  SetActive(ui.PromitOptionChoose, chosen);
  SetText(ui.PromitOptionText, option);
  isChoose_ = chosen;
  optionChoose_ = std::move(optionChoose);
}

static GameItemUtil::Action ActionIn(QuickVarList& args, int index) {
  auto box = args.GetObject<Box<GameItemUtil::Action>>(index);
  return box ? box->value : GameItemUtil::Action();
}
void CommonMessagePanel::Ask(QuickVarList& args) { Init(ActionIn(args, 0), ActionIn(args, 1), args.GetString(2)); }
void CommonMessagePanel::Tell(QuickVarList& args) { Init(ActionIn(args, 0), args.GetString(1)); }

void CommonMessagePanel::Confirm(int, Ref<Node>) {
  const KeptAction confirm = confirm_;
  if (isChoose_) optionChoose_(true);
  Close();
  confirm();
}
void CommonMessagePanel::Cancel(int, Ref<Node>) {
  const KeptAction cancel = cancel_;
  cancel();
  Close();
}
void CommonMessagePanel::ClickPromitOption(int, Ref<Node>) {
  isChoose_ = !isChoose_;
  SetActive(ui.PromitOptionChoose, isChoose_);
}
