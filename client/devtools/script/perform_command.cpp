// perform ROW: starts a performance of the table "perform_npc_line_cfg"; perform walker: a character that visits NPCs.
#include "devtools/script/command.h"
#include "entity/performances/virtual_manger.h"
#include "tables/lines.h"

struct PerformCommand : ScriptCommand {
  Routine Run() override {
    const std::string what = Word(1, "the row, or \"walker\"");
    auto row = ConfigManager::Get<PerformNpcLineCfgLoader>()->GetCfg(ParseInt(what, -1));
    if (what == "walker") VirtualManger::CreatNpcObject();
    else if (!row) throw ScriptError("there is no performance " + what);
    else if (row->IsheadNpc) VirtualManger::CreatTeamNpc(row->ID);
    else VirtualManger::CreatPerformNpc(row->ID);
    co_await NextFrame();
  }
};
REGISTER_AS(PerformCommand, "script perform");
