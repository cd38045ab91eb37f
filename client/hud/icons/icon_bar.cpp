/*
 * Drives the folding of the main screen's icon bar and connects its buttons to the screens they
 * open. Two flags hold the state, one for the upper rows and one for the player's functions; taps,
 * guides, the idle timer and other panels reach the second through DoHideOrShowDownInfo, which
 * toggles it and brings the rest of the screen in line. Entering a scene, enabling the panel and
 * some property changes apply the stored state again. Instances and cross servers take their own
 * branches, so a change to the folding has to be checked in all of these places.
 */
#include "hud/icons/icon_bar.h"

#include "core/managers.h"
#include "core/open_with.h"
#include "core/update/client_config.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "hud/icons/event_strip.h"
#include "hud/icons/vip_signs.h"
#include "hud/replies/icon_bar_replies.h"
#include "login/attribution/adjust_manager.h"
#include "login/platform/platform_manager.h"
#include "net/cross_controller.h"
#include "net/cross_manager.h"
#include "net/network_manager.h"
#include "play/state/scene_data_manager.h"
#include "properties/festivals.h"
#include "records/bosses.h"
#include "records/functions.h"
#include "records/player_records.h"
#include "records/rankings.h"
#include "records/relics.h"
#include "records/weddings.h"
#include "services/new_functions.h"
#include "services/open_functions.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "ui/buttons/locked_functions.h"
#include "ui/buttons/panel_buttons.h"
#include "ui/panels/main_panels.h"
#include "ui/panels/panel_manager.h"
#include "ui/red_points/red_points.h"

REGISTER(CityFunctionIconUIPanel);

namespace {
constexpr const char *fight = "DualTouchPanel", *prompts = "CityPromptUIPanel";
// OnStart switches these children off together on a cross server outside an instance.
const auto withTopRows = {"hide", "Content", "first_row", "second_row", "top_icon", "right_icon"};
}  // namespace

// ---- start and end of the panel

void CityFunctionIconUIPanel::Init() {
  CrossControllerManager::CheckCrossController(node);
  ReadManifest(ui);
  isReady_ = true;
  InitFunction();
  BindButtons();
  InitActivityButtons();
  ui.LimitActivities->node->GetOrAdd<EventStrip>();
  StateSetLimitPos(true, false);  // until the chat reports its height
  // EnterScene, ButtonControl and SetVIPExperienceActiveHide use this component without testing
  // for null, so it has to be added before they run.
  node->GetOrAdd<VipSigns>()->Show(
      ui.VIPValue_One, ui.VIPValue_Two, ui.vip_give, ui.VIPExperienceTransform, ui.VIPExperienceTime);
  node->GetOrAdd<IconBarReplies>()->Follow(ui.privateChatBtn);
  node->GetOrAdd<TransferMessages>();
  FollowRedPoints(node);
  Ref<RuleCfg> rule = FindRule(NetObjectManager::Scene()->Get(prop::EventID));
  if (rule && rule->Int("EventDefine") == int(EventDefine::RankArena)) SetRightHideTrans(false);
}

void CityFunctionIconUIPanel::OnStart() {
  OnStartActivities();
  // The panel may open in the middle of a scene, after the activities have begun.
  RefreshActivityButtons();
  ShowFunctionHint();
  // isAway means on a cross server but not in an instance. In a cross-server instance it is false,
  // so the upper rows and the normal bag stay, while the fold buttons and the events of the day,
  // which depend on isCross, are hidden.
  const bool isInstance = IsFBScene(), isCross = CrossManager::isCross(), isAway = isCross && !isInstance;
  SetContentState(!isInstance);
  for (Ref<Node> only : {ui.backPackCross->node, ui.crossBagBtn->node, GetTargetNode("return_btn").get()})
    SetActive(Ref<Node>(only), isAway);
  for (const char* path : withTopRows) SetActive({node, path}, !isAway);
  if (isAway) SetActive({node, "show"}, false);
  SetActive(ui.backPack, !isAway);  // the cross-server bag takes its place
  SetRightHideTrans(!isCross);
  SetActive(ui.vip_give, !isAway && !isInstance && !GameInfoManager::IsVerifyClient());
  SetActive(ui.LimitActivities, !isInstance && !isCross);
  if (!isCross) SetActive(ui.LimitActivities->node->Parent(), true);
  CrossControllerManager::CrossHide(ui.ElvesFestival->node->Parent());
  // The shift is relative to the current position, so this must run once: a second pass would
  // leave the pieces 100 units to the left instead of 50.
  if (PlatformManager::Instance()->IsNotchScreen)
    for (Ref<Node> piece : {GetTargetNode("right_icon"), GetTargetNode("function_hint"), Ref<Node>(ui.backPack->node)})
      piece->SetLocalPosition(piece->LocalPosition() - Vec3(50, 0, 0));
}

