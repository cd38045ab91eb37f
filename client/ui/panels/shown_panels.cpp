/*
 * Finds open panels by name, shows and hides them, numbers them for drawing and checks that their
 * files are there. The shared state is open_, the list of open panels in the order of opening.
 * Hiding only switches a panel's node off and leaves it in that list, so GetPanel and
 * HasPanelLevelOne count hidden panels, too. ShowPanel fails only for a panel that isn't in the
 * list, and TurnPanel then opens it.
 */
#include "core/assets/asset_load_manager.h"
#include "core/config/panel_tables.h"
#include "platform/widgets/canvas.h"
#include "scenes/main_view.h"
#include "ui/panels/panel_manager.h"


// ---- finding panels

Ref<UIBase> PanelManager::GetPanel(std::string_view uiName) {
  auto& open = Instance()->open_;
  auto found = std::ranges::find_if(open, [&](auto& panel) { return panel && panel->uiName == uiName; });
  return found == open.end() ? nullptr : *found;
}
Ref<Node> PanelManager::GetPanelTransform(std::string_view uiName) {
  Ref<UIBase> panel = GetPanel(uiName);
  return panel ? panel->node : nullptr;
}
Ref<Node> PanelManager::Parent() { return uiCanvas() ? uiCanvas()->node : nullptr; }

bool PanelManager::LevelOnePanelValidate(const std::string& uiName) {
  return ConfigManager::Get<LevelonePanelCfgLoader>()->isLevelonePanel(uiName);
}
bool PanelManager::HasPanelLevelOne() {
  return std::ranges::any_of(OpenPanels(), [](auto& panel) { return panel && LevelOnePanelValidate(panel->uiName); });
}
bool PanelManager::IsFullScreenPanel(const std::string& uiName) {
  return ConfigManager::Get<FullScreenCfgLoader>()->OpenPanelIsFullScreen(uiName);
}

// ---- showing and hiding

bool PanelManager::ShowPanel(const std::string& uiName) {
  Ref<UIBase> panel = GetPanel(uiName);
  if (!panel) return false;
  if (IsFullScreenPanel(uiName)) SetMainCameraCullingMaskToTerrian();
  Instance()->LetBeSeen(panel);
  Instance()->HideAndShow();
  Raise(GameEventTypes::OpenPanelEvent, uiName);
  return true;
}

bool PanelManager::HidePanel(const std::string& uiName) {
  Ref<UIBase> panel = GetPanel(uiName);
  if (!panel) return false;
  // An explicit hiding replaces that by an OutOfSight, so the panel no longer counts as hidden by
  // one alone.
  panel->isOutOfSight = false;
  panel->node->SetActive(false);
  return true;
}

void PanelManager::TurnPanel(const std::string& uiName, bool on) {
  if (!on) HidePanel(uiName);
  else if (!ShowPanel(uiName)) OpenPanel(uiName);
}
void PanelManager::TurnPanel(const std::string& uiName, bool on, const PooledList& args) {
  // ShowPanel raises an event whose listeners may close the panel, so it is looked up again before
  // it gets the arguments.
  if (!on) HidePanel(uiName);
  else if (!ShowPanel(uiName)) OpenPanel(uiName, UILAYER::NORMAL, args);
  else if (Ref<UIBase> panel = GetPanel(uiName)) panel->Refresh(args);
}

// While the screen of a main feature is open, hides the panels of the main screen that may be hidden.
void PanelManager::TurnAllPreloadui(const std::string& uiName, bool show) {
  if (!LevelOnePanelValidate(uiName)) return;
  for (auto& [name, row] : ConfigManager::Get<PreloadPanelCfgLoader>()->GetData()) {
    if (row.AllowHide == 0) continue;
    // A closed panel must have left open_ before this is called with `show`, or it still counts.
    // While another main feature is open, the rows are hidden again.
    if (show && !HasPanelLevelOne()) {
      ShowPanel(name);
      Raise(GameEventTypes::ClosePanellevelone, uiName);
    } else {
      Raise(GameEventTypes::OpenPanellevelone, name, uiName);
      HidePanel(name);
    }
  }
}

// ---- drawing order

void PanelManager::RefreshSortingOrders() {
  auto& self = *Instance();
  // The third panel of layer 1 gets 1020. Layer 0 has room for 100 panels before it reaches 1000,
  // where layer 1 begins.
  int next[] = {0, 1000, 10000};  // by layer
  for (auto& panel : std::vector(self.open_)) {
    // Forced panels keep their order and use up no places.
    if (!panel || std::ranges::find(self.forced_, panel) != self.forced_.end()) continue;
    const int layer = int(panel->uiLayer);
    const bool known = layer >= 0 && layer < 3;
    SetPanelOrder(panel, known ? next[layer] : 0);
    if (known) next[layer] += StepOrder;
  }
}
void PanelManager::SetPanelOrder(const Ref<UIBase>& panel, int order) {
  panel->sortingOrder = order;
  if (panel->cacheCanvas) panel->cacheCanvas->sortingOrder = panel->sortingOrder;
}
void PanelManager::ForceSetPanelOrder(const Ref<UIBase>& panel, int order) {
  if (!panel) return;
  // RefreshSortingOrders skips what is in this list; otherwise its next run would overwrite the
  // order.
  Instance()->forced_.push_back(panel);
  SetPanelOrder(panel, order);
}

// ---- missing files, and what the world's camera draws

bool PanelManager::CheckPanelAsset(const std::string& uiName) {
  if (AssetLoadManager::AssetBundleFileExists("ui/" + LowerCase(uiName) + ".bundle")) return true;
  // The download panel can't be offered when its own file is the one that is missing.
  if (uiName != "ResourceDownloadPanel") OpenDownLoadPanel();
  return false;
}

void PanelManager::SetMainCameraCullingMaskToTerrian() { MainViewLayers::Show(MainView::Narrowed); }
void PanelManager::SetMainCameraCullingMaskToEverything() { MainViewLayers::End(MainView::Narrowed); }
