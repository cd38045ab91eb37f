// To go through an event that was won before without a fight: MopUpNeedItemPanel(event, isPaoXiao) asks,
// MopUpMainPanel shows what it has brought
#include "core/config/system_cfg.h"
#include "records/events.h"
#include "services/events/event_checks.h"
#include "ui/items/consume_helper.h"
#include "ui/openings/instances.h"
#include "ui/panel.h"
#include "world/instance_entry.h"

namespace {
std::pair<int, int> Pair(const char* domain, const char* key) {
  const std::string value = SystemValue(domain, key);
  const auto parts = Split(value, ',');
  return parts.size() < 2 ? std::pair(0, 0) : std::pair(ParseInt(parts[0]), ParseInt(parts[1]));
}
Things CostOf(int goldBosses) {
  const auto [ticket, count] = Pair("Sweeping", "SweepingCost");
  Things cost{{ticket, count}};
  if (goldBosses > 0)
    cost.emplace_back(CapitalType::Gold, int64_t(goldBosses) * Pair("Mingjie", "GoldBossCost").second);
  return cost;
}

// The answer may come when no panel is there any more.
class Sweeps : public ManagerTemplate<Sweeps> {
 public:
  static void Ask(int event, int goldBosses) {
    if (!GameItemUtil::SweepBagFull(event, goldBosses)) return;
    Instance()->event_ = event;
    Instance()->level_ = MainPlayer()->Get(prop::Level);
    Send(SweepEvent{.event = event, .goldBosses = goldBosses});
  }

 private:
  void InitManager() override {
    messages_.Listen<EventSwept>({this, [this](const EventSwept& swept) {
      OpenPanel(SeeSwept{.prizes = swept.prizes, .event = event_, .goldBosses = swept.goldBosses, .level = level_});
    }});
  }
  Subscriptions messages_;
  int event_ = 0, level_ = 0;  // his level when he asked: he may have risen by it
};
REGISTER(Sweeps);
}  // namespace

struct MopUpNeedItemPanelManifest {
  WIDGET(Rect, cost);
  WIDGET(Rect, goldBosses);  // more of them, for gold
  WIDGET(Text, bossCount);
  WIDGET(TriggerListener, confirm);
};
class MopUpNeedItemPanel : public UIBase {
  HANDLER(OnAddGoldBoss);
  HANDLER(OnResBossCount);
  MopUpNeedItemPanelManifest ui;
  int m_eventID = 0, curGoldBoss = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.confirm, {this, [this](int, Ref<Node>) {
      Sweeps::Ask(m_eventID, curGoldBoss);
      Close();
    }});
  }
  void OnStart() override {
    const auto given = Given<OfferSweep>();
    m_eventID = given.event;
    curGoldBoss = 0;
    SetActive(ui.goldBosses, given.hasGoldBosses);
    ShowPrice();
  }
  void ShowPrice() {
    SetText(ui.bossCount, std::to_string(curGoldBoss));
    ShowCost(ui.cost, CostOf(curGoldBoss));
  }
  void OnAddGoldBoss() {
    const int most = ParseInt(SystemValue("Mingjie", "MaxGoldBoss"));
    if (curGoldBoss >= most) return GameItemUtil::ShowSystemMessageByLanguage("system_91000130");
    if (GameItemUtil::ifNeedPopupRecharge((curGoldBoss + 1) * Pair("Mingjie", "GoldBossCost").second, false)) return;
    ++curGoldBoss;
    ShowPrice();
  }
  void OnResBossCount() {
    if (curGoldBoss > 0) {
      --curGoldBoss;
      ShowPrice();
    }
  }
};
REGISTER(MopUpNeedItemPanel);

struct MopUpMainPanelManifest {
  WIDGET(Text, expText);
  WIDGET(Rect, drops);
  WIDGET(Rect, cost);
  WIDGET(TriggerListener, again);
};
class MopUpMainPanel : public UIBase {
  MopUpMainPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.again, {this, [this](int, Ref<Node>) {
      const auto given = Given<SeeSwept>();
      const Ref<RuleCfg> rule = FindRule(given.event);
      if (rule && RuleUtils::EventSweepCheck(*rule, false)) Sweeps::Ask(given.event, given.goldBosses);
    }});
  }
  void OnStart() override {
    const auto given = Given<SeeSwept>();
    const Ref<RuleCfg> rule = FindRule(given.event);
    const int64_t experience = rule ? RuleUtils::SweptExperience(*rule, given.goldBosses, given.level) : 0;
    SetText(ui.expText, experience > 0 ? GameItemUtil::FormatMoneyToString(experience, 0) : "");
    Things drops = GameItemUtil::AnalyseItemString(given.prizes);
    std::ranges::sort(drops, std::greater(), &ThingCount::thing);  // money last
    ShowItems(ui.drops, drops);
    StopRoutine("reveal");
    StartRoutine(Reveal(SlotsOf(ui.drops->node, int(drops.size()))), "reveal");
    ShowAgain();
  }
  void Register() override {
    for (const char* count : {EventCounts::Record, EntriesOfThings::Record, "StageTempleCount", "FactionCloneCount"})
      Listen(MainPlayer(), count, {this, &MopUpMainPanel::ShowAgain});
  }
  void ShowAgain() { ShowCost(ui.cost, CostOf(Given<SeeSwept>().goldBosses)); }
  static Routine Reveal(std::vector<Ref<Node>> slots) {
    for (auto& slot : slots) slot->SetActive(false);
    for (auto& slot : slots) {
      co_await Seconds(0.2f);
      slot->SetActive(true);
    }
  }
};
REGISTER(MopUpMainPanel);
