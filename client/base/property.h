#pragma once
#include <type_traits>
#include <utility>

#include "base/members.h"

// A member that is read and set like an ordinary one, and tells its owner when it is set:
//
//   class Lamp : public Component {
//     void Repaint();                // runs after each change, but not when the same value is set again
//     void SetPower(float wanted);   // or: receives each value that is set, and calls power.SetSilently(...)
//     using Power = Property<float, &Lamp::SetPower>;
//    public:
//     FIELD(Look<Color>, color, this);
//     FIELD(Power, power, this, 0.5f);
//   };
//   lamp->power += 0.1f;
//
// The owner isn't told of values from sheets and copies, because they are set before it starts.
template <class Method>
struct HookOf;
template <class O, class... Args>
struct HookOf<void (O::*)(Args...)> {
  using Owner = O;
  static constexpr bool takesValue = sizeof...(Args) == 1;
};

template <class T, auto Hook>
class Property {
  using Owner = typename HookOf<decltype(Hook)>::Owner;

 public:
  explicit Property(Owner* owner, T start = T()) : value_(std::move(start)), owner_(owner) {}
  Property(const Property&) = delete;

  const T& Get() const { return value_; }
  operator const T&() const { return value_; }
  explicit operator bool() const
    requires std::is_class_v<T> && std::is_constructible_v<bool, T>
  {
    return bool(value_);
  }
  decltype(auto) operator->() const {  // sprite->texture, color->a
    if constexpr (requires { value_.operator->(); }) return (value_);
    else return &value_;
  }

  void SetSilently(T value) { value_ = std::move(value); }  // for the owner: changes the value without a call
  Property& operator=(T value) {
    if constexpr (HookOf<decltype(Hook)>::takesValue) (owner_->*Hook)(std::move(value));
    else if (!(value_ == value)) {
      value_ = std::move(value);
      (owner_->*Hook)();
    }
    return *this;
  }
  Property& operator=(const Property& other) { return *this = other.value_; }
  template <class U>
  Property& operator+=(const U& by) {
    return *this = T(value_ + by);
  }
  template <class U>
  Property& operator-=(const U& by) {
    return *this = T(value_ - by);
  }
  template <class U>
  Property& operator*=(const U& by) {
    return *this = T(value_ * by);
  }
  friend bool operator==(const Property& a, const T& b)
    requires std::is_class_v<T>
  {
    return a.value_ == b;
  }

 private:
  T value_;
  Owner* owner_;
};

template <class T, auto Hook>
struct HeldBy<Property<T, Hook>> {
  using Value = T;
};

template <class T, auto Hook>
void Parse(std::string_view text, Property<T, Hook>& property) {
  T value = property;
  Parse(text, value);
  property.SetSilently(std::move(value));
}
template <class T, auto Hook>
void CopyField(const Property<T, Hook>& from, Property<T, Hook>& to, const Copied& copied) {
  T value;
  CopyField(from.Get(), value, copied);
  to.SetSilently(std::move(value));
}
template <class T, auto Hook>
void Read(MsgReader&, Property<T, Hook>&) {
  UnsupportedField(typeid(T));
}
template <class T, auto Hook>
void Write(MsgWriter&, const Property<T, Hook>&) {
  UnsupportedField(typeid(T));
}
