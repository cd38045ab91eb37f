#include "core/helpers/layer.h"
#include "entity/relations/rule_utils.h"
#include "net/net_object_manager.h"
#include "platform/physics/physics.h"
#include "properties/wardrobe.h"
#include "tests/entity/world.h"

// How entities appear, change and disappear.
struct EntityLifeTest : EntityTest {
  struct Log : Object {
    std::vector<int64_t> created, destroyed;
    void OnCreated(GameEventTypes, QuickVarList& args) { created.push_back(args.GetObject<BaseEntity>(0)->ID()); }
    void OnDestroyed(GameEventTypes, QuickVarList& args) { destroyed.push_back(args.GetObject<BaseEntity>(0)->ID()); }
  };
  Ref<Log> log = New<Log>();
  Vec3 start{0};
  EntityLifeTest() {
    LoadVillage();
    start = Scene::Find("Spawns/start")->Position();
    GameEventManager::RegisterEvent(GameEventTypes::EntityCreated, {log.get(), &Log::OnCreated});
    GameEventManager::RegisterEvent(GameEventTypes::EntityDestroy, {log.get(), &Log::OnDestroyed});
  }
};

TEST_F(EntityLifeTest, EverybodyIsAnnouncedWithAFigureOrWithout) {
  for (int i = 1; i <= 4; ++i) Add(i, 5002, start + Vec3(i, 0, 0));
  // Created even though its model and controller don't exist.
  Add(5, 5002, start, {{"ModelName", "nobody_has_this"}, {"Controller", "nor_this"}});
  Until([&] { return log->created.size() == 5; });
  EXPECT_TRUE(EntityManager::GetEntity(5)->Ready());
}

TEST_F(EntityLifeTest, TheSceneTakesEverybodyAlong) {
  Add(1, 5002, start);
  Ref<PlayerEntity> rider =
      AddPlayer(2, start, {{"MountFacadeCfgId", 20401001}, {"MountFacadeState", 1}, {"CutePet", 1}});
  Until([&] { return log->created.size() == 4 || rider->CurMovementMode() == MovementMode::Mount; });
  Ref<BaseEntity> coming = Add(3, 6001, start);  // still loading
  GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
  Frame();
  Frame();
  EXPECT_FALSE(coming);
  EXPECT_FALSE(rider);
  EXPECT_EQ(EntityManager::EntityCount(), 0);
  for (const Ref<Node>& node : Scene::TopNodes())
    EXPECT_EQ(node->name.find(" - "), std::string::npos) << node->name << " is left";
}

TEST_F(EntityLifeTest, ANewOneWithTheSameNumberTakesTheOthersPlace) {
  Ref<BaseEntity> before = Add(1, 5002, start), now = Add(1, 6001, start);
  Frame();
  EXPECT_FALSE(before);
  EXPECT_EQ(EntityManager::GetEntity(1), now);
  EXPECT_EQ(EntityManager::EntityCount(), 1);
}

TEST_F(EntityLifeTest, HidingIsCounted) {
  Ref<BaseEntity> aunt = Add(1, 5002, start);
  Until([&] { return aunt->Ready(); });
  const auto is = [&](bool visible) { return aunt->IsVisible() == visible; };
  aunt->Hide();
  aunt->Hide();
  aunt->Show();
  EXPECT_TRUE(is(false));
  aunt->Show();
  EXPECT_TRUE(is(true));
  for (int i = 0; i < 10; ++i) aunt->HideByDistance();
  aunt->Hide();
  aunt->ShowByDistance();
  EXPECT_TRUE(is(false));
  aunt->Show();
  EXPECT_TRUE(is(true));
}

TEST_F(EntityLifeTest, WhoIsHiddenWhileHeDressesIsNotSeenThen) {
  Ref<PlayerEntity> player = AddPlayer(1, start);
  Until([&] { return bool(player->AvatarModel()); });
  ASSERT_FALSE(player->AvatarReady());
  player->HideByDistance();
  Until([&] { return player->Ready(); });
  for (const Ref<Renderer>& renderer : player->Renderers()) EXPECT_EQ(renderer->node->layer, Layer::HideLayer);
}

