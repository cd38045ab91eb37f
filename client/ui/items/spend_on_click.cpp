#include "ui/items/spend_on_click.h"

#include "core/texts/language.h"
#include "net/network_manager.h"
#include "net/sent_commands.h"
#include "net/subscriptions.h"
#include "platform/widgets/unmeant_taps.h"
#include "ui/buttons/one_request.h"
#include "ui/buttons/tap_gate.h"

// What the next step of the same costs, as whoever goes from step to step expects it.
static bool IsNextStep(const Things& before, const Things& now) {
  return std::ranges::equal(before, now,
      [](const ThingCount& was, const ThingCount& is) { return was.thing == is.thing && is.count <= 2 * was.count; });
}

// What is still under way may change the price, or what is paid for. So a tap counts once all that has been answered,
// and when the price is still the one that was tapped; else the new one is there to be read. Whoever taps elsewhere
// meanwhile has meant what he sees now.
class PriceOfButton : public TapGate, public PointerReceiver {
 public:
  void Show(const Things& cost, bool isPriced = true) {
    const Things before = std::exchange(cost_, cost);
    isPriced_ = isPriced;
    if (Costs()) UnmeantTaps::NeedsReading(Ref<Node>(node));
    if (before == cost) return;
    // He knows it, also when another one has stood there while the server answered.
    const bool isKnown = UnmeantTaps::IsRepeated(node) &&
        std::ranges::any_of(paid_, [&](const Things& paid) { return IsNextStep(paid, cost); });
    if (isKnown) UnmeantTaps::AcceptOn(Ref<Node>(node));
    else UnmeantTaps::IgnoreOn(Ref<Node>(node));  // nobody has read it yet
  }

  PointerKinds Receives() const override { return {PointerKind::Down}; }
  void OnPointer(PointerKind, PointerEvent&) override {
    isNextStep_ = UnmeantTaps::IsRepeated(node);
    if (!isNextStep_) paid_.clear();
    if (!std::ranges::count(paid_, cost_)) paid_.push_back(cost_);
  }
  bool Opens() override {
    if (!isPriced_ || !NetworkManager::Connected()) return true;
    if (waits_ || !ServerAnswers::HaveCome(paying_)) return false;  // one tap, one purchase
    if (isPaying_ || SentCommands::AreAnswered()) {
      paying_ = ServerAnswers::Expect();
      return true;
    }
    waits_ = true;
    tapped_ = cost_;
    request_ = ServerAnswers::Expect();
    framesLeft_ = 2;  // until the screen shows what has come
    meanwhile_.Listen(GameEventTypes::ClickWidget, {this, [this](GameEventTypes, QuickVarList&) { Pay(); }});
    return false;
  }

 private:
  bool Costs() const {
    return std::ranges::any_of(cost_, [](const ThingCount& part) { return part.count > 0; });
  }
  void OnUpdate() override {
    if (isPriced_) SentCommands::Ask();
    if (!waits_ || !ServerAnswers::HaveCome(request_) || framesLeft_-- > 0) return;
    if (ServerAnswers::WasHeard(request_)) Pay();
    else Forget();
  }
  void OnDisable() override { Forget(); }
  void Forget() {
    waits_ = false;
    meanwhile_.EndAll();
  }
  void Pay() {
    if (!std::exchange(waits_, false)) return;
    Forget();
    if (cost_ != tapped_ && !(isNextStep_ && IsNextStep(tapped_, cost_)))
      return GameItemUtil::ShowSystemMessageByLanguage("question_changed");
    isPaying_ = true;
    Guarded(*this, [&] { Pointers::Click(Ref<Node>(node)); });
    isPaying_ = false;
  }

  Things cost_;  // none: it is free, and so it stays for whoever has tapped then
  bool isPriced_ = true;
  std::vector<Things> paid_;  // or tapped on, in this run of taps
  bool isNextStep_ = false;   // the last tap, in such a run

  bool waits_ = false, isPaying_ = false;
  Things tapped_;
  int request_ = 0, framesLeft_ = 0;
  int paying_ = 0;  // the request of the last tap that counted
  Subscriptions meanwhile_;
};
REGISTER(PriceOfButton);

void PricedAt(const Ref<Node>& button, const Things& cost) {
  if (button) button->GetOrAdd<PriceOfButton>()->Show(cost);
}

void TakesNothing(const Ref<Node>& button) {
  if (button) button->GetOrAdd<PriceOfButton>()->Show({}, false);
}

// On the button, where it outlives the next row that a cell shows.
class SpendingButton : public Component {
 public:
  void Show(const Things& cost, Callback<void()> spend, const std::string& obstacle) {
    node->GetOrAdd<PriceOfButton>()->Show(cost);
    cost_ = cost;
    spend_ = std::move(spend);
    obstacle_ = obstacle;
    ShowLack();
  }

 private:
  void OnCreate() override {
    TriggerListener::Get(node)->AddEventListener(PointerKind::Click, {this, &SpendingButton::OnTap});
  }
  void OnUpdate() override { if (Lacks() != lacks_) ShowLack(); }
  bool Lacks() const { return !obstacle_.empty() || !ConsumeHelper::IsWithinReach(cost_); }
  void ShowLack() { SetGrey(Ref<Node>(node), lacks_ = Lacks()); }

  void OnTap(int, Ref<Node>) {
    if (request_.IsWaiting()) return;
    if (!obstacle_.empty()) return GameItemUtil::ShowSystemMessage(obstacle_);
    if (ConsumeHelper::AskFor(cost_) && request_.Begin()) spend_();
  }

  Things cost_;
  Callback<void()> spend_;
  std::string obstacle_;
  bool lacks_ = false;
  OneRequest request_;
};
REGISTER(SpendingButton);

void SpendOnClick(const Ref<TriggerListener>& button, WidgetOf<Node> price, const Things& cost, Callback<void()> spend,
    const std::string& obstacle) {
  ShowCost(price, cost);
  if (button) button->node->GetOrAdd<SpendingButton>()->Show(cost, std::move(spend), obstacle);
}
