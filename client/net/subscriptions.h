#pragma once
#include <functional>

#include "core/game_event_manager.h"
#include "net/net_view.h"
#include "net/network_manager.h"

// What a panel, a manager or another component follows. All of it ends with EndAll, or with this.
class Subscriptions {
 public:
  Subscriptions() = default;
  Subscriptions(const Subscriptions&) = delete;
  ~Subscriptions() { EndAll(); }

  void Listen(GameEventTypes event, GameEventCallback callback);
  void Listen(SERVER_CUSTOM_MESSAGE_ENUM message, CustomMessageCallback callback);
  void Listen(Ref<NetObject> object, NetObject::PropCallback callback);  // every change of a property
  void Listen(Ref<NetObject> object, const std::string& record, NetObject::RecordCallback callback);
  void Listen(Ref<NetView> view, NetView::ViewCallback callback);
  void EndAll();

 private:
  std::vector<std::function<void()>> endings_;
};
