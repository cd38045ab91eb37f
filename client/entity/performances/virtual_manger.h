#pragma once
#include "core/game_event_manager.h"
#include "entity/performances/npc_object.h"
#include "tables/faction_struct.h"

struct PerformNpcLineCfg;

// Characters that only this client has, to make the world lively: players that walk around and visit NPCs, performers,
// processions in rows, and the followers of the server's wedding carriage. They are entities, but EntityManager doesn't
// find them. Call a function below to start a performance. All end with the scene.
//
// This class also counts the time until the player may change the fighting style. And it remembers that the player
// wants to repeat a lost fight in the rune tower.
class VirtualManger : public ManagerTemplate<VirtualManger> {
 public:
  static void CreatNpcObject();  // starts at the place where players enter the scene
  static void CreatPerformNpc(int id);  // `id` is a row of "perform_npc_line_cfg"
  static void CreatTeamNpc(int id);
  // Called once, when a parade has ended.
  static Callback<void()>& paradeComplete() { return Instance()->paradeComplete_; }
  static int FigureCount();  // how many walk by themselves, without followers

  // Returns the place of a follower in a procession. `x` and `y` are columns and rows from the leader, turned with the
  // leader in steps of 90 degrees.
  static Vec3 GetNpcPos(float x, float y, Vec3 position, Vec3 forward, float space);

  static void SetListFactionStruct(Ref<FactionStruct> only) { Instance()->factionList_ = {std::move(only)}; }
  static void SetListFactionStruct(const std::vector<Ref<FactionStruct>>& more);
  static const std::vector<Ref<FactionStruct>>& GetFaction() { return Instance()->factionList_; }
  static void StopFactionStruct() { Instance()->factionList_.clear(); }  // lasting
  // True if the panel of the rune tower starts the lost fight again at once. That panel also resets it.
  static bool IsContinue_fuwen() { return Instance()->isContinueFuwen_; }
  static void IsContinue_fuwen(bool goesOn) { Instance()->isContinueFuwen_ = goesOn; }

 private:
  using Figure = Ref<NpcObject>;
  struct Follower {
    float x, y;
    Figure figure;
  };
  struct Team {  // followers in rows behind a leader
    std::vector<Follower> followers;
    float space = 1;
    void Follow(const BaseEntity& leader, bool runs);
  };
  struct Parade {
    Figure leader;
    Team team;
  };

  void InitManager() override;
  void OnUpdate() override;
  void OnEnterScene(GameEventTypes, QuickVarList&);
  void OnExitScene(GameEventTypes, QuickVarList&);
  void OnEntityCreated(GameEventTypes, QuickVarList& args);
  void OnEntityDestroy(GameEventTypes, QuickVarList& args);

  Figure Fetch(int npc, bool isPlayer);  // reuses a character or creates one; returns none if the table lacks `npc`
  Figure Creat(int npc, bool isPlayer);
  void RecycleNpcObject(const Figure& figure);
  Figure StartLeader(const PerformNpcLineCfg& row);
  Team MakeTeam(const PerformNpcLineCfg& row, bool reuses);
  void UpdateFigures();
  void EndParade(int id);
  void MarryTeamClear();
  static Vec3 StartPlace();

  std::vector<Figure> npcList_;  // characters that walk by themselves
  std::vector<Figure> npcPool_;
  std::map<int, Parade> parades_;  // by table row
  Team marryTeam_;
  Ref<BaseEntity> carriage_;  // the leader of `marryTeam_`
  Callback<void()> paradeComplete_;

  int index_ = 0;
  int64_t lastId_ = int64_t(1) << 32;  // above all IDs of the server
  std::vector<Ref<FactionStruct>> factionList_;
  bool isContinueFuwen_ = false;
};
