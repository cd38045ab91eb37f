#pragma once
#include "core/config/config_manager.h"

// A game server in the list.
struct ServerListCfg {
  FIELD(std::string, sid);          // its ID for the channel and other features
  FIELD(std::string, activitysid);  // its ID in the addresses of activity files
  FIELD(std::string, sname);
  FIELD(std::string, s_ip);
  FIELD(std::string, s_port);
  FIELD(std::string, idx);          // the key of the entry
  FIELD(std::string, open_status);  // "1" if it is open
  FIELD(std::string, is_hot);
  FIELD(std::string, is_new);
  bool IsOpen() const { return open_status == "1"; }
};

// The servers in "server_list.json", which the updater downloads. The newest is last. If two have the same idx, the
// second counts. Without the file there are none.
class ServerListCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override;

  Row<ServerListCfg> GetConfig(std::string_view idx) const { return servers_.Find(idx); }
  Row<ServerListCfg> GetServer(int position) const;  // in the order of the file; none beyond its end
  int GetServerCount() const { return servers_.Count(); }
  Row<ServerListCfg> GetRecommendServer() const;  // the last of the open servers at the beginning of the list

 private:
  TableOf<std::string, ServerListCfg> servers_;
};
