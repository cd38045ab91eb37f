#pragma once  // To define a numbered command or message for client and server: COMMAND, MESSAGE
#include <cmath>
#include <optional>
#include <source_location>
#include <span>
#include <string>
#include <vector>

#include "base/variant.h"
#include "net/wire/fields.h"
#include "net/wire/messages.h"

// Each numbered message between client and server is a struct with named values, in the order of transmission. The
// structs are in client/records, sorted by subject:
//
//   struct MakeWish {
//     int32_t star = 0;
//     std::optional<int32_t> times;  // only at the end; not sent unless it is set
//     COMMAND(CLIENT_CUSTOMMSG_MAKE_WISH, star, times);
//   };
//   struct WishHeard {
//     int32_t star = 0;
//     bool isGranted = false;
//     MESSAGE(SERVER_CUSTOMMSG_WISH_HEARD, star, isGranted);
//   };
//
//   Send(MakeWish{.star = 3});                                      // in the client
//   On<MakeWish>([](Player& p, const MakeWish& wish) { ... });      // on the server
//   p.Send(WishHeard{.star = wish.star, .isGranted = true});
//   Listen<WishHeard>({this, &WishPanel::OnHeard});                 // in the client, in Register
//
// If a number has several meanings, the first value selects one: SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, 3, name). A struct
// defined with COMMAND then handles all other first values.
//
// Fields can be numbers, texts, bools (sent as 1 or 0), enumerations, points, and groups with WIRE. A std::optional
// must be at the end. A std::vector takes all remaining values. A Listed sends its length first. There are also
// HowMany, ThingPlace, and Variant for values of any type.
//
// Missing values keep the default from the struct. A group inside an optional or a vector is read completely or not at
// all. Values of another type are converted as Variant does it.
#define COMMAND(number, ...) SAID(CLIENT_CUSTOM_MESSAGE_ENUM(number), {}, __VA_ARGS__)
#define SUBCOMMAND(number, first, ...) SAID(CLIENT_CUSTOM_MESSAGE_ENUM(number), int(first), __VA_ARGS__)
#define MESSAGE(number, ...) SAID(SERVER_CUSTOM_MESSAGE_ENUM(number), {}, __VA_ARGS__)
#define SUBMESSAGE(number, first, ...) SAID(SERVER_CUSTOM_MESSAGE_ENUM(number), int(first), __VA_ARGS__)
#define SAID(number, first, ...)                                                                 \
  static constexpr auto Number = number;                                                         \
  static constexpr std::optional<int> First = first;                                             \
  static inline const bool isKnown = said::Know(Number, First, std::source_location::current()); \
  WIRE(__VA_ARGS__)

// A list that is sent with its length in front.
template <class T>
struct Listed : std::vector<T> {
  using std::vector<T>::vector;
};

// The place of an item in its container. The client passes the item itself, see net/thing_commands.h. The server reads
// the place.
class ThingPlace {
 public:
  ThingPlace(int place = 0) : value_(place) {}
  template <class T>
  ThingPlace(const Ref<T>& thing) : value_(thing) {}
  explicit operator bool() const { return value_.GetNull() || value_.GetInt() > 0; }  // the item has a place
  operator int() const { return value_.GetInt(); }
  const Variant& Value() const { return value_; }

 private:
  Variant value_;
};

// A requested amount. Values below 1 are refused. Multiplied by a price it gives an int64_t, because clients may send
// any number.
class HowMany {
 public:
  HowMany(int count = 1) : count_(count) {}
  operator int() const { return count_; }
  friend int64_t operator*(std::integral auto each, HowMany count) { return int64_t(each) * count.count_; }
  friend int64_t operator*(HowMany count, std::integral auto each) { return int64_t(each) * count.count_; }

 private:
  int32_t count_;
};

template <class T>
concept IsSaid = requires {
  T::Number;
  T::First;
};
template <class T>
concept IsCommand = IsSaid<T> && std::same_as<std::remove_const_t<decltype(T::Number)>, CLIENT_CUSTOM_MESSAGE_ENUM>;
template <class T>
concept IsMessage = IsSaid<T> && std::same_as<std::remove_const_t<decltype(T::Number)>, SERVER_CUSTOM_MESSAGE_ENUM>;

