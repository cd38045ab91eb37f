#include "tables/pictures.h"

#include "records/pictures.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/errors.h"
#include "tables/items.h"

namespace sandbox {

// Old pictures of the valley, piece by piece. Each piece makes the player stronger, and a whole picture once more.

ANSWERS {
  When(Growing, [](Player& p, Gains& gains) {
    for (const ::Pictures& picture : ::Pictures::Of(p))
      gains.Add(ConfigManager::Get<QmshtPropCfgLoader>()->GainsOf(picture.page, picture.pieces));
  });
  On(CLIENT_CUSTOMMSG_REQ_QMSHT, 1, [](Player& p, Args a) {  // 1, the box of pieces, and a place in it
    Ref<Item> thing = a.Int(1) == Pictures ? p.Bag(Pictures).At(a.Int(2)) : nullptr;
    auto row = thing ? GameItemUtil::GetItemMainCfg(thing->configId) : nullptr;
    const int place = row ? ParseInt(row->CustomArgs) : 0, page = place / 1000, piece = place % 1000;
    if (!ConfigManager::Get<QmshtPropCfgLoader>()->GetDebrisConfigByPageAndIndex(page, piece) || piece < 1)
      return p.Error(NotPossibleNow);
    const auto picture = ::Pictures::Find(p, page).value_or(::Pictures{.page = page});
    const int bit = 1 << (piece - 1);
    if (picture.pieces & bit) return p.Error(NotPossibleNow);
    p.Bag(Pictures).Take(a.Int(2));
    ::Pictures::Of(p).Put({.page = page, .pieces = picture.pieces | bit});
    Gets(p, "a piece of the picture");
    Grow(p);
  });
}

}  // namespace sandbox
