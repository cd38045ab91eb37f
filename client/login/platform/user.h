#pragma once
#include <string>

#include "login/servers/server_list.h"

// Who is signing in, and to which server. On disk the account and the password lie in the
// CredentialStore alone; the log never sees them.
struct User {
  std::string account;   // the name that was typed, or the channel's id of the player
  std::string password;  // or the channel's token
  std::string hurnPayToken, hurnFlag;

  const ServerListCfg& Server() const { return server_; }  // without a sid until one is chosen
  void SetServer(ServerListCfg server);

  static User& Current();  // kept by the PlatformManager

 private:
  ServerListCfg server_;
};
