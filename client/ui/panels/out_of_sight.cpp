/*
 * Decides which open panels are invisible. Each OutOfSight in use is listed in hiders_ and answers
 * by name whether it hides a panel; HideAndShow turns these answers into nodes switched on or off.
 * One hider is enough to hide a panel, and isOutOfSight marks those switched off here, so only
 * they come back.
 */
#include "ui/panels/out_of_sight.h"

#include "ui/panels/main_panels.h"
#include "ui/panels/panel_manager.h"

void OutOfSight::Hide(Panels panels) {
  hidden_ = std::move(panels);
  Hold();
}
void OutOfSight::HideAllBut(Panels panels) {
  openBefore_.clear();
  for (const Ref<UIBase>& panel : PanelManager::OpenPanels())
    if (panel) openBefore_.insert(panel->uiName);
  spared_ = std::move(panels);
  isForAll_ = true;
  Hold();
}
void OutOfSight::Hold() {
  auto& hiders = PanelManager::Instance()->hiders_;
  if (!std::ranges::count(hiders, this)) hiders.push_back(this);
  PanelManager::Instance()->HideAndShow();
}
void OutOfSight::End() {
  hidden_.clear();
  isForAll_ = false;
  const Ref<PanelManager> panels = PanelManager::Existing();
  if (panels && std::erase(panels->hiders_, this)) panels->HideAndShow();
}

bool OutOfSight::Hides(std::string_view panel) const {
  if (!isForAll_) return hidden_.contains(panel);
  // messages must be readable on any screen
  const bool isOfScreen = panel != "SystemMessagePanel" && GameItemUtil::IsOfMainScreen(std::string(panel));
  // After HideAllBut({"Shop"}) with Shop and Bag open, Bag is hidden. A Mail window opened later
  // stays visible, unless it belongs to the main screen.
  return !spared_.contains(panel) && (isOfScreen || openBefore_.contains(panel));
}

// Hides panels while another screen needs the room, then shows them again. Panels that were already hidden stay hidden.
void PanelManager::HideAndShow() {
  for (const Ref<UIBase>& panel : std::vector(open_)) {
    if (!panel) continue;
    const bool isHidden = std::ranges::any_of(hiders_, [&](auto* hider) { return hider->Hides(panel->uiName); });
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
  // A panel opened again counts as opened later, so the next HideAndShow doesn't hide it for
  // having been open before.
  for (OutOfSight* hider : hiders_) hider->openBefore_.erase(panel->uiName);
  panel->isOutOfSight = false;
  panel->node->SetActive(true);
}
