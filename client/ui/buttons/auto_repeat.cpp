#include "ui/buttons/auto_repeat.h"

#include "ui/widgets/shortcuts.h"

Ref<AutoRepeat> AutoRepeat::On(const Ref<TriggerListener>& button, Callback<bool()> send, RepeatLook look) {
  Ref<AutoRepeat> repeat = button->node->GetOrAdd<AutoRepeat>();
  repeat->send_ = std::move(send), repeat->look_ = std::move(look);
  SetBtnClick(button, {repeat.get(), &AutoRepeat::OnTap});
  return repeat;
}

void AutoRepeat::OnTap(int, Ref<Node>) {
  if (Repeats()) Stop();
  else if (starts_.Begin()) Start();
}
void AutoRepeat::Start() {
  if (Repeats()) return;
  subscriptions_.Listen(GameEventTypes::EngineServerErrorCode, {this, &AutoRepeat::OnRefused});
  state_ = State::Answered;
  if (Ref<Text> caption = node->GetBelow<Text>(); caption && !look_.caption.empty()) {
    ownCaption_ = caption->text;
    caption->SetText(GameItemUtil::GetLanguage(look_.caption));
  }
  look_.changed(true);
  Send();
}

void AutoRepeat::Stop() {
  if (!Repeats()) return;
  state_ = State::Off;
  subscriptions_.EndAll();
  if (!look_.caption.empty()) SetCaption(Ref<Node>(node), ownCaption_);
  look_.changed(false);
}

void AutoRepeat::Send() {
  if (!Repeats() || !ServerAnswers::HaveCome(asked_)) return;
  state_ = State::Asked, since_ = 0;
  asked_ = ServerAnswers::Expect();
  bool sent = false;
  Guarded(*this, [&] { sent = send_(); });
  if (!sent) Stop();
}

void AutoRepeat::Answered() {
  if (state_ == State::Asked) state_ = State::Answered, since_ = 0;
}

void AutoRepeat::OnUpdate() {
  constexpr double patience = 5;
  if (!Repeats()) return;
  since_ += FrameClock::FrameTime();
  if (state_ == State::Answered && since_ >= look_.pause) Send();
  else if (state_ == State::Asked && since_ >= patience) Stop();
}
