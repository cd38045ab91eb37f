#pragma once
#include "core/config/config_manager.h"
#include "platform/assets/kinds.h"

struct LanguageData {
  FIELD(std::string, Value);  // names of packs, separated by ";"
};

// All texts that players see, by key. Merges the packs listed in the table "language", in that order. If a pack
// repeats an existing key, the rest of that pack is ignored.
class LanguagePackLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<LanguageData>("language", {this, &LanguagePackLoader::OnReadData}); }

  std::string GetConfig(std::string_view key) const;  // "" if there is no such key; \n is replaced by a line break
  std::vector<std::string> GetKeys() const;           // in the order of the packs

 private:
  void OnReadData(LanguageData& row);
  void ReadLanguage(const std::string& pack);
  TableOf<std::string_view, std::string_view> texts_;  // the texts point into `packs_`
  std::vector<Ref<TextAsset>> packs_;
};
