/*
 * Sums up what players gain and lose, and puts it into words. The Note functions look for the
 * player who holds the changed object and add the difference to that player's entries, under a
 * name made from the item and the property or column. What doesn't count as owned goes to `others`
 * with its new value, and only during a deal. A deal also collects steps in wayBack that restore
 * owned properties and items; rows get no such step. The functions for texts and HasGained only
 * read what was noted.
 */
#include "sandbox/world/ledger.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "base/text.h"
#include "sandbox/world/deal.h"
#include "sandbox/world/world.h"

namespace sandbox {

// ---- texts

static void List(std::string& list, int64_t count, const std::string& what) {
  // Counts of 0 or less leave no trace, so Lost passes the sums with the sign turned and Gained
  // passes them as they are.
  if (count > 0) list += Format("{0}{1} of {2}", {list.empty() ? "" : ", ", count, what});
}
std::string Ledger::Lost() const {
  std::string lost;
  for (auto& [what, entry] : entries) List(lost, -entry.sum, what);
  return lost;
}
std::string Ledger::Gained() const {
  std::string gained;
  for (auto& [what, entry] : entries) List(gained, entry.sum, what);
  return gained;
}
std::string Ledger::GainedForNothing() const {
  std::string gained;
  for (auto& [what, entry] : entries) {
    // A single loss means that the gains were paid for, so what was listed until then is dropped
    // too.
    if (entry.sum < 0) return "";
    if (!entry.isNoThing) List(gained, entry.sum, what);
  }
  return gained;
}
std::string Ledger::Kept() const {
  std::string kept;
  // Here the direction doesn't matter: a loss of 20 and a gain of 20 are both listed as 20.
  for (auto& [what, entry] : entries) List(kept, std::abs(entry.sum), what);
  for (auto& [what, now] : others) List(kept, 1, what);
  return kept;
}

std::string Ledger::InWords() const {
  std::string all;
  const auto add = [&](std::string_view does, const std::string& what) {
    if (!what.empty()) all += Format("{0}{1} {2}", {all.empty() ? "" : "; ", std::string(does), what});
  };
  add("takes", Lost());
  add("gives", Gained());
  for (auto& [what, now] : others) add("sets", what + "=" + now);
  for (auto& words : said) add("says", words);
  return all.empty() ? "changes nothing" : all;
}

// Silver counts as a gain only if it is worth more than the gold that was paid for it.
bool Ledger::HasGained(bool forGood) const {
  constexpr int64_t SilverForGold = 10;
  const auto sumOf = [this](std::string_view purse) {
    auto found = entries.find(purse);
    return found == entries.end() ? 0 : found->second.sum;
  };
  // Only losses count as paid, for each purse by itself, so a gain in one doesn't hide a payment
  // from the other. With 3 GoldCoin and 2 BindGoldCoin paid, gold is 5, and silver is a gain from
  // 51 on.
  const int64_t gold = -std::min<int64_t>(0, sumOf("GoldCoin")) - std::min<int64_t>(0, sumOf("BindGoldCoin"));
  return std::ranges::any_of(entries, [&](auto& each) {
    auto& [what, entry] = each;
    return entry.sum > (what == "SilverCoin" ? gold * SilverForGold : 0) && !(forGood && entry.comesBack);
  });
}

// ---- noting changes

static Player* WatchedHolder(ServerObject& object) { return object.world.isWatched ? object.Holder() : nullptr; }
static void Note(Player& owner, const std::string& what, int64_t more, bool comesBack) {
  if (more == 0) return;
  // This must come before the entry is made. Entries whose sum returns to 0 stay in the map, so a
  // player is added to `changed` only once until the ledger is emptied.
  if (owner.ledger.entries.empty()) owner.world.changed.push_back(&owner);
  Ledger::Entry& entry = owner.ledger.entries[what];
  entry.sum += more;
  entry.comesBack = comesBack;
}
void Ledger::NoteSaid(std::string_view message, const std::vector<Variant>& values) {
  constexpr size_t most = 120;  // letters; lists may be long
  std::string& words = said.emplace_back(message);
  // The length is checked before each value, so the last one may go beyond the limit. After a "_"
  // there is no space: "error_" and 23 become "error_23".
  for (const Variant& value : values)
    if (words.size() < most) words += (words.empty() || words.ends_with('_') ? "" : " ") + value.ToString();
}
void Gets(Player& player, std::string_view what) {
  if (!player.world.isWatched) return;
  Note(player, std::string(what), 1, false);
  // Note has made this entry already, because an amount of 1 is never skipped.
  player.ledger.entries[std::string(what)].isNoThing = true;
}

static std::string NameOf(const ServerObject& object, std::string_view what) {
  auto* item = dynamic_cast<const Item*>(&object);
  if (!item) return std::string(what);
  // The amount of an item goes under the bare ID, such as "20210001", and other properties under
  // "20210001's " and their name.
  return std::to_string(item->configId) + (what == "Amount" ? "" : "'s " + std::string(what));
}

// Writes a time, in milliseconds since 1970, relative to now: "now+10min".
static std::string ValueInWords(const ServerObject& object, const Variant& value) {
  constexpr int64_t leastTime = 1'000'000'000'000;
  constexpr std::pair<double, const char*> units[] = {{86'400, "days"}, {3600, "h"}, {60, "min"}, {1, "s"}};
  // Smaller numbers, and those of other types, are taken for plain values and written unchanged.
  if (value.type() != VariantType::INT64 || value.GetInt64() < leastTime) return value.ToString();
  const double seconds = double(value.GetInt64() - object.world.Now()) / 1000, length = std::abs(seconds);
  // The units go from long to short, so the first that fits is the largest: 5400 seconds become
  // "1.5h". Less than a second fits none and is written in seconds, such as "0.4s".
  const auto unit = std::ranges::find_if(units, [&](auto& each) { return length >= each.first; });
  const auto [size, name] = unit == std::end(units) ? units[3] : *unit;
  return Format("now{0}{1}{2}", {seconds < 0 ? "-" : "+", std::round(length / size * 10) / 10, name});
}

void NoteProperty(ServerObject& object, std::string_view name, const Variant& before, const Variant& now) {
  Player* owner = WatchedHolder(object);
  if (!owner) return;
  if (!object.world.tables.owned.contains(name)) {
    if (owner->deal) owner->ledger.others.insert_or_assign(std::string(name), ValueInWords(object, now));
    return;
  }
  Note(*owner, NameOf(object, name), now.GetInt64() - before.GetInt64(), true);
  // Each step knows only the value before its own change, hence the order from last to first:
  // after 100, 80, 70, it sets 80 and then 100.
  if (owner->deal)
    owner->ledger.wayBack.push_back(
        [object = Ref<ServerObject>(&object), name = std::string(name), before] { object->Set(name, before); });
}

static bool IsOwned(const ServerObject& object, const std::string& record, int column) {
  auto columns = object.world.tables.ownedColumns.find(record);
  // A negative column asks whether the record has any columns that count.
  return columns != object.world.tables.ownedColumns.end() && (column < 0 || columns->second.contains(column));
}
void NoteCell(ServerObject& object, const std::string& record, int column, const Variant& before, const Variant& now) {
  Player* owner = WatchedHolder(object);
  if (!owner) return;
  if (IsOwned(object, record, column) && column > 0)  // the first column names the entry, so it is no amount
    Note(*owner, NameOf(object, object.world.tables.columns.at(record)[size_t(column)] + " in " + record),
        now.GetInt64() - before.GetInt64(), false);
  else if (owner->deal && !IsOwned(object, record, column)) {
    // Cells of one record are joined by commas, also those of several rows.
    std::string& cells = owner->ledger.others[record];
    cells += (cells.empty() ? "" : ",") + ValueInWords(object, now);
  }
}
void NoteRow(ServerObject& object, const std::string& record, const std::vector<Variant>& row, bool isNew) {
  Player* owner = WatchedHolder(object);
  if (!owner) return;
  // The row itself counts as one thing, in addition to the amounts in its cells. Those are told as
  // a change from None for a new row, and to None for one that goes.
  if (IsOwned(object, record, -1)) Note(*owner, NameOf(object, record), isNew ? 1 : -1, false);
  for (int column = 0; column < int(row.size()); ++column) {
    const Variant& cell = row[size_t(column)];
    NoteCell(object, record, column, isNew ? Variant::None : cell, isNew ? cell : Variant::None);
  }
}

void NoteThing(Item& item, bool isNew) {
  Player* owner = WatchedHolder(item);
  if (!owner) return;
  const int sign = isNew ? 1 : -1;
  // An item takes all that it holds with it: if it leaves with an Amount of 5 that counts, 5 are
  // lost under its ID, and its rows are noted as removed.
  for (auto& [name, value] : item.Properties(ServerObject::Owner))
    if (item.world.tables.owned.contains(name)) Note(*owner, NameOf(item, name), sign * value.GetInt64(), true);
  for (auto& [record, rows] : item.AllRecords())
    for (const RecordRow& row : rows) NoteRow(item, record, row, isNew);
  if (!owner->deal) return;
  // Slot and container are kept as they are now, because an item that leaves must return to this
  // very place.
  owner->ledger.wayBack.push_back([isNew, item = Ref<Item>(&item), slot = item.slot, view = item.view.Get()] {
    if (!isNew) view->PutBack(item, slot);
    else if (item->view.Get() == view) view->Remove(item->slot);
  });
}

}  // namespace sandbox
