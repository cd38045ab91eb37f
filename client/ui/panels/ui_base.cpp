#include "ui/panels/ui_base.h"

#include "core/config/language_pack.h"
#include "platform/widgets/canvas.h"

REGISTER(UIBase);

// OnStart may open this panel once more, or destroy it: then that has registered, or nobody has to.
void UIBase::Refresh(const PooledList& args) {
  const int opening = ++openings_;
  Ref<QuickVarList> before = std::exchange(data_, QuickVarList::Get());
  data_->AddVarlist(args);
  if (before) {
    before->Dispose();
    EndRegistration();
  } else {
    uiName = node->name;
    cacheCanvas = node->Get<Canvas>();
    Init();
  }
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

void UIBase::RaiseOrder(int by) {
  raisedBy += by, sortingOrder += by;
  if (cacheCanvas) cacheCanvas->sortingOrder = sortingOrder;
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
