// What is suggested to the player, in which order, and what his answer does.
#include "hud/prompts/offer_kind.h"
#include "play/state/item_prompt.h"
#include "play/state/scene_data_manager.h"
#include "records/honours.h"
#include "tables/boss_info.h"
#include "tables/honours.h"
#include "tests/hud/hud.h"
#include "things/worn_things.h"
#include "ui/text/time_left.h"

namespace {
constexpr const char* prompts = "CityPromptUIPanel";

struct PromptsTest : HudTest {
  Ref<NetView> worn = AddView(VIEW_ID_EQUIP, 12), bag = AddView(VIEW_ID_EQUIP_BAG, 20),
               box = AddView(VIEW_ID_WEAPON_BOX, 12);
  static constexpr int blade = 20000011, potion = 20210001;
  PromptsTest() {
    Set({{"Prof", 0}, {"Level", 50}, {"Faction", 1001}});  // as the blade
    OpenPanel(prompts, UILAYER::HIGH);
    Said();
  }
  // A blade; the server tells its grade a moment later.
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
  std::string Shown() {  // on a small screen gear has room for its name alone
    if (!IsShown(prompts, "promitTransform")) return "";
    return TextOf(prompts, IsShown(prompts, "topText") ? "topText" : "nameText");
  }
  static std::string NameOf(int thing) { return GameItemUtil::GetLanguage(Format("name_{0}", {thing})); }
  static std::string Blade() { return NameOf(blade); }
};

// A kind that only this file knows.
class WishOffer : public OfferKind {
  void Follow() override {
    changes_.Listen(MainPlayer(), "Wishes", {this, [this] { Add(7); }});
  }
  bool IsStillMeant(const Offered&) override { return MainPlayer()->GetPropInt("Wishes") > 0; }
  bool ConfirmsItself(const Offered&) override { return MainPlayer()->GetPropInt("Wishes") > 1; }
  void Show(const Offered&, OfferCard& card) override { card.Say("prompt_boss", "stringui_13"); }
  void Accept(const Offered& offer) override { MainPlayer()->SetProperty("Granted", offer.id); }
};
REGISTER(WishOffer);

class VisitOffer : public OfferKind {
  void Follow() override {
    FollowProperty("Visits");
    FollowRecord<Titles>();
  }
  bool IsStillMeant(const Offered&) override {
    return MainPlayer()->GetPropInt("Visits") > 0 && MainPlayer()->GetPropInt("Away") == 0;
  }
  void Show(const Offered&, OfferCard& card) override { card.Say("prompt_boss", "stringui_13"); }
  void Accept(const Offered&) override {}
};
REGISTER(VisitOffer);
}  // namespace

TEST_F(PromptsTest, AKindOfOfferIsAClassAndNothingElse) {
  SceneDataManager::CreateInstance();
  Set({{"Wishes", 1}});
  Run(1);
  EXPECT_EQ(Shown(), "As you asked");
  DestroyPanel(prompts);
  OpenPanel(prompts, UILAYER::HIGH);
  Run(1);
  EXPECT_EQ(Shown(), "");
  GameEventManager::RaiseEvent(GameEventTypes::MainUIReady, PooledList());
  Run(1);
  EXPECT_EQ(Shown(), "As you asked") << "also in the next scene";
  Set({{"Wishes", 2}});
  Run(0.1f);
  EXPECT_EQ(TextOf(prompts, "confirmButton"), "Go (5s)");
  Run(5);
  EXPECT_EQ(object->GetPropInt("Granted"), 7);
  EXPECT_EQ(Shown(), "");
}

TEST_F(PromptsTest, WhatFollowsAPropertyIsThereAtFirstAndStaysDeclined) {
  const auto begin = [this] {
    DestroyPanel(prompts);
    OpenPanel(prompts, UILAYER::HIGH);
    Run(1);
  };
  Set({{"Visits", 1}, {"RGuid", int64_t(5)}});  // he has just come back to the game
  begin();
  EXPECT_EQ(Shown(), "As you asked");
  Click(prompts, "closeButton");
  begin();
  EXPECT_EQ(Shown(), "") << "another scene is no reason to ask again";
  Set({{"Visits", 2}});
  Run(1);
  EXPECT_EQ(Shown(), "As you asked");
  Click(prompts, "closeButton");
  DestroyPanel(prompts);
  Set({{"Visits", 3}});
  begin();
  EXPECT_EQ(Shown(), "As you asked") << "it has changed while nobody listened";
  Click(prompts, "closeButton");
  const int64_t now = ServerTimeManager::GetServerTime(), hour = 3'600'000;
  object->AddServerRows(Titles::Record, 0, {{4, now + hour}});
  Run(1);
  EXPECT_EQ(Shown(), "As you asked") << "a record that it follows";
  Click(prompts, "closeButton");
  Run(2);
  EXPECT_EQ(Shown(), "");
  RulesTest::Receive(write.Custom(SERVER_CUSTOMMSG_SEND_SERVER_TIME, {int64_t(0), now + hour, 0}));
  Run(2);
  EXPECT_EQ(Shown(), "As you asked") << "the time in one of its rows has come";
  Click(prompts, "closeButton");
  Set({{"Away", 1}});
  Run(2);
  EXPECT_EQ(Shown(), "");
  Set({{"Away", 0}});
  Run(2);
  EXPECT_EQ(Shown(), "As you asked") << "its time has come, though nothing that it follows has changed";
}

