#pragma once  // To delay messages of the server until a screen can show them: HeldMessages::Hold, LetGo
#include <span>
#include <vector>

#include "net/wire/messages.h"
#include "platform/scene/manager.h"

// Holds back numbered messages of the given kinds until LetGo. They then run in order, before all other messages.
class HeldMessages : public ManagerTemplate<HeldMessages> {
 public:
  static void Hold(std::span<const SERVER_CUSTOM_MESSAGE_ENUM> kinds) {
    Instance()->kinds_.assign(kinds.begin(), kinds.end());
  }
  static void LetGo();
  static void Forget();  // drops them, because their role has left
  // The player is about to choose another role. Messages that lead the former one into another scene are dropped.
  bool hasLeftRole = false;

  // For NetworkManager.
  struct Message {
    SERVER_CUSTOM_MESSAGE_ENUM kind;
    Ref<QuickVarList> values;
  };
  static bool Keeps(const Message& message);
  static std::vector<Message> TakeFree();

 private:
  std::vector<SERVER_CUSTOM_MESSAGE_ENUM> kinds_;
  std::vector<Message> kept_, free_;
};
