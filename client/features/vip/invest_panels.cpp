/*
 * Runs two kinds of daily reward through one shared course. InvestPanel orders and draws the days
 * and handles the claims, while its subclasses supply the records, the rewards, the rule for
 * missed days and the requests. A subclass must call Use in Init, because OnStart already needs
 * the list and the button. The days are sorted at the start, and later changes update their states
 * in place. A claim or a purchase just sends a request, and the listeners on the player's data
 * bring the panel up to date.
 */
#include "core/open_with.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "properties/vip.h"
#include "records/vip.h"
#include "tables/vip.h"
#include "ui/dialogs/common_message_panel.h"
#include "ui/items/consume_helper.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

// Investments. The player pays once, and gets something back every day. Shows the days, those that can be claimed
// first, and a button to buy the investment again when it has ended.

struct InvestRewardCellManifest {
  WIDGET(Text, RewardIntr);
  WIDGET(Text, DesLabel);     // for the month card
  WIDGET(Text, RewardCount);  // the gold of the month card
  WIDGET(Image, GetButton);
  WIDGET(Rect, HasGet);
  WIDGET(Rect, Miss);
};
class InvestRewardCell : public CellOf<InvestRewardCellManifest> {
 public:
  HANDLER(GetAward);
  // Replaced whenever the cell is drawn, since one cell can serve different days.
  std::function<void()> take;

 private:
  void GetAward() {
    if (take) take();
  }
};
class MonthInvestRewardCell : public InvestRewardCell {};
REGISTER(MonthInvestRewardCell);

class VIPInvestRewardCell : public InvestRewardCell {
 public:
  FIELD(Refs<Node>, ItemObjs);  // slots for the items

 private:
  HANDLER(OnClickAward);
  // ShowDay names each slot after the ID of its item, which is read back here.
  void OnClickAward(int, Ref<Node> thing) { TipsUtil::OnlyShowTipsByID(KeyOf(thing)); }
};
REGISTER(VIPInvestRewardCell);

class InvestPanel : public UIBase {
 protected:
  Ref<NetObject> player_ = MainPlayer();
  Ref<InvestCfgLoader> rewards_ = ConfigManager::Get<InvestCfgLoader>();

  // Whole days since midnight of the day of purchase. None if the investment isn't running.
  std::optional<int> DaysSince(const char* property, int runs) const {
    const double bought = player_->GetPropDouble(property);
    if (bought == 0) return {};
    // The whole part of the stored number is the day. For a purchase at 100.75, seen at 102.1, the
    // difference from 100 gives 2 whole days.
    const int days =
        (ServerTimeManager::GetCurrDateTime() - ServerTimeManager::ConvertDoubleToDateTime(std::floor(bought))).Days();
    // With 30 days to run, the days 0 to 29 count as running and 30 gives none.
    return days < runs ? std::optional(days) : std::nullopt;
  }
  // DaysSince gives none both after the end and without a purchase. The test for a date above 0
  // tells the two apart.
  bool HasRunOut(const char* property, int runs) const {
    return player_->GetPropDouble(property) > 0 && !DaysSince(property, runs);
  }
  virtual std::vector<std::pair<int, InvestAwardState>> Days() const = 0;
  virtual void ShowDay(InvestRewardCell& cell, int day) = 0;  // shows the rewards of a day
  // Asked only about days in the state Init, to tell a lost day from one that is still to come.
  virtual bool IsMissed(int day) const = 0;
  virtual void Take(int day) = 0;
  virtual bool Runs() const = 0;

