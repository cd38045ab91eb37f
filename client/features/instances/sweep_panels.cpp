// To skip the fight of an event that the player has won before: MopUpNeedItemPanel(event, isPaoXiao) asks the player,
// MopUpMainPanel shows the rewards
#include "core/config/system_cfg.h"
#include "core/texts/numbers.h"
#include "net/patience.h"
#include "platform/widgets/toggle.h"
#include "records/events.h"
#include "services/events/event_checks.h"
#include "tables/named.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/openings/instances.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"
#include "world/instance_entry.h"

namespace {
// Reads a setting made of two numbers, so "5,20" gives 5 and 20. With fewer than two parts both
// are 0; parts after the second are ignored.
std::pair<int, int> Pair(const char* domain, const char* key) {
  const std::string value = SystemValue(domain, key);
  const auto parts = Split(value, ',');
  return parts.size() < 2 ? std::pair(0, 0) : std::pair(ParseInt(parts[0]), ParseInt(parts[1]));
}
struct Ticket {
  int thing = 0;
  std::string photo, count;  // such as "3/1", in red if the player has too few
};
// Looks up the price setting and the bag anew at each call, so the result must not be kept across
// changes of the bag. Empty if the item has no configuration.
std::optional<Ticket> TicketNow() {
  const auto [thing, count] = Pair("Sweeping", "SweepingCost");
  const auto item = GameItemUtil::GetItemMainCfg(thing);
  if (!item) return std::nullopt;
  const int64_t has = CountOf(thing);
  const std::string text = Format("{0}/{1}", {has, count});
  return Ticket{thing, item->Photo,
      has >= count ? text : Format("<color={0}>{1}</color>", {GameItemUtil::GetLanguage("words_color_2"), text})};
}

// The last sweep. The answer doesn't name the event, and until it comes the player may look at another one.
struct {
  int event = 0, level = 0;  // `level` is the player's level before the sweep, which may raise it
  bool buysMissing = false;
} asked;
// Both panels send their sweeps through here, which keeps `asked` in step with the latest request.
// Despite its name, SweepBagFull must return true for the sweep to go on. If it returns false,
// nothing is sent, `asked` keeps its values, and the callers neither close nor wait.
bool Ask(int event, int goldBosses, bool buysMissing) {
  if (!GameItemUtil::SweepBagFull(event, goldBosses)) return false;
  asked = {event, MainPlayer()->Get(prop::Level), buysMissing};
  Send(SweepEvent{.event = event, .goldBosses = goldBosses});
  return true;
}
}  // namespace

