#include "behaviour/links/hyperlink_manager.h"
#include "net/server_time_manager.h"
#include "records/daily.h"
#include "tables/daily_activities.h"
#include "tables/escort.h"
#include "tables/scene_kind.h"
#include "tables/tasks.h"
#include "ui/dialogs/text_panels.h"
#include "ui/motion/simple_tween.h"
#include "ui/widgets/node_looks.h"

struct ExpressTaskPanelManifest {
  WIDGET(Rect, times);  // texts, each with a tween
  WIDGET(TriggerListener, m_left);
  WIDGET(TriggerListener, m_right);
  WIDGET(TriggerListener, m_des);
};

// Carts on the road: when they wait for company, and the way to them.
class ExpressTaskPanel : public UIBase {
  static constexpr int carts = 15;  // the type of their event
  ExpressTaskPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_left, {this, &ExpressTaskPanel::OnLeft});
    SetBtnClick(ui.m_right, {this, &ExpressTaskPanel::OnRight});
    ExplainOnClick(ui.m_des, "Escort_rule");
  }

  void OnStart() override {
    const auto event = ConfigManager::Get<ActiveTimeCfgLoader>()->GetConfig(carts);
    std::vector<std::pair<std::string, std::string>> windows;
    if (event)
      windows = {{event->BeginTime, event->EndTime}, {event->BeginTime2, event->EndTime2},
          {event->BeginTime3, event->EndTime3}};
    std::erase_if(windows, [](auto& window) { return window.first.empty(); });

    const std::string now = ServerTimeManager::GetCurrDateTime().ToString("HH:mm");
    bool isFound = false;
    const auto texts = ShowChildren(ui.times->node, int(windows.size()));
    for (size_t i = 0; i < windows.size(); ++i) {
      const auto& [begin, end] = windows[i];
      const bool isNow = !isFound && begin <= now && now < end;
      isFound |= isNow;
      SetText(texts[i], Format(isNow ? "<color=#009900>{0} - {1}</color>" : "{0} - {1}", {begin, end}));
      if (Ref<SimpleTween> tween = texts[i]->Get<SimpleTween>()) {
        if (isNow) {
          tween->Play();
        } else {
          tween->Reset();
        }
      }
    }
  }

  void OnLeft(int, Ref<Node>) {  // to whoever sends them
    auto escort = ConfigManager::Get<EscortMainCfgLoader>()->GetValue(1);
    auto task = escort ? FindTask(escort->TaskID) : nullptr;
    if (IsFBScene() || !task) return;
    const auto event = ConfigManager::Get<ActiveTimeCfgLoader>()->GetConfig(carts);
    const auto his = event ? DailyEvents::Find(MainPlayer(), event->ID) : std::nullopt;
    if (his && his->flag == DoneForToday) return GameItemUtil::ShowSystemMessageByLanguage("cart_gone");
    HyperlinkManager::AutoHrefevent(task->AcceptScene, task->AcceptNPC, HEventEnum::OPEN_PANEL);
    Close();
  }
  void OnRight(int, Ref<Node>) {
    if (IsFBScene()) return;
    HyperlinkManager::BeginHyperlink(16011584);
    Close();
  }
};
REGISTER(ExpressTaskPanel);
