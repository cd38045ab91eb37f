#pragma once  // To read, follow and write the records of a player by the names of their columns: Titles::Of(player)
#include <array>
#include <optional>

#include "base/text.h"
#include "net/net_object.h"
#include "net/wire/fields.h"

// Records: rows of data that the server stores for a player, a scene or an item. Each record is a struct that names its
// columns once, in their order, for client and server, in a file for its subject:
//
//   struct Titles : RecordOf<Titles> {
//     int32_t title = 0;
//     int64_t until = 0;  // 0: it never expires
//     RECORD("title_rec", title, until);
//   };
//
//   for (const Titles& title : Titles::Of(player)) ...
//   if (auto title = Titles::Find(player, 101)) Show(title->until);  // by the first column; see FoundRow
//   Listen<Titles>(player, {this, &TitlePanel::ShowTitles});         // in Register
//   Titles::Of(p).Put({.title = 101});                               // on the server
//
// Reading gives a copy of a row. To change the row, change the copy and put it back:
//
//   Titles title = *Titles::Find(p, 101);  // a new row if there is none
//   title.until += day;
//   Titles::Of(p).Put(title);
//
// The server compares these structs with records.tsv in content/sandbox at its start, and doesn't start if they differ.
// There, "title" is "int title", unused columns are "-", and an array has a column for each of its values. Add new
// columns at the end, because rules read cells by number.
#define RECORD(name, ...)                              \
  static constexpr const char* Record = name;          \
  static constexpr const char* Columns = #__VA_ARGS__; \
  static bool IsKnown() { return isKnown; }            \
  WIRE(__VA_ARGS__)

namespace record_columns {
template <class T>
constexpr int Width = 1;
template <class T, size_t N>
constexpr int Width<std::array<T, N>> = int(N);

inline void Read(const Variant& cell, std::string& field) { field = cell.GetString(); }
inline void Read(const Variant& cell, std::floating_point auto& field) {
  field = std::remove_reference_t<decltype(field)>(cell.GetDouble());
}
inline void Read(const Variant& cell, std::integral auto& field) {  // another player's items have texts in all cells
  const bool isText = cell.type() == VariantType::STRING;
  field = std::remove_reference_t<decltype(field)>(isText ? ParseLong(cell.GetString()) : cell.GetInt64());
}

// True if the cell has this value, whatever type of number the server has declared for it.
inline bool Holds(const Variant& cell, const Variant& value) {
  if (cell.type() == VariantType::STRING) return cell.GetString() == value.ToString();
  if (cell.IsEmpty() || value.type() == VariantType::STRING) return false;
  return value.IsFloatNumber() ? cell.GetDouble() == value.GetDouble() : cell.GetInt64() == value.GetInt64();
}

inline const char* TypeOf(const std::string&) { return "string"; }
inline const char* TypeOf(float) { return "float"; }
inline const char* TypeOf(double) { return "double"; }
inline const char* TypeOf(uint8_t) { return "byte"; }
inline const char* TypeOf(int16_t) { return "short"; }
inline const char* TypeOf(int32_t) { return "int"; }
inline const char* TypeOf(int64_t) { return "long"; }

// Calls step(column, field) for each column of the row.
template <class Row>
void ForEach(Row& row, const auto& step) {
  int column = 0;
  auto each = [&]<class Field>(Field& field) {
    if constexpr (Width<Field> > 1)
      for (auto& part : field) step(column++, part);
    else step(column++, field);
  };
  std::apply([&](auto&... field) { (each(field), ...); }, row.WireFields());
}

template <class T>
T FirstOf(T& field);
template <class T, size_t N>
T FirstOf(std::array<T, N>& field);
// Prevents searches that can't match, such as for a whole number among dates or a name among numbers.
template <class Row, class Key>
constexpr bool MayBeKey = [] {
  using Field = std::decay_t<std::tuple_element_t<0, decltype(std::declval<Row&>().WireFields())>>;
  using First = std::decay_t<decltype(FirstOf(std::declval<Field&>()))>;
  if constexpr (std::is_same_v<Key, Variant>) return true;
  else if constexpr (std::is_arithmetic_v<First>)
    return std::is_enum_v<Key> ||
        (std::is_arithmetic_v<Key> && std::is_floating_point_v<First> == std::is_floating_point_v<Key>);
  else return !std::is_arithmetic_v<Key>;
}();

struct Field {
  const char* type;
  int width;
};
template <class T>
Field FieldOf(const T& field) {
  if constexpr (Width<T> > 1) return {TypeOf(field[0]), Width<T>};
  else return {TypeOf(field), 1};
}
template <class Row>
std::vector<Field> FieldsOf() {
  Row row;
  return std::apply([](auto&... field) { return std::vector{FieldOf(field)...}; }, row.WireFields());
}
bool Describe(const char* record, std::vector<Field> (*fields)(), const char* names);
// Returns how a record differs from the code, such as "int until, and the code has long until", or "".
std::string Mistake(const std::string& record, const std::vector<std::string>& columns);
}  // namespace record_columns

