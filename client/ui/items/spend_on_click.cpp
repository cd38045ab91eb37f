#include "ui/items/spend_on_click.h"

#include "core/texts/language.h"
#include "net/network_manager.h"
#include "net/sent_commands.h"
#include "net/subscriptions.h"
#include "platform/widgets/scroll_rect.h"
#include "platform/widgets/unmeant_taps.h"
#include "things/gold_in_words.h"
#include "ui/buttons/one_request.h"
#include "ui/buttons/tap_gate.h"
#include "ui/items/price_at.h"
#include "ui/look/book_frame.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

// What can be read on the button.
struct Deal {
  Purpose purpose;
  Things cost;  // none: it is free, and so it stays for whoever has tapped then
  bool operator==(const Deal&) const = default;
  bool Costs() const {
    return std::ranges::any_of(cost, [](const ThingCount& part) { return part.count > 0; });
  }
  bool IsDear() const {
    constexpr int much = 50;
    return std::ranges::any_of(cost, [](const ThingCount& part) {
      const bool isGold = part.thing == ThingOf(CapitalType::Gold) || part.thing == ThingOf(CapitalType::BoundGold);
      return isGold && part.count >= much;
    });
  }
  // The next step of the same, for what whoever goes from step to step expects.
  bool IsFollowedBy(const Deal& next) const {
    const auto isExpected = [](const ThingCount& was, const ThingCount& is) {
      return was.thing == is.thing && is.count <= 2 * was.count;
    };
    return purpose == next.purpose && std::ranges::equal(cost, next.cost, isExpected);
  }
};

// Whoever taps on the edge of a button that lies half beyond its list hasn't read its price: the list shows it first.
static bool BringsIntoView(const Node& button) {
  const Ref<ScrollRect> list = button.GetAbove<ScrollRect>();
  if (!list || !list->vertical || !list->content || !button.GetRect()) return false;
  const Rect& view = list->viewport ? *list->viewport : *list->node->GetRect();
  const Box2 area = button.GetRect()->Area(), seen = view.Area();
  const float low = view.node->ToLocal(button.ToWorld({0, area.y, 0})).y,
              high = view.node->ToLocal(button.ToWorld({0, area.Top(), 0})).y;
  const float move = low < seen.y ? seen.y - low : high > seen.Top() ? seen.Top() - high : 0;
  if (std::abs(move) < area.height / 4) return false;
  list->StopMovement();
  list->content->SetAnchoredPosition(list->content->AnchoredPosition() + Vec2(0, move));
  return true;
}

// What is still under way may change the price, or what is paid for. So a tap counts once all that has been answered,
// and when the price is still the one that was tapped, for the same thing; else the new one is there to be read.
// Whoever taps elsewhere meanwhile has meant what he sees now.
class PriceOfButton : public TapGate, public PointerReceiver {
 public:
  void Show(const Deal& deal, bool isPriced = true) {
    const Deal before = std::exchange(deal_, deal);
    isPriced_ = isPriced;
    if (deal.Costs()) UnmeantTaps::NeedsReading(Ref<Node>(node));
    if (before == deal) return;
    // He knows it, also when another one has stood there while the server answered.
    const bool isKnown = UnmeantTaps::IsRepeated(node) &&
        std::ranges::any_of(paid_, [&](const Deal& paid) { return paid.IsFollowedBy(deal); });
    if (isKnown) UnmeantTaps::AcceptOn(Ref<Node>(node));
    else UnmeantTaps::IgnoreOn(Ref<Node>(node));  // nobody has read it yet
  }

  PointerKinds Receives() const override { return {PointerKind::Down}; }
  void OnPointer(PointerKind, PointerEvent&) override {
    isNextStep_ = UnmeantTaps::IsRepeated(node);
    if (!isNextStep_) paid_.clear();
    if (!std::ranges::count(paid_, deal_)) paid_.push_back(deal_);
  }
  bool Opens() override {
    if (!isPriced_ || !NetworkManager::Connected()) return true;
    if (deal_.Costs() && !isPaying_ && BringsIntoView(*node)) return false;
    if (waits_ || !ServerAnswers::HaveCome(paying_)) return false;  // one tap, one purchase
    if (isPaying_ || SentCommands::AreAnswered()) {
      paying_ = ServerAnswers::Expect();
      isDearlyPaid_ = deal_.IsDear();
      return true;
    }
    waits_ = true;
    tapped_ = deal_;
    request_ = ServerAnswers::Expect();
    framesLeft_ = 2;  // until the screen shows what has come
    meanwhile_.Listen(GameEventTypes::ClickWidget, {this, [this](GameEventTypes, QuickVarList&) { Pay(); }});
    return false;
  }
  std::function<bool()> Remember() override {
    return [self = Ref<PriceOfButton>(this), deal = deal_] { return self && !self->leadsAway && self->deal_ == deal; };
  }
  bool leadsAway = false;
  Things Price() const { return isPriced_ ? deal_.cost : Things(); }

