#pragma once
#include <map>

#include "core/game_event_manager.h"

class BaseEntity;
class NetObject;
struct NpcCfg;

// What an NPC does for a player who comes near: greets, offers or accepts a quest, or provides a special service.
class NpcTalk : public ManagerTemplate<NpcTalk> {
 public:
  static constexpr int KeptByABeast = 97;  // the TouchID of a chest that a boss leaves for a while
  static bool Serve(const NpcCfg& row, const Ref<BaseEntity>& npc);  // returns true if the NPC has a service
  static void Greet(const NpcCfg& row);  // plays one of the NPC's lines; each line at most once a minute
  static void Speak(int npc);            // the same without that limit
  static void ShowNpcTalkPanel(const Ref<BaseEntity>& npc);  // opens the NPC's quest, if there is one
  // Return the first quest that the player can hand in to this NPC or accept from it. -1: none.
  static int GetTaskIDByCanSubmit(NetObject& npc, NetObject& player);
  static int GetTaskIDByCanAccept(NetObject& npc, NetObject& player);

 private:
  void InitManager() override;
  std::map<int, double> silentUntil_;  // by sound
};
