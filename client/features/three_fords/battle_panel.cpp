/*
 * Keeps the battle panel in step with the scene's records and the player's properties. Init comes
 * first, since it binds ui and fills mates_, whose order assigns the slots. OnStart draws the
 * parts once, and Register binds the same methods to later changes. Merit runs through
 * OnPropChange and ShowOffer to canRise_, which also decides what the merit button does. OnUpdate
 * ends what is shown for a time, by deadlines in which 0 means that nothing is running; two of
 * them are set in battle_news.cpp.
 */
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
#include "ui/panels/panel_manager.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

REGISTER(MakinoBattlePanel);

std::string FaceOfRole(int roleKey) {
  // The pictures are numbered from 1 but the table's values from 0, so a value of 0 gives
  // "icon_role_1".
  return Format("icon_role_{0}", {ConfigManager::Get<RoleKeyCfgLoader>()->GetSexByRoleKey(roleKey) + 1});
}

static int64_t Milliseconds(std::string_view timer) {
  Ref<RuleCfg> node = ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByName(timer);
  // The whole-number division cuts the interval to full seconds: "90500" becomes 90000. A missing
  // rule counts as 0.
  return node ? ParseLong(node->GetProp("interval")) / 1000 * 1000 : 0;
}

void MakinoBattlePanel::Init() {
  ReadManifest(ui);
  SetBtnClick(ui.m_rank, {this, [] { OpenPanel("MakinFightRankPanel"); }});
  // The merit button has two uses, told apart by canRise_ at the moment of the event: holding it
  // shows the present merit, or a click raises the level if there is enough.
  SetButton(ui.m_buff, PointerKind::Down, {this, [this] {
    if (!canRise_) OpenPanel("MakinoBuffPanel");
  }});
  // Closes without asking canRise_, because that may have changed while the button was held.
  SetButton(ui.m_buff, PointerKind::Up, {this, [] { ClosePanel("MakinoBuffPanel"); }});
  SetBtnClick(ui.m_buff, {this, [this] {
    if (canRise_) Send(RaiseOwnMerit());
  }});
  // Filled once, from the rows present now. A player of the own side whose row comes later gets no
  // slot, which ShowMates and PlayerBeKill allow for.
  for (const BattleRanks& each : BattleRanks::Of(scene_))
    if (each.camp == self_->Get(prop::Camp) && each.name != self_->Get(prop::Name)) mates_.push_back(each.name);
  const auto& slots = ui.member_information->node->Children();
  // Slots beyond the number of mates are hidden: with three mates, the slot at index 3 and those
  // after it.
  for (size_t i = 0; i < slots.size(); ++i) slots[i]->SetActive(i < mates_.size());
  for (auto& slot : ui.enemy_member->node->Children()) slot->SetActive(false);
  SetText(ui.m_meritLevel, self_->Get(prop::MeritLevel));
}

void MakinoBattlePanel::OnStart() {
  // Enemy slots appear only for defeated players, so their avatars are greyed once here and stay
  // so.
  for (auto& slot : ui.enemy_member->node->Children()) SetGrey(slot->FindBelow("avatar"), true);
  ShowTimes();
  ShowScore();
  NoteRoles();
  ShowMates();
  ShowBeasts();
  CallPanel("DualTouchPanel", "ShowMail");  // hides the mail button during the battle
  SetActive({PanelManager::GetPanelTransform("DualTouchPanel"), "right/intensify"}, false);
}
void MakinoBattlePanel::ShowTimes() {
  // Both times build on StartTime, which is why a change of it runs this method again. With a
  // start at 0 and rules of 60000 and 900000, the battle begins at 60000 and ends at 960000.
  const int64_t begins = scene_->Get(prop::StartTime) + Milliseconds("2018301_11"),
                ends = begins + Milliseconds("2018301_16");
  ShowTimeLeft(ui.m_timeText, ends, {.form = TimeForm::Minutes});
  const bool isEarly = begins > ServerTimeManager::GetServerTime();
  // Set in both cases, because a new StartTime can bring the label back or make it needless.
  SetActive(ui.m_doenTimeText, isEarly);
  if (isEarly)
    ShowTimeLeft(ui.m_doenTimeText, begins, {.form = TimeForm::Seconds, .text = "public_9", .onOver = {this, [this] {
      SetActive(ui.m_doenTimeText, false);
    }}});
}

