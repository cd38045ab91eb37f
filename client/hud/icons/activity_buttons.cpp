// The conditions of all buttons, and the buttons of activities, payments and calendar events.
#include "core/open_with.h"
#include "core/texts/numbers.h"
#include "figures/show_models.h"
#include "hud/icons/event_strip.h"
#include "hud/icons/icon_bar.h"
#include "net/network_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/activities.h"
#include "records/player_records.h"
#include "records/relics.h"
#include "records/shop.h"
#include "services/activities/activity_icon.h"
#include "services/vip.h"
#include "tables/card_clones.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "ui/text/time_left.h"

using Manage = NewActivityManage;

namespace {
// Unscoped, so that these IDs can stand as plain numbers in the change lists of conditions_,
// beside NewScene and NewFiles.
enum Activity {
  SevenDaysGift = 1002,
  OpenServerGift = 1005,
  ZeroYuanGift = 1007,
  TimeLimitGoods = 10011,
  DailyFirstRecharge = 10016,
  SuperRechargeGift = 21017
};
// Returns the first part of an activity whose reward can be claimed, or none. Also none if the activity isn't open.
Ref<INewActvity> FirstToClaim(int activity) {
  if (!Manage::IsActivityOpen(activity)) return nullptr;
  // Parts in Init count too, since only Completed ones are passed over: after two completed parts,
  // a third in Init is returned. ShowSevenDays tells the states apart.
  for (auto& part : *Manage::GetSubActivityInfoS(activity))
    if (part->Status != NewActivityStatus::Completed) return part;
  return nullptr;
}
bool CountsLevels() {  // the event of the scene counts levels
  const Ref<RuleCfg> event = FindRule(NetObjectManager::Scene()->Get(prop::EventID));
  return event && !event->RecursiveFindChildByExecute("exe_level_counter").empty();
}
// True if an activity is open at `place`. OutsideAt also requires that the player is in no instance.
std::function<bool()> At(ActivityPos place) {
  // The place is copied into the function, which asks anew at each call, so the table made of
  // these needn't be rebuilt when an activity opens.
  return [place] { return Manage::ShowActPosBtn(place); };
}
std::function<bool()> OutsideAt(ActivityPos place) {
  return [place] { return !IsFBScene() && Manage::ShowActPosBtn(place); };
}
// True if an opening activity is on, or if one of its gifts is left.
bool IsOpeningOn() {
  // OpenServerGift counts only while one of its parts isn't completed, whereas another open
  // activity at that place is enough by itself. With nothing but 1005 open and all its parts
  // completed, the answer is false.
  return Manage::ShowActPosBtn(ActivityPos::BelongCarnival) ||
      std::ranges::any_of(Manage::OpenAt(ActivityPos::OpenServerActivity),
          [](auto& row) { return row->ActivityId != OpenServerGift || FirstToClaim(OpenServerGift); });
}
// True if the first fashion activity of the menu is open.
bool IsFashionOn() {
  const auto& menu = ConfigManager::Get<PloyMenuLoader>()->GetData();
  // Stops at the first menu row of that place: if this one is closed, a later open one doesn't
  // count.
  const auto first = std::ranges::find(menu, ActivityPos::FashionActive, &INewActivityXmlLoader::ShowInActivityList);
  return first != menu.end() && (*first)->ActivityId > 0 && Manage::IsActivityOpen((*first)->ActivityId);
}
bool AreCardsOn() {
  const auto clone = ConfigManager::Get<CardCloneMainCfgLoader>()->GetCardClone();
  return clone && MainPlayer()->Get(prop::Level) >= clone->needLevel &&
      clone->IsOpen(ServerTimeManager::GetCurrDateTime());
}
}  // namespace

void CityFunctionIconUIPanel::SetShowType(const Ref<Rect>& button, FunctionIconShowType type) {
  // Buttons without a FunctionIcon are passed over.
  if (Ref<FunctionIcon> icon = button->node->Get<FunctionIcon>()) icon->ChangeShowType(type);
}

