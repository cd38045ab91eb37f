/*
 * Keeps an object's properties and its records, which are tables of rows. The client's own records
 * and the server's are held apart, and reading prefers the client's, then the server's, then the
 * defaults from the world. Changes are stored first and told to the callbacks afterwards, so a
 * callback that reads the object sees the new state. Changes to the client's records are also
 * noted by name until OnClientRecordRefreshed announces them.
 */
#include "net/net_object.h"

#include <algorithm>

#include "base/log.h"
#include "base/text.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"

// ---- properties

const Variant& NetObject::GetProperty(std::string_view name) const {
  // The result refers to the held value itself, so don't keep it beyond a change or removal of the
  // property.
  auto held = properties_.find(name);
  return held == properties_.end() ? Variant::None : held->second;
}

const Variant& NetObject::GetPropertyUnsafe(std::string_view name) const {
  const Variant& held = GetProperty(name);
  if (held.IsEmpty()) LogError(Format("NetObject does not have property {0}", {name}));
  return held;
}

// Looks up the default for the object's config ID if the object has no value, and keeps it as the
// object's own. No callback hears of this.
const Variant& NetObject::GetProp(std::string_view name) {
  if (const Variant& held = GetProperty(name); !held.IsEmpty()) return held;
  Variant preset = NetworkManager::World()->GetDefaultProperty(configId_, name);
  // The assignment belongs to the last branch alone and yields the stored entry, so the result
  // doesn't refer to the local preset.
  return preset.IsEmpty() ? Variant::None : properties_[std::string(name)] = std::move(preset);
}

// Tries the object's value, then the default of its config ID, then the fallback, and stores
// whichever of the last two it used. A fallback therefore sticks: if nothing is known, asking with
// 5 returns 5, and asking later with 7 still returns 5. Storing it calls no callbacks.
template <auto Get, class T>
T NetObject::PropOr(std::string_view name, T fallback) {
  if (const Variant& held = GetProperty(name); !held.IsEmpty()) return (held.*Get)();
  if (Variant preset = NetworkManager::World()->GetDefaultProperty(configId_, name); !preset.IsEmpty())
    fallback = (preset.*Get)();
  // Floats are held as doubles, and GetFloat turns them back when they are read.
  if constexpr (std::same_as<T, float>) properties_[std::string(name)] = double(fallback);
  else properties_[std::string(name)] = fallback;
  return fallback;
}

bool NetObject::GetPropBool(std::string_view name, bool fallback) { return PropOr<&Variant::GetBool>(name, fallback); }
uint8_t NetObject::GetPropByte(std::string_view name, uint8_t fallback) {
  return PropOr<&Variant::GetByte>(name, fallback);
}
int16_t NetObject::GetPropShort(std::string_view name, int16_t fallback) {
  return PropOr<&Variant::GetInt16>(name, fallback);
}
int NetObject::GetPropInt(std::string_view name, int fallback) { return PropOr<&Variant::GetInt>(name, fallback); }
int64_t NetObject::GetPropLong(std::string_view name, int64_t fallback) {
  return PropOr<&Variant::GetLong>(name, fallback);
}
float NetObject::GetPropFloat(std::string_view name, float fallback) {
  return PropOr<&Variant::GetFloat>(name, fallback);
}
double NetObject::GetPropDouble(std::string_view name, double fallback) {
  return PropOr<&Variant::GetDouble>(name, fallback);
}
std::string NetObject::GetPropString(std::string_view name, std::string fallback) {
  return PropOr<&Variant::GetString>(name, std::move(fallback));
}
MivoPoint NetObject::GetPropPoint(std::string_view name, MivoPoint fallback) {
  return PropOr<&Variant::GetPoint>(name, fallback);
}

void NetObject::SetProperty(const std::string& name, Variant value) {
  // An empty value doesn't delete anything. Use RemoveProperty for that.
  if (value.IsEmpty()) return;
  Variant& held = properties_[name];
  if (held == value) return;
  // Copies both values out of the map, so the callbacks' arguments stay valid even if one of them
  // sets or removes this property again.
  Variant before = std::exchange(held, value);
  propertyChanges_.CallPresent(this, name, before, value);
}

void NetObject::RemoveProperty(const std::string& name) {
  // Takes the entry out but keeps it alive, so callbacks get the old value while the object no
  // longer has the property.
  auto held = properties_.extract(name);
  if (held) propertyChanges_.CallPresent(this, name, held.mapped(), Variant::None);
}

// Replaces all properties of the target, including those that the source lacks, and calls no
// callbacks.
void NetObject::CopyProperties(NetObject& to, const NetObject& from) { to.properties_ = from.properties_; }

// ---- reading records

