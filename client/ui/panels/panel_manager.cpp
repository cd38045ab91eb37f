/*
 * Opens, caches, closes and destroys panels by name, and answers the back key. OpenPanel refreshes
 * a panel that is already open; otherwise FetchPanel takes it from cached_ or has LoadPanel build
 * it from its bundle, adds it to open_ and starts it. ClosePanel moves it to cached_ with its node
 * switched off, while DestroyPanel gives up the node and the bundle, too. Panels run their own
 * code during these steps and may open or close others, so several loops work on copies of the
 * lists, and HoldsOpen is asked again after a start.
 */
#include "ui/panels/panel_manager.h"

#include <ranges>

#include "core/ask.h"
#include "core/assets/asset_load_manager.h"
#include "core/config/panel_tables.h"
#include "core/helpers/layer.h"
#include "core/managers.h"
#include "core/texts/language.h"
#include "core/update/client_config.h"
#include "net/net_object_manager.h"
#include "platform/input/input.h"
#include "platform/text/dropdown.h"
#include "platform/widgets/pointer.h"
#include "ui/panels/changes_to_show.h"
#include "ui/panels/main_panels.h"
#include "ui/panels/side_insets.h"
#include "ui/panels/ui_system.h"

REGISTER(PanelManager);

// "LoadingPanel" gives "ui/loadingpanel.bundle". Only the path is in lower case; the asset inside
// is looked up by the unchanged name.
static std::string BundleOf(const std::string& uiName) { return "ui/" + LowerCase(uiName) + ".bundle"; }

// ---- start, and changing scenes

void PanelManager::InitManager() {
  ChangesToShow::CreateInstance();  // must update before all panels
  GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &PanelManager::OnEnterScene});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &PanelManager::OnExitScene});
  for (const char* shared : {"ui/texture/basic_ui.bundle", "ui/texture/city_ui.bundle", "ui/texture/item_ui.bundle",
           "ui/texture/gun__skill_ui.bundle", "ui/texture/equip_ui.bundle", "font.bundle",
           "effects/fx_218006_te.bundle"})
    AssetLoadManager::PreSaveLoadAssetBundle(shared);
  UISystem system = UISystem::Get();
  canvas_ = system.canvas;
  camera_ = system.camera;
  // Comes last, because a panel requested through PanelHost needs canvas_: without it, LoadPanel
  // makes nothing.
  PanelHost::Set(this);
}

void PanelManager::OnDestroy() {
  PanelHost::Set(nullptr);
  Clear();
}

void PanelManager::PreservePreloadPanelBundle() {
  for (auto& [name, row] : ConfigManager::Get<PreloadPanelCfgLoader>()->GetData())
    AssetLoadManager::PreSaveLoadAssetBundle(BundleOf(name));
}

void PanelManager::OnEnterScene(GameEventTypes, QuickVarList&) { DestroyPanel("LoadingPanel"); }
void PanelManager::OnExitScene(GameEventTypes, QuickVarList&) {
  // Must come before the loading panel opens, or that panel would be destroyed with the rest. It
  // stays until the next EnterScene.
  Clear();
  OpenPanel("LoadingPanel", UILAYER::HIGH, {1, "   加载中......."});
}

// Panels are destroyed at the end of the frame. They are hidden until then, because the player and the scene that they
// use are already gone.
void PanelManager::Clear() {
  forced_.clear();
  const auto end = [this](const Ref<UIBase>& panel) {
    DestroyUI(panel);
    if (panel) panel->node->SetActive(false);
  };
  // The list is emptied before its panels end, so handlers that change open_ meanwhile don't
  // disturb the loop.
  std::ranges::for_each(std::exchange(open_, {}), end);
  std::ranges::for_each(std::exchange(cached_, {}), end);
  ManifestScope::Forget();
}

// ---- opening

// Returns true while the dialogue with a quest's characters must stay closed, because a step of the tutorial isn't done
// yet.
static bool IsTalkPutOff(std::string_view uiName) {
  return uiName == "TaskChatPanel" && PanelManager::IsOpen("GuidePanel") && MainPlayer() &&
      MainPlayer()->Get(prop::CurGuideIsTrigger) > 0;
}

