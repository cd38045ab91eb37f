/*
 * Shows two kinds of prayer and sends the player's requests for them. InitData finds the part of
 * the activity that belongs to each kind, and the two Show methods draw them from that part, its
 * table row and the player's properties. A click only starts an effect and sends a request. The
 * numbers change later, when ActivityUpdateCallBack receives the new state or a property of the
 * player changes. InitData must have found the parts first; until then the Show methods and the
 * clicks do nothing.
 */
#include "core/config/system_cfg.h"
#include "properties/opening_days.h"
#include "services/activities/followed_activity.h"
#include "tables/activity_shows.h"
#include "tables/formula_parser.h"
#include "tables/task_steps.h"
#include "ui/effects/ui_effect.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct SupplicationUIPanelManifest {
  WIDGET(Rect, free_supplication, "content/beauty1/free_supplication");
  WIDGET(Text, beauty1RewardCount, "content/beauty1/acquire_prompt/number");
  WIDGET(Text, beauty1RewardSuplusNumber, "content/beauty1/supplication/rich_button/surplus_number/number");
  WIDGET(Text, beauty1Consume, "content/beauty1/supplication/rich_button/consume/number");
  WIDGET(Text, beauty2RewardCount, "content/beauty2/acquire_prompt/number");
  WIDGET(Text, beauty2SuplusNumber, "content/beauty2/supplication/grow_button/surplus_number/number");
  WIDGET(Text, beauty2Consume, "content/beauty2/supplication/grow_button/consume/number");
};

// Two prayers with a limit per day. The one for silver is free from time to time. The one for experience becomes more
// expensive each time.
class SupplicationUIPanel : public UIBase {
  OPERATION(InitData);
  HANDLER(OnClickCoinActivity);
  HANDLER(OnClickCoinRich);
  HANDLER(OnClickExpActivity);
  FIELD(Ref<Node>, coinEffect);
  FIELD(Ref<Node>, expEffect);
  FIELD(Ref<Text>, countdownText);
  enum Type { forCoins = 1, forExperience };
  // One second less than eight hours (8 * 3600 = 28800). ShowCoins multiplies it by 1000, because
  // the server's times are in milliseconds.
  static constexpr int64_t CoinIntervalTime = 28799;  // seconds from one free prayer to the next