void CityFunctionIconUIPanel::Register() {
  Send(AskBossTimes{});
  Listen(GameEventTypes::EnterScene, {this, &CityFunctionIconUIPanel::EnterScene});
  Listen(player_, {this, &CityFunctionIconUIPanel::PropertyCallback});
  Listen<Relics>(player_,
      NetObject::RecordCallback{this,
          [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
    // Only the arrival of row 0 matters, because it can make the artifact button available.
    // Passing the fold state keeps the button hidden while the functions are folded.
    if (change == NetObjectRecordChangeTypes::AddRow && row == 0) HideOrShowArtifactBtn(isDownInfoVisible_);
  }});
  RegisterFunction();
  RegisterActivities();
}

void CityFunctionIconUIPanel::OnUpdate() {
  ChangeMainUI();
  UpdateWeddingTime();
  OnUpdateInvokeShow();
  UpdateLimitTime();
}

void CityFunctionIconUIPanel::OnClose() { StopAllRoutines(); }

void CityFunctionIconUIPanel::OnEnable() {
  // Covers an enabling that comes before Init has read the manifest, since the calls below work on
  // its widgets. After that, each enabling applies the stored fold state again.
  if (!isReady_) return;
  SetCloneInfoActive(isDownInfoVisible_, false);
  LayOutTopRowsAgain();
}
// Lays out the upper rows again in their current state. In an instance and on a cross server it only flips
// `isTopInfoVisible_`, for the next layout.
void CityFunctionIconUIPanel::LayOutTopRowsAgain() {
  isTopInfoVisible_ = !isTopInfoVisible_;
  // If the rows were unfolded, the flag is now false and the call gets true, which is the state
  // before the flip.
  if (!IsFBScene()) SwitchHideTopButton(!isTopInfoVisible_, false);
}

void CityFunctionIconUIPanel::EnterScene(GameEventTypes, QuickVarList&) {
  LogInfo("Refresh CityFunction");
  node->Get<VipSigns>()->ShowMainPlayerVIPLevel();
  RefreshActivityButtons();
  ButtonControl();
}

void CityFunctionIconUIPanel::PropertyCallback(
    Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
  if (name == prop::IsTransfer) LayOutTopRowsAgain();
  if (name == prop::VIPLevel) {
    UpdateActivityRedPoint();
    // Passes the current state, so the rows stay folded or unfolded as they are, while the
    // conditions of their buttons are checked anew.
    SwitchHideTopButton(isTopInfoVisible_, false);
  }
  if (name == prop::LuckyCatCurCount || name == prop::GoldCoin) UpdateActivityRedPoint();
  // Holds at 120, 130, 140 and so on, but not at 110 or 125, and only as long as HasRecharge is
  // below 1.
  if (name == prop::Level && now.GetInt() >= 120 && now.GetInt() % 10 == 0 && player_->Get(prop::HasRecharge) < 1)
    SetInitialRechargeStatus(true);
}

