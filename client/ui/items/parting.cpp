/*
 * Finds out whether things are worth a question before they are parted with, and words that
 * question. MarksOf gives the reasons why a thing would be missed, and WouldBeMissed, the order of
 * the list and its lines all rest on them. AskToPart either runs `part` at once or opens a dialog,
 * for which WordsAbout makes the text from those things that are still there.
 */
#include "ui/items/parting.h"

#include <algorithm>

#include "core/texts/language.h"
#include "core/texts/markup.h"
#include "net/net_object_manager.h"
#include "ui/items/things.h"
#include "ui/items/worn_things.h"

using GameItemUtil::GetLanguage;
using GameItemUtil::GetLanguageThenFormat;

static std::vector<std::string> MarksOf(const Ref<NetObject>& thing) {
  static constexpr int64_t worn[] = {VIEW_ID_EQUIP, VIEW_ID_WEAPON_BOX, VIEW_ID_SOUL_BOX, VIEW_ID_STAMP_BOX,
      VIEW_ID_GODBEAST_EQUIP_BOX, VIEW_ID_MOUNT_EQUIP_BOX};
  // In these containers "Level" is read and 1 is the start, elsewhere "GodBeastEquipmentLevel"
  // with 0 as the start. So a thing in the soul bag at level 1 has no mark for it and at 2 it has,
  // while a piece of equipment has one from 1 on.
  static constexpr int64_t rising[] = {VIEW_ID_SOUL_BOX, VIEW_ID_SOUL_BAG, VIEW_ID_STAMP_BOX, VIEW_ID_STAMP_BAG};
  std::vector<std::string> marks;
  const bool hasLevel = std::ranges::count(rising, thing->ID()) > 0;
  const int level = hasLevel ? thing->GetPropInt("Level") : thing->GetProperty("GodBeastEquipmentLevel").GetInt();
  if (std::ranges::count(worn, thing->ID()) > 0) marks.push_back(GetLanguage("parting_worn"));
  if (level > (hasLevel ? 1 : 0)) marks.push_back(GetLanguageThenFormat("parting_raised", {level}));
  if (thing->GetRecordRowNum("wash_rec") > 0) marks.push_back(GetLanguage("parting_washed"));
  if (thing->GetProperty("SuitLevel").GetInt() > 0) marks.push_back(GetLanguage("parting_epic"));
  if (GameItemUtil::EquipJudge(thing)) marks.push_back(GetLanguage("parting_gems"));
  return marks;
}
bool WouldBeMissed(const Ref<NetObject>& thing) { return !MarksOf(thing).empty(); }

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
  // The loop adds the first one again, so its amount is taken off before: stacks of 3 and 2 give
  // -3 + 3 + 2 = 2 others, beside a name that says ×3 itself. `things` must not be empty.
  int others = -AmountOf(things[0]);
  for (auto& thing : things) others += AmountOf(thing);
  return WithOthers(NameOf(things[0]), others);
}

// About those that are still there; nothing when all have gone.
static std::string WordsAbout(std::vector<Ref<NetObject>> sorted, std::string_view question) {
  // Must come before the check for empty, since NamesOf reads the first one.
  std::erase_if(sorted, [](const Ref<NetObject>& thing) { return NetObjectManager::GetViewObjectIndex(thing) < 1; });
  if (sorted.empty()) return "";
  // Descending by the pair: those that would be missed come first, whatever their colour, and the
  // better colour first among them. The loop below relies on it when it takes the first `missed`
  // entries.
  std::ranges::stable_sort(sorted, std::greater(),
      [](const Ref<NetObject>& thing) { return std::pair(WouldBeMissed(thing), thing->GetPropInt("Color")); });
  std::string text = GetLanguageThenFormat(question, {Markup(NamesOf(sorted))});
  constexpr int most = 3;
  const int missed = int(std::ranges::count_if(sorted, &WouldBeMissed));
  for (int i = 0; i < std::min(most, missed); ++i) {
    std::string marks;
    for (const std::string& mark : MarksOf(sorted[size_t(i)])) marks += (marks.empty() ? "" : ", ") + mark;
    text += "\n" + GetLanguageThenFormat("parting_line", {Markup(NameOf(sorted[size_t(i)])), marks});
  }
  // With 5 that would be missed, three have a line of their own and this one says 2.
  if (missed > most) text += "\n" + GetLanguageThenFormat("parting_more", {missed - most});
  return text;
}

// With no things `part` isn't called at all. One thing of colour `asksFrom` or above, or with any
// mark, is enough for a question about all of them. The dialog's function holds its own copies of
// the list and of `question`, because a string_view could outlive its text.
void AskToPart(
    const std::vector<Ref<NetObject>>& things, std::string_view question, Callback<void()> part, int asksFrom) {
  auto isGood = [asksFrom](const Ref<NetObject>& thing) {
    return thing->GetPropInt("Color") >= asksFrom || WouldBeMissed(thing);
  };
  if (things.empty()) return;
  if (std::ranges::none_of(things, isGood)) return part();
  GameItemUtil::CommonMessage(
      part, {}, {things[0].get(), [things, question = std::string(question)] { return WordsAbout(things, question); }});
}
