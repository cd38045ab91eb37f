#include "properties/fishing.h"
#include "records/fishing.h"

#include "records/moving.h"
#include "records/tasks.h"
#include "sandbox/answers/activities/conditions.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/answers/tasks/quests.h"
#include "sandbox/world/client_knows.h"
#include "tables/fishing.h"
#include "tables/items.h"

namespace sandbox {

// Fishing in company: rooms of up to four players by the water, what bites, and what gets away. A player who walks off,
// changes the place or stays offline leaves the room. It ends with the last one.

constexpr double BiteTime = 3, Watch = 2;  // seconds
constexpr float Reach = 4;  // metres that a player may move before leaving the room
constexpr int GoodPlace = 3003025;  // an object that faces the water

struct FishingWords {
  using EndsWithServer = void;
  std::map<int64_t, std::string> words;
};  // the password of each room, by its leader
struct Fisher {
  FIELD(int, next);  // the next catch, as set by a server command
  FIELD(int64_t, wentAway);  // when the player went offline; 0 while online
  int cast = 0, fish = 0;  // number of the cast; the fish that has bitten
  bool waits = false, sits = false, isSure = false;  // isSure: the fish won't get away
  int64_t cameAt = 0;  // into the room, by RealNow
  Vec3 seat{0};
  Weak<Scene> water;  // the scene of the player's room
};

static FishingRooms RoomOf(Player& p) {
  const auto room = p.scene ? FishingRooms::Find(*p.scene.Get(), p.Get(prop::GoFishingLeaderGuid)) : std::nullopt;
  return room ? *room : FishingRooms();
}

// ---- rooms

static void Stop(Player& p) {
  Fisher& fisher = p.State<Fisher>();
  ++fisher.cast;
  fisher.fish = 0;
  fisher.waits = false;
  p.Set(prop::FishingStatus, 0);
  p.Set(prop::AutoFishing, 0);
}
static void Leave(Player& p) {
  constexpr int Experience = 120001;
  const int64_t leader = p.Get(prop::GoFishingLeaderGuid), since = p.Get(prop::StartGoFishingTime);
  if (leader == 0 && since == 0) return;
  Stop(p);
  Fisher& fisher = p.State<Fisher>();
  Ref<Scene> scene = std::exchange(fisher.water, {}).Get();
  fisher.sits = false;
  const int64_t until = fisher.wentAway ? fisher.wentAway : scene ? p.world.Now() : since;
  fisher.wentAway = 0;
  p.Set(prop::GoFishingLeaderGuid, 0);
  p.Set(prop::StartGoFishingTime, 0);
  if (since > 0) GainExperience(p, sandbox::Experience(p, Experience) * (std::max<int64_t>(0, until - since) / 1000));

  const int index = scene ? FishingRooms::Of(scene).IndexOf(leader) : -1;
  if (index < 0) return;  // the server was started anew meanwhile
  auto rooms = FishingRooms::Of(scene);
  FishingRooms room = rooms[index];
  std::ranges::replace(room.member, p.guid, int64_t(0));
  // The next player becomes the leader.
  std::ranges::stable_partition(room.member, [](int64_t role) { return role > 0; });
  auto& words = scene->State<FishingWords>().words;
  if (room.Leader() == 0) {
    words.erase(leader);
    return rooms.Remove(index);
  }
  if (room.Leader() != leader) {
    if (auto word = words.extract(leader); !word.empty()) {
      word.key() = room.Leader();
      words.insert(std::move(word));
    }
    for (int64_t role : room.member)  // also offline players
      if (Ref<Player> other = p.world.accounts.WithGuid(role)) other->Set(prop::GoFishingLeaderGuid, room.Leader());
  }
  rooms.Set(index, room);
}
static void WatchOver(Player& p) {  // leaves the room once the player has moved away
  if (!p.scene) return;
  p.scene->After(Watch, {&p, [&p](Scene& scene) {
    const Fisher& fisher = p.State<Fisher>();
    if (!fisher.sits || p.scene.Get() != &scene) return;
    if (glm::distance(fisher.seat, p.at) > Reach) Leave(p);
    else WatchOver(p);
  }});
}
static void Come(Player& p, int64_t leader) {
  p.State<Fisher>() = {.next = p.State<Fisher>().next, .cameAt = RealNow(), .water = p.scene};
  p.Set({{"GoFishingLeaderGuid", leader}, {"StartGoFishingTime", p.world.Now()}, {"FishNumber", 0},
      {"FishingStatus", 0}, {"AutoFishing", 0}});
  if (FishingGear::Of(p).Count() == 0) FishingGear::Of(p).Add({});
}
// Clients never show a room that comes after the player has closed the list.
static bool HasUnseenRoom(Player& p) {
  const Fisher& fisher = p.State<Fisher>();
  return p.Get(prop::GoFishingLeaderGuid) != 0 && !fisher.sits && fisher.cameAt <= KnownUntil(p);
}
static bool MayComeOrWord(Player& p) {  // tells the player why not; leaves a room that the client never shows
  if (p.Get(prop::FightState)) p.Notice("fish_not_hunted");
  else if (p.Get(prop::GoFishingLeaderGuid) != 0 && !HasUnseenRoom(p)) p.Notice("fish_has_room");
  else {
    Leave(p);
    return bool(p.scene);
  }
  return false;
}

static void Found(Player& p, const std::string& wanted, const std::string& word) {
  const bool isWord = Trim(word).empty() || ToNumber<int>(Trim(word));
  if (!isWord) return p.Notice("fish_word_is_number");
  if (!MayComeOrWord(p)) return;
  const std::string name = Trim(wanted).empty() ? p.name : wanted;  // by default, the player's own name
  std::string letters = name;
  std::erase(letters, ' ');  // IsRefused compares names without blanks
  if (p.world.accounts.IsRefused(letters)) return p.Error(NameRefused);
  Come(p, p.guid);
  const std::string lock(Trim(word));
  if (!lock.empty()) p.scene->State<FishingWords>().words[p.guid] = lock;
  FishingRooms::Of(*p.scene.Get()).Put({.member = {p.guid}, .name = name, .lock = lock.empty() ? "" : "*"});
}
static void Join(Player& p, int index) {
  auto rooms = FishingRooms::Of(*p.scene.Get());
  FishingRooms room = rooms[index];
  auto place = std::ranges::find(room.member, int64_t(0));
  if (place == room.member.end()) return p.Notice("fish_condition_full");
  Come(p, room.Leader());
  *place = p.guid;
  rooms.Set(index, room);
}
static void Enter(Player& p, int64_t leader, const std::string& word) {
  const FishingRooms own = RoomOf(p);
  if (leader == p.guid && own.Count() == 1 && HasUnseenRoom(p) && !p.Get(prop::FightState)) {
    auto rooms = FishingRooms::Of(*p.scene.Get());
    rooms.RemoveOf(leader);
    rooms.Put(own);  // clients go to their own room when it appears in the list
    return;
  }
  if (!MayComeOrWord(p)) return;
  if (leader == p.guid && own.Count() > 1) leader = own.member[1];  // leads the room since the player has just left it
  const int index = FishingRooms::Of(*p.scene.Get()).IndexOf(leader);
  if (index < 0) return p.Notice("fish_condition_gone");
  auto& words = p.scene->State<FishingWords>().words;
  if (auto wanted = words.find(leader); wanted != words.end() && wanted->second != Trim(word))
    return p.Notice("fish_condition_word");
  Join(p, index);
}
static void EnterAny(Player& p) {
  if (!MayComeOrWord(p)) return;
  auto rooms = FishingRooms::Of(*p.scene.Get());
  for (int i = 0; i < rooms.Count(); ++i)
    if (rooms[i].lock.empty() && rooms[i].Count() < int(rooms[i].member.size())) return Join(p, i);
  p.Notice("fish_condition_none");
}

// ---- gear

static void Use(Player& p, int slot) {
  Ref<Item> thing = p.Bag().SeenAt(slot);
  const auto row = thing ? GameItemUtil::GetItemMainCfg(thing->configId) : nullptr;
  if (!row || p.Get(prop::GoFishingLeaderGuid) == 0) return p.Error(NotPossibleNow);
  auto rows = FishingGear::Of(p);
  FishingGear gear = rows[0];
  int32_t *part = nullptr, *left = nullptr;
  switch (FishingPart(row->Type)) {
    case FishingPart::Rod:
      part = &gear.rod;
      left = &gear.rodLeft;
      break;
    case FishingPart::Hook:
      part = &gear.hook;
      left = &gear.hookLeft;
      break;
    case FishingPart::Bait:
      part = &gear.bait;
      left = &gear.baitLeft;
      break;
    default: return p.Error(NotPossibleNow);
  }
  const int before = *part, beforeLeft = *left;
  *part = thing->configId;
  *left = thing->Get(prop::DurabilityValue);
  p.Bag().Take(slot);
  Gets(p, "other gear");
  // There is room, because the new part has just left its place.
  if (before > 0) p.Bag().Put(before, 1, {{"DurabilityValue", beforeLeft}});
  rows.Set(0, gear);
}
static void WearOut(Player& p) {
  auto rows = FishingGear::Of(p);
  FishingGear gear = rows[0];
  for (auto [part, left] :
      {std::pair(&gear.rod, &gear.rodLeft), {&gear.hook, &gear.hookLeft}, {&gear.bait, &gear.baitLeft}}) {
    if (*part == 0 || --*left > 0) continue;
    p.Notice("fish_condition_worn", {"name_" + std::to_string(*part)});
    *part = *left = 0;
  }
  rows.Set(0, gear);
}

// ---- catching fish. Bold settings (far out, a fast reel, a strong pull) bring more rare fish, but more of them get
// away.

static int Bold(Player& p) {
  return std::clamp(p.Get(prop::PoleType), 0, 1) + std::clamp(p.Get(prop::SpeedType), 0, 1) +
      std::clamp(p.Get(prop::StrengthType), 0, 2);
}

static int WhatBites(Player& p) {
  constexpr int Common = 100;  // fish with a smaller probability are rare
  const int wanted = std::exchange(p.State<Fisher>().next, 0);
  if ((p.State<Fisher>().isSure = wanted > 0)) return wanted;
  const auto& fishes = ConfigManager::Get<FishGameCfgLoader>()->GetData();
  const int more = Bold(p) + (FishingGear::Of(p)[0].bait > 0 ? 2 : 0);
  auto share = [&](const FishGameCfg& fish) { return fish.probability * (fish.probability < Common ? 4 + more : 4); };
  int all = 0;
  for (auto& [id, fish] : fishes) all += share(fish);
  int chance = Roll(1, std::max(1, all));
  for (auto& [id, fish] : fishes)
    if ((chance -= share(fish)) <= 0) return id;
  return 0;
}
static bool OwnsRod(Player& p) {
  return std::ranges::any_of(p.Bag().Items(), [](auto& place) {
    const auto row = GameItemUtil::GetItemMainCfg(place.second->configId);
    return row && FishingPart(row->Type) == FishingPart::Rod;
  });
}
static void ThrowLine(Player& p) {
  Fisher& fisher = p.State<Fisher>();
  if (RoomOf(p).Leader() == 0) return;
  if (FishingGear::Of(p)[0].rod == 0) {
    Stop(p);
    return p.Notice(OwnsRod(p) ? "fish_condition_rod" : "fish_condition_no_rod");
  }
  if (fisher.waits || fisher.fish) return;
  fisher.waits = true;
  p.Set(prop::FishingStatus, 1);
  p.scene->After(BiteTime, {&p, [&p, cast = ++fisher.cast](Scene&) {
    Fisher& fisher = p.State<Fisher>();
    if (fisher.cast != cast || !fisher.waits) return;
    fisher.waits = false;
    fisher.fish = WhatBites(p);
    p.Send(FishBites{fisher.fish});
  }});
}
static void Land(Player& p) {
  const auto fish = ConfigManager::Get<FishGameCfgLoader>()->GetConfig(std::exchange(p.State<Fisher>().fish, 0));
  if (!fish) return;
  const auto company = ConfigManager::Get<FishGamePublicLoader>()->GetConfig(FishPublicCfg::Company);
  const int withOthers = company ? company->Percent() * (RoomOf(p).Count() - 1) : 0;
  const int chance = 70 + withOthers + (FishingGear::Of(p)[0].hook > 0 ? 15 : 0) - 5 * Bold(p);
  WearOut(p);
  if (p.State<Fisher>().isSure || Roll(1, 100) <= chance) {
    p.Add(prop::FishNumber, 1);
    Count(p, Condition::Fish);
    const Amounts caught = GameItemUtil::AnalyseItemString(fish->Item);
    Give(p, caught);
    if (!caught.empty()) p.Notice("fish_condition_caught", {"name_" + std::to_string(caught.front().thing)});
    return p.Send(FishCaught{fish->ID});  // the client casts again after showing the fish
  }
  p.Notice("fish_condition_lost");
  if (p.Get(prop::AutoFishing)) ThrowLine(p);
  else Stop(p);
}

static void ReelIn(Player& p) {  // also lands a fish that is on the line
  p.Set(prop::AutoFishing, 0);
  p.Set(prop::FishingStatus, 0);  // so that the client doesn't offer the next cast
  Land(p);
  Stop(p);
}

template <IsCommand Command>
static void Sets(const char* property, int most) {
  On<Command>([=](Player& p, const Command& wish) { p.Set(property, std::clamp(wish.how, 0, most)); });
}

ANSWERS {
  On<CreateFishingRoom>([](Player& p, const CreateFishingRoom& room) { Found(p, room.name, room.word); });
  On<EnterFishingRoom>([](Player& p, const EnterFishingRoom& room) { Enter(p, room.leader, room.word); });
  On<EnterAnyFishingRoom>(EnterAny);
  On<LeaveFishingRoom>([](Player& p) {
    ReelIn(p);
    Leave(p);
  });
  On<TakePose>(TakePose::Fishes, [](Player& p) {
    if (RoomOf(p).Leader() == 0) return;
    Fisher& fisher = p.State<Fisher>();
    fisher.seat = p.at;
    for (const Ref<SceneObject>& mark : p.scene->Objects())
      if (mark->configId == GoodPlace && glm::distance(mark->at, p.at) < Reach) p.orient = mark->orient;
    // before the pose, because clients no longer turn a player who fishes
    p.Send(SomebodyIsPut{.who = p.id, .values = {p.at.x, p.at.y, p.at.z, p.orient}});
    p.Pose(MovementMode::Fish);
    if (!std::exchange(fisher.sits, true)) WatchOver(p);
  });

  On<CastLine>(ThrowLine);
  On<CastAgainAndAgain>([](Player& p) {
    if (RoomOf(p).Leader() == 0) return;
    p.Set(prop::AutoFishing, 1);
    ThrowLine(p);
  });
  On<StopFishing>(ReelIn);
  On<LandFish>(Land);
  On<UseFishingGear>([](Player& p, const UseFishingGear& wish) { Use(p, wish.gear); });
  Sets<CastFar>("PoleType", 1);
  Sets<ReelFast>("SpeedType", 1);
  Sets<PullHard>("StrengthType", 2);

  When(SceneLeft, [](Player& p, Scene&) { Leave(p); });
  When(LetGo, [](Player& p, MovementMode next) {
    if (next != MovementMode::Fish) Leave(p);
  });
  When(WentAway, [](Player& p) {  // the fish is lost; the player can cast again after coming back
    Fisher& fisher = p.State<Fisher>();
    ++fisher.cast;
    fisher.fish = 0;
    fisher.waits = fisher.sits = false;
    if (p.Get(prop::GoFishingLeaderGuid)) fisher.wentAway = p.world.Now();
  });
  When(WasCutOff, [](Player& p, int64_t at) { p.State<Fisher>().wentAway = at; });
  When(StayedAway, Leave);
  // Leaves the room if the client was started anew, because it doesn't know that the player fishes.
  When(CameBack, [](Player& p) {
    constexpr double sitsDown = 5;
    if (p.Get(prop::GoFishingLeaderGuid) == 0) return;
    p.world.After(sitsDown, {&p, [&p] {
      if (p.client && !p.State<Fisher>().sits) Leave(p);
    }});
  });
  When(SceneEntered, [](Player& p) {
    if (p.State<Fisher>().water.Get() != p.scene.Get()) Leave(p);
    p.State<Fisher>().wentAway = 0;
  });
  When(ThingMade, [](Player&, Item& thing) {
    const auto row = GameItemUtil::GetItemMainCfg(thing.configId);
    if (row && row->DurabilityValue > 0 && thing.Get(prop::DurabilityValue) == 0)
      thing.Set(prop::DurabilityValue, row->DurabilityValue);
  });

  Word("fishing: opens a fishing room for the player, and adds a place to fish if there is none", [](Player& p, Args) {
    if (std::ranges::none_of(
            p.scene->Objects(), [](const Ref<SceneObject>& mark) { return mark->configId == GoodPlace; }))
      p.scene->Add("fishing_place", p.at);
    Found(p, "Duck Pond", "");
  });
  Word("fish ID: sets the next catch", [](Player& p, Args a) { p.State<Fisher>().next = a.Int(0); });
}

}  // namespace sandbox
