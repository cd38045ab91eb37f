#pragma once
#include <deque>

#include "platform/scene/manager.h"
#include "ui/panels/out_of_sight.h"
#include "ui/panels/ui_base.h"

class Camera;

// Opens, shows, hides, closes and destroys every screen of the game by its name.
//
// A panel is the template of its name in "ui/NAME.bundle", in lower case, with the class registered under
// its name, see UIBase. All operations are done when they return, and panels may use them within their own
// steps, on themselves too. Closed panels stay in a cache, the last six of them; all panels end with the
// scene. Rooms below know panels through core/panels.h.
//
// The newest panel of a layer lies on top, and one that is opened again while it is open keeps its place;
// RefreshSortingOrders gives every panel ten places, so that effects can lie just before and behind it.
class PanelManager : public ManagerTemplate<PanelManager>, private PanelHost {
 public:
  static constexpr int MAX_RESIDENT_COUNT = 6, StepOrder = 10;

  // None when the panel does not exist. An open panel takes the new arguments, and stays where it is. The arguments
  // are copied.
  static Ref<UIBase> OpenPanel(const std::string& uiName, UILAYER layer = UILAYER::NORMAL, const PooledList& args = {});
  // None when it is no T.
  template <class T>
  static Ref<T> OpenPanel(const std::string& uiName, UILAYER layer = UILAYER::NORMAL, const PooledList& args = {}) {
    return OpenPanel(uiName, layer, args).template As<T>();
  }

  static Ref<UIBase> GetPanel(std::string_view uiName);  // none unless it is open
  template <class T>
  static Ref<T> GetPanel(std::string_view uiName) {
    return GetPanel(uiName).template As<T>();
  }
  static bool IsOpen(std::string_view uiName) { return bool(GetPanel(uiName)); }
  static Ref<Node> GetPanelTransform(std::string_view uiName);
  static const std::vector<Ref<UIBase>>& OpenPanels() { return Instance()->open_; }  // in the order of their opening

  // ---- shown or hidden: a hidden panel stays open
  // For whoever has opened the panel. Who hides those of others has a reason that ends, see OutOfSight.

  static bool ShowPanel(const std::string& uiName);  // false unless it is open
  static bool HidePanel(const std::string& uiName);
  static void TurnPanel(const std::string& uiName, bool on);
  static void TurnPanel(const std::string& uiName, bool on, const PooledList& args);

  // ---- closed or gone

  static void ClosePanel(const std::string& uiName);
  static void DestroyPanel(const std::string& uiName);
  static void CloseAllPanel();  // tells nobody, like the next
  static void CloseOtherPanel(std::string_view uiName);
  static void CloseLevelOnePanel();  // lasting
  static void ClosePanelPreload(const std::string& guidePanel);  // for a step of the tutorial on that panel
  static void PhysicalClosePanel();  // the device's back key: presses the topmost button named "Close"

  // ---- orders

  static void RefreshSortingOrders();
  static void SetPanelOrder(const Ref<UIBase>& panel, int order);
  static void ForceSetPanelOrder(const Ref<UIBase>& panel, int order);  // it keeps this one while it is open

  // ---- tables

  static bool LevelOnePanelValidate(const std::string& uiName);  // a main feature screen
  static bool HasPanelLevelOne();
  static bool IsFullScreenPanel(const std::string& uiName);
  static bool CheckPanelAsset(const std::string& uiName);  // offers the download of what this device lacks
  static void OpenDownLoadPanel() { OpenPanel("ResourceDownloadPanel"); }
  static bool IsIphoneX();

  static void SetMainCameraCullingMaskToTerrian();
  static void SetMainCameraCullingMaskToEverything();

  // ---- places

  static Ref<Node> cachePanelMgrTransform() { return Instance()->node; }  // where panels play their sounds
  static Vec2 canvasSize() { return {1920, 1080}; }  // lasting
  static Ref<Camera> uiCamera() { return Instance()->camera_; }
  static Ref<Canvas> uiCanvas() { return Instance()->canvas_; }
  static Ref<Node> Parent();  // the node that holds all panels
  static int childCount() { return Parent()->ChildCount(); }  // lasting

 private:
  template <class... Args>
  static void Raise(GameEventTypes event, const Args&... values) {
    PooledList args{values...};
    GameEventManager::RaiseEvent(event, args);
  }

  void InitManager() override;
  void OnUpdate() override;
  void OnDestroy() override;
  OPERATION(PreservePreloadPanelBundle);
  void PreservePreloadPanelBundle();
  void OnEnterScene(GameEventTypes, QuickVarList&);
  void OnExitScene(GameEventTypes, QuickVarList&);
  void Clear();

  Ref<Object> Open(std::string_view panel, UILAYER layer, Ref<QuickVarList> args) override;
  void Close(std::string_view panel) override { ClosePanel(std::string(panel)); }
  void Destroy(std::string_view panel) override { DestroyPanel(std::string(panel)); }
  Ref<Object> OpenOwn(std::string_view panel) override { return OpenPanel(std::string(panel)); }
  Ref<Object> Find(std::string_view panel) override { return GetPanel(panel); }

  friend class OutOfSight;
  void HideForReasons();
  void LetBeSeen(const Ref<UIBase>& panel);  // it has been opened or shown anew

  Ref<UIBase> FetchPanel(const std::string& uiName, UILAYER layer, const PooledList& args);
  Ref<UIBase> LoadPanel(const std::string& uiName);
  void PutPanel(const Ref<UIBase>& panel);
  void DestroyUI(Ref<UIBase> panel);
  void TurnAllPreloadui(const std::string& uiName, bool show);
  bool HoldsOpen(const Ref<UIBase>& panel) const { return std::ranges::find(open_, panel) != open_.end(); }

  std::vector<Ref<UIBase>> open_;
  std::deque<Ref<UIBase>> cached_;  // the latest closed first
  std::vector<Ref<UIBase>> forced_;  // with an order of their own
  std::vector<OutOfSight*> reasons_;
  Ref<Canvas> canvas_;
  Ref<Camera> camera_;
};
