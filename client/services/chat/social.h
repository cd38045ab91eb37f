#pragma once
#include "net/subscriptions.h"
#include "records/friends.h"
#include "records/team.h"

class Node;

// What a player can do with another player's name, in the world, in the chat or in a list.
//
//   Social::Whisper(name, roleKey);   // opens a private chat as soon as the server has added the contact
//   Social::ShowWays(ui.menu, name);  // shows the buttons that make sense, so not "befriend" for friends
class Social : public ManagerTemplate<Social> {
 public:
  static void Befriend(const std::string& name) { Send(AskForFriend{name}); }
  static void Block(const std::string& name) { Send(BlockPlayer{name}); }
  static void Invite(const std::string& name) { Send(InviteMate{name}); }
  static void LookAt(const std::string& name) { Send(SeePlayer{name}); }
  static void Whisper(const std::string& name, int roleKey);
  // To be called when the menu closes: the chat no longer opens later.
  static void ForgetWhisper() { Instance()->wanted_.clear(); }

  // Shows the buttons "befriend", "invite", "block" and "unblock" of a menu only if they would change something.
  static void ShowWays(const Ref<Node>& menu, const std::string& name);
  static bool IsBlocked(const std::string& name) { return Blacklist::Has(MainPlayer(), name); }

 private:
  void OnRecentChanged(Ref<NetObject> player, const std::string& record, NetObjectRecordChangeTypes change, int row,
      int, const Variant&);
  static void Open(const std::string& name);
  std::string wanted_;  // the player that the server was asked for
  Subscriptions recent_;
};