// The row that Find has found. If there is none, it converts to false and reads as a new row with that key.
template <class Row>
class FoundRow {
 public:
  FoundRow(std::nullopt_t = std::nullopt) {}
  FoundRow(Row row, bool isThere) : row_(std::move(row)), isThere_(isThere) {}
  explicit operator bool() const { return isThere_; }
  const Row* operator->() const { return &row_; }
  const Row& operator*() const { return row_; }

 private:
  Row row_;
  bool isThere_ = false;
};

// The rows of a record. It belongs to an object of the client or an item of the server; classes with records offer
// RecordIn. On the server, changes are sent to the clients. On the client, they only change rows of its own, for
// previews and tests.
template <class Row, class Cells>
class RecordRows {
 public:
  explicit RecordRows(Cells cells) : cells_(std::move(cells)) {}

  int Count() const { return cells_.Count(); }
  Row operator[](int row) const {  // returns empty values if there is no such row
    Row read{};
    record_columns::ForEach(read, [&](int column, auto& field) {
      if (const Variant& cell = cells_.Get(row, column); !cell.IsEmpty()) record_columns::Read(cell, field);
    });
    return read;
  }
  int IndexOf(const auto& key) const {  // searches the first column; returns -1 if there is none
    static_assert(record_columns::MayBeKey<Row, std::decay_t<decltype(key)>>, "the first column holds other values");
    return IndexIn(0, key);
  }
  template <class Field>
  int IndexOf(Field Row::* column, const std::type_identity_t<Field>& value) const {
    return IndexIn(Row::Column(column), value);
  }
  bool Has(const auto&... what) const { return IndexOf(what...) >= 0; }
  FoundRow<Row> Find(const auto& key) const {
    isFoundByKey = true;
    const int row = IndexOf(key);
    return {row < 0 ? Row::From({key}) : (*this)[row], row >= 0};
  }
  template <class Field>
  FoundRow<Row> Find(Field Row::* column, const std::type_identity_t<Field>& value) const {
    const int row = IndexOf(column, value);
    if (row >= 0) return {(*this)[row], true};
    Row made{};
    made.*column = value;
    return {made, false};
  }

  int Add(const Row& row) {
    const RecordRow values = row.Cells();
    if constexpr (requires { cells_.LogDuplicateKey(values[0]); })
      if (isFoundByKey && IndexOf(values[0]) >= 0) cells_.LogDuplicateKey(values[0]);
    return cells_.Add(values);
  }
  void AddAll(const std::vector<Row>& rows) {  // on the server: sends a single message
    std::vector<RecordRow> added;
    for (const Row& row : rows) added.push_back(row.Cells());
    if (!added.empty()) cells_.AddRows(std::move(added), Count());
  }
  void AddFirst(const Row& row) { cells_.AddRows({row.Cells()}, 0); }  // on the server: moves the other rows down
  void Set(int index, const Row& row) {  // does nothing if there is no such row; only sends changed cells
    const RecordRow values = row.Cells();
    for (int column = 0; column < int(values.size()); ++column) cells_.Set(index, column, values[size_t(column)]);
  }
  template <class Field>
  void Set(int index, Field Row::* column, const std::type_identity_t<Field>& value) {
    cells_.Set(index, Row::Column(column), value);
  }
  int Put(const Row& row) {  // replaces the row with the same first column, or adds one at the end; returns its index
    const int index = IndexOf(row.Cells()[0]);
    if (index < 0) return Add(row);
    Set(index, row);
    return index;
  }
  void Become(const std::vector<Row>& rows) {  // replaces all rows; only sends changed cells
    while (Count() > int(rows.size())) Remove(Count() - 1);
    for (int row = 0; row < int(rows.size()); ++row)
      if (row == Count()) Add(rows[size_t(row)]);
      else Set(row, rows[size_t(row)]);
  }
  // sends the cell again although it hasn't changed
  template <class Field>
  void Repeat(int index, Field Row::* column) {
    cells_.Repeat(index, Row::Column(column));
  }
  void Remove(int index) { cells_.Remove(index); }  // the rows behind it move up; to remove several, use RemoveIf
  void RemoveOf(const auto& key) {
    if (const int index = IndexOf(key); index >= 0) Remove(index);
  }
  void RemoveIf(const auto& isMeant) {  // tests the rows from last to first
    for (int row = Count() - 1; row >= 0; --row)
      if (isMeant((*this)[row])) Remove(row);
  }
  void Clear() { cells_.Clear(); }

