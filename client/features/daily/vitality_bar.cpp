/*
 * Draws the day's vitality as a bar with a prize box at each threshold, and claims a prize when
 * its box is tapped. Show rebuilds everything from the player's records whenever the prizes or the
 * vitality change. A tapped box is matched to its prize by its position among its siblings, so the
 * boxes and prizes_ must stay in the same order.
 */
#include "net/network_manager.h"
#include "net/subscriptions.h"
#include "properties/daily.h"
#include "records/daily.h"
#include "tables/daily_activities.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/panels/ui_base.h"
#include "ui/widgets/node_looks.h"

// The vitality of the day, and over it a box at each amount that earns something. It shows and claims them by itself,
// wherever a sheet has the part "vitality".
class VitalityBar : public Component {
  Subscriptions changes_;
  std::vector<VitalityPrizes> prizes_;

  void OnEnable() override {
    // A component can be enabled more than once; without this, each time would add another pair of
    // listeners.
    changes_.EndAll();
    changes_.Listen<VitalityPrizes>(MainPlayer(), {this, &VitalityBar::Show});
    changes_.Listen(MainPlayer(), prop::ActiveValue, {this, &VitalityBar::Show});
    Show();
  }

  void Show() {
    prizes_.clear();
    for (const VitalityPrizes& prize : VitalityPrizes::Of(MainPlayer())) prizes_.push_back(prize);
    // Ascending order makes back() the highest threshold, from which the end of the bar is
    // derived.
    std::ranges::sort(prizes_, {}, &VitalityPrizes::vitality);
    constexpr int beyond = 30;  // the bar goes on a little after the last box
    // With a highest prize at 120 the bar ends at 150: a vitality of 75 fills half of it, and the
    // box for 60 sits at 0.4.
    const float end = prizes_.empty() ? 0 : float(prizes_.back().vitality + beyond);
    const int value = MainPlayer()->Get(prop::ActiveValue);
    SetText({node, "value"}, value);
    SetSlider({node, "Slider"}, end > 0 ? std::min(1.0f, float(value) / end) : 0);
    const auto boxes = ShowChildren(node->FindBelow("Active"), int(prizes_.size()));
    for (size_t i = 0; i < boxes.size(); ++i) {
      const Ref<Rect> place = boxes[i]->GetRect();
      const float share = float(prizes_[i].vitality) / end;
      // Equal minimum and maximum anchors pin the box to a share of the bar, so it keeps its place
      // at any width.
      place->SetAnchors({share, 0.5f}, {share, 0.5f});
      place->SetAnchoredPosition({0, 0});
      ShowBox(boxes[i], prizes_[i]);
    }
  }
  void ShowBox(const Ref<Node>& box, const VitalityPrizes& prize) {
    constexpr int glow = 8000068;
    TriggerListener::Get(box)->AddListener(PointerKind::Click, {this, &VitalityBar::DoClickAward});
    if (auto row = ConfigManager::Get<ActiveAwardCfgLoader>()->GetConfig(prize.vitality))
      ShowItem(box->FindBelow("item"), row->ItemCfgID, row->ItemAmount);
    SetText(box->FindBelow("at"), prize.vitality);
    SetActive(box->FindBelow("get"), prize.state == VitalityPrizes::Claimed);
    if (prize.state == VitalityPrizes::Claimable) {
      PlayUIEffect(glow, box->FindBelow("effect"));
    } else {
      // Stopped explicitly, or a glow started by an earlier Show could outlast the claim.
      StopUIEffect(glow, box->FindBelow("effect"));
    }
  }

  void DoClickAward(int, Ref<Node> box) {
    const size_t index = size_t(box->SiblingIndex());
    if (index >= prizes_.size()) return;
    const VitalityPrizes& prize = prizes_[index];
    auto row = ConfigManager::Get<ActiveAwardCfgLoader>()->GetConfig(prize.vitality);
    // Only a request goes out here; the box changes once the record does and Show runs again. A
    // claimed box ignores the tap.
    if (prize.state == VitalityPrizes::Claimable) Send(TakeVitalityPrize{prize.vitality});
    else if (row && prize.state == VitalityPrizes::Waits) TipsUtil::OnlyShowTipsByID(row->ItemCfgID);
  }
};
REGISTER(VitalityBar);
