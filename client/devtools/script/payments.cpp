/*
 * Matches losses of money after a tap with the numbers that the screen showed, and things gone
 * from the bags with questions that said there was nothing to pay. TapAt notes the tap and calls
 * Tap, which first judges what the earlier tap has cost and only then reads the new screen.
 * OnProperty turns a fall in the purse into a Payment, with the flags that the last tap has left.
 * Judge takes these payments, weighs them by currency and returns a sentence, or "" if it finds
 * nothing wrong.
 */
#include "devtools/script/payments.h"

#include <cmath>

#include "base/clock.h"
#include "base/text.h"
#include "core/texts/language.h"
#include "devtools/check/seen_texts.h"
#include "net/server_answers.h"
#include "platform/text/markup.h"
#include "platform/widgets/pointer.h"
#include "platform/widgets/unmeant_taps.h"
#include "ui/buttons/auto_repeat.h"
#include "ui/dialogs/common_message_panel.h"
#include "ui/items/price_at.h"
#include "things/things.h"
#include "ui/panels/panel_manager.h"

REGISTER(Payments);

void Payments::Follow() {
  if (player_ == MainPlayer()) return;
  changes_.EndAll();
  had_.clear();
  if ((player_ = MainPlayer())) changes_.Listen(player_, {this, &Payments::OnProperty});
}

// Such a button shows its next price on its own screen, whatever is tapped meanwhile.
static bool GoesOn(const Ref<UIBase>& panel) {
  return panel &&
      std::ranges::any_of(panel->node->GetAllBelow<AutoRepeat>(), [](auto& button) { return button->Repeats(); });
}

static std::string PlaceOf(const Ref<Node>& button) {  // "PebblePanel rows/skip"
  const Ref<UIBase> panel = button ? button->GetAbove<UIBase>() : nullptr;
  std::string path;
  for (Ref<Node> at = button; panel && at != panel->node; at = at->Parent())
    if (!at->name.empty()) path = at->name + (path.empty() ? "" : "/") + path;
  return panel ? panel->node->name + " " + path : "";
}

// Gold and bound gold count as one purse: a price of 30 bound gold and 20 gold is 50 for either.
// No value means that the price has no part in this purse, which isn't the same as 0.
static std::optional<int64_t> PriceIn(const Things& price, int currency) {  // gold may be bound
  auto purse = [](int thing) { return thing == ThingOf(CapitalType::BoundGold) ? ThingOf(CapitalType::Gold) : thing; };
  std::optional<int64_t> sum;
  for (const ThingCount& part : price) if (purse(part.thing) == purse(-currency)) sum = sum.value_or(0) + part.count;
  return sum;
}

void Payments::OnProperty(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now) {
  // 500 before and 380 now is 120 paid. A gain is negative and ends here, like a loss without a
  // tap.
  const int64_t amount = before.GetInt64() - now.GetInt64();
  if (amount <= 0 || !isTapped_) return;
  // He has chosen in his settings to get up at once.
  if (player_->GetPropInt("Dead") == 1 && player_->GetPropInt("OffLineAutoRelive") == 1) return;
  ReadPrices();  // some buttons go on by themselves, and the next price stands there
  for (auto& [currency, row] : ConfigManager::Get<CapitalCfgLoader>()->GetData()) {
    if (row.CapitalProp != name) continue;
    const int frame = FrameClock::Frame();
    // parts of one price
    const Tapped last = tapped_.empty() ? Tapped() : tapped_.back();
    const auto price = PriceIn(last.price, currency);
    // A further loss of the same currency in one frame is added to the payment before, whose flags
    // stay: 100 and 20 become one payment of 120, not two quick ones.
    if (!paid_.empty() && paid_.back().frame == frame && paid_.back().currency == currency)
      paid_.back().amount += amount;
    else
      paid_.push_back({frame, currency, amount, std::ranges::any_of(PanelManager::OpenPanels(), GoesOn), isHasty_,
          isSoon_, saysFree_, !last.price.empty() && !price, PlaceOf(last.button), price});
  }
}

// Many tap again within a second, when a tap seems not to have worked: by then something else may stand there. What is
// paid while answers are due may be for the tap before.
constexpr int soon = 29;  // frames
// What is still there as it was, he has left alone for its neighbour.
bool Payments::IsHasty(const Tapped& before, const Tapped& now) {
  constexpr float there = 60;
  // The same button has changed if its words have; numbers are left out of them, so a falling
  // count is no change. With another button, it matters whether the earlier one would still get a
  // tap at its old place.
  const bool hasChanged = before.button == now.button
      ? before.words != now.words
      : Pointers::Receiver(Pointers::At(before.place), PointerKind::Click) != before.button;
  return hasChanged && glm::distance(before.place, now.place) < there &&
      ServerAnswers::Waiting() == 0 && !UnmeantTaps::Ignores(now.button, now.place);
}

