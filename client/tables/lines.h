#pragma once
#include "core/config/loader_of.h"
#include "core/config/parse_util.h"

// The ways of figures that only this client knows, see VirtualManger.

// A walk from one person to the next.
struct NpcLineCfg {
  FIELD(int, ID);
  NAMES(std::string, Line, "npc,");         // their config ids, between ","
  FIELD(std::vector<std::string>, NpcIDs);  // the same

  void Init();
};
class NpcLineCfgLoader : public LoaderOf<NpcLineCfg, "NPC_Line_cfg"> {
 public:
  Row<NpcLineCfg> GetNpc(int line) const { return GetConfig(line); }
  int GetNPCID(int line, int index) const;  // lasting: 0 when there is none
  int GetLineNum() const { return int(GetData().size()); }
};

// Somebody who performs, or a procession: its leader and those who follow in rows.
struct PerformNpcLineCfg {
  FIELD(int, ID);
  NAMES(int, ModelId, "npc");                 // the performer, by config id
  NAMES(std::string, Line, "link,");  // the stops: actions of "hyperlinkevent_cfg", whose arguments are places
  FIELD(std::vector<int>, NpcId);  // the same
  FIELD(int, IsLoop);  // 0: once, 1: once, then from the beginning, 2: round and round
  FIELD(std::string, BornPlace);  // x,y,z
  FIELD(RowPoint, BornPoint);  // the same
  FIELD(int, MoveSpeed);
  FIELD(int, IsheadNpc);  // 1: it leads a procession
  NAMES(std::string, OtherNpcModel, "npc,");  // the followers, by config id,
  FIELD(std::vector<int>, Teams);  // the same,
  FIELD(std::string, NpcCoordinate);  // and their places behind the leader: "1,-1;-1,-1"
  FIELD(float, SpaceProportion);  // metres from one place to the next
  NAMES(int, LeadNpc, "npc");  // the leader is one of the server's

  void Init();
};
class PerformNpcLineCfgLoader : public LoaderOf<PerformNpcLineCfg, "perform_npc_line_cfg"> {
 public:
  Row<PerformNpcLineCfg> GetCfg(int id) const { return GetConfig(id); }
  int RandomLine(bool single) const;  // lasting: of single performers, or of processions; -1 without one
};

// What a performer does while it walks, and while it stands.
struct ModelStatusCfg {
  NAMES(int, Id, "npc");  // its config id
  FIELD(std::string, FirstAction);  // between ","
  FIELD(std::vector<std::string>, Actions);  // flags of its animator

  void Init();
};
class ModelStatusCfgLoader : public LoaderOf<ModelStatusCfg, "model_status_cfg", &ModelStatusCfg::Id> {
 public:
  Row<ModelStatusCfg> GetCfg(int id) const { return GetConfig(id); }
};
