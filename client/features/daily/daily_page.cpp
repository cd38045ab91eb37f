/*
 * Carries what both lists of daily activities share: the bar of vitality with its prize boxes, the
 * offline time and the explanations. InitActiveAward copies the prize records into awards_, sorted
 * by vitality, and ShowBox draws each box and notes its item. DoClickAward relies on that order to
 * get from a tapped box to its prize. Derived panels must call Init and Register of this class
 * from their own, and InitActiveAward when they start.
 */
#include "features/daily/daily_page.h"

#include "behaviour/links/hyperlink_manager.h"
#include "core/open_with.h"
#include "core/texts/numbers.h"
#include "net/network_manager.h"
#include "properties/daily.h"
#include "tables/items.h"
#include "ui/effects/ui_effect.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

void DailyPage::Init() {
  ReadManifest(ui);
  FollowRedPoints(node);
  SetBtnClick(ui.calendar, {this, [] { OpenPanel("CalendarMainUIPanel"); }});
}
void DailyPage::Register() { Listen<VitalityPrizes>(MainPlayer(), {this, &DailyPage::InitActiveAward}); }

// ---- the bar of vitality, with its value before the boxes

void DailyPage::InitActiveAward() {
  awards_.clear();
  for (const VitalityPrizes& prize : VitalityPrizes::Of(MainPlayer())) awards_.push_back({prize.vitality, prize.state});
  std::ranges::sort(awards_, {}, &Award::vitality);
  const Ref<Node> boxes = ui.boxes->node;
  // Child 0 shows the current value, so the boxes begin at child 1 and awards_[0] belongs to child
  // 1.
  for (size_t i = 0; auto& box : ShowChildren(boxes, int(awards_.size()), 1)) ShowBox(box, awards_[i++]);

  constexpr int beyond = 30;  // the bar ends a little after the last box
  const int value = MainPlayer()->Get(prop::ActiveValue), top = awards_.empty() ? 0 : awards_.back().vitality;
  SetText({boxes, "0/Text"}, value);
  // With the last box at 100 and a value of 65, the bar stands at 65 / (100 + 30) = 0.5. Without
  // prizes it is empty.
  SetSlider(ui.bar, top >= 1 ? float(value) / float(top + beyond) : 0);
}
void DailyPage::ShowBox(const Ref<Node>& box, Award& award) {
  constexpr int glow = 8000068;
  SetActive({box, "get"}, award.state == VitalityPrizes::Claimed);
  if (award.state == VitalityPrizes::Claimable) PlayUIEffect(glow, {box, "effect"});
  else StopUIEffect(glow, {box, "effect"});
  const auto row = ConfigManager::Get<ActiveAwardCfgLoader>()->GetConfig(award.vitality);
  const auto thing = row ? GameItemUtil::GetItemMainCfg(row->ItemCfgID) : nullptr;
  if (!thing) return;
  // Kept for OnWaitingAward. Without a config row or an item it stays 0, the default.
  award.thing = row->ItemCfgID;
  SetPhoto({box, "icon"}, thing->Photo);
}
void DailyPage::DoClickAward(int, Ref<Node> box) {
  // Undoes the shift by one from InitActiveAward; a tap on the value itself gives -1 and is
  // ignored.
  const int index = PlaceInRow(ui.boxes, box) - 1;
  if (index < 0 || index >= int(awards_.size())) return;
  const Award& award = awards_[size_t(index)];
  if (award.state == VitalityPrizes::Waits) OnWaitingAward(award.thing);
  if (award.state != VitalityPrizes::Claimable) return;
  SetActive({node->Parent(), "ModelGetPanel"}, true);
  Send(TakeVitalityPrize{award.vitality});
}

// The vitality that an activity gives, as "got/possible". `style` 1 gives all of it at the end.
std::string DailyPage::VitalityOf(int style, int value, int total, int done, int flag) {
  // For value 10, total 3 and done 2, style 1 gives "0/10" until the activity is done for today
  // and then "10/10"; any other style gives "20/30".
  const bool atOnce = style == 1;
  return Format(
      "{0}/{1}", {atOnce ? (flag == DoneForToday ? value : 0) : value * done, atOnce ? value : value * total});
}

// ---- offline hunting and explanations

std::string DailyPage::OffLineTime() {
  const int minutes = MainPlayer()->Get(prop::OffLineTime);
  return minutes > 0 ? GameTools::FormatTimeByMinute(minutes) : "0" + GameItemUtil::GetLanguage("system_91000065");
}
void DailyPage::AddGuaJiTime() {
  constexpr int toMoreTime = 17000004;
  HyperlinkManager::BeginHyperlink(toMoreTime);
}
void DailyPage::HideDot(const Ref<Rect>& dot) {
  // The rename comes even while the dot is hidden, so that a path ending in "redPoint" can reach
  // it later.
  if (dot) dot->node->name = "redPoint";  // red points find it by this name
  SetActive(dot, false);
}
void DailyPage::Explain(const Ref<Node>& button) {
  const int activity = KeyOf(button);
  if (ConfigManager::Get<ActiveShowCfgLoader>()->GetConfig(activity))
    OpenWith("ActivityTipsPanel", "InitInformation", {activity});
}
