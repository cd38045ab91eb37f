// link 901: runs an action of the table "hyperlinkevent_cfg"; link 3,20210001: runs a link as in texts.
// lead 1002 5011 OPEN_PANEL: takes the player to an NPC in a scene, and then does that. With "carried" after that, the
// player is carried there. A number after that is the quest that it is for.
#include "behaviour/links/hyperlink_manager.h"
#include "devtools/script/command.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "tables/npcs.h"

struct LinkCommand : ScriptCommand {
  Routine Run() override {
    const std::string what = Word(1, "the link");
    if (what.find(',') != std::string::npos) HyperlinkManager::OnClickHref(what);
    else if (!FindLink(ParseInt(what))) throw ScriptError("there is no link " + what);
    else HyperlinkManager::BeginHyperlink(ParseInt(what));
    co_await NextFrame();
  }
};
REGISTER_AS(LinkCommand, "script link");

struct LeadCommand : ScriptCommand {
  Routine Run() override {
    const auto what = ValueOf<HEventEnum>(words.size() > 3 ? words[3] : "TARGET_PATHFINDING");
    if (!what) throw ScriptError("there is no action " + words[3]);
    if (!FindNpc(int(Number(2, 0)))) throw ScriptError("there is no NPC with the ID " + Word(2, "the NPC"));
    const int task = int(words.size() > 4 && words[4] != "carried" ? Number(4, 0) : 0);
    HyperlinkManager::AutoHrefevent(
        task, int(Number(1, 0)), int(Number(2, 0)), *what, words.size() > 4 && task == 0, {});
    co_await NextFrame();
  }
};
REGISTER_AS(LeadCommand, "script lead");
