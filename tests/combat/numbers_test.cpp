// The numbers that float over heads in a fight.
#include "effects/quality/graphics_quality_manager.h"
#include "net/wire/server_messages.h"
#include "tests/combat/fight.h"
#include "ui/panels/panel_manager.h"

namespace {
struct NumbersTest : FightTest {
  Ref<NetObject> object = player->netObject;
  Ref<Node> content;
  static constexpr int64_t me = 7, foe = 9, companion = 11, stranger = 12, boar = 13;

  NumbersTest() {
    PanelManager::CreateInstance();
    GraphicsQualityManager::SetQuality(GraphicsQuality::High);
    const Vec3 at = player->Position();
    for (auto [id, kind] : {std::pair(companion, 6002), {stranger, 6003}, {boar, 6004}})
      Add(id, kind, at + Vec3(2, 0, float(id - 10)));
    Until([&] { return EntityManager::GetEntity(boar)->Ready(); });
    Camera::Main()->node->SetPosition(at + Vec3(0, 3, -8));
    Camera::Main()->node->SetRotation({1, 0, 0, 0});
    Ref<NetView> box = New<NetView>(VIEW_ID_PET_BOX, 3);
    box->AddViewObject(1, New<NetObject>(0, 6002));
    NetObjectManager::AddView(box);
    object->SetProperty(prop::MaxHP, int64_t(1000));
    object->SetProperty(prop::HP, int64_t(500));
    content = OpenPanel("BattleDamagePanel").As<UIBase>()->GetTargetNode("content");
    Run(4);  // until the panel knows the companion
  }
  // The visible numbers, by the name of their label.
  std::string Flying() const {
    std::string all;
    for (auto& cell : content->Children())
      for (auto& label : cell->Children())
        if (Ref<Text> text = label->Get<Text>(); text && !text->text.Get().empty())
          all += (all.empty() ? "" : ", ") + label->name + " " + text->text.Get();
    return all;
  }
  std::string After(const std::function<void()>& happens) {
    happens();
    Run(0.2f);
    const std::string flying = Flying();
    Run(2);
    EXPECT_EQ(Flying(), "") << "they go away";
    return flying;
  }
  enum Flags { none, val, par, cir = 4 };
  static void Hurt(int64_t attacker, int64_t target, int flags, int damage) {
    PooledList hurt{attacker, target, bool(flags & val), bool(flags & par), bool(flags & cir), damage};
    GameEventManager::RaiseEvent(GameEventTypes::SkillDamage, hurt);
  }
  void Tell(SERVER_CUSTOM_MESSAGE_ENUM message, int64_t amount) {
    PooledList args{New<NetReceiver>(ServerMessages(Declarations()).Custom(message, {amount}).Bytes())};
    GameEventManager::RaiseEvent(GameEventTypes::EngineServerCustom, args);
  }
};
}  // namespace

TEST_F(NumbersTest, EachHitLooksLikeWhatItIs) {
  struct Case {
    int64_t attacker, target;
    int flags;
    std::string high, low;
  } cases[] = {{me, foe, none, "monsterlabel -120", "monsterlabel -120"},
      {me, foe, par, "monsterlabel Blocked 120", "monsterlabel Blocked 120"},
      {me, foe, cir | par, "playerCIRlabel Critical 120", ""}, {me, foe, val | cir, "playerValabel Fatal 120", ""},
      {foe, me, none, "", ""},  // the change of the health shows this one
      {0, me, none, "beautylabel -120", ""}, {companion, foe, none, "beautylabel -120", ""},
      {stranger, foe, none, "", ""}, {me, companion, none, "", ""}};
  for (auto& [attacker, target, flags, high, low] : cases) {
    GraphicsQualityManager::SetQuality(GraphicsQuality::High);
    EXPECT_EQ(After([&] { Hurt(attacker, target, flags, 120); }), high) << attacker << " " << target << " " << flags;
    GraphicsQualityManager::SetQuality(GraphicsQuality::Low);
    EXPECT_EQ(After([&] { Hurt(attacker, target, flags, 120); }), low) << attacker << " " << target << " " << flags;
  }
}

TEST_F(NumbersTest, LossAndGainOfTheSameMomentBothShow) {
  EXPECT_EQ(After([&] {
    object->SetProperty(prop::HP, int64_t(380));
    Tell(SERVER_CUSTOMMSG_ADD_HP, 50), Tell(SERVER_CUSTOMMSG_ADD_MP, 7);
  }),
      "playerlabel -120, HPdraglabel +50, MPdraglabel +7");
  object->SetProperty(prop::HP, int64_t(1000));
  EXPECT_EQ(After([&] { Tell(SERVER_CUSTOMMSG_ADD_HP, 50); }), "") << "there is nothing to heal";
  EXPECT_EQ(After([&] {
    object->SetProperty(prop::HP, int64_t(900));
    Tell(SERVER_CUSTOMMSG_ADD_HP, 40);
  }),
      "playerlabel -100, HPdraglabel +40");
}

TEST_F(NumbersTest, ACrowdIsShownAsFarAsTheDeviceCan) {
  auto most = [&](int hits) {
    for (int i = 0; i < hits; ++i) Hurt(me, foe, none, 100 + i);
    int flying = 0;
    for (int frame = 0; frame < 60; ++frame) {
      Frame();
      flying = std::max(flying, content->ChildCount());
    }
    Run(2);
    return flying;
  };
  EXPECT_GE(most(40), 20);
  GraphicsQualityManager::SetQuality(GraphicsQuality::Low);
  EXPECT_EQ(most(40), 11);
}
