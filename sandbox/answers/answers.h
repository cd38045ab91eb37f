#pragma once  // To answer a command of the client: On<TakeGift>(...); to add a text command for scripts and tests: Word("gift ID: what it does", ...)
#include "sandbox/answers/table.h"
#include "sandbox/world/deal.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/prices.h"
#include "sandbox/world/world.h"

// A feature makes itself live here, in a file of its own in this folder: which command of the client changes what.
// Commands and messages are structs of client/records, see net/wire/said.h. Everything a player, a scene or a bag can
// do is in sandbox/world; what he has in rows, see records/rows.h.
//
//   namespace sandbox {
//   // The gifts waiting for the player.
//   ANSWERS {
//     On<TakeGift>([](Player& p, const TakeGift& wish) {
//       Gifts::Of(p).RemoveOf(wish.gift);
//       Give(p, {{wish.gift, 1}});
//       p.Send(GiftTaken{.gift = wish.gift});
//     });
//     Word("gift ID: a gift for the player", [](Player& p, Args a) { Gifts::Of(p).Put({.gift = a.Int(0)}); });
//   }
//   }
//
// One command often carries many things: On<RaiseEvent>(502104, ...) answers the one whose first value is that, such as
// an item's or a rule's id. Two answers to the same keep the server from starting.
//
// What throws is logged with the command's name. Then, and after Player::Error, the player gets back all that was taken
// from him, so nothing has to be looked up before Pay; whoever gives what is no thing, money or level says Gets(p,
// "courage"). A word is a text command: developers type it into the game's console, scripts say `server gift 3`, tests
// call SandboxServer::Say.
namespace sandbox {
// What a word means by me, scene, a player's name, object:ID, view:ID or item:VIEW:SLOT; throws for nothing.
Thing& Find(Player& player, std::string_view what);
SceneObject& FindSomebody(Player& player, std::string_view who);  // of these, whoever can move and die
}

#define ANSWERS ANSWERS_COUNTED(__COUNTER__)  // several files may be compiled as one
#define ANSWERS_COUNTED(number) ANSWERS_NUMBERED(number)
#define ANSWERS_NUMBERED(number) ANSWERS_NAMED(AddAnswers##number)
#define ANSWERS_NAMED(name)                        \
  static void name();                              \
  static const bool name##IsDone = (name(), true); \
  static void name()