// Takes over `args`: the values go into a list of its own, then `args` is disposed of, so the
// caller must not use it afterwards.
Ref<Object> PanelManager::Open(std::string_view panel, UILAYER layer, Ref<QuickVarList> args) {
  PooledList own;
  own->AddVarlist(*args);
  args->Dispose();
  return OpenPanel(std::string(panel), layer, own);
}

// Closes a panel whose start has failed, because its buttons may use objects that don't exist. Panels that the player
// can't do without stay open: the main screen, the exit of an instance, and those before the game.
static void CloseFailed(const Ref<UIBase>& panel) {
  constexpr std::string_view needed[] = {
      "LoginPanel", "ChooseRolePanel", "CreateRolePanel", "LoadingPanel", "CloneCommonPanel"};
  const std::string name = panel->uiName;
  // The name may stand for another panel by now, or for none, so only the very panel that failed
  // is closed.
  if (PanelManager::GetPanel(name) == panel && !std::ranges::count(needed, name) && !GameItemUtil::IsOfMainScreen(name))
    PanelManager::DestroyPanel(name);
}

// Returns none if the name is empty, the talk is put off or the panel can't be loaded. If the
// panel's start throws, the exception reaches the caller after the panel has been dealt with by
// CloseFailed.
Ref<UIBase> PanelManager::OpenPanel(const std::string& uiName, UILAYER layer, const PooledList& args) {
  if (uiName.empty()) return LogError("panel name cant is null or empty"), nullptr;
  if (IsTalkPutOff(uiName)) return nullptr;
  Ref<UIBase> panel = GetPanel(uiName);
  if (!panel) return Instance()->FetchPanel(uiName, layer, args);
  if (IsFullScreenPanel(uiName)) SetMainCameraCullingMaskToTerrian();
  Instance()->LetBeSeen(panel);
  panel->uiLayer = layer;
  try {
    panel->Refresh(args);
  } catch (...) {
    CloseFailed(panel);
    throw;
  }
  if (Instance()->HoldsOpen(panel)) Instance()->TurnAllPreloadui(uiName, false);
  Instance()->HideAndShow();
  return panel;
}

// The panel is in the list of open panels before its first step. If a step throws, the rest is done anyway, so that the
// screen stays usable.
Ref<UIBase> PanelManager::FetchPanel(const std::string& uiName, UILAYER layer, const PooledList& args) {
  // A cached panel still has its node, so it needs neither the asset check nor loading. Refresh
  // gives it the new arguments.
  auto cached = std::ranges::find(cached_, uiName, [](auto& panel) { return panel->uiName; });
  Ref<UIBase> panel;
  std::exception_ptr error;
  if (cached != cached_.end()) {
    panel = *cached;
    cached_.erase(cached);
  } else if (!CheckPanelAsset(uiName)) {
    return nullptr;
  } else if (!(panel = LoadPanel(uiName))) {
    return LogError("界面不存在" + uiName), nullptr;
  }
  panel->uiName = uiName;
  open_.push_back(panel);
  panel->uiLayer = layer;
  LetBeSeen(panel);
  try {
    panel->Refresh(args);
  } catch (...) { error = std::current_exception(); }
  if (HoldsOpen(panel)) {
    TurnAllPreloadui(uiName, false);
    RefreshSortingOrders();
    Raise(GameEventTypes::OpenPanelEvent, uiName);
    if (IsFullScreenPanel(uiName)) SetMainCameraCullingMaskToTerrian();
    // Asked a second time, because a handler of OpenPanelEvent may have closed the panel.
    if (HoldsOpen(panel)) GameInfoManager::PanelChildFalse(uiName, panel->node);
    HideAndShow();
  }
  // The error waits until here, so that sorting orders and hidden panels are up to date before the
  // caller sees it.
  if (error) {
    CloseFailed(panel);
    std::rethrow_exception(error);
  }
  return panel;
}

