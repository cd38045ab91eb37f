/*
 * Runs a panel through its opening, closing and destruction, and keeps the subscriptions and
 * bindings that it makes on the way. Refresh starts each opening, with Init only at the first. The
 * Listen overloads fill subscriptions_, and those whose callback shows something also add it to
 * shows_, from which WhenHeard and ShowAnew work. Closing ends only whileOpen_; a new opening or
 * the destruction ends the other subscriptions, while bindings last until the destruction.
 */
#include "ui/panels/ui_base.h"

#include "base/call_path.h"
#include "core/config/panel_tables.h"
#include "core/helpers/convert.h"
#include "core/managers.h"
#include "core/open_with.h"
#include "platform/widgets/canvas.h"
#include "ui/panels/changes_to_show.h"

REGISTER(UIBase);

// OnStart may open this panel again, or destroy it. Then Register has already been called, or isn't needed.
void UIBase::Refresh(const PooledList& args) try {
  // If OnStart opens the panel again, the inner call raises openings_ from 1 to 2 and registers.
  // The outer one still holds 1 and skips Register, which would otherwise subscribe everything
  // twice.
  const int opening = ++openings_;
  Ref<QuickVarList> before = std::exchange(data_, QuickVarList::Get());
  data_->AddVarlist(args);
  if (before) {
    before->Dispose();
    // Data() already holds the new arguments when UnRegister runs here.
    EndRegistration();
  } else {
    // Set before Init, so that Init can already use the name and the canvas.
    uiName = node->name;
    cacheCanvas = node->Get<Canvas>();
    Init();
    SetHelpButton();
  }
  OnStart();
  if (opening == openings_ && !destroyed_) Register();
} catch (const std::exception& error) {
  CallPath::TellOf(error);
  throw std::runtime_error(Describe() + ": " + error.what());
}

void UIBase::EndRegistration() {
  UnRegister();
  subscriptions_.EndAll();
  whileOpen_.EndAll();
  // Register fills this again at each opening; without clearing, the callbacks would pile up.
  shows_.clear();
  ChangesToShow::Forget(*this);
}

void UIBase::ShowAnew() const {
  // Works on a copy, since a callback may open the panel again, which clears shows_.
  for (auto& show : std::vector(shows_)) show();
  node->Get<UIBase>()->OnLateUpdate();  // some panels only note the change and show it here
}

void UIBase::UIClose() {
  // Ended before OnClose, so these handlers don't hear what OnClose sets off.
  whileOpen_.EndAll();
  OnClose();
}

void UIBase::UIDestroy() {
  // A second call does nothing. A panel that was never opened has no data_ and skips the steps, as
  // its Init hasn't run either.
  if (std::exchange(destroyed_, true) || !data_) return;
  Guarded([&] { EndRegistration(); });
  propertyBindings_.clear();
  recordBindings_.clear();
  Guarded([&] { Destroy(); });
  // Disposed last, because UnRegister and Destroy may still read the arguments.
  data_->Dispose();
}

void UIBase::ClearRenderTexture() { CallManager("RenderTextureManager", "ClearRenderTexture", {uiName}); }

std::string UIBase::GetLanguageText(std::string_view key) const { return GameItemUtil::GetLanguage(key); }

// Callbacks that show something run at the end of the frame, when all parts of a change have arrived.
Callback<void()> UIBase::WhenHeard(Callback<void()> callback) {
  // The Listen overloads that show something must add the callback to shows_ before they call
  // this. One that isn't found there is returned as it is and runs at once.
  if (!std::ranges::count(shows_, callback)) return callback;
  return {this, [this, callback] { ChangesToShow::Note(*this, callback); }};
}
void UIBase::Listen(GameEventTypes event, GameEventCallback callback) {
  // Runs with the event's arguments and stays out of shows_, so ShowAnew doesn't call it.
  subscriptions_.Listen(event, std::move(callback));
}
void UIBase::Listen(GameEventTypes event, Callback<void()> callback) {
  shows_.push_back(callback);
  const Callback<void()> heard = WhenHeard(std::move(callback));
  subscriptions_.Listen(event, {this, [heard](GameEventTypes, QuickVarList&) { heard(); }});
}
void UIBase::Listen(SERVER_CUSTOM_MESSAGE_ENUM message, CustomMessageCallback callback) {
  subscriptions_.Listen(message, std::move(callback));
}
void UIBase::Listen(Ref<NetObject> object, NetObject::PropCallback callback) {
  subscriptions_.Listen(std::move(object), std::move(callback));
}
void UIBase::Listen(Ref<NetObject> object, const std::string& record, NetObject::RecordCallback callback) {
  subscriptions_.Listen(std::move(object), record, std::move(callback));
}
void UIBase::Listen(Ref<NetView> view, NetView::ViewCallback callback) {
  subscriptions_.Listen(std::move(view), std::move(callback));
}
void UIBase::Listen(Ref<NetObject> object, const std::string& property, Callback<void()> callback) {
  shows_.push_back(callback);
  subscriptions_.Listen(std::move(object), property, WhenHeard(std::move(callback)));
}
void UIBase::Listen(E_VIEW_ID_DEF view, int configId, Callback<void()> callback) {
  shows_.push_back(callback);
  subscriptions_.Listen(view, configId, WhenHeard(std::move(callback)));
}

void UIBase::BindingPropsToText(
    WidgetOf<Text> text, Ref<NetObject> object, const std::string& format, const std::vector<std::string>& values) {
  if (!text) return;
  propertyBindings_.push_back(
      New<PropertyBinding>(object, values, [label = Ref<Text>(text), format](const std::vector<Variant>& now) {
    // The binding may outlast the label, so the label is checked at each update.
    if (label) label->SetText(FillFormat(format, now));
  }));
}
void UIBase::BindingPropToSlider(
    WidgetOf<Slider> slider, Ref<NetObject> object, float scale, const std::string& value) {
  if (!slider) return;
  propertyBindings_.push_back(New<PropertyBinding>(
      object, std::vector{value}, [bar = Ref<Slider>(slider), scale](const std::vector<Variant>& now) {
    // With a scale of 200, a value of 50 sets the bar to 0.25. A scale of 0 leaves the bar as it
    // is.
    if (bar && scale != 0) bar->value = GameConvert::FloatConvert(now[0]) / scale;
  }));
}
void UIBase::BindingRecordToView(Ref<LoopScrollView> list, Ref<NetObject> object, const std::string& record,
    RecordBindingCallback fill, int maxRow) {
  recordBindings_.push_back(New<RecordBinding>(list, object, record, std::move(fill), maxRow));
}
void UIBase::UnBindingRecordToView(const Ref<NetObject>& object, std::string_view record) {
  // Removes all bindings to this record of the object, whichever list they fill.
  std::erase_if(recordBindings_, [&](auto& binding) { return binding->Follows(object, record); });
}

void UIBase::SetHelpButton() {
  for (auto& button : m_helpButtons) SetBtnClick(button, {this, &UIBase::OnHelpClick});
}
void UIBase::OnHelpClick(int, Ref<Node> button) {
  // The button's node name and the panel's name together pick the row, so one handler serves all
  // help buttons.
  const ConmandHelpCfg help = ConfigManager::Get<ConmandHelpCfgLoader>()->GetConfig(button->name, uiName);
  OpenWith("HintMainPanel", "ShowHelp", {help.HelpText});
}