TEST_F(PromptsTest, WhatIsLeftOverIsOfferedOnceSomeOfItFits) {
  const Ref<NetView> surplus = AddView(VIEW_ID_SURPLUS_BAG, 5);
  for (int slot = 1; slot <= bag->Capacity(); ++slot) Put(bag, slot, 20210024, {});
  Put(surplus, 1, potion, {});
  CallPanel(prompts, "ShowPlusBackpack", {});
  Run(1);
  EXPECT_EQ(Shown(), "");
  Lose(3);
  Run(1);
  EXPECT_EQ(Shown(), "Your bag was full");
}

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

TEST_F(PromptsTest, ACountdownBelongsToItsPrompt) {
  Find(1, 5);
  EXPECT_EQ(SaidWithin(4.5f), "");
  CallPanel(prompts, "RestorePromptData", {New<IetmPrompts>(std::vector<IetmPrompt>{{PromitType::Medicine, potion}})});
  Lose(1);  // the piece goes, and its countdown with it
  EXPECT_EQ(Shown(), "10 for 120 Silver");
  EXPECT_EQ(SaidWithin(8), "") << "nothing is bought unasked";
  Click(prompts, "closeButton");
  Find(2, 5);
  EXPECT_EQ(SaidWithin(5.5f), "MOVEITEM 6 2 1 1") << "put on by itself";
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

TEST_F(PromptsTest, AnActivityWaitsForTheEndOfAnEvent) {
  NetObjectManager::Scene()->SetProperty(prop::EventID, 7);
  CallPanel(prompts, "RestorePromptData", {New<IetmPrompts>(std::vector<IetmPrompt>{{PromitType::Activity, 8001056}})});
  Frame();
  EXPECT_FALSE(IsShown(prompts, "promitTransform"));
  Find(1, 5);
  EXPECT_EQ(Shown(), Blade()) << "others need not wait behind it";
  Click(prompts, "closeButton");
  EXPECT_FALSE(IsShown(prompts, "promitTransform"));
  NetObjectManager::Scene()->SetProperty(prop::EventID, 0);
  Frame();
  EXPECT_TRUE(IsShown(prompts, "promitTransform"));
}

TEST_F(PromptsTest, ATitleThatHeHasForGoodIsNotOffered) {
  int plaque = 0, title = 0;
  for (auto& [id, row] : ConfigManager::Get<TitleMainCfgLoader>()->GetData())
    if (row.ActiveItemID > 0) {
      title = id;
      plaque = row.ActiveItemID;
    }
  Set({{"Level", 100}});
  Put(bag, 2, plaque);
  for (int64_t until : {int64_t(1), int64_t(0)}) {
    player->netObject->ClearRecord("title_rec");
    player->netObject->AddRecordRow("title_rec", 0, {title, until});
    CallPanel(prompts, "ShowItem", {plaque});
    Run(0.1f);
    EXPECT_EQ(IsShown(prompts, "promitTransform"), until > 0) << until;
  }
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

TEST_F(PromptsTest, WhatJoinsOneThatWasLeftIsOfferedLikeTheFirst) {
  constexpr int crate = 20220001;
  const Ref<NetObject> crates = Find(1, 0, crate, {{"Amount", 1}});
  EXPECT_EQ(Shown(), NameOf(crate));
  Click(prompts, "closeButton");
  EXPECT_EQ(Shown(), "");
  crates->SetProperty(prop::Amount, 3);
  Frame();
  EXPECT_EQ(Shown(), NameOf(crate));
  Click(prompts, "closeButton");
  crates->SetProperty(prop::Amount, 2);
  Frame();
  EXPECT_EQ(Shown(), "") << "he has opened one himself";
  for (int told = 0; told < 2; ++told) CallPanel(prompts, "ShowItem", {crate});
  Frame();
  EXPECT_EQ(Shown(), NameOf(crate));
  Click(prompts, "closeButton");
  EXPECT_EQ(Shown(), "") << "a prize is told by the bag and by itself";
}
