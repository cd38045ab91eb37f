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
static std::string Part(const std::string& text, char separator, int place) {
  const auto parts = SplitList(text, separator);
  return place >= 0 && size_t(place) < parts.size() ? std::string(parts[size_t(place)]) : "";
}

int SeasonCardPublicCfgLoader::FullPrice(int levels) const {
  return ParseInt(Part(Text("LevelPrize"), ',', 1)) * levels;
}
// "0.9,5;0.8,20": of more than 5 levels each costs nine tenths.
int SeasonCardPublicCfgLoader::LevelPrice(int levels) const {
  float factor = 1;
  int best = 0;
  const std::string discounts = Text("Discount");
  for (std::string_view entry : SplitList(discounts, ';'))
    if (const auto parts = Split(entry, ',');
        parts.size() == 2 && ParseInt(parts[1]) < levels && ParseInt(parts[1]) > best) {
      best = ParseInt(parts[1]);
      factor = float(ParseDouble(parts[0]));
    }
  return int(float(FullPrice(levels)) * factor);
}
int SeasonCardPublicCfgLoader::CardPrice(int offer) const {
  return ParseInt(Part(Part(Text("GoldOrderPrice"), ';', offer - 1), ',', 1));
}
std::string SeasonCardPublicCfgLoader::CardGift(int offer) const {
  return Part(Text("GoldOrderExtraPrize"), ';', offer - 1);
}
