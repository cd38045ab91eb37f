#include "properties/forge.h"
#include "records/things.h"
#include "net/network_manager.h"
#include "platform/text/markup.h"
#include "tests/sheets/screens.h"
#include "things/bag_choice.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/pictures/icon_manager.h"
#include "things/worn_things.h"

// A panel without a sheet. Some slots are declared as a whole, and one by its parts.
struct SmithPanelManifest {
  WIDGET(Text, title);
  WIDGET(SImage, piecePhoto);
  WIDGET(SImage, pieceFrame);
  WIDGET(Text, pieceCount);
  WIDGET(Rect, rewardList);
  WIDGET(Rect, needList);
  WIDGET(Text, silverValue);
  WIDGET(TriggerListener, forgeBtn);
};
class SmithPanel : public UIBase {
 public:
  SmithPanelManifest ui;
  void Init() override { ReadManifest(ui); }
};
REGISTER(SmithPanel);

// The game's own items and screens. The player's bag contains 12 herbs and two ores.
struct ItemsTest : ScreensTest {
  static constexpr int herbs = 20210011, ore = 20210021, orb = 20210033, gold = -1, silver = -3;
  Ref<NetView> bag;
  Ref<NetObject> player;

  static void SetUpTestSuite() {
    panels = "content/panels";
    ScreensTest::SetUpTestSuite();
    // Tables from other content: silver is currency 0, and a cost uses it.
    const std::string tables = folder + "/content/tables/others/";
    Files::Write(tables + "capital_cfg.tsv", "ID\tCapitalProp\tlanguage\tPhoto\n0\tSilverCoin\tcapital_3\tsilver\n");
    Files::Write(tables + "common_consume.tsv", "ID\tCapital\n77\t0,600\n");
    ASSERT_EQ(PackForTest(folder + "/content", Folders::Files()), 0) << CountedLogs().lastError;
  }
  void SetUp() override {
    Open(1280, 720);
    PanelManager::CreateInstance();
    IconManager::CreateInstance();
    NetObjectManager::AddSceneObject(player = New<NetObject>(7));
    NetObjectManager::SetMainPlayerID(7);
    player->SetProperty(prop::SilverCoin, 900);
    NetObjectManager::AddView(bag = New<NetView>(VIEW_ID_EQUIP_BAG, 20));
    Put(1, herbs, 12);
    Put(2, ore, 1);
    Put(5, ore, 1);
    ResetLogCounts();
  }
  Ref<NetObject> Put(int slot, int item, int amount) {
    Ref<NetObject> thing = New<NetObject>(VIEW_ID_EQUIP_BAG, item);
    thing->SetProperty(prop::Amount, amount);
    bag->AddViewObject(slot, thing);
    return thing;
  }
  static std::string TextOf(const Ref<Node>& slot) { return slot->FindBelow("num")->GetBelow<Text>()->text.Get(); }
};

TEST_F(ItemsTest, GemsHoldAPieceToItsOwner) {
  const Ref<NetObject> hood = Put(7, 20000122, 1);
  hood->SetProperty(prop::godw_lvl, 3);
  EXPECT_TRUE(GameItemUtil::CanEquipEat(hood));
  hood->SetProperty(prop::Jewel1, 20210111);
  EXPECT_FALSE(GameItemUtil::CanEquipEat(hood));
}

TEST_F(ItemsTest, SlotsShowThingsAndOpenTheirTips) {
  auto panel = PanelManager::OpenPanel<SmithPanel>("SmithPanel");
  ASSERT_TRUE(panel);
  auto& ui = panel->ui;
  ShowItem(ui.piecePhoto, bag->GetViewObject(1));
  EXPECT_EQ(ui.pieceCount->text.Get(), "12");
  EXPECT_EQ(ui.pieceFrame->spriteName(), "quality_1");

  ShowItems(ui.rewardList, {{ore, 1}});
  ShowItems(ui.rewardList, {{orb, 1}, {gold, 200}, {herbs, 5}, {ore, 3}, {silver, 40}, {ore, 1}});
  const auto& rewards = ui.rewardList->node->Children();
  ASSERT_EQ(rewards.size(), 6u);
  EXPECT_EQ(TextOf(rewards[0]) + " " + TextOf(rewards[1]), "1 200");
  EXPECT_EQ(WidgetOf<SImage>(rewards[1], "icon")->spriteName(), "coins");
  ShowCost(ui.needList, {{herbs, 20}, {ore, 2}, {silver, 500}});
  ShowCost(ui.silverValue, {{silver, 500}});
  Take("smith");

  Pointers::Click(Pointers::Receiver(rewards[5]->FindBelow("frame"), PointerKind::Click));
  Take("tips");
  Ref<Node> tips = PanelManager::GetPanelTransform("ItemTipsPanel");
  ASSERT_TRUE(tips);
  EXPECT_NE(tips->FindBelow("item_name")->GetBelow<Text>()->text.Get().find("Ridge Iron"), std::string::npos);

  ShowItems(ui.rewardList, {{ore, 1}});
  EXPECT_FALSE(rewards[1]->IsActiveSelf());
  EXPECT_EQ(CountedLogs().warnings + CountedLogs().errors, 0) << CountedLogs().lastWarning << CountedLogs().lastError;
}

