/*
 * Repeats a request from one button until a tap, a lack, a refusal or silence ends it. A tap leads
 * through MaySpend, which may ask the player first, to Start and the first Send. From then on the
 * state alternates: Send sets Asked, the panel's call of Answered starts the pause, and OnUpdate
 * sends again when it is over. The ways out lead through Stop, which restores the caption and
 * drops the consent to spend.
 */
#include "ui/buttons/auto_repeat.h"

#include "core/texts/markup.h"
#include "core/texts/numbers.h"
#include "platform/widgets/unmeant_taps.h"
#include "ui/buttons/kept_choice.h"
#include "ui/dialogs/common_message_panel.h"
#include "ui/items/spend_on_click.h"
#include "ui/widgets/shortcuts.h"

// Whether a currency may run out on this screen without a question, since the player doesn't want to be asked there any
// more. Other screens have other prices.
static bool& MayRunOut(const std::string& screen, int currency) {
  return KeptChoice("run out/" + screen + "/" + std::to_string(currency));
}

// A second call for the same button reuses its component and replaces the request and the look.
Ref<AutoRepeat> AutoRepeat::On(const Ref<TriggerListener>& button, Callback<bool()> send, RepeatLook look) {
  Ref<AutoRepeat> repeat = button->node->GetOrAdd<AutoRepeat>();
  repeat->send_ = std::move(send);
  repeat->look_ = std::move(look);
  SetBtnClick(button, {repeat.get(), &AutoRepeat::OnTap});
  return repeat;
}

void AutoRepeat::OnTap(int, Ref<Node>) {
  // If MaySpend opens its question it returns false, and the "Yes" calls Start instead.
  if (Repeats()) Stop();
  else if (starts_.Begin() && MaySpend()) Start();
}

// Says how much can go before it goes. A purse for a single step needs no question: its price stands beside the button.
bool AutoRepeat::MaySpend() {
  const Things price = look_.price();
  // Currencies have negative ids and things positive ones. Only the first currency with a price
  // above 0 is considered.
  const auto money =
      std::ranges::find_if(price, [](const ThingCount& part) { return part.thing < 0 && part.count > 0; });
  if (money == price.end()) return true;
  const int currency = money->thing;
  const Ref<UIBase> panel = node->GetAbove<UIBase>();
  const std::string screen = panel ? panel->uiName : "";
  const int64_t purse = CountOf(currency);
  // At a price of 100, a purse of 199 pays for one step at most and raises no question; from 200
  // on it does.
  if (currency == agreed_ || purse < 2 * money->count || MayRunOut(screen, currency)) return true;
  // Send calls this too, in the middle of a run. Stop clears `agreed_`, so it has to come before
  // the "Yes" sets it.
  Stop();
  if (auto question = PanelManager::OpenPanel<CommonMessagePanel>("CommonMessagePanel")) {
    question->Init({this,
                       [this, currency] {
      // Set before Start, whose Send calls MaySpend again and would otherwise ask the same
      // question once more.
      agreed_ = currency;
      Start();
    }},
        {}, {this, [this, currency, purse] {  // what has come into it since changes nothing
      // The price is read anew for the text, while the purse is the amount from when the question
      // was opened.
      int64_t each = 0;
      for (const ThingCount& part : look_.price())
        if (part.thing == currency) each = part.count;
      return each > 0
          ? GameItemUtil::GetLanguageThenFormat("repeat_spends",
                {each, Markup(GameItemUtil::GetItemName(currency)), GameItemUtil::FormatMoneyToString(purse, 1)})
          : "";
    }});
    question->Offer(false, GameItemUtil::GetLanguage("buy_god_ui_07"),
        {question.get(), [screen, currency](bool) { MayRunOut(screen, currency) = true; }});
  }
  return false;
}
int AutoRepeat::ThingTaken() const {
  const Things price = look_.price();
  const auto thing = std::ranges::find_if(price, [](const ThingCount& part) { return part.thing > 0; });
  return thing == price.end() ? 0 : thing->thing;
}
bool AutoRepeat::IsUsedUp() const {
  return std::ranges::any_of(
      look_.price(), [](const ThingCount& part) { return part.thing > 0 && CountOf(part.thing) < part.count; });
}
static bool HasFallen() { return MainPlayer() && MainPlayer()->GetPropInt("Dead") != 0; }
void AutoRepeat::Start() {
  if (Repeats()) return;
  // Send compares this with the thing the next request would take and stops if they differ.
  thing_ = ThingTaken();
  TakesNothing(Ref<Node>(node));  // now a tap stops it
  subscriptions_.Listen(GameEventTypes::EngineServerErrorCode, {this, &AutoRepeat::OnRefused});
  // Send does nothing while the state is Off, so the button has to count as repeating before the
  // first request.
  state_ = State::Answered;
  hasSent_ = false;
  // Only a fall during the run stops it; someone who had already fallen can still use the button.
  hadFallen_ = HasFallen();
  if (Ref<Text> caption = node->GetBelow<Text>(); caption && !look_.caption.empty()) {
    ownCaption_ = caption->text;
    caption->SetText(GameItemUtil::GetLanguage(look_.caption));
    UnmeantTaps::AcceptOn(node);  // now it stops
    UnmeantTaps::NeedsReading(node, false);
  }
  // Comes before Send, which may stop at once: the panel then hears true and after it false, not
  // the other way round.
  look_.changed(true);
  Send();
}

void AutoRepeat::Stop() {
  if (!Repeats()) return;
  state_ = State::Off;
  agreed_ = 0;
  subscriptions_.EndAll();
  if (!look_.caption.empty()) {
    SetCaption(Ref<Node>(node), ownCaption_);
    UnmeantTaps::NeedsReading(node);
    UnmeantTaps::IgnoreOn(node);  // a second tap on "Stop" doesn't begin anew
  }
  look_.changed(false);
}

void AutoRepeat::Send() {
  // If earlier answers are still due, the state stays Answered and OnUpdate tries again in the
  // next frame.
  if (!Repeats() || !ServerAnswers::HaveCome(asked_) || !MaySpend()) return;
  if (ThingTaken() != thing_) return Stop();
  // The first request goes out even when things are short, so `send_` can deal with the lack.
  // After that, running out is the expected end, and `send_` isn't called again.
  if (hasSent_ && look_.usesAll && IsUsedUp()) return Stop();
  hasSent_ = true;
  // The state is set before `send_` runs, because Answered has no effect in another state and an
  // answer given during the call would be lost.
  state_ = State::Asked;
  since_ = 0;
  asked_ = ServerAnswers::Expect();
  // Stays false if `send_` fails with an exception, so that ends the run as well.
  bool sent = false;
  Guarded(*this, [&] { sent = send_(); });
  if (!sent) Stop();
}

void AutoRepeat::Answered() {
  // One answer may change several properties and call this repeatedly; only the first call starts
  // the pause, and the others don't prolong it.
  if (state_ == State::Asked) {
    state_ = State::Answered;
    since_ = 0;
  }
}

void AutoRepeat::OnUpdate() {
  constexpr double patience = 5;
  if (!Repeats()) return PricedAt(Ref<Node>(node), sameAgain, look_.price());
  if (HasFallen() && !hadFallen_) return Stop();  // other things lie over the button now
  // `since_` starts at 0 with each request and each answer. With a pause of 0.1, an answer after
  // 0.3 seconds leads to the next request about 0.4 seconds after the last one.
  since_ += FrameClock::FrameTime();
  if (state_ == State::Answered && since_ >= look_.pause) Send();
  else if (state_ == State::Asked && since_ >= patience) Stop();
}
