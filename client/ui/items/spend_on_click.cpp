#include "ui/items/spend_on_click.h"

#include "core/texts/language.h"
#include "platform/widgets/unmeant_taps.h"
#include "ui/buttons/one_request.h"

// What the next step of the same costs, as whoever goes from step to step expects it.
static bool IsNextStep(const Things& before, const Things& now) {
  return std::ranges::equal(before, now,
      [](const ThingCount& was, const ThingCount& is) { return was.thing == is.thing && is.count <= 2 * was.count; });
}

class PriceOfButton : public Component, public PointerReceiver {
 public:
  void Show(const Things& cost) {
    const Things before = std::exchange(cost_, cost);
    if (std::ranges::any_of(cost, [](const ThingCount& part) { return part.count > 0; }))
      UnmeantTaps::NeedsReading(Ref<Node>(node));
    if (before == cost) return;
    // He knows it, also when another one has stood there while the server answered.
    const bool isKnown = UnmeantTaps::IsRepeated(node) &&
        std::ranges::any_of(paid_, [&](const Things& paid) { return IsNextStep(paid, cost); });
    if (isKnown) UnmeantTaps::AcceptOn(Ref<Node>(node));
    else UnmeantTaps::IgnoreOn(Ref<Node>(node));  // nobody has read it yet
  }

  PointerKinds Receives() const override { return {PointerKind::Down}; }
  void OnPointer(PointerKind, PointerEvent&) override {
    if (!UnmeantTaps::IsRepeated(node)) paid_.clear();
    if (!std::ranges::count(paid_, cost_)) paid_.push_back(cost_);
  }

 private:
  Things cost_;
  std::vector<Things> paid_;  // or tapped on, in this run of taps
};
REGISTER(PriceOfButton);

void PricedAt(const Ref<Node>& button, const Things& cost) {
  if (button) button->GetOrAdd<PriceOfButton>()->Show(cost);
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
  bool Lacks() const { return !obstacle_.empty() || !ConsumeHelper::Has(cost_); }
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
