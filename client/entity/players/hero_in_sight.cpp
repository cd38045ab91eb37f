/*
 * Works out the screen rectangle that the main player fills, by projecting his feet and a point
 * above them through the main camera, and passes on that of his name.
 */
#include "ui/widgets/hero_in_sight.h"

#include "entity/plates/ui_follow_target.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "platform/draw/camera.h"

class MainPlayerInSight : public HeroInSight {
  std::optional<Box2> Find() const override {
    constexpr float tall = 1.9f, slim = 0.35f;  // metres; slim: of his width, by his height
    const Ref<Camera> world = Camera::Main();
    const Ref<PlayerEntity> hero = EntityManager::MainPlayer();
    if (!world || !hero || !hero->IsVisible()) return {};
    const Vec3 feet = world->WorldToScreen(hero->node->Position()),
               head = world->WorldToScreen(hero->node->Position() + Vec3(0, tall, 0));
    const float height = head.y - feet.y, width = height * slim;
    // A point behind the camera has no usable place on the screen, hence the test of the depth in
    // feet.z.
    if (feet.z <= 0 || height <= 0) return {};
    // The box is centred between both points: with feet.x 400, head.x 410 and a height of 200, the
    // width is 70 and the left edge (400 + 410 - 70) / 2 = 370.
    return Box2{(feet.x + head.x - width) / 2, feet.y, width, height};
  }
  std::optional<Box2> FindName() const override { return UIFollowTarget::OwnName(); }
};
REGISTER(MainPlayerInSight);
