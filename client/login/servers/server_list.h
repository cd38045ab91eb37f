#pragma once
#include "core/config/config_manager.h"

// One game server that the player can choose.
struct ServerListCfg {
  FIELD(std::string, sid);          // what the channel and other features know it by
  FIELD(std::string, activitysid);  // in the addresses of its activity files
  FIELD(std::string, sname);
  FIELD(std::string, s_ip);
  FIELD(std::string, s_port);
  FIELD(std::string, idx);          // the entry's key
  FIELD(std::string, open_status);  // "1" when it takes players
  FIELD(std::string, is_hot);
  FIELD(std::string, is_new);
  bool IsOpen() const { return open_status == "1"; }
};

// The servers of "server_list.json", which the updater keeps in the folder of files. The newest
// comes last, and of two with the same idx the later one counts. Without the file there are none.
class ServerListCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override;

  Row<ServerListCfg> GetConfig(std::string_view idx) const { return servers_.Find(idx); }
  Row<ServerListCfg> GetServer(int position) const;  // in the order of the file; none beyond it
  int GetServerCount() const { return servers_.Count(); }
  Row<ServerListCfg> GetRecommendServer() const;  // the last of those that are open from the first on

 private:
  TableOf<std::string, ServerListCfg> servers_;
};