void CityFunctionIconUIPanel::InitActivityButtons() {
  using enum ActivityPos;
  const auto isDailyOn = [this] {
    // In a scene that counts levels the button's present state is returned, so ShowTimedButtons
    // leaves it as it is.
    return CountsLevels() ? ui.DailyRechargeeBtn->node->IsActiveSelf() : Manage::IsActivityRecharge(DailyRecharge);
  };
  // Each entry has a widget's name, its condition and the changes that call for a new look.
  // ShowTimedButtons(21017) switches SuperRecharge alone, ShowTimedButtons(10011) the four entries
  // with TimeLimitGoods. Entries without a change list are not switched there; IsThere answers for
  // them when asked. The names must match the widgets, or a condition has no effect.
  conditions_ = {
      // the upper rows
      {"kaifuhuodong", IsOpeningOn},
      {"emperorship_open", [this] { return Relics::Of(player_)[0].active == 0; }},
      {"Transfer", [this] { return player_->Get(prop::IsTransfer) >= 1; }},
      {"ZeroYuan", [] { return Manage::IsActivityOpen(ZeroYuanGift); }},
      {"FashionActive", IsFashionOn},
      // the player's functions
      {"ArtifactBtn", [this] { return Relics::Of(player_)[0].active != 0; }},
      // calendar events
      {"ActivityLimiteBtn", OutsideAt(TimeLimteTool), {NewScene, NewFiles}},
      {"LocalActivityLimiteBtn", OutsideAt(TimeLimteLocal), {NewScene, NewFiles}},
      {"DailyRechargeeBtn", isDailyOn, {NewScene, NewFiles}},
      {"dailyrecharge", [] { return !CountsLevels() && Manage::IsActivityOpen(DailyFirstRecharge); },
          {NewScene, NewFiles}},
      {"SuperRecharge", [] { return bool(FirstToClaim(SuperRechargeGift)); }, {NewScene, NewFiles, SuperRechargeGift}},
      {"ElvesFestival", OutsideAt(ActivityPos::ElvesFestival), {NewScene, NewFiles}},
      {"timeShop", At(TimeLimitShop), {NewScene, NewFiles, TimeLimitGoods}},
      {"timeDraw", At(TimeLimitDraw), {NewScene, NewFiles, TimeLimitGoods}},
      {"FestivalOne", At(ActivityPos::FestivalOne), {NewScene, NewFiles, TimeLimitGoods}},
      {"FestivalTwo", At(ActivityPos::FestivalTwo), {NewScene, NewFiles, TimeLimitGoods}},
      {"linglongBtn", OutsideAt(Linglong), {NewScene}},
      {"FortuneCat", At(ActivityPos::FortuneCat), {NewScene, NewFiles}},
      {"activityOpen", At(BelongCarnival), {NewScene}},
      {"Bubuwy", AreCardsOn, {NewScene}},
  };
  // Says whose red dot reports on which place. Whether a button shows is decided in conditions_,
  // so a new button may need an entry in both.
  activityTrDic_ = {{Welfare, ui.activity}, {ActivityPos::OpenServerActivity, ui.OpenServerActivity},
      {DailyRecharge, ui.DailyRechargeeBtn}, {TimeLimteTool, ui.ActivityLimiteBtn}, {OnlineReward, ui.SevenDays},
      {TimeLimteLocal, ui.LocalActivityLimiteBtn}, {ActivityPos::ElvesFestival, ui.ElvesFestival},
      {ActivityPos::FashionActive, ui.FashionActive}, {TimeLimitShop, ui.timeShop}, {Linglong, ui.linglongBtn},
      {ActivityPos::FestivalOne, ui.FestivalOne}, {ActivityPos::FestivalTwo, ui.FestivalTwo},
      {firsrRecharge, ui.dailyrecharge}, {Nowhere, ui.SuperRecharge}, {sevenRecharge, ui.activityOpen},
      {ActivityPos::FortuneCat, ui.FortuneCat}, {TimeLimitDraw, ui.timeDraw}};
  OnTap(ui.ZeroYuan, {this, [] {
    // The button shows the state of the last refresh and may outlive the activity, so the tap asks
    // again.
    if (Manage::IsActivityOpen(ZeroYuanGift)) OpenPanel("ZeroYuanGiftPanel");
  }});
  OnTap(ui.ElvesFestival, {this, [] {
    if (Manage::ShowActPosBtn(ActivityPos::ElvesFestival)) OpenPanel("ElvesFestivalPanel");
  }});
  OnTap(ui.FashionActive, {this, [] {
    if (IsFashionOn()) OpenPanel("FashionActivePanel");
  }});
  OnTap(ui.linglongBtn, {this, [] {
    const auto open = Manage::OpenAt(ActivityPos::Linglong);
    if (!open.empty()) OpenWith("LinglongPanel", "GetTimeLimitList", {open[0]->ActivityId});
  }});
  for (auto& festival : {ui.FestivalOne, ui.FestivalTwo})
    OnTap(festival, {this, [](int, Ref<Node> button) {
      // One handler serves both buttons: the ID is read from the icon above the tapped one at the
      // time of the tap, and is 0 if there is no icon.
      const auto icon = button->GetAbove<ActivityPosRefreshIcon>();
      OpenWith("FestivalActivityPanel", "GetActivityList", {icon ? icon->activityID : 0});
    }});
}

