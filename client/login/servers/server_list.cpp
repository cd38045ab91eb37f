/*
 * Reads the server list into a table keyed by idx, from which the screens look servers up by key
 * or position.
 */
#include "login/servers/server_list.h"

#include "core/helpers/json_records.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"

REGISTER(ServerListCfgLoader);

void ServerListCfgLoader::OnLoad() {
  const std::string path = Folders::Files() + "/server_list.json";
  if (!Files::Exists(path)) return;
  try {
    for (ServerListCfg& server : ListFromJson<ServerListCfg>(Files::Read(path))) {
      // Copied first, because the call below moves the whole server and its arguments have no
      // fixed order of evaluation.
      std::string idx = server.idx;
      if (idx.empty()) LogError("server_list.json has a server without an idx");
      else servers_.Set(std::move(idx), std::move(server));
    }
  } catch (const std::exception& error) { LogError("server_list.json cannot be read: " + std::string(error.what())); }
}

Row<ServerListCfg> ServerListCfgLoader::GetServer(int position) const {
  return position >= 0 && position < GetServerCount() ? &servers_.Entries()[size_t(position)].row : nullptr;
}

// Stops at the first server that is not open: open, open, closed, open gives the second, and a
// closed first one gives none.
Row<ServerListCfg> ServerListCfgLoader::GetRecommendServer() const {
  Row<ServerListCfg> last;
  for (auto& [idx, server] : servers_.Entries()) {
    if (!server.IsOpen()) break;
    last = &server;
  }
  return last;
}
