#pragma once
#include <any>
#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "base/enum_names.h"
#include "base/math.h"  // must come before the templates below, which otherwise don't find its Parse functions
#include "base/msgpack.h"
#include "base/object.h"
#include "base/text.h"

// The copy of each object while a tree of objects is copied. References to objects inside the tree then point to the
// copies; all others stay as they are.
using Copied = std::unordered_map<const Object*, Ref<Object>>;

// The members of a class that sheets, tables or servers use by name. Declare them like this:
//
//   struct SystemCfg {                  // a record, such as a row of a table
//     FIELD(int, ID);
//     FIELD(float, Rate, 1.0f);         // with a default
//     int parsed = 0;                   // an ordinary member, which readers and writers ignore
//   };
//   class HelpPanel : public UIBase {   // a component
//     FIELD(int, columns, 2);           // its sheet may set this
//     HANDLER(OnClickPage);             // its sheet may call this
//     void OnClickPage(int eventType, Ref<Node> button);
//   };
//
// Each of these lines also declares an ordinary member. When the list is first needed, an instance is made while
// `listing` is set, and each of these members adds itself to the list.
struct FieldType {
  void (*read)(MsgReader&, void* field);
  void (*write)(MsgWriter&, const void* field);
  void (*parse)(std::string_view text, void* field);
  void (*copy)(const void* from, void* to, const Copied& copied);
  const std::type_info* type;
  const struct FieldValue* value;
};

// What a field may hold, for tools that check a text before it is read.
struct FieldValue {
  const std::type_info* type;         // for a Property, the type of its value
  const std::type_info& (*refers)();  // Sprite for Ref<Sprite> and lists of them; none for other values
  bool (*fits)(Object&);              // whether the field may refer to this object
  const EnumNames* (*names)();        // the names of an enumeration; none for other values
  bool isList;
};

struct Field {
  std::string_view name;
  const FieldType* type;
  size_t offset;
  bool packed = true;      // whether readers and writers of records use it
  std::string_view names;  // what its value names, see NAMES

  template <class T>
  void* In(T& owner) const {
    return reinterpret_cast<char*>(&owner) + offset;
  }
  template <class T>
  const void* In(const T& owner) const {
    return reinterpret_cast<const char*>(&owner) + offset;
  }
};

struct Handler {
  std::string_view name;
  std::any method;  // void (Object::*)(...)
};

class QuickVarList;
struct NamedOperation {  // see base/operation.h
  using Call = std::function<void(Object&, QuickVarList& args)>;
  std::string_view name;
  Call call;
};

struct Widget {  // see ui/manifest.h
  std::string_view name, kind;
  std::string_view cell;  // the class of a list's cells
  bool many = false;
};

class Members {
 public:
  std::vector<Field> fields;    // sorted by name
  std::vector<Field> declared;  // in the order of their declaration
  std::vector<Handler> handlers;
  std::vector<NamedOperation> operations;
  std::vector<Widget> widgets;

  // The fields that a record's class declares itself, without those of its base classes.
  template <class Record>
  static const Members& Of() {
    auto make = [](void* place) -> Object* {
      delete ::new (place) Record;
      return nullptr;
    };
    // never deleted, because workers may read it until the end
    static const Members& members = *new Members(sizeof(Record), make, &typeid(Record));
    return members;
  }
  // All members of an object's class and its base classes. With `ownOnly`, only those of that class.
  Members(size_t size, Object* (*make)(void* place), const std::type_info* ownOnly = nullptr);

  const Field* FindField(std::string_view name) const;

  static thread_local constinit Members* listing;
  void AddField(void* owner, const std::type_info& ownerType, const char* name, const FieldType& type, void* field,
      bool packed = true, std::string_view names = {});
  template <class C, class... Args>
  bool AddHandler(void* owner, std::string_view name, void (C::*method)(Args...)) {
    if (owner == place_) handlers.push_back({name, static_cast<void (Object::*)(Args...)>(method)});
    return true;
  }
  bool AddOperation(void* owner, std::string_view name, NamedOperation::Call call) {
    if (owner == place_) operations.push_back({name, std::move(call)});
    return true;
  }

 private:
  void* place_;  // where the instance is made
  const std::type_info* ownOnly_;
};
inline thread_local constinit Members* Members::listing = nullptr;

