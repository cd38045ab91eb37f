#include "features/three_fords/battle_panel.h"

#include "effects/effect_manager.h"
#include "features/three_fords/faces.h"
#include "net/network_manager.h"
#include "properties/three_fords.h"
#include "tables/named.h"
#include "tables/rules.h"
#include "tables/team_battle.h"
#include "tables/roles.h"
#include "ui/effects/ui_effect.h"
#include "ui/motion/on_show.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

REGISTER(MakinoBattlePanel);

std::string FaceOfRole(int roleKey) {
  return Format("icon_role_{0}", {ConfigManager::Get<RoleKeyCfgLoader>()->GetSexByRoleKey(roleKey) + 1});
}

static int64_t Milliseconds(std::string_view timer) {
  Ref<RuleCfg> event = FindRule(Named::ThreeFords);
  for (auto& node : event ? event->RecursiveFindChildByExecute("op_timer") : RuleList())
    if (node->GetProp("client_name") == timer) return ParseLong(node->GetProp("interval"));
  return 0;
}

void MakinoBattlePanel::Init() {
  ReadManifest(ui);
  SetButton(ui.m_buff, PointerKind::Down, {this, [this](int, Ref<Node>) {
    if (!CanRise()) OpenPanel("MakinoBuffPanel");
  }});
  SetButton(ui.m_buff, PointerKind::Up, {this, [](int, Ref<Node>) { ClosePanel("MakinoBuffPanel"); }});
  for (const BattleRanks& each : BattleRanks::Of(scene))
    if (each.camp == self->Get(prop::Camp) && each.name != self->Get(prop::Name)) mates.push_back(each.name);
  ShowChildren(ui.member_information->node, int(mates.size()));
  for (auto& slot : ui.enemy_member->node->Children()) slot->SetActive(false);
  xp = self->Get(prop::XP);
}

void MakinoBattlePanel::OnStart() {
  for (auto& slot : ui.enemy_member->node->Children()) SetGrey({slot, "avatar"}, true);
  const int64_t begins = scene->Get(prop::StartTime) + Milliseconds("2018301_11"),
                ends = begins + Milliseconds("2018301_16");
  ShowTimeLeft(ui.m_timeText, ends, {.form = TimeForm::Minutes});
  const bool isEarly = begins > ServerTimeManager::GetServerTime();
  SetActive(ui.m_doenTimeText, isEarly);
  if (isEarly)
    ShowTimeLeft(ui.m_doenTimeText, begins, {.form = TimeForm::Seconds, .text = "public_9", .onOver = {this, [this] {
      SetActive(ui.m_doenTimeText, false);
    }}});
  ShowScore();
  ShowMates();
  ShowBeasts();
  ShowMerit();
  // which leaves out letters, gifts and advice now
  if (GetPanel("DualTouchPanel")) CallPanel("DualTouchPanel", "ShowSkillUI");
}

void MakinoBattlePanel::Register() {
  Listen<BattleRanks>(scene, {this, &MakinoBattlePanel::ShowScore});
  Listen(scene, BattleObjects::Record,
      {this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int column, const Variant&) {
    // the map looks by itself
    if (column == BattleObjects::Column(&BattleObjects::x) || column == BattleObjects::Column(&BattleObjects::z))
      return;
    ShowMates();
    ShowBeasts();
  }});
  Listen(self, prop::XP, {this, &MakinoBattlePanel::OnXp});
  Listen(self, prop::MeritLevel, {this, &MakinoBattlePanel::OnLevel});
  ListenToNews();
}

void MakinoBattlePanel::Destroy() { EffectManager::Stop(range); }

// ---- how it stands

void MakinoBattlePanel::ShowScore() {
  int red = 0, blue = 0;
  for (const BattleRanks& each : BattleRanks::Of(scene)) {
    (each.camp == RedSide ? red : blue) += each.kills;
    if (each.name == self->Get(prop::Name)) {
      SetText(ui.myKill, each.kills);
      SetText(ui.mydeath, each.deaths);
    }
  }
  SetText(ui.redTotalKill, red);
  SetText(ui.blueTotalKill, blue);
}

