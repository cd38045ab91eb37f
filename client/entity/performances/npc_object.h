#pragma once
#include "entity/base/base_entity.h"

// One figure of a performance: it walks from stop to stop and rests a moment at each, or is led by others.
class NpcObject : public Object {
 public:
  NpcObject(Ref<BaseEntity> entity, int npc, bool isPlayer)
      : entity(std::move(entity)),
        NpcID(npc),
        IsPlayer(isPlayer) {}
  const Ref<BaseEntity> entity;
  const int NpcID;
  const bool IsPlayer;  // a walker, who looks like a player and visits people; otherwise a performer

  enum Loops { WalksOnce = 0, BeginsAnew = 1, GoesRound = 2 };
  void Show(int line);  // begins the walk: of "NPC_Line_cfg" for walkers, of "perform_npc_line_cfg" for performers
  void Hide();          // seen, and led by somebody else
  void Clear();         // out of sight, until it is needed again
  void SetPos(Vec3 position);
  void PlayRun(bool runs);

  void Update();
  bool IsDestory() const { return state_ == State::Ended; }  // its way has come to its end
  void End() { state_ = State::Ended; }
  int GetLoop() const { return loop_; }

 private:
  enum class State { Led, Leaving, Walking, Resting, Ended };
  void WalkToStop();
  void Pathend(Ref<BaseEntity>, bool arrived);
  void OnPathEnding();
  Vec3 PlaceBefore(int npc);  // of a walker who talks to that one

  std::vector<int> stops_;  // people by their config ids, or actions that name places
  size_t index_ = 0;
  int loop_ = -1;
  State state_ = State::Led;
  float rested_ = 0;
  std::optional<bool> runs_;  // what its flags say
  Vec3 visited_{0};  // where the one stands whom a walker visits
  bool isHidden_ = false;
};
