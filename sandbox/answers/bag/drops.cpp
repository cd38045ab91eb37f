#include "sandbox/answers/bag/drops.h"

#include <algorithm>
#include <cmath>

#include "records/gains.h"
#include "records/settings.h"
#include "records/things.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/boxes.h"
#include "sandbox/answers/teams/teams.h"
#include "sandbox/world/full_bags.h"
#include "tables/npcs.h"
#include "tables/picked_up.h"

namespace sandbox {
namespace {
constexpr int ForAll = 0, ForOwner = 2;  // who may pick an item up, in the numbers of clients
constexpr double Lifetime = 60;

struct Lying {
  FIELD(int, item);
  FIELD(int, count);
  FIELD(int64_t, owner);
  FIELD(float, x);
  FIELD(float, y);
  FIELD(float, z);
};
struct Drops {
  FIELD(int, last);  // the latest key
  FIELD(ById<Lying>, lying);
};

// True if the player picks up items of this kind automatically.
bool WantsKind(Player& p, int thing) {
  const auto kind = PickupKindOf(thing);
  const auto choice = kind ? PickUpChoices::Find(p, int(*kind)) : FoundRow<PickUpChoices>();
  return !choice || choice->on == 1;
}
bool PicksUp(Player& p, int thing) { return p.Get(prop::OffLineAutoPickUP) == 1 && WantsKind(p, thing); }
// True if the player gets the item without picking it up, because there is no way back into an instance.
bool GetsAnyway(Player& p, const Scene& scene, int thing) {
  return scene.row.IsVisited() ? WantsKind(p, thing) : PicksUp(p, thing);
}
bool IsPickedUp(Scene& scene, const Lying& drop) {
  return std::ranges::any_of(
      scene.Players(), [&](auto& player) { return player->guid == drop.owner && PicksUp(*player, drop.item); });
}

void Announce(Player& to, Scene& scene, int key, const Lying& drop) {
  to.Send(ThingsOnGround{{{.key = key,
      .automatic = IsPickedUp(scene, drop),
      .thing = drop.item,
      .owner = drop.owner,
      .at = {.x = drop.x, .y = drop.y, .z = drop.z},
      .whose = drop.owner ? ForOwner : ForAll}}});
}

// Removes an item from the ground. Clients notice that its row in LyingKeys is gone.
void Forget(Scene& scene, int key) {
  scene.State<Drops>().lying.erase(key);
  LyingKeys::Of(scene).RemoveOf(key);
}

std::map<int, ThingCount> OwnThere(Player& p, Scene& scene) {  // by key
  std::map<int, ThingCount> own;
  for (auto& [key, drop] : scene.State<Drops>().lying)
    if (drop.owner == p.guid && GetsAnyway(p, scene, drop.item)) own[key] = {drop.item, drop.count};
  return own;
}
// Gives players who leave what belongs to them.
void TakeAlong(Player& p, Scene& scene) {
  for (auto& [key, thing] : OwnThere(p, scene)) {
    Forget(scene, key);
    Guarded([&] { Reward(p, {thing}); });
  }
}
// Removes an item whose time is over. Its owner may still get it, because the bag may have been full, or the player
// offline.
void RunOut(Scene& scene, int key) {
  const Lying drop = scene.State<Drops>().lying[key];
  Forget(scene, key);
  Ref<Player> owner = scene.world.accounts.WithGuid(drop.owner);
  if (owner && GetsAnyway(*owner, scene, drop.item)) Give(*owner, {{drop.item, drop.count}});
}

// Clients ask for an item again and again while it lies there, so the message comes only now and then.
struct HeardOfFullBag {
  FIELD(int64_t, at);
};
void TellFullAtTimes(Player& p, int thing) {
  constexpr int64_t between = 20'000;  // milliseconds
  int64_t& at = p.State<HeardOfFullBag>().at;
  if (at && p.world.Now() - at < between) return;
  at = p.world.Now();
  TellFull(p, thing);
}

void PickUp(Player& p, int key) {
  Ref<Scene> here = p.scene.Get();
  auto& lying = here->State<Drops>().lying;
  auto found = lying.find(key);
  if (found == lying.end()) return;
  const Lying drop = found->second;
  // Clients ask for all items on the ground at some time. Items that are picked up automatically come from any
  // distance; for others the player must be near.
  constexpr float Reach = 6;
  const bool isTooFar = std::hypot(drop.x - p.at.x, drop.z - p.at.z) > Reach && !IsPickedUp(*here, drop);
  if (isTooFar || (drop.owner && drop.owner != p.guid)) return;
  View& home = p.HomeOf(drop.item);
  if (home.Room(drop.item) < drop.count) return TellFullAtTimes(p, drop.item);
  home.PutSome(drop.item, drop.count);  // some items are used up as soon as they come
  here->Send(ThingGone{key});
  Forget(*here, key);
  ThingPickedUp(p, drop.item, drop.count);
  p.Send(FindsThing{.thing = drop.item,
      .count = drop.count,
      .x = int(std::lround(drop.x)),
      .y = int(std::lround(drop.y)),
      .z = int(std::lround(drop.z))});
}

bool IsTooStrongFor(const Player& p, const SceneObject& who) {
  auto kind = FindNpc(who.configId);
  return kind && kind->NoDropLevel > 0 && p.Get(prop::Level) - who.Get(prop::Level) > kind->NoDropLevel;
}
}  // namespace

Amounts TakeUp(Player& p, Scene& scene) {
  Amounts taken;
  for (auto& [key, thing] : OwnThere(p, scene)) {
    Forget(scene, key);
    ThingPickedUp(p, thing.thing, int(thing.count));
    taken.push_back(thing);
  }
  return taken;
}

void Drop(Scene& scene, Vec3 at, int item, int count, int64_t owner) {
  Drops& drops = scene.State<Drops>();
  const int key = ++drops.last;
  const Lying& drop =
      drops.lying[key] = {.item = item, .count = count, .owner = owner, .x = at.x, .y = at.y, .z = at.z};
  LyingKeys::Of(scene).Put({.drop = key});
  // players who are still loading get the whole list later
  for (auto& player : scene.Players())
    if (player->IsShown()) Announce(*player, scene, key, drop);
  scene.After(Lifetime, {&scene, [key](Scene& later) {
    if (later.State<Drops>().lying.contains(key)) RunOut(later, key);
  }});
}

void LeaveThings(SceneObject& beast, const std::vector<Ref<Player>>& felledBy) {
  if (IsForTeam(*beast.scene.Get())) {
    for (auto& player : felledBy) Plunders(*player, beast);
    return;
  }
  auto finder = std::ranges::find_if(felledBy, [&](auto& player) {
    bool hasNothing = false;
    HasNothingFor(*player, beast, hasNothing);
    return !hasNothing;
  });
  if (felledBy.empty()) return;
  if (finder == felledBy.end()) finder = felledBy.begin();  // this player is told why
  Plunders(**finder, beast);
  if (auto kind = FindNpc(beast.configId); finder != felledBy.begin() && kind && kind->BossType)
    felledBy.front()->Notice("lair_won_for", {"name_" + std::to_string(beast.configId), (*finder)->name});
}

ANSWERS {
  On<PickUpThing>([](Player& p, const PickUpThing& wish) { PickUp(p, int(wish.key)); });
  On<GiveUpThing>([](Player& p, const GiveUpThing& wish) {
    Ref<Scene> here = p.scene.Get();
    if (here->row.IsVisited()) return;  // items in instances come along when the player leaves
    auto& lying = here->State<Drops>().lying;
    auto found = lying.find(int(wish.key));
    if (found == lying.end() || found->second.owner != p.guid) return;
    found->second.owner = 0;
    here->Send(ThingFreed{found->first});
  });
  When(SceneEntered, [](Player& p) {
    for (auto& [key, drop] : p.scene->State<Drops>().lying) Announce(p, *p.scene.Get(), key, drop);
  });

  When(SceneLeft, TakeAlong);
  When(SceneEnded, [](Scene& scene) {
    while (!scene.State<Drops>().lying.empty())
      Guarded([&] { RunOut(scene, scene.State<Drops>().lying.begin()->first); });
  });

  When(HasNothingFor, [](Player& p, SceneObject& who, bool& hasNothing) { hasNothing |= IsTooStrongFor(p, who); });
  // A monster drops the items of its row in a circle around it.
  When(Plunders, [](Player& p, SceneObject& who) {
    Ref<Scene> here = who.scene.Get();
    auto kind = FindNpc(who.configId);
    if (!kind) return;
    Amounts left;
    if (!IsTooStrongFor(p, who))
      for (int drop : kind->dropIDList)
        for (auto& thing : OpenBox(p, drop)) left.push_back(thing);
    ThingsFound(p, who, left);
    constexpr float near = 5;  // where items of another monster may lie
    auto place = std::ranges::count_if(here->State<Drops>().lying,
        [&](auto& each) { return std::hypot(each.second.x - who.at.x, each.second.z - who.at.z) < near; });
    for (auto [item, count] : left) {
      const float turn = 2.4f * float(place), away = 1.5f + 0.35f * float(place++);  // with room for their names
      Drop(*here, here->place.OnGround(who.at.x + std::cos(turn) * away, who.at.z + std::sin(turn) * away, who.at),
          item, int(count), p.guid);
    }
    ThingsLeft(p, who, left);
  });

  Word(
      "loot CONFIG [COUNT] [METRES] [mine|others]: puts an item on the ground before the player, for everybody, for "
      "the player alone or for somebody else",
      [](Player& p, Args a) {
    constexpr int64_t somebody = 1'000'000'000;
    const float away = a.Count() > 2 ? float(a.Real(2)) : 4;
    Drop(*p.scene.Get(),
        p.scene->place.OnGround(p.at.x + std::cos(p.orient) * away, p.at.z + std::sin(p.orient) * away, p.at), a.Int(0),
        a.Int(1, 1),
        a.Text(3) == "mine"         ? p.guid
            : a.Text(3) == "others" ? somebody
                                    : 0);
  });
}

}  // namespace sandbox
