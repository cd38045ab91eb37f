/*
 * Turns the letters in the player's record into data and texts for display. ReadLetters copies the
 * rows; LetterText then translates a sender, title or content, and ReadAppendix parses the
 * attached items, which MoneyLineOf sorts into money and others.
 */
#include "features/mail/letters.h"

#include <pugixml.hpp>

#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/letters.h"
#include "tables/named.h"
#include "tables/runes.h"
#include "ui/widgets/shortcuts.h"

std::vector<E_Letter> ReadLetters() {
  std::vector<E_Letter> letters;
  for (const Letters& each : Letters::Of(MainPlayer()))
    letters.push_back({each.letter, each.sender, each.title, each.text, each.appendix, each.taken,
        ServerTimeManager::ConvertDoubleToDateTime(each.date).ToString("yyyy-MM-dd HH:mm:ss"), each.read});
  // The record is turned round, so its last row becomes the first letter.
  std::ranges::reverse(letters);
  return letters;
}

static std::string Translated(const std::string& key) {
  const std::string text = GameItemUtil::GetLanguage(key);
  return text.empty() ? key : text;
}
std::string LetterText(const std::string& text, bool translatesArguments) {
  const auto parts = Split(text, '#');
  // Text with a '#' whose first part isn't a known key may be ordinary writing, so it is handled
  // whole.
  if (parts.size() < 2 || GameItemUtil::GetLanguage(parts[0]).empty()) return Translated(text);
  std::vector<Variant> values;
  for (size_t i = 1; i < parts.size(); ++i)
    values.push_back(translatesArguments ? Translated(std::string(parts[i])) : std::string(parts[i]));
  return GameItemUtil::FormatStringByLanguage(GameItemUtil::GetLanguage(parts[0]), values);
}

Things ReadAppendix(const std::string& text) {
  constexpr size_t largest = 20'000, most = 6;
  Things things;
  pugi::xml_document document;
  if (text.size() > largest || !document.load_buffer(text.data(), text.size())) return things;
  size_t read = 0;
  for (pugi::xml_node entry : document.child("mail").children("obj")) {
    // Entries without a photo count towards the limit too, so at most 6 are looked up.
    if (++read > most) break;
    if (const int thing = entry.attribute("cfg").as_int(); !FindLook(thing).photo.empty())
      things.emplace_back(thing, int64_t(entry.attribute("amount").as_llong()));
  }
  if (document.child("mail")) return things;
  for (pugi::xml_node row : document.child("Table").children("Row")) {
    const int thing = row.attribute("Cfg").as_int();
    if (row.attribute("ID").as_int() != 0 || FindLook(thing).photo.empty()) continue;
    things.emplace_back(thing, int64_t(row.attribute("Amount").as_llong()));
    // Reading ends after the first thing that isn't a rune: rune, rune, sword, rune gives three
    // things.
    if (!ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(thing)) break;  // only runes may come in several rows
  }
  return things;
}

int MoneyLineOf(int thing) {
  const Row<ItemMainCfg> row = GameItemUtil::GetItemMainCfg(thing);
  if (!row || row->CapitalValue >= 2) return -1;
  if (thing == Named::Silver) return 0;
  return row->CapitalType == 1 || row->CapitalType == 2 ? row->CapitalType : -1;
}