void Payments::TapAt(Vec2 place) {
  const Ref<Node> hit = Pointers::At(place);
  Tapped now{.button = Pointers::Receiver(hit, PointerKind::Click), .place = place, .frame = FrameClock::Frame()};
  now.price = PriceAt(now.button);
  if (now.button)
    for (auto& text : now.button->GetAllBelow<Text>(false)) now.words += WithoutNumbers(text->text.Get()) + "\n";
  // A tap 29 frames ago still counts, one 30 frames ago doesn't. The new tap is added only after
  // the checks below, or isSoon_ would be true for every tap.
  std::erase_if(tapped_, [&](const Tapped& before) { return now.frame - before.frame > soon; });
  isHasty_ = std::ranges::any_of(tapped_, [&](const Tapped& before) { return IsHasty(before, now); });
  isSoon_ = !tapped_.empty();
  tapped_.push_back(std::move(now));
  const Ref<UIBase> panel = hit ? hit->GetAbove<UIBase>() : nullptr;
  Tap(panel ? panel->node : nullptr);
}

// Also what he wears or has put away: that isn't gone.
static std::map<int, int64_t> AllThings() {
  constexpr int skills[] = {VIEW_ID_RULE_CONTAINER, VIEW_ID_SKILL_CONTAINER, VIEW_ID_ATTACK_CONTAINER,
      VIEW_ID_PASSIVE_CONTAINER, VIEW_ID_PET_PASSIVE_CONTAINER};
  std::map<int, int64_t> all;
  for (int id = VIEW_ID_EQUIP; id < VIEW_ID_MAX; ++id) {
    const Ref<NetView> view = std::ranges::count(skills, id) ? nullptr : NetObjectManager::GetView(id);
    if (!view) continue;
    // CountViewObjectConfigID is asked for the whole view, so each ID may be added only once; two
    // stacks of a thing would be counted twice otherwise.
    std::set<int> things;
    view->EnumerateOcuppied([&](int, const Ref<NetObject>& thing) {
      things.insert(thing->ConfigID());
      return true;
    });
    for (int thing : things) all[thing] += view->CountViewObjectConfigID(thing);
  }
  return all;
}
std::string Payments::ThingsTaken() {
  if (had_.empty()) return "";
  const auto has = AllThings();
  // The loop below then has nothing to compare, so leaving isn't reported as the loss of all
  // things.
  if (has.empty()) had_.clear();  // he has left the game
  std::string taken;
  for (auto& [thing, count] : had_) {
    const auto left = has.find(thing);
    const int64_t gone = count - (left == has.end() ? 0 : left->second);
    if (gone > 0)
      taken += Format(taken.empty() ? "{0} of {1}" : ", {0} of {1}",
          {gone, WithoutMarkup(GameItemUtil::GetItemName(thing))});
  }
  // If nothing has gone yet, had_ stays, so that a later call can still find a loss. Once told, it
  // is cleared, and the same loss isn't told twice.
  if (taken.empty()) return "";
  had_.clear();
  return taken + " went, and the question was one with nothing to pay";
}

void Payments::Tap(const Ref<Node>& screen) {
  constexpr int lately = 90;  // frames
  Follow();
  // Has to come before the new screen is read, or its numbers could announce what the earlier tap
  // has cost. If wrong_ still holds a sentence, Judge gives back just that, and paid_ waits.
  if (!paid_.empty() && IsWhole()) wrong_ = Judge(Twice::Meant);
  if (wrong_.empty()) wrong_ = ThingsTaken();
  isTapped_ = true;
  const Ref<CommonMessagePanel> question = screen ? screen->GetAbove<CommonMessagePanel>() : nullptr;
  // While answers are due, a loss may belong to an earlier request, so the question isn't held to
  // its word.
  saysFree_ = question && question->IsFree() && ServerAnswers::Waiting() == 0;
  had_ = saysFree_ ? AllThings() : std::map<int, int64_t>();
  std::erase_if(prices_, [](const Number& price) { return price.frame < FrameClock::Frame() - lately; });
  screen_ = screen;
  ReadPrices();
}

void Payments::Excuse() {
  // With isTapped_ false, OnProperty passes over losses until Tap sets it again. A sentence in
  // wrong_ stays, and Judge still returns it.
  isTapped_ = isHasty_ = isSoon_ = saysFree_ = false;
  tapped_ = {};
  screen_ = nullptr;
  had_.clear();
  paid_.clear();
  prices_.clear();
}

