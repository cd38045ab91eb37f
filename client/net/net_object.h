#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/callback.h"
#include "base/variant.h"
#include "net/wire/server_messages.h"
#include "properties.h"

// Limits the memory for rows. A server can announce rows far beyond the end of a record at no cost. With this
// allocator, all objects together hold less than a million rows; more of them make the allocation fail.
template <class T>
struct LimitedMemory : std::allocator<T> {
  template <class U>
  struct rebind {
    using other = LimitedMemory<U>;
  };
  static inline size_t taken = 0;
  T* allocate(size_t count) {
    if (taken + count > 1'000'000) throw WireError("too many rows in the records of the server");
    taken += count;
    return std::allocator<T>::allocate(count);
  }
  void deallocate(T* place, size_t count) {
    taken -= count;
    std::allocator<T>::deallocate(place, count);
  }
};

enum class NetObjectRecordChangeTypes { AddRow, RemoveRow, SetValue, Clear, ClientRefresh };

// Mirrors a server object: a player, a monster, the scene, a container or an item. Its data consists of named
// properties and of records, which are tables.
//
// If the server has sent no value, the default for the object's config ID is used. A default property is then stored
// in the object, a default record isn't. Records set by the client hide those of the server.
//
// Callbacks run on the main thread. If one throws, that is logged and the others still run. They stay registered until
// they are removed, even after the object has left the scene.
class NetObject : public Object {
 public:
  using PropCallback =
      Callback<void(Ref<NetObject> object, const std::string& name, const Variant& before, const Variant& now)>;
  // Row and column are -1 if they don't apply. `before` is the old value of a changed cell. For a removed row it is
  // a Box<RecordRow>.
  using RecordCallback = Callback<void(Ref<NetObject> object, const std::string& record,
      NetObjectRecordChangeTypes change, int row, int column, const Variant& before)>;

  explicit NetObject(int64_t id = 0, int configId = 0) : id_(id), configId_(configId) {}
  int64_t ID() const { return id_; }  // the ID of the view, if this is an item in one
  int ConfigID() const { return configId_; }
  void SetConfigID(int configId) { configId_ = configId; }

  // ---- reading and setting properties

  // Returns the value in the declared type: player->Get(prop::Level) is an int. Without a value, returns `fallback`.
  template <class T>
  T Get(PropertyName<T> property, std::type_identity_t<T> fallback = {}) {
    if constexpr (std::is_same_v<T, int>) return GetPropInt(property, fallback);
    else if constexpr (std::is_same_v<T, int64_t>) return GetPropLong(property, fallback);
    else if constexpr (std::is_same_v<T, float>) return GetPropFloat(property, fallback);
    else if constexpr (std::is_same_v<T, double>) return GetPropDouble(property, fallback);
    else return GetPropString(property, std::move(fallback));
  }
  template <class T>
  void Set(PropertyName<T> property, std::type_identity_t<T> value) {
    if constexpr (std::is_same_v<T, float>) SetPropFloat(property, value);
    else SetProperty(property, std::move(value));
  }

  // Returns the value, or the default for the config ID. None if there is neither.
  const Variant& GetProp(std::string_view name);
  bool HasProperty(std::string_view name) { return !GetProp(name).IsEmpty(); }
  const Variant& GetProperty(std::string_view name) const;  // ignores defaults; None if there is no value
  const Variant& GetPropertyUnsafe(std::string_view name) const;  // the same, but logs a missing value
  std::string GetPropToString(std::string_view name) const { return GetProperty(name).ToString(); }

  // Return the value, or the default for the config ID, or `fallback`, which the object then stores.
  bool GetPropBool(std::string_view name, bool fallback = false);
  uint8_t GetPropByte(std::string_view name, uint8_t fallback = 0);
  int16_t GetPropShort(std::string_view name, int16_t fallback = 0);  // lasting
  int GetPropInt(std::string_view name, int fallback = 0);
  int64_t GetPropLong(std::string_view name, int64_t fallback = 0);
  float GetPropFloat(std::string_view name, float fallback = 0);
  double GetPropDouble(std::string_view name, double fallback = 0);
  std::string GetPropString(std::string_view name, std::string fallback = {});
  MivoPoint GetPropPoint(std::string_view name, MivoPoint fallback = {});  // lasting