  // Skips gaps.
  struct Iterator {
    const RecordRows& rows;
    int index;
    Row operator*() const { return rows[index]; }
    Iterator& operator++() {
      ++index;
      return Skip();
    }
    Iterator& Skip() {
      while (index < rows.Count() && rows.cells_.Get(index, 0).IsEmpty()) ++index;
      return *this;
    }
    bool operator!=(std::nullptr_t) const { return index < rows.Count(); }
  };
  Iterator begin() const { return Iterator{*this, 0}.Skip(); }
  std::nullptr_t end() const { return nullptr; }

 private:
  int IndexIn(int column, const Variant& value) const {
    for (int row = 0; row < Count(); ++row)
      if (record_columns::Holds(cells_.Get(row, column), value)) return row;
    return -1;
  }
  static inline bool isFoundByKey = false;  // by the first column
  Cells cells_;
};

// Base class of all records.
template <class Row>
struct RecordOf {
  static auto Of(auto&& owner) { return Rows(RecordIn(owner, Row::Record)); }
  static FoundRow<Row> Find(auto&& owner, const auto&... what) { return Of(owner).Find(what...); }
  static bool Has(auto&& owner, const auto&... what) { return Of(owner).Has(what...); }

  // For code that follows single cells of a record.
  template <class Field>
  static int Column(Field Row::* member) {
    Row row;
    int found = -1;
    record_columns::ForEach(row, [&](int column, auto& field) {
      if (found < 0 && static_cast<void*>(&field) == &(row.*member)) found = column;
    });
    return found;
  }
  static Row From(const RecordRow& values) {
    Row row{};
    record_columns::ForEach(row, [&](int column, auto& field) {
      if (column < int(values.size())) record_columns::Read(values[size_t(column)], field);
    });
    return row;
  }
  static Row Removed(const Variant& before) {  // reads the argument that a callback gets for a removed row
    const auto row = before.GetObject<Box<RecordRow>>();
    return row ? From(row->value) : Row{};
  }
  RecordRow Cells() const {
    RecordRow values;
    Row row = static_cast<const Row&>(*this);
    record_columns::ForEach(row, [&](int, auto& field) { values.emplace_back(field); });
    return values;
  }

 protected:
  static inline const bool isKnown =
      record_columns::Describe(Row::Record, &record_columns::FieldsOf<Row>, Row::Columns);

 private:
  template <class Cells>
  static auto Rows(Cells cells) {
    return RecordRows<Row, Cells>(std::move(cells));
  }
};

// The records that a client knows. All are empty if there is no object.
class ClientRecord {
 public:
  ClientRecord(Ref<NetObject> object, const char* record) : object_(std::move(object)), record_(record) {}
  int Count() const { return object_ ? object_->GetRecordRowNum(record_) : 0; }
  const Variant& Get(int row, int column) const {
    return object_ ? object_->GetRecordValue(record_, row, column) : Variant::None;
  }
  int Add(const RecordRow& row) {  // adds a row at the end of the client's own rows, which hide those of the server
    QuickVarList values;
    values.AddList(row);
    object_->AddRecordRow(record_, values, 0, values.Count());
    return Count() - 1;
  }
  void Set(int row, int column, const Variant& value) {
    if (row >= 0 && row < Count() && !(Get(row, column) == value)) object_->SetRecordValue(record_, row, column, value);
  }
  void Remove(int row) { object_->RemoveRecordRow(record_, row); }
  void Clear() { object_->ClearRecord(record_); }

 private:
  Ref<NetObject> object_;
  const char* record_;
};
inline ClientRecord RecordIn(const Ref<NetObject>& object, const char* record) { return {object, record}; }
inline ClientRecord RecordIn(NetObject& object, const char* record) { return {&object, record}; }
