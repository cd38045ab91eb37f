/*
 * Joins the widgets of the old main screen with the components that fill them. The panel itself
 * keeps little state: whether the two button groups are unfolded, the experience count of the
 * current minute, and the player it shows. Calls from other panels and from widgets mostly go
 * straight on to one component, such as notice_, modes_, equipment_ or tracker_, which holds the
 * state behind them. Those components must therefore exist before the first such call; of the Ref
 * members used in this header, just digits_ and buffs_ are tested first.
 */
#pragma once  // Old main screen: the game opens CityRoleUIPanel and those beside it, see client/hud/README.md
#include "hud/chat/chat_strip.h"
#include "hud/icons/idle_fold.h"
#include "hud/old_main_screen/activity_timers.h"
#include "hud/old_main_screen/boss_watch.h"
#include "hud/old_main_screen/city_new_functions.h"
#include "hud/old_main_screen/city_notice.h"
#include "hud/old_main_screen/city_tracker.h"
#include "hud/old_main_screen/equipment_offer.h"
#include "hud/role/buff_icons.h"
#include "hud/role/device_readouts.h"
#include "hud/role/pk_modes.h"
#include "hud/role/power_digits.h"
#include "ui/panel.h"

// The old main screen, all in one panel, for servers that still open it. The newer panels use the same components, so
// never preload both.

struct CityUIPanelManifest {
  // the player's name, level and health
  WIDGET(Text, m_rolename);
  WIDGET(SImage, m_headIcon);
  WIDGET(SImage, m_proficon);
  WIDGET(Text, m_levelPrice);
  WIDGET(Slider, m_hpInfo);
  WIDGET(Slider, m_mpInfo);
  WIDGET(Slider, m_expSlider);
  WIDGET(Text, m_hpValue);
  WIDGET(Text, m_mpValue);
  WIDGET(Rect, m_expEffect);
  WIDGET(Rect, ExpAddStatus);  // the experience that a minute of auto-fight gives
  WIDGET(Text, ExpAddText);
  WIDGET(Text, m_relationTxt);
  WIDGET(Rect, m_modeSelect);
  WIDGET(LoopVerticalScrollView, m_modeSelectScrollView, CityPanelRelationCell);
  // The fight power is drawn by cells of this list, not by a Text; RefreshPlayerFightPower hands
  // the list to digits_.
  WIDGET(LoopHorizontalScrollView, m_fightPowerScrollView, CityPanelFightPowerCell);
  WIDGET(LoopViewPool, m_bufferPool, CityPanelBufferCell);
  WIDGET(Rect, m_bufferParent);

  // the upper group of buttons
  WIDGET(TriggerListener, m_openbtn);
  WIDGET(TriggerListener, m_closebtn);
  WIDGET(TriggerListener, m_shop);
  WIDGET(TriggerListener, m_rank);
  WIDGET(TriggerListener, m_fuwenta);
  WIDGET(TriggerListener, m_Treasure);
  WIDGET(TriggerListener, m_ConfucianBtn);
  WIDGET(TriggerListener, m_achbtn);
  WIDGET(TriggerListener, m_fulibtn);
  WIDGET(TriggerListener, m_xunbaobtn);
  WIDGET(TriggerListener, m_everydayBtn);
  WIDGET(TriggerListener, m_store);
  WIDGET(TriggerListener, m_newactbtn);
  // RefreshTransferBtn switches this one. Its name differs from m_TransferBtn below by a single
  // capital, so take care which of the two you mean.
  WIDGET(TriggerListener, m_transferBtn);
  // Hidden while the group is folded; usually the same button as the one before.
  WIDGET(TriggerListener, m_TransferBtn);

  // the right group of buttons
  WIDGET(TriggerListener, m_rightopenbtn);
  WIDGET(TriggerListener, m_rightclosebtn);
  WIDGET(TriggerListener, m_RoleBtn);
  WIDGET(TriggerListener, m_petBtn);
  WIDGET(TriggerListener, m_skillBtn);
  WIDGET(TriggerListener, m_beautyBtn);
  WIDGET(TriggerListener, m_wingBtn);
  WIDGET(TriggerListener, m_RuneBtn);
  WIDGET(TriggerListener, m_guildBtn);
  WIDGET(TriggerListener, m_coupoundBtn);
  WIDGET(TriggerListener, m_settingBtn);
  WIDGET(TriggerListener, m_strongBtn);

