#pragma once  // To keep messages of the server until there is a screen that shows them: HeldMessages::Hold, LetGo
#include <span>
#include <vector>

#include "net/wire/messages.h"
#include "platform/scene/manager.h"

// The server's numbered messages of these kinds wait from Hold to LetGo. Then they run in their order, before all
// others, as if they had just come.
class HeldMessages : public ManagerTemplate<HeldMessages> {
 public:
  static void Hold(std::span<const SERVER_CUSTOM_MESSAGE_ENUM> kinds) {
    Instance()->kinds_.assign(kinds.begin(), kinds.end());
  }
  static void LetGo();
  static void Forget();  // their role has left

  // For the connection.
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
