#pragma once
#include <functional>
#include <set>

#include "core/timers/object_timer.h"
#include "figures/render_rotation.h"
#include "hud/icons/function_icon.h"
#include "hud/icons/idle_fold.h"
#include "services/activities/new_activity_manage.h"
#include "tables/functions.h"
#include "tables/new_functions.h"
#include "ui/panel.h"

// The icon bar of the main screen: a button for every function of the game. Folded, only the most wanted stand in its
// upper rows; unfolded, all that is open to the player is there, in the place of the fight buttons. The server
// opens functions, the calendar and the activities bring buttons of their own.
//
// The panel is open wherever the player is, so it answers some messages that have nothing to do with icons, too:
// see hud/replies. Files: icon_bar.cpp folds and opens, top_rows.cpp places the upper icons, activity_buttons.cpp
// says why each button is there, new_function_shows.cpp presents what has opened, and what comes next.

struct CityFunctionIconUIPanelManifest {
  // What folds and unfolds, and the bag.
  WIDGET(Rect, rightShowTrans);
  WIDGET(Rect, rightHideTrans);
  WIDGET(Rect, topShowTrans);
  WIDGET(Rect, topHideTrans);
  WIDGET(Rect, backPack);
  WIDGET(Rect, backPackCross);
  WIDGET(TriggerListener, crossBagBtn);
  WIDGET(TriggerListener, privateChatBtn);
  WIDGET(Rect, friendTrans);

  // VIP
  WIDGET(SImage, VIPValue_One);
  WIDGET(SImage, VIPValue_Two);
  WIDGET(Rect, vip);
  WIDGET(Rect, vip_give);
  WIDGET(Rect, VIPExperienceTransform);
  WIDGET(Text, VIPExperienceTime);

  // The upper rows.
  WIDGET(Rect, BossHome);
  WIDGET(Rect, BossHomeCross);
  WIDGET(Rect, FuwenTa);
  WIDGET(Rect, rank);
  WIDGET(Rect, Recharge);
  WIDGET(Rect, FirstRecharge);
  WIDGET(Rect, SuperRecharge);
  WIDGET(Rect, OpenServerActivity);
  WIDGET(Rect, Exchanges);
  WIDGET(Rect, store);
  WIDGET(Rect, Transfer);
  WIDGET(Rect, rune_treasure);
  WIDGET(Rect, activity);
  WIDGET(Rect, everyDay);
  WIDGET(Rect, SevenDays);
  WIDGET(Rect, activityOpen);
  WIDGET(Rect, Wedding);
  WIDGET(Rect, ZeroYuan);
  WIDGET(Rect, ElvesFestival);
  WIDGET(Rect, FashionActive);
  WIDGET(Rect, LocalActivityLimiteBtn);
  WIDGET(Rect, ActivityLimiteBtn);
  WIDGET(Rect, DailyRechargeeBtn);
  WIDGET(Rect, SportsHall);
  WIDGET(Rect, CloneEvent);
  WIDGET(Rect, linglongBtn);
  WIDGET(TriggerListener, timeShop);
  WIDGET(TriggerListener, timeDraw);
  WIDGET(TriggerListener, FestivalOne);
  WIDGET(TriggerListener, FestivalTwo);
  WIDGET(TriggerListener, dailyrecharge);
  WIDGET(TriggerListener, tongxingzheng);
  WIDGET(TriggerListener, FortuneCat);
  WIDGET(Text, limitBuyTime);
  WIDGET(RenderRotation, weaponModel);