std::span<const RecordRow> NetObject::RowsOf(std::string_view record) {
  // A record that is present but has no rows ends the search too, so an empty client record hides
  // the server's rows. The span refers to the held rows and must not be used after the record
  // changes.
  for (auto* records : {&clientRecords_, &serverRecords_})
    if (auto found = records->find(record); found != records->end()) return found->second;
  // For the record "Bag" this reads the property "REC_Bag". GetPropInt stores what it falls back
  // to, so even reading a record can add a property.
  int preset = GetPropInt("REC_" + std::string(record));  // a default record, by the client's name for it
  return NetworkManager::World()->GetDefaultRecord(record, preset);
}

const Variant& NetObject::GetRecordValue(std::string_view record, int row, int column) {
  std::span<const RecordRow> rows = RowsOf(record);
  // Rows of one record can differ in length, so the column is checked against this very row.
  if (row < 0 || row >= int(rows.size()) || column < 0 || column >= int(rows[row].size())) return Variant::None;
  return rows[row][column];
}

bool NetObject::GetRecordRow(std::string_view record, int row, RecordRow& values) {
  std::span<const RecordRow> rows = RowsOf(record);
  values.clear();
  if (row >= 0 && row < int(rows.size())) values = rows[row];
  // A row without values, such as one that fills a gap, counts as missing too.
  return !values.empty();
}

int NetObject::GetRecordRowNum(std::string_view record) { return int(RowsOf(record).size()); }

int NetObject::GetRecordColumnNum(std::string_view record) const {
  auto own = clientRecords_.find(record);
  // Goes by the first row of the client's record. If that has no rows, the server's declaration
  // decides, and without one the result is 0, even if there is a default record.
  if (own != clientRecords_.end() && !own->second.empty()) return int(own->second[0].size());
  const QXRecordTableEntry* declared = NetObjectManager::Instance()->names.Record(record);
  return declared ? declared->ColumnCount() : 0;
}

void NetObject::UnregisterRecordChange(const std::string& record, const RecordCallback& callback) {
  if (auto changes = recordChanges_.find(record); changes != recordChanges_.end())
    changes->second.RemoveFirst(callback);
}

// ---- changing records, for both sides

// Calls only callbacks that were registered before the change. Otherwise a panel that reopens itself on each change
// would loop forever.
void NetObject::Tell(const std::string& record, Changes change, int row, int column, const Variant& before) {
  // Those who follow this record hear of the change before those who follow all of them.
  for (const std::string_view followed : {std::string_view(record), std::string_view(AnyRecord)})
    if (auto changes = recordChanges_.find(followed); changes != recordChanges_.end())
      changes->second.CallPresent(this, record, change, row, column, before);
}

// The caller must have checked that the row exists. Callbacks run after it is gone, so they get
// its values boxed as the value before, with -1 for the column.
void NetObject::RemoveRow(const std::string& name, Record& record, int row) {
  auto removed = New<Box<RecordRow>>(std::move(record[row]));
  record.erase(record.begin() + row);
  Tell(name, Changes::RemoveRow, row, -1, removed);
}

// Rows that are too short grow to `width` values.
void NetObject::SetCell(const std::string& name, Record& record, int row, int column, int width, Variant value) {
  // Rows in between are added without values: setting row 4 of a record with two rows adds rows 2,
  // 3 and 4. Callbacks hear just of the cell that was set.
  if (row >= int(record.size())) record.resize(row + 1);
  RecordRow& values = record[row];
  // `width` must be greater than `column`, or the new cell would still lie outside the row.
  if (column >= int(values.size())) values.resize(width);
  Variant before = std::exchange(values[column], std::move(value));
  Tell(name, Changes::SetValue, row, column, before);
}

// ---- the client's own records

void NetObject::MarkChanged(const std::string& clientRecord) {
  if (std::ranges::find(changedClientRecords_, clientRecord) == changedClientRecords_.end())
    changedClientRecords_.push_back(clientRecord);
}

void NetObject::AddRecordRow(const std::string& record, int row, RecordRow values) {
  if (row < 0) return;
  MarkChanged(record);
  Record& rows = clientRecords_[record];
  // Fills a gap with empty rows: adding row 5 to a record of two rows first adds rows 2 to 4.
  // Callbacks hear just of row 5.
  if (row > int(rows.size())) rows.resize(row);
  rows.insert(rows.begin() + row, std::move(values));
  Tell(record, Changes::AddRow, row);
}

void NetObject::AddRecordRow(const std::string& record, const QuickVarList& values, int index, int count) {
  RecordRow row;
  for (int i = 0; i < count; ++i) row.push_back(values.GetVariant(index + i));
  // Appends behind the client's own rows. Rows of the server or of a default record with the same
  // name don't count, so the first row added is row 0.
  auto own = clientRecords_.find(record);
  AddRecordRow(record, own == clientRecords_.end() ? 0 : int(own->second.size()), std::move(row));
}

