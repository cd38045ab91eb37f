#include "services/activities/activity_page.h"
#include "tables/activity_rewards.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/openings/activities.h"
#include "ui/widgets/node_looks.h"

struct RegisterRewardCellManifest {
  WIDGET(Text, dayNum);
  WIDGET(Rect, item);
  WIDGET(Text, vipText);
  WIDGET(Rect, vipObj);
  WIDGET(Rect, received);
  WIDGET(Rect, complement);  // it can be made up for
  WIDGET(Rect, effect);
  WIDGET(Rect, today);
};
class RgisterRewardCell : public CellOf<RegisterRewardCellManifest> {};
REGISTER(RgisterRewardCell);

struct RegistrationRawardUIPanelManifest {
  WIDGET(Text, registerNum);     // days on which the player has signed in,
  WIDGET(Text, completeDayNum);  // and missed
  WIDGET(Slider, ProgressSlider);
  WIDGET(Rect, TotalAwards);     // a place for each reward for many days
};

// Signing in, day by day. A day that was missed can be made up for, one after another.
class RegistrationRawardUIPanel : public ActivityPage<activity_template_53Loader, RgisterRewardCell> {
  HANDLER(Claim);
  HANDLER(ClickTotalReward);
  OPERATION(initData);
  void initData(int activity) { GetActivityList(activity); }

  static constexpr int firstTotal = 7, lastTotal = 28;  // days from the beginning to the end of the bar
  RegistrationRawardUIPanelManifest ui;
  Parts totals_;

  void Init() override {
    ActivityPage::Init();
    ReadManifest(ui);
  }

  void OnStart() override {  // today is in sight, and a week before it
    ActivityPage::OnStart();
    constexpr int week = 7;
    auto today = std::ranges::find(Shown(), NewActivityStatus::Suc, [](auto& day) { return day->Status; });
    const int index = int(today - Shown().begin());
    if (today != Shown().end() && index > week)
      node->GetBelow<LoopScrollView>()->Resume(int(Shown().size()), index - week);
  }

  bool IsListed(const SignInDay& day) const override { return day.CumulativeDayS < 1; }
  int Today() const { return Shown().empty() ? 0 : ParseInt(Shown()[0]->ActivityData); }
  bool IsMissed(const INewActvity& part) const {
    return part.Status == NewActivityStatus::Init && RowOf(part)->Days <= Today();
  }
  bool CanMakeUpFor(const INewActvity& part) const {
    auto place = std::ranges::find(Shown(), &part, [](auto& day) { return &*day; });
    const bool isNext =
        place == Shown().begin() || (place != Shown().end() && place[-1]->Status == NewActivityStatus::Completed);
    return isNext && IsMissed(part);
  }

  void ShowRow(RgisterRewardCell& cell, const INewActvity& part, const SignInDay& day) override {
    auto& row = cell.ui;
    SetText(row.dayNum, GameItemUtil::GetLanguageThenFormat("activity_everyday_03", {day.Days}));
    ShowFirst(row.item, nullptr, day.NormalDayRewardS);
    const int vip = ParseInt(Split(day.VIPLevelData, ',')[0]);
    SetActive(row.vipObj, vip >= 2);
    if (vip >= 2)
      SetText(row.vipText,
          GetLanguageText(Format(vip + 5 < 10 ? "activity_everyday_0{0}" : "activity_everyday_{0}", {vip + 5})));
    SetActive(row.received, part.Status == NewActivityStatus::Completed);
    SetActive(row.complement, CanMakeUpFor(part));
    SetActive(row.today, part.Status == NewActivityStatus::Suc);
    constexpr int glow = 8000054;
    if (part.Status == NewActivityStatus::Suc) {
      PlayUIEffect(glow, row.effect);
    } else {
      StopUIEffect(glow, row.effect);
    }
  }