// Builds the node under the canvas and finds its class: a component named like the panel, else a
// registered UIBase class of that name, else a plain UIBase marked with nocshape.
Ref<UIBase> PanelManager::LoadPanel(const std::string& uiName) {
  if (!AssetLoadManager::IsPartOfGame(BundleOf(uiName))) return nullptr;
  Ref<NodeTemplate> pattern = AssetLoadManager::LoadAsset<NodeTemplate>(BundleOf(uiName), uiName);
  Ref<Node> made = pattern && canvas_ ? pattern->Copy(canvas_->node) : nullptr;
  // Gives back the bundle that LoadAsset has just used, since no panel will exist whose DestroyUI
  // could do it.
  if (!made) return AssetLoadManager::UnLoadAssetBundle(BundleOf(uiName)), nullptr;
  made->name = uiName;
  if (made->layer != Layer::UI) made->SetLayerOfAll(Layer::UI);
  made->SetLocalScale({1, 1, 1});
  Ref<Rect> rect = made->GetOrAdd<Rect>();
  rect->SetAnchors({0, 0}, {1, 1});
  const Vec2 insets = SideInsets();
  // The anchors stretch the panel over its whole parent, and the insets then narrow it. With
  // insets of (40, 30) it starts 40 from the left edge and ends 30 before the right one; its
  // height stays full.
  rect->SetOffsets({insets.x, 0}, {-insets.y, 0});
  // With an order of its own, a panel can be drawn above others whatever its place among the
  // nodes. PhysicalClosePanel relies on this order.
  made->GetOrAdd<Canvas>()->ownOrder = true;

  const ClassInfo* info = FindClass(uiName);
  Ref<Component> own = made->GetByName(uiName);
  if (!own && info && *info->family == typeid(UIBase)) own = made->AddByName(uiName);
  Ref<UIBase> panel = own.As<UIBase>();
  if (panel) return panel;
  panel = made->GetOrAdd<UIBase>();
  panel->nocshape = true;
  return panel;
}

// ---- closing

void PanelManager::ClosePanel(const std::string& uiName) {
  if (IsFullScreenPanel(uiName)) SetMainCameraCullingMaskToEverything();
  if (Ref<UIBase> closing = GetPanel(uiName); closing && UIBase::closes && closing->IsShown())
    Guarded([&] { UIBase::closes(*closing); });  // this may already close the panel
  // Looked up again, so that a panel which `closes` has already closed isn't put away twice and no
  // second event is raised.
  Ref<UIBase> panel = GetPanel(uiName);
  if (!panel) return;
  Instance()->PutPanel(panel);
  Raise(GameEventTypes::ClosePanelEvent, uiName);
  Instance()->TurnAllPreloadui(uiName, true);
}

void PanelManager::EndHidersOf(const UIBase& panel) {
  // Works on a copy, because End removes the hider from hiders_.
  for (OutOfSight* hider : std::vector(hiders_))
    if (hider->panel_ == &panel) hider->End();
}

// Moves an open panel to the cache. It raises no event and leaves the preloaded panels alone;
// ClosePanel does both.
void PanelManager::PutPanel(const Ref<UIBase>& panel) {
  std::erase(open_, panel);
  std::erase(forced_, panel);
  // The front holds the panel closed last, so the back is the one closed longest ago. It goes
  // before the new one enters, which keeps the cache within its limit.
  if (cached_.size() >= MAX_RESIDENT_COUNT) {
    Ref<UIBase> oldest = cached_.back();
    cached_.pop_back();
    DestroyUI(oldest);
  }
  cached_.push_front(panel);
  panel->isOutOfSight = false;
  panel->node->SetActive(false);
  Guarded([&] { panel->UIClose(); });
  // Done even if UIClose fails, or the panels that this one had hidden would stay invisible.
  EndHidersOf(*panel);
  RefreshSortingOrders();
}

void PanelManager::DestroyPanel(const std::string& uiName) {
  if (IsFullScreenPanel(uiName)) SetMainCameraCullingMaskToEverything();
  Ref<UIBase> panel = GetPanel(uiName);
  if (!panel) return;
  // Raised while the panel is still in open_, whereas ClosePanel raises it after the panel has
  // left.
  Raise(GameEventTypes::ClosePanelEvent, uiName);
  auto& self = *Instance();
  std::erase(self.open_, panel);
  std::erase(self.cached_, panel);  // its screen may have closed in between, which puts the panel there
  std::erase(self.forced_, panel);
  self.DestroyUI(panel);
  self.TurnAllPreloadui(uiName, true);
  RefreshSortingOrders();
}

