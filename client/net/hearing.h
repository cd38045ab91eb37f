#pragma once  // To hear a message of client/records in a manager, as long as it lives: Listen<WishHeard>({this, &Wishes::OnHeard})
#include "net/network_manager.h"

// The method takes the message, or nothing. Whatever ends sooner has net/subscriptions.h.
template <IsMessage Message> void Listen(Callback<void(const Message&)> callback) {
  Ref<Object> owner = callback.Target();
  auto hear = [callback](SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
    if (auto message = Heard<Message>(args)) callback(*message);
  };
  NetworkManager::RegisterServerCustom(Message::Number, {owner.get(), hear});
}
template <IsMessage Message> void Listen(Callback<void()> callback) {
  Ref<Object> owner = callback.Target();
  Listen<Message>(Callback<void(const Message&)>{owner.get(), [callback](const Message&) { callback(); }});
}
