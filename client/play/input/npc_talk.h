#pragma once
#include <map>

#include "core/game_event_manager.h"

class BaseEntity;
class NetObject;
struct NpcCfg;

// What people do for the player who stands before them: a word in passing, the task they have for him or
// want back, or a service of their own.
class NpcTalk : public ManagerTemplate<NpcTalk> {
 public:
  static constexpr int KeptByABeast = 97;  // the TouchID of what one leaves for a while
  static bool Serve(const NpcCfg& row, const Ref<BaseEntity>& npc);  // whether it has a service
  static void Greet(const NpcCfg& row);  // with one of its lines; none is heard twice a minute
  static void Speak(int npc);            // the same, however often
  static void ShowNpcTalkPanel(const Ref<BaseEntity>& npc);  // the task that it has for him, if there is one
  // The first task that the player can give back to somebody, or take from him now; -1: there is none.
  static int GetTaskIDByCanSubmit(NetObject& npc, NetObject& player);
  static int GetTaskIDByCanAccept(NetObject& npc, NetObject& player);

 private:
  void InitManager() override;
  std::map<int, double> silentUntil_;  // by sound
};
