/*
 * Answers questions about the prices and gifts of the season pass from a table of keys and texts.
 * Text fetches a value, and the other methods cut it up on each call. Missing keys or places give
 * an empty text, no discount or a price of 0 instead of an error.
 */
#include "tables/season_pass.h"

#include "base/text.h"

REGISTER(SeasonCardMainCfgLoader);
REGISTER(SeasonCardTaskCfgLoader);
REGISTER(SeasonCardShopCfgLoader);
REGISTER(SeasonCardPublicCfgLoader);

std::string SeasonCardPublicCfgLoader::Text(const std::string& key) const {
  auto row = GetConfig(key);
  return row ? row->Value : "";
}
// Places count from 0. An empty result can be passed in again, so calls can be nested.
static std::string Part(const std::string& text, char separator, int place) {
  const auto parts = SplitList(text, separator);
  return place >= 0 && size_t(place) < parts.size() ? std::string(parts[size_t(place)]) : "";
}

int SeasonCardPublicCfgLoader::FullPrice(int levels) const {
  const std::string price = Text("LevelPrize");
  const auto parts = Split(price, ',');
  return parts.size() == 2 ? ParseInt(parts[1]) * levels : 0;
}
// Reads "0.9,5;0.8,20": more than 5 levels at once cost 90 % each.
std::optional<float> SeasonCardPublicCfgLoader::Discount(int levels) const {
  std::optional<float> factor;
  int best = -1;
  const std::string discounts = Text("Discount");
  for (std::string_view entry : SplitList(discounts, ';'))
    if (const auto parts = Split(entry, ',');
        parts.size() == 2 && ParseInt(parts[1]) < levels && ParseInt(parts[1]) > best) {
      best = ParseInt(parts[1]);
      factor = float(ParseDouble(parts[0]));
    }
  return factor;
}
int SeasonCardPublicCfgLoader::LevelPrice(int levels) const {
  // The cast cuts off fractions: 157.5 becomes 157.
  return int(float(FullPrice(levels)) * Discount(levels).value_or(1));
}
std::string SeasonCardPublicCfgLoader::CardPrice(int offer) const {
  // Offers count from 1, places from 0. With "a,5;b,9", offer 2 gives "9".
  return Part(Part(Text("GoldOrderPrice"), ';', offer - 1), ',', 1);
}
std::string SeasonCardPublicCfgLoader::CardGift(int offer) const {
  return Part(Text("GoldOrderExtraPrize"), ';', offer - 1);
}
