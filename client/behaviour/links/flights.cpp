/*
 * Asks the server to move the player, either by travel at once (Flights) or by a leap (Leaps).
 * Both only send a request with the player's present orientation; the position isn't changed here.
 */
#include "behaviour/links/flights.h"

#include "core/texts/language.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "records/moving.h"

REGISTER(Flights);

// More than a question: if the player is nearer than 10, it also shows a message. Height counts in
// the distance, and exactly 10 is not there yet.
bool Flights::IsThere(Vec3 target) {
  constexpr float near = 10;
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player || glm::distance(target, player->Position()) >= near) return false;
  GameItemUtil::ShowSystemMessageByLanguage("system_92002096");
  return true;
}

void Flights::Begin(Vec3, Vec3 place) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  Send(TravelAtOnce{.x = place.x, .y = place.y, .z = place.z, .orient = player->Orient()});
}

REGISTER(Leaps);

void Leaps::Begin(Vec3 place, const Wish& wish) {
  // Noted before the request goes out, so the wish is in place when an answer comes. A later wish
  // replaces it.
  Instance()->isAsked_ = true;
  Instance()->wish_ = wish;
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer())
    Send(LeapTo{.x = place.x, .y = place.y, .z = place.z, .orient = player->Orient()});
}
