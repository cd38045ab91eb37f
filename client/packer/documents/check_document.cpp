#include "packer/documents/check_document.h"

#include <nlohmann/json.hpp>
#include <pugixml.hpp>
#include <tuple>

#include "base/text.h"
#include "packer/documents/steps.h"
#include "packer/naming/values.h"

namespace {
bool IsNumber(std::string_view value) {
  return !value.empty() && value.find_first_not_of("+-0123456789.") == value.npos;
}

// "2026-02-30", wherever it stands.
void CheckDays(const std::string& file, const std::string& text, NewBundle& bundle) {
  constexpr std::string_view form = "0000-00-00", digits = "0123456789";
  for (size_t dash = 0; (dash = text.find('-', dash)) != text.npos; ++dash) {
    if (dash < 4 || dash + 6 > text.size()) continue;
    const std::string_view day = std::string_view(text).substr(dash - 4, form.size());
    const bool isDay = std::ranges::equal(day, form,
        [&](char letter, char like) { return like == '-' ? letter == '-' : digits.find(letter) != digits.npos; });
    if (isDay && !Values::IsDate(day)) bundle.Complain(file, LineAt(text, dash), Format("there is no day {0}", {day}));
  }
}

using TellOfStep = std::function<void(const pugi::xml_node& step, const std::string& sentence)>;
void CheckSteps(const pugi::xml_node& parent, const RuleSteps& steps, const TellOfStep& tell) {
  for (const pugi::xml_node& step : parent.children()) {
    if (step.type() != pugi::node_element) continue;
    const auto known = steps.find(std::string_view(step.name()));
    if (known == steps.end()) tell(step, Format("nobody knows the step {0}", {step.name()}));
    else
      for (const pugi::xml_attribute& value : step.attributes()) {
        const auto kind = known->second.find(std::string_view(value.name()));
        if (kind == known->second.end()) tell(step, Format("{0} has no value {1}", {step.name(), value.name()}));
        else if (kind->second.isNumber && !IsNumber(value.value()))
          tell(step, Format("{0}: \"{1}\" is no number", {value.name(), value.value()}));
      }
    CheckSteps(step, steps, tell);
  }
}
}  // namespace

void CheckDocument(const std::string& file, const std::string& text, NewBundle& bundle) {
  if (file.ends_with(".json")) {
    try {
      std::ignore = nlohmann::json::parse(text);
    } catch (const nlohmann::json::parse_error& error) {
      const ContentError mistake = MistakeInJson(file, text, error.byte, error.what());
      bundle.Complain(file, mistake.line, mistake.sentence);
    }
  }
  if (!file.ends_with(".xml")) return;
  pugi::xml_document document;
  const pugi::xml_parse_result read = document.load_buffer(text.data(), text.size());
  if (!read)
    return bundle.Complain(file, LineAt(text, size_t(read.offset)),
        read.status == pugi::status_end_element_mismatch ? "something isn't closed before this" : read.description());
  CheckDays(file, text, bundle);
  const RuleSteps steps = file.starts_with("documents/rule/") ? KnownSteps(bundle) : RuleSteps();
  if (!steps.empty())
    CheckSteps(document, steps, [&](const pugi::xml_node& step, const std::string& sentence) {
      bundle.Complain(file, LineAt(text, size_t(step.offset_debug())), sentence);
    });
}
