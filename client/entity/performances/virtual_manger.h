#pragma once
#include "core/game_event_manager.h"
#include "entity/performances/npc_object.h"
#include "tables/faction_struct.h"

struct PerformNpcLineCfg;

// Figures that only this client knows and that make the world lively: walkers who look like players and visit
// people, performers on their ways, processions in rows, and those who follow the server's wedding car. They are
// entities like all others, but nobody finds them. Whoever wants a performance asks for it; all end with the scene.
//
// It also counts the time until the player may change his fighting style, and knows that he wants to try a lost
// fight in the rune tower again.
class VirtualManger : public ManagerTemplate<VirtualManger> {
 public:
  static void CreatNpcObject();         // a walker, from where players enter the scene
  static void CreatPerformNpc(int id);  // rows of "perform_npc_line_cfg"
  static void CreatTeamNpc(int id);
  static Callback<void()>& paradeComplete() { return Instance()->paradeComplete_; }  // called once, when one has ended
  static int FigureCount();  // of those that are seen

  // Where somebody stands in a procession: columns and rows from the leader, turned with him in quarters.
  static Vec3 GetNpcPos(float x, float y, Vec3 position, Vec3 forward, float space);

  static void SetListFactionStruct(Ref<FactionStruct> only) { Instance()->factionList_ = {std::move(only)}; }
  static void SetListFactionStruct(const std::vector<Ref<FactionStruct>>& more);
  static const std::vector<Ref<FactionStruct>>& GetFaction() { return Instance()->factionList_; }
  static void StopFactionStruct() { Instance()->factionList_.clear(); }  // lasting
  // the rune tower's screen begins the next floor at once, and clears it
  static bool IsContinue_fuwen() { return Instance()->isContinueFuwen_; }
  static void IsContinue_fuwen(bool goesOn) { Instance()->isContinueFuwen_ = goesOn; }

 private:
  using Figure = Ref<NpcObject>;
  struct Follower {
    float x, y;
    Figure figure;
  };
  struct Team {  // in rows behind somebody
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

  Figure Fetch(int npc, bool isPlayer);  // one that was used before, or a new one; none without a row
  Figure Creat(int npc, bool isPlayer);
  void RecycleNpcObject(const Figure& figure);
  Figure StartLeader(const PerformNpcLineCfg& row);
  Team MakeTeam(const PerformNpcLineCfg& row, bool reuses);
  void UpdateFigures();
  void EndParade(int id);
  void MarryTeamClear();
  static Vec3 StartPlace();

  std::vector<Figure> npcList_;  // those that find their way themselves
  std::vector<Figure> npcPool_;
  std::map<int, Parade> parades_;  // by their rows
  Team marryTeam_;
  Ref<BaseEntity> serverNpc_;  // whom that one follows
  Callback<void()> paradeComplete_;

  int index_ = 0;
  int64_t lastId_ = int64_t(1) << 32;  // beyond all that the server gives
  std::vector<Ref<FactionStruct>> factionList_;
  bool isContinueFuwen_ = false;
};
