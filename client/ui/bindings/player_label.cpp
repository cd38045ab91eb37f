/*
 * Keeps a Text in step with properties of the main player. OnEnable splits `vals` and hands the
 * parts to a PropertyBinding, which calls back at once and after changes; Write of the derived
 * class then turns the values into the text. Disabling drops the binding and so ends the updates.
 */
#include "ui/bindings/player_label.h"

#include <cmath>

#include "core/texts/language.h"
#include "core/texts/numbers.h"
#include "net/net_object_manager.h"

REGISTER(UILabelParse);
REGISTER(UINumFormat);

void PlayerLabel::OnEnable() {
  Ref<Text> label = node->Get<Text>();
  if (!label) return LogError("not found Text on " + node->name);
  // Without a main player no binding is made, and the text stays as it is until the component is
  // enabled again.
  if (!MainPlayer()) return;
  std::vector<std::string> values;
  for (std::string_view value : Split(vals, ';')) values.emplace_back(value);
  binding_ = New<PropertyBinding>(MainPlayer(), values, [this, label](const std::vector<Variant>& now) {
    if (label) label->SetText(Write(now));
  });
}

// Sheets may write "0.00" for the format F2.
static std::string FormOf(const std::string& places) {
  // "0.00" has two characters after "0." and becomes F2, "0" becomes F0, and a form such as "F2"
  // passes unchanged.
  if (places.empty() || places[0] != '0') return places.empty() ? "F0" : places;
  return "F" + std::to_string(places.size() > 2 ? places.size() - 2 : 0);
}

std::string UILabelParse::Write(std::vector<Variant> values) {
  for (Variant& value : values) {
    const std::optional<float> number = ToNumber<float>(value.ToString());
    if (!number) continue;
    // A factor below 1 counts as 1. With percentNum 100 and "0.0", 0.256 is shown as 25.6.
    const float scaled = *number * float(std::max(1, percentNum));
    // The value is a text from here on, so FillFormat inserts it without applying the
    // placeholder's own format. With `wan` the fraction is cut off and decimalPlaces has no
    // effect.
    value = wan ? GameItemUtil::FormatMoneyToString(int64_t(scaled), 1) : FormatNumber(scaled, FormOf(decimalPlaces));
  }
  return FillFormat(GameItemUtil::GetLanguage(language), values);
}

std::string UINumFormat::Write(std::vector<Variant> values) {
  if (values.empty()) return "0";
  // A text that is no number counts as 0. The fraction is rounded, not cut off: 1234.6 becomes
  // 1235.
  const double number = ToNumber<double>(values[0].ToString()).value_or(0);
  return GameItemUtil::FormatMoneyToString(std::llrint(number), 1);
}