TEST_F(EntityLifeTest, BuffsStunAndTintAsLongAsOneLasts) {
  Ref<PlayerEntity> player = AddPlayer(1, start);
  Until([&] { return player->Ready() && player->SkillActionLoaded(); });
  NetObject& object = *player->netObject;
  const auto colour = [&] { return player->Renderers().front()->OwnMaterials().front()->GetColor("_Color"); };
  const auto isStunned = [&] { return player->GetAnimator()->IsIn("Stun", EntityAnimation::ANIMATION_LAYER_SKILL); };
  constexpr int stun = 8330002;
  const Color own = colour();
  for (int index : {11, 12}) object.AddRecordRow("buffer_rec", object.GetRecordRowNum("buffer_rec"), {index, stun});
  Run(0.3f);
  EXPECT_TRUE(isStunned());
  EXPECT_NE(colour(), own);
  object.RemoveRecordRow("buffer_rec", 0);
  Run(0.3f);
  EXPECT_TRUE(isStunned()) << "another one lasts";
  object.RemoveRecordRow("buffer_rec", 0);
  Run(0.5f);
  EXPECT_FALSE(isStunned());
  EXPECT_EQ(colour(), own);
}

TEST_F(EntityLifeTest, ARimShowsWhoStandsBehindAHouse) {
  Ref<PlayerEntity> player = AddPlayer(1, start);
  Until([&] { return player->Ready(); });
  Camera::Main()->node->SetPosition(start + Vec3(0, 9, -4));
  Ref<Node> wall = Scene::Add("wall");
  wall->SetPosition(start + Vec3(0, 5, -2));
  wall->layer = Layer::LargeBuild;
  wall->Add<BoxCollider>()->SetBox({0, 0, 0}, {6, 1, 6});
  const auto shader = [&] {
    return player->UpdatePlayerMaterial(), player->Renderers().front()->OwnMaterials().front()->shader;
  };
  Physics::Step();
  EXPECT_EQ(shader(), "Custom/MyShader-Rim-RimShader");
  wall->SetPosition(start + Vec3(0, 5, 30));
  Physics::Step();
  EXPECT_EQ(shader(), "Rivi03/Player");
}

TEST_F(EntityLifeTest, APlayerRunsOnInAnotherStyle) {
  Ref<PlayerEntity> player = AddPlayer(1, start, {{"Controller", "1001_boy"}, {"Faction", 1001}});
  Until([&] { return player->Ready() && player->GetAnimator()->IsInitialised(); });
  Until([&] {  // while its skills are put in, the animator takes no requests
    player->SetAnimationBool("run", true);
    return player->GetAnimator()->GetBool("run");
  });
  const Ref<AnimatorController> before = player->GetAnimator()->Controller();
  player->netObject->SetProperty(prop::Controller, "1002_boy");  // two changes at once: the last one counts
  player->netObject->SetProperty(prop::Controller, "1003_boy");
  Until([&] {
    if (player->GetAnimator()->Controller() != before) return true;
    player->SetAnimationBool("run", true);  // set again, because the player isn't really moving
    return false;
  });
  EXPECT_TRUE(player->GetAnimator()->GetBool("run"));
  Run(1);
  EXPECT_NE(player->GetAnimator()->Controller()->name.find("1003"), std::string::npos)
      << player->GetAnimator()->Controller()->name;
  auto own = [](const Ref<AnimationClip>& clip) {
    return clip && clip->name.find("dummy") == std::string::npos && clip->name.find("skill") != std::string::npos;
  };
  // The skills of the new style are loaded, too.
  Until([&] { return std::ranges::any_of(player->GetAnimator()->Clips(), own); });
}