// Sets the field `name` from a text. Returns false when the record has no such field.
template <class Record>
  requires(!std::derived_from<Record, Object>)
bool SetField(Record& record, std::string_view name, std::string_view text) {
  const Field* field = Members::Of<Record>().FindField(name);
  if (field) field->type->parse(text, field->In(record));
  return field != nullptr;
}

// One overload (or template) of Read, Write and Parse for every type a field can have.
void ReadRecord(MsgReader& in, void* record, const Members& members);
void WriteRecord(MsgWriter& out, const void* record, const Members& members);
// "1001,5": values in the order of their declaration
void ParseRecord(std::string_view text, void* record, const Members& members);
void UnsupportedField(const std::type_info& type);

void Parse(std::string_view text, std::string& value);
void Parse(std::string_view text, bool& value);
template <class T>
  requires std::is_arithmetic_v<T>
void Parse(std::string_view text, T& value) {
  value = ParseNumber<T>(text);
}
template <class E>
  requires std::is_enum_v<E>
void Parse(std::string_view text, E& value) {
  value = ValueOf<E>(text).value_or(E(ParseInt(text)));
}
template <class T>
void Parse(std::string_view text, T& value) {
  if (Members::Of<T>().declared.empty()) UnsupportedField(typeid(T));
  else ParseRecord(text, &value, Members::Of<T>());
}

// Finds the objects that a sheet refers to, while the sheet is read. "Top/Title" is a node or one of its components,
// "bundle|asset" an asset.
class ReferenceScope {
 public:
  using Fits = bool (*)(Object&);  // whether an object is of the wanted kind
  using Find = std::function<Ref<Object>(std::string_view text, Fits fits)>;
  explicit ReferenceScope(Find find) : outer_(std::exchange(current_, this)), find_(std::move(find)) {}
  ~ReferenceScope() { current_ = outer_; }
  ReferenceScope(const ReferenceScope&) = delete;

  template <class T>
  static Ref<T> Get(std::string_view text) {
    if (!current_ || text.empty()) return nullptr;
    return current_->find_(text, [](Object& object) { return dynamic_cast<T*>(&object) != nullptr; }).template As<T>();
  }

 private:
  static inline thread_local constinit ReferenceScope* current_ = nullptr;  // assets load on several threads
  ReferenceScope* outer_;
  Find find_;
};
template <class T>
void Parse(std::string_view text, Ref<T>& value) {
  value = ReferenceScope::Get<T>(text);
}
// Reads a list from a sheet or table: entries between ";". A list of lists: "6101,6102;6103".
template <class T>
void Parse(std::string_view text, std::vector<T>& list, char between = ';') {
  list.clear();
  for (std::string_view entry : SplitList(text, between)) Parse(Trim(entry), list.emplace_back());
}
template <class T>
void Parse(std::string_view text, std::vector<std::vector<T>>& lists) {
  lists.clear();
  for (std::string_view list : SplitList(text, ';')) Parse(Trim(list), lists.emplace_back(), ',');
}
inline void Parse(std::string_view text, std::vector<bool>& list) {
  list.clear();
  for (std::string_view entry : SplitList(text, ';')) {
    bool value;
    Parse(Trim(entry), value);
    list.push_back(value);
  }
}

template <class T>
void CopyField(const T& from, T& to, const Copied&) {
  to = from;
}
template <class T>
void CopyField(const Ref<T>& from, Ref<T>& to, const Copied& copied) {
  auto copy = copied.find(from.get());
  to = copy == copied.end() ? from : copy->second.template As<T>();
}
template <class T>
void CopyField(const std::vector<T>& from, std::vector<T>& to, const Copied& copied) {
  to.clear();
  to.resize(from.size());
  for (size_t i = 0; i < from.size(); ++i) CopyField(from[i], to[i], copied);
}
inline void CopyField(const std::vector<bool>& from, std::vector<bool>& to, const Copied&) { to = from; }

template <class T>
  requires std::is_class_v<T>
void Read(MsgReader& in, T& record) {
  ReadRecord(in, &record, Members::Of<T>());
}
template <class T>
  requires std::is_class_v<T>
void Write(MsgWriter& out, const T& record) {
  WriteRecord(out, &record, Members::Of<T>());
}

