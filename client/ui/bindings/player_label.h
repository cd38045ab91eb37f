#pragma once
#include "platform/text/text.h"
#include "ui/bindings/property_binding.h"

// Beside a text: shows properties of the main player for as long as it is switched on. Setting the text
// by SetText switches it off.
class PlayerLabel : public Component {
 public:
  FIELD(std::string, vals);  // bound values, see BoundValue, with ";" between them

 protected:
  virtual std::string Write(std::vector<Variant> values) = 0;
  void OnEnable() override;
  void OnDisable() override { binding_ = nullptr; }

 private:
  Ref<PropertyBinding> binding_;
};

// Numbers in the places of a text.
class UILabelParse : public PlayerLabel {
 public:
  FIELD(std::string, language);       // the key of the text
  FIELD(std::string, decimalPlaces);  // how numbers are written: "0", "0.0", "F2"
  FIELD(int, percentNum, 1);          // they are multiplied by it before
  FIELD(bool, wan);                   // long ones in units of ten thousand

 protected:
  std::string Write(std::vector<Variant> values) override;
};

// One number, long ones in units of ten thousand.
class UINumFormat : public PlayerLabel {
 protected:
  std::string Write(std::vector<Variant> values) override;
};
