/*
 * Builds the main screen out of components on its own node and shows the player's name, level,
 * health, experience and fight power. Init creates the components that Register subscribes and
 * OnStart fills, so it must run before both. OnStart draws the present state once, and
 * OnPlayerChanged then redraws only what a changed property affects. OnUpdate handles what has to
 * be looked at each frame, such as touches, the path-finding sign and the count of experience.
 */
#include "hud/old_main_screen/city_ui_panel.h"

#include "combat/requests/behavior_buffer_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "hud/replies/icon_bar_replies.h"
#include "hud/role/vitals.h"
#include "platform/input/input.h"
#include "play/input/input_manager.h"
#include "properties/role.h"
#include "records/achievements.h"
#include "records/buffs.h"
#include "tables/roles.h"
#include "tables/scene_kind.h"
#include "tables/scenes.h"
#include "ui/buttons/locked_functions.h"
#include "ui/effects/ui_effect.h"
#include "ui/motion/on_show.h"
#include "ui/openings/revival.h"
#include "ui/red_points/red_points.h"

REGISTER(CityUIPanel);

void CityUIPanel::Init() {
  // Fills `ui`, from which the rest of Init takes its widgets. Those tested for null may be absent
  // from a layout; m_modeSelect is used without a test and must be there.
  ReadManifest(ui);
  if (ui.m_fightPowerScrollView) digits_ = ui.m_fightPowerScrollView->node->GetOrAdd<PowerDigits>();
  modes_ = ui.m_modeSelect->node->GetOrAdd<PkModes>();
  if (ui.m_bufferParent) buffs_ = ui.m_bufferParent->node->GetOrAdd<BuffIcons>();
  notice_ = node->GetOrAdd<CityNotice>();
  notice_->SetUp(ui.notice);
  bosses_ = node->GetOrAdd<BossWatch>();
  bosses_->SetUp(ui.boss);
  equipment_ = node->GetOrAdd<EquipmentOffer>();
  equipment_->SetUp(ui.equipment);
  node->GetOrAdd<DailyRedPoint>()->Follow(Ref<Node>(ui.dailyRedPoint ? ui.dailyRedPoint->node : nullptr));
  FollowRedPoints(Ref<Node>(node));
  tracker_ = node->GetOrAdd<CityTracker>();
  tracker_->SetUp(ui.tracker, GetTargetNode("6"));
  chat_ = node->GetOrAdd<ChatStrip>();
  chat_->isPlain = true;
  chat_->SetUp(ui.chat);
  news_ = node->GetOrAdd<CityNewFunctions>();
  news_->SetUp(GetTargetNode("func"), GetTargetNode("4/function_hint"), {this, &CityUIPanel::FoldForFlight});
  node->GetOrAdd<TransferMessages>();
  BindButtons();
}

void CityUIPanel::OnStart() {
  ShowLocks(uiName);
  InitPlayerInfo();
  CheckCanRelive();
  RefreshTransferBtn();
  modes_->Fill(ui.m_modeSelectScrollView);
  PkModes::ShowMode(ui.m_relationTxt);
  ShowBuffs();
  // There is no earlier value on opening, so 0 stands in for it. Later calls pass the old and new
  // values of the change.
  RefreshPlayerFightPower(0, player_->Get(prop::FightPower));
  CallLater(10, {notice_.get(), &CityNotice::Check});
  activities_.Build();
  // In an instance these five buttons are hidden.
  if (IsFBScene())
    for (auto& button : {ui.m_everydayBtn, ui.m_store, ui.m_newactbtn, ui.m_closebtn, ui.m_openbtn})
      SetActive(button, false);
  // Called by hand for what the bag holds now; Register has it called again on later changes.
  OnSurplusBag();
  news_->Begin();
}

void CityUIPanel::Register() {
  equipment_->Follow();
  notice_->Follow();
  bosses_->Begin();
  tracker_->Begin();
  chat_->Follow();
  Listen(player_, {this, &CityUIPanel::OnPlayerChanged});
  Listen<Buffs>(player_, {this, &CityUIPanel::ShowBuffs});
  Listen<ReachedDeeds>(player_, {this, &CityUIPanel::OnAchievement});
  Listen(VIEW_ID_SURPLUS_BAG, {this, &CityUIPanel::OnSurplusBag});
  if (Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG)) Listen(bag, {this, &CityUIPanel::OnEquipBag});
}

void CityUIPanel::OnUpdate() {
  const auto comesDown = [](const Input::Touch& finger) { return finger.phase == Input::Phase::Down; };
  // One finger that comes down in this frame is enough to close the buff tips, wherever it lands.
  if (std::ranges::any_of(Input::Touches(), comesDown)) ClosePanel("BuffTipsPanel");
  activities_.Update();
  ChangeMainUI();
  mount_.Update(3.5f);
  device_.Update(ui.fpsText, ".00", ui.m_nowTime, ui.m_batteryLevel);
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  // The sign is for automatic walking, not for a walk that the player began by tapping the ground.
  // Without a player entity it stays as it was.
  if (player) SetActive(GetTargetNode("6/PathFinding"), player->IsAutoMoving() && !InputManager::IsMoveByClickScreen);
  CountExpAdd();
}

