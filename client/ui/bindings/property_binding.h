#pragma once
#include "net/net_object.h"

// A value that follows the properties of an object: "@Level" is that property, "@HP*100/@MaxHP" is worked
// out, any other text stands for itself. A property that the object lacks is 0.
class BoundValue {
 public:
  BoundValue(const Ref<NetObject>& object, std::string_view text);  // throws std::invalid_argument when it
  bool Take(std::string_view property, const Variant& now);  // cannot be worked out; false: it does not use it
  const Variant& Now() const { return value_; }  // a number or a text

 private:
  struct Piece {
    std::string property, text;  // no property: a plain text or operators
  };
  void WorkOut();
  std::vector<Piece> pieces_;
  bool isExpression_ = false;
  Variant value_;
};

// Shows bound values, at once and after every change, until it is dropped. Mistakes are logged, and what
// was shown stays.
class PropertyBinding : public Object {
 public:
  using Show = std::function<void(const std::vector<Variant>& values)>;
  PropertyBinding(Ref<NetObject> object, const std::vector<std::string>& values, Show show);
  ~PropertyBinding() override;

 private:
  void OnChanged(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now);
  void ShowNow();
  Ref<NetObject> object_;
  std::vector<BoundValue> values_;
  Show show_;
};

// The values in the places of a text; without a format the first of them.
std::string FillFormat(const std::string& format, const std::vector<Variant>& values);