  void ShowMore() override {
    const int signedIn =
        int(std::ranges::count(Shown(), NewActivityStatus::Completed, [](auto& day) { return day->Status; }));
    SetText(ui.registerNum, signedIn);
    SetText(ui.completeDayNum, int(std::ranges::count_if(Shown(), [&](auto& day) { return IsMissed(*day); })));
    SetSlider(ui.ProgressSlider, std::clamp(float(signedIn - firstTotal) / (lastTotal - firstTotal), 0.0f, 1.0f));

    totals_.clear();
    if (NewActivityManage::IsActivityOpen(Activity()))
      for (auto& part : *NewActivityManage::GetSubActivityInfoS(Activity()))
        if (auto row = RowOf(*part); row && !IsListed(*row)) totals_.push_back(part);
    const auto places = ShowChildren(ui.TotalAwards->node, int(totals_.size()));
    for (size_t i = 0; i < places.size(); ++i) ShowTotal(places[i], *totals_[i]);
  }
  const ItemList& GiftsFor(const SignInDay& total) const {
    return NewActivityManage::Instance()->RegistrationRewardType < 1 ? total.FirstDayRewardS : total.NormalDayRewardS;
  }
  void ShowTotal(const Ref<Node>& place, const INewActvity& part) {
    const auto row = RowOf(part);
    ShowFirst(place->FindBelow("item"), nullptr, GiftsFor(*row));
    SetText(
        place->FindBelow("days"), GameItemUtil::GetLanguageThenFormat("activity_total_days", {row->CumulativeDayS}));
    SetActive(place->FindBelow("get"), part.Status == NewActivityStatus::Completed);
    constexpr int glow = 8000089;
    const Ref<Node> effect = place->FindBelow("effect");
    if (part.Status == NewActivityStatus::Suc) {
      PlayUIEffect(glow, effect);
    } else {
      StopUIEffect(glow, effect);
    }
  }

  // ---- taps

  static bool HasRoom() {
    Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    if (bag && bag->ChildCount() != bag->Capacity()) return true;
    GameItemUtil::ShowSystemMessageByLanguage("system_91000099");
    return false;
  }
  void ClaimOrTell(const INewActvity& part, const ItemList& gifts) {
    if (part.Status == NewActivityStatus::Suc) {
      if (HasRoom()) NewActivityManage::GetNewActivityGift(Activity(), part.ActivityKey);
    } else if (!gifts.empty()) {
      TipsUtil::OnlyShowTipsByID(gifts[0].configid);
    }
  }
  void Claim(int, Ref<Node> button) override {
    Ref<INewActvity> part = PartOf(button);
    const auto day = part ? RowOf(*part) : nullptr;
    if (!day) return;
    if (CanMakeUpFor(*part))
      OpenPanel(MakeUpForDay{.price = day->Retroactive, .activity = Activity(), .part = part->ActivityKey});
    else ClaimOrTell(*part, day->NormalDayRewardS);
  }
  void ClickTotalReward(int, Ref<Node> place) {
    const size_t index = size_t(place->SiblingIndex());
    if (index >= totals_.size()) return;
    ClaimOrTell(*totals_[index], GiftsFor(*RowOf(*totals_[index])));
  }
};
REGISTER(RegistrationRawardUIPanel);

struct InquireInformationUIPanelManifest {
  WIDGET(Text, information);
};

// Asks before a day is made up for. Opened with [price in gold, activity, key].
class InquireInformationUIPanel : public UIBase {
  HANDLER(OnClickOk);

  InquireInformationUIPanelManifest ui;
  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const int cost = Given<MakeUpForDay>().price;
    SetText(ui.information, GameItemUtil::GetLanguageThenFormat("activity_everyday_04", {cost}));
  }
  void OnClickOk(int, Ref<Node>) {
    const auto given = Given<MakeUpForDay>();
    if (!GameItemUtil::ifNeedPopupRecharge(given.price, false))
      NewActivityManage::GetNewActivityGift(given.activity, given.part);
    Close();
  }
};
REGISTER(InquireInformationUIPanel);
