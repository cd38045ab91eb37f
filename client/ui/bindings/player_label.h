#pragma once
#include "platform/text/text.h"
#include "ui/bindings/property_binding.h"

// Shows properties of the main player in the text of its node, while it is enabled. SetText disables it.
class PlayerLabel : public Component {
 public:
  FIELD(std::string, vals);  // bound values separated by ";", see BoundValue

 protected:
  virtual std::string Write(std::vector<Variant> values) = 0;
  void OnEnable() override;
  void OnDisable() override { binding_ = nullptr; }

 private:
  Ref<PropertyBinding> binding_;
};

// Shows numbers in the placeholders of a text.
class UILabelParse : public PlayerLabel {
 public:
  FIELD(std::string, language);       // the key of the text
  FIELD(std::string, decimalPlaces);  // the format of the numbers: "0", "0.0", "F2"
  FIELD(int, percentNum, 1);          // the numbers are multiplied by it first
  FIELD(bool, wan);                   // shortens large numbers to units of ten thousand

 protected:
  std::string Write(std::vector<Variant> values) override;
};

// Shows one number. Large ones are shortened to units of ten thousand.
class UINumFormat : public PlayerLabel {
 protected:
  std::string Write(std::vector<Variant> values) override;
};
