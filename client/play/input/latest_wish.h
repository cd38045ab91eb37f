#pragma once  // To move the player: to begin what he has pointed at - ground, somebody, a map, a task, a link: LatestWish::Begin, LatestWish::WalkTo
#include "entity/base/base_entity.h"

// The latest tap wins. The blow that waits and the walk that runs end; the new way begins as soon as the present blow
// may be broken off, and no later blow ends it. What takes a moment keeps the Wish, and asks whether it is still meant.
//
// All that moves the player:
//   the stick, and the keys         Steer, from InputManager
//   the ground, somebody, a map     WalkTo, from InputManager, NpcTouch and the maps
//   tasks, links, boots             HyperlinkManager, which walks, leaps or has him carried
//   tasks that go on by themselves  hud/tracker/going_on.cpp, by TaskRunner, as if he had tapped on them
//   a beast, an event's next stage  SceneDataManager::SetNextStageAutoMoveTarget
//   the lantern, after a fall       FuhuoPanel: he stays there, and what he did before is over
//   a blow whose foe is too far     BehaviorBufferManager
//   after a blow on his way         LedWay, for all of these that lead him; WalkThen also waits until he is there
//   he himself, as he fights        PlayerEntity::RunningSmart, unless he has switched that off: OwnFight
//   the server                      SomebodyMoves and SomebodyIsPut: what held him there has let go before, see LetGo
//
// What holds him: a mount, the water, his work, the wedding carriage. Each is a mode of EntityMovementController, and
// what the server knows of it ends with a When(LetGo, ...). tests/play/fights/latest_tap.txt and
// tests/play/world/let_go.txt play each of those who move him against each that holds him: whoever adds one adds a part
// there.
//
//   LatestWish::WalkTo(*ground, LatestWish::Alone::Ends);
namespace LatestWish {
// What he does by himself - fighting, escorting - only rests for the ground, a passer-by or a talk. A map, a task or a
// link leads him elsewhere for good: a blow on the way only holds him up then, see LedWay.
enum class Alone { Rests, Ends };
void Begin(Alone alone);
void WalkTo(Vec3 place, Alone alone, EntityMovement::WalkCallback callback = {});
void Steer();  // each frame in which the stick is pushed
// He is on his way there, has just gone there by hand, or speaks with somebody: what he does by himself rests.
bool KeepsHimBusy();
}  // namespace LatestWish