  // Calls the callbacks if the value has changed. Ignores empty values.
  void SetProperty(const std::string& name, Variant value);
  void SetProp(const std::string& name, Variant value) { SetProperty(name, std::move(value)); }
  void SetPropBool(const std::string& name, bool value) { SetProperty(name, value); }
  void SetPropByte(const std::string& name, uint8_t value) { SetProperty(name, value); }
  void SetPropInt(const std::string& name, int value) { SetProperty(name, value); }
  void SetPropLong(const std::string& name, int64_t value) { SetProperty(name, value); }
  void SetPropFloat(const std::string& name, float value) { SetProperty(name, double(value)); }
  void SetPropDouble(const std::string& name, double value) { SetProperty(name, value); }  // lasting
  void SetPropString(const std::string& name, std::string value) { SetProperty(name, std::move(value)); }
  void SetPropObject(const std::string& name, Ref<Object> value) { SetProperty(name, std::move(value)); }  // lasting
  void RemoveProperty(const std::string& name);  // the callbacks get an empty new value

  void RegisterPropertyChange(PropCallback callback) { propertyChanges_.Add(std::move(callback)); }
  void UnregisterPropertyChange(const PropCallback& callback) { propertyChanges_.RemoveFirst(callback); }
  static void CopyProperties(NetObject& to, const NetObject& from);  // calls no callbacks; nor does CopyRecords

  // ---- reading records: the client's, else the server's, else the default for the config ID

  const Variant& GetRecordValue(std::string_view record, int row, int column);
  bool GetRecordRow(std::string_view record, int row, RecordRow& values);  // false if there is no such row
  int GetRecordRowNum(std::string_view record);                            // includes gaps
  int GetRecordColumnNum(std::string_view record) const;
  static constexpr const char* AnyRecord = "";  // register with this name to follow all records
  void RegisterRecordChange(const std::string& record, RecordCallback callback) {
    recordChanges_[record].Add(std::move(callback));
  }
  void UnregisterRecordChange(const std::string& record, const RecordCallback& callback);

  // ---- the client's own records

  void AddRecordRow(const std::string& record, int row, RecordRow values);
  // Adds the row at the end.
  void AddRecordRow(const std::string& record, const QuickVarList& values, int index, int count);
  bool SetRecordRow(const std::string& record, int row, const QuickVarList& values, int index, int count);
  void RemoveRecordRow(const std::string& record, int row);
  void SetRecordValue(const std::string& record, int row, int column, Variant value);
  void ClearRecord(const std::string& record);
  // Calls the callbacks after a record has been rebuilt, if it has changed since the last call.
  void OnClientRecordRefreshed(const std::string& record);
  static void CopyRecords(NetObject& to, const NetObject& from);  // copies the records of client and server

  // ---- the server's records, for MessageHandlers

  void AddServerRows(const std::string& record, int row, std::vector<RecordRow> rows);
  void RemoveServerRow(const std::string& record, int row);
  void SetServerValue(const QXRecordTableEntry& record, int row, int column, Variant value);
  void ClearServerRecord(const std::string& record);

 private:
  using Record = std::vector<RecordRow, LimitedMemory<RecordRow>>;  // a gap is a row without values
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  template <class T>
  using ByName = std::unordered_map<std::string, T, Hash, std::equal_to<>>;
  using Changes = NetObjectRecordChangeTypes;

  template <auto Get, class T>
  T PropOr(std::string_view name, T fallback);
  std::span<const RecordRow> RowsOf(std::string_view record);
  void MarkChanged(const std::string& clientRecord);
  void Tell(const std::string& record, Changes change, int row = -1, int column = -1, const Variant& before = {});
  void RemoveRow(const std::string& name, Record& record, int row);
  void SetCell(const std::string& name, Record& record, int row, int column, int width, Variant value);

  int64_t id_;
  int configId_;
  ByName<Variant> properties_;
  ByName<Record> serverRecords_, clientRecords_;
  std::vector<std::string> changedClientRecords_;
  CallbackList<Ref<NetObject>, const std::string&, const Variant&, const Variant&> propertyChanges_;
  ByName<CallbackList<Ref<NetObject>, const std::string&, Changes, int, int, const Variant&>> recordChanges_;
};
