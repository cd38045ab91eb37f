/*
 * Turns texts such as "@HP*100/@MaxHP" into values that follow an object's properties. A
 * BoundValue keeps its text as pieces, some tied to a property; Take replaces the pieces of a
 * changed property and WorkOut joins all pieces into the new value. PropertyBinding owns the
 * values, listens to the object and passes them on through ShowNow. FillFormat is the separate
 * last step that puts such values into a text with placeholders.
 */
#include "ui/bindings/property_binding.h"

#include "base/text.h"
#include "core/helpers/formula.h"
#include "core/texts/markup.h"

BoundValue::BoundValue(const Ref<NetObject>& object, std::string_view text) {
  isExpression_ = text.find_first_of("+-*/|") != text.npos;
  auto add = [&](std::string_view term) {
    if (term.empty()) return;
    if (term.find('@') == term.npos) {
      pieces_.push_back({"", std::string(term)});
      return;
    }
    const std::string name = ReplaceAll(std::string(term), "@", "");
    // The name is kept even if the object lacks the property, so a later change of it still finds
    // this piece.
    pieces_.push_back({name, object->HasProperty(name) ? object->GetProp(name).ToString() : "0"});
  };
  if (!isExpression_) {
    add(text);
  } else {
    // Alternates between a term and a run of operators, keeping the operators as pieces of their
    // own. "@HP*100/@MaxHP" gives five pieces; with HP 50 and MaxHP 200 they join to "50*100/200",
    // which is 25. A text that begins with an operator yields an empty first term, which `add`
    // drops.
    for (size_t at = 0; at < text.size();) {
      const size_t operators = std::min(text.find_first_of("+-*/^()", at), text.size());
      add(text.substr(at, operators - at));
      at = std::min(text.find_first_not_of("+-*/^()", operators), text.size());
      add(text.substr(operators, at - operators));
    }
  }
  WorkOut();
}

bool BoundValue::Take(std::string_view property, const Variant& now) {
  bool uses = false;
  for (Piece& piece : pieces_)
    if (piece.property == property || (piece.property.empty() && piece.text == property)) {
      piece.property = property;  // a plain text that names a property becomes one with the first change
      piece.text = now.ToString();
      uses = true;
    }
  if (uses) WorkOut();
  return uses;
}

// Joins the pieces in their original order, so that order must not change after the constructor.
// Only an expression is calculated; other text stays text even if it looks like a number.
void BoundValue::WorkOut() {
  std::string all;
  for (const Piece& piece : pieces_) all += piece.text;
  if (isExpression_) value_ = StringToFormula::Eval(all);
  else value_ = pieces_.empty() ? Variant() : Variant(all);
}

PropertyBinding::PropertyBinding(Ref<NetObject> object, const std::vector<std::string>& values, Show show)
    : object_(std::move(object)),
      show_(std::move(show)) {
  if (!object_) return;
  // An expression that can't be calculated throws while the values are built, and then ShowNow is
  // skipped. Registration stands outside the guard, so it takes place regardless and matches the
  // destructor.
  Guarded([&] {
    for (const std::string& value : values) values_.emplace_back(object_, value);
    ShowNow();
  });
  object_->RegisterPropertyChange({this, &PropertyBinding::OnChanged});
}
PropertyBinding::~PropertyBinding() {
  if (object_) object_->UnregisterPropertyChange({this, &PropertyBinding::OnChanged});
}

// Only the first value that uses the property is updated.
void PropertyBinding::OnChanged(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
  // A property that none of the values uses causes no call of `show_`.
  if (std::ranges::any_of(values_, [&](BoundValue& value) { return value.Take(name, now); })) ShowNow();
}
void PropertyBinding::ShowNow() {
  std::vector<Variant> now;
  for (const BoundValue& value : values_) {
    const Variant each = value.Now();
    // Numbers stay numbers so that FillFormat can still apply a placeholder's format to them;
    // everything else goes through PlainText.
    now.push_back(each.IsNumber() ? each : PlainText(each.ToString()));
  }
  show_(now);
}

std::string FillFormat(const std::string& format, const std::vector<Variant>& values) {
  std::string text = values.empty() ? "" : values[0].ToString();
  if (!format.empty())
    text = FormatItems(format, [&](int index, std::string_view form) {
      // A placeholder without a value becomes empty: with two values, index 2 shows nothing.
      if (size_t(index) >= values.size()) return std::string();
      const Variant& value = values[size_t(index)];
      return value.IsNumber() ? FormatNumber(value, form) : value.ToString();
    });
  // A backslash followed by "n" becomes a real line break, also where it came in with a value.
  return ReplaceAll(text, "\\n", "\n");
}
