/*
 * Guides the player through `people` one by one. Each Step either turns the arrow to the current
 * NPC or looks for the next one. Coming within 2 units of the NPC, or a call of Next, moves on,
 * and after the last one Finish runs once.
 */
#include "entity/plates/guide_pointer.h"

#include "core/managers.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/surroundings.h"
#include "platform/draw/camera.h"

void GuidePointer::Step() {
  if (!people) return;
  if (current_) {
    Point();
  } else {
    FindNext();
  }
}

void GuidePointer::FindNext() {
  // index_ counts the NPCs found so far, so it is one ahead of current_. Finish raises it beyond
  // the size, which ends the search for good.
  if (index_ > people->size()) return;
  if (index_ == people->size()) return Finish();
  current_ = EntityManager::FindEntityByConfigID((*people)[index_]);
  if (!current_) return;  // not loaded yet
  if (center) center->node->SetActive(true);
  ++index_;
}

void GuidePointer::Finish() {
  constexpr int afterwards = 16011617;
  ++index_;
  if (center) center->node->SetActive(false);
  PlayerView::Get()->TurnBehindPlayer();
  CallManager("HyperlinkManager", "BeginHyperlink", {afterwards});
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopMove();
  CallManager("HyperlinkManager", "resetPos");
}

void GuidePointer::Next() {
  if (!current_) return;
  current_->EntityEffectStop();
  current_ = nullptr;
  FindNext();
  if (index_ == 3 || index_ == 4) PlayerView::Get()->TurnBehindPlayer();
}

void GuidePointer::Point() {
  Ref<Camera> camera = Camera::Main();
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!camera || !player || !arrow || !center) return;
  const Vec3 at = current_->Position();
  Vec2 way = Vec2(camera->WorldToViewport(at)) - Vec2(camera->WorldToViewport(player->Position()));
  // Points behind the camera are projected mirrored, so the direction is reversed.
  if (glm::dot(camera->node->Forward(), at - camera->node->Position()) <= 0) way = -way;  // behind the camera
  const float angle = std::atan2(way.y, way.x);
  // A target straight above gives 90 degrees and puts the arrow `distance` units above the center.
  arrow->SetAnchoredPosition(center->AnchoredPosition() + distance * Vec2(std::cos(angle), std::sin(angle)));
  arrow->node->SetEuler({0, 0, glm::degrees(angle)});
  // Comes last, since Next clears or replaces current_.
  if (glm::distance(at, player->CameraAimPosition()) < 2) Next();
}
