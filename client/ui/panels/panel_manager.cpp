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
#include "platform/widgets/unmeant_taps.h"
#include "ui/look/open_window.h"
#include "ui/panels/changes_to_show.h"
#include "ui/panels/lay_on_top.h"
#include "ui/panels/main_panels.h"
#include "ui/panels/side_insets.h"
#include "ui/panels/turns.h"
#include "ui/panels/ui_system.h"

REGISTER(PanelManager);

static std::string BundleOf(const std::string& uiName) { return "ui/" + LowerCase(uiName) + ".bundle"; }

template <class... Args>
static void Raise(GameEventTypes event, const Args&... values) {
  PooledList args{values...};
  GameEventManager::RaiseEvent(event, args);
}

// ---- its life

void PanelManager::InitManager() {
  ChangesToShow::CreateInstance();  // before all panels
  GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &PanelManager::OnEnterScene});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &PanelManager::OnExitScene});
  for (const char* shared : {"ui/texture/basic_ui.bundle", "ui/texture/city_ui.bundle", "ui/texture/item_ui.bundle",
                             "ui/texture/gun__skill_ui.bundle", "ui/texture/equip_ui.bundle", "font.bundle",
                             "effects/fx_218006_te.bundle"})
    AssetLoadManager::PreSaveLoadAssetBundle(shared);
  UISystem system = UISystem::Get();
  canvas_ = system.canvas;
  camera_ = system.camera;
  PanelHost::Set(this);
}

void PanelManager::OnDestroy() {
  PanelHost::Set(nullptr);
  LeaveTaken();
  Clear();
}

void PanelManager::PreservePreloadPanelBundle() {
  for (auto& [name, row] : ConfigManager::Get<PreloadPanelCfgLoader>()->GetData())
    AssetLoadManager::PreSaveLoadAssetBundle(BundleOf(name));
}

void PanelManager::OnEnterScene(GameEventTypes, QuickVarList&) { DestroyPanel("LoadingPanel"); }
void PanelManager::OnExitScene(GameEventTypes, QuickVarList&) {
  Clear();
  OpenPanel("LoadingPanel", UILAYER::HIGH, {1, GameItemUtil::GetLanguage("LoadingScene")});
}

// A panel ends at the end of the frame. Hidden, it does nothing until then: the player and the scene that it asks for
// have already gone.
void PanelManager::Clear() {
  forced_.clear();
  for (const Ref<UIBase>& panel : open_) if (panel) panel->isOutOfSight = false;
  mainScreen_.End();
  isMainScreenAside_ = false;
  std::erase_if(taken_, [this](const Ref<UIBase>& panel) { return !panel || std::ranges::count(cached_, panel) > 0; });
  for (const Ref<UIBase>& panel : taken_) panel->node->SetActive(false);
  std::erase_if(open_, [this](const Ref<UIBase>& panel) { return std::ranges::count(taken_, panel) > 0; });
  const auto end = [this](const Ref<UIBase>& panel) {
    DestroyUI(panel);
    if (panel) panel->node->SetActive(false);
  };
  std::ranges::for_each(std::exchange(open_, {}), end);
  std::ranges::for_each(std::exchange(cached_, {}), end);
  ManifestScope::Forget();
}

std::vector<Ref<UIBase>> PanelManager::ShowTaken() {
  auto& self = *Instance();
  std::vector<Ref<UIBase>> taken = std::exchange(self.taken_, {});
  std::erase_if(taken, [&](const Ref<UIBase>& panel) {
    const bool isOpenAnew = IsOpen(panel->uiName);
    if (isOpenAnew) self.DestroyUI(panel);
    else self.open_.push_back(panel);
    return isOpenAnew;
  });
  for (const Ref<UIBase>& panel : taken) {
    ShowPanel(panel->uiName);
    UnmeantTaps::IgnoreOn(panel->node);
    self.TurnAllPreloadui(panel->uiName, false);
  }
  return taken;
}
void PanelManager::LeaveTaken() {
  for (const Ref<UIBase>& panel : std::exchange(Instance()->taken_, {})) Instance()->DestroyUI(panel);
}

