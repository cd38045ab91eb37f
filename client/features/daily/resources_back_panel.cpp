/*
 * Lists the activities missed on earlier days and lets the player buy back their rewards, one by
 * one or all at once. missed_ holds only indexes into the player's record; RowAt reads the row
 * itself each time, so the list must be rebuilt when the record changes. The two toggles set the
 * currency, and ForGold turns them into the choice that prices, rewards and requests depend on.
 * Buying everything runs through a chain of questions, in which each step works out the total
 * again before it sends the request.
 */
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "platform/widgets/toggle.h"
#include "records/daily.h"
#include "services/vip.h"
#include "tables/events_of_day.h"
#include "tables/formula_parser.h"
#include "tables/named.h"
#include "tables/task_steps.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/item_slot.h"
#include "ui/items/reward_slot.h"
#include "ui/openings/daily.h"
#include "ui/panel.h"

struct ResourceBackCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, findName);  // how often the player can make up for it
  WIDGET(Rect, equip1);    // the rewards
  WIDGET(Rect, equip2);
  WIDGET(Rect, equip3);
  WIDGET(Rect, equip4);
  WIDGET(SImage, coin);
  WIDGET(Text, coinSpend);  // the price for one time
  WIDGET(TriggerListener, findbtn);
  WIDGET(Rect, cloneDetailText);  // shown if the player also gets another entry to the instance; only gold buys that
  WIDGET(Rect, retrivePhoto);     // shown if nothing is left to make up for
};
class ResourceBackCell : public CellOf<ResourceBackCellManifest> {
 public:
  // The order here is the order in which ShowPrizes fills the slots.
  std::array<WidgetOf<Node>, 4> Slots() const { return {ui.equip1, ui.equip2, ui.equip3, ui.equip4}; }
  // Hides all that a row may show, because OnResourceItemShow turns parts on and can leave early.
  // Without this a reused cell would keep the price or rewards of its former row.
  void Reset() override {
    CellOf::Reset();
    for (auto& slot : Slots()) SetActive(slot, false);
    for (const WidgetOf<Node>& part :
        std::initializer_list<WidgetOf<Node>>{ui.findName, ui.coin, ui.findbtn, ui.cloneDetailText, ui.retrivePhoto})
      SetActive(part, false);
    SetText(ui.name, "");
    SetText(ui.coinSpend, "");
  }
};
REGISTER(ResourceBackCell);

struct ResourcesBackPanelManifest {
  WIDGET(LoopVerticalScrollView, m_resourceLVSV, ResourceBackCell);
  WIDGET(Rect, m_earning);  // shown if the list is empty
  WIDGET(TriggerListener, m_explain);
  WIDGET(Toggle, m_gold);
  WIDGET(Toggle, m_coin);
};

// Activities that the player missed on earlier days. The player can get their rewards for gold, or smaller ones for
// silver.
class ResourcesBackPanel : public UIBase {
  HANDLER(OnClickFindButton);
  HANDLER(OnClickFindAllButton);

  ResourcesBackPanelManifest ui;
  Ref<NetObject> player_;
  // Each follows its own toggle, and gold is chosen at the start. If both are true, silver wins;
  // see ForGold.
  bool isCoin_ = false, isGold_ = true;
  int Level_ = 0;
  std::vector<int> missed_;  // rows of MissedActivities, in the list's order