 private:
  void OnUpdate() override {
    if (isPriced_) SentCommands::Ask();
    if (isDearlyPaid_ && ServerAnswers::HaveCome(paying_)) {  // who taps again hasn't seen yet that it is done
      isDearlyPaid_ = false;
      UnmeantTaps::IgnoreOn(Ref<Node>(node), UnmeantTaps::reading);
    }
    if (!waits_ || !ServerAnswers::HaveCome(request_) || framesLeft_-- > 0) return;
    if (ServerAnswers::WasHeard(request_)) Pay();
    else Forget();
  }
  void OnDisable() override {
    const bool isGameOver = !ServerAnswers::Existing();
    if (!isGameOver && deal_.Costs() && !ServerAnswers::HaveCome(paying_)) UnmeantTaps::HasGonePaid(Ref<Node>(node));
    Forget();
  }
  void Forget() {
    waits_ = false;
    meanwhile_.EndAll();
  }
  void Pay() {
    if (!std::exchange(waits_, false)) return;
    Forget();
    if (deal_ != tapped_ && !(isNextStep_ && tapped_.IsFollowedBy(deal_)))
      return GameItemUtil::ShowSystemMessageByLanguage("question_changed");
    isPaying_ = true;
    Guarded(*this, [&] { Pointers::Click(Ref<Node>(node)); });
    isPaying_ = false;
  }

  Deal deal_;
  bool isPriced_ = true;
  std::vector<Deal> paid_;    // or tapped on, in this run of taps
  bool isNextStep_ = false;   // the last tap, in such a run

  bool waits_ = false, isPaying_ = false;
  Deal tapped_;
  int request_ = 0, framesLeft_ = 0;
  int paying_ = 0;  // the request of the last tap that counted
  bool isDearlyPaid_ = false;  // and nobody knows yet what has come of it
  Subscriptions meanwhile_;
};
REGISTER(PriceOfButton);

void PricedAt(const Ref<Node>& button, const Purpose& purpose, const Things& cost) {
  if (button) button->GetOrAdd<PriceOfButton>()->Show({purpose, cost});
}

Things PriceAt(const Ref<Node>& button) {
  const Ref<PriceOfButton> price = button ? button->Get<PriceOfButton>() : nullptr;
  return price ? price->Price() : Things();
}

void LeadsAway(const Ref<TriggerListener>& button) {
  if (button) button->node->GetOrAdd<PriceOfButton>()->leadsAway = true;
}

void TakesNothing(const Ref<Node>& button) {
  if (button) button->GetOrAdd<PriceOfButton>()->Show({}, false);
}

// On the button, where it outlives the next row that a cell shows.
class SpendingButton : public Component {
 public:
  void Show(const Deal& deal, Callback<void()> spend, const std::string& obstacle) {
    deal_ = deal;
    spend_ = std::move(spend);
    obstacle_ = obstacle;
    ShowLack();
  }
  bool asksItself = false;

 private:
  void OnCreate() override {
    TriggerListener::Get(node)->AddEventListener(PointerKind::Click, {this, &SpendingButton::OnTap});
  }
  void OnUpdate() override { if (Lacks() != lacks_) ShowLack(); }
  void OnDisable() override { agreed_ = {}; }
  bool Lacks() const {
    return !obstacle_.empty() || HasToWait(Ref<Node>(node)) || !ConsumeHelper::IsWithinReach(deal_.cost);
  }
  void ShowLack() { SetGrey(Ref<Node>(node), lacks_ = Lacks()); }

  void OnTap(int, Ref<Node>) {
    if (request_.IsWaiting() || HasToWait(Ref<Node>(node))) return;
    if (!obstacle_.empty()) return GameItemUtil::ShowSystemMessage(obstacle_);
    if (!ConsumeHelper::AskFor(deal_.cost)) return;
    if (!IsAsked()) return Spend();
    GameItemUtil::CommonMessage({this, &SpendingButton::Spend}, {}, {this, [this, purpose = deal_.purpose] {
      const bool isOffered = node->IsActive() && obstacle_.empty() && deal_.purpose == purpose && deal_.Costs();
      return isOffered ? GameItemUtil::GetLanguageThenFormat("pay_much", {GoldInWords(deal_.cost)}) : "";
    }});
  }
  // A dialog that has opened for it is a question already. Whoever has agreed goes on from step to step.
  bool IsAsked() const {
    const Ref<UIBase> panel = node->GetAbove<UIBase>();
    return !asksItself && deal_.IsDear() && deal_.purpose != sameAgain && !agreed_.IsFollowedBy(deal_) && panel &&
        panel->node->GetBelow<BookFrame>();
  }
  void Spend() {
    if (!ConsumeHelper::AskFor(deal_.cost) || !request_.Begin()) return;
    agreed_ = deal_;
    spend_();
  }

  Deal deal_, agreed_;
  Callback<void()> spend_;
  std::string obstacle_;
  bool lacks_ = false;
  OneRequest request_;
};
REGISTER(SpendingButton);

void SpendOnClick(const Ref<TriggerListener>& button, WidgetOf<Node> price, const Purpose& purpose, const Things& cost,
    Callback<void()> spend, const std::string& obstacle) {
  ShowCost(price, cost);
  PricedAt(button, purpose, cost);
  if (button) button->node->GetOrAdd<SpendingButton>()->Show({purpose, cost}, std::move(spend), obstacle);
}

void AsksItself(const Ref<TriggerListener>& button, bool asks) {
  if (button) button->node->GetOrAdd<SpendingButton>()->asksItself = asks;
}
