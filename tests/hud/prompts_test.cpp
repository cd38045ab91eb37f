// Suggestions to the player: their order, and the effects of the answers.
#include "net/server_time_manager.h"
#include "play/state/item_prompt.h"
#include "play/state/scene_data_manager.h"
#include "tables/boss_info.h"
#include "tests/hud/hud.h"
#include "things/worn_things.h"

namespace {
constexpr const char* prompts = "CityPromptUIPanel";

struct PromptsTest : HudTest {
  Ref<NetView> worn = AddView(VIEW_ID_EQUIP, 12), bag = AddView(VIEW_ID_EQUIP_BAG, 20),
               box = AddView(VIEW_ID_WEAPON_BOX, 12);
  static constexpr int blade = 20000011, potion = 20210001;
  PromptsTest() {
    Set({{"Prof", 0}, {"Level", 50}, {"Faction", 1001}});  // the same profession as the blade needs
    OpenPanel(prompts, UILAYER::HIGH);
    Said();
  }
  // Adds a blade to the bag. Its grade arrives a moment later.
  Ref<NetObject> Find(int slot, int grade, int kind = 1) {
    return Find(slot, grade, blade, {{"EquipType", "Weapon"}, {"WeaponType", kind}});
  }
  Ref<NetObject> Find(
      int slot, int grade, int config, std::initializer_list<std::pair<const char*, Variant>> properties) {
    Ref<NetObject> piece = Put(bag, slot, config, properties);
    CallPanel(prompts, "EquipBagViewChange", {bag, int(NetViewChangeTypes::Add), slot, 0, piece});
    piece->SetProperty(prop::Grade, grade);
    Frame();
    return piece;
  }
  void Lose(int slot) {
    Ref<NetObject> thing = bag->GetViewObject(slot);
    bag->RemoveViewObject(slot);
    CallPanel(prompts, "EquipBagViewChange", {bag, int(NetViewChangeTypes::Remove), slot, 0, thing});
  }
  std::string Shown() {
    if (!IsShown(prompts, "promitTransform")) return "";
    return TextOf(prompts, IsShown(prompts, "nameText") ? "nameText" : "topText");
  }
  static std::string NameOf(int thing) { return GameItemUtil::GetLanguage(Format("name_{0}", {thing})); }
  static std::string Blade() { return NameOf(blade); }
};

}  // namespace

TEST_F(PromptsTest, OnlyTheBestPieceIsOffered) {
  Put(worn, 1, blade, {{"Grade", 3}, {"EquipType", "Weapon"}});
  Find(1, 3);
  EXPECT_EQ(Shown(), "") << "it is no better";
  Find(2, 5);
  Find(3, 4);
  Find(4, 6);
  EXPECT_EQ(Shown(), Blade());
  Click(prompts, "confirmButton");
  EXPECT_EQ(Said(), "MOVEITEM 6 4 1 1");
  EXPECT_EQ(Shown(), "");
}

TEST_F(PromptsTest, OfTwoEqualPiecesTheOneThatIsThereIsWorn) {
  Find(1, 5);
  Find(2, 5);
  Lose(2);
  Click(prompts, "confirmButton");
  EXPECT_EQ(Said(), "MOVEITEM 6 1 1 1");
}

TEST_F(PromptsTest, ACountdownBelongsToItsPrompt) {
  Set({{"SilverCoin", int64_t(100000)}});
  Find(1, 5);
  EXPECT_EQ(SaidWithin(4.5f), "");
  CallPanel(prompts, "RestorePromptData", {New<IetmPrompts>(std::vector<IetmPrompt>{{PromitType::Medicine, potion}})});
  Lose(1);  // removes the piece, which also ends its countdown
  EXPECT_EQ(Shown(), "No potions left: buy some?");
  EXPECT_EQ(SaidWithin(8), "") << "nothing is bought unasked";
  Click(prompts, "closeButton");
  Find(2, 5);
  EXPECT_EQ(SaidWithin(5.5f), "MOVEITEM 6 2 1 1") << "put on by itself";
}

TEST_F(PromptsTest, MedicineIsBoughtWhenThePlayerSaysSo) {
  Set({{"SilverCoin", int64_t(100000)}});
  Put(bag, 1, potion);
  CallPanel(prompts, "ShowItem", {potion});
  Frame();
  CallPanel(prompts, "RestorePromptData", {New<IetmPrompts>(std::vector<IetmPrompt>{{PromitType::Medicine, potion}})});
  Lose(1);
  EXPECT_EQ(SaidWithin(8), "") << "the countdown of the potion ends, and buys nothing";
  Click(prompts, "confirmButton");
  EXPECT_EQ(Said(), "SUISHEN_STORE_BUY 1 10");
}

