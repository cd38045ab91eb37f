#pragma once
#include <unordered_map>
#include <unordered_set>

#include "core/config/loader.h"

// Masks offensive words in the messages of players with asterisks. The list is the text "filter", one word a line, in a
// single case. Text between "<" and ">" is markup and stays, so clean the texts of other players first.
//
//   ConfigManager::Get<SensitiveCfgLoader>()->FromatDirtyLanguage(text)
class SensitiveCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override;
  void Add(std::string_view words);  // `words` is a list as in the file

  std::string FromatDirtyLanguage(std::string_view text) const;
  // lasting: also says whether only asterisks are left
  std::string FormatDirtyLanguage(std::string_view text, bool& isFormat) const;
  bool ContainDirtyLanguage(std::string_view text) const;  // distinguishes upper and lower case
  static bool isFormatbyStar(std::string_view text) { return text.find_first_not_of('*') == text.npos; }

 private:
  struct Words {
    std::unordered_set<std::u32string> all;
    size_t longest = 0;
  };
  const Words* Beginning(char32_t letter) const;
  void Mask(std::u32string& text) const;
  std::unordered_map<char32_t, Words> words_;  // by their first letter
};
