#include "ui/panels/ui_base.h"

#include "core/config/language_pack.h"
#include "platform/widgets/canvas.h"

REGISTER(UIBase);

void UIBase::Initialization(Ref<QuickVarList> args) {
  uiName = node->name;
  cacheCanvas = node->Get<Canvas>();
  Take(std::move(args));
  Init();
  Start();
}

void UIBase::Refresh(Ref<QuickVarList> args) {
  Take(std::move(args));
  EndRegistration();
  Start();
}

void UIBase::Take(Ref<QuickVarList> args) {
  if (data_) data_->Dispose();
  data_ = args ? std::move(args) : QuickVarList::Get();
}

// OnStart may open this panel once more, or destroy it: then that has registered, or nobody has to.
void UIBase::Start() {
  const int opening = ++openings_;
  OnStart();
  if (opening == openings_ && !destroyed_) Register();
}

void UIBase::EndRegistration() {
  UnRegister();
  subscriptions_.EndAll();
}

void UIBase::UIDestroy() {
  if (std::exchange(destroyed_, true) || !data_) return;
  Guarded([&] { EndRegistration(); });
  Guarded([&] { Destroy(); });
  data_->Dispose();
}

std::string UIBase::GetLanguageText(std::string_view key) const {
  return ConfigManager::Get<LanguagePackLoader>()->GetConfig(key);
}

template <class... Args>
static Callback<void(Args...)> Heard(UIBase* panel, Callback<void(Args...)> callback, bool onlyWhileShown) {
  if (!onlyWhileShown) return callback;
  return {panel, [=](Args... args) { if (panel->IsShown()) callback(args...); }};
}
void UIBase::Listen(GameEventTypes event, GameEventCallback callback, Hears when) {
  subscriptions_.Listen(event, Heard(this, std::move(callback), when == Hears::WhileShown));
}
void UIBase::Listen(SERVER_CUSTOM_MESSAGE_ENUM message, CustomMessageCallback callback, Hears when) {
  subscriptions_.Listen(message, Heard(this, std::move(callback), when == Hears::WhileShown));
}
void UIBase::Listen(Ref<NetObject> object, NetObject::PropCallback callback, Hears when) {
  subscriptions_.Listen(std::move(object), Heard(this, std::move(callback), when == Hears::WhileShown));
}
void UIBase::Listen(Ref<NetObject> object, const std::string& record, NetObject::RecordCallback callback, Hears when) {
  subscriptions_.Listen(std::move(object), record, Heard(this, std::move(callback), when == Hears::WhileShown));
}
void UIBase::Listen(Ref<NetView> view, NetView::ViewCallback callback, Hears when) {
  subscriptions_.Listen(std::move(view), Heard(this, std::move(callback), when == Hears::WhileShown));
}