  // The functions of the player.
  WIDGET(Rect, RoleBtn);
  WIDGET(Rect, PetBtn);
  WIDGET(Rect, SkillBtn);
  WIDGET(Rect, BeautyBtn);
  WIDGET(Rect, DragonBtn);
  WIDGET(Rect, horcruxBtn);
  WIDGET(Rect, RuneBtn);
  WIDGET(Rect, RidingBtn);
  WIDGET(Rect, GuildBtn);
  WIDGET(Rect, CoupoundBtn);
  WIDGET(Rect, Settings);
  WIDGET(Rect, StrongBtn);
  WIDGET(Rect, FacaBtn);
  WIDGET(Rect, GodBeastBtn);
  WIDGET(Rect, Wing);
  WIDGET(Rect, MarriageBtn);
  WIDGET(Rect, QMSHTBtn);
  WIDGET(Rect, Bubuwy);
  WIDGET(Rect, ArtifactBtn);

  WIDGET(Rect, content);
  WIDGET(Rect, LimitActivities);
};

class CityFunctionIconUIPanel : public UIBase {
 public:
  FIELD(Refs<FunctionIcon>, FirstRowButtons);   // in the order of their places
  FIELD(Refs<FunctionIcon>, SecondRowButtons);
  FIELD(Ref<Rect>, m_firstRow);
  FIELD(Ref<Rect>, m_secondRow);
  // How they come and go, by their places; without one it is done here.
  FIELD(Refs<AnimationClip>, FirstRowShowClips);
  FIELD(Refs<AnimationClip>, FirstRowHideClips);
  FIELD(Refs<AnimationClip>, SecondRowShowClips);
  FIELD(Refs<AnimationClip>, SecondRowHideClips);
  FIELD(Refs<AnimationClip>, thirdRowShowClips);
  FIELD(Refs<AnimationClip>, thirdRowHideClips);

  // ---- for other panels, by name

  OPERATION(IsTopInfoVisible);  // the upper rows are unfolded,
  OPERATION(IsDownInfoVisible);  // or the functions of the player
  bool IsTopInfoVisible() const { return m_isTopInfoVisible; }
  bool IsDownInfoVisible() const { return m_isDownInfoVisible; }
  OPERATION(IsInSecondRow);  // a button, by name
  bool IsInSecondRow(const std::string& button) const;
  OPERATION(IsFunctionOpen);
  bool IsFunctionOpen(const std::string& button) const;

  OPERATION(SwitchHideTopButton);  // whether unfolded, and whether at once; without values as they are now, at once
  void SwitchHideTopButton(QuickVarList& args);
  void SwitchHideTopButton(bool active, bool is_forbid_animation);
  OPERATION(HideTopFunctionIcon);
  void HideTopFunctionIcon();
  OPERATION(DoHideOrShowDownInfoClick);
  HANDLER(DoHideOrShowDownInfoClick);
  void DoHideOrShowDownInfoClick();
  OPERATION(CloseDownInfo);
  void CloseDownInfo() {
    if (m_isDownInfoVisible) DoHideOrShowDownInfo(false);
  }
  OPERATION(SetRightHideTrans);
  void SetRightHideTrans(bool show);
  OPERATION(SetContentState);
  void SetContentState(bool state);
  OPERATION(SetVipState);
  void SetVipState(bool state) { SetActive(ui.vip, state); }
  OPERATION(ForceFlickForGuide);    // a guide needs the player's functions for a while
  OPERATION(UnForceFlickForGuide);
  void ForceFlickForGuide();
  void UnForceFlickForGuide() {
    if (m_isDownInfoVisible) DoHideOrShowDownInfo(true);
  }
  OPERATION(GetSkillBtnRect);  // a new skill flies there
  Ref<Rect> GetSkillBtnRect();

  OPERATION(IsfuncShow);    // a new function is being presented
  OPERATION(IsInvokeShow);  // one will be; until it is over, what the player would do next waits:
  OPERATION(InvokeEvent);   // a Box<Callback<void()>>, called once
  bool IsfuncShow() const { return m_isfuncShow; }
  bool IsInvokeShow() const { return m_isInvokeShow; }
  void InvokeEvent(const Ref<Box<Callback<void()>>>& action) {
    m_invokeEvent = action ? action->value : Callback<void()>();
  }
  OPERATION(OnClickCloseFunctionOpen);
  OPERATION(OnFunctionFinished);
  void OnClickCloseFunctionOpen();  // the icon of a new function flies,
  void OnFunctionFinished();        // and is there