struct MopUpNeedItemPanelManifest {
  WIDGET(TriggerListener, ticket, "View2/item_bg");
  WIDGET(SImage, m_sweepIcon, "View2/item_bg/photo");
  WIDGET(SImage, m_sweepFrame, "View2/item_bg/frame");
  WIDGET(SImage, m_sweepBg, "View2/item_bg/bg");
  WIDGET(Text, m_sweepText, "View2/item_bg/num");
  WIDGET(Rect, m_view3, "View3");  // more golden lords for gold
  WIDGET(Toggle, m_toggle, "View3/gouxuan");
  WIDGET(Text, goldText, "View3/gouxuan/Label");
  WIDGET(TriggerListener, fewer, "View3/jian");
  WIDGET(Text, bossCount, "View3/Placeholder/Text");
  WIDGET(TriggerListener, more, "View3/jia");
};
// The panel is closed when the answer arrives, but still receives it.
class MopUpNeedItemPanel : public UIBase {
  HANDLER(DoExit);
  HANDLER(DoConfirm);
  HANDLER(OnToggleChange);
  MopUpNeedItemPanelManifest ui;
  OfferSweep offer_;
  // Sent with the sweep. It is 0 while the toggle is off and at least 1 while it is on.
  int curGoldBoss_ = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.ticket, {this, [] {
      if (auto ticket = TicketNow()) TipsUtil::OnlyShowTipsByID(ticket->thing);
    }});
    SetBtnClick(ui.more, {this, [this] { OnAddGoldBoss(); }});
    SetBtnClick(ui.fewer, {this, [this] { OnResBossCount(); }});
  }
  void DoExit() { Close(); }
  void DoConfirm() {
    if (Ask(offer_.event, curGoldBoss_, offer_.buysMissing)) Close();
  }
  void Register() override {
    // The answer carries the prizes and golden lords, and `asked` supplies the event and level.
    // Repeated sweeps are answered here too: MopUpMainPanel doesn't listen for EventSwept and gets
    // its new prizes by being opened again.
    Listen<EventSwept>({this, [this](const EventSwept& swept) {
      if (FindRule(asked.event))
        OpenPanel(SeeSwept{
            .prizes = swept.prizes, .event = asked.event, .goldBosses = swept.goldBosses, .level = asked.level});
    }});
    Listen(VIEW_ID_EQUIP_BAG, {this, &MopUpNeedItemPanel::ShowTicket});
  }
  void OnStart() override {
    if (Data().Count() == 0) return;
    offer_ = Given<OfferSweep>();
    if (!TicketNow()) return;
    ShowTicket();
    SetActive(ui.m_view3, offer_.hasGoldBosses);
    // Resets count, price and toggle, which could otherwise remain from the last opening.
    OnToggleChange(false);
  }
  void ShowTicket() {
    if (const auto ticket = TicketNow())
      FillSlot({ui.m_sweepIcon, ui.m_sweepBg, ui.m_sweepFrame, ui.m_sweepText}, ticket->thing, ticket->count);
  }

  // The price of that many together, not of the last one. If the setting's second number is 50,
  // three cost 150.
  static int PriceOf(int bosses) { return bosses * Pair("Mingjie", "GoldBossCost").second; }
  void OnToggleChange(bool on) {
    ui.m_toggle->SetSilently(on);
    ShowBosses(on ? 1 : 0);
  }
  // The only place that changes `curGoldBoss_`, so the number, its price and what is sent agree.
  void ShowBosses(int count) {
    curGoldBoss_ = count;
    SetText(ui.goldText, GameItemUtil::GetLanguageThenFormat("MopUpNeedItemPanel_1", {PriceOf(count)}));
    SetText(ui.bossCount, count);
  }
  void OnAddGoldBoss() {
    if (!ui.m_toggle->isOn) return;
    const int most = ParseInt(SystemValue("Mingjie", "MaxGoldBoss"));
    // With a limit of 5, a count of 4 can still rise, and 5 brings the message.
    if (curGoldBoss_ >= most) return GameItemUtil::ShowSystemMessageByLanguage("system_91000130");
    if (!GameItemUtil::ifNeedPopupRecharge(PriceOf(curGoldBoss_ + 1), false)) ShowBosses(curGoldBoss_ + 1);
  }
  void OnResBossCount() {
    if (!ui.m_toggle->isOn || curGoldBoss_ <= 1) return;
    if (CountOf(CapitalType::Gold) < PriceOf(curGoldBoss_ - 1))
      return GameItemUtil::ShowSystemMessageByLanguage("sweep_no_gold");
    ShowBosses(curGoldBoss_ - 1);
  }
};
REGISTER(MopUpNeedItemPanel);

struct MopUpMainPanelManifest {
  WIDGET(Rect, currency1, "Content/currency1");  // experience
  WIDGET(Rect, currency2, "Content/currency2");  // silver among the rewards
  WIDGET(Rect, currency3, "Content/currency3");  // essence
  WIDGET(Rect, m_content, "DropShow/Content");   // slots for all other rewards
  WIDGET(SImage, sweepImage, "View1/Text/itemtag");
  WIDGET(Text, sweepCount, "View1/Text/num");
};
// Shows the prizes of one sweep and can repeat it. Each answer opens the panel anew, so OnStart
// must clear what the sweep before has left.
class MopUpMainPanel : public UIBase {
  HANDLER(DoExit);
  HANDLER(DoSweepContinue);
  HANDLER(OnClickEvent);
  MopUpMainPanelManifest ui;
  // Prizes without a line of their own. An item's place here is the place of its slot in
  // `m_content`, which ShowItemIn, Reveal and OnClickEvent rely on.
  Things items_;
  Patience answer_{1};  // while the prizes may still arrive

