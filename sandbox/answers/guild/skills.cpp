/*
 * Lets guild members buy skill levels that raise their properties, and lets a stronger player give
 * a weaker one experience. The levels are kept in the player's `GuildSkills` rows, where they are
 * read again whenever the player's properties are worked out. An offer of strength waits as a row
 * with the player who was asked, until that player accepts or refuses it. The conditions are
 * checked when the offer is made and again when it is accepted.
 */
#include "core/config/system_cfg.h"
#include "records/guild.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/guild/guilds.h"
#include "sandbox/answers/marriage/couples.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/talk/follow_names.h"
#include "sandbox/answers/talk/inform.h"
#include "sandbox/world/today.h"
#include "tables/formula_parser.h"
#include "tables/functions.h"
#include "tables/guild.h"
#include "tables/properties.h"

namespace sandbox {

// Skills that members learn in their guild, and passing on strength between members or couples.

namespace {
int BaseOf(Player& p, const GuildPropCfg& row) {
  return int(FormulaParserManager::CalcFormula({{"Level", float(p.Get(prop::Level))}}, row.PropBase));
}
// `AddPercent` counts in thousandths for each level: a base of 200 with 50 at level 3 gives 200 *
// 50 * 3 / 1000 = 30. Level 0 gives 0.
int ValueAt(Player& p, const GuildPropCfg& row, int level) {
  return int(float(BaseOf(p, row)) * row.AddPercent * float(level) / 1000);
}

// Writes the row of each skill in the table anew but keeps its learned level. `Learn` relies on
// `unlocked` from here, so this has to run after the player reaches a new level.
void ShowSkills(Player& p) {  // the values depend on the player's level
  auto skills = GuildSkills::Of(p);
  for (auto& [id, row] : ConfigManager::Get<GuildPropCfgLoader>()->GetData()) {
    const int level = GuildSkills::Find(p, id)->level;
    skills.Put({.skill = id,
        .property = row.AddProp,
        .value = BaseOf(p, row),
        .level = level,
        .learned = level > 0,
        .unlocked = p.Get(prop::Level) >= row.NeedOpenLevel,
        .valueNow = ValueAt(p, row, level)});
  }
}
void Learn(Player& p, int skill) {
  auto row = ConfigManager::Get<GuildPropCfgLoader>()->GetValue(skill);
  const auto own = GuildSkills::Find(p, skill);
  if (row && own && own->level >= row->MaxLevel) return p.Notice("guild_skill_highest");
  // `Pay` stands last, so coins are only taken once the other conditions hold. The price goes by
  // the level before learning: the step from 2 to 3 costs `CostAt(2)`.
  if (!GuildOf(p) || !row || !own || !own->unlocked || !Pay(p, {{GuildCoin, row->CostAt(own->level)}}))
    return p.Error(NotPossibleNow);
  GuildSkills::Of(p).Set(GuildSkills::Of(p).IndexOf(skill), &GuildSkills::level, own->level + 1);
  // Both calls need the new level in its row: the first shows its value, the second counts it
  // among the player's properties.
  ShowSkills(p);
  Grow(p);
  p.Send(GuildSkillLearned());
}

// ---- passing on strength

constexpr int Gives = 1, Takes = 2;  // what the player who asks wants to do

int Setting(const char* key) { return ParseInt(SystemValue("Contribution", key)); }
bool MayPass(Player& giver, Player& taker, Player& asks) {  // `asks` is told why not
  const int from = OpensAt(Setting("FunctionalOpenness")), most = Setting("LimitTimes"),
            ahead = Setting("LevelDifference");
  // Without the first test, two players who are both in no guild would count as members of the
  // same one.
  const bool areClose = (GuildOf(giver) && GuildOf(giver) == GuildOf(taker)) || PartnerOf(giver) == Ref<Player>(&taker);
  const auto no = [&asks](const char* why, const Variant& value) {
    asks.Notice(why, {value});
    return false;
  };
  if (!areClose) return no("strength_strangers", (&asks == &giver ? taker : giver).name);
  if (taker.Get(prop::Level) < from) return no("strength_from_level", from);
  // With `ahead` at 5, a giver of level 40 can help a taker of level 35, but not one of level 36.
  if (giver.Get(prop::Level) - taker.Get(prop::Level) < ahead) return no("strength_ahead", ahead);
  // Giving and taking are counted apart, so using up one of them leaves the other open.
  return (Today(giver, "strength given") < most && Today(taker, "strength taken") < most) ||
      no("strength_enough", most);
}
void Agree(Player& p, int64_t role);
void Offer(Player& p, int kind, int64_t role) {
  Ref<Player> who = p.world.accounts.WithGuid(role);
  if (!who || who == &p || (kind != Gives && kind != Takes)) return p.Error(NotPossibleNow);
  if (!IsThere(*who)) return p.Notice("team_away", {who->name});
  if (who->scene && who->scene->row.IsVisited()) return p.Notice("team_busy", {who->name});
  if (!MayPass(kind == Gives ? p : *who, kind == Gives ? *who : p, p)) return;
  // A player has at most one open offer with the same person. Asking again doesn't change its
  // kind, even if the new wish is the opposite.
  if (StrengthOffers::Of(*who).IndexOf(&StrengthOffers::role, p.guid) < 0)
    StrengthOffers::Of(*who).Add({.type = kind,
        .role = p.guid,
        .name = p.name,
        .level = p.Get(prop::Level),
        .roleKey = p.Get(prop::RoleKey),
        .relation = kind});
  // Players of the village accept at once, within this call.
  if (IsOfVillage(*who)) Agree(*who, p.guid);
  else p.Notice("guild_has_asked", {who->name});
}
void Agree(Player& p, int64_t role) {
  constexpr double share = 0.05;  // of the experience for the next level
  auto offers = StrengthOffers::Of(p);
  const auto offer = StrengthOffers::Find(p, &StrengthOffers::role, role);
  Ref<Player> who = p.world.accounts.WithGuid(role);
  if (!offer) return;
  // Both sit down for it. If one of them is busy, the offer stays.
  if (who && !who->client) return p.Notice("team_away", {who->name});
  if (who && !IsOfVillage(p)) {
    const auto hasNoQuiet = [](const Player& one) {
      return one.Get(prop::FightState) || !one.scene || one.scene->row.IsVisited();
    };
    if (hasNoQuiet(p)) return p.Notice("strength_not_here");
    if (hasNoQuiet(*who)) return p.Notice("team_busy", {who->name});
  }
  // From here on the offer is used up, even if its sender is no longer found or `MayPass` says no.
  offers.Remove(offers.IndexOf(&StrengthOffers::role, role));
  if (!who) return p.Notice("chat_nobody", {offer->name});
  // The type is seen from the sender: with `Gives` the sender is the giver, otherwise the player
  // who accepts is.
  Player &giver = offer->type == Gives ? *who : p, &taker = offer->type == Gives ? p : *who;
  // Levels, guilds and the day's counts may have changed since the offer. The player who accepts
  // reads the reason, the sender just that it didn't work.
  if (!MayPass(giver, taker, p)) return Inform(*who, "strength_not_now", {p.name});
  Inform(*who, "strength_agreed", {p.name});
  ++Today(giver, "strength given");
  GivesAway(giver);
  ++Today(taker, "strength taken");
  GainExperience(
      taker, int64_t(ConfigManager::Get<LevelExpUpgradeLoader>()->GetUpgradeExp(taker.Get(prop::Level)) * share));
  for (Player* one : {&giver, &taker}) {
    one->Set(prop::TransmitState, 1);
    one->world.After(4, {one, [one] { one->Set(prop::TransmitState, 0); }});
  }
  TellMembers(p.world, p.Get(prop::GuildGuid), GuildMembersChanged());
}
}  // namespace

ANSWERS {
  FollowNames<&StrengthOffers::name>();
  When(SceneEntered, ShowSkills);
  When(LevelReached, [](Player& p, int) { ShowSkills(p); });
  When(GuildChanged, Grow);
  When(Growing, [](Player& p, Gains& gains) {
    if (!GuildOf(p)) return;  // learned skills count again in the next guild
    // Skills or properties that the tables don't have add nothing.
    for (const GuildSkills& skill : GuildSkills::Of(p))
      if (auto row = ConfigManager::Get<GuildPropCfgLoader>()->GetValue(skill.skill))
        if (auto property = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(row->AddProp))
          gains.Add(property->Property, float(ValueAt(p, *row, skill.level)));
  });
  On<LearnGuildSkill>([](Player& p, const LearnGuildSkill& wish) { Learn(p, wish.skill); });
  On<OfferStrength>([](Player& p, const OfferStrength& his) { Offer(p, his.kind, his.role); });
  On<ShareStrength>([](Player& p) {  // the stronger one of a couple gives
    // At equal levels the player who asks is the giver, and `MayPass` decides whether the lead is
    // enough.
    Ref<Player> partner = PartnerOrWord(p);
    if (partner) Offer(p, partner->Get(prop::Level) > p.Get(prop::Level) ? Takes : Gives, partner->guid);
  });
  On<AcceptStrength>([](Player& p, const AcceptStrength& offer) { Agree(p, offer.role); });
  On<RefuseStrength>([](Player& p, const RefuseStrength& offer) {
    auto offers = StrengthOffers::Of(p);
    const int row = offers.IndexOf(&StrengthOffers::role, offer.role);
    // Without such an offer nobody is told about a refusal.
    if (row < 0) return;
    offers.Remove(row);
    if (Ref<Player> who = p.world.accounts.WithGuid(offer.role)) Inform(*who, "strength_refused", {p.name});
  });
}

}  // namespace sandbox
