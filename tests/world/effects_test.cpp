#include "effects/alert_effect_helper.h"
#include "effects/effect_manager.h"
#include "effects/flights/trajectory_object.h"
#include "effects/ground_picture.h"
#include "effects/weapon_trail.h"
#include "core/helpers/layer.h"
#include "platform/physics/collider.h"
#include "tests/entity/world.h"

// Effects of the game's own table. If there are too many, those with priority 1 replace those with 0. Priority 2 always
// plays.
struct EffectsTest : EntityTest {
  static constexpr int dust = 3100014, heal = 3100006, levelUp = 3100005, guard = 3100022, death = 3100012,
                       fallen = 3200101;  // an item on the ground
  Ref<EffectObject> Play(int id, Ref<EffectSender> sender = nullptr) {
    return EffectManager::Play(id, sender, Vec3(1, 2, 3), Quat(1, 0, 0, 0));
  }
};

TEST_F(EffectsTest, UnimportantOnesGiveWay) {
  EffectManager::SetMaxEffectCount(2);
  Ref<EffectObject> first = Play(dust), second = Play(dust);
  EXPECT_FALSE(Play(dust));
  EXPECT_TRUE(Play(heal));
  EXPECT_TRUE(first->Expired());
  EXPECT_FALSE(second->Expired());
  EXPECT_TRUE(Play(heal));
  EXPECT_FALSE(Play(heal)) << "nothing is left that could give way";
  struct Mine : EffectSender {
    bool IsMainPlayer() const override { return true; }
  };
  EXPECT_TRUE(Play(heal, New<Mine>()));
  for (int i = 0; i < 5; ++i) EXPECT_TRUE(Play(levelUp) && Play(fallen));
  EffectManager::MAX_EFFECT_COUNT(3);
  EXPECT_EQ(EffectManager::MAX_EFFECT_COUNT(), 5);
}

TEST_F(EffectsTest, AnEffectIsUsedAgainButNotByThoseWhoHadIt) {
  Ref<EffectObject> first = Play(dust);
  Ref<Node> node = first->Root();
  bool loaded = false;
  Ref<EffectObject> watched = EffectManager::Play(heal, nullptr, Vec3(0), Quat(1, 0, 0, 0),
      {node.get(), [&](Ref<EffectObject> effect) { loaded = effect->IsLoaded(); }});
  Until([&] { return first->Expired() && loaded; });
  Frame();
  Ref<EffectObject> second = Play(dust);
  EXPECT_EQ(second->Root(), node);
  first->StopImmediate();
  first->SetEffectState(false);
  Until([&] { return node->IsActive(); });
  EXPECT_FALSE(second->Expired());
}

TEST_F(EffectsTest, OneWhoseModelEndsItselfIsSeenAgain) {
  for (int time = 0; time < 2; ++time) {
    Ref<EffectObject> effect = Play(heal);
    Until([&] { return effect->IsLoaded(); });
    Scene::DestroyNow(effect->Model());
    Until([&] { return effect->Expired(); });
    Frame();
  }
}

TEST_F(EffectsTest, ALoopingOneEndsSoftlyOrWithItsTarget) {
  Ref<Node> target = Scene::Add("target");
  for (bool isLost : {false, true}) {
    Ref<EffectObject> effect = EffectManager::Play(guard, nullptr, target);
    Until([&] { return effect->Root()->IsActive(); });
    Run(3);
    EXPECT_FALSE(effect->Expired());
    target->SetPosition({5, 0, 5});
    Frame();
    EXPECT_EQ(effect->Root()->Position(), Vec3(5, 0, 5));
    if (isLost) {
      Scene::DestroyNow(target);
    } else {
      effect->Stop();
    }
    Run(0.3f);
    EXPECT_FALSE(effect->Expired()) << "it fades for 600 ms";
    Run(0.5f);
    EXPECT_TRUE(effect->Expired());
  }
}

TEST_F(EffectsTest, AllEndWithTheScene) {
  Ref<EffectObject> effect = Play(levelUp);
  Until([&] { return effect->IsLoaded(); });
  GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
  EXPECT_TRUE(effect->Expired());
  EXPECT_FALSE(effect->Root());
  EXPECT_EQ(EffectManager::EffectCount() + EffectManager::EffectPoolCount(), 0);
}

TEST_F(EffectsTest, AWarningFillsUntilTheBlow) {
  Ref<EffectObject> effect = Play(3100039);
  Until([&] { return effect->IsLoaded(); });
  Ref<AlertEffectHelper> warning = effect->Model()->GetBelow<AlertEffectHelper>();
  EXPECT_FALSE(effect->Root()->IsActive()) << "whoever warns sets it up before it is seen";
  Ref<Renderer> circle = effect->Model()->GetBelow<Renderer>();
  warning->radius = 2;
  warning->Replay();
  EXPECT_EQ(circle->node->LocalScale(), Vec3(4, 4, 1));
  auto filled = [&] { return circle->OwnMaterial()->GetFloat("_Scale"); };
  Frame();
  Run(1.5f);
  EXPECT_NEAR(filled(), 0.5, 0.03);
  Run(2);
  EXPECT_EQ(filled(), 1);
  warning->Replay();
  EXPECT_EQ(filled(), 0);
}

