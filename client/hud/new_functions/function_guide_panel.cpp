/*
 * Lists activities the player can still do today and leads to the chosen one. ExecuteFuncGuide
 * collects their types in upgradeTypeList_ and fills the entries in the same order, so a tapped
 * entry's place is also its index in the list. The blessing isn't in the list: it takes the first
 * entry left over, and a tap beyond the list's end therefore means the blessing.
 */
#include "behaviour/links/hyperlink_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "records/activities.h"
#include "records/daily.h"
#include "tables/daily_activities.h"
#include "ui/panel.h"

struct FunctionGuidePanelManifest {
  WIDGET(Rect, m_funcGuideTracker);
  WIDGET(TriggerListener, m_closeBtn);
};

// Suggests what the player can do while the next quest needs a higher level.
class FunctionGuidePanel : public UIBase {
  enum V_TYPE { V_TYPE_BOUNTY_TASK = 1, V_TYPE_CLONE_EXP = 2, V_TYPE_OFFLINE = 12, V_TYPE_SPY_WAR = 18 };
  static constexpr int blessing = 1004, toBlessing = 17000023;  // an activity, and the link to it

  FunctionGuidePanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  std::vector<int> upgradeTypeList_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_closeBtn, {this, [this] { ClosePanel(); }});
  }
  void OnStart() override { ExecuteFuncGuide(); }

  void HideAll() {
    for (auto& entry : ui.m_funcGuideTracker->node->Children()) entry->SetActive(false);
  }
  void ClosePanel() {
    HideAll();
    Close();
  }

  void ExecuteFuncGuide() {
    HideAll();
    upgradeTypeList_.clear();
    for (const DailyActivities& his : DailyActivities::Of(player_)) {
      auto activity = ConfigManager::Get<ActiveMainCfgLoader>()->GetConfig(his.activity);
      // Leaves out activities without a row, finished, still locked or not marked as to do.
      if (!activity || his.done >= activity->TotalCount || his.unlocked != 1 || his.flag != ToDo) continue;
      if (activity->Type == V_TYPE_BOUNTY_TASK || activity->Type == V_TYPE_CLONE_EXP ||
          activity->Type == V_TYPE_SPY_WAR)
        upgradeTypeList_.push_back(activity->Type);
    }
    // Added without a condition, so the list is never empty. With a bounty task and a spy war open
    // it may read 1, 18, 12.
    upgradeTypeList_.push_back(V_TYPE_OFFLINE);
    const auto& entries = ui.m_funcGuideTracker->node->Children();
    // Suggestions beyond the number of entries are dropped.
    for (size_t i = 0; i < std::min(entries.size(), upgradeTypeList_.size()); ++i)
      ShowEntry(entries[i], "event_active_" + std::to_string(upgradeTypeList_[i]));
    // Must follow the loop, because it looks for the first entry that is still hidden.
    SupplicationInfoShow();
  }
  void ShowEntry(const Ref<Node>& entry, const std::string& key) {
    entry->SetActive(true);
    SetText({entry, "Text"}, GetLanguageText(key));
  }
  void SupplicationInfoShow() {
    bool isOpen = false;
    for (const ActivityParts& part : ActivityParts::Of(player_))
      isOpen |= part.activity == blessing && part.status == 0;
    const auto& entries = ui.m_funcGuideTracker->node->Children();
    const auto free = std::ranges::find_if(entries, [](auto& entry) { return !entry->IsActiveSelf(); });
    if (isOpen && free != entries.end()) ShowEntry(*free, "blessforexp");
  }

  HANDLER(OnFuncGuideTrace);
  void OnFuncGuideTrace(int, Ref<Node> entry) {
    const auto index = size_t(PlaceInRow(ui.m_funcGuideTracker, entry));
    // With three suggestions, places 0 to 2 are activities and place 3 is the blessing.
    if (index < upgradeTypeList_.size()) {
      if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
      OpenPanel(upgradeTypeList_[index] == V_TYPE_OFFLINE ? "MapPanel" : "DailyActiveSelectPanel");
    } else {
      HyperlinkManager::BeginHyperlink(toBlessing);
    }
    ClosePanel();
  }
};
REGISTER(FunctionGuidePanel);
