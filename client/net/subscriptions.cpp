/*
 * Pairs each registration with a stored function that takes it back, so that EndAll can end them
 * together without knowing their kinds. The simpler overloads register the caller's callback
 * directly. Those for one property or for the things of a view put a small helper object in
 * between, which filters the changes and lives as long as its ending is stored.
 */
#include "net/subscriptions.h"

void Subscriptions::Listen(GameEventTypes event, GameEventCallback callback) {
  GameEventManager::RegisterEvent(event, callback);
  // The lambda copies the callback, because the parameter is gone by the time it runs and the same
  // callback is needed to unregister.
  endings_.push_back([=] { GameEventManager::UnregisterEvent(event, callback); });
}

void Subscriptions::Listen(SERVER_CUSTOM_MESSAGE_ENUM message, CustomMessageCallback callback) {
  NetworkManager::RegisterServerCustom(message, callback);
  endings_.push_back([=] { NetworkManager::UnregisterServerCustom(message, callback); });
}

// Does nothing if the object or view doesn't exist.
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

void Subscriptions::ListenToRecord(Ref<NetObject> object, const std::string& record, Callback<void()> callback) {
  // The wrapper gets the same target as the callback inside it, so both belong to one object.
  Ref<Object> owner = callback.Target();
  NetObject::RecordCallback any{owner.get(),
      [callback](
          Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) { callback(); }};
  Listen(std::move(object), record, std::move(any));
}

void Subscriptions::Listen(Ref<NetView> view, NetView::ViewCallback callback) {
  if (!view) return;
  view->RegisterViewChange(callback);
  endings_.push_back([=] { view->UnregisterViewChange(callback); });
}

namespace {
// A property callback hears of changes to all properties of the object, so this passes on those
// with the right name.
struct FollowedProperty : Object {
  std::string name;
  Callback<void()> callback;
  void OnChanged(Ref<NetObject>, const std::string& changed, const Variant&, const Variant&) {
    if (changed == name) callback();
  }
};

// Follows the things of one view by its id, also when the view is made later or made anew. `view`
// is the one it is registered with now, or null.
struct FollowedThings : Object {
  E_VIEW_ID_DEF id;
  int configId;
  Callback<void()> callback;
  Ref<NetView> view;

  void Use(Ref<NetView> now) {
    // The old view is left first, or its changes would still arrive. Use(nullptr) just leaves.
    if (view) view->UnregisterThingChange({this, &FollowedThings::OnThingChanged});
    view = std::move(now);
    if (view) view->RegisterThingChange({this, &FollowedThings::OnThingChanged});
  }
  void OnThingChanged(int changed) {
    // 0 stands for everything on either side. With configId 7, changes of 7 and 0 are passed on
    // and one of 8 is not. With configId 0 all are.
    if (configId == 0 || changed == 0 || changed == configId) callback();
  }
  void OnViewMade(GameEventTypes, QuickVarList&) {
    // The event comes for other views as well, so the view is looked up by its own id. If that
    // gives the view already followed, nothing happens, which avoids a second registration.
    Ref<NetView> now = NetObjectManager::GetView(id);
    if (now && now != view) {  // another callback may have come first
      Use(now);
      callback();
    }
  }
};
}  // namespace

// The name may be that of a property or of a record, so both are listened to. `object` is copied
// for the first and moved for the last use. If it is null, nothing is registered.
void Subscriptions::Listen(Ref<NetObject> object, const std::string& property, Callback<void()> callback) {
  Ref<FollowedProperty> followed = New<FollowedProperty>();
  followed->name = property;
  followed->callback = std::move(callback);
  Listen(object, {followed.get(), &FollowedProperty::OnChanged});
  endings_.push_back([followed] {});  // keeps `followed` alive as long as the subscription
  ListenToRecord(std::move(object), property, followed->callback);
}

void Subscriptions::Listen(E_VIEW_ID_DEF view, int configId, Callback<void()> callback) {
  Ref<FollowedThings> followed = New<FollowedThings>();
  followed->id = view;
  followed->configId = configId;
  followed->callback = std::move(callback);
  // The view may not exist yet. Then nothing is registered with it, and OnViewMade catches up when
  // it is made. If it exists, the callback isn't called for what it already holds.
  followed->Use(NetObjectManager::GetView(view));
  Listen(GameEventTypes::NetViewAdd, {followed.get(), &FollowedThings::OnViewMade});
  // Endings run in the order they were stored, so the helper stops hearing of new views before it
  // leaves its view, and can't pick up another one in between.
  endings_.push_back([followed] { followed->Use(nullptr); });
}

// Errors are ignored, because the managers may have ended already.
void Subscriptions::EndAll() {
  // The list is emptied before the endings run, so an ending that calls Listen or EndAll doesn't
  // change the list being walked. Each ending is guarded by itself, so one that fails doesn't stop
  // the others. Calling this with nothing registered does nothing.
  for (auto endings = std::exchange(endings_, {}); auto& end : endings) Guarded(end);
}
