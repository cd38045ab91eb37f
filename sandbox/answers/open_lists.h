#pragma once  // To tell a list anew to everybody who has it open, once others have changed it: OnList<SeeTeams>(ListTeams), ListChanged<SeeTeams>(world)
#include <functional>

#include "sandbox/answers/answers.h"

namespace sandbox {

// Nobody goes on reading that there is nothing yet, or taps on what has gone.
//
//   OnList<SeeTeams>([](Player& p, const SeeTeams& wish) { ... });  // instead of On
//   ListChanged<SeeTeams>(world);  // wherever it may have changed: however often that is, it is told once
//
// Clients don't say when a screen closes, and mind no list that none of theirs shows. So it is told to whoever has
// asked for it since he began to play, as he asked last; and after a lost line, since it may have changed meanwhile.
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