namespace said {
// Registers a struct. If two structs have the same number and first value, Doubles returns both places, and the server
// refuses to start.
bool Know(CLIENT_CUSTOM_MESSAGE_ENUM number, std::optional<int> first, std::source_location place);
bool Know(SERVER_CUSTOM_MESSAGE_ENUM number, std::optional<int> first, std::source_location place);
bool IsKnown(SERVER_CUSTOM_MESSAGE_ENUM number);
bool IsKnown(SERVER_CUSTOM_MESSAGE_ENUM number, int first);  // true if this first value has its own struct
const std::string& Doubles();

template <class T>
constexpr bool IsOptional = false;
template <class T>
constexpr bool IsOptional<std::optional<T>> = true;
template <class T>
constexpr bool IsList = false;
template <class T>
constexpr bool IsList<std::vector<T>> = true;
template <class T>
constexpr bool IsListed = false;
template <class T>
constexpr bool IsListed<Listed<T>> = true;
template <class T>
concept IsGroup = requires(T group) { group.WireFields(); };
// Returns the least number of values that T needs. If the last field of a struct may be missing inside a list, the
// struct defines the number itself: static constexpr size_t Least = 1.
template <class T>
constexpr size_t LeastOf();
template <class... Fields>
constexpr size_t LeastOf(const std::tuple<Fields...>*) {
  return (size_t(0) + ... + LeastOf<std::remove_cvref_t<Fields>>());
}
template <class T>
constexpr size_t LeastOf() {
  if constexpr (IsOptional<T> || IsList<T>) return 0;
  else if constexpr (requires { T::Least; }) return T::Least;
  else if constexpr (IsGroup<T>) return LeastOf(static_cast<decltype(std::declval<T&>().WireFields())*>(nullptr));
  else return 1;
}
// True if a std::vector is only the last field, because it takes all remaining values.
template <class... Fields>
constexpr bool EndsWithList(const std::tuple<Fields...>*) {
  size_t left = sizeof...(Fields);
  return ((--left == 0 || !IsList<std::remove_cvref_t<Fields>>) && ...);
}

template <class T>
constexpr std::string_view NameOfType() {  // such as "MakeWish"
  const std::string_view text = __PRETTY_FUNCTION__;
  const size_t from = text.find("T = ") + 4;
  return text.substr(from, text.find_first_of(";]", from) - from);
}

// Reads values from a list, one after the other.
class Reader {
 public:
  explicit Reader(std::span<const Variant> values) : left_(values) {}

  template <class T>
  void Read(T& field) {
    if constexpr (IsOptional<T>) {
      if (HasWhole<typename T::value_type>()) Read(field.emplace());
    } else if constexpr (IsListed<T>) {
      int count = 0;
      Read(count);
      for (; count > 0 && !left_.empty(); --count) Read(field.emplace_back());
    } else if constexpr (IsList<T>) {
      while (HasWhole<typename T::value_type>()) Read(field.emplace_back());
    } else if constexpr (IsGroup<T>) {
      std::apply([this](auto&... each) { (Read(each), ...); }, field.WireFields());
    } else if (!left_.empty()) {
      const Variant& value = left_.front();
      left_ = left_.subspan(1);
      if (!value.IsEmpty()) Take(value, field);
    }
  }

 private:
  template <class T>
  bool HasWhole() const {
    return !left_.empty() && left_.size() >= LeastOf<T>();
  }
  static void Take(const Variant& value, Variant& field) { field = value; }
  static void Take(const Variant& value, std::string& field) { field = value.GetString(); }
  static void Take(const Variant& value, MivoPoint& field) { field = value.GetPoint(); }
  static void Take(const Variant& value, bool& field) { field = value.GetInt() == 1; }
  static void Take(const Variant& value, std::integral auto& field) {
    field = std::remove_reference_t<decltype(field)>(value.GetInt64());
  }
  static void Take(const Variant& value, std::floating_point auto& field) {
    field = std::remove_reference_t<decltype(field)>(value.GetDouble());
    if (!std::isfinite(field)) field = 0;  // infinite values would break places and angles
  }
  static void Take(const Variant& value, ThingPlace& field) { field = value.GetInt(); }
  static void Take(const Variant& value, HowMany& field) {
    if (value.GetInt() < 1) throw std::runtime_error("less than one is asked for");
    field = value.GetInt();
  }
  template <class T>
    requires std::is_enum_v<T>
  static void Take(const Variant& value, T& field) {
    static_assert(requires { T{0}; }, "whoever speaks may send any number: enum Kind : int32_t");
    field = T(value.GetInt());
  }

  std::span<const Variant> left_;
};

// Writes values to a list.
class Writer {
 public:
  template <class T>
  void Write(const T& field) {
    if constexpr (IsOptional<T>) {
      if (field) Write(*field);
      else gap_.push_back(Variant(int32_t(0)));
    } else if constexpr (IsListed<T> || IsList<T>) {
      if constexpr (IsListed<T>) Put(int32_t(field.size()));
      for (const auto& each : field) Write(each);
    } else if constexpr (IsGroup<T>) {
      std::apply([this](const auto&... each) { (Write(each), ...); }, const_cast<T&>(field).WireFields());
    } else if constexpr (std::is_same_v<T, ThingPlace>) {
      Put(field.Value());
    } else if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, HowMany> || std::is_enum_v<T>) {
      Put(int32_t(field));
    } else {
      Put(field);
    }
  }
  std::vector<Variant> values;

 private:
  void Put(Variant value) {
    // Fills in missing optional values, because another value follows.
    values.insert(values.end(), gap_.begin(), gap_.end());
    gap_.clear();
    values.push_back(std::move(value));
  }
  std::vector<Variant> gap_;
};
}  // namespace said

template <IsSaid Said>
std::vector<Variant> ValuesOf(const Said& said) {
  said::Writer writer;
  if (Said::First) writer.Write(*Said::First);
  writer.Write(said);
  return std::move(writer.values);
}
template <IsSaid Said>
Said ReadSaid(std::span<const Variant> values) {
  Said said{};
  const size_t from = Said::First && !values.empty() ? 1 : 0;
  static_assert(said::EndsWithList(static_cast<decltype(said.WireFields())*>(nullptr)),
      "a std::vector takes all that is left: it stands last, or is a Listed");
  said::Reader(values.subspan(from)).Read(said);
  return said;
}
