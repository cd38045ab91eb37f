#include "ui/panels/out_of_sight.h"

#include "ui/panels/main_panels.h"
#include "ui/panels/panel_manager.h"

void OutOfSight::Hide(Panels panels) {
  hidden_ = std::move(panels);
  Hold();
}
void OutOfSight::HideAllBut(Panels panels) {
  windows_.clear();
  for (const Ref<UIBase>& panel : PanelManager::OpenPanels())
    if (panel) windows_.insert(panel->uiName);
  spared_ = std::move(panels);
  isForAll_ = true;
  Hold();
}
void OutOfSight::Hold() {
  auto& reasons = PanelManager::Instance()->reasons_;
  if (!std::ranges::count(reasons, this)) reasons.push_back(this);
  PanelManager::Instance()->HideForReasons();
}
void OutOfSight::End() {
  hidden_.clear();
  isForAll_ = false;
  const Ref<PanelManager> panels = PanelManager::Existing();
  if (panels && std::erase(panels->reasons_, this)) panels->HideForReasons();
}

bool OutOfSight::Hides(std::string_view panel) const {
  if (!isForAll_) return hidden_.contains(panel);
  // messages must be readable on any screen
  const bool isOfScreen = panel != "SystemMessagePanel" && GameItemUtil::IsOfMainScreen(std::string(panel));
  return !spared_.contains(panel) && (isOfScreen || windows_.contains(panel));
}

// Hides panels while another screen needs the room, then shows them again. Panels that were already hidden stay hidden.
void PanelManager::HideForReasons() {
  for (const Ref<UIBase>& panel : std::vector(open_)) {
    if (!panel) continue;
    const bool isHidden = std::ranges::any_of(reasons_, [&](auto* reason) { return reason->Hides(panel->uiName); });
    if (isHidden && panel->node->IsActiveSelf()) {
      panel->isOutOfSight = true;
      panel->node->SetActive(false);
      if (IsFullScreenPanel(panel->uiName)) SetMainCameraCullingMaskToEverything();
    } else if (!isHidden && std::exchange(panel->isOutOfSight, false)) {
      panel->node->SetActive(true);
      if (IsFullScreenPanel(panel->uiName)) SetMainCameraCullingMaskToTerrian();
    }
  }
}
void PanelManager::LetBeSeen(const Ref<UIBase>& panel) {
  for (OutOfSight* reason : reasons_) reason->windows_.erase(panel->uiName);
  panel->isOutOfSight = false;
  panel->node->SetActive(true);
}
