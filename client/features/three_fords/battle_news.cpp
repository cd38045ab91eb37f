/*
 * Turns the server's messages about the battle into banners, sounds, countdowns and the ring
 * around a tower. ListenToNews binds the handlers; those for defeats end in ShowKillMes and those
 * for signals in ShowPrompt. The two replace each other and share newsUntil_, by which OnUpdate in
 * battle_panel.cpp hides them. PlayerBeKill notes in downUntil_ when a player revives, and
 * IsWipeOut reads this, so the order of the two calls matters. Roles come from roles_, which
 * NoteRoles fills from the scene's records.
 */
#include "effects/effect_manager.h"
#include "entity/registry/entity_manager.h"
#include "features/three_fords/battle_panel.h"
#include "features/three_fords/faces.h"
#include "tables/npcs.h"
#include "tables/team_battle.h"
#include "ui/motion/on_show.h"
#include "ui/openings/revival.h"
#include "ui/text/time_left.h"

// The news of the battle from the server: defeated players, lost towers, and signals of the player's side.

constexpr double shownFor = 3;
// The rules are kept as text, so callers that need a number pass the result through ParseInt.
static std::string RuleText(const char* key) { return ConfigManager::Get<MoBaPublicLoader>()->GetCfgValue(key); }

void MakinoBattlePanel::ListenToNews() {
  Listen<FelledByUnit>({this, &MakinoBattlePanel::KilledByUnit});
  Listen<FelledByPlayer>({this, &MakinoBattlePanel::KilledByPlayer});
  Listen<TowerLost>({this, &MakinoBattlePanel::OnTowerLost});
  Listen<SignalGiven>({this, &MakinoBattlePanel::ShowPrompt});
  Listen<UnitFelled>({this, &MakinoBattlePanel::OnUnitFelled});
  Listen<TowerRange>({this, &MakinoBattlePanel::ShowModel});
}
void MakinoBattlePanel::OnTowerLost(const TowerLost& lost) {
  const bool isOurs = lost.camp == self_->Get(prop::Camp);
  PlayAudio(isOurs ? 30000132 : 30000131);
  GameItemUtil::ShowSystemMessageByLanguage(isOurs ? "system_91000203" : "system_91000204");
}
void MakinoBattlePanel::OnUnitFelled(const UnitFelled& felled) {
  // A role above 0 also proves that the player has a row in the rankings, which SideOf needs.
  // Defeats by others, or of units without a table row, show no banner.
  if (RoleOf(felled.by) > 0 && FindNpc(felled.unit))
    ShowKillMes(SideOf(felled.by), GetLanguageText("moba_tip_1"), SideOfNpc(felled.unit));
}

// ---- defeated players

int MakinoBattlePanel::RoleOf(const std::string& player) const {
  const auto seen = roles_.find(player);
  // The result is 0 both for a name without a row in the rankings and for a player whose object
  // hasn't been seen, so callers can use one test for both.
  return RankOf(player) && seen != roles_.end() ? seen->second : 0;
}
// RankOf must find the player, because its row is read here without a check. Callers make sure of
// this first, through RoleOf or RankOf.
MakinoBattlePanel::Side MakinoBattlePanel::SideOf(const std::string& player) const {
  const bool isOurs = RankOf(player)->camp == self_->Get(prop::Camp);
  return {FaceOfRole(RoleOf(player)), player, isOurs ? "makino_34" : "makino_33"};
}
MakinoBattlePanel::Side MakinoBattlePanel::SideOfNpc(int npc) const {
  auto row = FindNpc(npc);
  // The empty name makes ShowKillMes hide the label for the name on this side of the banner.
  return {row ? row->NpcPhoto : "", "", "makino_32"};
}

void MakinoBattlePanel::ShowKillMes(const Side& by, const std::string& what, const Side& fallen) {
  for (auto& [name, side] : {std::pair(ui.attackName, by), {ui.killName, fallen}}) {
    SetActive(name, !side.name.empty());
    SetText(name, PlainText(side.name));
  }
  SetPhoto(ui.attackIcon, by.face);
  SetPhoto(ui.attackBg, by.ground);
  SetPhoto(ui.killerIcon, fallen.face);
  SetPhoto(ui.killerBg, fallen.ground);
  SetText(ui.killtype, what);
  SetActive(ui.killMes, true);
  SetActive(ui.promptMes, false);
  // A new banner starts the time again: one shown at second 10 would go at 13, but if another
  // follows at 12, that one stays until 15.
  newsUntil_ = FrameClock::Now() + shownFor;
}

