#include "core/config/system_cfg.h"
#include "properties/opening_days.h"
#include "services/activities/activity_page.h"
#include "tables/activity_shows.h"
#include "tables/formula_parser.h"
#include "tables/task_steps.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/text/time_left.h"

struct SupplicationUIPanelManifest {
  WIDGET(Text, coinReward);
  WIDGET(Text, coinLeft);
  WIDGET(Text, coinPrice);
  WIDGET(Rect, coinPaid);  // what is seen while it isn't free
  WIDGET(TriggerListener, free_supplication);
  WIDGET(TriggerListener, consume_supplication);
  WIDGET(Text, countdownText);
  WIDGET(Rect, coinEffect);
  WIDGET(Text, expReward);
  WIDGET(Text, expLeft);
  WIDGET(Text, expPrice);
  WIDGET(TriggerListener, expButton);
  WIDGET(Rect, expEffect);
};

// Two prayers, so many times a day: for silver, now and then for nothing, and for experience, which costs more each
// time.
class SupplicationUIPanel : public ActivityPageBase {
  HANDLER(OnClickCoinActivity);
  static constexpr int forCoins = 1, forExperience = 2, shine = 8000053;
  static constexpr int64_t CoinIntervalTime = 28'799'000;
  SupplicationUIPanelManifest ui;

  void Init() override {
    ActivityPageBase::Init();
    ReadManifest(ui);
  }
  void Register() override {
    ActivityPageBase::Register();
    Listen(MainPlayer(), prop::PrayWelfareLastFreeTime, {this, &SupplicationUIPanel::ShowMore});
    Listen(MainPlayer(), prop::Level, {this, &SupplicationUIPanel::ShowMore});
  }
  bool HasRow(const INewActvity&) const override { return true; }
  void Fill(const Ref<LoopViewPoolCell>&, const INewActvity&) override {}

  Row<Prayer> RowOf(const INewActvity& part) const {
    auto table = Menu().As<activity_template_56Loader>();
    return table ? table->GetActivityRow(part.ActivityKey) : nullptr;
  }
  Ref<INewActvity> Find(int type) const {
    Ref<INewActvity> found;
    for (auto& part : Shown())
      if (auto row = RowOf(*part); row && row->Type == type) found = part;
    return found;
  }

  void ShowMore() override {
    const Ref<INewActvity> coins = Find(forCoins), experience = Find(forExperience);
    SetActive(ui.coinReward, bool(coins));
    SetActive(ui.expReward, bool(experience));
    if (coins) ShowCoins(*coins, *RowOf(*coins));
    if (experience) ShowExperience(*experience, *RowOf(*experience));
    if (!coins) {
      SetActive(ui.free_supplication, false);
      SetActive(ui.coinPaid, false);
    }
    SetActive(ui.expButton, bool(experience));
  }

  static int64_t NextFree() { return MainPlayer()->Get(prop::PrayWelfareLastFreeTime) + CoinIntervalTime; }
  static bool IsFree() { return ServerTimeManager::GetServerTime() >= NextFree(); }

  static std::string LeftOf(const INewActvity& part) {  // who was a VIP this morning may have had more
    return Format("{0}/{1}", {std::max(0, part.Total_step - part.Cur_step), part.Total_step});
  }
  void Offer(const Ref<TriggerListener>& button, const Ref<Text>& price, int gold, int basePrice,
      const INewActvity& part, const Ref<Rect>& effect) {
    SetText(price, gold);
    const bool isOver = part.Status == NewActivityStatus::Completed;
    button->AddEventListener(PointerKind::Click,
        {this, [activity = Activity(), key = part.ActivityKey, effect, basePrice, isOver](int, Ref<Node>) {
      if (isOver || GameItemUtil::ifNeedPopupRecharge(basePrice, false)) return;
      PlayUIEffect(shine, effect, SortTypeEnum::FRONT, true);
      NewActivityManage::GetNewActivityGift(activity, key);
    }});
  }

  void ShowCoins(const INewActvity& part, const Prayer& row) {
    SetText(ui.coinReward, GameItemUtil::GetLanguageThenFormat("activity_Pray_01", {row.RewardCount}));
    SetActive(ui.free_supplication, IsFree());
    SetActive(ui.coinPaid, !IsFree());
    StopTime(ui.countdownText);
    SetText(ui.countdownText, "");
    if (IsFree()) return;
    SetText(ui.coinLeft, LeftOf(part));
    Offer(ui.consume_supplication, ui.coinPrice, row.speedCoin, row.speedCoin, part, ui.coinEffect);
    ShowTimeLeft(
        ui.countdownText, NextFree(), {.onOver = {this, &SupplicationUIPanel::ShowMore}, .write = [](int64_t seconds) {
      return seconds < 1 ? "" : GameItemUtil::GetLanguageThenFormat("treasure_09", {seconds / 3600, seconds / 60 % 60});
    }});
  }
  void OnClickCoinActivity(int, Ref<Node>) {
    const Ref<INewActvity> part = Find(forCoins);
    if (!part || !IsFree()) return;
    PlayUIEffect(shine, ui.coinEffect, SortTypeEnum::FRONT, true);
    NewActivityManage::GetNewActivityGift(Activity(), part->ActivityKey);
  }

  // "5,10;10,20": each of the first five makes the next one dearer by 10, the following ones by 20.
  static int PriceAfter(int prayers, int price) {
    std::vector<std::pair<int, int>> steps;
    const std::string setting = SystemValue("ExpActivity", "AddValue");
    for (std::string_view entry : SplitList(setting, ';'))
      if (const auto values = Split(entry, ','); values.size() == 2)
        steps.emplace_back(ParseInt(values[0]), ParseInt(values[1]));
    for (int i = 1; i <= prayers; ++i)
      if (auto step = std::ranges::find_if(steps, [&](auto& one) { return one.first >= i; }); step != steps.end())
        price += step->second;
    return price;
  }
  void ShowExperience(const INewActvity& part, const Prayer& row) {
    const std::string formula =
        ConfigManager::Get<AllocationExpCfgLoader>()->GetFormula(row.RewardCount, MainPlayer()->Get(prop::Level));
    if (!formula.empty())
      SetText(ui.expReward,
          GameItemUtil::GetLanguageThenFormat(
              "activity_Pray_02", {int64_t(FormulaParserManager::CalcFormula(MainPlayer(), formula))}));
    SetText(ui.expLeft, LeftOf(part));
    Offer(ui.expButton, ui.expPrice, PriceAfter(part.Cur_step, row.speedCoin), row.speedCoin, part, ui.expEffect);
  }
};
REGISTER(SupplicationUIPanel);
