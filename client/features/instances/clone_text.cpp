/*
 * Turns a rule's clone text node into the title and lines that an instance shows. ReadCloneText
 * fetches each line by its language key, and Filled replaces the placeholders in braces, choosing
 * the source by their first character. On the way the names of the properties used are gathered in
 * the CloneText, so that its holder knows which changes call for a new reading.
 */
#include "features/instances/clone_text.h"

#include "core/texts/language.h"
#include "core/texts/numbers.h"
#include "net/net_object_manager.h"
#include "tables/rules.h"

// The last row of the player counts.
std::string OwnCount(int column, bool inWords) {
  constexpr int inspired = 2;
  Ref<NetObject> scene = NetObjectManager::Scene();
  // Stays 0 if the player has no row yet.
  int64_t value = 0;
  for (int row = 0; row < scene->GetRecordRowNum("clone_prop_rec"); ++row)
    if (scene->GetRecordValue("clone_prop_rec", row, 0).GetInt64() == MainPlayer()->GetPropLong("RGuid")) value = scene->GetRecordValue("clone_prop_rec", row, column).GetInt64();
  // The stored number counts tens of percent: 3 becomes "30%". Zero gets a text of its own, since
  // it would otherwise read "00%".
  if (inWords && column == inspired) return value == 0 ? GameItemUtil::GetLanguage("EmoshenyuanPanel_16") : std::to_string(value) + "0%";
  return GameItemUtil::FormatMoneyToString(value, 0);
}

namespace {
std::string OwnColumn(std::string_view name) {
  // The place in this list is the column number in the record, so the order must match it. Case
  // does not matter: "EXP" gives column 1.
  static const std::vector<std::string> columns{"rguid", "exp", "inspire_global", "inspire_exp", "inspire_capital0", "inspire_capital1"};
  const int column = int(std::ranges::find(columns, LowerCase(name)) - columns.begin());
  // An unknown name is put back with its braces, so it stays visible in the text.
  return column == int(columns.size()) ? "{" + std::string(name) + "}" : OwnCount(column, true);
}

std::string OfPlayer(const std::string& name) {
  const std::string value = MainPlayer()->GetPropToString(name);
  return value.empty() ? "0" : value;
}

std::string Reckoned(const std::string& value, char how, std::string_view operand) {
  const double left = ParseDouble(value), right = ParseDouble(operand);
  return NumberText(how == '+' ? left + right : how == '-' ? left - right : how == '*' ? left * right : left / right);
}
std::string OfScene(std::string_view expression, CloneText& text) {
  size_t sign = std::string_view::npos;
  // Only one operation is possible, and "+" is sought before "-", "*" and "/". "PlayerCount * 2"
  // splits into the name "PlayerCount" and the operand "2"; with three players it gives 6.
  for (char how : {'+', '-', '*', '/'}) if (sign == std::string_view::npos) sign = expression.find(how);
  const std::string name(Trim(expression.substr(0, sign)));
  // The bare name is noted, without the sum, because changes are reported under it.
  text.sceneProperties.insert(name);
  std::string value = NetObjectManager::Scene()->GetPropToString(name);
  const std::string_view operand = sign == std::string_view::npos ? "" : Trim(expression.substr(sign + 1));
  if (!operand.empty()) value = Reckoned(value, expression[sign], operand);
  // The number, after any reckoning, becomes the end of a language key: 2 gives "Difficulty_2".
  return name == "Difficulty" ? GameItemUtil::GetLanguage("Difficulty_" + value) : value;
}

std::string Filled(const std::string& line, CloneText& text) {
  std::string filled;
  size_t at = 0;
  for (size_t open; (open = line.find('{', at)) != std::string::npos;) {
    const size_t close = line.find('}', open);
    // A brace that is never closed ends the search, and the rest of the line is copied as it
    // stands.
    if (close == std::string::npos) break;
    const std::string_view what(line.data() + open + 1, close - open - 1);
    filled.append(line, at, open - at);
    at = close + 1;
    // Filled-in text is not searched for braces again. The test for an empty name is needed
    // because all_of is true for nothing, which would send "{}" to the "Temp" branch.
    if (what.starts_with('&')) filled += OfScene(what.substr(1), text);
    else if (what.starts_with('%')) filled += OfPlayer(*text.playerProperties.insert(std::string(what.substr(1))).first);
    else if (!what.empty() && std::ranges::all_of(what, [](char c) { return c >= '0' && c <= '9'; })) filled += std::to_string(NetObjectManager::Scene()->GetPropInt("Temp" + std::string(what)));
    else filled += OwnColumn(what);
  }
  return filled.append(line, at);
}
}  // namespace

CloneText ReadCloneText(const RuleCfg& node) {
  CloneText text{.title = GameItemUtil::GetLanguage(node.GetProp("clone_title"))};
  for (std::string_view key : Split(node.GetProp("contents"), ',')) {
    const std::string line = Filled(GameItemUtil::GetLanguage(key), text);
    // Empty lines are left out, and the break goes before each line but the first, so no blank
    // line appears.
    if (!line.empty()) text.lines += (text.lines.empty() ? "" : "\n") + line;
  }
  return text;
}
