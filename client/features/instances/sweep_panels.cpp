// To go through an event that was won before without a fight: MopUpNeedItemPanel(event, isPaoXiao) asks,
// MopUpMainPanel shows what it has brought
#include "core/config/system_cfg.h"
#include "core/texts/numbers.h"
#include "platform/widgets/toggle.h"
#include "records/events.h"
#include "services/events/event_checks.h"
#include "tables/named.h"
#include "ui/items/consume_helper.h"
#include "ui/items/item_slot.h"
#include "ui/openings/instances.h"
#include "ui/panel.h"
#include "world/instance_entry.h"

namespace {
std::pair<int, int> Pair(const char* domain, const char* key) {
  const std::string value = SystemValue(domain, key);
  const auto parts = Split(value, ',');
  return parts.size() < 2 ? std::pair(0, 0) : std::pair(ParseInt(parts[0]), ParseInt(parts[1]));
}
void ShowTickets(const Ref<Rect>& cost) {
  const auto [ticket, count] = Pair("Sweeping", "SweepingCost");
  if (!GameItemUtil::GetItemMainCfg(ticket)) return;
  const int64_t has = CountOf(ticket);
  const std::string text = Format("{0}/{1}", {has, count});
  ShowItem(SlotsOf(cost->node, 1).front(), FindLook(ticket),
      has >= count ? text : Format("<color={0}>{1}</color>", {GameItemUtil::GetLanguage("words_color_2"), text}));
}

int levelThen = 0;  // his level when he asked: he may have risen by it
bool Ask(int event, int goldBosses) {
  if (!GameItemUtil::SweepBagFull(event, goldBosses)) return false;
  levelThen = MainPlayer()->Get(prop::Level);
  Send(SweepEvent{.event = event, .goldBosses = goldBosses});
  return true;
}
}  // namespace

struct MopUpNeedItemPanelManifest {
  WIDGET(Rect, cost);
  WIDGET(Rect, goldBosses);  // more of them, for gold
  WIDGET(Toggle, wantsMore);
  WIDGET(Text, goldText);
  WIDGET(Text, bossCount);
};
// It has closed when the answer comes, and hears it all the same.
class MopUpNeedItemPanel : public UIBase {
  HANDLER(DoExit);
  HANDLER(DoConfirm);
  HANDLER(OnToggleChange);
  HANDLER(OnAddGoldBoss);
  HANDLER(OnResBossCount);
  MopUpNeedItemPanelManifest ui;
  int m_eventID = 0, curGoldBoss = 0;

  void Init() override { ReadManifest(ui); }
  void DoExit() { Close(); }
  void DoConfirm() {
    if (Ask(m_eventID, curGoldBoss)) Close();
  }
  void Register() override {
    Listen<EventSwept>({this, [this](const EventSwept& swept) {
      if (FindRule(m_eventID))
        OpenPanel(
            SeeSwept{.prizes = swept.prizes, .event = m_eventID, .goldBosses = swept.goldBosses, .level = levelThen});
    }});
  }
  void OnStart() override {
    const auto given = Given<OfferSweep>();
    m_eventID = given.event;
    SetActive(ui.goldBosses, given.hasGoldBosses);
    ShowTickets(ui.cost);
    ui.wantsMore->isOn = false;
    OnToggleChange(false);
  }

  static int PriceOf(int bosses) { return bosses * Pair("Mingjie", "GoldBossCost").second; }
  void OnToggleChange(bool on) { ShowBosses(on ? 1 : 0); }
  void ShowBosses(int count) {
    curGoldBoss = count;
    SetText(ui.goldText, GameItemUtil::GetLanguageThenFormat("MopUpNeedItemPanel_1", {PriceOf(count)}));
    SetText(ui.bossCount, count);
  }
  void OnAddGoldBoss() {
    if (!ui.wantsMore->isOn) return;
    const int most = ParseInt(SystemValue("Mingjie", "MaxGoldBoss"));
    if (curGoldBoss >= most) return GameItemUtil::ShowSystemMessageByLanguage("system_91000130");
    if (!GameItemUtil::ifNeedPopupRecharge(PriceOf(curGoldBoss + 1), false)) ShowBosses(curGoldBoss + 1);
  }
  void OnResBossCount() {
    if (!ui.wantsMore->isOn || curGoldBoss <= 1) return;
    if (CountOf(CapitalType::Gold) < PriceOf(curGoldBoss - 1))
      return GameItemUtil::ShowSystemMessageByLanguage("sweep_no_gold");
    ShowBosses(curGoldBoss - 1);
  }
};
REGISTER(MopUpNeedItemPanel);

struct MopUpMainPanelManifest {
  WIDGET(Text, expText);
  WIDGET(Text, currency2);  // money among the prizes,
  WIDGET(Text, currency3);  // and fame
  WIDGET(Rect, drops);
  WIDGET(Rect, cost);
};
class MopUpMainPanel : public UIBase {
  HANDLER(DoExit);
  HANDLER(DoSweepContinue);
  MopUpMainPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void DoExit() { Close(); }
  void DoSweepContinue() {
    const auto given = Given<SeeSwept>();
    const Ref<RuleCfg> rule = FindRule(given.event);
    if (rule && RuleUtils::EventSweepCheck(*rule, true)) Ask(given.event, given.goldBosses);
  }
  void OnStart() override {
    const auto given = Given<SeeSwept>();
    const Ref<RuleCfg> rule = FindRule(given.event);
    const int64_t experience = rule ? RuleUtils::SweptExperience(*rule, given.goldBosses, given.level) : 0;
    SetText(ui.expText, experience > 0 ? GameItemUtil::FormatMoneyToString(experience, 0) : "");
    const Things drops = GetDrops(given.prizes);
    const auto slots = SlotsOf(ui.drops->node, int(drops.size()));
    for (size_t i = 0; i < slots.size() && i < drops.size(); ++i) {
      const auto [thing, count] = drops[i];
      ShowItem(slots[i], FindLook(thing), GameItemUtil::FormatMoneyToString(count, 2));
      SetText({slots[i], "name"}, GetLanguageText("name_" + std::to_string(thing)));
    }
    StopRoutine("reveal");
    StartRoutine(Reveal(slots), "reveal");
    ShowTickets(ui.cost);
  }
  Things GetDrops(const std::string& text) {  // each stands alone, also when it comes twice; the largest id first
    constexpr int first = Named::Silver, second = 20280005;
    SetText(ui.currency2, "");
    SetText(ui.currency3, "");
    Things drops;
    for (std::string_view entry : Split(text, ';')) {
      const auto parts = Split(entry, ',');
      if (parts.size() != 2) continue;
      const int thing = ParseInt(parts[0]), count = ParseInt(parts[1]);
      if (thing == first) SetText(ui.currency2, GameItemUtil::FormatMoneyToString(count, 0));
      else if (thing == second) SetText(ui.currency3, count);
      else drops.emplace_back(thing, count);
    }
    std::ranges::sort(drops, std::greater(), &ThingCount::thing);
    return drops;
  }
  void Register() override {
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] { ShowTickets(ui.cost); }});
  }
  static Routine Reveal(std::vector<Ref<Node>> slots) {
    for (auto& slot : slots) slot->SetActive(false);
    for (auto& slot : slots) {
      co_await Seconds(0.2f);
      slot->SetActive(true);
    }
  }
};
REGISTER(MopUpMainPanel);
