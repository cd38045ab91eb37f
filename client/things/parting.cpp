#include "things/parting.h"

#include <algorithm>

#include "core/texts/language.h"
#include "core/texts/markup.h"
#include "net/net_object_manager.h"
#include "things/things.h"

using GameItemUtil::GetLanguageThenFormat;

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
  int others = -AmountOf(things[0]);
  for (auto& thing : things) others += AmountOf(thing);
  return WithOthers(NameOf(things[0]), others);
}

// About those that are still there; nothing when all have gone.
static std::string WordsAbout(std::vector<Ref<NetObject>> sorted, std::string_view question, const Things& price) {
  std::erase_if(sorted, [](const Ref<NetObject>& thing) { return NetObjectManager::GetViewObjectIndex(thing) < 1; });
  if (sorted.empty()) return "";
  std::ranges::stable_sort(sorted, std::greater(),
      [](const Ref<NetObject>& thing) { return std::pair(WouldBeMissed(thing), thing->GetPropInt("Color")); });
  std::string text = GetLanguageThenFormat(question, {Markup(NamesOf(sorted))});
  constexpr int most = 3;
  const int missed = int(std::ranges::count_if(sorted, &WouldBeMissed));
  for (int i = 0; i < std::min(most, missed); ++i) {
    std::string marks;
    for (const Mark& mark : MarksOf(sorted[size_t(i)])) marks += (marks.empty() ? "" : ", ") + mark.text;
    text += "\n" + GetLanguageThenFormat("parting_line", {Markup(NameOf(sorted[size_t(i)])), marks});
  }
  if (missed > most) text += "\n" + GetLanguageThenFormat("parting_more", {missed - most});
  for (auto& [thing, count] : price)
    text += "\n" + GetLanguageThenFormat("parting_price", {count, Markup(GameItemUtil::GetItemName(thing))});
  return text;
}

void AskToPart(
    const std::vector<Ref<NetObject>>& things, std::string_view question, Callback<void()> part, int asksFrom,
    const Things& price) {
  auto isGood = [asksFrom](const Ref<NetObject>& thing) {
    return thing->GetPropInt("Color") >= asksFrom || WouldBeMissed(thing);
  };
  if (things.empty()) return;
  if (std::ranges::none_of(things, isGood)) return part();
  GameItemUtil::CommonMessage(part, {}, {things[0].get(), [things, question = std::string(question), price] {
    return WordsAbout(things, question, price);
  }});
}
void AskToDestroy(const std::vector<Ref<NetObject>>& things, Callback<void()> destroy) {
  const bool isOne = things.size() == 1 && AmountOf(things[0]) == 1;
  constexpr int anything = 0, good = 3;
  AskToPart(things, "part_destroy", std::move(destroy), isOne ? good : anything);
}
