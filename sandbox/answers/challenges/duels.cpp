#include "records/challenges.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/role/skills.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/challenges.h"
#include "tables/event_prizes.h"
#include "tables/items.h"
#include "tables/scene_kind.h"
#include "tables/skill_clones.h"

// Duels with the masters of the schools: each teaches a skill to players who win. And rings of the seasons, for
// victories in contests.
namespace sandbox {
namespace {
constexpr int RingPage = 4, OtherSide = 5;

bool IsWithMaster(const RuleCfg& event) { return EventDefine(event.Int("EventDefine")) == EventDefine::SkillChallenge; }

struct DuelWithMaster {
  using EndsWithServer = void;
  int64_t master = 0;
};  // of a scene

// Brings the master, with the strength that the table recommends for this duel.
void BringMaster(Player& p, const RuleCfg& event) {
  Scene& here = *p.scene.Get();
  DuelWithMaster& duel = here.State<DuelWithMaster>();
  auto advice = ConfigManager::Get<FightRecCfgLoader>()->GetValue(event.ID);
  if (p.IsLed() || duel.master != 0 || !advice) return;
  constexpr int healthForAttack = 16;
  Wanderer master{
      event.GetProp("master"), event.Int("role_key", 1), std::max(1, RuleUtils::GetEventLevelLimit(event)), {}};
  master.more = {{"AtkAdd", int64_t(advice->ProposalAtk) / 4}, {"DefAdd", int64_t(advice->ProposalDef) / 4},
      {"MaxHPAdd", int64_t(advice->ProposalAtk) * healthForAttack}};
  duel.master = Bring(here, master, here.place.Spawn("blue").at, OtherSide)->guid;
}
void Taught(Scene&, Player& p, const RuleCfg& event, bool won) {
  auto row = ConfigManager::Get<SkillCloneCfgLoader>()->GetConfig(event.ID);
  auto manual = row && won ? GameItemUtil::GetItemMainCfg(row->GetItemByProf(p.Get(prop::Prof))) : nullptr;
  if (!manual) return;
  if (StillOfUse(p, manual->ID).most > 0) TeachSkill(p, ParseInt(manual->CustomArgs));
  else Reward(p, {{manual->ID, 1}});  // it becomes something else
}

// ---- rings: their ranks depend on the number of won contests

struct ContestsWon {
  FIELD(int, count);
};

void ShowRings(Player& p) {
  const int won = p.State<ContestsWon>().count;
  bool isBefore = true;  // the seasons follow each other
  for (auto& [id, row] : ConfigManager::Get<SkillCloneCfgLoader>()->SkillCloneCfgDic()) {
    auto ranks = row.PageType == RingPage ? ConfigManager::Get<SeasonRingPropCfgLoader>()->GetConfig(id) : nullptr;
    if (!ranks) continue;
    SeasonRings ring = *SeasonRings::Find(p, id);
    ring.state = isBefore ? SeasonRings::Running : SeasonRings::NotYet;
    for (const SeasonRingPropCfg& rank : *ranks)
      if (isBefore && won >= ParseInt(rank.Rank)) {
        ring.state = SeasonRings::Won;
        ring.rank = rank.Rank;
      }
    isBefore = isBefore && won >= ParseInt(ranks->back().Rank);
    SeasonRings::Of(p).Put(ring);
  }
}
void WearRing(Player& p, int ring, bool isOn) {
  const auto own = SeasonRings::Find(p, ring);
  if (!own || own->state != SeasonRings::Won || (own->worn > 0) == isOn) return p.Error(NotPossibleNow);
  auto rings = SeasonRings::Of(p);
  // one ring at a time: takes all others off
  for (int row = 0; row < rings.Count(); ++row)
    rings.Set(row, &SeasonRings::worn, int(isOn && rings[row].ring == ring));
  Grow(p);
}
}  // namespace

ANSWERS {
  Event(EventDefine::SkillChallenge,
      {.sides = Sides::Two, .countsVictories = true, .came = BringMaster, .ended = Taught});
  When(Killed, [](SceneObject& who, SceneObject*) {
    Ref<Scene> here = who.scene.Get();
    auto* fallen = dynamic_cast<Player*>(&who);
    if (here && fallen && EventOf(*here) && IsWithMaster(*EventOf(*here)) &&
        fallen->guid == here->State<DuelWithMaster>().master)
      EndEvent(*here, true);
  });

  On<PutOnSeasonRing>([](Player& p, const PutOnSeasonRing& wish) { WearRing(p, wish.ring, true); });
  On<TakeOffSeasonRing>([](Player& p, const TakeOffSeasonRing& wish) { WearRing(p, wish.ring, false); });
  When(SceneEntered, ShowRings);
  When(EventEnded, [](Player& p, int event, bool won) {
    using enum EventDefine;
    const Ref<RuleCfg> rule = won ? FindRule(event) : nullptr;
    const EventDefine kind = rule ? EventDefine(rule->Int("EventDefine")) : None;
    if (std::ranges::count(
            std::array{SheiYuPVP, PVP_ARENA, FairyMagicBattlefield, RankArena, MakinoBattle, CrossServer}, kind) == 0)
      return;
    // The player only goes up to the next field.
    if (p.scene && EventOf(*p.scene.Get()) && !IsOver(*p.scene.Get())) return;
    ++p.State<ContestsWon>().count;
    // the rank of the worn ring may have risen
    ShowRings(p);
    Grow(p);
  });
  When(Growing, [](Player& p, Gains& gains) {
    for (const SeasonRings& ring : SeasonRings::Of(p))
      if (auto row =
              ring.worn > 0 ? ConfigManager::Get<SeasonRingPropCfgLoader>()->GetConfig(ring.ring, ring.rank) : nullptr)
        gains.Add(row->ProPLong);
  });
}

}  // namespace sandbox
