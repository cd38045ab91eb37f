/*
 * Decides whether the soul box can hold a soul, setting life stars only against life stars and
 * other souls only against other souls.
 */
#include "tables/souls.h"

#include "tables/boxes.h"

REGISTER(SoulMainCfgLoader);
REGISTER(SoulBoxCfgLoader);
REGISTER(SoulAttributeFormulaCfgLoader);
REGISTER(PropspiritCfgLoader);

bool IsForSoulBox(const SoulMainCfg& soul, const std::vector<int>& worn) {
  const bool isStar = soul.Position == LIFE_STAR_POS;
  std::vector<Row<SoulMainCfg>> rivals;
  for (int id : worn)
    if (auto other = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(id);
        other && (other->Position == LIFE_STAR_POS) == isStar)
      rivals.push_back(other);
  int places = 0;
  // With slots 1 to 7, a life star has 1 place and other souls have 6.
  for (auto& [place, row] : ConfigManager::Get<SoulBoxCfgLoader>()->GetData())
    places += (place == LIFE_STAR_POS) == isStar;
  return IsForBox(soul, rivals, places);
}
