#pragma once
#include <string>

#include "login/servers/server_list.h"

// The account that signs in, and the chosen server. Account and password are only saved in the CredentialStore, and
// never logged.
struct User {
  std::string account;   // the typed name, or the channel's ID for the player
  std::string password;  // or the channel's token
  std::string hurnPayToken, hurnFlag;

  const ServerListCfg& Server() const { return server_; }  // has no `sid` before a server is chosen
  void SetServer(ServerListCfg server);

  static User& Current();  // belongs to PlatformManager

 private:
  ServerListCfg server_;
};