// Shows the functions that are open to the player. Called when a scene begins.
void CityFunctionIconUIPanel::ButtonControl() {
  ShowLocks(uiName);
  OnStartFunction();
  SetShowType(ui.Bubuwy, IsThere("Bubuwy") ? FunctionIconShowType::AnimShow : FunctionIconShowType::AlwaysHide);
  SwitchHideTopButton(isTopInfoVisible_, true);
  // Comes after the layout above, so that in an instance the hiding has the last word.
  if (IsFBScene()) {
    HideOrShowFunctionHint(false);
    HideTopFunctionIcon();
  }
  GameItemUtil::SetPanelAllRedPoint(node);
  // The trial time is refreshed whenever the view exists, but the prompt appears only if the view
  // has something in it.
  if (Ref<NetView> surplus = NetObjectManager::GetView(VIEW_ID_SURPLUS_BAG)) {
    if (surplus->ChildCount() > 0) CallOpen(prompts, UILAYER::HIGH, "ShowPlusBackpack");
    node->Get<VipSigns>()->ShowVIPExperienceTime();
  }
}

bool CityFunctionIconUIPanel::IsFunctionOpen(const std::string& button) const {
  auto function = ConfigManager::Get<ButtonControlCfgLoader>()->GetValueByName(button);
  // A button without a row in the table is not controlled at all, so an unknown or misspelt name
  // counts as open.
  if (!function) return true;
  // The shield comes before the tests below, so it closes a function even if the player has
  // already opened it.
  if (ButtonControllerManager::IsFunctionShield(function->ID)) return false;
  // With a hint configured, one of the button's rows must have been shown to the player; without
  // one the function is open at once. If no row was shown, the player's own records below still
  // decide.
  if (function->NewFunID != 0) {
    if (!ConfigManager::Get<FunctionHintCfgLoader>()->GetConfigByButtonName(button)) return true;
    for (auto& row : ConfigManager::Get<ButtonControlCfgLoader>()->GetButtonListByName(button))
      if (NewFunctions::WasShown(row->ID)) return true;
  }
  // One matching record with status OK or Fly is enough. Without such a record the function is
  // closed.
  for (const FunctionStates& state : FunctionStates::Of(player_))
    if (state.button == function->ID &&
        (state.status == int(ButtonStatus::ButtonStatus_OK) || state.status == int(ButtonStatus::ButtonStatus_Fly)))
      return true;
  return false;
}

// ---- the player's functions

// Unfolds or folds them. They take the place of the skill buttons.
void CityFunctionIconUIPanel::DoHideOrShowDownInfo(bool is_forbid_animation) {
  // For three seconds after a guide has unfolded the functions, they refuse to fold, whoever asks.
  // If the guide came at 100, a call at 102 is ignored and one at 104 works. Unfolding is never
  // held back, and the initial time of -10 keeps the hold from applying at clock zero.
  if (isDownInfoVisible_ && FrameClock::Now() - clickCloseFunctionTime_ <= 3) return;
  isDownInfoVisible_ = !isDownInfoVisible_;
  CallPanel("FourCityBattlegroundPanel", "HideOrShowAllBtn", {!isDownInfoVisible_});
  if (isDownInfoVisible_) {
    CallPanel(fight, "HideSkillUI");
    CallPanel(fight, "SetFaction", {false});
    PanelManager::HidePanel(prompts);
  } else {
    CallPanel(fight, "ShowSkillUI");
    PanelManager::ShowPanel(prompts);
  }
  SetCloneInfoActive(isDownInfoVisible_, is_forbid_animation);
  SetContentState(isDownInfoVisible_);
  if (IsFBScene()) return FoldInstance(is_forbid_animation);
  // The next call sets the opposite. On a cross server it returns at once, and this value remains.
  isTopInfoVisible_ = !isDownInfoVisible_;
  // Outside instances the upper rows follow the functions: both unfold together and both fold
  // together.
  SwitchHideTopButton(isDownInfoVisible_, is_forbid_animation);
}

