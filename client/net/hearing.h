#pragma once  // To handle a message of client/records in a manager: Listen<WishHeard>({this, &Wishes::OnHeard})
#include "net/network_manager.h"

// Returns a callback that passes the message as a struct, or without arguments.
template <IsMessage Message>
CustomMessageCallback Hearing(const Callback<void(const Message&)>& callback) {
  Ref<Object> owner = callback.Target();
  return {owner.get(), [callback](SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
    if (auto message = Heard<Message>(args)) callback(*message);
  }};
}
template <IsMessage Message>
CustomMessageCallback Hearing(const Callback<void()>& callback) {
  Ref<Object> owner = callback.Target();
  return Hearing<Message>(Callback<void(const Message&)>{owner.get(), [callback](const Message&) { callback(); }});
}

// For objects that end sooner, use net/subscriptions.h.
template <IsMessage Message>
void Listen(Callback<void(const Message&)> callback) {
  NetworkManager::RegisterServerCustom(Message::Number, Hearing<Message>(callback));
}
template <IsMessage Message>
void Listen(Callback<void()> callback) {
  NetworkManager::RegisterServerCustom(Message::Number, Hearing<Message>(callback));
}
