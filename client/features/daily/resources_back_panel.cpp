#include "net/network_manager.h"
#include "platform/widgets/toggle.h"
#include "records/daily.h"
#include "records/vip.h"
#include "services/tasks/task_prizes.h"
#include "services/vip.h"
#include "tables/events_of_day.h"
#include "tables/named.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/consume_helper.h"
#include "ui/lists/chosen_rows.h"
#include "ui/openings/daily.h"
#include "ui/panel.h"

namespace {
using enum CapitalType;

struct Left {
  int times = 0, vipTimes = 0;
};
Left LeftOf(const MissedActivities& row, const ResourceBack& prizes) {
  const bool isVip = VipInfoManager::IsVipVaild() && prizes.VIPLimitAdd > 0;
  return {row.times, isVip ? std::max(0, row.vipTimes - row.vipUsed) : 0};
}
std::string LeftText(const Left& left) {
  return left.vipTimes > 0 ? GameItemUtil::GetLanguageThenFormat("event_ui_02", {left.times, left.vipTimes})
                           : GameItemUtil::GetLanguageThenFormat("event_ui_01", {left.times});
}
int OwnLevel() { return MainPlayer()->Get(prop::Level); }
}  // namespace

struct ResourceBackCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, findName);         // how often
  WIDGET(Rect, equips);           // what comes back
  WIDGET(SImage, coin);
  WIDGET(Text, coinSpend);        // for once
  WIDGET(TriggerListener, findbtn);
  WIDGET(Rect, retrivePhoto);     // it has all come back
  WIDGET(Rect, cloneDetailText);  // for gold he may go there once more, too
};
class ResourceBackCell : public CellOf<ResourceBackCellManifest> {};
REGISTER(ResourceBackCell);

struct ResourcesBackPanelManifest {
  WIDGET(LoopVerticalScrollView, m_resourceLVSV, ResourceBackCell);
  WIDGET(Toggle, m_gold);
  WIDGET(Toggle, m_coin);
  WIDGET(TriggerListener, findAll);
};

// What the player has missed yesterday, and what it brings when he makes up for it: for gold, or less for silver.
class ResourcesBackPanel : public UIBase {
  HANDLER(OnClickFindButton);
  HANDLER(OnClickFindAllButton);
  HANDLER(OnClickExplin);

  ResourcesBackPanelManifest ui;
  ChosenRows<MissedActivities, &MissedActivities::activity> rows;

  static Row<ResourceBack> PrizesOf(const MissedActivities& row) {
    return ConfigManager::Get<ResourceBackCfgLoader>()->GetActivenName(std::to_string(row.activity));
  }
  bool ForGold() const { return !ui.m_coin->isOn; }

  void Init() override {
    ReadManifest(ui);
    rows.Use(ui.m_resourceLVSV, {this, &ResourcesBackPanel::ShowRow});
    for (auto& currency : {ui.m_gold, ui.m_coin}) currency->changed.Add({this, [this](bool) { rows.Show(); }});
  }
  void OnStart() override { rows.Open(InOrder()); }
  void Register() override {
    Listen<MissedActivities>(MainPlayer(), {this, &ResourcesBackPanel::ShowAgain});
    Listen<VipLimits>(MainPlayer(), {this, &ResourcesBackPanel::ShowAgain});
    Listen(MainPlayer(), prop::Level, {this, &ResourcesBackPanel::ShowAgain});
    Listen<MissedBroughtBack>({this, &ResourcesBackPanel::PlayGetItemAnim});
  }
  void ShowAgain() {
    rows.Show(InOrder());
    ClosePanel("RetrieveNumberPanel");  // it counts what was left before
  }

  // What has come back already stands below the rest.
  static std::vector<MissedActivities> InOrder() {
    constexpr int neverBack = 8001064;
    std::vector<MissedActivities> all;
    for (const MissedActivities& row : MissedActivities::Of(MainPlayer()))
      if (row.listed == 1 && row.activity != neverBack && PrizesOf(row)) all.push_back(row);
    std::ranges::stable_sort(all, {}, [](const MissedActivities& row) { return !IsLeft(row); });
    return all;
  }
  static bool IsLeft(const MissedActivities& row) {
    const Left left = LeftOf(row, *PrizesOf(row));
    return left.times + left.vipTimes > 0;
  }