// In an instance, its own screens take the place of the folded upper rows.
void CityFunctionIconUIPanel::FoldInstance(bool is_forbid_animation) {
  HideOrShowFunctionHint(false);
  // The caller returns into this method before touching isTopInfoVisible_, so the flag still has
  // its old value here. The rows are asked to unfold only if the functions have just unfolded and
  // the flag is false; in the other cases they are asked to fold.
  SwitchHideTopButton(isDownInfoVisible_ && !isTopInfoVisible_, is_forbid_animation);
  // Read after the layout, which may have changed the flag. Everything below follows the state
  // that was reached, not the one that was asked for.
  const bool isUnfolded = isTopInfoVisible_;
  if (!isUnfolded) HideTopButtons();
  if (IsFunctionOpen(ui.BossHome->node->name)) SetActive(ui.BossHome, isUnfolded);
  SetActive(ui.topShowTrans, false);
  SetActive(ui.topHideTrans, isUnfolded);
  CallPanel("CloneCommonPanel", "ShowView", {!isUnfolded});
  CallPanel("BlusterTemplePanel", "SetFunctionActive", {!isUnfolded});
  CallPanel("MapNavigationUIPanel", "ShowOrHideMiniMap", {false});
  CallPanel("GuildLeagueFightPanel", "MapBtnHideOrShow", {!isUnfolded});
}

void CityFunctionIconUIPanel::SetCloneInfoActive(bool isActive, bool is_forbid_animation) {
  // On a cross server the functions, the hint and the artifact button keep their state, even
  // though the caller has already toggled its flag.
  if (CrossManager::isCross()) return;
  if (!SceneDataManager::IsCreateRole()) {
    SetActive({node, "show"}, isActive);
    SetActive({node, "hide"}, !isActive);
  }
  // the buttons may be anywhere in the sheet
  for (const Ref<Rect>& button : Refs<Rect>{ui.RoleBtn, ui.PetBtn, ui.SkillBtn, ui.BeautyBtn, ui.DragonBtn,
           ui.horcruxBtn, ui.RuneBtn, ui.RidingBtn, ui.GuildBtn, ui.CoupoundBtn, ui.Settings, ui.StrongBtn, ui.FacaBtn,
           ui.GodBeastBtn, ui.Wing, ui.MarriageBtn, ui.QMSHTBtn}) {
    // A template may lack some of these buttons; they are skipped.
    if (!button) continue;
    const std::string& name = button->node->name;
    // Mind the last test: a true result of IsFunctionOpenCfg hides the button, whereas
    // IsFunctionOpen must be true to show it.
    ShowFunction(button->node, isActive && IsFunctionOpen(name) && !GameInfoManager::IsFunctionOpenCfg(name),
        is_forbid_animation);
  }
  HideOrShowFunctionHint(!isActive);
  // Not part of the loop, because this button depends on its condition in IsThere instead of
  // IsFunctionOpen.
  HideOrShowArtifactBtn(isActive);
}
void CityFunctionIconUIPanel::HideOrShowArtifactBtn(bool isActive) {
  ShowFunction(ui.ArtifactBtn->node, isActive && IsThere("ArtifactBtn"), false);
}
void CityFunctionIconUIPanel::ShowFunction(const Ref<Node>& button, bool isThere, bool is_forbid_animation) {
  button->SetActive(isThere);
  // The clip is requested for every button that is to be there, also for one that was visible
  // before. Buttons without a ClipPlayer simply appear.
  if (Ref<ClipPlayer> anim = button->Get<ClipPlayer>(); isThere && !is_forbid_animation && anim) anim->Play("show");
}

void CityFunctionIconUIPanel::ChangeMainUI() {
  // The call toggles, so a true result of IsOver while the functions are folded would unfold them.
  if (idle_.IsOver(isDownInfoVisible_, isPresenting_)) DoHideOrShowDownInfo(false);
}

void CityFunctionIconUIPanel::DoHideOrShowDownInfoClick() {
  InputManager::Released(InputManager::touchScreenName);
  DoHideOrShowDownInfo(false);
}
void CityFunctionIconUIPanel::SetRightHideTrans(bool show) {
  SetActive(ui.rightHideTrans, show);
  SetActive(ui.rightShowTrans, show);
}
void CityFunctionIconUIPanel::SetContentState(bool state) {
  // On a cross server the content keeps its state, whichever caller asks.
  if (!CrossManager::isCross()) SetActive(ui.content, state);
}