// Tells the server that new activities were seen, except those that have a panel of their own to tell it.
void CityFunctionIconUIPanel::OnStartActivities() {
  for (const NewActivities& its : NewActivities::Of(player_)) {
    const int activity = its.activity;
    auto menu = std::ranges::find(
        ConfigManager::Get<PloyMenuLoader>()->GetData(), activity, &INewActivityXmlLoader::ActivityId);
    const bool isKnown = menu != ConfigManager::Get<PloyMenuLoader>()->GetData().end();
    // Activities that the menu doesn't know are reported too. The two places left out are the ones
    // whose dots ask HaveNewActivity in UpdateActivityRedPoint; a change here needs one there.
    if (isKnown &&
        ((*menu)->ShowInActivityList == ActivityPos::Welfare ||
            (*menu)->ShowInActivityList == ActivityPos::TimeLimteLocal))
      continue;
    if (activity > 0) Send(LookAtActivity{activity});
  }
  UpdateActivityRedPoint();
}

void CityFunctionIconUIPanel::RegisterActivities() {
  Listen(GameEventTypes::ActivityStatusChange,
      {this, [this](GameEventTypes, QuickVarList&) { UpdateActivityRedPoint(); }});
  Listen<FirstPaymentGift>(player_, {this, &CityFunctionIconUIPanel::SwitchShowRechargeButton});
  const Manage::ActivityUpdateCallBack change{this, &CityFunctionIconUIPanel::OnActChange};
  for (int activity : {SuperRechargeGift, TimeLimitGoods, SevenDaysGift}) {
    // Removing the callback first keeps a second registration from making each update arrive
    // twice. The same object is passed to both calls so that it can be recognised.
    Manage::UnRegActivityUpdateCallBack(activity, change);
    Manage::RegActivityUpdateCallBack(activity, change);
  }
}
void CityFunctionIconUIPanel::OnActChange(ActivityUpdateType, Ref<INewActvity>, int activity) {
  // The activity's ID serves as the change. SevenDaysGift is in no change list, so for it this
  // call switches no condition's button, and the lines below do the work.
  ShowTimedButtons(activity);
  if (activity != SevenDaysGift) return;
  ShowSevenDays();
  if (!IsFBScene()) SwitchHideTopButton(isTopInfoVisible_, true);  // laying out its row shows it again
}

// Called when a scene begins.
void CityFunctionIconUIPanel::RefreshActivityButtons() {
  SwitchShowRechargeButton();
  ShowTimedButtons(NewScene);
  ShowSevenDays();
  SwitchShowWeddingBtn();
}
void CityFunctionIconUIPanel::ChangeActivitiesBtnByUpdateStateEvent() { ShowTimedButtons(NewFiles); }

bool CityFunctionIconUIPanel::IsThere(const std::string& button) const {
  const auto condition = std::ranges::find(conditions_, button, &Condition::button);
  // A button without a condition counts as there, and so does a misspelt name.
  return condition == conditions_.end() || condition->holds();
}
void CityFunctionIconUIPanel::ShowTimedButtons(int change) {
  const ManifestScope scope(panelData, *node);
  for (auto& [button, holds, changes] : conditions_)
    if (std::ranges::count(changes, change))
      if (const Ref<Rect> place = BoundWidget({button, "Rect"}).As<Rect>()) SetActive(place, holds());
  // The picture comes from the last open activity at the place; with none open the old picture
  // stays.
  for (auto& [position, button] :
      {std::pair(ActivityPos::FestivalOne, ui.FestivalOne), std::pair(ActivityPos::FestivalTwo, ui.FestivalTwo)})
    if (const auto open = Manage::OpenAt(position); !open.empty())
      SetPhoto(SImage::On(button->node), open.back()->iconName);
  LayOutThirdRow(true);  // others may now be among those that stay
}

void CityFunctionIconUIPanel::UpdateActivityRedPoint() {
  for (auto& [position, button] : activityTrDic_) {
    // These places light up for an activity not seen yet as well as for what IsNeedShowRedPoint
    // reports.
    const bool tellsNews = position == ActivityPos::Welfare || position == ActivityPos::TimeLimteLocal;
    SetActive(
        {button, "redPoint"}, Manage::IsNeedShowRedPoint(position) || (tellsNews && Manage::HaveNewActivity(position)));
  }
}

// ---- single buttons

// Shows one of two buttons that share a place.
void CityFunctionIconUIPanel::SwitchShowRechargeButton() {
  const bool isOver = VipInfoManager::HasGetFirstRechargeReward();
  const Ref<Node> shown = isOver ? ui.Recharge->node : ui.FirstRecharge->node,
                  hidden = isOver ? ui.FirstRecharge->node : ui.Recharge->node;
  // Index 2 of the second row belongs to this pair and must point at the visible button, since the
  // row would otherwise hold the hidden one. A list with fewer than three entries is left alone.
  if (SecondRowButtons.size() > 2) SecondRowButtons.at(2) = shown->Get<FunctionIcon>();
  shown->SetActive(true);
  hidden->SetActive(false);
  shown->SetPosition(hidden->Position());
}

