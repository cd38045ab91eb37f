#include "hud/new_functions/function_flight.h"
#include "ui/openings/new_functions.h"
#include "ui/panel.h"

struct FunctionOpenUIPanelManifest {
  WIDGET(Rect, m_functionShow);
  WIDGET(SImage, m_funcImage);
  WIDGET(SimpleTween, m_funcAnimation);
  WIDGET(Rect, m_funcEffect);
};

// Presents a function that has just opened: first its own screen, if it has one, then its icon, which flies to the icon
// bar. The icon bar opens this panel, and tells the server when the icon has arrived.
class FunctionOpenUIPanel : public UIBase {
  static constexpr const char *icons = "CityFunctionIconUIPanel", *show = "FunctionShowUIPanel";
  FunctionOpenUIPanelManifest ui;
  Ref<FunctionFlight> flight;
  Vec3 m_pos{0};  // the button's place, in the interface's world units
  Row<FunctionHintCfg> m_functionCfg;

  void Init() override {
    ReadManifest(ui);
    flight = ui.m_functionShow->node->GetOrAdd<FunctionFlight>();
    flight->SetUp(ui.m_funcAnimation, ui.m_funcImage, ui.m_funcEffect);
    flight->Finished().Add({this, &FunctionOpenUIPanel::OnFunctionFinished});
    SetActive(ui.m_functionShow, false);
  }

  OPERATION(UpdateFunction);
  void UpdateFunction(float x, float y, float z, int function) {
    m_pos = {x, y, z};
    m_functionCfg = ConfigManager::Get<FunctionHintCfgLoader>()->GetConfig(function);
    if (ConfigManager::Get<FunctionShowCfgLoader>()->GetConfig(function))
      OpenPanel(ShowNewFunction{.function = function});
    else ShowFlyFunction();
  }

  OPERATION(ShowFlyFunction);
  void ShowFlyFunction() {
    if (m_functionCfg) flight->Wait(*m_functionCfg, m_pos);
  }

  HANDLER(OnClickFuncBtn);
  OPERATION(OnClickFuncBtn);
  void OnClickFuncBtn() {
    if (flight->Fly()) CallPanel(icons, "OnClickCloseFunctionOpen");
  }

  void OnFunctionFinished() {
    if (!GetPanel(icons)) return;
    SetActive(ui.m_functionShow, false);
    CallPanel(icons, "OnFunctionFinished");
  }
};
REGISTER(FunctionOpenUIPanel);