// ---- opening

Ref<UIBase> PanelManager::OpenPanel(const std::string& uiName, UILAYER layer, const PooledList& args) {
  const bool isShut = AskManager<bool>("ButtonControllerManager", "IsOpenPanelShield", {uiName});
  return isShut || IsRefused(uiName) ? nullptr : OpenAnyway(uiName, layer, args);
}

// Before a triggered step of the tutorial is done, the chat with the task's people stays closed.
bool PanelManager::IsRefused(std::string_view uiName) {
  if (uiName != "TaskChatPanel" || !MainPlayer() || MainPlayer()->GetPropInt("CurGuideIsTrigger") <= 0) return false;
  return AskPanel<bool>("GuidePanel", "ShowsSteps");
}

Ref<Object> PanelManager::Open(std::string_view panel, UILAYER layer, Ref<QuickVarList> args) {
  PooledList own;
  own->AddVarlist(*args);
  args->Dispose();
  return OpenPanel(std::string(panel), layer, own);
}

// The main screen stays, and the player learns why nothing opens.
static void TellCannotOpen() {
  if (PanelManager::IsOpen("SystemMessagePanel")) GameItemUtil::ShowSystemMessageByLanguage("panel_unreadable");
}

// One whose start has failed is half built, and its buttons ask for what isn't there. Nobody could go on without the
// main screen, or without those before the game: they stay, as far as they have come.
static void CloseFailed(const Ref<UIBase>& panel) {
  constexpr std::string_view beforeTheGame[] = {"LoginPanel", "ChooseRolePanel", "CreateRolePanel", "LoadingPanel"};
  const std::string name = panel->uiName;
  const StandsAs* stands = StandsAs::Find(name);
  if (PanelManager::GetPanel(name) != panel || std::ranges::count(beforeTheGame, name) || (stands && !stands->turn) ||
      ConfigManager::Get<PreloadPanelCfgLoader>()->isPreloadPanel(name))
    return;
  PanelManager::DestroyPanel(name);
  TellCannotOpen();
}

Ref<UIBase> PanelManager::OpenAnyway(const std::string& uiName, UILAYER layer, const PooledList& args) {
  if (uiName.empty()) return LogError("panel name cant is null or empty"), nullptr;
  Ref<UIBase> panel = GetPanel(uiName);
  if (!panel) return Instance()->FetchPanel(uiName, layer, args);
  if (IsFullScreenPanel(uiName)) SetMainCameraCullingMaskToTerrian();
  Instance()->LetBeSeen(panel);
  panel->uiLayer = layer;
  LayOnTop(Instance()->open_, panel);
  RefreshSortingOrders();
  try {
    panel->Refresh(args);
  } catch (...) {
    CloseFailed(panel);
    throw;
  }
  if (Instance()->HoldsOpen(panel)) Instance()->TurnAllPreloadui(uiName, false);
  Instance()->HideForReasons();
  return panel;
}

