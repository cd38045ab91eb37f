/*
 * Masks listed words in messages and leaves markup as it is. OnLoad passes the word file to Add,
 * which groups the words by their first letter, so that a lookup tries only the few that can begin
 * at a position. FromatDirtyLanguage cuts a message at its tags, lets Mask work on the pieces
 * between them and joins everything again. Masking ignores case by trying each part in upper and
 * in lower case, whereas ContainDirtyLanguage compares the letters as they are.
 */
#include "tables/sensitive_words.h"

#include <clocale>
#include <cwctype>

#include "base/log.h"
#include "base/text.h"
#include "core/config/config_manager.h"
#include "core/texts/markup.h"
#include "platform/assets/kinds.h"

REGISTER(SensitiveCfgLoader);

// Whole characters let the code below cut and compare by index without splitting a multi-byte one.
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

// Knows the letters of all languages, whatever the language of the device.
static const locale_t anyLanguage = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
// If the locale couldn't be created, letters stay unchanged and masking distinguishes case.
static char32_t Lower(char32_t letter) {
  return anyLanguage ? char32_t(towlower_l(wint_t(letter), anyLanguage)) : letter;
}
static char32_t Upper(char32_t letter) {
  return anyLanguage ? char32_t(towupper_l(wint_t(letter), anyLanguage)) : letter;
}
static std::u32string With(char32_t (*change)(char32_t), std::u32string text) {
  for (char32_t& letter : text) letter = change(letter);
  return text;
}

void SensitiveCfgLoader::OnLoad() {
  if (IsAsked()) return;
  // Cleared before the file is opened: if that fails, no words from an earlier load remain.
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
    // Limits how many lengths are tried at each position of a text.
    group.longest = std::max(group.longest, word.size());
    group.all.insert(word);
  }
}

const SensitiveCfgLoader::Words* SensitiveCfgLoader::Beginning(char32_t letter) const {
  auto found = words_.find(Lower(letter));
  // The list may be in either case, so the upper-case letter is tried if the lower-case one has no
  // group.
  if (found == words_.end()) found = words_.find(Upper(letter));
  return found == words_.end() ? nullptr : &found->second;
}

void SensitiveCfgLoader::Mask(std::u32string& text) const {
  for (size_t i = 0; i < text.size(); ++i) {
    const Words* words = Beginning(text[i]);
    // Shorter parts are tried first, so the shortest word wins: with "ab" and "abc" in the list,
    // "abcd" becomes "**cd".
    for (size_t length = 1; words && length <= std::min(words->longest, text.size() - i); ++length) {
      const std::u32string part = text.substr(i, length);
      if (!words->all.count(With(Upper, part)) && !words->all.count(With(Lower, part))) continue;
      const std::u32string stars(size_t(CharCount(TextOf(part))), U'*');
      // Replaces the same spelling everywhere at once; others are found when the outer loop
      // reaches them. Moving past the stars keeps the search from matching its own output.
      for (size_t at = 0; (at = text.find(part, at)) != text.npos; at += stars.size()) text.replace(at, length, stars);
      break;  // all matches that begin with this letter are gone
    }
  }
}

// Skips each "<" that PlainText keeps as an ordinary character. Without a tag, the result is the
// size of the text.
static size_t FirstTag(std::string_view text) {  // "I <3 you" has no tag
  size_t at = text.find('<');
  while (at != text.npos && PlainText(text.substr(at, 2)).front() == '<') at = text.find('<', at + 1);
  return std::min(at, text.size());
}

std::string SensitiveCfgLoader::FromatDirtyLanguage(std::string_view text) const {
  std::string masked;
  while (!text.empty()) {
    // In "hi <b>x", tag is 3 and end is 6: "hi " is masked, "<b>" is copied and "x" is left for
    // the next pass. A tag without ">" reaches to the end of the text.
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
  // isFormatbyStar is also true for an empty text, so that case is excluded here.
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
