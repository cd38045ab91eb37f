#include "tables/sensitive_words.h"

#include "base/log.h"
#include "base/text.h"
#include "core/config/config_manager.h"
#include "core/texts/markup.h"
#include "platform/assets/kinds.h"

REGISTER(SensitiveCfgLoader);

static std::u32string Letters(std::string_view text) {
  std::u32string letters;
  for (size_t at = 0; at < text.size();) letters += NextCharacter(text, at);
  return letters;
}
static std::string TextOf(const std::u32string& letters) {
  std::string text;
  for (char32_t letter : letters) AddCharacter(text, letter);
  return text;
}

// Large letters, and how far from each its small one is: Latin, Greek, Cyrillic, Armenian, and wide Latin. Where that is
// 1, large and small ones take turns.
static constexpr struct {
  char32_t first, last, step;
} largeLetters[] = {{'A', 'Z', 32}, {0xC0, 0xD6, 32}, {0xD8, 0xDE, 32}, {0x391, 0x3AB, 32}, {0x400, 0x40F, 80},
    {0x410, 0x42F, 32}, {0x531, 0x556, 48}, {0xFF21, 0xFF3A, 32}, {0x100, 0x12E, 1}, {0x132, 0x136, 1},
    {0x139, 0x147, 1}, {0x14A, 0x176, 1}, {0x179, 0x17D, 1}, {0x1A0, 0x1A4, 1}, {0x1AF, 0x1AF, 1}, {0x386, 0x386, 38},
    {0x388, 0x38A, 37}, {0x38C, 0x38C, 64}, {0x38E, 0x38F, 63}, {0x460, 0x480, 1}, {0x48A, 0x4BE, 1}, {0x4C1, 0x4CD, 1},
    {0x4D0, 0x52E, 1}, {0x1E00, 0x1E94, 1}, {0x1EA0, 0x1EFE, 1}};
static bool Holds(char32_t first, char32_t last, char32_t step, char32_t letter) {
  return letter >= first && letter <= last && (step > 1 || (letter - first) % 2 == 0);
}
static char32_t Lower(char32_t letter) {
  for (auto& [first, last, step] : largeLetters)
    if (Holds(first, last, step, letter)) return letter + step;
  return letter;
}
static char32_t Upper(char32_t letter) {
  for (auto& [first, last, step] : largeLetters)
    if (Holds(first + step, last + step, step, letter)) return letter - step;
  return letter;
}
static std::u32string With(char32_t (*change)(char32_t), std::u32string text) {
  for (char32_t& letter : text) letter = change(letter);
  return text;
}

void SensitiveCfgLoader::OnLoad() {
  if (IsAsked()) return;
  words_.clear();
  Ref<TextAsset> file = ConfigManager::GetText("filter", "configbin.bundle");
  if (!file) return LogError("can not open filter.txt file!");
  if (file->text.empty()) return LogError("屏蔽字为空。");
  Add(file->text);
}

void SensitiveCfgLoader::Add(std::string_view words) {
  for (std::string_view line : Split(words, '\n')) {
    const std::u32string word = Letters(Trim(line));
    if (word.empty()) continue;
    Words& group = words_[word[0]];
    group.longest = std::max(group.longest, word.size());
    group.all.insert(word);
  }
}

const SensitiveCfgLoader::Words* SensitiveCfgLoader::Beginning(char32_t letter) const {
  auto found = words_.find(Lower(letter));
  if (found == words_.end()) found = words_.find(Upper(letter));
  return found == words_.end() ? nullptr : &found->second;
}

void SensitiveCfgLoader::Mask(std::u32string& text) const {
  for (size_t i = 0; i < text.size(); ++i) {
    const Words* words = Beginning(text[i]);
    for (size_t length = 1; words && length <= std::min(words->longest, text.size() - i); ++length) {
      const std::u32string part = text.substr(i, length);
      if (!words->all.count(With(Upper, part)) && !words->all.count(With(Lower, part))) continue;
      const std::u32string stars(size_t(CharCount(TextOf(part))), U'*');
      for (size_t at = 0; (at = text.find(part, at)) != text.npos; at += stars.size()) text.replace(at, length, stars);
      break;  // nothing that begins here is left
    }
  }
}

static size_t FirstTag(std::string_view text) {  // "I <3 you" has none
  size_t at = text.find('<');
  while (at != text.npos && PlainText(text.substr(at, 2)).front() == '<') at = text.find('<', at + 1);
  return std::min(at, text.size());
}

std::string SensitiveCfgLoader::FromatDirtyLanguage(std::string_view text) const {
  std::string masked;
  while (!text.empty()) {
    const size_t tag = FirstTag(text), end = std::min(text.find('>', tag), text.size() - 1) + 1;
    std::u32string words = Letters(text.substr(0, tag));
    Mask(words);
    masked += TextOf(words);
    if (tag < text.size()) masked += text.substr(tag, end - tag);
    text.remove_prefix(tag < text.size() ? end : tag);
  }
  return masked;
}
std::string SensitiveCfgLoader::FormatDirtyLanguage(std::string_view text, bool& isFormat) const {
  std::string masked = FromatDirtyLanguage(text);
  isFormat = !text.empty() && isFormatbyStar(masked);
  return masked;
}

bool SensitiveCfgLoader::ContainDirtyLanguage(std::string_view text) const {
  const std::u32string letters = Letters(text);
  for (size_t i = 0; i < letters.size(); ++i)
    if (auto found = words_.find(letters[i]); found != words_.end())
      for (size_t length = 1; length <= std::min(found->second.longest, letters.size() - i); ++length)
        if (found->second.all.count(letters.substr(i, length))) return true;
  return false;
}