void Payments::ReadPrices() {
  if (!screen_) return;
  const std::pair<std::string, double> units[] = {
      {GameItemUtil::GetLanguage("stringui_82"), 1e4}, {GameItemUtil::GetLanguage("stringui_84"), 1e8}};
  std::vector<Ref<Node>> screens{screen_};
  for (const Ref<UIBase>& panel : PanelManager::OpenPanels())
    if (GoesOn(panel)) screens.push_back(panel->node);
  auto isRead = [&](const Text& text) {
    return std::ranges::any_of(screens, [&](auto& screen) { return text.node->IsBelow(screen.get()); });
  };
  for (const SeenText& seen : SeenTexts(isRead)) {
    const std::string text = seen.text->Caption();
    for (size_t at = 0, end; (at = text.find_first_of("0123456789", at)) != text.npos; at = end) {
      end = std::min(text.find_first_not_of("0123456789.,", at), text.size());
      const std::string digits = ReplaceAll(text.substr(at, end - at), ",", "");
      const size_t point = digits.find('.');
      Number number{ParseDouble(digits), 0, FrameClock::Frame()};
      // "2.5" before the first unit is 25,000 with a rounding of 10,000 / 10 = 1,000, so it
      // announces 24,000 to 26,000. Without decimals the rounding is the unit itself; without a
      // unit it is 0, and the amount must match exactly.
      for (auto& [unit, times] : units)
        if (text.compare(end, unit.size(), unit) == 0)
          number = {number.value * times, times / (point == digits.npos ? 1 : std::pow(10, digits.size() - point - 1)),
              number.frame};
      prices_.push_back(number);
    }
  }
}

bool Payments::IsAnnounced(int64_t amount) const {
  return std::ranges::any_of(
      prices_, [&](const Number& price) { return std::abs(price.value - double(amount)) <= price.rounding; });
}

constexpr int doubleTap = 10;  // frames
// Another part of the price may still follow, so more than 10 frames must have passed since the
// last payment.
bool Payments::IsWhole() const { return paid_.empty() || FrameClock::Frame() - paid_.back().frame > doubleTap; }
std::string Payments::JudgeWhole() { return IsWhole() ? Judge(Twice::Meant) : ""; }

std::string Payments::Judge(Twice twice) {
  // A sentence kept by Tap goes first, and paid_ stays for the next call.
  if (!wrong_.empty()) return std::exchange(wrong_, "");
  if (const std::string things = ThingsTaken(); !things.empty()) return things;
  std::map<int, std::vector<Payment>> payments;
  for (const Payment& payment : std::exchange(paid_, {})) payments[payment.currency].push_back(payment);
  std::string wrong;
  for (auto& [currency, parts] : payments) {
    int64_t sum = 0;
    std::string hint;
    bool isTwice = false, isAnnounced = true, isHasty = false, saidFree = false, isOther = false;
    for (size_t i = 0; i < parts.size(); ++i) {
      sum += parts[i].amount;
      isAnnounced &= IsAnnounced(parts[i].amount);
      isHasty |= parts[i].isHasty;
      // The last part with a known button gives the hint. Either the button names no price in this
      // purse, or it names just what was paid and the text is missing, or it names another sum.
      if (!parts[i].button.empty())
        hint = !parts[i].price ? ": SpendOnClick, or PricedAt, tells of " + parts[i].button
            : parts[i].price == parts[i].amount
            ? ": no text shows what " + parts[i].button + " costs, and SpendOnClick takes one"
            : ": " + parts[i].button + " names a price of " + std::to_string(*parts[i].price);
      saidFree |= parts[i].saidFree && !parts[i].goesOn;
      isOther |= parts[i].isOther;
      // Payments in frames 200 and 206 are two quick ones, those in 200 and 210 aren't.
      isTwice |= i > 0 && !parts[i].goesOn && parts[i].isSoon && parts[i].frame - parts[i - 1].frame < doubleTap;
    }
    const std::string what = Format("{0} of {1}", {sum, WithoutMarkup(GameItemUtil::GetItemName(-currency))});
    all_.push_back(what);
    // Only the first reason that holds is told for a currency. The last one tries the sum too:
    // parts of 70 and 50 are announced by a "120" on the screen.
    if (isHasty) wrong += "; " + what + " were paid for a second tap, which was meant for what stood there before";
    else if (saidFree) wrong += "; " + what + " were paid, and the question was one with nothing to pay";
    else if (isOther) wrong += "; " + what + " were paid, and the button names another purse";
    else if (isAnnounced && isTwice && twice == Twice::Wrong) wrong += "; " + what + " were paid for two quick taps";
    else if (!isAnnounced && !IsAnnounced(sum))
      wrong += "; " + what + " were paid, and the screen did not say so" + hint;
  }
  return wrong.empty() ? "" : wrong.substr(2);
}
