#pragma once
#include "login/servers/role_summary.h"
#include "login/servers/server_list.h"

// The tabs of the server list: servers with the player's characters, the recommended one, and then ten servers per tab,
// newest first.
class ServerTabs {
 public:
  static constexpr int Mine = 0, Recommended = 1, FirstRange = 2, PerRange = 10;

  int Count() const { return FirstRange + Ranges(); }
  std::string Label(int tab) const;
  std::vector<Row<ServerListCfg>> Servers(int tab) const;  // for the recommended tab, empty if there is none

 private:
  int Ranges() const { return (servers_->GetServerCount() + PerRange - 1) / PerRange; }
  int FirstOf(int tab) const { return (Ranges() - tab + 1) * PerRange; }  // its position in the file
  Ref<ServerListCfgLoader> servers_ = ConfigManager::Get<ServerListCfgLoader>();
};