  void Init() override {
    ReadManifest(ui);
    ui.m_resourceLVSV->SetHandler({this, &ResourcesBackPanel::OnResourceItemShow});
    SetBtnClick(ui.m_explain, {this, &ResourcesBackPanel::ExplainRules});
    // The handler gets a reference to the flag, so one method serves both toggles. Switching from
    // one to the other can call it twice, once for each flag.
    ui.m_gold->changed.Add({this, [this](bool on) { OnPickupToggleClick(isGold_, on); }});
    ui.m_coin->changed.Add({this, [this](bool on) { OnPickupToggleClick(isCoin_, on); }});
  }
  void OnStart() override {
    // Must be set first: reading the level, listing the rows and the listeners in Register all use
    // it.
    player_ = MainPlayer();
    ReadPlayer();
    BackRefresh();
    ShowAll();
  }
  void Register() override {
    Listen<MissedActivities>(player_, {this, &ResourcesBackPanel::OnMissedChange});
    Listen(player_, prop::Level, {this, [this] {  // the rewards depend on the player's level
      ReadPlayer();
      ui.m_resourceLVSV->Refresh();
    }});
    // Whether VIP times count decides which rows are used up, so the order has to be made again; a
    // new level changes only the contents of the rows.
    Listen(player_, prop::VIPEndDate, {this, [this] {  // VIPs can get back more
      BackRefresh();
      ShowAll();
    }});
    Listen<MissedBroughtBack>({this, &ResourcesBackPanel::PlayGetItemAnim});
  }
  void ReadPlayer() { Level_ = player_->Get(prop::Level); }
  void ShowAll() {
    SetActive(ui.m_earning, missed_.empty());
    ui.m_resourceLVSV->Resume(int(missed_.size()));
  }
  void OnPickupToggleClick(bool& currency, bool on) {
    currency = on;
    ShowAll();
  }

  // ---- the rows

  MissedActivities RowAt(int index) const { return MissedActivities::Of(player_)[missed_[size_t(index)]]; }
  // The table is keyed by the activity's ID as a text. The result may be null, and callers must
  // check it.
  static Row<ResourceBack> PrizesOf(const MissedActivities& row) {
    return ConfigManager::Get<ResourceBackCfgLoader>()->GetActivenName(std::to_string(row.activity));
  }
  static int VipLeft(const MissedActivities& row) { return row.vipTimes - row.vipUsed; }
  // Usual times count for everyone, VIP times only while VIP is valid. With 0 times, 3 VIP times
  // and 1 of them used, a VIP still has 2 left and others have none.
  bool IsLeft(const MissedActivities& row) const {
    return row.times > 0 || (VipLeft(row) > 0 && VipInfoManager::IsVipVaild());
  }
  bool HasVipTimes(const ResourceBack& prizes) const { return prizes.VIPLimitAdd > 0 && VipInfoManager::IsVipVaild(); }
  // Silver comes first. The toggle itself is asked as well, in case isGold_ doesn't match it.
  // False can mean silver or no currency at all, so callers that need to tell these apart also
  // look at isCoin_.
  bool ForGold() const { return !isCoin_ && (isGold_ || ui.m_gold->isOn); }

  // Lists the activities again. Those with nothing left come last.
  void BackRefresh() {
    constexpr int neverBack = 8001064;
    missed_.clear();
    std::vector<int> usedUp;
    const auto missed = MissedActivities::Of(player_);
    for (int index = 0; index < missed.Count(); ++index) {
      const MissedActivities row = missed[index];
      // Stores the place in the record, not the place in the list. Both groups keep the record's
      // order: if row 1 of 0, 1, 2 is used up, the list becomes 0, 2, 1.
      if (row.listed == 1 && row.activity != neverBack) (IsLeft(row) ? missed_ : usedUp).push_back(index);
    }
    missed_.insert(missed_.end(), usedUp.begin(), usedUp.end());
  }
  void OnMissedChange(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
    // An equal length doesn't mean equal rows, so the list is rebuilt before the lengths are
    // compared.
    const size_t before = missed_.size();
    BackRefresh();
    if (missed_.size() == before) ui.m_resourceLVSV->Refresh();  // the order may have changed
    else ShowAll();
    const DateTime now = ServerTimeManager::GetCurrDateTime();
    // Covers 05:00:00 to 05:00:29 by the server's clock. In that time a changed value replaces the
    // order just made with that of the new day.
    const bool isJustAfterFive = now.Hour() == 5 && now.Minute() == 0 && now.Second() < 30;
    if (change == NetObjectRecordChangeTypes::SetValue && isJustAfterFive) ShowNewDay();
  }
  void ShowNewDay() {  // lists the new day's activities in the server's order
    missed_.clear();
    const auto missed = MissedActivities::Of(player_);
    for (int index = 0; index < missed.Count(); ++index)
      if (missed[index].listed == 1) missed_.push_back(index);
    ReadPlayer();
    ShowAll();
  }

