#pragma once
#include "core/config/config_manager.h"
#include "platform/assets/kinds.h"

struct LanguageData {
  FIELD(std::string, Value);  // names of packs with ";" between them
};

// Every text that players see, by its key. The packs that the table "language" lists are merged
// in their order; a key that is there already ends the pack that repeats it.
class LanguagePackLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<LanguageData>("language", {this, &LanguagePackLoader::OnReadData}); }

  std::string GetConfig(std::string_view key) const;  // "" when there is none; \n has become a line break
  std::vector<std::string> GetKeys() const;           // in the order of the packs

 private:
  void OnReadData(LanguageData& row);
  void ReadLanguage(const std::string& pack);
  TableOf<std::string_view, std::string_view> texts_;  // in the packs
  std::vector<Ref<TextAsset>> packs_;
};
