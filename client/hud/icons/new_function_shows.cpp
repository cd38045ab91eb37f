// Presents functions that have just opened, one by one, and shows the next one to come beside the icons.
#include "figures/render_texture_manager.h"
#include "hud/icons/icon_bar.h"
#include "figures/show_models.h"
#include "net/network_manager.h"
#include "records/functions.h"
#include "services/new_functions.h"
#include "tables/scene_kind.h"
#include "ui/panels/panel_manager.h"

static constexpr const char* flight = "FunctionOpenUIPanel";

void CityFunctionIconUIPanel::InitFunction() {
  TriggerListener::Get(GetTargetNode("function_hint"))
      ->AddListener(PointerKind::Click, {this, &CityFunctionIconUIPanel::OnFunctionHintPanelOpen});
}

void CityFunctionIconUIPanel::RegisterFunction() {
  Listen(GameEventTypes::MainUIReady, {this, &CityFunctionIconUIPanel::OnMainUIReady});
  Listen<NewFunctionRows>(m_player, {this, &CityFunctionIconUIPanel::OnFunctionCallback});
  Listen<FunctionStates>(m_player, {this, &CityFunctionIconUIPanel::OnButtonControlCallBack});
}

void CityFunctionIconUIPanel::OnStartFunction() {
  if (!GetPanel(flight)) isPresenting_ = false;  // otherwise a presentation is already running
  ShowFunctionHint();
  UpdateFunction();
}

// ---- presenting a function

void CityFunctionIconUIPanel::UpdateFunction() {
  if (isPresenting_) return;
  std::vector<int> pending = NewFunctions::Pending();
  std::erase_if(pending, [this](int function) { return m_reported.contains(function); });
  if (IsFBScene() || pending.empty()) {
    if (GetPanel(flight)) DestroyPanel(flight);
    return;
  }
  auto function = ConfigManager::Get<FunctionHintCfgLoader>()->GetConfig(pending[0]);
  if (!function) return;
  Ref<Node> button = GetTargetNode(function->Button);
  if (!button) button = GetTargetNode("backpack");
  if (!button) return LogError("No ButtonTarget Flying To");
  ForceFlickForGuide();
  Layouts::Now(node);
  const Vec3 place = button->Position();
  if (!GetPanel(flight) && !OpenPanel(flight)) return;
  isPresenting_ = true;
  m_shownFunction = function->ID;
  CallPanel(flight, "UpdateFunction", {place.x, place.y, place.z, function->ID});
}

void CityFunctionIconUIPanel::OnClickCloseFunctionOpen() {
  m_isTopInfoVisible = m_isDownInfoVisible = false;
  CallPanel("DualTouchPanel", "ShowSkillUI");
  PanelManager::ShowPanel("CityPromptUIPanel");
  SetCloneInfoActive(false, false);
  SwitchHideTopButton(false, true);
}

// Reports the function that was presented, since the record may have changed meanwhile. Then the next one follows.
void CityFunctionIconUIPanel::OnFunctionFinished() {
  if (!isPresenting_) return;
  isPresenting_ = false;
  if (NewFunctions::Pending().empty()) return;
  m_reported.insert(m_shownFunction);
  Send(SeeNewFunction{m_shownFunction});
  UpdateFunction();
}

void CityFunctionIconUIPanel::OnFunctionCallback(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int row, int, const Variant&) {
  ShowFunctionHint();
  UpdateFunction();
  if (row == awaitedFunction_ || row < 0 || !NewFunctions::IsAnnounced(NewFunctionRows::Of(m_player)[row].function))
    return;
  awaitedFunction_ = row;
  m_isInvokeShow = true;
}
void CityFunctionIconUIPanel::OnButtonControlCallBack(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) {
  ShowFunctionHint();
}

void CityFunctionIconUIPanel::OnUpdateInvokeShow() {
  if (!m_isInvokeShow) return;
  m_endTime += FrameClock::FrameTime();
  if (m_endTime < 1.5) return;
  m_endTime = 0;
  if (NewFunctions::IsAnyFlying() || !m_invokeEvent || m_player->Get(prop::CurGuideIsTrigger) >= 1) return;
  m_isInvokeShow = false;
  std::exchange(m_invokeEvent, {})();
}

// ---- the hint to the next function

void CityFunctionIconUIPanel::ShowFunctionHint() {
  m_curShowSwitchType = NewFunctions::Next();
  HideOrShowFunctionHint(!m_isDownInfoVisible);
  if (m_curShowSwitchType > 0) ShowFunctionHintDetails();
}
void CityFunctionIconUIPanel::HideOrShowFunctionHint(bool visible) {
  SetActive({node, "function_hint"}, visible && !IsFBScene() && m_curShowSwitchType > 0);
}

void CityFunctionIconUIPanel::ShowFunctionHintDetails() {
  const Ref<Node> hint = GetTargetNode("function_hint");
  const Ref<RenderRotation> model = GetTargetComponent<RenderRotation>("function_hint/RawImage");
  auto row = ConfigManager::Get<FunctionShowCfgLoader>()->GetConfig(m_curShowSwitchType);
  if (!row) return SetActive(model, false);
  if (row->ShowModelType != 0) {
    SetActive({ui.FirstRecharge->node, "panel"}, false);
    RenderTextureManager::ClearMultiRender(uiName);
  }
  ShowModel(model, row->ShowModelType, row->ShowModelArg, uiName, Seen::Half);
  SetText({hint, "name"}, GetLanguageText(row->ShowTitle));
  SetText({hint, "level"}, GetLanguageText(row->ShowCond));
  SetPhoto({hint, "icon"}, row->ShowIcon);
  ShowFunctionHelp(GetTargetNode("function_hint/Help")->IsActiveSelf());
}

void CityFunctionIconUIPanel::OnFunctionHintPanelOpen() {
  if (m_curShowSwitchType <= 0) return;
  if (m_curShowSwitchType == 65) OpenPanel("MakioPhotoWallPanel");
  else if (m_curShowSwitchType == 45) OpenPanel("PhotoWallPanel");
  else ShowFunctionHelp(!GetTargetNode("function_hint/Help")->IsActiveSelf());
}

void CityFunctionIconUIPanel::ShowFunctionHelp(bool visible) {
  const Ref<Node> help = GetTargetNode("function_hint/Help");
  auto row = visible ? ConfigManager::Get<FunctionShowCfgLoader>()->GetConfig(m_curShowSwitchType) : nullptr;
  help->SetActive(bool(row));
  if (!row) return;
  SetText({help, "introduction/Text"}, GetLanguageText(row->HelpText));
  SetText({help, "condition/Text"}, GetLanguageText(row->HelpCond));
  SetActive({help, "iconbg/icon"}, row->HelpTypeType == int(ShowKind::Picture));
  if (row->HelpTypeType == int(ShowKind::Picture)) SetPhoto({help, "iconbg/icon"}, row->HelpTypeArg);
  ShowModel(GetTargetComponent<RenderRotation>("function_hint/Help/iconbg/RawImage"), row->HelpTypeType,
      row->HelpTypeArg, uiName, Seen::Half);
}
