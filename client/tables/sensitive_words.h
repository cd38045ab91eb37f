#pragma once
#include <unordered_map>
#include <unordered_set>

#include "core/config/loader.h"

// Words that nobody should have to read, from the text "filter", one a line in one case; they become asterisks in
// what players write. What stands between "<" and ">" is markup and stays: clean the text of others first.
//
//   ConfigManager::Get<SensitiveCfgLoader>()->FromatDirtyLanguage(text)
class SensitiveCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override;
  void Add(std::string_view words);  // a list such as the file's

  std::string FromatDirtyLanguage(std::string_view text) const;
  // lasting: and whether nothing else is left
  std::string FormatDirtyLanguage(std::string_view text, bool& isFormat) const;
  bool ContainDirtyLanguage(std::string_view text) const;  // exactly as it is written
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
