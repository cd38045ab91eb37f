#pragma once
#include <deque>

#include "platform/scene/manager.h"
#include "ui/panels/out_of_sight.h"
#include "ui/panels/ui_base.h"

class Camera;

// Manages the game's panels by their names: opens, hides and closes them.
//
// A panel is the template of that name in "ui/NAME.bundle", in lower case, with the class registered under its name,
// see UIBase. All functions finish their work before they return. Panels may call them at any time, also for
// themselves. The last six closed panels are cached. All panels are destroyed with the scene. Code in lower layers uses
// core/panels.h instead.
//
// The panel opened last is on top of its layer. Opening it again doesn't move it. RefreshSortingOrders gives each panel
// ten places in the drawing order, so that effects can be just before or behind it.
class PanelManager : public ManagerTemplate<PanelManager>, private PanelHost {
 public:
  static constexpr int MAX_RESIDENT_COUNT = 6, StepOrder = 10;

  // Returns none if there is no such panel. If it is already open, it gets the new arguments and stays where it is. The
  // arguments are copied.
  static Ref<UIBase> OpenPanel(const std::string& uiName, UILAYER layer = UILAYER::NORMAL, const PooledList& args = {});
  // Returns none if the panel isn't a T.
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
  // In the order in which they were opened.
  static const std::vector<Ref<UIBase>>& OpenPanels() { return Instance()->open_; }

  // ---- showing and hiding: a hidden panel stays open
  // Only for the code that has opened the panel. To hide other panels for a while, use OutOfSight.

  static bool ShowPanel(const std::string& uiName);  // returns false unless it is open
  static bool HidePanel(const std::string& uiName);
  static void TurnPanel(const std::string& uiName, bool on);
  static void TurnPanel(const std::string& uiName, bool on, const PooledList& args);

  // ---- closing and destroying

  static void ClosePanel(const std::string& uiName);
  static void DestroyPanel(const std::string& uiName);
  static void CloseAllPanel();  // calls no events, like CloseOtherPanel
  static void CloseOtherPanel(std::string_view uiName);
  static void CloseLevelOnePanel();  // lasting
  // Closes what covers `guidePanel`, for a step of the tutorial there.
  static void ClosePanelPreload(const std::string& guidePanel);
  static void PhysicalClosePanel();  // for the device's back key: presses the topmost button named "Close"

  // ---- drawing order

  static void RefreshSortingOrders();
  static void SetPanelOrder(const Ref<UIBase>& panel, int order);
  static void ForceSetPanelOrder(const Ref<UIBase>& panel, int order);  // keeps this order until it closes

  // ---- kinds of panels, from the tables

  static bool LevelOnePanelValidate(const std::string& uiName);  // true for the screen of a main feature
  static bool HasPanelLevelOne();
  static bool IsFullScreenPanel(const std::string& uiName);
  // If the device lacks its files, returns false and offers to download them.
  static bool CheckPanelAsset(const std::string& uiName);
  static void OpenDownLoadPanel() { OpenPanel("ResourceDownloadPanel"); }
  static bool IsIphoneX();

  static void SetMainCameraCullingMaskToTerrian();
  static void SetMainCameraCullingMaskToEverything();

  // ---- nodes and cameras

  static Ref<Node> cachePanelMgrTransform() { return Instance()->node; }  // panels play their sounds here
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
  void HideAndShow();
  void EndHidersOf(const UIBase& panel);
  void LetBeSeen(const Ref<UIBase>& panel);  // called when it is opened or shown again

  Ref<UIBase> FetchPanel(const std::string& uiName, UILAYER layer, const PooledList& args);
  Ref<UIBase> LoadPanel(const std::string& uiName);
  void PutPanel(const Ref<UIBase>& panel);
  void DestroyUI(Ref<UIBase> panel);
  void TurnAllPreloadui(const std::string& uiName, bool show);
  bool HoldsOpen(const Ref<UIBase>& panel) const { return std::ranges::find(open_, panel) != open_.end(); }

  std::vector<Ref<UIBase>> open_;
  std::deque<Ref<UIBase>> cached_;  // the last closed one first
  std::vector<Ref<UIBase>> forced_;  // panels with a forced order
  std::vector<OutOfSight*> hiders_;
  Ref<Canvas> canvas_;
  Ref<Camera> camera_;
};
