#include "platform/anim/animator.h"
#include "platform/anim/combine.h"
#include "platform/anim/skinned_mesh_data.h"
#include "platform/assets/kinds.h"
#include "platform/draw/renderer.h"
#include "tests/packer/content.h"

using People = ContentTest;

TEST_F(People, ArePutTogetherFromSkeletonBodyAndHead) {
  Ref<Node> figure = Load<NodeTemplate>("models/skeleton_heron_girl.bundle", "heron_girl_skeleton")->Copy();
  Ref<SkinnedRenderer> renderer = figure->Add<SkinnedRenderer>();
  std::vector<MeshPiece> pieces;
  for (std::string part : {"body_heron_f", "head_ponytail"}) {
    auto skin = Load<SkinnedMeshData>("models/skin_" + part + ".bundle", "skin_" + part);
    ASSERT_EQ(skin->bones.size(), skin->mesh->bindPoses.size());
    for (auto& bone : skin->bones) {
      renderer->bones.push_back(figure->Find(bone));
      EXPECT_TRUE(renderer->bones.back()) << bone;
    }
    for (auto& name : skin->extraTransformNames) EXPECT_TRUE(figure->FindBelow(name)) << name;
    renderer->materials.push_back(skin->materials.at(0));
    pieces.push_back({skin->mesh});
  }
  renderer->mesh = CombineMeshes(pieces, false);
  EXPECT_EQ(renderer->mesh->bindPoses.size(), renderer->bones.size());

  // The figure runs: the feet leave the ground, and the head stays up.
  Ref<Animator> animator = figure->Get<Animator>();
  animator->SetBool("run", true);
  float highest = 0;
  for (int i = 0; i < 20; ++i) {
    Animators::Step(1 / 30.0f);
    highest = std::max(highest, figure->FindBelow("foot_L")->Position().y);
    EXPECT_GT(figure->FindBelow("head_01")->Position().y, 1.2f);
  }
  EXPECT_GT(highest, 0.3f);
}

TEST_F(People, LearnSkillsOneByOne) {
  Ref<Node> figure = Load<NodeTemplate>("models/mdl_heron_boy.bundle", "heron_boy")->Copy();
  Ref<Animator> animator = figure->Get<Animator>();
  Ref<OverrideController> skills = New<OverrideController>(animator->Controller());
  animator->SetOverrides(skills);
  auto armAfter = [&] {
    animator->CrossFade("Skill_2.Action_0", 0, 1, 0);
    Animators::Step(0.4f);
    return figure->FindBelow("arm_R")->LocalRotation();
  };
  const Quat before = armAfter();
  std::vector<OverrideController::Pair> learned;
  for (auto& pair : skills->Pairs())
    if (pair.base->name == "dummy_skill2_action0")
      learned.push_back(
          {pair.base, Load<AnimationClip>("animations/anim_boy_skill2_action0.bundle", "boy@skill2_action0")});
  ASSERT_EQ(learned.size(), 1u);
  skills->Apply(learned);
  EXPECT_LT(std::abs(glm::dot(before, armAfter())), 0.95f);  // the placeholder didn't move the arm
}

// The states that the game uses by name must exist for people and beasts.
TEST_F(People, AndBeastsKnowTheStatesOfTheGame) {
  const std::vector<std::string> states[] = {{"Stand", "Dead", "Contribution", "defstang", "Pick", "MarriageDown"},
      {"Idle", "Hit", "HitOut", "HitFly", "HitOutFinish", "Stun", "FlyBegin", "FlyTwoDown", "FlyIdle", "FlyEnd",
          "Skill_0.Action_0", "Skill_7.Action_4"},
      {"Hit"}};
  for (auto& bundle : open) {
    const std::string name =
        bundle->name.substr(bundle->name.find('/') + 1, bundle->name.rfind('.') - bundle->name.find('/') - 1);
    if (!bundle->name.starts_with("controllers/") || name.ends_with("_login") || name.starts_with("wings_")) continue;
    // these things only float
    const bool isThing =
        name == "45000142" || name.starts_with("relic_") || name.starts_with("shield_") || name.starts_with("vessel_");
    if (isThing) continue;
    auto controller = Load<AnimatorController>("controllers/" + name + ".bundle", name);
    ASSERT_EQ(controller->layers.size(), 3u);
    for (size_t layer = 0; layer < 3; ++layer)
      for (const std::string& state : states[layer])
        EXPECT_GE(controller->layers[layer].Find(state), 0) << name << " has no " << state;
    for (std::string parameter : {"run", "skill_speed"})
      EXPECT_GE(controller->FindParameter(parameter), 0) << name << ": " << parameter;
  }
}

// Emotes, which end when the player walks on.
TEST_F(People, GreetLaughSitAndDance) {
  Ref<Node> figure = Load<NodeTemplate>("models/mdl_villager_child.bundle", "villager_child")->Copy();
  Ref<Animator> animator = figure->Get<Animator>();
  for (const char* emote : {"greet", "laugh", "sit", "dance"}) {
    animator->SetBool("run", false);
    ASSERT_TRUE(animator->Play(emote)) << emote;
    Animators::Step(0.5f);
    EXPECT_TRUE(animator->IsIn(emote) && animator->Current().clip) << emote;
    animator->SetBool("run", true);
    Animators::Step(0.1f);
    EXPECT_TRUE(animator->IsIn("run")) << emote;
  }
}
