#include <pugixml.hpp>

#include "base/text.h"
#include "packer/documents/steps.h"
#include "packer/naming/checker.h"

using CheckValue = std::function<void(const pugi::xml_node& step, std::string_view words, std::string_view value)>;

static void CheckSteps(const pugi::xml_node& parent, const RuleSteps& steps, const CheckValue& check) {
  for (const pugi::xml_node& step : parent.children()) {
    if (auto known = steps.find(std::string_view(step.name())); known != steps.end())
      for (const pugi::xml_attribute& value : step.attributes())
        if (auto named = known->second.find(std::string_view(value.name()));
            named != known->second.end() && !named->second.names.empty())
          check(step, named->second.names, value.value());
    CheckSteps(step, steps, check);
  }
}

// Checks the rewards of activities, which are in lists such as "99_20210001_5".
static void CheckActivities(NameChecker& names) {
  for (const std::string& file : names.bundle.Files("documents/configbin.bundle", ".xml")) {
    const std::string text = names.bundle.Read(file);
    int number = 0;
    for (std::string_view line : Split(text, '\n')) {
      ++number;
      for (std::string_view value : Split(line, '"'))
        if (value.find('_') != value.npos) names.CheckThings({file, number}, ReplaceAll(std::string(value), "_", " "));
    }
  }
}

// The server refuses a draw whose prizes all have the weight 0.
static void CheckDraws(NameChecker& names) {
  ForEachRow(names.tables, "localMenu", [&](const Entry& activity) {
    const bool isWheel = activity["t"] == "12", isForPoints = activity["t"] == "11";
    if (!isWheel && !isForPoints) return;
    const char* weight = isWheel ? "b" : "c";
    for (const std::string& file :
        names.bundle.Files("documents/configbin.bundle", "/" + std::string(activity["b"]) + ".xml")) {
      const std::string text = names.bundle.Read(file);
      pugi::xml_document document;
      if (!document.load_buffer(text.data(), text.size())) continue;  // CheckDocuments reports the reason
      int total = 0;
      for (const pugi::xml_node& row : document.child("Table").children("Row"))
        if (isWheel ? row.attribute("r").as_int() != 2 : row.attribute("b").as_int() == 1)
          total += std::max(0, row.attribute(weight).as_int());
      if (total == 0)
        names.bundle.Complain(
            file, 0, Format("nobody can win a prize here: give one a weight, such as {0}=\"30\"", {weight}));
    }
  });
}

void CheckRules(NameChecker& names) {
  CheckActivities(names);
  CheckDraws(names);
  const RuleSteps steps = KnownSteps(names.bundle);
  for (const std::string& file : names.bundle.Files("documents/rule", ".xml")) {
    const std::string text = names.bundle.Read(file);
    pugi::xml_document document;
    if (!document.load_buffer(text.data(), text.size())) continue;  // CheckDocuments reports the reason
    CheckSteps(document, steps, [&](const pugi::xml_node& step, std::string_view words, std::string_view value) {
      // "Scene.Temp0": the server supplies the value.
      const bool isOfScene = words == "npc" && value.find('.') != value.npos;
      if (!isOfScene) names.Check({file, LineAt(text, size_t(step.offset_debug()))}, words, value);
    });
  }
}
