/*
 * Fades out people who hide the player from the camera or disturb a talk. ThinOut finds a wanted
 * share for everybody, from 0 for fully visible to 1 for gone, and moves the current share towards
 * it in small steps. thin_ carries the shares from one call to the next. While partner_ is set,
 * the rules for talks replace those for covering. End undoes everything at once.
 */
#include "play/cameras/people_before_player.h"

#include "entity/companions/mount_entity.h"
#include "entity/companions/pet_entity.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "platform/draw/repeated_mesh.h"

static constexpr float width = 0.45f, height = 0.9f;  // of anybody, from his middle

// From 0, beside him, to 1: seen from the camera, the other stands right before the player.
static float Covers(const Camera& camera, Vec3 player, Vec3 other) {
  const Vec3 eye = camera.node->Position(), ahead = camera.node->Forward();
  const float far = glm::dot(player - eye, ahead), near = glm::dot(other - eye, ahead);
  // Nobody behind the camera or beyond the player covers him. This also keeps far above 0.1 for
  // the division below.
  if (near <= 0.1f || near >= far) return 0;
  // how far apart the two are in the picture, in metres where the other one stands
  const Vec3 apart = (other - eye) - (player - eye) * (near / far);
  // Adds both half sizes, the player's scaled to the other's depth. At depths 10 and 5, the widths
  // make 0.45 * 1.5 = 0.675 m, so somebody 0.475 m aside gets 0.5.
  const float both = 1 + near / far, soft = 0.4f;
  const float aside = (width * both - std::abs(glm::dot(apart, camera.node->Right()))) / soft;
  const float above = (height * both - std::abs(glm::dot(apart, camera.node->Up()))) / soft;
  // The last value fades to 0 as the other reaches the player's depth, so passing him causes no
  // jump.
  return glm::clamp(std::min({aside, above, (far - near) / soft}), 0.0f, 1.0f);
}

// Of somebody beside whom the player is small, such as the last foe of a chapter.
static Ref<SkinnedRenderer> GreatFigure(const BaseEntity& who) {
  constexpr float great = 3;  // metres
  for (auto& renderer : who.Renderers())
    if (auto figure = renderer.As<SkinnedRenderer>(); figure && figure->mesh)
      if (figure->mesh->bounds.Moved(figure->node->WorldMatrix()).extent.y * 2 > great) return figure;
  return nullptr;
}
static bool Hides(const SkinnedRenderer& figure, const Camera& camera, Vec3 feet) {
  // Moving the eye and the points into the figure's space spares moving its whole mesh. One hidden
  // point out of six is enough.
  const Mat4 inside = glm::inverse(figure.node->WorldMatrix());
  const Vec3 eye = inside * Vec4(camera.node->Position(), 1);
  for (const float high : {0.3f, 1.0f, 1.7f})
    for (const float aside : {-0.3f, 0.3f}) {
      const Vec3 point = feet + Vec3(0, high, 0) + camera.node->Right() * aside;
      if (IsBetween(*figure.mesh, eye, inside * Vec4(point, 1))) return true;
    }
  return false;
}

// Somebody who comes before the two or between them, or whom the words cut off.
bool PeopleBeforePlayer::DisturbsTalk(const Camera& camera, Vec3 player, Vec3 other) const {
  const Vec3 aside = camera.node->Right() * 0.6f;
  auto from = [&](Vec3 feet) { return camera.WorldToViewport(feet - aside); };
  auto to = [&](Vec3 feet) { return camera.WorldToViewport(feet + aside).x; };
  const Vec3 his = from(other), one = from(player), two = from(partner_->Position());
  if (his.z < 0.1f || his.z > std::max(one.z, two.z)) return false;
  // Beside means that his strip, 0.6 m to either side, overlaps neither of the two who talk.
  const bool isBeside = to(other) < std::min(one.x, two.x) || his.x > std::max(to(player), to(partner_->Position()));
  return !isBeside || his.y < free_.y;
}

float PeopleBeforePlayer::Wanted(const Camera& camera, const PlayerEntity& player, const BaseEntity& other) const {
  constexpr float most = 0.7f, great = 0.5f;  // one has to see such a foe swing
  // During a talk, true becomes 1, so whoever disturbs it fades away altogether.
  if (partner_) return DisturbsTalk(camera, player.CameraAimPosition(), other.Position());
  if (const auto figure = GreatFigure(other)) return Hides(*figure, camera, player.CameraAimPosition()) ? great : 0;
  // Comes after the great figures, so that a great foe turns half thin even as the target.
  if (&other == player.Target().get() && !other.IsNeutrality()) return 0;
  const Vec3 middle = player.CameraAimPosition() + Vec3(0, height, 0), his = other.Position() + Vec3(0, height, 0);
  return glm::distance(his, middle) > glm::distance(camera.node->Position(), middle)
      ? 0
      : Covers(camera, middle, his) * most;
}

// A pet may sit at its master's feet.
bool PeopleBeforePlayer::IsSeenWhole(const Camera& camera, const BaseEntity& pet) const {
  const Vec3 aside = camera.node->Right() * 0.5f;
  return std::ranges::all_of(std::array{pet.Position() - aside, pet.Position() + aside},
      [&](Vec3 end) { return free_.Contains(camera.WorldToViewport(end)); });
}

void PeopleBeforePlayer::Thin::Show(float now) {
  share = now;
  who->SetThin(share);
  // who has faded away altogether loses his shadow and name, too
  if (const bool goes = share >= 1; std::exchange(isGone, goes) != goes) {
    if (goes) {
      who->Hide();
    } else {
      who->Show();
    }
  }
}

void PeopleBeforePlayer::ThinOut(const Camera& camera, PlayerEntity& player) {
  const float step = FrameClock::FrameTime() * 4;
  // The list is rebuilt in each call, so entities that are no longer listed drop out.
  const std::vector<Thin> before = std::exchange(thin_, {});
  auto show = [&](const Ref<BaseEntity>& who, float wanted) {
    if (!who || !who->Ready()) return;
    auto known = std::ranges::find(before, who, &Thin::who);
    // Somebody already thin passes on even if 0 is wanted, because he still has to fade back.
    if (wanted == 0 && known == before.end()) return;
    Thin thin = known == before.end() ? Thin{who} : *known;
    // A full change takes a quarter of a second. With a frame of 0.02 s, the step is 0.08, and a
    // share of 0.2 on its way to 0.7 becomes 0.28.
    thin.Show(std::clamp(wanted, thin.share - step, thin.share + step));
    if (thin.share > 0) thin_.push_back(thin);
  };
  for (auto& [id, entity] : EntityManager::Entities()) {
    if (!entity || !entity->Ready()) continue;
    const bool isMeant = entity.get() == &player || entity == partner_ || entity == player.GetMountEntity();
    const float wanted = isMeant ? 0 : Wanted(camera, player, *entity);
    show(entity, wanted);
    if (auto master = entity.As<PlayerEntity>()) {
      show(master->GetMountEntity(), partner_ ? wanted : 0);
      if (Ref<BaseEntity> pet = master->GetPetEntity()) show(pet, partner_ && !IsSeenWhole(camera, *pet) ? 1 : 0);
    }
  }
}

void PeopleBeforePlayer::End() {
  // Goes to 0 without steps, which also brings back those who were hidden.
  for (Thin& thin : std::exchange(thin_, {}))
    if (thin.who) thin.Show(0);
}