void MakinoBattlePanel::KilledByUnit(const FelledByUnit& his) {
  if (RoleOf(his.fallen) < 1) return;
  // The countdown starts before the unit is looked up, so a defeat by a unit without a table row
  // still counts; it just has no banner or sound.
  PlayerBeKill(his.fallen, his.away);
  if (!FindNpc(his.unit)) return;
  ShowKillMes(SideOfNpc(his.unit), GetLanguageText("moba_tip_1"), SideOf(his.fallen));
  PlayAudio(30000130);
}

void MakinoBattlePanel::KilledByPlayer(const FelledByPlayer& his) {
  const auto& [fallen, by, fallenStreak, streak, quick, camp, away, isFirst] = his;
  const std::string own = self_->Get(prop::Name);
  if (!RankOf(fallen) || !RankOf(by)) return;
  // This has to come before IsWipeOut below, which takes an enemy as defeated only once downUntil_
  // has the time.
  PlayerBeKill(fallen, away);
  auto tell = [&](const std::string& text, int sound) {
    ShowKillMes(SideOf(his.by), GetLanguageText(text), SideOf(his.fallen));
    PlayAudio(sound);
  };
  // A row has two sounds, chosen by whether the camp in the message is the player's own.
  auto tellRow = [&](const auto& row) {
    tell(row->Tip, his.camp == self_->Get(prop::Camp) ? row->Sound : row->EnemySound);
  };
  // The first defeat of the battle overrides the other texts, and it returns before the test for a
  // wipe-out.
  if (isFirst) return tell(RuleText("Firstbloodtip"), ParseInt(RuleText("Firstbloodsound")));
  // The first case that fits wins: a row for quick, then the end of a long streak, then the
  // player's own part in a short one, then the row for the streak. With a streak of 2 and no
  // earlier case, the two players concerned hear a sound, while the others get the banner.
  if (auto several = ConfigManager::Get<MoBaKillTipCfgLoader>()->GetValue(quick)) tellRow(several);
  else if (fallenStreak > ParseInt(RuleText("ShutdownCount")))
    tell(RuleText("Shutdowntip"), ParseInt(RuleText("Shutdownsound")));
  else if (streak <= 2 && by == own) PlayAudio(30000105);  // the player has seen it, so only a sound is played
  else if (streak <= 2 && fallen == own) PlayAudio(30000106);
  else tellRow(ConfigManager::Get<MoBaTipCfgLoader>()->GetValue(streak));
  if (!IsWipeOut(fallen)) return;
  constexpr int allAreDown = 30000124;
  // The sound follows a second after the one for the defeat itself.
  CallLater(1, {this, [] { PlayAudio(allAreDown); }});
}