// Shows or hides the first payment's gift, a sword, on a card below the button.
void CityFunctionIconUIPanel::SetInitialRechargeStatus(bool is_show) {
  // While the panel is hidden, neither showing nor hiding the card has an effect.
  if (!node->IsActive()) return;
  // In an instance with the lower part folded, showing the card unfolds it; hiding the card
  // doesn't fold it back.
  if (is_show && IsFBScene() && !isDownInfoVisible_) DoHideOrShowDownInfo(true);
  SetActive({ui.FirstRecharge->node, "panel"}, is_show);
  if (is_show) ShowGift(ui.weaponModel, "45000122", uiName);
}

void CityFunctionIconUIPanel::ShowSevenDays() {
  const Ref<INewActvity> day = FirstToClaim(SevenDaysGift);
  // No day is left when the activity is closed or all its parts are completed; the type is then
  // AlwaysHide.
  SetShowType(ui.SevenDays, day ? FunctionIconShowType::AnimShowByUnlock : FunctionIconShowType::AlwaysHide);
  SetActive(ui.SevenDays, false);  // laying out its row shows it
  if (!day) return;
  SetActive({ui.SevenDays->node, "tomorrow"}, day->Status == NewActivityStatus::Init);
  SetActive({ui.SevenDays->node, "today"}, day->Status == NewActivityStatus::Suc);
  // The key ends in the part's number: a Total_step of 3 gives text_sevenday_name_3.
  SetLanguageTextFormat({ui.SevenDays->node, "time"}, "text_sevenday_name_" + std::to_string(day->Total_step));
}

void CityFunctionIconUIPanel::SwitchShowWeddingBtn() {
  // Zero still counts as on; a negative time hides the button.
  const bool isOn = SceneDataManager::LeftWeddingTime() >= 0;
  SetActive({ui.Wedding->node, "redPoint"}, SceneDataManager::CurrentWedding().isInvited);
  SetShowType(ui.Wedding, isOn ? FunctionIconShowType::AlwaysShow : FunctionIconShowType::AlwaysHide);
  SetActive(ui.Wedding, isOn);
}
void CityFunctionIconUIPanel::UpdateWeddingTime() {
  if (!ui.Wedding->node->IsActive()) return;
  const double left = SceneDataManager::LeftWeddingTime();
  // With 12.5 left only the text is written. At 0 or below the button's state is decided again and
  // the row laid out; once the button is hidden, the first line ends later calls until it is shown
  // again.
  if (left > 0) return SetText({ui.Wedding->node, "time"}, GameItemUtil::TimeFloatParseString(float(left)));
  SwitchShowWeddingBtn();
  SwitchHideTopButton(isTopInfoVisible_, true);
}

void CityFunctionIconUIPanel::UpdateLimitTime() {
  if (!ui.limitBuyTime || !ui.limitBuyTime->node->IsActive()) return;
  const auto open = Manage::OpenAt(ActivityPos::TimeLimitShop);
  const auto parts = open.empty() ? nullptr : Manage::GetSubActivityInfoS(open[0]->ActivityId);
  // The countdown is that of the first part of the first open activity. With nothing open, or an
  // activity without parts, the old text stays.
  if (!parts || parts->empty()) return;
  const int left = GameItemUtil::GetRemainTimeByActID(parts->front()->ActivityID);
  SetText(ui.limitBuyTime, GameItemUtil::TimeFloatParseString(float(left)));
}

// ---- called by templates

void CityFunctionIconUIPanel::OpenVIPPanel() { OpenWith("RechargeSelectUIPanel", "SelectVip"); }
void CityFunctionIconUIPanel::OpenVipIndex(int index) { OpenWith("RechargeSelectUIPanel", "SelectVipIndex", {index}); }
void CityFunctionIconUIPanel::OpenRechargePanel() {
  OpenWith("RechargeSelectUIPanel", "SelectRecharge");
  SetInitialRechargeStatus(false);
}
void CityFunctionIconUIPanel::OpenFirstRecharge() {
  SetInitialRechargeStatus(false);
  OpenPanel("InitialRechargeUIPanel");
}
void CityFunctionIconUIPanel::LimitActivitieClick(int, Ref<Node> button) {
  // The strip sits on the LimitActivities node and reads the event's ID from the tapped button.
  ui.LimitActivities->node->Get<EventStrip>()->GoTo(button);
}
