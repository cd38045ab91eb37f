#pragma once  // To read the new requests of a client to a TestServer: CommandsOf(peer, [&](name, args) {...})
#include <gtest/gtest.h>

#include "net/network_manager.h"
#include "net/wire/client_messages.h"
#include "tests/net/test_server.h"

// The names come without "CLIENT_CUSTOMMSG_", such as "MOVEITEM".
template <class Use>
void CommandsOf(TestServer& peer, Use use) {
  NetworkManager::SendReady();
  while (Ref<NetReceiver> message = peer.Read()) {
    if (message->ID == int(CtosReady)) return;
    if (message->ID != int(CtosCustom)) continue;
    QuickVarList args;
    const std::string name(NameOf(ReadCommand(*message, args)));
    use(name.substr(std::string_view("CLIENT_CUSTOMMSG_").size()), args);
  }
  ADD_FAILURE() << "the connection is silent";
}
