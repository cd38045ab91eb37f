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

// The icon bar of the main screen: a button for every function of the game. While it is folded, only the most important
// buttons stand in the upper rows. Unfolded, it shows all open functions in the place of the fight buttons. The server
// opens functions; calendar and activities add buttons of their own.
//
// This panel is always open, so it also answers some messages that have nothing to do with icons: see hud/replies.
// Files: icon_bar.cpp folds and opens, top_rows.cpp places the upper icons, activity_buttons.cpp has the conditions of
// the buttons, new_function_shows.cpp presents functions that have just opened, and the next one to come.

struct CityFunctionIconUIPanelManifest {
  // The parts that fold and unfold, and the bag.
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

  // The player's functions.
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
  FIELD(Refs<FunctionIcon>, FirstRowButtons);  // in the order of their places
  FIELD(Refs<FunctionIcon>, SecondRowButtons);
  FIELD(Ref<Rect>, m_firstRow);
  FIELD(Ref<Rect>, m_secondRow);
  // Clips that show and hide the buttons, by place. Where one is missing, the code makes it.
  FIELD(Refs<AnimationClip>, FirstRowShowClips);
  FIELD(Refs<AnimationClip>, FirstRowHideClips);
  FIELD(Refs<AnimationClip>, SecondRowShowClips);
  FIELD(Refs<AnimationClip>, SecondRowHideClips);
  FIELD(Refs<AnimationClip>, thirdRowShowClips);
  FIELD(Refs<AnimationClip>, thirdRowHideClips);

  // ---- for other panels, by name

  OPERATION(IsTopInfoVisible);  // the upper rows are unfolded
  OPERATION(IsDownInfoVisible);  // the player's functions are unfolded
  bool IsTopInfoVisible() const { return isTopInfoVisible_; }
  bool IsDownInfoVisible() const { return isDownInfoVisible_; }
  OPERATION(IsInSecondRow);  // `button` is a node's name
  bool IsInSecondRow(const std::string& button) const;
  OPERATION(IsFunctionOpen);
  bool IsFunctionOpen(const std::string& button) const;

  // Arguments: unfolded, at once. Without arguments it lays out the current state at once.
  OPERATION(SwitchHideTopButton);
  void SwitchHideTopButton(QuickVarList& args);
  void SwitchHideTopButton(bool active, bool is_forbid_animation);
  OPERATION(HideTopFunctionIcon);
  void HideTopFunctionIcon();
  OPERATION(DoHideOrShowDownInfoClick);
  HANDLER(DoHideOrShowDownInfoClick);
  void DoHideOrShowDownInfoClick();
  OPERATION(CloseDownInfo);
  void CloseDownInfo() {
    if (isDownInfoVisible_) DoHideOrShowDownInfo(false);
  }
  OPERATION(SetRightHideTrans);
  void SetRightHideTrans(bool show);
  OPERATION(SetContentState);
  void SetContentState(bool state);
  OPERATION(SetVipState);
  void SetVipState(bool state) { SetActive(ui.vip, state); }
  OPERATION(ForceFlickForGuide);  // unfolds the player's functions for a guide
  OPERATION(UnForceFlickForGuide);
  void ForceFlickForGuide();
  void UnForceFlickForGuide() {
    if (isDownInfoVisible_) DoHideOrShowDownInfo(true);
  }
  OPERATION(GetSkillBtnRect);  // where a new skill flies to
  Ref<Rect> GetSkillBtnRect();

  OPERATION(IsfuncShow);  // a new function is being presented
  OPERATION(IsInvokeShow);  // a new function will be presented; until then the player's next action waits
  OPERATION(InvokeEvent);  // takes a Box<Callback<void()>>, which is called once when that is over
  bool IsfuncShow() const { return isPresenting_; }
  bool IsInvokeShow() const { return isInvokeShow_; }
  void InvokeEvent(const Ref<Box<Callback<void()>>>& action) {
    invokeEvent_ = action ? action->value : Callback<void()>();
  }
  OPERATION(OnClickCloseFunctionOpen);
  OPERATION(OnFunctionFinished);
  void OnClickCloseFunctionOpen();  // makes the icon of a new function fly
  void OnFunctionFinished();  // the icon has arrived