void MakinoBattlePanel::ShowMates() {
  for (size_t i = 0; i < mates.size(); ++i) {
    const Ref<Node> slot = ui.member_information->node->Child(int(i));
    const auto mate = BattleObjects::Find(scene, &BattleObjects::name, mates[i]);
    SetPhoto({slot, "avatar"}, FaceOfRole(mate ? mate->config : -1));
    SetSlider({slot, "Slider"}, mate ? float(mate->health) / 100 : 0);
    SetText({slot, "name"}, PlainText(mates[i]));
    SetGrey({slot, "avatar"}, IsDown(mates[i]) || (mate && mate->health == 0));
  }
}
void MakinoBattlePanel::ShowBeasts() {
  for (auto& [image, name] : {std::pair(ui.bigboss, "boss1"), {ui.smallboss, "boss2"}}) {
    const auto beast = BattleObjects::Find(scene, &BattleObjects::name, name);
    SetGrey(image, !beast || beast->status == 0);
  }
}

// ---- merit

bool MakinoBattlePanel::CanRise() const {
  const int needs = ConfigManager::Get<MoBaMeritLoader>()->GetMeritValue(self->Get(prop::MeritLevel));
  return needs >= 0 && self->Get(prop::XP) >= needs;
}
void MakinoBattlePanel::ShowMerit() {
  constexpr int glows = 8000077;
  SetText(ui.m_meritLevel, self->Get(prop::MeritLevel));
  const bool before = ui.bufflevel->node->IsActiveSelf(), now = CanRise();
  SetActive(ui.bufflevel, now);
  if (!now) return StopUIEffect(glows, ui.canLevelEffect);
  const int next = self->Get(prop::MeritLevel) + 1;
  auto rules = ConfigManager::Get<MoBaPublicLoader>();
  auto share = [&](const char* formula) {
    return Format("{0}%", {int(std::ceil(rules->Bonus(formula, next) * 100 - 0.001))});
  };
  SetText(ui.buffLevelText,
      GameItemUtil::GetLanguageThenFormat("BuffTip_5", {GetLanguageText("BuffLevel_" + std::to_string(next))}));
  SetText(ui.buffpve, GameItemUtil::GetLanguageThenFormat("BuffTip_6", {share("PVEFomula1"), share("PVEFomula2")}));
  SetText(ui.buffPvp, GameItemUtil::GetLanguageThenFormat("BuffTip_7", {share("PVPFomula1"), share("PVPFomula2")}));
  if (!before) {
    PlayUIEffect(glows, ui.canLevelEffect, SortTypeEnum::FRONT, true);
    PlayAudio(30000133);
  }
}
void MakinoBattlePanel::OnXp() {
  const int before = std::exchange(xp, self->Get(prop::XP));
  ShowMerit();
  const bool hasNext = ConfigManager::Get<MoBaMeritLoader>()->GetMeritValue(self->Get(prop::MeritLevel)) >= 0;
  if (hasNext && xp > before) PlayUIEffect(8000075, ui.getXpEffect);
}
void MakinoBattlePanel::OnLevel() {
  if (self->Get(prop::MeritLevel) > 0) PlayUIEffect(8000076, ui.levelUpEffect);
  SetActive(ui.bufflevel, false);  // a further one is offered anew
  ShowMerit();
}
void MakinoBattlePanel::OnBuffClick() {
  if (CanRise()) Send(RaiseOwnMerit());
}

// ---- signals

void MakinoBattlePanel::OnClick(int, Ref<Node> button) {
  constexpr double rest = 5;
  if (FrameClock::Now() < coolUntil) return GameItemUtil::ShowSystemMessageByLanguage("system_91000205");
  static const std::vector<std::string> signals{"attack_button", "defence_button", "assemble_button"};
  const auto signal = std::ranges::find(signals, button->name);
  if (signal == signals.end()) return;
  coolUntil = FrameClock::Now() + rest;
  Send(GiveSignal{int(signal - signals.begin()) + 1});
}
void MakinoBattlePanel::OnUpdate() {
  constexpr float rest = 5;
  const double now = FrameClock::Now();
  if (coolUntil > 0) {
    const float left = std::max(0.0f, float(coolUntil - now) / rest);
    for (auto& slider : {ui.attackSlider, ui.defSlider, ui.assembleSlider}) {
      SetActive(slider, left > 0);
      SetSlider(slider, left);
    }
    if (left == 0) coolUntil = 0;
  }
  if (newsUntil > 0 && now > newsUntil) {
    newsUntil = 0;
    SetActive(ui.killMes, false);
    SetActive(ui.promptMes, false);
  }
  if (rangeUntil > 0 && now > rangeUntil) {
    rangeUntil = 0;
    EffectManager::Stop(range);
  }
}
void MakinoBattlePanel::OnPlayAudio() { PlayAudio(30000134); }