  void Use(const Ref<LoopVerticalScrollView>& list, const Ref<Image>& button) {
    list_ = list;
    button_ = button;
    list->SetHandler({this, &InvestPanel::ShowCell});
  }
  void OnStart() override {
    SetGrey(button_, Runs());
    Order();
  }
  void Register() override {  // a reward may be missed at midnight, while the panel is open
    Listen(GameEventTypes::ActivityStatusChange, {this, &InvestPanel::Refresh});
  }
  void Order() {
    days_ = Days();
    // Days that can be claimed come first, and each group is sorted by day. If only the last of
    // the days 1 to 3 can be claimed, the order is 3, 1, 2.
    std::ranges::stable_sort(days_, [](auto& one, auto& other) {
      const bool ready = one.second == InvestAwardState::CanGet, otherReady = other.second == InvestAwardState::CanGet;
      return ready != otherReady ? ready : one.first < other.first;
    });
    list_->Resume(int(days_.size()));
  }
  void Refresh() {  // keeps the order while the panel is open
    SetGrey(button_, Runs());
    const auto now = Days();
    if (days_.empty()) return Order();  // the player has just bought it
    for (auto& [day, state] : days_) {
      state = InvestAwardState::Init;  // for days that are no longer listed
      for (auto& [other, its] : now)
        if (other == day) state = its;
    }
    list_->Refresh();
  }
  void ShowCell(Ref<LoopViewPoolCell> cell, int index) {
    const auto [day, state] = days_.at(size_t(index));
    Ref<InvestRewardCell> reward = cell.As<InvestRewardCell>();
    auto& its = reward->ui;
    // ShowDay may have hidden this cell earlier, for a day without rewards.
    cell->node->SetActive(true);
    // This has to precede ShowDay, which shows the label again on the days that have a note.
    SetActive(its.DesLabel, false);
    ShowDay(*reward, day);
    const bool isHad = state == InvestAwardState::HasGet, isMissed = state == InvestAwardState::Init && IsMissed(day);
    SetActive(its.HasGet, isHad);
    SetActive(its.Miss, isMissed);
    // A day still to come keeps its button, which the next line turns grey.
    SetActive(its.GetButton, !isHad && !isMissed);
    SetGrey(its.GetButton, state != InvestAwardState::CanGet);
    // The day and its state are copied, so a click acts on what the cell showed when it was drawn,
    // even if `days_` has changed since.
    reward->take = [this, day, state] {
      if (state == InvestAwardState::CanGet) Take(day);
    };
  }

 private:
  Ref<LoopVerticalScrollView> list_;
  Ref<Image> button_;
  std::vector<std::pair<int, InvestAwardState>> days_;
};

struct MonthInvestRewardUIPanelManifest {
  WIDGET(LoopVerticalScrollView, RewardScroll, MonthInvestRewardCell);
  WIDGET(Image, BoughtButton);
  WIDGET(Text, DiamondText);
  WIDGET(Text, BindDiamondText);
};
class MonthInvestRewardUIPanel : public InvestPanel {
  HANDLER(BoughtMonthCard);
  MonthInvestRewardUIPanelManifest ui;
  void Init() override {
    ReadManifest(ui);
    Use(ui.RewardScroll, ui.BoughtButton);
  }
  void OnStart() override {
    InvestPanel::OnStart();
    ShowPurse();
  }
  void ShowPurse() {
    SetText(ui.DiamondText, player_->GetPropInt("GoldCoin"));
    SetText(ui.BindDiamondText, player_->GetPropInt("BindGoldCoin"));
  }
  void Register() override {
    InvestPanel::Register();
    for (const char* purse : {"GoldCoin", "BindGoldCoin"})
      Listen(player_, purse, {this, &MonthInvestRewardUIPanel::ShowPurse});
    Listen(player_, "MonthGoldDate", {this, &MonthInvestRewardUIPanel::Refresh});
    Listen<MonthGold>(player_, {this, &MonthInvestRewardUIPanel::Refresh});
  }
  std::optional<int> Today() const { return DaysSince("MonthGoldDate", BuyMonthGold::days); }
  bool Runs() const override { return Today().has_value(); }
  std::vector<std::pair<int, InvestAwardState>> Days() const override {
    std::vector<std::pair<int, InvestAwardState>> days;
    for (const MonthGold& row : MonthGold::Of(player_)) days.emplace_back(row.day, InvestAwardState(row.state));
    return days;
  }
  void ShowDay(InvestRewardCell& cell, int day) override {
    auto row = rewards_->GetConfig(day);
    SetText(cell.ui.RewardIntr,
        day == 0 ? GetLanguageText("VIPreward_02") : GameItemUtil::GetLanguageThenFormat("VIPreward_03", {day}));
    SetText(cell.ui.RewardCount, row ? int(row->Card_reward) : 0);
    const bool isTold = day == 0 || day == 4 || day == 17 || day == 30;
    SetActive(cell.ui.DesLabel, isTold);
    // The language text is looked up twice: the first result, with the day filled in, is the key
    // for the second.
    if (isTold)
      SetText(cell.ui.DesLabel, GetLanguageText(GameItemUtil::GetLanguageThenFormat("Income_prompt_100", {day})));
  }
  bool IsMissed(int day) const override {
    // Day 0 can't be missed. When Today is 5, the days 1 to 5 that are still in the state Init are
    // lost, and 6 is to come. After the end, this is true for every day above 0.
    return day > 0 && (HasRunOut("MonthGoldDate", BuyMonthGold::days) || (Today() && day <= *Today()));
  }
  void Take(int day) override { Send(TakeMonthGold{day}); }
  void BoughtMonthCard() {
    // The request goes out only if the player needs no recharge for the price and no investment is
    // running.
    if (!GameItemUtil::ifNeedPopupRecharge(BuyMonthGold::price, false) && !Today()) Send(BuyMonthGold());
  }
};
REGISTER(MonthInvestRewardUIPanel);

