// Whose turn it is, of what comes by itself.
#include "core/texts/language.h"
#include "platform/device/preferences.h"
#include "tests/hud/hud.h"
#include "ui/panels/turns.h"

struct Asker : Object {
  int asked = 0;
  void Ask() { ++asked; }
};

TEST_F(HudTest, WhatComesByItselfWaitsUntilThePlayerIsFree) {
  Ref<Asker> asker = New<Asker>();
  EXPECT_TRUE(Turns::Has(Turn::Offer));
  object->SetPropInt("Dead", 1);
  EXPECT_FALSE(Turns::Has(Turn::Offer)) << "he chooses first how to stand up";
  object->SetPropInt("Dead", 0);

  GameItemUtil::CommonMessage({asker.get(), [] {}}, GameItemUtil::NothingToPay("Really?"));
  EXPECT_FALSE(Turns::Has(Turn::Offer)) << "he reads a question";
  EXPECT_TRUE(Turns::Has(Turn::Hint)) << "which may point at it";
  for (int i = 0; i < 2; ++i) Turns::Ask(Turn::Question, {asker.get(), &Asker::Ask});
  Run(0.1f);
  EXPECT_EQ(asker->asked, 0);
  PanelManager::PhysicalClosePanel();
  Run(0.1f);
  EXPECT_EQ(asker->asked, 1);
  OpenPanel("FuhuoPanel");  // has answers, but no cross
  EXPECT_FALSE(Turns::Has(Turn::Offer));
  ClosePanel("FuhuoPanel");
  EXPECT_TRUE(Turns::Has(Turn::Offer));

  object->SetPropInt("FightState", 1);
  for (Turn kind : {Turn::NewFunction, Turn::Offer, Turn::Gift, Turn::Advert})
    EXPECT_FALSE(Turns::Has(kind)) << "nobody is bitten behind a card";
  EXPECT_TRUE(Turns::Has(Turn::Hint)) << "which may teach him to fight";
  object->SetPropInt("FightState", 0);
  Run(4);
  EXPECT_TRUE(Turns::Has(Turn::NewFunction));

  Turns::KeepQuiet(true);
  EXPECT_FALSE(Turns::Has(Turn::Offer));
  EXPECT_TRUE(Turns::Has(Turn::Talk)) << "he has walked there himself";
}

TEST_F(HudTest, AnAdvertADayComesToWhoStandsIdle) {
  Ref<Asker> asker = New<Asker>();
  wolf->netObject->SetPropInt("Dead", 1);  // it would come between them
  Set({{"RGuid", 16}});
  Preferences::Delete("16_advert");
  Turns::Ask(Turn::Advert, {asker.get(), &Asker::Ask});
  Run(2);
  EXPECT_EQ(asker->asked, 0) << "he has only just come to a stand";
  Run(2);
  EXPECT_EQ(asker->asked, 1);
  Turns::Ask(Turn::Advert, {asker.get(), &Asker::Ask});
  Run(5);
  EXPECT_EQ(asker->asked, 1) << "not a second time today";
}