  void Init() override { ReadManifest(ui); }
  void DoExit() { Close(); }
  void DoSweepContinue() {
    // Ignores further taps until OnStart ends the wait or it runs out.
    if (answer_.Lasts()) return;
    const auto given = Given<SeeSwept>();
    const Ref<RuleCfg> rule = FindRule(given.event);
    if (!rule || !RuleUtils::EventSweepCheck(*rule, asked.buysMissing)) return;
    if (Ask(given.event, given.goldBosses, asked.buysMissing)) answer_.Begin();
  }
  void OnStart() override {
    answer_.End();
    const auto given = Given<SeeSwept>();
    // Must come before GetDrops, which shows the lines for silver and essence by itself.
    for (auto& line : {ui.currency1, ui.currency2, ui.currency3}) SetActive(line, false);
    items_ = GetDrops(given.prizes);
    ShowTicket();
    const Ref<RuleCfg> rule = FindRule(given.event);
    // The level from before the sweep counts, as `given.level`. Without a rule or experience, the
    // line stays hidden.
    if (const int64_t experience =
            rule ? RuleUtils::SweptExperience(*rule, given.goldBosses, given.level, MainPlayer()) : 0)
      ShowLine(ui.currency1, GameItemUtil::FormatMoneyToString(experience, 0));
    for (auto& cell : ShowNumbered(ui.m_content, "item_{0}", int(items_.size()))) ShowItemIn(cell);
    // A routine left from the last opening would reveal the new slots too early.
    StopRoutine("reveal");
    StartRoutine(Reveal(), "reveal");
  }
  void Register() override { Listen(VIEW_ID_EQUIP_BAG, {this, &MopUpMainPanel::ShowTicket}); }
  void ShowTicket() {
    const auto ticket = TicketNow();
    if (!ticket) return;
    SetPhoto(ui.sweepImage, ticket->photo);
    SetText(ui.sweepCount, ticket->count);
  }
  static void ShowLine(const Ref<Rect>& line, const Variant& value) {
    SetActive(line, true);
    SetText({line->node, "value"}, value);
  }
  Things GetDrops(const std::string& text) {  // Doesn't add up equal items. The largest ID comes first.
    constexpr int money = Named::Silver, essence = 20280005;
    Things drops;
    // With an ordinary item 1001, "20280005,30;1001,2" shows 30 in the line for essence and
    // returns only 1001 with a count of 2. An entry that doesn't have exactly two parts is
    // skipped.
    for (std::string_view entry : Split(text, ';')) {
      const auto parts = Split(entry, ',');
      if (parts.size() != 2) continue;
      const int thing = ParseInt(parts[0]), count = ParseInt(parts[1]);
      if (thing == money) ShowLine(ui.currency2, GameItemUtil::FormatMoneyToString(count, 0));
      else if (thing == essence) ShowLine(ui.currency3, count);
      else drops.emplace_back(thing, count);
    }
    std::ranges::sort(drops, std::greater(), &ThingCount::thing);
    return drops;
  }
  void ShowItemIn(const Ref<Node>& cell) {
    cell->SetActive(false);
    const auto [thing, count] = items_[size_t(cell->SiblingIndex())];
    const ItemLook look = FindLook(thing);
    if (look.photo.empty()) return;
    FillSlot({cell, "icon", "bj", "frame", "value"}, look, GameItemUtil::FormatMoneyToString(count, 2));
    SetText({cell, "name"}, GetLanguageText("name_" + std::to_string(thing)));
  }
  Routine Reveal() {
    // The row can hold more slots than this sweep has prizes; those beyond stay untouched. The
    // fifth slot appears after about one second.
    for (int i = 0; i < std::min(ui.m_content->node->ChildCount(), int(items_.size())); ++i) {
      co_await Seconds(0.2f);
      ui.m_content->node->Child(i)->SetActive(true);
    }
  }
  void OnClickEvent(int, Ref<Node> cell) {
    // A negative place becomes a huge number through the cast, so the one comparison below rejects
    // it too.
    const auto index = size_t(PlaceInRow(ui.m_content, cell));
    if (index < items_.size()) TipsUtil::OnlyShowTipsByID(items_[index].thing);
  }
};
REGISTER(MopUpMainPanel);

struct SweepItemCellManifest {
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(Text, value);
  WIDGET(Text, name);
};
class SweepItemCell : public CellOf<SweepItemCellManifest> {
  void Reset() override {
    for (auto& text : {ui.name, ui.value}) SetText(text, "");
    LoopViewPoolCell::Reset();
  }
};
REGISTER(SweepItemCell);
