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
  Ref<FunctionFlight> flight_;
  Vec3 pos_{0};  // the button's place, in the interface's world units
  Row<FunctionHintCfg> functionCfg_;

  void Init() override {
    ReadManifest(ui);
    flight_ = ui.m_functionShow->node->GetOrAdd<FunctionFlight>();
    flight_->SetUp(ui.m_funcAnimation, ui.m_funcImage, ui.m_funcEffect);
    flight_->Finished().Add({this, &FunctionOpenUIPanel::OnFunctionFinished});
    SetActive(ui.m_functionShow, false);
  }

  OPERATION(UpdateFunction);
  void UpdateFunction(float x, float y, float z, int function) {
    pos_ = {x, y, z};
    functionCfg_ = ConfigManager::Get<FunctionHintCfgLoader>()->GetConfig(function);
    if (ConfigManager::Get<FunctionShowCfgLoader>()->GetConfig(function))
      OpenPanel(ShowNewFunction{.function = function});
    else ShowFlyFunction();
  }

  OPERATION(ShowFlyFunction);
  void ShowFlyFunction() {
    if (functionCfg_) flight_->Wait(*functionCfg_, pos_);
  }

  HANDLER(OnClickFuncBtn);
  OPERATION(OnClickFuncBtn);
  void OnClickFuncBtn() {
    if (flight_->Fly()) CallPanel(icons, "OnClickCloseFunctionOpen");
  }

  void OnFunctionFinished() {
    if (!GetPanel(icons)) return;
    SetActive(ui.m_functionShow, false);
    CallPanel(icons, "OnFunctionFinished");
  }
};
REGISTER(FunctionOpenUIPanel);