void CityFunctionIconUIPanel::SetVIPExperienceActiveHide(bool hides) {
  const Ref<VipSigns> signs = node->Get<VipSigns>();
  if (hides) {
    signs->HideTrial();
  } else {
    signs->ShowVIPExperienceTime();
  }
}
void CityFunctionIconUIPanel::StateSetLimitPos(bool state, bool value) {
  // Only a folded chat without a banner gives -1277, as in the call from Init. The other three
  // combinations move the events 125 units further left.
  const float x = state && !value ? -1277 : -1402;  // there is no room above, because that would cover the quests
  ui.LimitActivities->node->GetRect()->SetAnchoredPosition({x, -312});
}

void CityFunctionIconUIPanel::ForceFlickForGuide() {
  // Set even if the functions are already unfolded, so that a repeated guide step starts the three
  // seconds again.
  clickCloseFunctionTime_ = FrameClock::Now();
  if (!isDownInfoVisible_) DoHideOrShowDownInfo(true);
}
Ref<Rect> CityFunctionIconUIPanel::GetSkillBtnRect() {
  // This is more than a getter: it toggles the fold state before it returns the button. Call it
  // while the functions are folded, and once for each use.
  DoHideOrShowDownInfo(false);
  return ui.SkillBtn;
}

// ---- what the buttons open

void CityFunctionIconUIPanel::BindButtons() {
  constexpr bool mayBeLocked = true;  // a tap on a locked button tells how to unlock it
  // One row for each button that does nothing but open a screen. Buttons with further work are
  // bound separately below. The screen text may carry an argument in brackets, which is how two
  // buttons open the same panel with 0 and 666.
  struct Door {
    WidgetOf<Node> button;
    const char* screen;
    bool isTested = false;
  };
  const Door doors[] = {{ui.friendTrans, "FriendSelectPanel"}, {ui.BossHome, "BossPanel"},
      {ui.BossHomeCross, "BossPanel"}, {ui.FuwenTa, "FuwentaPanel"},
      {ui.OpenServerActivity, "OpenActivitySeleceUIPanel(0)"}, {ui.activityOpen, "OpenActivitySeleceUIPanel(666)"},
      {ui.Exchanges, "ExchangesSelectUIPanel"}, {ui.Transfer, "TransferSelectPanel"},
      {ui.rune_treasure, "TreasureUIPanel"}, {ui.activity, "ActivityUIPanel"}, {ui.SevenDays, "SevenDailyActivePanel"},
      {ui.everyDay, "DailyActiveSelectPanel", mayBeLocked},
      {ui.ActivityLimiteBtn, "TimeLimitactivityPanel", mayBeLocked}, {ui.DailyRechargeeBtn, "DailyRechargePanel"},
      {ui.SportsHall, "SportsHallPanel(ArenaMainPanel)"}, {ui.CloneEvent, "AllCopiesPanel"},
      {ui.timeShop, "TimeLimitShopPanel"}, {ui.timeDraw, "TimeLimitDrawUIPanel"},
      {ui.dailyrecharge, "DailyFirstRechargePanel"}, {ui.tongxingzheng, "TongxingzhengSelectUIPanel"},
      {ui.FortuneCat, "FortuneCatPanel"}, {ui.crossBagBtn, "CrossServerBackpackPanel"},
      // the player's functions
      {ui.RoleBtn, "RoleSelectPanel"}, {ui.PetBtn, "PetSelectPanel", mayBeLocked}, {ui.SkillBtn, "SkillSelectPanel"},
      {ui.BeautyBtn, "BeautySelectPanel", mayBeLocked}, {ui.DragonBtn, "DragonMainPanel", mayBeLocked},
      {ui.horcruxBtn, "HorcruxMainPanel", mayBeLocked}, {ui.RuneBtn, "RunestonesSelectPanel", mayBeLocked},
      {ui.RidingBtn, "RidingSelectPanel", mayBeLocked}, {ui.GuildBtn, "FactionSelectPanel", mayBeLocked},
      {ui.CoupoundBtn, "CompoundSelectUIPanel"}, {ui.Settings, "SystemSelectPanel"},
      {ui.StrongBtn, "EquipSelectPanel", mayBeLocked}, {ui.GodBeastBtn, "GodBeastSelectPanel", mayBeLocked},
      {ui.Wing, "WingSelectPanel", mayBeLocked}, {ui.MarriageBtn, "MarriageSelectPanel", mayBeLocked},
      {ui.QMSHTBtn, "QmshUISelectPanel"}, {ui.Bubuwy, "BubuweiyingPanel"}, {ui.ArtifactBtn, "ArtifactPanel"}};
  // The handlers outlive the local table, so they copy the button's name and the pointer to the
  // screen's literal. A widget that is null gets an empty name instead of being dereferenced.
  for (const auto& [button, screen, isTested] : doors)
    OnTap(button, {this, [this, name = button ? button->name : "", screen, isTested] {
      // The lock is tested at the tap, not when binding, so a function unlocked later needs no new
      // handler.
      if (!isTested || !IsLocked(uiName, name)) OpenScreen(screen);
    }});
  for (auto& toggle : {ui.rightHideTrans, ui.rightShowTrans})
    OnTap(toggle, {this, &CityFunctionIconUIPanel::DoHideOrShowDownInfoClick});
  for (auto& bag : {ui.backPack, ui.backPackCross})
    OnTap(bag, {this, [] {
      LogInfo("Open Role Back pack:" + ServerTimeManager::GetCurrDateTime().ToString("yyyy-MM-dd HH:mm:ss"));
      OpenPanel("BackSelectPanel");
    }});
  // The server's answer opens the rankings.
  OnTap(ui.rank, {this, [] { Send(AskEmptyRankings{}); }});
  OnTap(ui.store, {this, [] {
    AdjustManager::AdjustTrackEvent(AdjustEventType::ShopiconClick);
    OpenPanel("StoreSelectUIPanel");
  }});
  OnTap(ui.FacaBtn, {this, &CityFunctionIconUIPanel::OpenWardrobe});
  OnTap(ui.Wedding, {this, &CityFunctionIconUIPanel::OpenWeddingInvitationCard});
}

