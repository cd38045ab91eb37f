#pragma once
#include <functional>

#include "core/game_event_manager.h"
#include "net/net_object_manager.h"
#include "net/hearing.h"

// Keeps the callbacks of a panel, manager or other component. EndAll and the destructor remove them all.
class Subscriptions {
 public:
  Subscriptions() = default;
  Subscriptions(const Subscriptions&) = delete;
  ~Subscriptions() { EndAll(); }

  void Listen(GameEventTypes event, GameEventCallback callback);
  void Listen(SERVER_CUSTOM_MESSAGE_ENUM message, CustomMessageCallback callback);
  // Handles a message of client/records: Listen<WishHeard>({this, &WishPanel::OnHeard}). The callback may omit the
  // argument.
  template <IsMessage Message>
  void Listen(Callback<void(const Message&)> callback) {
    Listen(Message::Number, Hearing<Message>(callback));
  }
  template <IsMessage Message>
  void Listen(Callback<void()> callback) {
    Listen(Message::Number, Hearing<Message>(callback));
  }
  void Listen(Ref<NetObject> object, NetObject::PropCallback callback);  // called for each change of any property
  void Listen(Ref<NetObject> object, const std::string& record, NetObject::RecordCallback callback);
  void Listen(Ref<NetView> view, NetView::ViewCallback callback);
  // Called when this property or record changes.
  void Listen(Ref<NetObject> object, const std::string& property, Callback<void()> callback);
  // Called when items of a view change: their number, properties, records or places. `configId` selects items; 0: all.
  // Also works if the server creates the view again.
  void Listen(E_VIEW_ID_DEF view, int configId, Callback<void()> callback);
  void Listen(E_VIEW_ID_DEF view, Callback<void()> callback) { Listen(view, 0, std::move(callback)); }
  // Called when a record of client/records changes: Listen<Titles>(player, {this, &TitleBadge::Show}). The callback may
  // take row and column as arguments.
  template <class Record>
  void Listen(Ref<NetObject> object, Callback<void()> callback) {
    ListenToRecord(std::move(object), Record::Record, std::move(callback));
  }
  template <class Record>
  void Listen(Ref<NetObject> object, NetObject::RecordCallback callback) {
    Listen(std::move(object), Record::Record, std::move(callback));
  }
  void EndAll();

 private:
  void ListenToRecord(Ref<NetObject> object, const std::string& record, Callback<void()> callback);
  std::vector<std::function<void()>> endings_;
};