TEST_F(PromptsTest, ABossBehindAnItemWaitsForThePlayer) {
  for (const char* button : {"confirmButton", "closeButton"}) {
    Put(bag, 1, potion);
    CallPanel(prompts, "ShowItem", {potion});
    Frame();
    CallPanel(prompts, "RestorePromptData", {New<IetmPrompts>(std::vector<IetmPrompt>{{PromitType::Boss, 20101}})});
    Click(prompts, button);
    Said();
    EXPECT_EQ(SaidWithin(8), "") << "after " << button << ": the way to the boss may cost gold";
    Click(prompts, "closeButton");
    bag->RemoveViewObject(1);
  }
}

TEST_F(PromptsTest, ABossIsOfferedUntilSomebodyDefeatsIt) {
  constexpr int boss = 20102;
  SceneDataManager::CreateInstance();
  const int64_t now = ServerTimeManager::GetServerTime();
  RulesTest::Say(SERVER_CUSTOMMSG_BOSS_INTERVAL, {boss, now + 20'000});
  CallPanel(prompts, "ShowBossTip", {BossInfo::CreateBossInfo(FindRule(boss))});
  Frame();
  RulesTest::Say(SERVER_CUSTOMMSG_BOSS_INTERVAL, {boss, now + 20'000});
  EXPECT_TRUE(IsShown(prompts, "promitTransform"));
  RulesTest::Say(SERVER_CUSTOMMSG_BOSS_INTERVAL, {boss, now + 3'600'000});
  Frame();
  EXPECT_FALSE(IsShown(prompts, "promitTransform")) << "the way there may cost gold";
}

TEST_F(PromptsTest, BeginnersWearTheLastPieceThatTheyClose) {
  for (int level : {200, 201}) {
    Set({{"Level", level}});
    Find(1, 5);
    Click(prompts, "closeButton");
    EXPECT_EQ(Said(), level == 200 ? "MOVEITEM 6 1 1 1" : "") << level;
    Lose(1);
  }
}

TEST_F(PromptsTest, ABossElsewhereIsReachedThroughItsEvent) {
  CallPanel(prompts, "RestorePromptData", {New<IetmPrompts>(std::vector<IetmPrompt>{{PromitType::Boss, 20101}})});
  Frame();
  Click(prompts, "confirmButton");
  EXPECT_EQ(Said(), "EVENT_ACCEPT 20101");
}

// The player finds two pieces for an empty place. Each would put itself on, the weaker one last.
TEST_F(PromptsTest, AWeakerPieceDoesNotReplaceTheOneJustPutOn) {
  const Ref<NetObject> better = Find(1, 8);
  Find(2, 5);
  EXPECT_EQ(SaidWithin(5.5f), "MOVEITEM 6 1 1 1");
  Lose(1);
  worn->AddViewObject(1, better);
  EXPECT_EQ(SaidWithin(8), "");
  EXPECT_EQ(Shown(), "");
}

TEST_F(PromptsTest, TheWayToABossBeginsWithItsPrice) {
  constexpr const char* question = "CommonMessagePanel";
  constexpr int freeFloor = 20201, paidFloor = 20203, sameFloor = 20204, floor = 501, wood = 20401;
  Set({{"VIPLevel", 4}, {"GoldCoin", 100}});
  const auto go = [&](int boss) {
    CallPanel(prompts, "RestorePromptData", {New<IetmPrompts>(std::vector<IetmPrompt>{{PromitType::Boss, boss}})});
    Frame();
    Click(prompts, "confirmButton");
    return Said();
  };
  EXPECT_EQ(go(freeFloor), "EVENT_ACCEPT 20201");
  EXPECT_EQ(go(paidFloor), "");
  ASSERT_TRUE(PanelManager::IsOpen(question));
  EXPECT_NE(TextOf(question, "message").find("30 gold"), std::string::npos) << TextOf(question, "message");
  Click(question, "yes2");
  EXPECT_EQ(Said(), "EVENT_ACCEPT 20203");
  Set({{"PaidFloor", floor}});
  EXPECT_EQ(go(sameFloor), "EVENT_ACCEPT 20204");
  EXPECT_EQ(go(wood), "EVENT_ACCEPT 20401") << "lanterns are there to enter";
}

TEST_F(PromptsTest, WhatHasLeftTheBagIsNotOffered) {
  Put(bag, 1, potion);
  for (int i = 0; i < 2; ++i) CallPanel(prompts, "ShowItem", {potion});
  Frame();
  EXPECT_TRUE(IsShown(prompts, "promitTransform"));
  CallPanel(prompts, "ShowDrag", {potion});
  bag->RemoveViewObject(1);
  Frame();
  EXPECT_EQ(Shown(), "") << "and nobody was told of missing drugs behind another prompt";
}
