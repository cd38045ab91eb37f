/*
 * Finds a function's hint by part of its button's path, and splits the texts that say how to show
 * a function.
 */
#include "tables/new_functions.h"

#include "base/text.h"

REGISTER(FunctionHintCfgLoader);
REGISTER(FunctionShowCfgLoader);

Row<FunctionHintCfg> FunctionHintCfgLoader::GetConfigByButtonName(std::string_view part) const {
  for (auto& [id, row] : GetData())
    if (row.Button.find(part) != std::string::npos) return &row;
  return nullptr;
}

static void ReadKind(const std::string& text, int& kind, std::string& argument) {
  const auto parts = Split(text, ',');
  // Only exactly two parts count: "5,20410001" gives kind 5 and argument "20410001", anything else
  // kind 0 and an empty argument.
  kind = parts.size() == 2 ? ParseInt(parts[0]) : 0;
  argument = parts.size() == 2 ? std::string(parts[1]) : "";
}
void FunctionShowCfg::Init() {
  ReadKind(ShowModel, ShowModelType, ShowModelArg);
  ReadKind(HelpType, HelpTypeType, HelpTypeArg);
  ReadKind(OpenType, OpenTypeType, OpenTypeArg);
}
