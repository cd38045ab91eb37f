#pragma once
#include "core/config/loader_of.h"
#include "core/config/parse_util.h"

// Paths of figures that only exist on this client, see VirtualManger.

// A path from one person to the next.
struct NpcLineCfg {
  FIELD(int, ID);
  NAMES(std::string, Line, "npc,");         // config IDs, separated by ","
  FIELD(std::vector<std::string>, NpcIDs);  // Line as a list

  void Init();
};
class NpcLineCfgLoader : public LoaderOf<NpcLineCfg, "NPC_Line_cfg"> {
 public:
  Row<NpcLineCfg> GetNpc(int line) const { return GetConfig(line); }
  int GetNPCID(int line, int index) const;  // lasting: returns 0 if there is none
  int GetLineNum() const { return int(GetData().size()); }
};

// A street performer, or a procession with a leader and rows of followers.
struct PerformNpcLineCfg {
  FIELD(int, ID);
  NAMES(int, ModelId, "npc");                 // the performer's config ID
  NAMES(std::string, Line, "link,");  // the stops: links of "hyperlinkevent_cfg" whose arguments are places
  FIELD(std::vector<int>, NpcId);  // Line as a list
  FIELD(int, IsLoop);  // 0: once, 1: again and again from the start, 2: in a circle
  FIELD(std::string, BornPlace);  // "x,y,z"
  FIELD(RowPoint, BornPoint);  // BornPlace as numbers
  FIELD(int, MoveSpeed);
  FIELD(int, IsheadNpc);  // 1: it leads a procession
  NAMES(std::string, OtherNpcModel, "npc,");  // the followers' config IDs
  FIELD(std::vector<int>, Teams);  // OtherNpcModel as a list
  FIELD(std::string, NpcCoordinate);  // the followers' places behind the leader: "1,-1;-1,-1"
  FIELD(float, SpaceProportion);  // metres between neighbouring places
  NAMES(int, LeadNpc, "npc");  // the server's object that leads the procession

  void Init();
};
class PerformNpcLineCfgLoader : public LoaderOf<PerformNpcLineCfg, "perform_npc_line_cfg"> {
 public:
  Row<PerformNpcLineCfg> GetCfg(int id) const { return GetConfig(id); }
  int RandomLine(bool single) const;  // lasting: returns a random performer or procession; -1 if there is none
};

// The animations of a performer while it walks, and while it stands.
struct ModelStatusCfg {
  NAMES(int, Id, "npc");  // the performer's config ID
  FIELD(std::string, FirstAction);  // separated by ","
  FIELD(std::vector<std::string>, Actions);  // flags of its animator

  void Init();
};
class ModelStatusCfgLoader : public LoaderOf<ModelStatusCfg, "model_status_cfg", &ModelStatusCfg::Id> {
 public:
  Row<ModelStatusCfg> GetCfg(int id) const { return GetConfig(id); }
};
