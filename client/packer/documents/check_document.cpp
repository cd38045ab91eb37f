#include "packer/documents/check_document.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>
#include <pugixml.hpp>
#include <tuple>

#include "base/text.h"
#include "core/config/table_text.h"

namespace {
using StepValues = std::map<std::string, bool, std::less<>>;  // whether each is a number
using RuleSteps = std::map<std::string, StepValues, std::less<>>;

int LineAt(std::string_view text, size_t place) {
  return 1 + int(std::ranges::count(text.substr(0, std::min(place, text.size())), '\n'));
}

RuleSteps KnownSteps(NewBundle& bundle) {
  RuleSteps steps;
  for (const std::string& file : bundle.Files("documents", "/steps.tsv")) {
    const std::string text = bundle.Read(file);
    const TableText rows(text);
    for (const TableText::Line& line : rows.Lines()) {
      StepValues& values = steps[std::string(line.cells[0])];
      for (size_t i = 1; i < line.cells.size(); ++i)
        for (std::string_view name : Split(line.cells[i], ' ')) values[std::string(name)] = i == 1;
    }
  }
  return steps;
}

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
        else if (kind->second && !IsNumber(value.value()))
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
