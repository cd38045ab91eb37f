#pragma once  // To send a list again when it changes, to players who may have it open: OnList<SeeTeams>(ListTeams)
// To say that a list has changed that players may have open: ListChanged<SeeTeams>(world)
#include <functional>

#include "sandbox/answers/answers.h"

namespace sandbox {

// Keeps lists on screens up to date.
//
//   OnList<SeeTeams>([](Player& p, const SeeTeams& wish) { ... });  // instead of On
//   ListChanged<SeeTeams>(world);  // wherever it may have changed; several calls in a row send it once
//
// Clients don't report when a screen closes, but ignore lists that they don't show. So the list goes to all players who
// have asked for it since their login, with the values of their latest request. They also get it after a lost
// connection.
template <IsCommand List>
struct OpenList {  // of a player
  using EndsWithServer = void;
  std::function<void(Player&)> tell;
  static void TellAgain(Player& p) {
    if (const auto tell = p.State<OpenList>().tell) tell(p);
  }
};

template <IsCommand List>
struct IsListDue {
  using EndsWithServer = void;
  bool now = false;
};  // of the world

template <IsCommand List, class Answer>
void OnList(Answer answer, Here place = Here::current()) {
  On<List>([answer](Player& p, const List& wish) {
    p.State<OpenList<List>>().tell = [answer, wish](Player& reader) {
      if constexpr (std::is_invocable_v<Answer, Player&>) answer(reader);
      else answer(reader, wish);
    };
    OpenList<List>::TellAgain(p);
  }, place);
  When(CameBack, OpenList<List>::TellAgain);
}

template <IsCommand List>
void ListChanged(World& world) {
  if (std::exchange(world.State<IsListDue<List>>().now, true)) return;
  world.After(0, {&world, [&world] {
    world.State<IsListDue<List>>().now = false;
    for (const Ref<Player>& reader : world.accounts.Playing())
      if (reader->IsShown()) OpenList<List>::TellAgain(*reader);
  }});
}

}  // namespace sandbox