// A square warning on a slope that rises by half a metre per metre, and on a bridge across the slope.
TEST_F(EffectsTest, AWarningLiesOnTheGroundWhereverABlowLands) {
  const auto add = [](std::vector<Vec3> corners) {
    Ref<Mesh> mesh = New<Mesh>();
    mesh->positions = std::move(corners);
    mesh->parts = {{0, 1, 2, 0, 2, 3}};
    Ref<Node> ground = Scene::Add("ground");
    ground->layer = Layer::Terrain;
    ground->Add<MeshCollider>()->SetMesh(mesh);
    return ground;
  };
  add({{480, -10, 480}, {480, -10, 520}, {520, 10, 520}, {520, 10, 480}});
  Ref<Node> bridge = add({{480, 6, 499}, {480, 6, 501}, {520, 6, 501}, {520, 6, 499}});
  Ref<EffectObject> effect = EffectManager::Play(3100042, nullptr, Vec3(500, 0, 500), Quat(1, 0, 0, 0));
  Until([&] { return effect->IsLoaded(); });
  Ref<RectAlertEffectHelper> warning = effect->Model()->GetBelow<RectAlertEffectHelper>();
  warning->width = warning->length = 8;
  warning->Replay();
  Ref<GroundPicture> picture = effect->Model()->GetBelow<GroundPicture>();
  const auto areas = [&] {  // the areas on the slope and on the bridge
    const Mesh& shape = picture->Shape();
    Vec2 all(0);
    for (size_t i = 0; i < shape.parts[0].size(); i += 3) {
      const auto corner = [&](size_t at) { return picture->node->ToWorld(shape.positions[shape.parts[0][i + at]]); };
      const Vec3 a = corner(0), b = corner(1), c = corner(2);
      const bool isOnBridge = std::abs(a.y - 6) + std::abs(b.y - 6) + std::abs(c.y - 6) < 0.01f;
      for (Vec3 each : {a, b, c}) EXPECT_NEAR(each.y, isOnBridge ? 6 : (each.x - 500) / 2, 0.01f);
      all[isOnBridge] += std::abs(glm::cross(b - a, c - a).y) / 2;
    }
    return all;
  };
  EXPECT_NEAR(areas().x, 64, 0.1f);
  EXPECT_NEAR(areas().y, 8, 0.1f) << "it begins in its middle";
  Scene::DestroyNow(bridge);
  EXPECT_NEAR(areas().y, 0, 0.1f) << "the land has changed";
}

TEST_F(EffectsTest, AWeaponsTrailFollowsItSmoothlyAndEnds) {
  Ref<Node> weapon = Scene::Add("weapon"), hilt = Scene::Add("hilt", weapon), tip = Scene::Add("tip", weapon);
  tip->SetLocalPosition({0, 1, 0});
  Ref<WeaponTrail> trail = Scene::Add("trail")->Add<WeaponTrail>();
  trail->baseTransform = hilt;
  trail->tipTransform = tip;
  trail->emitTime = 0.5f;
  trail->lifeTime = 0.4f;
  std::vector<Vec3> places;
  for (int i = 0; i < 8; ++i) {
    weapon->SetPosition({std::sin(float(i) * 0.4f), 0, std::cos(float(i) * 0.4f)});
    places.push_back(weapon->Position());
    Frame(0.05f);
  }
  const Mesh& mesh = *trail->GetMesh();
  const size_t rows = 5, last = mesh.positions.size() / rows - 1;
  for (size_t back = 0; back < 4; ++back)  // the trail passes through the places themselves
    EXPECT_LT(glm::distance(mesh.positions[(last - back * 4) * rows], places[places.size() - 1 - back]), 1e-5f) << back;
  for (size_t i = 0; i <= last; ++i)
    EXPECT_NEAR(glm::length(mesh.positions[i * rows]), 1, 0.02) << "an even curve between them";
  Run(1);
  EXPECT_FALSE(trail) << "it ends by itself";

  Ref<WeaponTrail> orphan = Scene::Add("trail")->Add<WeaponTrail>();
  Frame();
  EXPECT_FALSE(orphan);
}

TEST(TrajectoryUtil, ACurveFollowsItsWayAlsoStraightUpAndDown) {
  struct {
    Vec3 end, middle;
  } ways[] = {{{0, 0, 2}, {1, 0, 1}}, {{0, 2, 0}, {0, 1, -1}}, {{0, -2, 0}, {0, -1, 0}}};
  for (auto& way : ways)
    EXPECT_EQ(TrajectoryUtil::TransformPointFromLocalToWorld({0.5f, 0, 0.5f}, Vec3(0), {0, 0, 1}, Vec3(0), way.end),
        way.middle);
}
