#include "net/subscriptions.h"

void Subscriptions::Listen(GameEventTypes event, GameEventCallback callback) {
  GameEventManager::RegisterEvent(event, callback);
  endings_.push_back([=] { GameEventManager::UnregisterEvent(event, callback); });
}

void Subscriptions::Listen(SERVER_CUSTOM_MESSAGE_ENUM message, CustomMessageCallback callback) {
  NetworkManager::RegisterServerCustom(message, callback);
  endings_.push_back([=] { NetworkManager::UnregisterServerCustom(message, callback); });
}

// An object or view that is not there raises no changes.
void Subscriptions::Listen(Ref<NetObject> object, NetObject::PropCallback callback) {
  if (!object) return;
  object->RegisterPropertyChange(callback);
  endings_.push_back([=] { object->UnregisterPropertyChange(callback); });
}

void Subscriptions::Listen(Ref<NetObject> object, const std::string& record, NetObject::RecordCallback callback) {
  if (!object) return;
  object->RegisterRecordChange(record, callback);
  endings_.push_back([=] { object->UnregisterRecordChange(record, callback); });
}

void Subscriptions::Listen(Ref<NetView> view, NetView::ViewCallback callback) {
  if (!view) return;
  view->RegisterViewChange(callback);
  endings_.push_back([=] { view->UnregisterViewChange(callback); });
}

// The managers may have ended before.
void Subscriptions::EndAll() {
  for (auto endings = std::exchange(endings_, {}); auto& end : endings) Guarded(end);
}
