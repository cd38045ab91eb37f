#include "base/date_time.h"
#include "properties/wardrobe.h"
#include "records/weddings.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/marriage/couples.h"
#include "sandbox/answers/marriage/weddings.h"
#include "sandbox/answers/open_lists.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/talk/inform.h"
#include "tables/marriage.h"
#include "tables/named.h"

// Weddings: the couple books an hour, drives through the garden, and holds a feast for its guests. All players are told
// when a wedding begins. There is one at a time.
namespace sandbox {
namespace {
constexpr int64_t Length = 30 * 60;  // seconds

struct Weddings {
  FIELD(std::vector<Booking>, booked);  // for today
  FIELD(Wedding, now);
  std::set<int64_t> awaited;  // starts that a timer waits for
  bool isResumed = false;  // the wedding that ran when the server ended was continued
};
struct HeardOfWedding {
  using EndsWithServer = void;
  int64_t visit = 0;
};
struct Drive {
  using EndsWithServer = void;
  Ref<SceneObject> carriage;
};  // of a scene
Weddings& All(World& world) { return world.State<Weddings>(); }

template <IsMessage Message>
void TellAll(World& world, const Message& message) {
  for (auto& p : world.accounts.Playing()) p->Send(message);
}
std::string NameOf(World& world, int64_t guid) {
  Ref<Player> who = world.accounts.WithGuid(guid);
  return who ? who->name : "";
}
WeddingOfNow Told(World& world, const Booking& wedding) {
  return {DaysOf(world.Local(wedding.start)), NameOf(world, wedding.man), NameOf(world, wedding.woman)};
}
BookedHour HourOf(World& world, const Booking& wedding) {
  return {wedding.place, NameOf(world, wedding.man), NameOf(world, wedding.woman)};
}
std::vector<Ref<Player>> CoupleOf(World& world, const Booking& wedding) {
  std::vector<Ref<Player>> both;
  for (int64_t guid : {wedding.man, wedding.woman})
    if (Ref<Player> who = world.accounts.WithGuid(guid)) both.push_back(who);
  return both;
}

// ---- wedding clothes, worn over everything else

struct EverydayClothes {
  FIELD(int, fashion);
};
void DressUp(Player& p) {
  if (p.Get(prop::FashionCloth) != Named::WeddingClothes)
    p.State<EverydayClothes>().fashion = p.Get(prop::FashionCloth);
  constexpr int heads = 100, groom = 8, bride = 7;  // heads with the hats of the wedding
  const int hat = p.Get(prop::Sex) == 1 ? groom : bride;
  p.Set({{"FashionCloth", Named::WeddingClothes}, {"Head", p.Get(prop::Head) % heads + hat * heads}});
}
void DressDown(Player& p) {
  if (p.Get(prop::FashionCloth) != Named::WeddingClothes) return;
  p.Set(prop::FashionCloth, p.State<EverydayClothes>().fashion);
  Grow(p);  // also shows the other gear again
}

// ---- the hour of a wedding

int64_t StartOf(World& world, const MarryOpentimeCfg& hour) {  // today
  return world.StartOfToday() + (int64_t(ParseInt(hour.Time)) * 60 + ParseInt(hour.Minute)) * 60'000;
}

// Corrects the state of players who were offline, or after a restart of the server: nobody stays in the carriage, or at
// a feast that is over. Players who have missed their hour can book another one.
void SetRight(Player& p) {
  Ref<Scene> here = p.scene.Get();
  const int state = p.Get(prop::marri_state);
  const bool isNow = All(p.world).now.Has(p.guid), drives = here && here->State<Drive>().carriage;
  const bool hasHour = isNow || std::ranges::any_of(All(p.world).booked, [&](auto& wedding) {
    return wedding.start + Length * 1000 > p.world.Now() && (wedding.man == p.guid || wedding.woman == p.guid);
  });
  if (state == HasHour && !hasHour) {
    p.Set(prop::marri_state, int(Married));
    // later, when the player can read it
    if (!IsOfVillage(p)) p.world.After(0, {&p, [&p] { Inform(p, "wedding_missed"); }});
  }
  if (state == OnRoad && !(isNow && drives)) {
    p.Set(prop::marri_state, int(isNow ? AtFeast : HasFeasted));
    p.Pose(MovementMode::Run);
  }
  if (state == AtFeast && !isNow) p.Set(prop::marri_state, int(HasFeasted));
  if (!isNow) DressDown(p);
}
bool IsFeast(Scene& scene) {
  const Ref<RuleCfg> event = EventOf(scene);
  return event && event->ID == Named::WeddingFeast;
}
void End(World& world) {
  Wedding wedding = std::exchange(All(world).now, {});
  if (wedding.couple.start == 0) return;
  TellAll(world, WeddingEnds());
  EndCards(world, wedding);
  for (auto& p : CoupleOf(world, wedding.couple)) SetRight(*p);
  for (auto& scene : std::vector(world.Scenes()))
    if (IsFeast(*scene)) EndEvent(*scene, true);
}
void Begin(World& world, const Booking& couple) {
  if (All(world).now.couple.start != couple.start) {
    End(world);
    All(world).now.couple = couple;
  }
  TellAll(world, WeddingBegins{Told(world, couple)});
  for (auto& p : CoupleOf(world, couple)) {
    if (IsOfVillage(*p)) DressUp(*p);  // players dress up when they set out
    p->Send(InvitedToWedding());  // they may enter their own feast, too
  }
  constexpr double soon = 8;  // again for clients whose clocks are a little behind
  world.After(soon, {&world, [&world, couple] {
    if (All(world).now.couple.start == couple.start) TellAll(world, WeddingGoesOn{Told(world, couple)});
  }});
  world.After(double(Length) - double(world.Now() - couple.start) / 1000, {&world, [&world, start = couple.start] {
    if (All(world).now.couple.start == start) End(world);
  }});
}
// Starts timers for today's weddings that have none, also after a restart of the server.
void Await(World& world) {
  if (const Booking now = All(world).now.couple; !std::exchange(All(world).isResumed, true) && now.start != 0) {
    if (world.Now() - now.start < Length * 1000) Begin(world, now);
    else End(world);
  }
  for (const Booking& wedding : All(world).booked) {
    const double left = double(wedding.start - world.Now()) / 1000;
    if (left < -double(Length) || wedding.start == All(world).now.couple.start) continue;
    if (!All(world).awaited.insert(wedding.start).second) continue;
    world.After(std::max(0.0, left), {&world, [&world, start = wedding.start] {
      auto& booked = All(world).booked;
      auto couple = std::ranges::find(booked, start, &Booking::start);  // the hour may belong to another couple by then
      if (couple == booked.end()) return;
      if (world.Now() - start < Length * 1000) Begin(world, *couple);
      else
        for (auto& p : CoupleOf(world, *couple)) SetRight(*p);
    }});
  }
}

void Book(Player& p, int place) {
  Ref<Player> partner = PartnerOrWord(p);
  if (!partner) return;
  const auto hours = ConfigManager::Get<MarryOpentimeCfgLoader>()->GetValue();
  const int state = p.Get(prop::marri_state);
  if (state == HasHour) return p.Notice("wedding_has_hour");
  if ((state != Married && state != HasFeasted) || place < 1 || place > int(hours.size()))
    return p.Error(NotPossibleNow);
  const int64_t start = StartOf(p.world, *hours[size_t(place - 1)]);
  auto& booked = All(p.world).booked;
  if (start <= p.world.Now() || std::ranges::count(booked, start, &Booking::start)) return p.Notice("wedding_taken");
  const bool isMan = p.Get(prop::Sex) == 1;
  const Booking& wedding =
      booked.emplace_back(Booking{place, isMan ? p.guid : partner->guid, isMan ? partner->guid : p.guid, start});
  for (Player* one : {&p, partner.get()}) one->Set(prop::marri_state, int(HasHour));
  TellAll(p.world, WeddingBooked{HourOf(p.world, wedding)});
  Await(p.world);
}

// ---- the carriage

bool GoOn(Scene& here, size_t& stage) {  // false once the carriage has arrived
  static constexpr float way[][2] = {{64, 22}, {80, 22}, {94, 30}, {101, 44}, {98, 58}, {90, 64}, {73, 58}, {64, 50}};
  Ref<SceneObject> carriage = here.State<Drive>().carriage;
  if (!carriage) return false;
  if (stage == std::size(way)) {
    here.Remove(std::exchange(here.State<Drive>().carriage, nullptr));
    auto both = CoupleOf(here.world, All(here.world).now.couple);
    std::erase_if(both, [](auto& p) { return p->Get(prop::marri_state) != OnRoad; });
    for (auto& p : both) p->Set(prop::marri_state, int(AtFeast));
    for (auto& p : both)
      if (!p->IsLed() && !EnterEvent(*p, Named::WeddingFeast)) p->Pose(MovementMode::Run);
    return false;
  }
  const Vec3 next = here.place.OnGround(way[stage][0], way[stage][1]);
  Step(*carriage, next, 0);
  if (glm::length((carriage->at - next) * Vec3(1, 0, 1)) < 0.8f) ++stage;
  return true;
}
void SetOut(Player& p) {
  const Booking& couple = All(p.world).now.couple;
  Ref<Player> partner = PartnerOrWord(p);
  Ref<Scene> here = p.scene.Get();
  if (!partner || p.Get(prop::marri_state) == OnRoad) return;  // on the road: the partner has answered first
  if (!here || here->row.id != Garden || p.Get(prop::marri_state) != HasHour ||
      (p.guid != couple.man && p.guid != couple.woman))
    return p.Error(NotPossibleNow);
  if (IsOfVillage(*partner) && !partner->scene) {
    partner->Enter(*here, here->FreePlace(p.at), p.orient);
    partner->Ready();
  }
  if (partner->scene.Get() != here) return p.Notice("wedding_wait", {partner->name});
  here->State<Drive>().carriage =
      here->Add("wedding_carriage", here->place.OnGround(64, 16), ToOrient(0), {{"Camp", p.Get(prop::Camp)}});
  for (Player* one : {&p, partner.get()}) {
    if (one->Get(prop::Dead)) StandUp(*one, 1);
    one->Pose(MovementMode::Marriage);
    DressUp(*one);
    one->Set(prop::marri_state, int(OnRoad));
  }
  here->Every(Beat, {here.get(), [stage = size_t(0)](Scene& way) mutable { return GoOn(way, stage); }});
}
}  // namespace

Wedding& CurrentWedding(World& world) { return All(world).now; }
bool IsInvited(Player& p) {
  const Wedding& wedding = CurrentWedding(p.world);
  return wedding.Has(p.guid) || std::ranges::count(wedding.invited, p.guid);
}

void TellOfDivorce(Player& p, const char* key) {
  constexpr double leaves = 1;  // clients leave a feast that is over at once
  const bool isAtFeast = p.scene && IsFeast(*p.scene.Get());
  if (!isAtFeast) return Inform(p, key);
  p.world.After(leaves, {&p, [&p, text = std::string(key)] { Inform(p, text); }});
}
void CancelWedding(Player& p) {
  std::erase_if(All(p.world).booked, [&](auto& wedding) { return wedding.man == p.guid || wedding.woman == p.guid; });
  ListChanged<SeeWeddingHours>(p.world);  // others can book the hour now
  const Wedding& now = CurrentWedding(p.world);
  if (!now.Has(p.guid)) return;
  for (auto& one : CoupleOf(p.world, now.couple))  // otherwise they would count as having missed it
    if (one->Get(prop::marri_state) == HasHour) one->Set(prop::marri_state, int(Married));
  for (auto& scene : p.world.Scenes())
    if (IsFeast(*scene))
      for (auto& guest : scene->Players())
        if (!now.Has(guest->guid)) TellOfDivorce(*guest, "wedding_parted");
  End(p.world);
}

ANSWERS {
  OnList<SeeWeddingHours>([](Player& p) {
    WeddingHours hours;
    for (const Booking& wedding : All(p.world).booked) hours.booked.push_back(HourOf(p.world, wedding));
    p.Send(hours);
  });
  On<BookWedding>([](Player& p, const BookWedding& wish) { Book(p, wish.place); });
  On<SetOutToWed>([](Player& p) { SetOut(p); });
  When(LetGo, [](Player& p, MovementMode next) {  // the player leaves the carriage, and can still go to the feast
    if (p.Get(prop::marri_state) == OnRoad && next != MovementMode::Marriage)
      p.Set(prop::marri_state, int(All(p.world).now.Has(p.guid) ? AtFeast : HasFeasted));
  });
  When(SceneEntered, [](Player& p) {
    Await(p.world);
    SetRight(p);
    // Waits a second, because the client must have all gear, and hats, first.
    auto isHisDay = [](Player& p) { return p.Get(prop::marri_state) == OnRoad || p.Get(prop::marri_state) == AtFeast; };
    if (isHisDay(p))
      p.scene->After(1, {&p, [&p, isHisDay](Scene&) {
        if (isHisDay(p)) DressUp(p);
      }});
    if (std::exchange(p.State<HeardOfWedding>().visit, p.loginNumber) == p.loginNumber) return;
    p.Send(WeddingEnds());  // ends another wedding that was over while the player was offline
    const Wedding& wedding = CurrentWedding(p.world);
    if (wedding.couple.start == 0) return;
    p.Send(WeddingBegins{Told(p.world, wedding.couple)});
    if (IsInvited(p)) p.Send(InvitedToWedding());
    if (!wedding.Has(p.guid)) return;
    for (int64_t guid : wedding.askers)  // guests who still wait for an answer
      if (Ref<Player> who = p.world.accounts.WithGuid(guid))
        p.Send(GuestAsks{{.cards = wedding.cards, .isNew = true, .role = guid, .name = who->name}});
  });
  When(Midnight, [](World& world) {
    All(world).booked.clear();
    All(world).awaited.clear();
  });

  Word("wedding: begins a wedding: the player's own, or that of two villagers if the player isn't married",
      [](Player& p, Args) {
    Ref<Player> one = &p, other = PartnerOf(p);
    if (!other) {
      one = Villager(p.world, 1, p.Get(prop::Level));
      other = Villager(p.world, 0, p.Get(prop::Level));
      if (PartnerOf(*one) != other) Marry(*one, *other, 3);
    }
    for (auto& each : {one, other}) each->Set(prop::marri_state, int(HasHour));
    const bool isMan = one->Get(prop::Sex) == 1;
    Begin(p.world, {0, isMan ? one->guid : other->guid, isMan ? other->guid : one->guid, p.world.Now()});
  });
}

}  // namespace sandbox
