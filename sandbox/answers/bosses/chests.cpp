/*
 * Places a chest near a fallen boss, sells its contents and sells further openings for gold. Leave
 * reacts to a kill and stores the boss's id and the end of the chest's time on the chest. Open
 * finds the chest by that id, and BuyOneMore uses the end time. Both work on the same count of
 * openings for the day, which Open raises and BuyOneMore lowers.
 */
#include "core/config/system_cfg.h"
#include "properties/bosses.h"
#include "records/bosses.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/boxes.h"
#include "sandbox/answers/bosses/lairs.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/needs.h"
#include "tables/formula_parser.h"
#include "tables/npcs.h"

// A defeated boss leaves a chest for a while. Everybody may open it, with one of two keys, a few times a day.
namespace sandbox {
namespace {
constexpr int Chest = 6290;
constexpr double Stays = 300;

// Returns a place beside the fallen boss, where the winner doesn't hide the chest. Keeps away from other chests,
// because each shows for how long it stays.
Vec3 Beside(const Scene& scene, Vec3 at, const SceneObject* who) {
  constexpr float aside = 2.4f, apart = 4;
  Vec2 way = who ? Vec2(at.x - who->at.x, at.z - who->at.z) : Vec2(0);
  // A winner who stands almost on the boss gives no clear direction, so the way the winner faces
  // is used.
  if (who && glm::length(way) < 0.5f) way = {std::cos(who->orient), std::sin(who->orient)};
  // Without a winner there is no direction, and a zero vector can't be normalized.
  if (way == Vec2(0)) return at;
  way = glm::normalize(way) * aside;
  Vec3 place(0);
  for (float side : {1.0f, -1.0f, 3.0f, -3.0f}) {
    // Steps sideways, at right angles to the line from winner to boss. If that line runs along x,
    // the tries are 2.4, -2.4, 7.2 and -7.2 along z. Neighbouring tries lie 4.8 apart, more than
    // the 4 required. If all are taken, the last one is used.
    place = scene.place.OnGround(at.x - side * way.y, at.z + side * way.x, at);
    if (std::ranges::none_of(scene.Objects(),
            [&](auto& object) { return object->configId == Chest && glm::distance(object->at, place) < apart; }))
      break;
  }
  return place;
}

void Leave(SceneObject& boss, SceneObject* by) {
  Ref<Scene> here = boss.scene.Get();
  auto kind = here && FightsIn(*here).comeBack ? FindNpc(boss.configId) : nullptr;
  if (!kind || kind->DefeatBuyList.empty()) return;
  constexpr double Corpse = 4.5;  // seconds for which the fallen boss covers the place
  const Ref<SceneObject> victor = by ? &MasterOf(*by) : nullptr;
  // Position and id are copied, because the boss may be gone when this runs.
  here->After(Corpse, {here.get(), [at = boss.at, config = boss.configId, victor](Scene& later) {
    // A winner who has left stands in another scene, where the position says nothing about this
    // one.
    const bool isThere = victor && victor->scene.Get().get() == &later;
    Ref<SceneObject> chest = later.Add(Chest, Beside(later, at, isThere ? victor.get() : nullptr), 0,
        {{"MasterID", config}, {"LifeTimeNPC", later.world.Now() + int64_t(Stays * 1000)}});
    later.After(Stays, {chest.get(), [chest](Scene& end) { end.Remove(chest); }});
  }});
}

bool IsThere(Player& p, int boss) {
  return p.scene && std::ranges::any_of(p.scene->Objects(), [&](auto& object) {
    return object->configId == Chest && object->Int(prop::MasterID) == boss;
  });
}
int Setting(const char* key) { return ParseInt(SystemValue("WorldBoss", key)); }

void Open(Player& p, int boss, size_t key) {
  auto kind = FindNpc(boss);
  // The key is also the index into the list of boxes, so it must be checked before the list is
  // read below.
  if (!kind || key >= kind->DefeatBuyList.size() || !IsThere(p, boss)) return p.Error(NotPossibleNow);
  if (p.Get(prop::BossDefeatBuyDay) >= Setting("BossDefeatBuy")) return p.Notice("richang_02");
  const std::string price =
      PriceNamed("WorldBoss", key == 0 ? "BossDefeatBuySpendOrdinary" : "BossDefeatBuySpendSupreme");
  // Payment comes after all other checks, so a refused player loses nothing.
  if (!Pay(p, AmountsOf(price))) return p.Error(NotPossibleNow);
  p.Add(prop::BossDefeatBuyDay, 1);
  const Amounts things = OpenBox(p, kind->DefeatBuyList[key]);
  Give(p, things);
  p.Send(BossChestOpened{things.Text()});
}
void BuyOneMore(Player& p) {
  constexpr int64_t toOpenIt = 5'000;  // milliseconds; a chest must stay that long, so that the player can open it
  const auto isChest = [&](auto& object) {
    return object->configId == Chest && object->Get(prop::LifeTimeNPC) > p.world.Now() + toOpenIt;
  };
  if (!p.scene || std::ranges::none_of(p.scene->Objects(), isChest)) return p.Notice("chest_gone");
  if (p.Get(prop::BossDefeatBuyDay) < Setting("BossDefeatBuy")) return p.Notice("chest_still_left");
  const int bought = p.Get(prop::DefeatBuyCounts);
  // The price depends on how many were bought before; the first purchase counts as 0.
  const int price =
      int(FormulaParserManager::CalcFormula({{"BuyCount", bought}}, PriceNamed("WorldBoss", "DefeatBuyCost")));
  // Pay stands last, so it runs only if the limit and the price are in order. A price of 0 or less
  // refuses the purchase instead of giving it away.
  if (bought >= Setting("DefeatBuyCount") || price <= 0 || !Pay(p, {{Gold, price}})) return p.Error(NotPossibleNow);
  p.Add(prop::DefeatBuyCounts, 1);
  // Lowers the count instead of raising the limit. With a limit of 3 and 3 opened, the count falls
  // to 2 and Open lets the player in once more.
  p.Add(prop::BossDefeatBuyDay, -1);
  Gets(p, "another chest");
}
}  // namespace

ANSWERS {
  When(Killed, Leave);
  On<OpenBossChest>([](Player& p, const OpenBossChest& wish) { Open(p, wish.boss, 0); });
  On<OpenBossChestWell>([](Player& p, const OpenBossChestWell& wish) { Open(p, wish.boss, 1); });
  On<BuyBossChest>(BuyOneMore);
  When(ThingOffered, [](Player&, int thing, Need& need) {  // keys for these chests
    // Marks the things that either price asks for as needed.
    for (const char* price : {"BossDefeatBuySpendOrdinary", "BossDefeatBuySpendSupreme"})
      for (auto [key, count] : AmountsOf(PriceNamed("WorldBoss", price)))
        if (key == thing) need.Takes(LairsFunction, Need::Always);
  });
}

}  // namespace sandbox
