/*
 * Serves as one dialog for questions with two answers and messages with one button. Each public
 * Init stores its actions and passes through Show, which resets the option and notes whether a
 * question has been replaced. The handlers check IsUnread first, so a tap meant for the old
 * question doesn't answer the new one.
 */
#include "ui/dialogs/common_message_panel.h"

#include "platform/text/dropdown.h"

REGISTER(CommonMessagePanel);

void CommonMessagePanel::Init() {
  ReadManifest(ui);
  // Kept before any caller sets its own caption, so that the plain Init can restore it.
  if (Ref<Text> caption = ui.Yes2Btn ? ui.Yes2Btn->node->GetBelow<Text>() : nullptr) caption_ = caption->text;
  SetBtnClick(ui.Yes1Btn, {this, &CommonMessagePanel::Confirm});
  SetBtnClick(ui.Yes2Btn, {this, &CommonMessagePanel::Confirm});
  SetBtnClick(ui.NoBtn, {this, &CommonMessagePanel::Cancel});
  SetBtnClick(node->FindBelow("Exit"), {this, &CommonMessagePanel::DoExit});
}

void CommonMessagePanel::Show(const std::string& text, bool two) {
  Dropdown::CloseOpenOne();
  SetActive(node->FindBelow("Exit"), uiLayer != UILAYER::HIGH);  // a question that stops the game needs an answer
  SetText(ui.message, text);
  // "A" on a closed panel gives -1, and taps count at once; "B" after "A" starts the half second.
  // Asking "A" again changes nothing, so repeats don't keep the buttons blocked.
  if (const std::string before = std::exchange(asked_, text); before != text)
    askedAt_ = before.empty() ? -1 : FrameClock::RealNow();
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
  // Has to come first, because Show hides the option and forgets its callback.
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

// Ignores taps in the first half second after a new question has replaced another, because the player may have meant
// the old one.
bool CommonMessagePanel::IsUnread() const { return askedAt_ >= 0 && FrameClock::RealNow() - askedAt_ < 0.5; }

void CommonMessagePanel::Confirm() {
  if (IsUnread()) return;
  // Copied, because Close may clear confirm_ and the action may ask a new question that overwrites
  // it. The copy also keeps the owner alive until the action is done.
  const KeptAction confirm = confirm_;
  // An option that isn't ticked calls nothing, so the caller never gets false.
  if (isChoose_) optionChoose_(true);
  Close();
  confirm();
}
void CommonMessagePanel::Cancel() {
  if (IsUnread()) return;
  // Unlike in Confirm, the action runs while the panel is still open.
  const KeptAction cancel = cancel_;
  cancel();
  Close();
}
void CommonMessagePanel::DoExit() {
  // Leaving this way runs neither action.
  if (!IsUnread()) Close();
}
void CommonMessagePanel::ClickPromitOption() {
  if (IsUnread()) return;
  isChoose_ = !isChoose_;
  SetActive(ui.PromitOptionChoose, isChoose_);
}