  SupplicationUIPanelManifest ui;
  Ref<INewActvity> CoinActivity_, ExpActivity_;
  Ref<activity_template_56Loader> xmlLoader_;
  FollowedActivity followed_;
  std::vector<std::pair<int, int>> expCostDic_;  // a number of prayers, and the price that each one up to it adds

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    expCostDic_.clear();
    const std::string setting = SystemValue("ExpActivity", "AddValue");  // such as "5,10;10,20"
    // ShowExperience takes the first entry that fits, so the setting must list its numbers of
    // prayers in ascending order. Entries that don't have exactly two values are skipped.
    for (std::string_view entry : SplitList(setting, ';'))
      if (const auto values = Split(entry, ','); values.size() == 2)
        expCostDic_.emplace_back(ParseInt(values[0]), ParseInt(values[1]));
  }
  void Register() override {
    Listen(MainPlayer(), prop::PrayWelfareLastFreeTime, {this, &SupplicationUIPanel::ShowCoins});
    Listen(MainPlayer(), prop::Level, {this, &SupplicationUIPanel::ShowExperience});  // higher levels get more
  }
  void UnRegister() override { followed_.Stop(); }
  void OnEnable() override { ShowCoins(); }  // a prayer may have become free while the panel was hidden

  void InitData(int activity) {
    const auto parts = NewActivityManage::GetSubActivityInfoS(activity);
    // Set before the loop below, because RowOf reads it to tell the two parts apart.
    xmlLoader_ = FindActivity<activity_template_56Loader>(activity);
    if (!parts || parts->empty()) return;
    followed_.Begin(activity, {this, &SupplicationUIPanel::ActivityUpdateCallBack});
    for (const Ref<INewActvity>& part : *parts) {
      const auto row = RowOf(part);
      if (row && row->Type == forCoins) CoinActivity_ = part;
      if (row && row->Type == forExperience) ExpActivity_ = part;
    }
    ShowCoins();
    ShowExperience();
  }
  // A part is recognised by its activity and its key, not by its address, and the stored reference
  // is replaced before drawing. An update for a part that isn't one of these two, or without a
  // part, changes nothing.
  void ActivityUpdateCallBack(ActivityUpdateType, Ref<INewActvity> part, int) {
    const auto isIt = [&](const Ref<INewActvity>& own) {
      return own && part && own->ActivityID == part->ActivityID && own->ActivityKey == part->ActivityKey;
    };
    if (isIt(CoinActivity_)) {
      CoinActivity_ = part;
      ShowCoins();
    } else if (isIt(ExpActivity_)) {
      ExpActivity_ = part;
      ShowExperience();
    }
  }
  Row<Prayer> RowOf(const Ref<INewActvity>& part) const {
    return xmlLoader_ && part ? xmlLoader_->GetActivityRow(part->ActivityKey) : nullptr;
  }
  // With 3 allowed and 5 used, this gives "0/3" and not "-2/3".
  static std::string LeftOf(const INewActvity& part) {  // a former VIP may have used more than are allowed now
    return Format("{0}/{1}", {std::max(0, part.Total_step - part.Cur_step), part.Total_step});
  }

  // ---- prayers for silver

  void ShowCoins() {
    if (!CoinActivity_) return;
    const auto row = RowOf(CoinActivity_);
    if (row) SetLanguageTextFormat(ui.beauty1RewardCount, "activity_Pray_01", {row->RewardCount});
    const int64_t next = MainPlayer()->Get(prop::PrayWelfareLastFreeTime) + CoinIntervalTime * 1000;
    const bool isFree = next <= ServerTimeManager::GetServerTime();
    SetText(countdownText, "");
    SetActive(ui.free_supplication, isFree);
    SetActive({node, "content/beauty1/supplication"}, !isFree);
    if (isFree) return;
    SetText(ui.beauty1RewardSuplusNumber, LeftOf(*CoinActivity_));
    if (row) SetText(ui.beauty1Consume, row->speedCoin);
    // `next` is in milliseconds, but `left` arrives in seconds: 7384 gives 2 hours and 3 minutes,
    // as 7384 / 60 is 123 and 123 % 60 is 3.
    ShowTimeLeft(countdownText, next, {.onOver = {this, &SupplicationUIPanel::ShowCoins}, .write = [](int64_t left) {
      return left > 0 ? GameItemUtil::GetLanguageThenFormat("treasure_09", {left / 3600, left / 60 % 60}) : "";
    }});
  }

  // ---- prayers for experience

  void ShowExperience() {
    if (!ExpActivity_) return;
    SetText(ui.beauty2SuplusNumber, LeftOf(*ExpActivity_));
    const auto row = RowOf(ExpActivity_);
    if (!row) return;
    // The reward depends on the player's level, which is why Register also listens to that
    // property. An empty formula leaves the text as it was.
    const std::string formula =
        ConfigManager::Get<AllocationExpCfgLoader>()->GetFormula(row->RewardCount, MainPlayer()->Get(prop::Level));
    if (!formula.empty())
      SetLanguageTextFormat(ui.beauty2RewardCount, "activity_Pray_02",
          {int64_t(FormulaParserManager::CalcFormula(MainPlayer(), formula))});
    // Adds one step to the base price for each prayer already made today. With a base of 20, the
    // setting "5,10;10,20" and 7 prayers, the first five add 10 each and the next two 20 each: 20
    // + 50 + 40 = 110. Prayers past the last entry add nothing.
    int price = row->speedCoin;
    for (int i = 1; i <= ExpActivity_->Cur_step; ++i)
      if (auto step = std::ranges::find_if(expCostDic_, [&](auto& one) { return one.first >= i; });
          step != expCostDic_.end())
        price += step->second;
    SetText(ui.beauty2Consume, price);
  }

  // ---- praying

  void Pray(const Ref<INewActvity>& part, const Ref<Node>& effect) {
    constexpr int shine = 8000053;
    PlayUIEffect(shine, effect, SortTypeEnum::FRONT, true);
    NewActivityManage::GetNewActivityGift(part->ActivityID, part->ActivityKey);
  }
  void PrayForGold(const Ref<INewActvity>& part, const Ref<Node>& effect) {
    const auto row = RowOf(part);
    if (!row || part->Status == NewActivityStatus::Completed) return;
    if (MainPlayer()->Get(prop::GoldCoin) < row->speedCoin) OpenPanel("RechargePromptUIPanel");
    else Pray(part, effect);
  }
  // The free prayer needs no gold, so it skips PrayForGold and its checks.
  void OnClickCoinActivity() {
    if (CoinActivity_) Pray(CoinActivity_, coinEffect);
  }
  void OnClickCoinRich() { PrayForGold(CoinActivity_, coinEffect); }
  void OnClickExpActivity() { PrayForGold(ExpActivity_, expEffect); }
};
REGISTER(SupplicationUIPanel);