TEST_F(EntityLifeTest, PlayersWearWhatTheyPutOn) {
  Ref<PlayerEntity> player = AddPlayer(1, start, {{"Body", 20000051}});
  const auto mesh = [&](const char* part) {
    return player->AvatarModel()->FindChild(part)->Get<SkinnedRenderer>()->mesh;
  };
  player->netObject->SetProperty(prop::FashionCloth, 20000052);  // while the model is loading
  Until([&] { return player->Ready(); });
  Run(0.3f);
  const Ref<Mesh> fashion = mesh("body"), head = mesh("head");
  const Color red{1, 0, 0, 1};
  player->SetColor(red);
  player->SetLayer(Layer::FacadeLayer);
  player->netObject->SetProperty(prop::FashionCloth, 0);
  Until([&] { return mesh("body") != fashion; });
  EXPECT_EQ(mesh("head"), head);
  Ref<SkinnedRenderer> body = player->AvatarModel()->FindChild("body")->Get<SkinnedRenderer>();
  EXPECT_EQ(body->node->layer, Layer::FacadeLayer);
  EXPECT_EQ(body->OwnMaterial()->GetColor("_Color").g, 0);
  player->netObject->SetProperty(prop::FashionCloth, 20000052);
  Until([&] { return mesh("body") == fashion; });
}

TEST_F(EntityLifeTest, ModeTeamAndLevelSayWhomAPlayerMayAttack) {
  using enum PK_MODE;
  constexpr int team = 5, guild = 6, home = 7, protectedUntil = 30;
  NetObjectManager::Scene()->SetProperty(prop::ProtectLevel, protectedUntil);
  Ref<PlayerEntity> self =
      AddPlayer(1, start, {{"TeamID", team}, {"GuildGuid", int64_t(guild)}, {"ServerID", home}, {"Level", 60}});
  struct Case {
    PK_MODE mode;
    const char* property;  // of the other one, who is a stranger otherwise
    int value;
    bool isEnemy;
  } cases[] = {{PK_MODE_PEACE, "TeamID", 0, false}, {PK_MODE_FRIEND, "TeamID", 0, true},
      {PK_MODE_FRIEND, "TeamID", team, false}, {PK_MODE_FRIEND, "GuildGuid", guild, false},
      {PK_MODE_KILL, "TeamID", team, true}, {PK_MODE_KILL, "Level", protectedUntil, false},
      {PK_MODE_KILL, "PKArea", 1, false}, {PK_MODE_GUARD, "ServerID", home, false},
      {PK_MODE_GUARD, "ServerID", home + 1, true}};
  for (auto& [mode, property, value, isEnemy] : cases) {
    self->netObject->SetProperty(prop::PKMode, int(mode));
    Ref<PlayerEntity> other = AddPlayer(2, start, {{"Level", 60}, {property, value}});
    EXPECT_EQ(RuleUtils::IsEnemy(self, other), isEnemy) << NameOf(mode) << " " << property << " " << value;
  }
}

TEST_F(EntityLifeTest, TheNearestEnemyIsChosenWhoeverItIs) {
  constexpr int wolf = 6003, everybody = 2;
  Ref<PlayerEntity> self =
      AddPlayer(1, start, {{"Camp", int(CAMP_TYPE::CAMP_PLAYER)}, {"PKMode", everybody}, {"Level", 60}});
  Ref<BaseEntity> beast = Add(2, wolf, start + Vec3(14, 0, 0), {{"HPRatio", 100}, {"Level", 90}});
  Until([&] { return self->Ready() && beast->Ready(); });
  EXPECT_EQ(RuleUtils::GetNearestEnemy(self), beast) << "however strong";
  self->netObject->SetProperty("Name", "Li");
  Ref<BaseEntity> cart = Add(4, wolf, start + Vec3(5, 0, 0),
      {{"HPRatio", 100}, {"Camp", int(CAMP_TYPE::CAMP_NPC_ENEMY)}, {"EscortState", 1}, {"Master", "Li"}});
  Until([&] { return cart->Ready(); });
  EXPECT_EQ(RuleUtils::GetNearestEnemy(self), beast) << "nobody robs his own cart";
  Ref<PlayerEntity> stranger =
      AddPlayer(3, start + Vec3(9, 0, 0), {{"Camp", int(CAMP_TYPE::CAMP_PLAYER)}, {"Level", 60}});
  Until([&] { return stranger->Ready(); });
  EXPECT_EQ(RuleUtils::GetNearestEnemy(self), stranger);
  stranger->netObject->SetProperty(prop::Dead, 1);
  EXPECT_EQ(RuleUtils::GetNearestEnemy(self), beast);
}
