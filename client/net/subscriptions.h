#pragma once
#include <functional>

#include "core/game_event_manager.h"
#include "net/net_object_manager.h"
#include "net/hearing.h"

// What a panel, a manager or another component follows. All of it ends with EndAll, or with this.
class Subscriptions {
 public:
  Subscriptions() = default;
  Subscriptions(const Subscriptions&) = delete;
  ~Subscriptions() { EndAll(); }

  void Listen(GameEventTypes event, GameEventCallback callback);
  void Listen(SERVER_CUSTOM_MESSAGE_ENUM message, CustomMessageCallback callback);
  // A message of client/records: Listen<WishHeard>({this, &WishPanel::OnHeard}). Whoever needs to know no more than
  // that it has come takes nothing.
  template <IsMessage Message>
  void Listen(Callback<void(const Message&)> callback) {
    Listen(Message::Number, Hearing<Message>(callback));
  }
  template <IsMessage Message>
  void Listen(Callback<void()> callback) {
    Listen(Message::Number, Hearing<Message>(callback));
  }
  void Listen(Ref<NetObject> object, NetObject::PropCallback callback);  // every change of a property
  void Listen(Ref<NetObject> object, const std::string& record, NetObject::RecordCallback callback);
  void Listen(Ref<NetView> view, NetView::ViewCallback callback);
  void Listen(Ref<NetObject> object, const std::string& property, Callback<void()> callback);  // or a record
  // The things of a view, of one config id or all: how many there are, their properties, records and places. Also when the
  // server makes the view anew.
  void Listen(E_VIEW_ID_DEF view, int configId, Callback<void()> callback);
  void Listen(E_VIEW_ID_DEF view, Callback<void()> callback) { Listen(view, 0, std::move(callback)); }
  // Any change of a record of client/records: Listen<Titles>(player, {this, &TitleBadge::Show}). Who has to know which
  // row and column takes them as arguments.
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