TEST_F(ItemsTest, TipsHaveTheButtonsOfWhoeverOpensThem) {
  const int sword = 20000031;
  std::string pressed;
  auto says = [&](const char* word) {
    return TipsCallBack{&*PanelManager::Instance(), [&pressed, word] { pressed += word; }};
  };
  using enum BUTTON_CONTENT;
  TipsUtil::ShowTipsByButtons(
      sword, {Wear, Sell, Intensify, Donate, Destroy}, {says("wear"), says("sell"), says("more"), {}, says("destroy")});
  Take("tips_buttons");
  Ref<Node> buttons = PanelManager::GetPanelTransform("EquipContrastPanel")->FindBelow("btns");
  ASSERT_EQ(buttons->ChildCount(), 4);  // the fifth button is below "more"
  Pointers::Click(buttons->Children()[1]);
  EXPECT_EQ(pressed, "sell");
  EXPECT_FALSE(PanelManager::IsOpen("EquipContrastPanel"));

  // An unknown item has no tips.
  TipsUtil::OnlyShowTipsByID(4711);
  EXPECT_FALSE(PanelManager::IsOpen("ItemTipsPanel"));
}

TEST_F(ItemsTest, WingsOfALetterAreToldAboutAsThatPair) {
  const int wings = 20000041;
  TipsUtil::OnlyShowTipsByID(wings, {R"(<Table><Row ID="1" Rec="WingPropRec" Value="101,4711"/></Table>)"});
  Ref<Node> tips = PanelManager::GetPanelTransform("WingContrastPanel");
  ASSERT_TRUE(tips);
  const Ref<Text> gives = tips->FindBelow("rightWing")->FindBelow("basis_value1")->GetBelow<Text>();
  EXPECT_NE(gives->text.Get().find("4711"), std::string::npos) << gives->text.Get();
}

TEST_F(ItemsTest, CostsFollowTheBagAndThePurse) {
  auto& ui = PanelManager::OpenPanel<SmithPanel>("SmithPanel")->ui;
  const Things cost{{herbs, 20}, {silver, 500}};
  ShowCost(ui.needList, cost);
  ShowCost(ui.silverValue, {{silver, 500}});
  const auto& needs = ui.needList->node->Children();
  EXPECT_EQ(TextOf(needs[0]), "<color=#ff0000>12</color>/20");
  EXPECT_EQ(TextOf(needs[1]) + " " + ui.silverValue->text.Get(), "500 500");
  EXPECT_FALSE(ConsumeHelper::Has(cost));

  Put(9, herbs, 8);
  Frame();
  EXPECT_EQ(TextOf(needs[0]), "20/20");
  EXPECT_TRUE(ConsumeHelper::Has(cost));
  player->SetProperty(prop::SilverCoin, 499);
  Frame();
  EXPECT_EQ(ui.silverValue->text.Get(), "<color=#ff0000>500</color>");
}

TEST_F(ItemsTest, ACurrencyMayHaveTheNumber0) {
  auto& ui = PanelManager::OpenPanel<SmithPanel>("SmithPanel")->ui;
  ShowCost(ui.silverValue, ConsumeHelper::CostOf(77));
  EXPECT_EQ(ui.silverValue->text.Get(), "600");
  EXPECT_TRUE(ConsumeHelper::CheckConsume(77));
  player->SetProperty(prop::SilverCoin, 599);
  EXPECT_FALSE(ConsumeHelper::CheckConsume(77));
  EXPECT_EQ(GameItemUtil::GetItemName(MoneyIn("0,5").front().thing), GameItemUtil::GetItemName(silver));
  EXPECT_EQ(CountOf(0), 0);
}

TEST_F(ItemsTest, WhatIsChosenIsTheThingAndNotItsPlace) {
  std::string changes;
  BagChoice choice(VIEW_ID_EQUIP_BAG, [](auto& thing) { return thing->ConfigID() == ore; },
      {&*PanelManager::Instance(), [&] { changes += "."; }});
  auto places = [&] {
    std::vector<int> found;
    for (auto& thing : choice.Chosen()) found.push_back(bag->IndexOf(thing));
    return found;
  };
  ASSERT_EQ(choice.Offered().size(), 2u);
  choice.Toggle(1);
  choice.Toggle(0);
  EXPECT_EQ(places(), (std::vector{5, 2}));
  bag->MoveViewObject(2, 8);
  EXPECT_EQ(places(), (std::vector{5, 8}));

  // An item that takes the slot of a removed one isn't selected.
  bag->RemoveViewObject(5);
  Put(5, ore, 7);
  EXPECT_EQ(places(), std::vector{8});
  EXPECT_EQ(choice.Offered().size(), 2u);
  choice.most = 1;
  EXPECT_FALSE(choice.Toggle(0));
  choice.ChooseAll();
  EXPECT_EQ(places(), std::vector{5});
  EXPECT_EQ(choice.Sum("Amount"), 7);
  choice.Clear();
  EXPECT_FALSE(choice.Send<SellThings>());
  EXPECT_EQ(changes, ".......");
  bool isAsked = false;  // whether the items on offer have changed
  choice.onBag = [&] { isAsked = true; };
  bag->GetViewObject(5)->Set(prop::Amount, 9);  // the stack grows
  EXPECT_EQ(changes, "........");
  EXPECT_FALSE(isAsked);
  Put(6, ore, 1);
  EXPECT_TRUE(isAsked);
}
