/*
 * Keeps the named values and tables of a world object and turns changes into messages for the
 * clients that may see them. New values are first converted to their declared type; then
 * BeforeChange runs, the stored data changes and the change is noted, and a message goes out if
 * IsHeard allows it. Records is a thin handle with references into its object, so it must not
 * outlive that object. Names and types come from the tables of the world, which have to be loaded
 * before any of this is called.
 */
#include "sandbox/world/server_object.h"

#include <algorithm>

#include "base/log.h"
#include "base/nearest.h"
#include "base/text.h"
#include "base/watched_step.h"
#include "sandbox/world/ledger.h"
#include "sandbox/world/long_lists.h"
#include "sandbox/world/world.h"

namespace sandbox {

constexpr size_t LongestText = 4000;  // longer texts wouldn't fit into a message

// Returns the exception instead of throwing it, so that the `throw` stays visible in the caller.
// `nameOf` picks the member that holds the name, which lets properties and records share this
// code.
template <class Entry>
static std::runtime_error Undeclared(
    std::string_view file, std::string_view name, const std::vector<Entry>& all, std::string Entry::* nameOf) {
  std::vector<std::string> names;
  for (const Entry& entry : all) names.push_back(entry.*nameOf);
  return std::runtime_error(Format("no {0} of content/sandbox has \"{1}\"{2}", {file, name, OrNearest(name, names)}));
}

// Returns the value as clients will read it.
static Variant Declared(int type, const Variant& value) {
  if (type == SC_TYPE_STRING) {
    std::string text = value.ToString();
    // A text of 4000 bytes passes and one of 4001 throws. Callers convert before they store
    // anything, so the object is still unchanged then.
    if (text.size() > LongestText) throw std::runtime_error("a text of " + std::to_string(text.size()) + " bytes");
    return text;
  }
  const bool text = value.type() == VariantType::STRING;
  // For example, 3'000'000'000 becomes 2'147'483'647.
  if (type == SC_TYPE_DWORD)  // too large a value becomes the largest one that fits, and never turns negative
    return int32_t(std::clamp<int64_t>(text ? ParseLong(value.GetString()) : value.GetInt64(), INT32_MIN, INT32_MAX));
  const bool real = type == SC_TYPE_FLOAT || type == SC_TYPE_DOUBLE;
  // Writing the value and reading it back gives it the width and precision it has in a message.
  // Comparisons with stored values then see what clients hold, not a finer value that would count
  // as a change each time.
  NetSender written(StocCustom);
  WriteData(type,
      !text      ? value
          : real ? Variant(ParseDouble(value.GetString()))
                 : Variant(ParseLong(value.GetString())),
      written);
  NetReceiver read(written.Bytes());
  return ReadData(type, read);
}

// True if a value doesn't fit, such as a time in a property that is declared as int.
static bool IsTypeTooSmall(int type, const Variant& value) {
  constexpr int64_t times = 1'000'000'000'000;  // milliseconds, the year 2001; no amount of money is as high
  const int64_t whole = value.type() == VariantType::STRING ? ParseLong(value.GetString()) : value.GetInt64();
  // A byte is checked exactly: 300 would become 44, so it is reported. An int is reported only
  // above `times`, so 3'000'000'000 is cut by Declared without a word here.
  return type == SC_TYPE_BYTE ? whole != uint8_t(whole) : type == SC_TYPE_DWORD && whole > times;
}

// ---- properties

const Variant& ServerObject::Get(std::string_view property) const {
  // The reference points into the map, so a later Set of the same property changes what the caller
  // sees through it. An unset property gives the shared empty value and adds no entry.
  auto found = properties_.find(property);
  return found == properties_.end() ? Variant::None : found->second;
}
static bool IsNoNumber(int type, const Variant& value) {
  // Relies on the order of the type constants: those above SC_TYPE_DOUBLE are not checked. An
  // empty text passes as well.
  if (type > SC_TYPE_DOUBLE || value.type() != VariantType::STRING) return false;
  const std::string& text = value.GetString();
  return !text.empty() && !ToNumber<double>(text);
}

// Logs an amount that falls below 0, because Pay never takes more than a player has.
static void LogDebt(std::string_view what, int64_t before, int64_t now) {
  LogErrorOnce(Format("{0}: \"{1}\" falls below 0, from {2} to {3}", {WatchedStep::Latest(), what, before, now}));
}
static void LogDebt(std::string_view what, const Variant& before, const Variant& now, bool isOwned) {
  // Lower values are unexpected; properties such as QuestStatus use these. An owned amount must not fall below 0.
  constexpr int marks = -2;
  // Only the step down from a proper amount is logged, not each change below it. Not owned: 5 to
  // -3 is logged, 5 to -2 and 0 to -3 are not. Owned: 0 to -1 is logged, -1 to -2 is not.
  if (now.type() == VariantType::STRING || now.GetInt64() >= (isOwned ? 0 : marks)) return;
  if (before.GetInt64() >= (isOwned ? 0 : 1)) LogDebt(what, before.GetInt64(), now.GetInt64());
}

void ServerObject::Add(std::string_view property, int64_t amount) {
  const int64_t before = Long(property);
  // Stricter than the check in Set: 5 minus 6 is logged even if the property isn't owned, where
  // Set would take -1 for a mark. The new value is stored all the same.
  if (amount < 0 && before >= 0 && before + amount < 0) LogDebt(property, before, before + amount);
  Set(property, before + amount);
}

// Works in passes: convert all values, which may throw; store and note those that differ; send
// them; call OnChanged. A name that comes twice with different values is stored and sent twice, in
// the order given.
void ServerObject::Set(const PropertyList& properties) {
  PropertyList changes, forAll, forOwner;  // either all of them are set or none
  for (auto& [name, value] : properties) {
    const QXPropertyEntry* declared = world.tables.names.Property(world.tables.names.PropertyIndex(name));
    if (!declared)
      throw Undeclared("properties.tsv", name, world.tables.names.Properties(), &QXPropertyEntry::PropName);
    if (IsTypeTooSmall(declared->PropType, value))
      LogErrorOnce(
          Format("{0}: \"{1}\" can't hold {2}: its type is too small in a properties.tsv of content/sandbox; "
                 "times are long",
              {WatchedStep::Latest(), name, value}));
    if (IsNoNumber(declared->PropType, value))
      LogErrorOnce(Format("{0}: \"{1}\" holds a number, and \"{2}\" is none", {WatchedStep::Latest(), name, value}));
    changes.emplace_back(declared->PropName, Declared(declared->PropType, value));
  }
  PropertyList before;
  for (auto& [name, value] : changes) {
    // Compared after conversion, so a text "5" for an int that is 5 already causes no message, no
    // note and no OnChanged.
    if (Get(name) == value) continue;
    BeforeChange();
    Variant& held = properties_[std::string(name)];
    // From here on `held` is the new value and the last entry of `before` the former one; the two
    // notes below need both.
    before.emplace_back(name, std::exchange(held, value));
    LogDebt(name, before.back().second, held, world.tables.owned.contains(name));
    NoteProperty(*this, name, before.back().second, held);
    (IsSeen(name, Others) ? forAll : forOwner).emplace_back(name, value);
  }
  // Values that only the owner may see travel in a message of their own, so one call sends up to
  // two messages.
  const bool isHeard = IsHeard();
  if (isHeard && !forAll.empty()) Tell(PropertyMessage(forAll), true);
  if (isHeard && !forOwner.empty()) Tell(PropertyMessage(forOwner), false);
  // Runs last, so that OnChanged finds all the new values in place, whichever property it is
  // called for.
  for (auto& [name, value] : before) OnChanged(name, value);
}
void ServerObject::Set(const std::vector<std::pair<std::string, std::string>>& properties) {
  PropertyList list;
  for (auto& [name, value] : properties) list.emplace_back(name, value);
  Set(list);
}

NetSender ServerObject::PropertyMessage(const PropertyList& properties) const {
  return world.write.ObjectProperty(Reference(), properties);
}

bool ServerObject::IsSeen(std::string_view name, Audience audience) const {
  // Properties and records share one set of names, so a property and a record of the same name are
  // seen by the same clients.
  return audience == Owner || world.tables.seenByAll.contains(name);
}

PropertyList ServerObject::Properties(Audience audience) const {
  PropertyList list;
  for (auto& [name, value] : properties_)
    if (IsSeen(name, audience)) list.emplace_back(name, value);
  return list;
}

// ---- records

Records ServerObject::Record(std::string_view name) {
  const QXRecordTableEntry* declared = world.tables.names.Record(name);
  if (!declared) throw Undeclared("records.tsv", name, world.tables.names.Records(), &QXRecordTableEntry::RecordName);
  // Making the handle also makes an empty list in records_ if there was none, so even a mere look
  // at a record adds an entry.
  return {*this, *declared};
}

void ServerObject::SendRows(std::string_view record, int first, std::span<const RecordRow> rows,
    const std::function<void(const NetSender&)>& send) const {
  SendParts(rows, [&](int from, std::span<const RecordRow> part) {
    // `from` counts within `rows`, so the start of the whole block is added: with `first` 10, a
    // part that begins at 50 is sent as row 60.
    return world.write.RecordAddRows(Reference(), record, first + from, {part.begin(), part.end()});
  }, send);
}

void ServerObject::TellRecords(Audience audience, const std::function<void(const NetSender&)>& send) const {
  for (auto& [name, rows] : records_)
    if (IsSeen(name, audience)) SendRows(name, 0, rows, send);
}

void Records::Tell(const NetSender& message) const {
  object_.Tell(message, object_.IsSeen(record_.RecordName, ServerObject::Others));
}

const Variant& Records::Get(int row, int column) const {
  // Set and Repeat leave their own range check to this one, for rows and columns alike.
  const bool there = row >= 0 && row < Count() && column >= 0 && column < record_.ColumnCount();
  return there ? Rows()[row][column] : Variant::None;
}

int Records::Find(int column, const Variant& value) const {
  for (int row = 0; row < Count(); ++row)
    if (Get(row, column) == value) return row;
  return -1;
}

void Records::LogDuplicateKey(const Variant& key) const {
  if (key == Variant(0)) return;  // an unused row, which nobody looks for
  LogErrorOnce(Format("{0}: {1} has a row of {2} already, and Find sees the first one: Put, for Add",
      {WatchedStep::Latest(), record_.RecordName, key}));
}
int Records::Add(RecordRow row) {
  AddRows({std::move(row)});
  return Count() - 1;
}
void Records::AddRows(std::vector<RecordRow> added, int at) {
  // All rows are converted before anything is sent or stored, so a text that is too long leaves
  // the record as it was. Values beyond the last column are dropped.
  for (RecordRow& row : added) {
    row.resize(record_.ColumnTypes.size());
    for (size_t i = 0; i < row.size(); ++i) row[i] = Declared(record_.ColumnTypes[i], row[i]);
  }
  object_.BeforeChange();
  if (object_.IsHeard())
    object_.SendRows(record_.RecordName, at, added, [&](const NetSender& message) { Tell(message); });
  // `at` must be from 0 to Count(); Count() itself appends.
  Rows().insert(Rows().begin() + at, added.begin(), added.end());
  for (const RecordRow& row : added) NoteRow(object_, record_.RecordName, row, true);
}

void Records::Set(int row, int column, const Variant& value) {
  if (Get(row, column).IsEmpty()) return;
  Variant& cell = Rows()[row][column];
  Variant now = Declared(record_.ColumnTypes[column], value);
  // No message goes out for an equal value; a client that waits for one needs Repeat.
  if (cell == now) return;
  object_.BeforeChange();
  const auto owned = object_.world.tables.ownedColumns.find(record_.RecordName);
  LogDebt(record_.RecordName, cell, now,
      owned != object_.world.tables.ownedColumns.end() && owned->second.contains(column));
  // Must come before the assignment, because `cell` refers to the stored value and still shows the
  // former one here.
  NoteCell(object_, record_.RecordName, column, cell, now);
  cell = now;
  Repeat(row, column);
}
void Records::Repeat(int row, int column) {
  if (object_.IsHeard() && !Get(row, column).IsEmpty())
    Tell(object_.world.write.RecordSetValues(
        object_.Reference(), record_.RecordName, {{uint16_t(row), uint8_t(column), Get(row, column)}}));
}

void Records::Remove(int row) {
  if (row < 0 || row >= Count()) return;
  object_.BeforeChange();
  // Noted while the row still exists. After the erase the rows below move up, so row 3 becomes row
  // 2 when row 2 goes, and row numbers kept elsewhere are out of date.
  NoteRow(object_, record_.RecordName, Rows()[size_t(row)], false);
  Rows().erase(Rows().begin() + row);
  if (object_.IsHeard()) Tell(object_.world.write.RecordRemoveRow(object_.Reference(), record_.RecordName, row));
}

void Records::Clear() {
  object_.BeforeChange();
  for (const RecordRow& row : Rows()) NoteRow(object_, record_.RecordName, row, false);
  Rows().clear();
  if (object_.IsHeard()) Tell(object_.world.write.RecordClear(object_.Reference(), record_.RecordName));
}

}  // namespace sandbox
