#include "packer/documents/check_document.h"

#include <nlohmann/json.hpp>
#include <pugixml.hpp>
#include <tuple>

#include "base/text.h"
#include "packer/documents/steps.h"

namespace {
bool IsNumber(std::string_view value) {
  return !value.empty() && value.find_first_not_of("+-0123456789.") == value.npos;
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
      bundle.Complain(file, LineAt(text, error.byte), "it can't be read on from here");
    }
  }
  if (!file.ends_with(".xml")) return;
  pugi::xml_document document;
  const pugi::xml_parse_result read = document.load_buffer(text.data(), text.size());
  if (!read) return bundle.Complain(file, LineAt(text, size_t(read.offset)), read.description());
  const RuleSteps steps = file.starts_with("documents/rule/") ? KnownSteps(bundle) : RuleSteps();
  if (!steps.empty())
    CheckSteps(document, steps, [&](const pugi::xml_node& step, const std::string& sentence) {
      bundle.Complain(file, LineAt(text, size_t(step.offset_debug())), sentence);
    });
}