template <class E>
  requires std::is_enum_v<E>
void Read(MsgReader& in, E& value) {
  value = E(in.ReadNumber<int>());
}
template <class E>
  requires std::is_enum_v<E>
void Write(MsgWriter& out, const E& value) {
  out.WriteNumber(int(value));
}

// Sheets may contain references, points and colours; records may not.
template <class T>
void Read(MsgReader&, Ref<T>&) {
  UnsupportedField(typeid(T));
}
template <class T>
void Write(MsgWriter&, const Ref<T>&) {
  UnsupportedField(typeid(T));
}

template <class T>
void Read(MsgReader& in, std::vector<T>& list) {
  list.resize(in.ReadArraySize());
  for (T& item : list) Read(in, item);
}
template <class T>
void Write(MsgWriter& out, const std::vector<T>& list) {
  out.WriteArraySize(list.size());
  for (const T& item : list) Write(out, item);
}

template <class T>
struct HeldBy {
  using Value = T;
};
template <class T>
struct ReferredBy {
  using Kind = void;
};
template <class T>
struct ReferredBy<Ref<T>> {
  using Kind = T;
};
template <class T>
struct ReferredBy<std::vector<Ref<T>>> {
  using Kind = T;
};

template <class Kind>
const std::type_info& TypeOf() {
  return typeid(Kind);
}
template <class Kind>
bool Fits(Object& object) {
  return dynamic_cast<Kind*>(&object) != nullptr;
}

template <class T>
constexpr FieldValue DescribeValue() {
  using Kind = typename ReferredBy<T>::Kind;
  FieldValue value{&typeid(T), nullptr, nullptr, nullptr, false};
  if constexpr (!std::is_void_v<Kind>) {
    value.isList = !std::is_same_v<T, Ref<Kind>>;
    value.refers = TypeOf<Kind>;
    value.fits = Fits<Kind>;
  }
  if constexpr (std::is_enum_v<T>) value.names = [] { return &NamesOf(T{}); };
  return value;
}
template <class T>
inline constexpr FieldValue fieldValue = DescribeValue<T>();

template <class T>
inline constexpr FieldType fieldType{[](MsgReader& in, void* field) { Read(in, *static_cast<T*>(field)); },
    [](MsgWriter& out, const void* field) { Write(out, *static_cast<const T*>(field)); },
    [](std::string_view text, void* field) { Parse(text, *static_cast<T*>(field)); },
    [](const void* from, void* to, const Copied& copied) {
  CopyField(*static_cast<const T*>(from), *static_cast<T*>(to), copied);
}, &typeid(T), &fieldValue<typename HeldBy<T>::Value>};

template <class T>
// `Refs` is read and written like the vector that it derives from
inline constexpr const FieldType& fieldType<Refs<T>> = fieldType<std::vector<Ref<T>>>;

#define FIELD(Type, name, ...) DECLARE_FIELD(true, Type, name, "", __VA_ARGS__)

// A column of a table that names something. The packer reports each cell whose name doesn't exist:
//
//   NAMES(int, ItemID, "thing");
//   NAMES(int, PropID, "grade_prop_cfg");       // a row of that table
//   NAMES(std::string, Items, "thing,count;");  // "20210001,5;20210002,1"
//
// packer/naming/kinds.cpp has all kinds, packer/naming/naming.h explains how to combine them.
#define NAMES(Type, name, what, ...) DECLARE_FIELD(true, Type, name, what, __VA_ARGS__)

// A column that exists only in the text of a table. When the table is packed, the row's Init turns it into other
// fields.
#define SOURCE_FIELD(Type, name) DECLARE_FIELD(false, Type, name, "")
#define SOURCE_NAMES(Type, name, what) DECLARE_FIELD(false, Type, name, what)

#define DECLARE_FIELD(packed, Type, name, what, ...)                                                                   \
  Type name =                                                                                                          \
      (Members::listing ? Members::listing->AddField(this, typeid(*this), #name, fieldType<Type>, &name, packed, what) \
                        : void(),                                                                                      \
          Type{__VA_ARGS__})

#define HANDLER(name)                   \
  [[maybe_unused]] bool name##Handler = \
      Members::listing && Members::listing->AddHandler(this, #name, &std::remove_reference_t<decltype(*this)>::name)