  // single buttons
  WIDGET(TriggerListener, m_RoleIconBtn);
  WIDGET(TriggerListener, m_bagBtn);
  WIDGET(TriggerListener, m_friend);
  WIDGET(TriggerListener, m_mount);
  WIDGET(TriggerListener, m_chatbtn);
  WIDGET(TriggerListener, m_modeSow);
  WIDGET(TriggerListener, m_achievement);
  // OnSurplusBag shows this while the surplus bag holds at least one item.
  WIDGET(Rect, m_temporarilyBag);  // items that didn't fit into the bag
  WIDGET(TriggerListener, m_temporarilyBagBtn);
  WIDGET(Rect, dailyRedPoint);

  WIDGET(Text, m_nowTime);
  WIDGET(Slider, m_batteryLevel);
  WIDGET(Text, fpsText);
  WIDGET(Rect, autoAttack);

  // A component declares the widgets it needs in its own Manifest, and they are nested here so
  // that ui holds them all. EquipmentOffer, for one, copies its part in SetUp, so a later change
  // to ui.equipment wouldn't reach it.
  CityNotice::Manifest notice;
  BossWatch::Manifest boss;
  EquipmentOffer::Manifest equipment;
  CityTracker::Manifest tracker;
  ChatStrip::Manifest chat;
};

class CityUIPanel : public UIBase {
 public:
  // ---- for other panels, by name
  OPERATION(IsTopInfoVisible);
  OPERATION(IsDownInfoVisible);
  OPERATION(ChangeCloneMode);
  OPERATION(ResetActiveNotice);
  OPERATION(GetRoleBtnRect);
  OPERATION(ShowAutoAttack);
  OPERATION(PlayExpEffect);
  OPERATION(RefreshPlayerFightPower);
  OPERATION(ShowBossTip);
  bool IsTopInfoVisible() const { return isTopInfoVisible_; }
  bool IsDownInfoVisible() const { return isDownInfoVisible_; }
  void ChangeCloneMode();
  void ResetActiveNotice() { notice_->Reset(); }
  Ref<Rect> GetRoleBtnRect();  // also unfolds the right group
  void ShowAutoAttack(bool isSmart) { SetActive(ui.autoAttack, isSmart); }
  void PlayExpEffect();
  // The last argument tells digits_ that there was no earlier value: a change from 0 to 5000
  // passes true, one from 4800 to 5000 passes false. Without digits_ the call does nothing.
  void RefreshPlayerFightPower(int64_t before, int64_t now) {
    if (digits_) digits_->Show(ui.m_fightPowerScrollView, now, before < 1);
  }
  void ShowBossTip(Ref<BossInfo> boss) { notice_->ShowBoss(boss); }

 private:
  void Init() override;
  void OnStart() override;
  void Register() override;
  void OnUpdate() override;

  // ---- name, level and health
  void InitPlayerInfo();
  void ShowExperience();
  void RefreshProfIcon();
  void OnPlayerChanged(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now);
  // Fills the whole pool again from buffs_, and does nothing as long as buffs_ isn't set.
  void ShowBuffs() {
    if (buffs_) buffs_->FillAll(ui.m_bufferPool);
  }
  void CountExpAdd();
  void CheckCanRelive();

