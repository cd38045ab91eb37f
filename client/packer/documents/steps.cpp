/*
 * Builds the map of steps and values that rules may use. The nodes of behaviour trees come first,
 * then the rows of each steps.tsv, which replace values of the same step and name.
 */
#include "packer/documents/steps.h"

#include <algorithm>

#include "base/text.h"
#include "core/config/table_text.h"
#include "entity/players/smart_base.h"

static void AddTreeNodes(NewBundle& bundle, RuleSteps& steps) {
  for (const ClassInfo* kind : ClassesOf(typeid(SmartBase))) {
    StepValues& values = steps[std::string(kind->name)];
    values["id"] = {.isNumber = true};  // the ID of a behaviour tree
    // A node is made only to learn the class of its attributes.
    const ClassInfo* attributes = FindClass(typeid(kind->Make().As<SmartBase>()->Attributes()));
    for (const Field& field : bundle.Class(attributes->name)->Declared().fields) {
      const std::type_info& type = *field.type->value->type;
      values[std::string(field.name)] = {type == typeid(int) || type == typeid(float), std::string(field.names)};
    }
  }
}

RuleSteps KnownSteps(NewBundle& bundle) {
  RuleSteps steps;
  AddTreeNodes(bundle, steps);
  for (const std::string& file : bundle.Files("documents", "/steps.tsv")) {
    const std::string text = bundle.Read(file);
    const TableText rows(text);
    for (const TableText::Line& line : rows.Lines()) {
      StepValues& values = steps[std::string(line.cells[0])];
      for (size_t i = 1; i < line.cells.size(); ++i)
        for (std::string_view value : Split(line.cells[i], ' ')) {
          // "x=npc" gives the value "x" with the names "npc"; without "=", the names are "". Only
          // the first column after the step's name holds numbers.
          const size_t equals = std::min(value.size(), value.find('='));
          values[std::string(value.substr(0, equals))] = {
              i == 1, std::string(value.substr(std::min(value.size(), equals + 1)))};
        }
    }
  }
  return steps;
}
