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

// Wires the hint node to OnFunctionHintPanelOpen, so a click on the hint opens a panel or toggles
// its help.
void CityFunctionIconUIPanel::InitFunction() {
  TriggerListener::Get(GetTargetNode("function_hint"))
      ->AddListener(PointerKind::Click, {this, &CityFunctionIconUIPanel::OnFunctionHintPanelOpen});
}

void CityFunctionIconUIPanel::RegisterFunction() {
  Listen(GameEventTypes::MainUIReady, {this, &CityFunctionIconUIPanel::OnMainUIReady});
  Listen<NewFunctionRows>(player_, {this, &CityFunctionIconUIPanel::OnFunctionCallback});
  Listen<FunctionStates>(player_, {this, &CityFunctionIconUIPanel::OnButtonControlCallBack});
}

// The flag is reset only when no flight panel exists; UpdateFunction would otherwise start a
// second presentation over the first.
void CityFunctionIconUIPanel::OnStartFunction() {
  if (!GetPanel(flight)) isPresenting_ = false;  // otherwise a presentation is already running
  ShowFunctionHint();
  UpdateFunction();
}

// ---- presenting a function

void CityFunctionIconUIPanel::UpdateFunction() {
  // One presentation runs at a time. Calls that arrive meanwhile lose nothing, because
  // OnFunctionFinished calls this again and the pending list is read anew.
  if (isPresenting_) return;
  std::vector<int> pending = NewFunctions::Pending();
  std::erase_if(pending, [this](int function) { return reported_.contains(function); });
  // The flight panel stays open from one function to the next and is destroyed here once nothing
  // is left to present.
  if (IsFBScene() || pending.empty()) {
    if (GetPanel(flight)) DestroyPanel(flight);
    return;
  }
  auto function = ConfigManager::Get<FunctionHintCfgLoader>()->GetConfig(pending[0]);
  if (!function) return;
  Ref<Node> button = GetTargetNode(function->Button);
  // A function whose own button isn't found flies to the backpack; only if that is missing too
  // does the presentation fail.
  if (!button) button = GetTargetNode("backpack");
  if (!button) return LogError("No ButtonTarget Flying To");
  ForceFlickForGuide();
  Layouts::Now(node);
  // The place is read once and handed over as plain numbers, so whatever moves the button has to
  // happen before this line.
  const Vec3 place = button->Position();
  if (!GetPanel(flight) && !OpenPanel(flight)) return;
  // Set only once the panel is there; if opening it failed, the next call tries again.
  isPresenting_ = true;
  shownFunction_ = function->ID;
  CallPanel(flight, "UpdateFunction", {place.x, place.y, place.z, function->ID});
}

// The flight panel calls this when the icon sets off, not when it lands. While
// CrossManager::isCross() holds, SwitchHideTopButton returns before it touches isTopInfoVisible_,
// so there this assignment alone clears it.
void CityFunctionIconUIPanel::OnClickCloseFunctionOpen() {
  isTopInfoVisible_ = isDownInfoVisible_ = false;
  CallPanel("DualTouchPanel", "ShowSkillUI");
  PanelManager::ShowPanel("CityPromptUIPanel");
  SetCloneInfoActive(false, false);
  SwitchHideTopButton(false, true);
}

// Reports the function that was presented, since the record may have changed meanwhile. Then the next one follows.
void CityFunctionIconUIPanel::OnFunctionFinished() {
  if (!isPresenting_) return;
  // Cleared before UpdateFunction below, which does nothing while it is set.
  isPresenting_ = false;
  if (NewFunctions::Pending().empty()) return;
  // The function may stay pending after the message is sent. Without this entry UpdateFunction
  // would pick it again as the first one.
  reported_.insert(shownFunction_);
  Send(SeeNewFunction{shownFunction_});
  UpdateFunction();
}

void CityFunctionIconUIPanel::OnFunctionCallback(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int row, int, const Variant&) {
  ShowFunctionHint();
  UpdateFunction();
  // The row already awaited doesn't start the wait twice, and a negative row is turned away before
  // it can index the record.
  if (row == awaitedFunction_ || row < 0 || !NewFunctions::IsAnnounced(NewFunctionRows::Of(player_)[row].function))
    return;
  awaitedFunction_ = row;
  isInvokeShow_ = true;
}
void CityFunctionIconUIPanel::OnButtonControlCallBack(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) {
  ShowFunctionHint();
}