// The panel stands in the open list before its first step. When a step throws, all else is done
// nevertheless, so that the screen stays usable.
Ref<UIBase> PanelManager::FetchPanel(const std::string& uiName, UILAYER layer, const PooledList& args) {
  auto cached = std::ranges::find(cached_, uiName, [](auto& panel) { return panel->uiName; });
  Ref<UIBase> panel;
  std::exception_ptr error;
  if (cached != cached_.end()) {
    panel = *cached;
    cached_.erase(cached);
  } else if (!CheckPanelAsset(uiName)) {
    return nullptr;
  } else if (!(panel = LoadPanel(uiName))) {
    LogError("界面不存在" + uiName);
    return TellCannotOpen(), nullptr;
  }
  panel->uiName = uiName;
  open_.push_back(panel);
  panel->uiLayer = layer;
  LetBeSeen(panel);
  // the main screen is known by heart, and its buttons see to that themselves
  if (!ConfigManager::Get<PreloadPanelCfgLoader>()->isPreloadPanel(uiName)) UnmeantTaps::IgnoreOn(panel->node);
  try {
    panel->Refresh(args);
  } catch (...) {
    error = std::current_exception();
  }
  if (HoldsOpen(panel)) {
    TurnAllPreloadui(uiName, false);
    RefreshSortingOrders();
    Raise(GameEventTypes::OpenPanelEvent, uiName);
    if (IsFullScreenPanel(uiName)) SetMainCameraCullingMaskToTerrian();
    if (HoldsOpen(panel)) GameInfoManager::PanelChildFalse(uiName, panel->node);
    HideForReasons();
  }
  if (error) {
    CloseFailed(panel);
    std::rethrow_exception(error);
  }
  return panel;
}

Ref<UIBase> PanelManager::LoadPanel(const std::string& uiName) {
  if (!AssetLoadManager::IsPartOfGame(BundleOf(uiName))) return nullptr;
  Ref<NodeTemplate> pattern = AssetLoadManager::LoadAsset<NodeTemplate>(BundleOf(uiName), uiName);
  Ref<Node> made = pattern && canvas_ ? pattern->Copy(canvas_->node) : nullptr;
  if (!made) return AssetLoadManager::UnLoadAssetBundle(BundleOf(uiName)), nullptr;
  made->name = uiName;
  if (made->layer != Layer::UI) made->SetLayerOfAll(Layer::UI);
  made->SetLocalScale({1, 1, 1});
  Ref<Rect> rect = made->GetOrAdd<Rect>();
  rect->SetAnchors({0, 0}, {1, 1});
  const Vec2 insets = SideInsets();
  rect->SetOffsets({insets.x, 0}, {-insets.y, 0});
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
    Guarded([&] { UIBase::closes(*closing); });  // what that changes may close it, too
  Ref<UIBase> panel = GetPanel(uiName);
  if (!panel) return;
  Instance()->PutPanel(panel);
  Raise(GameEventTypes::ClosePanelEvent, uiName);
  Instance()->TurnAllPreloadui(uiName, true);
}

// Who still taps on its buttons doesn't mean what stands behind them. A button as large as the screen takes all taps:
// there the finger stays on what it was on, such as the words of a talk, or beside it; all the other ground rests only
// until he has seen it. Whoever was about to leave a window that another tap has closed still goes to its cross. When
// nobody has tapped, it has gone by itself: the next tap on the ground is meant for the ground.
void PanelManager::IgnoreTapsOnButtons(const Ref<UIBase>& panel) const {
  constexpr float late = 0.6f, lateOnGround = 1, largest = 0.25f;  // seconds; of the screen
  constexpr float near = 60;                                       // pixels
  if (!panel->node->IsActive()) return;
  const Box2 whole = ScreenArea(*Parent()->GetRect());
  const float screen = whole.width * whole.height;
  auto ignore = [&](const Ref<Node>& node, float seconds) {
    const Box2 area = node->GetRect() && node->IsActiveSelf() ? ScreenArea(*node->GetRect()) : Box2();
    const bool isPlace = area.width * area.height < largest * screen;
    if (isPlace) UnmeantTaps::IgnoreIn(area, seconds);
    return isPlace;
  };
  const auto isTouched = [this](const Ref<Node>& node) {
    return node->GetRect() && ScreenArea(*node->GetRect()).Contains(touchedAt_);
  };
  const auto isOtherCross = [&](const Ref<Node>& button) { return button->name == "Close" && !isTouched(button); };
  for (auto& button : panel->node->GetAllBelow<TriggerListener>(false))
    if (!ignore(button->node, isOtherCross(button->node) ? lateOnGround : late) && !RestsFromFingers()) {
      for (auto& shown : button->node->Children()) ignore(shown, isTouched(shown) ? lateOnGround : UnmeantTaps::moment);
      UnmeantTaps::IgnoreIn({touchedAt_.x - near, touchedAt_.y - near, 2 * near, 2 * near}, lateOnGround);
      UnmeantTaps::IgnoreOnGround();
    }
}

