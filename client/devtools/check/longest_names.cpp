/*
 * Swaps the names on a panel for the longest name of the same kind. Names first reads the whole
 * language pack and sorts the names into kinds by their keys; ShowLongestNames then looks up each
 * caption by its exact text. Captions that aren't a known name stay as they are.
 */
#include "devtools/check/longest_names.h"

#include <map>
#include <unordered_map>

#include "base/text.h"
#include "core/config/language_pack.h"
#include "platform/text/input_field.h"

namespace {
// "name_20000130" is of the kind "name_8_2000": things are numbered by what they are, and others by who they are.
std::string KindOf(std::string_view key) {
  for (const std::string_view prefix : {"name_", "event_name_", "skill_name_"})
    if (key.starts_with(prefix)) {
      const std::string_view number = key.substr(prefix.size());
      if (number.empty() || number.find_first_not_of("0123456789") != number.npos) return "";
      // "name_512" gives "name_3_5", while event and skill names are sorted by the length of their
      // number alone.
      const size_t telling = prefix != "name_" ? 0 : number.size() == 8 ? 4 : 1;
      return Format("{0}{1}_{2}", {std::string(prefix), int(number.size()), std::string(number.substr(0, telling))});
    }
  return "";
}

struct Names {
  std::unordered_map<std::string, std::string> kinds;  // by the name itself
  std::map<std::string, std::string> longest;  // by the kind

  Names() {
    const Ref<LanguagePackLoader> texts = ConfigManager::Get<LanguagePackLoader>();
    for (const std::string& key : texts->GetKeys())
      if (const std::string kind = KindOf(key); !kind.empty()) {
        const std::string name = texts->GetConfig(key);
        // If several keys have the same name, the first key read decides its kind. That kind gets
        // its entry in `longest` in the same step, so the later at() finds it.
        kinds.emplace(name, kind);
        std::string& most = longest[kind];
        if (CharCount(name) > CharCount(most)) most = name;
      }
  }
};
}  // namespace

int ShowLongestNames(const Ref<Node>& panel) {
  const Names names;
  int changed = 0;
  for (const Ref<Text>& text : panel->GetAllBelow<Text>(false)) {
    if (text.As<InputField>()) continue;
    const auto kind = names.kinds.find(text->Caption());
    if (kind == names.kinds.end()) continue;
    text->SetText(names.longest.at(kind->second));
    ++changed;
  }
  return changed;
}