void MakinoBattlePanel::Register() {
  Listen<BattleRanks>(scene_, {this, &MakinoBattlePanel::ShowScore});
  // Changes of x and z are left out, since players on the move would otherwise have the slots and
  // beasts redrawn with each step.
  Listen(scene_, BattleObjects::Record,
      {this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int column, const Variant&) {
    // the map reads the places itself
    if (column == BattleObjects::Column(&BattleObjects::x) || column == BattleObjects::Column(&BattleObjects::z))
      return;
    NoteRoles();
    ShowMates();
    ShowBeasts();
  }});
  Listen(scene_, prop::StartTime, {this, &MakinoBattlePanel::ShowTimes});
  Listen(self_, {this, &MakinoBattlePanel::OnPropChange});
  ListenToNews();
}

void MakinoBattlePanel::Destroy() {
  EffectManager::Stop(range_);
  // The node was added to the scene and not to this panel, so it has to be removed here. It goes
  // after the effect that was played on it.
  if (reach_) ::Scene::Destroy(reach_);
}

// ---- the score

void MakinoBattlePanel::ShowScore() {
  for (const BattleRanks& each : BattleRanks::Of(scene_)) {
    // The numbers replace the earlier ones instead of being added, so the method can run after
    // each change without counting a kill twice.
    kills_[each.name] = {each.camp, each.kills};
    if (each.name == self_->Get(prop::Name)) {
      SetText(ui.myKill, each.kills);
      SetText(ui.mydeath, each.deaths);
    }
  }
  int red = 0, blue = 0;
  // The parentheses choose the sum to add to; a camp other than RedSide goes to blue. Red players
  // with 3 and 2 kills and a blue one with 4 give 5 to 4.
  for (auto& [name, his] : kills_) (his.first == RedSide ? red : blue) += his.second;
  SetText(ui.redTotalKill, red);
  SetText(ui.blueTotalKill, blue);
}

void MakinoBattlePanel::NoteRoles() {
  // Objects that aren't players, such as the beasts, are entered too. RoleOf sorts them out by
  // asking for a row in the rankings.
  for (const BattleObjects& each : BattleObjects::Of(scene_)) roles_[each.name] = each.config;
}
void MakinoBattlePanel::ShowMates() {
  const auto& slots = ui.member_information->node->Children();
  for (size_t i = 0; i < std::min(mates_.size(), slots.size()); ++i) {
    const auto mate = BattleObjects::Find(scene_, &BattleObjects::name, mates_[i]);
    // A mate without an object at the moment keeps the last picture and health in the slot.
    if (!mate) continue;
    if (auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(mate->config))
      SetPhoto(slots[i]->FindBelow("avatar"), role->ProfPhoto);
    // Health is a percentage and the slider runs from 0 to 1, so 75 becomes 0.75. Without the
    // float, the division could drop the fraction.
    SetSlider(slots[i]->FindBelow("Slider"), float(mate->health) / 100);
  }
}
void MakinoBattlePanel::ShowBeasts() {
  for (auto& [image, name] : {std::pair(ui.bigboss, "boss1"), {ui.smallboss, "boss2"}}) {
    const auto beast = BattleObjects::Find(scene_, &BattleObjects::name, name);
    // A beast is grey while it has no row as well as when its status is 0.
    SetGrey(image, !beast || beast->status == 0);
  }
}

// ---- merit

constexpr int offerGlows = 8000077;

