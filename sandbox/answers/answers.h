#pragma once  // To answer a request of the client: On<TakeGift>(...)
// To add a server command for scripts and tests: Word("gift ID: what it does", ...)
#include "sandbox/answers/table.h"
#include "sandbox/world/deal.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/prices.h"
#include "sandbox/world/world.h"

// Each feature has a file or folder here with its request handlers: what a request of the client changes. Requests and
// messages are structs of client/records, see client/net/wire/said.h. What players, scenes and bags can do is in
// sandbox/world. For records of a player see client/records/rows.h.
//
//   namespace sandbox {
//   // The gifts waiting for the player.
//   ANSWERS {
//     On<TakeGift>([](Player& p, const TakeGift& wish) {
//       Gifts::Of(p).RemoveOf(wish.gift);
//       Give(p, {{wish.gift, 1}});
//       p.Send(GiftTaken{.gift = wish.gift});
//     });
//     Word("gift ID: gives the player a gift", [](Player& p, Args a) { Gifts::Of(p).Put({.gift = a.Int(0)}); });
//   }
//   }
//
// Some requests have many uses. On<RaiseEvent>(502104, ...) handles only those whose first value is 502104, such as the
// ID of an item or a rule. The server doesn't start if two handlers answer the same request.
//
// Exceptions are logged with the name of the request. After an exception or Player::Error, the player gets back
// everything that was taken, so you needn't check all conditions before Pay. If a player pays for something that is no
// item, money or level, call Gets(p, "courage").
//
// Developers type server commands into the game's console, scripts write `server gift 3`, and tests call
// SandboxServer::Say.
namespace sandbox {
// Finds what a server command means by me, scene, a player's name, object:ID, npc:ID, view:ID or item:VIEW:SLOT. Throws
// if there is no such thing.
ServerObject& Find(Player& player, std::string_view what);
SceneObject& FindSomebody(Player& player, std::string_view who);  // only things that can move and die

// Tells the player why not, and returns false: return hasKey || No(p, "door_is_locked")
inline bool No(Player& p, const std::string& why, const std::vector<Variant>& values = {}) {
  p.Notice(why, values);
  return false;
}
}

#define ANSWERS ANSWERS_COUNTED(__COUNTER__)  // numbered, because several files may be compiled as one
#define ANSWERS_COUNTED(number) ANSWERS_NUMBERED(number)
#define ANSWERS_NUMBERED(number) ANSWERS_NAMED(AddAnswers##number)
#define ANSWERS_NAMED(name)                        \
  static void name();                              \
  static const bool name##IsDone = (name(), true); \
  static void name()
