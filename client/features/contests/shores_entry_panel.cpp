/*
 * Previews the rewards of a battle and sends the request to join it. At the start it goes through
 * the reward tiers, takes the row of each that fits the player's RuneSchedule, and gives every new
 * item the next slot. A slot's number is also the item's index in the list, which is how a tap
 * finds the right tips. Joining ends in a message instead if the event is out of its time.
 */
#include "records/events.h"
#include "tables/contests.h"
#include "tables/drops.h"
#include "tables/event_shows.h"
#include "tables/items.h"
#include "tables/named.h"
#include "tables/rules.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct FairyMagicComBatMainPanelManifest {
  WIDGET(TriggerListener, m_escBtn);
  WIDGET(TriggerListener, m_goBtn);
  WIDGET(TriggerListener, m_rankAwardBtn);
  WIDGET(Rect, m_award);  // "item_0" and so on
};

// Lets players enter the battle of two camps, and shows the rewards for points. Each item appears once.
class FairyMagicComBatMainPanel : public UIBase {
  HANDLER(OnClickEvent);

  FairyMagicComBatMainPanelManifest ui;
  int event_ = 0;
  std::vector<int> itemIdList_;  // the item in each slot

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_escBtn, {this, [] { ClosePanel("FairyMagicComBatMainPanel"); }});
    SetBtnClick(ui.m_rankAwardBtn, {this, [] { OpenPanel("FairyMagicRankAwardPanel"); }});
    SetBtnClick(ui.m_goBtn, {this, &FairyMagicComBatMainPanel::OnGo});
  }
  void OnStart() override {
    event_ = ParseInt(ConfigManager::Get<CommonEventShowLoader>()->GetConfig("FairyMagicComBatMainPanel"));
    itemIdList_.clear();
    bool hasExperience = false;
    for (auto& [score, tier] : ConfigManager::Get<XianmoPrizeCfgLoader>()->Data()) {
      const auto row = XianmoPrizeCfgLoader::For(tier, MainPlayer()->Get(prop::RuneSchedule));
      if (!row) continue;
      // Only remembered here, so that experience from several tiers still takes a single slot,
      // after all the items.
      hasExperience |= row->ExpID > 0;
      if (const auto items = ConfigManager::Get<CommonEventDropCfgLoader>()->GetDropItems(row->CommonDropID))
        for (const DropItem& item : *items)
          if (std::ranges::count(itemIdList_, item.ItemID) == 0) Show(item.ItemID, "frame", "bg");
    }
    if (hasExperience) Show(Named::Experience, "bg2", "bg1");
  }
  void Show(int thing, const char* frame, const char* ground) {
    if (!GameItemUtil::GetItemMainCfg(thing)) return;
    const auto slots = ShowNumbered(ui.m_award, "item_{0}", int(itemIdList_.size()) + 1);
    if (slots.empty()) return;
    FillSlot({slots.back(), "icon", ground, frame}, thing);
    // Added only once the slot is filled, so a skipped item leaves no gap between slot numbers and
    // list.
    itemIdList_.push_back(thing);
  }
  void OnClickEvent(int, Ref<Node> slot) {
    // The cast turns a negative key into a huge number, so the one comparison below rejects it
    // too.
    const auto place = size_t(KeyOf(slot, "item_"));
    if (place < itemIdList_.size()) TipsUtil::OnlyShowTipsByID(itemIdList_[place]);
  }

  void OnGo() {
    if (ConfigManager::Get<RuleConfigCfgLoader>()->IsEventOutOfTime(event_))
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000222");
    Send(JoinEvent{.event = event_});
  }
};
REGISTER(FairyMagicComBatMainPanel);