  OPERATION(SetInitialRechargeStatus);
  void SetInitialRechargeStatus(bool is_show);
  OPERATION(SetVIPExperienceActiveHide);
  void SetVIPExperienceActiveHide(bool isChange);
  OPERATION(SwitchShowWeddingBtn);
  void SwitchShowWeddingBtn();
  OPERATION(ChangeActivitiesBtnByUpdateStateEvent);  // other activities have been loaded
  void ChangeActivitiesBtnByUpdateStateEvent();
  OPERATION(StateSetLimitPos);  // whether the chat is folded, and whether a banner stands over it
  void StateSetLimitPos(bool state, bool value);  // the events of the day stand above both

 private:
  CityFunctionIconUIPanelManifest ui;
  Ref<NetObject> m_player = MainPlayer();

  void Init() override;
  void OnStart() override;
  void Register() override;
  void OnUpdate() override;
  void OnClose() override;
  void OnEnable() override;
  void EnterScene(GameEventTypes, QuickVarList&);
  void PropertyCallback(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now);

  // ---- icon_bar.cpp

  void BindButtons();
  void ButtonControl();
  void DoHideOrShowDownInfo(bool is_forbid_animation);
  void FoldInstance(bool is_forbid_animation);
  void SetCloneInfoActive(bool isActive, bool is_forbid_animation);
  void HideOrShowArtifactBtn(bool isActive);
  static void SetShowType(const Ref<Rect>& button, FunctionIconShowType type);
  static void ShowFunction(const Ref<Node>& button, bool isThere, bool is_forbid_animation);
  void ChangeMainUI();
  void KeepTopButtons();

  static void OnTap(const WidgetOf<Node>& button, TriggerListener::Action action) {
    SetBtnClick(static_cast<const Ref<Node>&>(button), std::move(action));
  }
  void OpenFacdePanel();
  void OpenWeddingInvitationCard();

  // What templates bind to buttons of their own.
  HANDLER(DoHideOrShowTopInfoClick);
  HANDLER(DoHideOrShowTopInfo);
  HANDLER(OpenToBeStrongSelectPanel);
  HANDLER(DoOpenSkillChallengePanel);
  HANDLER(DoOpenMapPanel);
  HANDLER(DoOpenTransferUIPanel);
  HANDLER(OpenAchievement);
  HANDLER(DoOpenArtifactMainPanel);
  void DoHideOrShowTopInfoClick() { DoHideOrShowTopInfo(false); }
  void DoHideOrShowTopInfo(bool is_forbid_animation) { SwitchHideTopButton(!m_isTopInfoVisible, is_forbid_animation); }
  void OpenToBeStrongSelectPanel() { OpenPanel("ToBeStrongSelectPanel"); }
  void DoOpenSkillChallengePanel() { OpenPanel("SkillChallengePanel"); }
  void DoOpenMapPanel() { OpenPanel("MapPanel"); }
  void DoOpenTransferUIPanel() { OpenPanel("TransferSelectPanel"); }
  void OpenAchievement() { OpenPanel("AchievementMainUIPanel"); }
  void DoOpenArtifactMainPanel() { OpenPanel("ArtifactMainPanel"); }
  HANDLER(CrossReturnClick);
  void CrossReturnClick();
  HANDLER(DoOpenKingAlliancePanel);
  void DoOpenKingAlliancePanel();
  HANDLER(DoOpenFriendPrivateChat);
  void DoOpenFriendPrivateChat();