struct VIPInvestRewardUIPanelManifest {
  WIDGET(LoopVerticalScrollView, RewardsScroll, VIPInvestRewardCell);
  WIDGET(Image, BoughtButton);
};
class VIPInvestRewardUIPanel : public InvestPanel {
  HANDLER(BoughtVIPInvestCard);
  VIPInvestRewardUIPanelManifest ui;
  void Init() override {
    ReadManifest(ui);
    Use(ui.RewardsScroll, ui.BoughtButton);
  }
  void Register() override {
    InvestPanel::Register();
    for (const char* property : {"VIPGoldDate", "VIPGoldCycle"})
      Listen(player_, property, {this, &VIPInvestRewardUIPanel::Refresh});
    Listen<VipGold>(player_, {this, &VIPInvestRewardUIPanel::Refresh});
  }
  std::optional<int> Today() const { return DaysSince("VIPGoldDate", BuyVipGold::days); }
  bool Runs() const override { return Today().has_value(); }
  // At least 1, because the cycle minus 1 is the number of weeks that ShowDay and IsMissed skip.
  int Cycle() const { return Today() ? std::max(1, player_->Get(prop::VIPGoldCycle)) : 1; }
  std::vector<std::pair<int, InvestAwardState>> Days() const override {
    std::vector<std::pair<int, InvestAwardState>> days;
    for (const VipGold& row : VipGold::Of(player_)) days.emplace_back(row.day, InvestAwardState(row.state));
    return days;
  }
  void ShowDay(InvestRewardCell& cell, int day) override {
    // The table numbers the days on through the cycles, seven to each: day 3 of cycle 2 is row 3 +
    // 7 = 10.
    auto row = rewards_->GetConfig(day + (Cycle() - 1) * 7);
    if (!row || row->VipAwards.empty()) {
      // The message says that the reward for day {1} of cycle {0} can't be read.
      LogError(Format("无法读取第{0}周期第{1}天的奖励", {Cycle(), day}));
      return cell.node->SetActive(false);
    }
    SetLanguageTextFormat(cell.ui.RewardIntr, "VIPreward_05", {Cycle(), day});
    Refs<Node>& places = static_cast<VIPInvestRewardCell&>(cell).ItemObjs;
    // The cell may still have more slots from another day, so the loop hides those beyond this
    // day's awards.
    AddMissing(places, row->VipAwards.size());
    for (size_t i = 0; i < places.size(); ++i) {
      const Ref<Node>& place = places[i];
      place->SetActive(i < row->VipAwards.size());
      if (i >= row->VipAwards.size()) continue;
      const VIPInvestAward& award = row->VipAwards[i];
      place->name = std::to_string(award.rewardID);
      ShowReward(place, award.rewardID, "");
      SetText({place, "name"}, award.rewardNum);
    }
  }
  bool IsMissed(int day) const override {
    // The days count from 1 here, but Today counts from 0. Day 3 of cycle 2 therefore has the
    // number 7 + 3 - 1 = 9, and it is missed once Today is 10.
    return HasRunOut("VIPGoldDate", BuyVipGold::days) || (Today() && (Cycle() - 1) * 7 + day - 1 < *Today());
  }
  void Take(int day) override { Send(TakeVipGold{day}); }
  void BoughtVIPInvestCard() {
    if (GameItemUtil::ifNeedPopupRecharge(BuyVipGold::price, false)) return;
    // Below the required level the player gets a question that leads to the recharge panel, and no
    // purchase is sent.
    if (player_->Get(prop::VIPLevel) < BuyVipGold::fromLevel) {
      if (auto question = OpenPanel("CommonMessagePanel").As<CommonMessagePanel>())
        question->InitSetBtnName({this, [] { OpenWith("RechargeSelectUIPanel", "SelectRecharge"); }},
            GetLanguageText("VIPreward_09"), GetLanguageText("GetVIPLevel"));
    } else if (!Today()) {
      Send(BuyVipGold());
    }
  }
};
REGISTER(VIPInvestRewardUIPanel);