// What a panel hides, it hides while it is open: nobody has to end that in OnClose.
static void EndReasonsOf(const UIBase& panel, const std::vector<OutOfSight*>& reasons) {
  const ClassInfo* info = FindClass(typeid(panel));
  const auto begin = uintptr_t(dynamic_cast<const void*>(&panel)), end = begin + (info ? info->size : 0);
  for (OutOfSight* reason : std::vector(reasons))
    if (const auto member = uintptr_t(reason); member >= begin && member < end) reason->End();
}

void PanelManager::PutPanel(const Ref<UIBase>& panel) {
  std::erase(open_, panel);
  std::erase(forced_, panel);
  if (cached_.size() >= MAX_RESIDENT_COUNT) {
    Ref<UIBase> oldest = cached_.back();
    cached_.pop_back();
    DestroyUI(oldest);
  }
  cached_.push_front(panel);
  IgnoreTapsOnButtons(panel);
  panel->isOutOfSight = false;
  panel->node->SetActive(false);
  Guarded([&] { panel->UIClose(); });
  EndReasonsOf(*panel, reasons_);
  RefreshSortingOrders();
}

void PanelManager::DestroyPanel(const std::string& uiName) {
  if (IsFullScreenPanel(uiName)) SetMainCameraCullingMaskToEverything();
  Ref<UIBase> panel = GetPanel(uiName);
  if (!panel) return;
  Raise(GameEventTypes::ClosePanelEvent, uiName);
  auto& self = *Instance();
  std::erase(self.open_, panel);
  std::erase(self.forced_, panel);
  self.IgnoreTapsOnButtons(panel);
  self.DestroyUI(panel);
  self.TurnAllPreloadui(uiName, true);
  RefreshSortingOrders();
}

void PanelManager::DestroyUI(Ref<UIBase> panel) {
  if (!panel) return;
  const std::string name = panel->uiName;
  Raise(GameEventTypes::DestroyPanelEvent, name);
  panel->UIDestroy();
  EndReasonsOf(*panel, reasons_);
  Scene::Destroy(panel->node);
  AssetLoadManager::UnLoadAssetBundle(BundleOf(name));
}

void PanelManager::CloseAllPanel() { CloseOtherPanel(""); }
void PanelManager::CloseOtherPanel(std::string_view uiName) {
  for (auto& panel : std::vector(OpenPanels()))
    if (panel && panel->uiName != uiName && Instance()->HoldsOpen(panel)) Instance()->PutPanel(panel);
}

void PanelManager::CloseLevelOnePanel() {
  for (auto& panel : std::vector(OpenPanels()))
    if (panel && LevelOnePanelValidate(panel->uiName)) ClosePanel(panel->uiName);
}

void PanelManager::ClosePanelPreload(const std::string& guidePanel) {
  auto stays = [](const StandsAs* panel) { return panel && panel->turn != Turn::Talk; };
  Ref<PreloadPanelCfgLoader> preloaded = ConfigManager::Get<PreloadPanelCfgLoader>();
  if (!preloaded->isPreloadPanel(guidePanel)) return;
  std::vector<Ref<UIBase>> panels = OpenPanels();
  for (auto& panel : panels | std::views::reverse)
    if (panel && !preloaded->isPreloadPanel(panel->uiName) && !stays(StandsAs::Find(panel->uiName)))
      ClosePanel(panel->uiName);
}

// ---- the back key

bool PanelManager::RestsFromFingers() {
  constexpr double tap = 0.5;  // seconds
  return FrameClock::RealNow() - Instance()->touched_ > tap;
}