void PanelManager::DestroyUI(Ref<UIBase> panel) {
  if (!panel) return;
  // Copied, because the bundle is unloaded by this name after the node has been given up.
  const std::string name = panel->uiName;
  Raise(GameEventTypes::DestroyPanelEvent, name);
  panel->UIDestroy();
  EndHidersOf(*panel);
  Scene::Destroy(panel->node);
  AssetLoadManager::UnLoadAssetBundle(BundleOf(name));
}

void PanelManager::CloseAllPanel() { CloseOtherPanel(""); }
void PanelManager::CloseOtherPanel(std::string_view uiName) {
  // UIClose of one panel may close others of the copied list, so each is checked just before its
  // turn.
  for (auto& panel : std::vector(OpenPanels()))
    if (panel && panel->uiName != uiName && Instance()->HoldsOpen(panel)) Instance()->PutPanel(panel);
}

void PanelManager::CloseLevelOnePanel() {
  for (auto& panel : std::vector(OpenPanels()))
    if (panel && LevelOnePanelValidate(panel->uiName)) ClosePanel(panel->uiName);
}

// A name added to `beside` has three effects: CloseFailed and ClosePanelPreload leave that panel
// open, and HideAllBut hides it even if it opens later, unless it is spared.
bool GameItemUtil::IsOfMainScreen(const std::string& panel) {
  static constexpr std::string_view beside[] = {"GuidePanel", "SkillOpenUIPanel", "CloneCommonPanel", "TargetInfoPanel",
      "HangupExpUIPanel", "FunctionOpenUIPanel", "StartTaskPanel", "FunctionShowUIPanel", "CityPromptUIPanel",
      "ChaptersPromptPanel"};
  return std::ranges::count(beside, panel) > 0 || ConfigManager::Get<PreloadPanelCfgLoader>()->isPreloadPanel(panel);
}
// Does nothing unless `guidePanel` is itself a preloaded panel. FetchPanel appends to open_, so
// going backwards closes panels fetched later before those below them.
void PanelManager::ClosePanelPreload(const std::string& guidePanel) {
  if (!ConfigManager::Get<PreloadPanelCfgLoader>()->isPreloadPanel(guidePanel)) return;
  std::vector<Ref<UIBase>> panels = OpenPanels();
  for (auto& panel : panels | std::views::reverse)
    if (panel && !GameItemUtil::IsOfMainScreen(panel->uiName)) ClosePanel(panel->uiName);
}

// ---- the back key

static Ref<Node> FindCloseButton(const Ref<Node>& node) {
  // An inactive node ends the search for its whole branch, so buttons of hidden panels are never
  // found.
  if (!node->IsActiveSelf()) return nullptr;
  if (node->name == "Close" || node->name == "Exit") return node;  // cards and questions call it "Exit"
  for (auto& child : node->Children())
    if (Ref<Node> found = FindCloseButton(child)) return found;
  return nullptr;
}

void PanelManager::OnUpdate() {
  // Escape is a desktop's back key. Text fields and the developers' console have another use for it.
  const bool escapes =
      Input::WentDown("Escape") && !Input::IsForText() && !GameInfoManager::GetAttibuteBool("gm_console");
  if (escapes || Input::WentDown("AC Back")) PhysicalClosePanel();
}

void PanelManager::PhysicalClosePanel() {
  // An open dropdown uses up the key press, and the panel around it stays.
  if (Dropdown::CloseOpenOne()) return;
  std::vector<Ref<Node>> panels = Parent()->Children();
  // A panel that opens again keeps its old place among the nodes, but is drawn above the others.
  std::ranges::stable_sort(panels, {}, [](const Ref<Node>& panel) {
    const Ref<Canvas> canvas = panel->Get<Canvas>();
    return canvas ? canvas->sortingOrder : 0;
  });
  // Orders 5, 9, 5 are sorted as first, third, second and tried as second, third, first: among
  // equals, the later node wins. Only the first button found in a panel counts; if it has no
  // TriggerListener, the next panel is tried.
  for (auto& panel : panels | std::views::reverse)
    if (Ref<Node> button = FindCloseButton(panel); button && button->Get<TriggerListener>())
      return Pointers::Click(button);
}