int MakinoBattlePanel::NeededMerit() const {  // below 0: this is the highest level
  return ConfigManager::Get<MoBaMeritLoader>()->GetMeritValue(self_->Get(prop::MeritLevel));
}
void MakinoBattlePanel::OnPropChange(
    Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now) {
  if (name == prop::XP) {
    ShowOffer();
    // The effect is for gains alone: a fall in XP, or a gain at the highest level, plays nothing.
    if (NeededMerit() >= 0 && now.GetInt() > before.GetInt()) PlayUIEffect(8000075, ui.getXpEffect);
  } else if (name == prop::MeritLevel) {
    SetText(ui.m_meritLevel, now.GetInt());
    if (now.GetInt() > 0) PlayUIEffect(8000076, ui.levelUpEffect);
    HideOffer();  // ShowOffer shows the next level again
    ShowOffer();
  }
}
void MakinoBattlePanel::ShowOffer() {
  const int needs = NeededMerit();
  // The test for 0 or more is needed because a negative value marks the highest level; compared
  // with XP directly, it would look like a need that is already met.
  canRise_ = needs >= 0 && self_->Get(prop::XP) >= needs;
  // An offer that is already visible is left alone, so further gains of XP don't repeat its sound
  // and glow. A change of level must therefore hide it first, as OnPropChange does.
  if (!canRise_) HideOffer();
  else if (!ui.bufflevel->node->IsActiveSelf()) SetUpLevel(self_->Get(prop::MeritLevel) + 1);
}
void MakinoBattlePanel::HideOffer() {
  SetActive(ui.bufflevel, false);
  StopUIEffect(offerGlows, ui.canLevelEffect);
}
void MakinoBattlePanel::SetUpLevel(int level) {
  auto rules = ConfigManager::Get<MoBaPublicLoader>();
  auto share = [&](const char* formula) {
    // Rounds up to a whole percent, but takes off 0.001 first so that a tiny error of floating
    // point doesn't add one: 7.0000001 stays 7, while 7.25 becomes 8.
    return Format("{0}%", {int(std::ceil(rules->Bonus(formula, level) * 100 - 0.001))});
  };
  SetText(ui.buffLevelText,
      GameItemUtil::GetLanguageThenFormat("BuffTip_5", {GetLanguageText("BuffLevel_" + std::to_string(level))}));
  SetText(ui.buffpve, GameItemUtil::GetLanguageThenFormat("BuffTip_6", {share("PVEFomula1"), share("PVEFomula2")}));
  SetText(ui.buffPvp, GameItemUtil::GetLanguageThenFormat("BuffTip_7", {share("PVPFomula1"), share("PVPFomula2")}));
  SetActive(ui.bufflevel, true);
  PlayUIEffect(offerGlows, ui.canLevelEffect, SortTypeEnum::FRONT, true);
  PlayAudio(30000133);
}

// ---- signals

void MakinoBattlePanel::OnClick(int, Ref<Node> button) {
  constexpr double rest = 5;
  if (FrameClock::Now() < coolUntil_) return GameItemUtil::ShowSystemMessageByLanguage("system_91000205");
  static const std::vector<std::string> signals{"attack_button", "defence_button", "assemble_button"};
  // The place in the list gives the signal's number: "defence_button" is at index 1 and goes out
  // as 2. A new order here must be matched by the looks in ShowPrompt.
  const auto signal = FindAround(signals, button);
  // Other buttons leave here, before the wait for the next signal starts.
  if (signal == signals.end()) return;
  coolUntil_ = FrameClock::Now() + rest;
  Send(GiveSignal{int(signal - signals.begin()) + 1});
}
void MakinoBattlePanel::OnUpdate() {
  // Must equal the rest in OnClick, or the sliders wouldn't start full. With 2 of 5 seconds left,
  // they stand at 0.4.
  constexpr float rest = 5;
  const double now = FrameClock::Now();
  UPdateMap();
  if (coolUntil_ > 0) {
    const float left = std::max(0.0f, float(coolUntil_ - now) / rest);
    for (auto& slider : {ui.attackSlider, ui.defSlider, ui.assembleSlider}) SetSlider(slider, left);
    // Cleared only after the sliders have been set to 0, so they end empty and later frames skip
    // this block.
    if (left == 0) coolUntil_ = 0;
  }
  if (newsUntil_ > 0 && now > newsUntil_) {
    newsUntil_ = 0;
    SetActive(ui.killMes, false);
    SetActive(ui.promptMes, false);
  }
  if (rangeUntil_ > 0 && now > rangeUntil_) {
    rangeUntil_ = 0;
    // Only the effect ends here. Its node reach_ stays for the next tower, until Destroy.
    EffectManager::Stop(range_);
  }
}
void MakinoBattlePanel::OnPlayAudio() { PlayAudio(30000134); }
