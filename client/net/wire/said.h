#pragma once  // To name the values of a numbered command or message once, for client and server: COMMAND, MESSAGE
#include <cmath>
#include <optional>
#include <source_location>
#include <span>
#include <string>
#include <vector>

#include "base/variant.h"
#include "net/wire/fields.h"
#include "net/wire/messages.h"

// What client and server say to each other under a number is a struct that names its values in the order in which they
// travel. It stands in client/records, beside what it is about:
//
//   struct MakeWish {
//     int32_t star = 0;
//     std::optional<int32_t> times;  // at the end, and left out unless it is given
//     COMMAND(CLIENT_CUSTOMMSG_MAKE_WISH, star, times);
//   };
//   struct WishHeard {
//     int32_t star = 0;
//     bool isGranted = false;
//     MESSAGE(SERVER_CUSTOMMSG_WISH_HEARD, star, isGranted);
//   };
//
//   Send(MakeWish{.star = 3});                                      // at the client
//   On<MakeWish>([](Player& p, const MakeWish& wish) { ... });      // on the server
//   p.Send(WishHeard{.star = wish.star, .isGranted = true});
//   Listen<WishHeard>({this, &WishPanel::OnHeard});                 // at the client, in Register
//
// A number that carries many things tells them apart by its first value: SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, 3, name). A
// struct without it stands for all that have none of their own.
// Fields are numbers, texts, bools (a 1 or 0 on the wire), enumerations, points, a group with WIRE, an optional at the
// end, a std::vector of all that is left, a Listed, whose length goes ahead, a HowMany, a ThingPlace, or a Variant for
// what may be of any kind. What is left out keeps the value that the struct gives it, a group of an optional or a
// std::vector comes whole or not at all, and a value of another kind becomes what a Variant makes of it.
#define COMMAND(number, ...) SAID(CLIENT_CUSTOM_MESSAGE_ENUM(number), {}, __VA_ARGS__)
#define SUBCOMMAND(number, first, ...) SAID(CLIENT_CUSTOM_MESSAGE_ENUM(number), int(first), __VA_ARGS__)
#define MESSAGE(number, ...) SAID(SERVER_CUSTOM_MESSAGE_ENUM(number), {}, __VA_ARGS__)
#define SUBMESSAGE(number, first, ...) SAID(SERVER_CUSTOM_MESSAGE_ENUM(number), int(first), __VA_ARGS__)
#define SAID(number, first, ...)                                                                 \
  static constexpr auto Number = number;                                                         \
  static constexpr std::optional<int> First = first;                                             \
  static inline const bool isKnown = said::Know(Number, First, std::source_location::current()); \
  WIRE(__VA_ARGS__)

// A number, followed by so many of them.
template <class T>
struct Listed : std::vector<T> {
  using std::vector<T>::vector;
};

// The place of a thing in its container. The client gives the thing itself, see net/thing_commands.h; the server reads
// where it lies.
class ThingPlace {
 public:
  ThingPlace(int place = 0) : value_(place) {}
  template <class T>
  ThingPlace(const Ref<T>& thing) : value_(thing) {}
  explicit operator bool() const { return value_.GetNull() || value_.GetInt() > 0; }  // it is there
  operator int() const { return value_.GetInt(); }
  const Variant& Value() const { return value_; }

 private:
  Variant value_;
};

// How many of something are wanted: less than one is refused. Times a price it is an int64_t, since clients may ask
// for any number.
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
// Two structs for the same are told by Doubles, with their places; a server doesn't start then.
bool Know(CLIENT_CUSTOM_MESSAGE_ENUM number, std::optional<int> first, std::source_location place);
bool Know(SERVER_CUSTOM_MESSAGE_ENUM number, std::optional<int> first, std::source_location place);
bool IsKnown(SERVER_CUSTOM_MESSAGE_ENUM number);
bool IsKnown(SERVER_CUSTOM_MESSAGE_ENUM number, int first);  // it has a struct of its own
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
// How many values it has at least. A struct whose last one in a list counts even when it is cut short tells the number
// itself: static constexpr size_t Least = 1.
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
// Whether each std::vector among the fields stands last, since it takes all that is left.
template <class... Fields>
constexpr bool EndsWithList(const std::tuple<Fields...>*) {
  size_t left = sizeof...(Fields);
  return ((--left == 0 || !IsList<std::remove_cvref_t<Fields>>) && ...);
}

template <class T>
constexpr std::string_view NameOfType() {  // "MakeWish"
  const std::string_view text = __PRETTY_FUNCTION__;
  const size_t from = text.find("T = ") + 4;
  return text.substr(from, text.find_first_of(";]", from) - from);
}

// Takes values from a list, one after the other.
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
    if (!std::isfinite(field)) field = 0;  // places and angles would be lost by it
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

// Puts values into a list.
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
    values.insert(values.end(), gap_.begin(), gap_.end());  // left out before something that isn't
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
