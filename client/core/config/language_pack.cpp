/*
 * Merges the packs named in the language table into one look-up. Each row's list is cut into pack
 * names, and ReadLanguage adds the pairs of each pack in turn.
 */
#include "core/config/language_pack.h"

#include "base/text.h"

REGISTER(LanguagePackLoader);

void LanguagePackLoader::OnReadData(LanguageData& row) {
  for (std::string_view entry : Split(row.Value, ';')) {
    // Reduces a path to its bare name: "ui/text_en.xml" becomes "text_en". Without a slash, npos +
    // 1 is 0 and nothing is cut off.
    entry.remove_prefix(std::min(entry.find_last_of("/\\") + 1, entry.size()));
    entry = entry.substr(0, entry.rfind('.'));
    if (!entry.empty()) ReadLanguage(std::string(entry));
  }
}

void LanguagePackLoader::ReadLanguage(const std::string& pack) {
  Ref<TextAsset> asset = ConfigManager::GetText(pack, "configbin.bundle");
  if (!asset) return LogError("open xml:" + pack + " failed xmlname");
  // Kept before reading, because pairs added before an error stay in `texts_` and point into this
  // asset.
  packs_.push_back(asset);
  MsgReader in(asset->text, Encoding::Plain);
  std::string_view key;
  try {
    while (!in.AtEnd()) {
      // Declared outside the try block so that the log can name the latest key.
      key = in.ReadText();
      std::string_view text = in.ReadText();
      texts_.Add(key, text);
    }
  } catch (const std::exception& error) {
    LogError(Format("ReadLanguage:{0} error! Position:{1} Length:{2}",
        {pack, int64_t(asset->text.size() - in.Left()), int64_t(asset->text.size())}));
    LogException(std::string(error.what()) + ": " + std::string(key));
  }
}

std::string LanguagePackLoader::GetConfig(std::string_view key) const {
  Row<std::string_view> found = texts_.Find(key);
  return found ? ReplaceAll(std::string(*found), "\\n", "\n") : "";
}

std::vector<std::string> LanguagePackLoader::GetKeys() const {
  std::vector<std::string> keys;
  for (auto& entry : texts_.Entries()) keys.emplace_back(entry.key);
  return keys;
}