// Shows the time until a player's revival in that player's slot.
void MakinoBattlePanel::PlayerBeKill(const std::string& name, int seconds) {
  // Noted before the branches below return, so that mates and enemies count as down even if no
  // slot shows them.
  downUntil_[name] = ServerTimeIn(seconds);
  if (name == self_->Get(prop::Name)) {
    OpenPanel(AwaitRevival{.seconds = seconds});
    return;
  }
  if (auto mate = std::ranges::find(mates_, name); mate != mates_.end()) {
    // Slots and mates_ share one order, set up in Init: the third name in mates_ belongs to
    // Child(2).
    const Ref<Node> slot = ui.member_information->node->Child(int(mate - mates_.begin()));
    SetActive(slot->FindBelow("time"), true);
    SetGrey(slot->FindBelow("avatar"), true);
    return ShowTimeLeft(slot->FindBelow("time"), downUntil_[name], {.form = TimeForm::Seconds, .onOver = {this, [slot] {
      SetActive(slot->FindBelow("time"), false);
      SetGrey(slot->FindBelow("avatar"), false);
    }}});
  }
  if (RankOf(name)->camp == self_->Get(prop::Camp)) return;  // the player joined late and has no slot
  // Enemies have no fixed slots. The first hidden one is taken, and the end of its countdown hides
  // and so frees it again. If none is hidden, the defeat stays without a slot, but downUntil_
  // still has it.
  for (auto& slot : ui.enemy_member->node->Children()) {
    if (slot->IsActiveSelf()) continue;
    slot->SetActive(true);
    SetPhoto(slot->FindBelow("avatar"), SideOf(name).face);
    return ShowTimeLeft(slot->FindBelow("time"), downUntil_[name],
        {.form = TimeForm::Seconds, .onOver = {this, [slot] { slot->SetActive(false); }}});
  }
}
// Entries needn't be erased on revival: once the server's time reaches the noted time, the player
// counts as up again.
bool MakinoBattlePanel::IsDown(const std::string& name) const {
  auto down = downUntil_.find(name);
  return down != downUntil_.end() && down->second > ServerTimeManager::GetServerTime();
}
bool MakinoBattlePanel::IsWipeOut(const std::string& fallen) const {
  const int camp = self_->Get(prop::Camp);
  if (RankOf(fallen)->camp == camp) {
    constexpr size_t most = 3;
    // The player's own state comes from Dead, because mates_ doesn't contain the player. With no
    // mates, all_of is true and Dead alone decides; with four or more, the result is false.
    return self_->Get(prop::Dead) && mates_.size() <= most &&
        std::ranges::all_of(mates_, [&](auto& mate) { return IsDown(mate); });
  }
  // Enemies are taken from the rankings, so one without a row there doesn't hold up a wipe-out.
  for (const BattleRanks& each : BattleRanks::Of(scene_))
    if (each.camp != camp && !IsDown(each.name)) return false;
  return true;
}

// ---- signals, and the range of a tower

void MakinoBattlePanel::ShowPrompt(const SignalGiven& given) {
  struct Look {
    const char *picture, *text;
    int sound;
  };
  // The order follows the signal numbers that OnClick sends, starting at 1: signal 2 takes
  // looks[1] with sound 30000128.
  static const Look looks[] = {{"makino_12", "moba_tip_client1", 30000127}, {"makino_16", "moba_tip_client2", 30000128},
      {"makino_15", "moba_tip_client3", 30000129}};
  const int kind = given.signal;
  const auto by = RankOf(given.by);
  // Signals of the other side are dropped. The test for a row also meets the precondition of
  // SideOf below.
  if (!by || by->camp != self_->Get(prop::Camp)) return;
  const Look look = kind < 1 || kind > 3 ? Look{"", "", 0} : looks[kind - 1];
  SetPhoto(ui.promptIcon, look.picture);
  SetPhoto(ui.promptplayerIcon, SideOf(by->name).face);
  SetText(ui.prompttext, GetLanguageText(look.text));
  SetActive(ui.promptMes, true);
  SetActive(ui.killMes, false);
  newsUntil_ = FrameClock::Now() + shownFor;
  if (look.sound > 0) PlayAudio(look.sound);
}
void MakinoBattlePanel::ShowModel(const TowerRange& reached) {
  constexpr int ring = 3100048;
  constexpr float ringRadius = 5;
  Ref<BaseEntity> entity = EntityManager::GetEntity(reached.tower);
  // If the entity is gone, the row stays empty and the method returns before it touches a ring
  // that is still shown.
  auto row = entity ? FindNpc(entity->ConfigID()) : Row<NpcCfg>();
  if (!row) return;
  // range_ holds a single effect, so the old ring is stopped before its handle is replaced;
  // otherwise OnUpdate could no longer end it.
  EffectManager::Stop(range_);
  if (!reach_) reach_ = Scene::Add("tower_quad");  // the effect takes its size from this node
  reach_->SetPosition(entity->Position());
  // The ring has a radius of 5 at scale 1, so a SpringRange of 8 gives a scale of 1.6 in x and z.
  // The height stays as it is.
  reach_->SetLocalScale({row->SpringRange / ringRadius, 1, row->SpringRange / ringRadius});
  range_ = EffectManager::Play(ring, nullptr, reach_);
  rangeUntil_ = FrameClock::Now() + 2;
}
