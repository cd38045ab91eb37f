#pragma once  // To change what clients see of a player, a scene or a bag: p.Set(prop::Level, 5), Titles::Of(p), p.Bag()
#include <functional>
#include <map>

#include "base/object.h"
#include "net/wire/server_messages.h"
#include "properties.h"

namespace sandbox {
class Player;
class Records;
class World;

// Base of everything with properties and records: players, monsters, scenes, containers, items. Each change is sent at
// once to the clients that know the object. Values are stored with their declared type, as clients read them. Names
// that content/sandbox doesn't declare throw an exception.
class ServerObject : public Object {
 public:
  explicit ServerObject(World& world) : world(world) {}

  int Int(std::string_view property) const { return Get(property).GetInt(); }  // 0 if it was never set
  int64_t Long(std::string_view property) const { return Get(property).GetInt64(); }
  double Real(std::string_view property) const { return Get(property).GetDouble(); }
  const std::string& Text(std::string_view property) const { return Get(property).GetString(); }
  const Variant& Get(std::string_view property) const;
  // The type is the declared one: p.Get(prop::Level) is an int.
  template <class T>
  decltype(auto) Get(PropertyName<T> property) const {
    if constexpr (std::is_same_v<T, int>) return Int(property);
    else if constexpr (std::is_same_v<T, int64_t>) return Long(property);
    else if constexpr (std::is_same_v<T, std::string>) return Text(property);
    else return Real(property);
  }

  void Set(std::string_view property, const Variant& value) { Set({{property, value}}); }
  void Set(const PropertyList& properties);  // in one message
  void Set(const std::vector<std::pair<std::string, std::string>>& properties);
  void Add(std::string_view property, int64_t amount);

  // For code that handles any record. Others use the structs of records, as Titles::Of(player).
  Records Record(std::string_view name);

  enum Audience { Owner, Others };
  PropertyList Properties(Audience audience) const;
  // Sends the contents of the records to a client that was just told of the object.
  void TellRecords(Audience audience, const std::function<void(const NetSender&)>& send) const;
  const std::map<std::string, Variant, std::less<>>& AllProperties() const { return properties_; }
  const std::map<std::string, std::vector<RecordRow>, std::less<>>& AllRecords() const { return records_; }

  // For Saves: packed properties, records and containers that content/sandbox doesn't declare, by kind and name.
  std::map<std::string, std::map<std::string, std::string>> undeclared;

  World& world;
  virtual Player* Holder() { return nullptr; }  // the player who owns it and whose ledger notes its changes, or none

 protected:
  virtual bool IsHeard() const { return true; }  // false if no client needs to hear of changes
  virtual void BeforeChange() {}  // called before a property or row changes
  virtual ObjectReference Reference() const = 0;
  virtual NetSender PropertyMessage(const PropertyList& properties) const;
  virtual void Tell(const NetSender& message, bool toOthers) = 0;
  // Called with a property and its former value, after clients were told.
  virtual void OnChanged(std::string_view, const Variant&) {}

 private:
  friend class Records;
  bool IsSeen(std::string_view name, Audience audience) const;
  void SendRows(std::string_view record, int first, std::span<const RecordRow> rows,
      const std::function<void(const NetSender&)>& send) const;
  std::map<std::string, Variant, std::less<>> properties_;
  std::map<std::string, std::vector<RecordRow>, std::less<>> records_;
};

// A record of an object: a table whose rows and columns count from 0.
class Records {
 public:
  int Count() const { return int(Rows().size()); }
  const Variant& Get(int row, int column) const;  // the empty value if there is none
  int Find(int column, const Variant& value) const;  // the first row with that value, or -1

  void LogDuplicateKey(const Variant& key) const;  // Find never returns a second row with the same key
  int Add(RecordRow row);  // at the end; missing values are 0 or "". Returns the number of the row
  void AddRows(std::vector<RecordRow> rows) { AddRows(std::move(rows), Count()); }
  void AddRows(std::vector<RecordRow> rows, int at);  // rows from `at` on move down
  void Set(int row, int column, const Variant& value);  // Set and Remove do nothing if there is no such row
  // Sends the cell again, for clients that wait for an answer though nothing has changed.
  void Repeat(int row, int column);
  void Remove(int row);
  void Clear();

 private:
  friend class ServerObject;
  Records(ServerObject& object, const QXRecordTableEntry& record)
      : object_(object),
        record_(record),
        rows_(object.records_[record.RecordName]) {}
  std::vector<RecordRow>& Rows() const { return rows_; }
  void Tell(const NetSender& message) const;
  ServerObject& object_;
  const QXRecordTableEntry& record_;
  std::vector<RecordRow>& rows_;  // this list stays valid even while it is empty
};
// Used by Titles::Of(player), see client/records/rows.h.
inline Records RecordIn(ServerObject& object, const char* record) { return object.Record(record); }
template <std::derived_from<ServerObject> T>
Records RecordIn(const Ref<T>& object, const char* record) {
  return object->Record(record);
}

}  // namespace sandbox