  OPERATION(SetInitialRechargeStatus);
  void SetInitialRechargeStatus(bool is_show);
  OPERATION(SetVIPExperienceActiveHide);
  void SetVIPExperienceActiveHide(bool hides);
  OPERATION(SwitchShowWeddingBtn);
  void SwitchShowWeddingBtn();
  OPERATION(ChangeActivitiesBtnByUpdateStateEvent);  // to be called when other activities have been loaded
  void ChangeActivitiesBtnByUpdateStateEvent();
  OPERATION(StateSetLimitPos);  // arguments: the chat is folded, a banner is shown above it
  void StateSetLimitPos(bool state, bool value);  // moves the events of the day beside chat and banner

 private:
  CityFunctionIconUIPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();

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
  void LayOutTopRowsAgain();

  static void OnTap(const WidgetOf<Node>& button, TriggerListener::Action action) {
    SetBtnClick(static_cast<const Ref<Node>&>(button), std::move(action));
  }
  void OpenWardrobe();
  void OpenWeddingInvitationCard();

  // Handlers that templates bind to buttons of their own.
  HANDLER(DoHideOrShowTopInfoClick);
  HANDLER(DoHideOrShowTopInfo);
  HANDLER(OpenToBeStrongSelectPanel);
  HANDLER(DoOpenSkillChallengePanel);
  HANDLER(DoOpenMapPanel);
  HANDLER(DoOpenTransferUIPanel);
  HANDLER(OpenAchievement);
  HANDLER(DoOpenArtifactMainPanel);
  void DoHideOrShowTopInfoClick() { DoHideOrShowTopInfo(false); }
  void DoHideOrShowTopInfo(bool is_forbid_animation) { SwitchHideTopButton(!isTopInfoVisible_, is_forbid_animation); }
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

  bool isTopInfoVisible_ = false, isDownInfoVisible_ = false;
  bool isReady_ = false;  // its widgets are bound
  std::vector<Ref<Node>> hiddenButtons_;  // calendar buttons that are hidden until the rows are shown again
  IdleFold idle_;
  double clickCloseFunctionTime_ = -10;  // when a guide last unfolded the functions

  // ---- top_rows.cpp

  void FirstDeal();
  void LayOutRow(int row, const std::vector<Ref<FunctionIcon>>& icons, bool is_forbid_animation);
  void LayOutThirdRow(bool is_forbid_animation);
  void UpdateFunctionIconState(const Ref<FunctionIcon>& icon, const Ref<AnimationClip>& clip, Vec3 place,
      bool is_forbid_animation, Callback<void()> onAnimFinish, bool activity);
  bool IsBossMeant() const;  // the player's target is a boss
  void HideTopButtons();

  // ---- activity_buttons.cpp

  // The condition of a button whose function is open. Conditions of the upper rows and of the player's functions are
  // checked at each layout. The others are checked after a Change, or when an activity changes, given by its ID.
  enum Change { NewScene = -1, NewFiles = -2 };
  struct Condition {
    std::string button;
    std::function<bool()> holds;
    std::vector<int> changes;
  };
  std::vector<Condition> conditions_;
  bool IsThere(const std::string& button) const;  // also true for buttons without a condition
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
  std::vector<std::pair<ActivityPos, WidgetOf<Node>>> activityTrDic_;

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
    if (!isPresenting_) UpdateFunction();
  }
  void ShowFunctionHint();
  void HideOrShowFunctionHint(bool visible);
  void ShowFunctionHintDetails();
  void ShowFunctionHelp(bool visible);
  void OnFunctionHintPanelOpen();
  int curShowSwitchType_ = 0;  // the next function to open
  int shownFunction_ = 0;  // the function that is being presented
  std::set<int> reported_;  // functions reported as seen, until the server marks them
  int awaitedFunction_ = -1;  // the row of the function that other actions wait for
  bool isPresenting_ = false, isInvokeShow_ = false;
  Callback<void()> invokeEvent_;
  double endTime_ = 0;
};