void CityFunctionIconUIPanel::OnUpdateInvokeShow() {
  if (!isInvokeShow_) return;
  endTime_ += FrameClock::FrameTime();
  if (endTime_ < 1.5) return;
  // The count restarts even if a condition below fails. As isInvokeShow_ stays set, the next try
  // follows 1.5 seconds later instead of on the next frame.
  endTime_ = 0;
  if (NewFunctions::IsAnyFlying() || !invokeEvent_ || player_->Get(prop::CurGuideIsTrigger) >= 1) return;
  isInvokeShow_ = false;
  // The event is emptied before it runs, so it runs once, and a new event set from inside it
  // survives.
  std::exchange(invokeEvent_, {})();
}

// ---- the hint to the next function

void CityFunctionIconUIPanel::ShowFunctionHint() {
  curShowSwitchType_ = NewFunctions::Next();
  // The hint and the lower icons exclude each other: it shows only while those are folded.
  HideOrShowFunctionHint(!isDownInfoVisible_);
  if (curShowSwitchType_ > 0) ShowFunctionHintDetails();
}
void CityFunctionIconUIPanel::HideOrShowFunctionHint(bool visible) {
  SetActive({node, "function_hint"}, visible && !IsFBScene() && curShowSwitchType_ > 0);
}

void CityFunctionIconUIPanel::ShowFunctionHintDetails() {
  const Ref<Node> hint = GetTargetNode("function_hint");
  const Ref<RenderRotation> model = GetTargetComponent<RenderRotation>("function_hint/RawImage");
  auto row = ConfigManager::Get<FunctionShowCfgLoader>()->GetConfig(curShowSwitchType_);
  if (!row) return SetActive(model, false);
  if (row->ShowModelType != 0) {
    SetActive({ui.FirstRecharge->node, "panel"}, false);
    RenderTextureManager::ClearMultiRender(uiName);
  }
  ShowModel(model, row->ShowModelType, row->ShowModelArg, uiName, Seen::Half);
  SetText({hint, "name"}, GetLanguageText(row->ShowTitle));
  SetText({hint, "level"}, GetLanguageText(row->ShowCond));
  SetPhoto({hint, "icon"}, row->ShowIcon);
  // Passing the present state refreshes a help that is open with the new function's texts and
  // leaves a closed one closed.
  ShowFunctionHelp(GetTargetNode("function_hint/Help")->IsActiveSelf());
}

void CityFunctionIconUIPanel::OnFunctionHintPanelOpen() {
  if (curShowSwitchType_ <= 0) return;
  // Functions 65 and 45 have panels of their own; for the others a click opens or closes the help.
  if (curShowSwitchType_ == 65) OpenPanel("MakioPhotoWallPanel");
  else if (curShowSwitchType_ == 45) OpenPanel("PhotoWallPanel");
  else ShowFunctionHelp(!GetTargetNode("function_hint/Help")->IsActiveSelf());
}

void CityFunctionIconUIPanel::ShowFunctionHelp(bool visible) {
  const Ref<Node> help = GetTargetNode("function_hint/Help");
  // Asking for no help and finding no row end the same way: the help is closed.
  auto row = visible ? ConfigManager::Get<FunctionShowCfgLoader>()->GetConfig(curShowSwitchType_) : nullptr;
  help->SetActive(bool(row));
  if (!row) return;
  SetText({help, "introduction/Text"}, GetLanguageText(row->HelpText));
  SetText({help, "condition/Text"}, GetLanguageText(row->HelpCond));
  SetActive({help, "iconbg/icon"}, row->HelpTypeType == int(ShowKind::Picture));
  if (row->HelpTypeType == int(ShowKind::Picture)) SetPhoto({help, "iconbg/icon"}, row->HelpTypeArg);
  ShowModel(GetTargetComponent<RenderRotation>("function_hint/Help/iconbg/RawImage"), row->HelpTypeType,
      row->HelpTypeArg, uiName, Seen::Half);
}