  void ShowRow(Ref<LoopViewPoolCell> cell, const MissedActivities& row) {
    auto& its = cell.As<ResourceBackCell>()->ui;
    const ResourceBack& prizes = *PrizesOf(row);
    const Left left = LeftOf(row, prizes);
    const bool isLeft = IsLeft(row), isForVips = isLeft && left.times == 0;  // the next one
    SetText(its.name, GetLanguageText(prizes.Language));
    const bool isOfUse = prizes.IsOfUse(ForGold(), OwnLevel());
    SetText(its.findName, !isLeft ? "" : isOfUse ? LeftText(left) : GetLanguageText("missed_experience"));
    SetActive(its.findbtn, isLeft && isOfUse);
    SetActive(its.retrivePhoto, !isLeft);
    SetPhoto(its.coin, isOfUse ? GameItemUtil::GetCapitalPhoto(int(ForGold() ? Gold : Silver)) : "");
    SetText(its.coinSpend, isOfUse ? std::to_string(prizes.Price(ForGold(), !isForVips, isForVips)) : "");
    SetActive(its.cloneDetailText, ForGold() && prizes.IsCopy > 0);
    ShowPrizes(its.equips->node, prizes);
  }
  void ShowPrizes(const Ref<Node>& slots, const ResourceBack& prizes) {
    const int formula = prizes.Formula(ForGold(), OwnLevel());
    Things things;
    if (ForGold() && prizes.GoldCoin > 0) things.emplace_back(Silver, prizes.GoldCoin);
    for (const DropItem& item : prizes.Items(ForGold())) things.emplace_back(item);
    const auto places = SlotsOf(slots, int(things.size()) + int(formula > 0));
    size_t place = 0;
    if (formula > 0)
      ShowItem(places[place++], ItemLook{.photo = "experience", .color = 2},
          GameItemUtil::FormatMoneyToString(TaskExperience(formula), 0));
    for (const ThingCount& thing : things) ShowItem(places[place++], thing.thing, thing.count);
  }

  void OnClickFindButton(int, Ref<Node> button) {
    const auto* row = rows.At(button);
    if (!row) return;
    const ResourceBack& prizes = *PrizesOf(*row);
    const Left left = LeftOf(*row, prizes);
    OpenPanel(
        MakeUpFor{.activity = row->activity, .forGold = ForGold(), .times = left.times, .vipTimes = left.vipTimes});
  }

  int64_t TotalCost() const {
    int64_t total = 0;
    for (const MissedActivities& row : rows.Rows()) {
      const Left left = LeftOf(row, *PrizesOf(row));
      if (PrizesOf(row)->IsOfUse(ForGold(), OwnLevel()))
        total += PrizesOf(row)->Price(ForGold(), left.times, left.vipTimes);
    }
    return total;
  }
  void OnClickFindAllButton(int, Ref<Node>) {
    if (TotalCost() < 1) return GameItemUtil::ShowSystemMessageByLanguage("system_ui_auto_1688");
    const char* question = ForGold() ? "system_91000362" : "system_91000361";
    GameItemUtil::CommonMessage(
        {this, [this, forGold = ForGold()] { forGold ? SureFindAllGold() : SureFindAllSilver(); }}, {},
        GameItemUtil::GetLanguageThenFormat(question, {TotalCost()}));
  }
  void SureFindAllSilver() {
    if (CountOf(Silver) < TotalCost()) OpenPanel("RechargeSilverPromptUIPanel");
    else Send(BringBackAllMissed{false});
  }
  void SureFindAllGold() {
    const int64_t total = TotalCost(), bound = CountOf(BoundGold);
    if (bound >= total) return Send(BringBackAllMissed{true});
    if (bound + CountOf(Gold) < total) {
      OpenPanel("RechargePromptUIPanel");
      return;
    }
    GameItemUtil::CommonMessage({this, [] { Send(BringBackAllMissed{true}); }}, {}, GetLanguageText("system_91000179"));
  }