// ---- name, level and health

void CityUIPanel::InitPlayerInfo() {
  ShowHealth(ui.m_hpInfo, ui.m_hpValue, *player_);
  ShowStrength(ui.m_mpInfo, ui.m_mpValue, *player_);
  SetText(ui.m_rolename, PlainText(player_->Get(prop::Name)));
  SetText(ui.m_levelPrice, player_->Get(prop::Level));
  if (Row<RoleKeyCfg> role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(player_->Get(prop::RoleKey)))
    SetPhoto(ui.m_headIcon, role->ProfPhoto);
  ShowExperience();
  RefreshProfIcon();
}
void CityUIPanel::ShowExperience() {
  SetSlider(
      ui.m_expSlider, ShareOf(player_->GetPropDouble(prop::PlayerExp), player_->GetPropDouble(prop::PlayerUpgradeExp)));
}
void CityUIPanel::RefreshProfIcon() {
  // Profession 2 at transfer level 1 gives "prof_201".
  SetPhoto(
      ui.m_proficon, Format("prof_{0}0{1}", {player_->Get(prop::Prof), player_->Get(prop::TransferProfessionLevel)}));
}
void CityUIPanel::PlayExpEffect() { PlayUIEffect(8000017, ui.m_expEffect, SortTypeEnum::FRONT, true); }

void CityUIPanel::OnPlayerChanged(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now) {
  // Only the first matching branch runs, and a property not named here changes nothing. The sound
  // for a new level is played here and not in InitPlayerInfo, so opening the panel stays silent.
  if (IsOfHealth(name)) ShowHealth(ui.m_hpInfo, ui.m_hpValue, *player_);
  else if (IsOfStrength(name)) ShowStrength(ui.m_mpInfo, ui.m_mpValue, *player_);
  else if (name == prop::Name) SetText(ui.m_rolename, PlainText(now.GetString()));
  else if (name == prop::Level) {
    PlayAudio(30000094);
    SetText(ui.m_levelPrice, now);
  } else if (name == prop::PlayerExp) ShowExperience();
  else if (name == prop::TransferProfessionLevel) RefreshProfIcon();
  else if (name == prop::IsTransfer) RefreshTransferBtn();
  else if (name == prop::Dead) CheckCanRelive();
  else if (name == prop::FightPower) RefreshPlayerFightPower(before.GetInt64(), now.GetInt64());
  else if (name == prop::PKMode) PkModes::ShowMode(ui.m_relationTxt);
}

void CityUIPanel::CheckCanRelive() {
  constexpr int RELIVE_TYPE_CONTROL_RELIVE = 2;
  const auto place = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(NetObjectManager::Scene()->ConfigID());
  // ReliveType is a set of bits: 2 and 3 pass this test, 1 and 4 don't.
  if (player_->Get(prop::Dead) == 0 || !place || !(place->ReliveType & RELIVE_TYPE_CONTROL_RELIVE)) return;
  // A scene with a ReliveCount below 1 sets no limit, so the panel opens with `left` at 0. In a
  // scene with a count of 3, it opens only if the player has at least one revival left.
  const int left = place->ReliveCount >= 1 ? player_->Get(prop::ReliveCount) : 0;
  if (place->ReliveCount < 1 || left >= 1) OpenPanel(TellFallen{.left = left});
}

// Shows the experience that auto-fight gives per minute. Not in instances.
void CityUIPanel::CountExpAdd() {
  constexpr float minute = 60;
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  const bool isInstance = IsFBScene();
  // Leaving auto-fight or entering an instance drops the measurement. The widgets are cleared only
  // outside instances.
  if (isInstance || !player || !player->HasSmart()) {
    if (!isInstance) {
      SetActive(ui.ExpAddStatus, false);
      SetText(ui.ExpAddText, "");
    }
    startExp_ = -1;
    return;
  }
  const int64_t has = player_->Get(prop::PlayerExp);
  // -1 means that no measurement is running. Starting with 5000 and holding 5600 once 60 seconds
  // of frame time have passed shows a gain of 600, and the next frame starts a new minute.
  if (startExp_ < 0) {
    startExp_ = has;
    curTime_ = 0;
  }
  curTime_ += FrameClock::FrameTime();
  if (curTime_ < minute) return;
  // After a minute without gain, or with less than at the start, the last number stays on display.
  if (has > startExp_) {
    SetActive(ui.ExpAddStatus, true);
    SetText(ui.ExpAddText, GameItemUtil::FormatMoneyToString(has - startExp_, 0));
  }
  startExp_ = -1;
}

void CityUIPanel::MountButtonClick() {
  const bool rides = player_->Get(prop::MountFacadeState) == 1;
  // Sends the opposite of the present state: 0 while riding, 1 while on foot.
  BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferType::BehaviorBufferTypeHorse, {rides ? 0 : 1});
}
