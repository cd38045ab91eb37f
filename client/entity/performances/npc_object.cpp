/*
 * Drives one character along a list of stops with a small state machine that Update advances. Show
 * loads the stops and sets Leaving, WalkToStop starts the automatic move, Pathend is called back
 * on arrival and begins the rest, and OnPathEnding goes on to the next stop or ends the walk. Hide
 * sets Led, in which Update does nothing and somebody else places the character.
 */
#include "entity/performances/npc_object.h"

#include "core/config/parse_util.h"
#include "tables/event_rules.h"
#include "tables/hyperlinks.h"
#include "tables/lines.h"

void NpcObject::Show(int line) {
  // A reused character still holds the stops, index and loop of its last walk. For players loop_
  // stays -1, which is none of the Loops.
  stops_.clear();
  index_ = 0;
  loop_ = -1;
  if (IsPlayer) {
    if (auto row = ConfigManager::Get<NpcLineCfgLoader>()->GetNpc(line))
      for (auto& npc : row->NpcIDs) stops_.push_back(ParseInt(npc));
  } else if (auto row = ConfigManager::Get<PerformNpcLineCfgLoader>()->GetCfg(line)) {
    stops_ = row->NpcId;
    loop_ = row->IsLoop;
  }
  if (std::exchange(isHidden_, false)) entity->Show();
  state_ = State::Leaving;
}
void NpcObject::Hide() {
  if (std::exchange(isHidden_, false)) entity->Show();
  state_ = State::Led;
}
void NpcObject::Clear() {
  entity->StopAutoMove();
  if (!std::exchange(isHidden_, true)) entity->Hide();
}

void NpcObject::SetPos(Vec3 position) {
  entity->SetPosition(position);
  entity->SetOrient(Vec3(0, 0, 1), false);
}

// Sets the two flags of its table row: one for walking, one for standing.
void NpcObject::PlayRun(bool runs) {
  auto row = ConfigManager::Get<ModelStatusCfgLoader>()->GetCfg(NpcID);
  // The exchange comes last, so a call before the entity is ready isn't remembered and the next
  // one tries again.
  if (!row || row->Actions.size() < 2 || !entity->Ready() || std::exchange(runs_, runs) == runs) return;
  entity->SetAnimationBool(row->Actions[0], runs);
  entity->SetAnimationBool(row->Actions[1], !runs);
}

// ---- walking from stop to stop

void NpcObject::Update() {
  constexpr float rest = 2;  // in seconds
  if (state_ == State::Leaving && entity->Ready()) WalkToStop();
  if (state_ == State::Resting && (rested_ += FrameClock::FrameTime()) > rest) OnPathEnding();
}

void NpcObject::WalkToStop() {
  // Only an empty list stops here, since OnPathEnding wraps or ends first. The character then
  // stands still until End is called.
  if (index_ >= stops_.size()) return;
  state_ = State::Walking;
  const int stop = stops_[index_];
  auto action = IsPlayer ? nullptr : FindLink(stop);
  const Vec3 place = IsPlayer ? PlaceBefore(stop) : action ? ConfigParseUtil::ParseVec3(action->Args, ',') : Vec3(0);
  entity->StartAutoMove(place, {this, &NpcObject::Pathend});
}

Vec3 NpcObject::PlaceBefore(int npc) {
  constexpr float apart = 3;
  const auto places = GameItemUtil::FindNpcPos(NetObjectManager::Scene()->ConfigID(), npc);
  const GameItemUtil::NpcPosInfo who = places.empty() ? GameItemUtil::NpcPosInfo() : places.front();
  visited_ = who.position;
  const Vec3 place = visited_ + apart * Vec3(std::cos(who.orient), 0, std::sin(who.orient));
  // Cuts to two decimals: 12.349 becomes 12.34.
  return glm::trunc(place * 100.0f) / 100.0f;
}

void NpcObject::Pathend(Ref<BaseEntity>, bool arrived) {
  if (!arrived) return;  // it stays where it was stopped
  if (IsPlayer) entity->SetOrient((visited_ - entity->Position()) * Vec3(1, 0, 1), false);
  state_ = State::Resting;
  rested_ = 0;
}

void NpcObject::OnPathEnding() {
  state_ = State::Leaving;
  if (++index_ < stops_.size()) return;
  // With three stops, index_ runs 0, 1, 2 and returns to 0 for GoesRound. BeginsAnew ends here as
  // well: VirtualManger reads it and starts a new walk.
  if (loop_ == GoesRound) index_ = 0;
  else state_ = State::Ended;
}
