/*
 * Names the tabs of the server list and collects the servers that belong to a tab.
 */
#include "login/servers/server_tabs.h"

#include "core/texts/language.h"

std::string ServerTabs::Label(int tab) const {
  if (tab < FirstRange) return GameItemUtil::GetLanguage(tab == Mine ? "LoginTip_1" : "LoginTip_2");
  return Format("{0}-{1}", {FirstOf(tab) + 1, FirstOf(tab) + PerRange});
}

std::vector<Row<ServerListCfg>> ServerTabs::Servers(int tab) const {
  std::vector<Row<ServerListCfg>> found;
  auto add = [&](Row<ServerListCfg> server) {
    if (server) found.push_back(server);
  };
  if (tab == Recommended) found.push_back(servers_->GetRecommendServer());
  // With 23 servers there are 3 ranges. Tab 2 starts at position 20 and is labelled "21-30", and
  // `add` drops positions 23 to 29, which have no server.
  if (tab >= FirstRange)
    for (int i = 0; i < PerRange; ++i) add(servers_->GetServer(FirstOf(tab) + i));
  if (tab == Mine)
    for (int i = 0; i < servers_->GetServerCount(); ++i)
      if (ReadRoleSummary(servers_->GetServer(i)->idx)) add(servers_->GetServer(i));
  return found;
}