static Ref<Node> FindNode(const Ref<Node>& node, bool onlyShown, auto fits) {
  if (onlyShown && !node->IsActiveSelf()) return nullptr;
  if (fits(node)) return node;
  for (auto& child : node->Children()) if (Ref<Node> found = FindNode(child, onlyShown, fits)) return found;
  return nullptr;
}

static bool IsCloseButton(const Ref<Node>& node) {
  static constexpr std::string_view names[] = {
      "close", "closebtn", "esc", "exit", "return", "cancel", "cancelbtn", "no", "nobtn"};
  Ref<TriggerListener> button = node->Get<TriggerListener>();
  if (!button) return false;
  const std::string name = LowerCase(node->name);
  return std::ranges::count(names, std::string_view(name).substr(name.starts_with("m_") ? 2 : 0)) ||
         std::ranges::count(button->triggers, "OnCloseEvent", [](auto& trigger) { return trigger.listener.handler; });
}

// On the button that takes away what lies over a page.
class StepsBack : public Component {};
REGISTER(StepsBack);

// That one, or else the shown button named "Close"; in a window that has none at all, the one that closes it or says no.
// What always stands on the screen is no window.
static Ref<Node> FindCloseButton(const Ref<UIBase>& panel) {
  const Ref<StepsBack> step = panel->node->IsActiveSelf() ? panel->node->GetBelow<StepsBack>(false) : nullptr;
  if (step) return step->node;
  auto isNamed = [](const Ref<Node>& node) { return node->name == "Close"; };
  if (Ref<Node> shown = FindNode(panel->node, true, isNamed)) return shown->Get<TriggerListener>() ? shown : nullptr;
  if (FindNode(panel->node, false, isNamed) ||
      ConfigManager::Get<PreloadPanelCfgLoader>()->isPreloadPanel(panel->uiName))
    return nullptr;
  return FindNode(panel->node, true, IsCloseButton);
}

// A question may have answers alone, and no cross.
static bool IsWindow(const Ref<UIBase>& panel) {
  if (!panel || !panel->node->IsActive() || StandsAs::Find(panel->uiName)) return false;
  return FindCloseButton(panel) ||
      (panel->node->GetBelow<OpenWindow>(false) &&
          !ConfigManager::Get<PreloadPanelCfgLoader>()->isPreloadPanel(panel->uiName));
}
bool GameItemUtil::IsAnyWindowOpen(std::string_view except) {
  return std::ranges::any_of(PanelManager::OpenPanels(),
      [&](const Ref<UIBase>& panel) { return IsWindow(panel) && panel->uiName != except; });
}

// The back key of a device, and Escape, unless it opens the developers' console. While somebody writes, it ends that.
void PanelManager::OnUpdate() {
  if (!Input::Touches().empty()) {
    touched_ = FrameClock::RealNow();
    touchedAt_ = Input::Touches().front().position;
  }
  const bool wrote = std::exchange(writes_, Input::TextArea().has_value());
  const bool back =
      Input::WentDown("AC Back") || (Input::WentDown("Escape") && !GameInfoManager::GetAttibuteBool("gm_console"));
  if (back && !wrote && !writes_) PhysicalClosePanel();
}

static bool IsBehindAnother(const Ref<UIBase>& panel, const Ref<Node>& button) {
  const Box2 area = ScreenArea(*button->GetRect());
  const Ref<Node> met = Pointers::At({area.x + area.width / 2, area.y + area.height / 2});
  const Ref<UIBase> above = met ? met->GetAbove<UIBase>() : nullptr;
  return above && above != panel && above->sortingOrder > panel->sortingOrder;
}

void PanelManager::PhysicalClosePanel() {
  if (Dropdown::CloseOpenOne()) return;
  std::vector<Ref<UIBase>> panels = OpenPanels();
  std::ranges::stable_sort(panels, std::greater(), &UIBase::sortingOrder);
  for (auto& panel : panels)
    if (Ref<Node> button = FindCloseButton(panel); button && !IsBehindAnother(panel, button))
      return Pointers::Click(button);
}
