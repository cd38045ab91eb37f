#pragma once
#include "net/subscriptions.h"
#include "records/friends.h"
#include "records/team.h"

class Node;

// What a player can ask of another one, wherever he sees his name: over his head, in the chat, in a list.
//
//   Social::Whisper(name, roleKey);   // opens the talk with him as soon as the server knows of it
//   Social::ShowWays(ui.menu, name);  // in a menu: nobody befriends a friend, or blocks whom he has blocked
class Social : public ManagerTemplate<Social> {
 public:
  static void Befriend(const std::string& name) { Send(AskForFriend{name}); }
  static void Block(const std::string& name) { Send(BlockPlayer{name}); }
  static void Invite(const std::string& name) { Send(InviteMate{name}); }
  static void LookAt(const std::string& name) { Send(SeePlayer{name}); }
  static void Whisper(const std::string& name, int roleKey);
  static void ForgetWhisper() { Instance()->wanted_.clear(); }  // the menu has closed: he no longer waits for it

  // The buttons "befriend", "invite", "block" and "unblock" of a menu: each as long as it would change something.
  static void ShowWays(const Ref<Node>& menu, const std::string& name);
  static bool IsBlocked(const std::string& name) { return Blacklist::Has(MainPlayer(), name); }

 private:
  void OnRecentChanged(Ref<NetObject> player, const std::string& record, NetObjectRecordChangeTypes change, int row,
      int, const Variant&);
  static void Open(const std::string& name);
  std::string wanted_;  // the server has been asked for him
  Subscriptions recent_;
};
