/*
 * Puts a question before things are given up, or runs the caller's callback at once when there is
 * nothing to ask about. Most of the entry functions fill a Parting with the things, a question and
 * a function that lists the reasons to keep one; Ask then decides whether a message is needed, and
 * Words builds its text. AskToWorkInto goes its own way, and remembers in a manager which pair of
 * pieces was already agreed to.
 */
#include "things/parting.h"

#include <algorithm>
#include <functional>

#include "core/texts/language.h"
#include "core/texts/markup.h"
#include "net/net_object_manager.h"
#include "platform/scene/manager.h"
#include "tables/shops.h"
#include "things/gear_grade.h"
#include "things/spare.h"
#include "things/things.h"

using GameItemUtil::GetLanguageThenFormat;

constexpr int good = 3;  // a quality

// An amount below 1 counts as one, so that a thing without a stack still has its share in the sums
// of worth and number.
static int AmountOf(const Ref<NetObject>& thing) { return std::max(1, thing->GetPropInt("Amount")); }
static std::string NameOf(const Ref<NetObject>& thing) {
  const std::string name = GameItemUtil::GetItemName(thing->ConfigID());
  return AmountOf(thing) > 1 ? Format("{0} ×{1}", {name, AmountOf(thing)}) : name;
}
std::string WithOthers(const std::string& name, int others) {
  if (others == 0) return name;
  return GetLanguageThenFormat(others == 1 ? "thing_and_another" : "thing_and_others", {Markup(name), others});
}
static std::string NamesOf(const std::vector<Ref<NetObject>>& things) {  // the best one, and how many others
  // Starts below zero by the first stack, which the loop adds again: stacks of 3, 2 and 1 leave 3
  // others. The list must not be empty.
  int others = -AmountOf(things[0]);
  for (auto& thing : things) others += AmountOf(thing);
  return WithOthers(NameOf(things[0]), others);
}

static int64_t WorthOf(const Ref<NetObject>& thing) { return AmountOf(thing) * thing->GetPropLong("SellValue"); }
static bool IsHeapOfWorth(const Ref<NetObject>& thing) {
  constexpr int64_t little = 100;  // silver: what a few plain finds bring
  // A single thing is no heap, whatever it brings; four at 25 silver each just reach the limit.
  return AmountOf(thing) > 1 && WorthOf(thing) >= little;
}

using Reasons = std::vector<std::string>;  // to keep a thing, as the player reads them
static Reasons ReasonsOfWork(const Ref<NetObject>& thing) {
  Reasons reasons;
  for (const Mark& mark : MarksOf(thing)) reasons.push_back(mark.text);
  return reasons;
}
static Reasons ReasonsToKeep(const Ref<NetObject>& thing) {
  Reasons reasons = ReasonsOfWork(thing);
  if (IsBetterThanWorn(thing)) reasons.push_back(GameItemUtil::GetLanguage("parting_better"));
  return reasons;
}
// When it costs much gold in the shops, and he is given less than a third of that; or less than traders give in silver.
static Reasons ReasonsNotToSellFor(const Ref<NetObject>& thing, int count, int64_t price) {
  constexpr int much = 50;
  Reasons reasons = ReasonsToKeep(thing);
  // `price` is for the whole count. Two things at 40 gold each make 80: offered for 20 they give a
  // reason, as 80 is more than 60, but for 27 they don't, and the silver is compared instead.
  if (const int gold = count * GoldToReplace(thing->ConfigID()); gold >= much && gold > 3 * price)
    reasons.push_back(GetLanguageThenFormat("parting_gold", {gold}));
  else if (const int64_t silver = count * thing->GetPropLong("SellValue"); price > 0 && silver > price * SilverForGold)
    reasons.push_back(GetLanguageThenFormat("parting_silver", {silver}));
  return reasons;
}
static Reasons ReasonsNotToSell(const Ref<NetObject>& thing) {  // to the trader, who gives silver
  // With a price of 0 any replacement cost from 50 gold on is a reason, and the comparison in
  // silver is left out.
  return ReasonsNotToSellFor(thing, AmountOf(thing), 0);
}

namespace {
struct Parting {
  std::vector<Ref<NetObject>> things;
  std::string question;
  std::function<Reasons(const Ref<NetObject>& thing)> reasonsFor = &ReasonsToKeep;
  Things price;

  bool WouldMiss(const Ref<NetObject>& thing) const { return !reasonsFor(thing).empty(); }
  std::string Words() const;
  // `isGood` is used only before this returns, so callers may let it capture by reference.
  // `reasonsFor` is called again when the text is made, and has to own what it captures.
  void Ask(Callback<void()> part, const std::function<bool(const Ref<NetObject>&)>& isGood) const {
    // Without things the callback is not run either, so a caller can't count on it for an empty
    // list.
    if (things.empty()) return;
    if (std::ranges::none_of(things, [&](auto& thing) { return isGood(thing) || WouldMiss(thing); })) return part();
    // The text function keeps its own copy, because the callers' Parting is a temporary that ends
    // with their statement.
    GameItemUtil::CommonMessage(part, {}, {things[0].get(), [parting = *this] { return parting.Words(); }});
  }
};
}  // namespace

