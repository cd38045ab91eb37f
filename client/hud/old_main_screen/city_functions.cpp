// The buttons of the main screen. One group at the top and one at the right fold and unfold; the others are always
// shown.
#include "core/open_with.h"
#include "hud/old_main_screen/city_ui_panel.h"
#include "play/input/input_manager.h"
#include "services/open_functions.h"
#include "ui/buttons/locked_functions.h"
#include "tables/scene_kind.h"
#include "ui/openings/achievements.h"
#include "ui/openings/forge.h"

// Opens `panel` at a tap. If `mayBeLocked` and the function is locked, the tap tells why.
void CityUIPanel::Opens(const Ref<TriggerListener>& button, const char* panel, bool mayBeLocked) {
  // IsLocked gets the name of the tapped node, so renaming a button's node changes which function
  // is checked. The lambda keeps only the pointer `panel`, not a copy of the text, so the text
  // must outlive the button, as the literals in BindButtons do.
  SetBtnClick(button, {this, [this, panel, mayBeLocked](int, Ref<Node> tapped) {
    if (!mayBeLocked || !IsLocked(uiName, tapped->name)) OpenPanel(panel);
  }});
}

void CityUIPanel::BindButtons() {
  Opens(ui.m_RoleIconBtn, "RoleSelectPanel");
  Opens(ui.m_RoleBtn, "RoleSelectPanel");
  Opens(ui.m_RuneBtn, "RunestonesSelectPanel", true);
  Opens(ui.m_everydayBtn, "DailyActiveSelectPanel", true);
  Opens(ui.m_beautyBtn, "BeautySelectPanel", true);
  Opens(ui.m_skillBtn, "SkillSelectPanel");
  Opens(ui.m_bagBtn, "BackSelectPanel");
  Opens(ui.m_strongBtn, "EquipSelectPanel", true);
  Opens(ui.m_guildBtn, "FactionSelectPanel", true);
  Opens(ui.m_petBtn, "PetSelectPanel", true);
  Opens(ui.m_wingBtn, "WingSelectPanel", true);
  Opens(ui.m_coupoundBtn, "CompoundSelectUIPanel");
  Opens(ui.m_settingBtn, "SystemSelectPanel");
  Opens(ui.m_ConfucianBtn, "SkillChallengePanel");
  Opens(ui.m_Treasure, "BossPanel");
  Opens(ui.m_fuwenta, "FuwentaPanel");
  Opens(ui.m_store, "StoreSelectUIPanel");
  Opens(ui.m_friend, "FriendSelectPanel");
  Opens(ui.m_shop, "ExchangesSelectUIPanel");
  Opens(ui.m_transferBtn, "TransferSelectPanel");
  Opens(ui.m_temporarilyBagBtn, "TemporarilyBackpackPanel");
  Opens(ui.m_achievement, "AchievementMainUIPanel");
  Opens(ui.m_chatbtn, "ChatUIPanel");
  SetBtnClick(ui.m_rank, {this, [] { OpenWith("RankMainPanel", "ShowPanelInfo", {0}); }});
  SetBtnClick(ui.m_mount, {this, &CityUIPanel::MountButtonClick});
  // Both buttons of a pair run the same toggle. The visibility flag decides whether the group
  // folds or unfolds, not the button that was tapped.
  for (auto& button : {ui.m_openbtn, ui.m_closebtn}) SetBtnClick(button, {this, &CityUIPanel::DoHideOrShowTopInfo});
  for (auto& button : {ui.m_rightopenbtn, ui.m_rightclosebtn})
    SetBtnClick(button, {this, &CityUIPanel::DoHideOrShowDownInfo});
  topBtnList_ = {
      ui.m_shop, ui.m_rank, ui.m_fuwenta, ui.m_Treasure, ui.m_ConfucianBtn, ui.m_achbtn, ui.m_fulibtn, ui.m_xunbaobtn};
  rightBtnList_ = {ui.m_RoleBtn, ui.m_petBtn, ui.m_skillBtn, ui.m_beautyBtn, ui.m_wingBtn, ui.m_RuneBtn, ui.m_guildBtn,
      ui.m_coupoundBtn, ui.m_settingBtn, ui.m_strongBtn};
}

void CityUIPanel::DoOpenMapPanel() { OpenPanel("MapPanel"); }
void CityUIPanel::OpenActiityList() { OpenPanel("ActivityUIPanel"); }
void CityUIPanel::OpenStartServerList() { OpenPanel("OpenActivitySeleceUIPanel"); }
void CityUIPanel::ShowTreasure() { OpenPanel("TreasureUIPanel"); }
void CityUIPanel::OpenTransferPanel() { OpenPanel("TransferSelectPanel"); }

