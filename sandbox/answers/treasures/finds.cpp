#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/drops.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/world/tables.h"
#include "tables/drops.h"
#include "tables/npcs.h"

namespace sandbox {

// Treasures that monsters have swallowed: players sometimes find one when they defeat a monster of about their own
// level. They only find kinds that they can already use.

// list: of "drop_list_cfg"; home: the place where monsters drop mostly this treasure
struct Hoard {
  int level, list, home = 0;
};
constexpr int hollow = 1033, terraces = 1034;
constexpr Hoard hoards[] = {{12, 17001}, {19, 17002}, {26, 17003}, {27, 17004}, {26, 17005}, {27, 17006}, {28, 17007},
    {32, 17008, hollow}, {34, 17009, terraces}, {36, 17010}, {36, 17011, hollow}, {36, 17012}, {38, 17013}, {38, 17014},
    {38, 17015}};

ANSWERS {
  When(Plunders, [](Player& p, SceneObject& who) {
    constexpr double usual = 0.08, atHome = 0.2;
    constexpr int tooWeak = 10;  // levels below the player
    constexpr int outgrown = 84;  // the highest level that monsters must have for a treasure
    Ref<Scene> here = who.scene.Get();
    if (!p.client || !here || who.configId == 0) return;
    if (who.Get(prop::Level) + tooWeak < std::min(p.Get(prop::Level), outgrown)) return;
    std::vector<const Hoard*> fits;
    for (const Hoard& hoard : hoards)
      if (p.Get(prop::Level) >= hoard.level) fits.push_back(&hoard);
    const auto isElsewhere = [&](const Hoard* hoard) { return hoard->home != here->row.id; };
    const bool isHome = !std::ranges::all_of(fits, isElsewhere);
    const double rate = isHome ? atHome : usual;
    if (isHome) std::erase_if(fits, isElsewhere);
    if (fits.empty() || Roll(1, 1000) > int(rate * 1000)) return;
    const auto list = ConfigManager::Get<DropListCfgLoader>()->GetConfig(OneOf(fits)->list);
    if (!list) return;
    for (const DropItem& found : OneOf(*list).dropItems) Drop(*here, who.at, found.ItemID, found.Count, p.guid);
  });
}

}  // namespace sandbox