// About those that are still there; nothing when all have gone.
std::string Parting::Words() const {
  std::vector<Ref<NetObject>> sorted = things;
  std::erase_if(sorted, [](const Ref<NetObject>& thing) { return NetObjectManager::GetViewObjectIndex(thing) < 1; });
  // NamesOf reads the first element, so an empty list has to leave here.
  if (sorted.empty()) return "";
  // Those he would miss come first, then the higher quality; equals keep the caller's order. A
  // missed thing of quality 1 thus stands before a plain one of quality 5. The loop below relies
  // on this: the first `missed` entries are just the ones that have reasons.
  std::ranges::stable_sort(sorted, std::greater(),
      [this](const Ref<NetObject>& thing) { return std::pair(WouldMiss(thing), thing->GetPropInt("Color")); });
  int64_t worth = 0;
  for (auto& thing : sorted) worth += WorthOf(thing);
  std::string text = GetLanguageThenFormat(question, {Markup(NamesOf(sorted)), worth});
  constexpr int most = 3;
  const int missed = int(std::ranges::count_if(sorted, [this](auto& thing) { return WouldMiss(thing); }));
  for (int i = 0; i < std::min(most, missed); ++i) {
    std::string reasons;
    for (const std::string& reason : reasonsFor(sorted[size_t(i)])) reasons += (reasons.empty() ? "" : ", ") + reason;
    text += "\n" + GetLanguageThenFormat("parting_line", {Markup(NameOf(sorted[size_t(i)])), reasons});
  }
  // With 5 missed things three have had their lines, and this one says 2.
  if (missed > most) text += "\n" + GetLanguageThenFormat("parting_more", {missed - most});
  for (auto& [thing, count] : price)
    text += "\n" + GetLanguageThenFormat("parting_price", {count, Markup(GameItemUtil::GetItemName(thing))});
  return text;
}

void AskToPart(
    const std::vector<Ref<NetObject>>& things, std::string_view question, Callback<void()> part, int asksFrom,
    const Things& price) {
  std::vector<Ref<NetObject>> awaited;
  // Which things are awaited is settled once, before the question, and copied into the function
  // below; the other reasons are read anew each time it is called.
  std::ranges::copy_if(things, std::back_inserter(awaited), &HasPlaceWaiting);
  const auto reasons = [awaited](const Ref<NetObject>& thing) {
    Reasons all = ReasonsToKeep(thing);
    if (std::ranges::count(awaited, thing)) all.push_back(GameItemUtil::GetLanguage("parting_awaited"));
    return all;
  };
  Parting{.things = things, .question = std::string(question), .reasonsFor = reasons, .price = price}.Ask(
      part, [&](auto& thing) { return thing->GetPropInt("Color") >= asksFrom; });
}
void AskToSell(const std::vector<Ref<NetObject>>& things, Callback<void()> sell) {
  Parting{.things = things, .question = "Sell_2", .reasonsFor = &ReasonsNotToSell}.Ask(
      sell, [](auto& thing) { return thing->GetPropInt("Color") >= good || IsHeapOfWorth(thing); });
}
void AskToOffer(const Ref<NetObject>& thing, int count, int64_t price, Callback<void()> offer) {
  const auto reasons = [count, price](const Ref<NetObject>& its) { return ReasonsNotToSellFor(its, count, price); };
  // Quality alone never asks here, only a reason does: the price, or one of those that
  // ReasonsToKeep finds.
  Parting{.things = {thing}, .question = "part_offer", .reasonsFor = reasons}.Ask(offer, [](auto&) { return false; });
}
void AskToMakeOf(const std::vector<Ref<NetObject>>& things, Callback<void()> make, int asksFrom) {
  // Being better than what he wears is no reason here, only the marks are. With the default
  // INT_MAX for `asksFrom`, quality practically doesn't count.
  Parting{.things = things, .question = "part_compound", .reasonsFor = &ReasonsOfWork}.Ask(
      make, [&](auto& thing) { return thing->GetPropInt("Color") >= asksFrom; });
}

// The last piece that he has worked on all the same, and the better one of which he had read.
class WorkedOnAllTheSame : public ManagerTemplate<WorkedOnAllTheSame> {
 public:
  Weak<NetObject> piece, better;
};
REGISTER(WorkedOnAllTheSame);

void AskToWorkInto(const Ref<NetObject>& piece, Callback<void()> work) {
  WorkedOnAllTheSame& told = *WorkedOnAllTheSame::Instance();
  const Ref<NetObject> better = BetterInBag(piece);
  // Only one pair is remembered. Working on another piece in between, or finding a different
  // better one, brings the question back.
  if (!better || (told.piece.Get() == piece && told.better.Get() == better)) return work();
  GameItemUtil::CommonMessage({piece.get(), [piece, better, work, &told] {
    // The pair is stored on consent only, and before the work starts; after a refusal the next try
    // asks again.
    told.piece = piece;
    told.better = better;
    work();
  }}, {}, {piece.get(), [piece]() -> std::string {
    // Looks again when the text is made, as the bag may have changed since the question was put.
    const Ref<NetObject> now = BetterInBag(piece);
    if (!now) return "";
    return GetLanguageThenFormat("work_stays", {Markup(GameItemUtil::GetItemName(piece->ConfigID())),
        Markup(GameItemUtil::GetItemName(now->ConfigID()))});
  }});
}

void AskToDestroy(const std::vector<Ref<NetObject>>& things, Callback<void()> destroy) {
  // One stack of two is already more than one thing. Then the limit falls from quality 3 to 0, so
  // plain things ask too.
  const bool isOne = things.size() == 1 && AmountOf(things[0]) == 1;
  constexpr int anything = 0;
  AskToPart(things, "part_destroy", std::move(destroy), isOne ? good : anything);
}