void CityFunctionIconUIPanel::OpenWardrobe() {
  const Ref<PlayerEntity> player = EntityManager::MainPlayer();
  // Without a player entity only the escort state counts. Either reason is enough to show the
  // message in place of the panel.
  const bool isBusy = (player && player->IsFighting()) || player_->Get(prop::EscortState) == 1;
  if (isBusy) {
    GameItemUtil::ShowSystemMessageByLanguage("system_92002147");
  } else {
    OpenPanel("FacadePanel");
  }
}
void CityFunctionIconUIPanel::OpenWeddingInvitationCard() {
  constexpr int setsOut = 2;
  // Both tests must hold for the couple's own panel. In all other cases the tap leads to the
  // invitation card.
  const bool isOwn = player_->Get(prop::marri_state) == setsOut && SceneDataManager::IsNowMyWedding();
  OpenPanel(isOwn ? "MarriageXJLYPanel" : "InvitationCardPanel");
}
void CityFunctionIconUIPanel::CrossReturnClick() {
  // The scene switch is handed over as a callback of the message, not sent by the tap itself. The
  // main scene's ID is looked up when the callback runs.
  GameItemUtil::CommonMessage({this, [] { NetworkManager::SendSwitchScene(GameItemUtil::GetMainSceneId()); }}, {},
      GameItemUtil::GetLanguage("text_new_add_0762"));
}
void CityFunctionIconUIPanel::DoOpenKingAlliancePanel() {
  OpenWith("FactionSelectPanel", "OpenKingAllianceByFunctionIcon");
}
void CityFunctionIconUIPanel::DoOpenFriendPrivateChat() {
  // The friend panel is opened first; the chat panel is then addressed by its name.
  OpenPanel("FriendSelectPanel");
  CallPanel("FriendChatPanel", "DoChatFromTarget", {""});
}
