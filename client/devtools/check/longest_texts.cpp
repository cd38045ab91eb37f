#include "devtools/check/longest_texts.h"

#include <map>
#include <regex>
#include <unordered_map>

#include "base/text.h"
#include "core/config/language_pack.h"
#include "platform/text/input_field.h"
#include "play/maps/map_widgets.h"

namespace {
// Returns the kind of a name: "name_20000130" gives "name_8_2000013". The IDs of items, NPCs, quests and skills start
// with a number for their kind.
std::string KindOf(std::string_view key) {
  for (const std::string_view prefix : {"name_", "event_name_", "skill_name_"})
    if (key.starts_with(prefix)) {
      const std::string_view number = key.substr(prefix.size());
      if (number.empty() || number.find_first_not_of("0123456789") != number.npos) return "";
      const size_t telling = number.size() == 8 ? 7 : prefix == "skill_name_" ? 2 : 1;
      return Format("{0}{1}_{2}", {std::string(prefix), int(number.size()), std::string(number.substr(0, telling))});
    }
  return "";
}

// The names in the game. Names that other texts use too, and single words, may be tabs, prices or styles, so these
// aren't replaced.
struct Names {
  std::unordered_map<std::string, std::string> kinds;  // by the name itself; "" if another text is the same
  std::map<std::string, std::string> longest;  // by kind

  Names() {
    const Ref<LanguagePackLoader> texts = ConfigManager::Get<LanguagePackLoader>();
    for (const std::string& key : texts->GetKeys()) {
      const std::string name = texts->GetConfig(key), kind = name.find(' ') == name.npos ? "" : KindOf(key);
      if (auto [known, isNew] = kinds.emplace(name, kind); !isNew && known->second != kind) known->second.clear();
      if (kind.empty()) continue;
      std::string& most = longest[kind];
      if (CharCount(name) > CharCount(most)) most = name;
    }
  }
};

std::string WithLongestNumbers(const std::string& caption) {
  static const std::regex counted("[0-9]+( ?/ ?| of )([0-9]+)"), time("\\b[0-9] (h|min|s)\\b");
  return std::regex_replace(std::regex_replace(caption, counted, "$2$1$2"), time, "58 $1");
}
}  // namespace

std::vector<std::pair<Ref<Text>, std::string>> ShowLongestTexts(const Ref<Node>& panel) {
  const Names names;
  std::vector<std::pair<Ref<Text>, std::string>> before;
  for (const Ref<Text>& text : panel->GetAllBelow<Text>(false)) {
    if (text.As<InputField>() || text->node->GetAbove<MoveMap>()) continue;  // a map shows only its own names
    const std::string caption = text->Caption();
    const auto kind = names.kinds.find(caption);
    const bool isName = kind != names.kinds.end() && !kind->second.empty();
    const std::string longest = isName ? names.longest.at(kind->second) : WithLongestNumbers(caption);
    if (!isName && longest.size() <= caption.size()) continue;
    before.emplace_back(text, text->text.Get());
    text->SetText(longest);
  }
  return before;
}
