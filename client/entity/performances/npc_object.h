#pragma once
#include "entity/base/base_entity.h"

// A character of a performance. It walks from stop to stop with a short rest at each, or follows a leader.
class NpcObject : public Object {
 public:
  NpcObject(Ref<BaseEntity> entity, int npc, bool isPlayer)
      : entity(std::move(entity)),
        NpcID(npc),
        IsPlayer(isPlayer) {}
  const Ref<BaseEntity> entity;
  const int NpcID;
  const bool IsPlayer;  // true: looks like a player and visits NPCs; false: a performer

  enum Loops { WalksOnce = 0, BeginsAnew = 1, GoesRound = 2 };
  // Starts a walk from the table "NPC_Line_cfg" for players, or "perform_npc_line_cfg" for performers.
  void Show(int line);
  void Hide();          // visible, but moved by a leader
  void Clear();         // hidden until it is needed again
  void SetPos(Vec3 position);
  void PlayRun(bool runs);

  void Update();
  bool IsDestory() const { return state_ == State::Ended; }  // its walk has ended
  void End() { state_ = State::Ended; }
  int GetLoop() const { return loop_; }

 private:
  enum class State { Led, Leaving, Walking, Resting, Ended };
  void WalkToStop();
  void Pathend(Ref<BaseEntity>, bool arrived);
  void OnPathEnding();
  Vec3 PlaceBefore(int npc);  // a place to stand while talking to that NPC

  std::vector<int> stops_;  // config IDs of NPCs, or actions with places
  size_t index_ = 0;
  int loop_ = -1;
  State state_ = State::Led;
  float rested_ = 0;
  std::optional<bool> runs_;  // the last value of PlayRun
  Vec3 visited_{0};  // the position of the visited NPC
  bool isHidden_ = false;
};
