#include "core/config/system_cfg.h"
#include "records/gains.h"
#include "sandbox/answers/answers.h"

// Gifts for new players, one after the other, each from a certain level on. The client reads the same list and shows
// the next gift.
namespace sandbox {
namespace {
struct Gift {
  int level, thing, count;
};

std::vector<Gift> Gifts() {
  const std::string list = SystemValue("NewPlayerWelfare", "EquipGive");
  std::vector<Gift> gifts;
  for (std::string_view entry : SplitList(list, ';'))
    if (auto parts = Split(entry, ','); parts.size() == 3)
      gifts.push_back({ParseInt(parts[0]), ParseInt(parts[1]), ParseInt(parts[2])});
  return gifts;
}
void OfferAfter(Player& p, int level) {
  constexpr int NoMore = 0;
  int next = NoMore;
  for (const Gift& gift : Gifts())
    if (gift.level > level && (next == NoMore || gift.level < next)) next = gift.level;
  p.Set(prop::CurEquipGiveLevel, next);
}
}  // namespace

ANSWERS {
  When(NewRole, [](Player& p) {
    p.Set(prop::CreateTime, DaysOf(p.world.Now()));
    OfferAfter(p, 0);
  });
  On<TakeNewcomerGift>([](Player& p) {
    const int level = p.Get(prop::CurEquipGiveLevel);
    if (level == 0 || p.Get(prop::Level) < level) return;
    OfferAfter(p, level);  // first, because an update may have removed the gift
    Amounts things;
    for (const Gift& gift : Gifts())
      if (gift.level == level) things.Add({gift.thing, gift.count});
    Give(p, things);
  });
}

}  // namespace sandbox