  void PlayGetItemAnim(const MissedBroughtBack& back) {
    const auto prizes = PrizesOf(MissedActivities::Of(MainPlayer())[back.row]);
    if (prizes && ForGold() && prizes->GoldCoin > 0) CallPanel("ModelGetPanel", "AddItemShow", {Named::Silver});
    if (prizes)
      for (const DropItem& item : prizes->Items(ForGold())) CallPanel("ModelGetPanel", "AddItemShow", {item.ItemID});
  }
  void OnClickExplin(int, Ref<Node>) { Explain(GetLanguageText("text_ui_payback")); }
};
REGISTER_AS(ResourcesBackPanel, "ResourceBackPanel");

struct RetrieveNumberPanelManifest {
  WIDGET(Slider, UsingSlider);
  WIDGET(Text, UsingText);
  WIDGET(Text, retriveName);
  WIDGET(Text, retrieveCount);
  WIDGET(Text, totalCost);
  WIDGET(TriggerListener, sureBtn);
};

// How often the player makes up for something. Opened with the activity, whether it is for gold, how often he may, and
// how much more often as a VIP.
class RetrieveNumberPanel : public UIBase {
  HANDLER(OnSliderChange);
  HANDLER(AddUse);
  HANDLER(Reduce);

  RetrieveNumberPanelManifest ui;
  Row<ResourceBack> prizes;
  bool forGold = false;
  Left left;
  int selectCount = 1;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.sureBtn, {this, &RetrieveNumberPanel::BuyRrteive});
  }
  void OnStart() override {
    const auto given = Given<MakeUpFor>();
    forGold = given.forGold;
    left.times = given.times;
    left.vipTimes = given.vipTimes;
    prizes = ConfigManager::Get<ResourceBackCfgLoader>()->GetActivenName(std::to_string(given.activity));
    if (!prizes || Most() < 1) return Close();
    SetText(ui.retriveName, GetLanguageText(prizes->Language));
    SetText(ui.retrieveCount, LeftText(left));
    ui.UsingSlider->minValue = 1;
    ui.UsingSlider->maxValue = float(Most());
    SetActive(ui.UsingSlider, Most() > 1);
    Select(left.times > 0 ? left.times : left.vipTimes);
  }
  void Register() override {
    for (const char* purse : {"BindGoldCoin", "GoldCoin"})
      Listen(MainPlayer(), purse, {this, [this] { Select(selectCount); }});
  }
  int Most() const { return left.times + left.vipTimes; }

  int64_t Price() const {
    const int own = std::min(selectCount, left.times);
    return prizes->Price(forGold, own, selectCount - own);
  }
  void Select(int count) {
    selectCount = std::clamp(count, 1, Most());
    ui.UsingSlider->SetSilently(float(selectCount));
    SetText(ui.UsingText, selectCount);
    const int64_t price = Price();
    SetText(ui.totalCost,
        !forGold ? GameItemUtil::GetLanguageThenFormat("event_ui_05", {price, prizes->CoinSpend})
            : left.vipTimes > 0
            ? GameItemUtil::GetLanguageThenFormat("event_ui_06", {price, prizes->GoldSpend, prizes->VIPGoldSpend})
            : GameItemUtil::GetLanguageThenFormat("event_ui_04", {price, prizes->GoldSpend}));
  }
  void BuyRrteive(int, Ref<Node>) {
    const auto send = [this] {
      Send(BringBackMissed{.activity = ParseInt(prizes->ActiveName), .forGold = forGold, .times = selectCount});
      Close();
    };
    if (!forGold || CountOf(BoundGold) >= Price()) return send();
    GameItemUtil::CommonMessage({this, send}, {}, GetLanguageText("system_91000179"));
  }
  void OnSliderChange(float value) { Select(int(std::nearbyint(value))); }
  void AddUse(int, Ref<Node>) { Select(selectCount + 1); }
  void Reduce(int, Ref<Node>) { Select(selectCount - 1); }
};
REGISTER(RetrieveNumberPanel);
