#pragma once
#include "net/net_object.h"

// A value that follows the properties of an object. "@Level" is that property, "@HP*100/@MaxHP" is calculated, and any
// other text is shown as it is. A property that the object lacks counts as 0.
class BoundValue {
 public:
  // Throws std::invalid_argument if the text can't be calculated.
  BoundValue(const Ref<NetObject>& object, std::string_view text);
  bool Take(std::string_view property, const Variant& now);  // returns false if the value doesn't use the property
  const Variant& Now() const { return value_; }  // a number or a text

 private:
  struct Piece {
    std::string property, text;  // a piece without a property is plain text or operators
  };
  void WorkOut();
  std::vector<Piece> pieces_;
  bool isExpression_ = false;
  Variant value_;
};

// Calls `show` with the bound values, at once and after every change, until it is dropped. Errors are logged; the text
// on the screen then stays.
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

// Puts the values into the placeholders of `format`. Without a format, returns the first value.
std::string FillFormat(const std::string& format, const std::vector<Variant>& values);
