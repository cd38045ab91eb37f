/*
 * Runs one behaviour tree as the current guide, and opens the overlay for guides that are
 * triggered by a panel. RunGuide enters a tree, OnUpdate executes it while the main UI is ready,
 * and StopCurrentGuide leaves it; currentGuide_ and args_ carry it between these calls. Apart from
 * that, each opened panel and entered scene makes ShowTriggerGuide search all trees for steps of
 * the player's guide.
 */
#include "behaviour/guides/guide_manager.h"

#include "core/panels.h"
#include "entity/registry/entity_manager.h"
#include "net/cross_manager.h"

REGISTER(GuideManager);

void GuideManager::InitManager() {
  events_.Listen<SomebodyKilled>({this, &GuideManager::KillEntity});
  events_.Listen(GameEventTypes::OpenPanelEvent, {this, &GuideManager::ShowTriggerGuide});
  events_.Listen(GameEventTypes::EnterScene, {this, &GuideManager::ShowTriggerGuide});
  events_.Listen(GameEventTypes::MainUIReady, {this, &GuideManager::OnMainUIReady});
  events_.Listen(GameEventTypes::ExitScene, {this, &GuideManager::OnExitScene});
}

void GuideManager::RunGuide(Ref<BaseEntity> owner, int guide) {
  Ref<GuideManager> self = Instance();
  self->currentGuide_ = ConfigManager::Get<SmartCfgLoader>()->GetSmart(guide);
  if (!self->currentGuide_) return;
  self->args_ = New<SmartArgs>(owner);
  self->currentGuide_->OnEntry(*self->args_);
}

void GuideManager::StopCurrentGuide() {
  Ref<GuideManager> self = Instance();
  // Taken out before OnLevel runs, so HasGuide is already false there and a nested stop finds
  // nothing to leave.
  if (Ref<SmartBase> guide = std::exchange(self->currentGuide_, nullptr)) guide->OnLevel(*self->args_);
}

void GuideManager::OnUpdate() {
  // The two local references keep the tree and its arguments alive if a step stops or replaces the
  // guide while it runs.
  if (Ref<SmartBase> guide = currentGuide_; guide && isMainUIReady_) guide->OnExecute(*Ref(args_));
}

void GuideManager::KillEntity(const SomebodyKilled& fallen) {
  Ref<BaseEntity> killed = EntityManager::GetEntity(fallen.who);
  if (!killed) return;
  PooledList who{killed->ConfigID()};
  GameEventManager::RaiseEvent(GameEventTypes::KillNpc, who);
}

// ---- steps of panels that can be opened at any time

static void FindSteps(SmartBase& node, int guide, std::vector<Ref<GuideShowArgs>>& steps) {
  // A node is added before its children, so the steps keep the order of the tree from the top
  // down.
  if (auto* step = dynamic_cast<GuideShowArgs*>(&node.Attributes()); step && step->guide_id == guide)
    steps.push_back(step);
  for (auto& child : node.childSmartList) FindSteps(*child, guide, steps);
}

void GuideManager::ShowTriggerGuide(GameEventTypes, QuickVarList&) {
  Ref<NetObject> player = MainPlayer();
  if (!player || player->Get(prop::CurGuideIsTrigger) < 1 || GetPanel("GuidePanel") || CrossManager::isCross()) return;
  std::vector<Ref<GuideShowArgs>> steps;
  for (auto& tree : ConfigManager::Get<SmartCfgLoader>()->InOrder())
    FindSteps(*tree, player->Get(prop::GuideID), steps);
  // Only the first step with a panel in its path decides. If that path is "BagPanel/Close",
  // "BagPanel" must be open; a path without a slash names no panel and is passed over.
  auto first = std::ranges::find_if(steps, [](auto& step) { return !step->guidePanelName().empty(); });
  if (first != steps.end() && GetPanel((*first)->guidePanelName())) StartRoutine(OpenGuidePanel(steps));
}

// Takes the steps by value because the routine goes on after ShowTriggerGuide has returned.
Routine GuideManager::OpenGuidePanel(std::vector<Ref<GuideShowArgs>> steps) {
  co_await Seconds(0.2);
  // Looked up again, since another event within the 0.2 seconds may have opened the overlay.
  if (!GetPanel("GuidePanel")) OpenPanel("GuidePanel");
  PooledList shown;
  for (auto& step : steps) shown->AddObject(step);
  CallPanel("GuidePanel", "ShowGuide", shown);
}