  // ---- buttons, in city_functions.cpp
  void BindButtons();
  void Opens(const Ref<TriggerListener>& button, const char* panel, bool mayBeLocked = false);
  HANDLER(DoOpenMapPanel);
  HANDLER(OpenActiityList);
  HANDLER(OpenStartServerList);
  HANDLER(ShowTreasure);
  HANDLER(OpenTransferPanel);
  void DoOpenMapPanel();
  void OpenActiityList();
  void OpenStartServerList();
  void ShowTreasure();
  void OpenTransferPanel();
  void DoHideOrShowTopInfo();
  void DoHideOrShowDownInfo();
  void SetCloneInfoActive(bool active);
  // IdleFold decides and this only carries it out. It needs to know whether the right group is
  // unfolded and whether news_ is showing, because both bear on whether the idle time is over.
  void ChangeMainUI() {
    if (idle_.IsOver(isDownInfoVisible_, news_->IsShowing())) DoHideOrShowDownInfo();
  }
  void FoldForFlight();
  void RefreshTransferBtn() { SetActive(ui.m_transferBtn, player_->Get(prop::IsTransfer) > 0); }
  // Counts the items afresh instead of following single changes, so it needs no arguments and may
  // be called at any time. A view that doesn't exist counts as empty and hides the button.
  void OnSurplusBag() {
    Ref<NetView> surplus = NetObjectManager::GetView(VIEW_ID_SURPLUS_BAG);
    SetActive(ui.m_temporarilyBag, surplus && surplus->ChildCount() > 0);
  }
  void OnEquipBag(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> thing);
  void OnAchievement(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&);
  void MountButtonClick();

  // The name in HANDLER must match the method that follows. Most of these methods only forward,
  // and the unnamed int that some of them receive is ignored.
  HANDLER(OnClickFuncBtn);
  void OnClickFuncBtn() { news_->OnClickFuncBtn(); }
  HANDLER(BufferClickEvent);
  HANDLER(RoleRelationButtonClick);
  HANDLER(RoleRelationSelectButtonClick);
  HANDLER(HideRelationSelect);
  HANDLER(ShowRiseEquipTips);
  HANDLER(OnTaskTraceTalk);
  HANDLER(OnTaskFlyingShoesTraceTalk);
  HANDLER(OnTaskCJGTrace);
  // Whether BuffTipsPanel is open is asked of the panel itself, not kept in a flag here, so the
  // toggle still works after the tips were closed in some other way.
  void BufferClickEvent() {
    if (GetPanel("BuffTipsPanel")) {
      ClosePanel("BuffTipsPanel");
    } else {
      OpenPanel("BuffTipsPanel");
    }
  }
  // Toggles on the visibility of the component's node, so HideRelationSelect and this method can't
  // disagree about whether the list is open.
  void RoleRelationButtonClick() { modes_->Open(!modes_->node->IsActiveSelf()); }
  void RoleRelationSelectButtonClick(int, Ref<Node> button) { modes_->Choose(button); }
  void HideRelationSelect() { modes_->Open(false); }
  void ShowRiseEquipTips() { equipment_->ShowTips(); }
  void OnTaskTraceTalk(int, Ref<Node> row) { tracker_->OnTaskTraceTalk(row); }
  void OnTaskFlyingShoesTraceTalk(int, Ref<Node> button) { tracker_->OnTaskFlyingShoesTraceTalk(button); }
  void OnTaskCJGTrace() { tracker_->OnTaskCJGTrace(); }

  CityUIPanelManifest ui;
  // Taken once, when the panel is constructed. RefreshTransferBtn reads it unchecked, so the main
  // player has to exist by then.
  Ref<NetObject> player_ = MainPlayer();
  Ref<PowerDigits> digits_;
  Ref<PkModes> modes_;
  Ref<BuffIcons> buffs_;
  Ref<CityNotice> notice_;
  Ref<BossWatch> bosses_;
  Ref<EquipmentOffer> equipment_;
  Ref<CityTracker> tracker_;
  Ref<ChatStrip> chat_;
  Ref<CityNewFunctions> news_;
  // The readouts, the mount and the activity timers are held by value and live exactly as long as
  // the panel, so they need no null check, unlike the Ref members above.
  DeviceReadouts device_;
  AutoMount mount_;
  ActivityTimers activities_;

  Refs<TriggerListener> topBtnList_, rightBtnList_;
  // "Top" is the upper group and "Down" is the right one: ChangeMainUI passes isDownInfoVisible_
  // to idle_, which folds the right group. Both flags start as folded.
  bool isTopInfoVisible_ = false, isDownInfoVisible_ = false;  // the group is unfolded
  IdleFold idle_;           // folds the right group
  float curTime_ = 0;       // seconds of the current minute, for the experience count
  // An experience of 0 is a real value, so "not counting" needs a negative one.
  int64_t startExp_ = -1;   // experience when the minute began; -1: not counting
};