  bool m_isTopInfoVisible = false, m_isDownInfoVisible = false;
  bool m_isReady = false;             // its widgets are bound
  std::vector<Ref<Node>> m_putAway;  // of what the calendar brings, until the rows stand again
  IdleFold m_idle;
  double m_clickCloseFunctionTime = -10;  // when a guide has unfolded them

  // ---- top_rows.cpp

  void FirstDeal();
  void LayOutRow(int row, const std::vector<Ref<FunctionIcon>>& icons, bool is_forbid_animation);
  void LayOutThirdRow(bool is_forbid_animation);
  void UpdateFunctionIconState(const Ref<FunctionIcon>& icon, const Ref<AnimationClip>& clip, Vec3 place,
      bool is_forbid_animation, Callback<void()> onAnimFinish, bool activity);
  bool IsBossMeant() const;  // by the player, as his target
  void HideTopButtons();

  // ---- activity_buttons.cpp

  // Why a button is there, once its function is open. Those of the upper rows and of the player are asked as they are
  // laid out, the others when something changes: one of these, or an activity, by its number.
  enum Change { NewScene = -1, NewFiles = -2 };
  struct Condition {
    std::string button;
    std::function<bool()> holds;
    std::vector<int> changes;
  };
  std::vector<Condition> conditions;
  bool IsThere(const std::string& button) const;  // also who has no condition
  void ShowTimedButtons(int change);

  void InitActivityButtons();
  void OnStartActivities();
  void RegisterActivities();
  void RefreshActivityButtons();
  void UpdateActivityRedPoint();
  void SwitchShowRechargeButton();
  void ShowSevenDays();
  void UpdateWeddingTime();
  void UpdateLimitTime();
  void OnActChange(ActivityUpdateType, Ref<INewActvity>, int activity);
  HANDLER(OpenVIPPanel);
  HANDLER(OpenRechargePanel);
  HANDLER(OpenFirstRecharge);
  HANDLER(CloseInitialRecharge);
  HANDLER(OpenSuperRecharge);
  HANDLER(OpenLocalTimeLimitActPanel);
  HANDLER(LimitActivitieClick);
  HANDLER(ClickDay1);
  HANDLER(ClickHour);
  HANDLER(ClickDay2);
  void ClickDay1() { OpenVipIndex(6); }
  void ClickHour() { OpenVipIndex(5); }
  void ClickDay2() { OpenVipIndex(4); }
  static void OpenVipIndex(int index);
  void OpenVIPPanel();
  void OpenRechargePanel();
  void OpenFirstRecharge();
  void CloseInitialRecharge() { SetInitialRechargeStatus(false); }
  void OpenSuperRecharge() { OpenPanel("ExtremePackPanel"); }
  void OpenLocalTimeLimitActPanel() { OpenPanel("LocalTimeLimitactivityPanel"); }
  void LimitActivitieClick(int, Ref<Node> button);
  std::vector<std::pair<ActivityPos, WidgetOf<Node>>> activityTrDic;

  // ---- new_function_shows.cpp

  void InitFunction();
  void OnStartFunction();
  void RegisterFunction();
  void UpdateFunction();
  void OnUpdateInvokeShow();
  void OnFunctionCallback(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int row, int, const Variant&);
  void OnButtonControlCallBack(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&);
  void OnMainUIReady(GameEventTypes, QuickVarList&) {
    if (!m_isfuncShow) UpdateFunction();
  }
  void ShowFunctionHint();
  void HideOrShowFunctionHint(bool visible);
  void ShowFunctionHintDetails();
  void ShowFunctionHelp(bool visible);
  void OnFunctionHintPanelOpen();
  int m_curShowSwitchType = 0;  // the next function to come
  int m_shownFunction = 0;  // that is being presented
  std::set<int> m_reported;  // the server may not have marked them yet
  int m_InvokeShow = -1;  // the row of the one that others wait for
  bool m_isfuncShow = false, m_isInvokeShow = false;
  Callback<void()> m_invokeEvent;
  double m_endTime = 0;
};