  void OnResourceItemShow(Ref<LoopViewPoolCell> cell, int index) {
    cell->Reset();
    const MissedActivities row = RowAt(index);
    const auto prizes = PrizesOf(row);
    // Without a table row the cell stays blank, as Reset left it.
    if (!prizes) return;
    auto& its = cell.As<ResourceBackCell>()->ui;
    SetText(its.name, GetLanguageText(prizes->Language));
    SetActive(its.findName, IsLeft(row));
    SetActive(its.findbtn, IsLeft(row));
    SetActive(its.retrivePhoto, !IsLeft(row));
    // VIPs see two numbers, the usual times and their own, if the activity has VIP times at all;
    // others see only the first.
    SetText(its.findName,
        HasVipTimes(*prizes) ? GameItemUtil::GetLanguageThenFormat("event_ui_02", {row.times, VipLeft(row)})
                             : GameItemUtil::GetLanguageThenFormat("event_ui_01", {row.times}));
    // With neither currency chosen there is no price and no reward to show, only the name and the
    // times left.
    if (!isCoin_ && !ForGold()) return;
    if (const int price = ForGold() ? prizes->GoldSpend : prizes->CoinSpend; price >= 1) {
      SetActive(its.coin, true);
      SetPhoto(its.coin, ForGold() ? "20882002" : "20280006");
      SetText(its.coinSpend, price);
    }
    SetActive(its.cloneDetailText, ForGold() && prizes->IsCopy > 0);
    ShowPrizes(*cell.As<ResourceBackCell>(), *prizes);
  }
  // Fills at most four slots, in the order experience, silver, items. `next` is shared by all
  // three, so a missing reward leaves no gap, and what doesn't fit is left out.
  void ShowPrizes(const ResourceBackCell& cell, const ResourceBack& prizes) const {
    const auto slots = cell.Slots();
    size_t next = 0;
    const auto show = [&](const ItemLook& look, const std::string& count) {
      if (next == slots.size()) return;
      SetActive(slots[next], true);
      ShowItem(slots[next++], look, count);
    };
    // GoldEXP and CoinEXP are numbers of formulas, not amounts. The amount is worked out with the
    // player's level, which is why a new level redraws the rows.
    if (const int formula = ForGold() ? prizes.GoldEXP : prizes.CoinEXP; formula >= 1) {
      const float experience = FormulaParserManager::CalcFormula(
          player_, ConfigManager::Get<AllocationExpCfgLoader>()->GetFormula(formula, Level_));
      show({.photo = "20280005", .color = 2}, GameItemUtil::FormatMoneyToString(int64_t(experience), 0));
    }
    // Silver is a reward only when paying with gold.
    if (ForGold() && prizes.GoldCoin >= 1)
      show({.photo = "20280006", .color = 3}, GameItemUtil::FormatMoneyToString(prizes.GoldCoin, 0));
    for (const DropItem& item : prizes.Items(ForGold()))
      if (next < slots.size()) ShowReward(slots[next++], item.ItemID, std::to_string(item.Count));
  }

  // ---- taps