void CityUIPanel::DoHideOrShowTopInfo() {
  // Flips whatever state it finds. A caller that needs a certain result must first set the flag to
  // the opposite, as DoHideOrShowDownInfo does.
  isTopInfoVisible_ = !isTopInfoVisible_;
  SetActive(GetTargetNode("functions/Switch_show"), !isTopInfoVisible_);
  SetActive(GetTargetNode("functions/Switch_hide"), isTopInfoVisible_);
  for (auto& button : topBtnList_) SetActive(button, isTopInfoVisible_);
  for (auto& button : {ui.m_everydayBtn, ui.m_store, ui.m_newactbtn}) SetActive(button, true);
  // The loop above has switched these two on with the rest of the group, so their own visibility
  // rule has to be applied after it.
  SetActive(ui.m_fuwenta, isTopInfoVisible_ && ButtonControllerManager::CheckBtnVisible(uiName, "Fuwenta"));
  SetActive(ui.m_Treasure, isTopInfoVisible_ && ButtonControllerManager::CheckBtnVisible(uiName, "BossHome"));
  if (isTopInfoVisible_) RefreshTransferBtn();
  else SetActive(ui.m_TransferBtn, false);
}

void CityUIPanel::DoHideOrShowDownInfo() {
  isDownInfoVisible_ = !isDownInfoVisible_;
  CallPanel("DualTouchPanel", isDownInfoVisible_ ? "HideSkillUI" : "ShowSkillUI");
  SetCloneInfoActive(isDownInfoVisible_);
  const bool isInstance = IsFBScene();
  if (!isInstance) isTopInfoVisible_ = !isDownInfoVisible_;  // the upper group folds and unfolds the other way round
  else if (!isDownInfoVisible_) isTopInfoVisible_ = true;
  // This call flips isTopInfoVisible_ once more, so the value set above is the opposite of the
  // result. Outside an instance, unfolding the right group sets false here and ends with true:
  // both groups end in the same state. In an instance, folding sets true and ends with false,
  // while unfolding flips the value from before.
  DoHideOrShowTopInfo();
  if (!isInstance) return;
  // DoHideOrShowTopInfo has just switched the first three on regardless of the flag. In an
  // instance they follow the upper group, so this must come after it.
  for (auto& button : {ui.m_everydayBtn, ui.m_store, ui.m_newactbtn, ui.m_openbtn})
    SetActive(button, isTopInfoVisible_);
  SetActive(ui.m_closebtn, false);
  CallPanel("CloneCommonPanel", "ShowView", {!isTopInfoVisible_});
  CallPanel("BlusterTemplePanel", "SetFunctionActive", {!isTopInfoVisible_});
  CallPanel("MapNavigationUIPanel", "ShowOrHideMiniMap", {false});
}
// Sets the widgets of the right group but not isDownInfoVisible_, which the caller has to keep in
// step. The hint to the next function appears only while the group is folded.
void CityUIPanel::SetCloneInfoActive(bool active) {
  SetActive(GetTargetNode("functions/show"), active);
  SetActive(GetTargetNode("functions/hide"), !active);
  for (auto& button : rightBtnList_) SetActive(button, active);
  news_->ShowHint(!active);
}

// Sets the state directly instead of toggling, so a second call doesn't unfold the group again.
void CityUIPanel::FoldForFlight() {
  isTopInfoVisible_ = isDownInfoVisible_ = false;
  SetCloneInfoActive(false);
}

void CityUIPanel::ChangeCloneMode() {
  SetActive(ui.tracker.m_taskView, false);
  SetActive(GetTargetNode("3"), false);
  isTopInfoVisible_ = false;
}
// Not a plain getter: each call also toggles the right group, so calling it while the group is
// unfolded folds it. Without a role button the result is null.
Ref<Rect> CityUIPanel::GetRoleBtnRect() {
  DoHideOrShowDownInfo();
  return ui.m_RoleBtn ? ui.m_RoleBtn->node->Get<Rect>() : nullptr;
}

// ---- changes that the server sends

void CityUIPanel::OnEquipBag(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> thing) {
  constexpr int firstPieces[] = {20110201, 20120201, 20130201}, guide = 20013;
  // The offer needs all three: a newly added item, one of the listed config IDs, and the player at
  // this very guide step. `thing` is read only for an Add.
  if (change == NetViewChangeTypes::Add && std::ranges::count(firstPieces, thing->ConfigID()) &&
      player_->Get(prop::GuideID) == guide)
    OpenPanel(OfferBetterGear{.piece = thing});
}
void CityUIPanel::OnAchievement(
    Ref<NetObject>, const std::string& record, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
  // Column 0 of the new row holds the deed to tell of. While the panel is already open, a further
  // row opens nothing.
  if (change == NetObjectRecordChangeTypes::AddRow && !GetPanel("AchievementReachUIPanel"))
    OpenPanel(TellOfDeed{.deed = player_->GetRecordValue(record, row, 0).GetInt()}, UILAYER::HIGH);
}