bool NetObject::SetRecordRow(const std::string& record, int row, const QuickVarList& values, int index, int count) {
  auto own = clientRecords_.find(record);
  if (own == clientRecords_.end() || row < 0 || row >= int(own->second.size())) return false;
  RecordRow& cells = own->second[row];
  // Grows a short row but never cuts a long one: values beyond `count` stay as they were.
  if (int(cells.size()) < count) cells.resize(count);
  for (int i = 0; i < count; ++i) cells[i] = values.GetVariant(index + i);
  Tell(record, Changes::SetValue, row);
  return true;
}

void NetObject::RemoveRecordRow(const std::string& record, int row) {
  auto own = clientRecords_.find(record);
  if (own == clientRecords_.end() || row < 0 || row >= int(own->second.size())) return;
  MarkChanged(record);
  RemoveRow(record, own->second, row);
}

void NetObject::SetRecordValue(const std::string& record, int row, int column, Variant value) {
  if (row < 0 || column < 0) return;
  MarkChanged(record);
  // Creates the record if needed. A short row grows just far enough, so column 3 gives it four
  // values.
  SetCell(record, clientRecords_[record], row, column, column + 1, std::move(value));
}

void NetObject::ClearRecord(const std::string& record) {
  // Erases the whole record, not just its rows, so reading falls back to the server's record or
  // the default again. If the client has none, nobody is told.
  if (!clientRecords_.erase(record)) return;
  MarkChanged(record);
  Tell(record, Changes::Clear);
}

void NetObject::OnClientRecordRefreshed(const std::string& record) {
  // Calls no callbacks unless the record was marked since the last refresh, and takes the mark
  // away first, so that changes made by the callbacks mark it anew.
  if (std::erase(changedClientRecords_, record)) Tell(record, Changes::ClientRefresh);
}

// Calls no callbacks and leaves the target's marks of changed records as they are.
void NetObject::CopyRecords(NetObject& to, const NetObject& from) {
  to.serverRecords_ = from.serverRecords_;
  to.clientRecords_ = from.clientRecords_;
}

// ---- the server's records

void NetObject::AddServerRows(const std::string& record, int row, std::vector<RecordRow> rows) {
  constexpr size_t MostRows = 65'536;  // messages have two bytes for a row's number
  Record& held = serverRecords_[record];
  // Checked before the record grows, and counts the gap up to `row` as well: ten rows added at row
  // 65,530 would make 65,540 and throw, however few rows are held.
  if (std::max<size_t>(held.size(), row) + rows.size() > MostRows) throw WireError("too many rows for " + record);
  if (row > int(held.size())) held.resize(row);
  int count = int(rows.size());
  held.insert(held.begin() + row, std::move_iterator(rows.begin()), std::move_iterator(rows.end()));
  if (auto any = recordChanges_.find(std::string_view(AnyRecord)); any != recordChanges_.end())
    any->second.CallPresent(this, record, Changes::AddRow, row, -1, Variant::None);  // called once for all new rows
  auto changes = recordChanges_.find(record);
  if (changes == recordChanges_.end()) return;
  int present = 0;  // only callbacks registered before the change, as in Tell
  changes->second.ForEach([&](const RecordCallback&) { ++present; });
  // Each callback hears of all new rows before the next one is called: for rows 3 and 4, the first
  // gets 3 and 4, then the second does. The guard is inside the inner loop, so an error in one
  // call costs neither the other rows nor the other callbacks.
  changes->second.ForEach([&](const RecordCallback& callback) {
    if (present-- <= 0) return;
    for (int i = row; i < row + count; ++i)
      Guarded([&] { callback(this, record, Changes::AddRow, i, -1, Variant::None); });
  });
}

void NetObject::RemoveServerRow(const std::string& record, int row) {
  auto held = serverRecords_.find(record);
  if (held == serverRecords_.end()) return;
  // Unlike the client's RemoveRecordRow, a row beyond the end is logged.
  if (row < int(held->second.size())) return RemoveRow(record, held->second, row);
  LogError(Format("RemoveRecordRow {0} row {1} not found", {record, row}));
}

void NetObject::SetServerValue(const QXRecordTableEntry& record, int row, int column, Variant value) {
  // Passes the declared number of columns as the width, so a new row gets all its columns at once.
  SetCell(record.RecordName, serverRecords_[record.RecordName], row, column, record.ColumnCount(), std::move(value));
}

void NetObject::ClearServerRecord(const std::string& record) {
  if (record.empty()) return;
  serverRecords_.erase(record);
  // Told even if no such record was held, unlike in ClearRecord.
  Tell(record, Changes::Clear);
}