  void OnClickFindButton(int, Ref<Node> button) {
    const int index = ui.m_resourceLVSV->GetIndex(button);
    if (index < 0 || index >= int(missed_.size())) return;
    const MissedActivities row = RowAt(index);
    // The dialog gets the price for one time, which is 0 if no currency is chosen, and the VIP
    // times only while VIP is valid.
    if (const auto prizes = PrizesOf(row))
      OpenPanel(MakeUpFor{.name = prizes->Language,
          .times = row.times,
          .price = isCoin_ ? prizes->CoinSpend
              : ForGold()  ? prizes->GoldSpend
                           : 0,
          .currency = ForGold(),
          .activity = row.activity,
          .vipTimes = HasVipTimes(*prizes) ? VipLeft(row) : 0,
          .vipPrice = prizes->VIPGoldSpend,
          .isVip = VipInfoManager::IsVipVaild()});
  }
  void ExplainRules() { Explain(GetLanguageText("text_ui_payback")); }

  // Adds up the rows of the list for the chosen currency. Since it reads the records and toggles
  // anew, calling it twice shows whether anything has changed in between.
  int64_t GetFindAllTotalCost() const {
    int64_t total = 0;
    if (!isCoin_ && !ForGold()) return 0;
    for (int index = 0; index < int(missed_.size()); ++index)
      if (const auto prizes = PrizesOf(RowAt(index)))
        total += prizes->Price(ForGold(), RowAt(index).times, HasVipTimes(*prizes) ? VipLeft(RowAt(index)) : 0);
    return total;
  }
  void OnClickFindAllButton() {
    const int64_t total = GetFindAllTotalCost();
    // A total of 0 means no currency is chosen or nothing has a price, so no question is asked.
    if (total < 1) return GameItemUtil::ShowSystemMessageByLanguage("system_ui_auto_1688");
    if (isCoin_) AskFor(total, &ResourcesBackPanel::SureFindAllSilver, "system_91000361");
    else AskFor(total, &ResourcesBackPanel::SureFindAllGold, "system_91000362");
  }
  // Asks for the price. If it changes before the player answers, as at midnight, this asks again with the new price.
  void AskFor(int64_t total, void (ResourcesBackPanel::*pay)(), const char* question) {
    GameItemUtil::CommonMessage({this,
                                    [this, total, pay] {
      // `total` is the price the player was shown. If 300 was asked and the sum is now 200, the
      // question starts over from the tap, which also takes up a changed currency.
      if (GetFindAllTotalCost() == total) (this->*pay)();
      else OnClickFindAllButton();
    }},
        {}, GameItemUtil::GetLanguageThenFormat(question, {std::to_string(total)}));
  }
  void SureFindAllSilver() {
    if (player_->Get(prop::SilverCoin) < GetFindAllTotalCost()) OpenPanel("RechargeSilverPromptUIPanel");
    else Send(BringBackAllMissed{false});
  }
  void SureFindAllGold() {
    // Bound gold is spent without another question if it covers the price. For a price of 100, 60
    // bound and 50 other gold are enough but need a second consent; 60 and 30 lead to the recharge
    // panel.
    const int64_t total = GetFindAllTotalCost(), bound = player_->Get(prop::BindGoldCoin);
    if (bound >= total) SureCostGold();
    else if (bound + player_->Get(prop::GoldCoin) < total) OpenPanel("RechargePromptUIPanel");
    else AskFor(total, &ResourcesBackPanel::SureCostGold, "system_91000179");
  }
  void SureCostGold() { Send(BringBackAllMissed{true}); }

  void PlayGetItemAnim(const MissedBroughtBack& back) {
    // A negative row stands for no single activity, so nothing flies.
    const auto prizes = back.row < 0 ? nullptr : PrizesOf(MissedActivities::Of(player_)[back.row]);
    if (!prizes) return;
    const auto fly = [](int item) { CallPanel("ModelGetPanel", "AddItemShow", {item}); };
    if (ui.m_gold->isOn && prizes->GoldCoin > 0) fly(Named::Silver);
    // Reads the toggles directly, so if both are on, the items of both lists fly.
    for (const bool forGold : {true, false})
      if (forGold ? ui.m_gold->isOn : ui.m_coin->isOn)
        for (const DropItem& item : prizes->Items(forGold)) fly(item.ItemID);
  }
};
REGISTER_AS(ResourcesBackPanel, "ResourceBackPanel");
