// Whose turn it is, of what comes by itself.
#include "core/texts/language.h"
#include "tests/hud/hud.h"
#include "ui/panels/turns.h"

TEST_F(HudTest, WhatComesByItselfWaitsUntilThePlayerIsFree) {
  struct Asker : Object {
    int asked = 0;
    void Ask() { ++asked; }
  };
  Ref<Asker> asker = New<Asker>();
  EXPECT_TRUE(Turns::Has(Turn::Offer));
  object->SetPropInt("Dead", 1);
  EXPECT_FALSE(Turns::Has(Turn::Offer)) << "he chooses first how to stand up";
  object->SetPropInt("Dead", 0);

  GameItemUtil::CommonMessage({asker.get(), [] {}}, "Really?");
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

  Turns::KeepQuiet(true);
  EXPECT_FALSE(Turns::Has(Turn::Offer));
  EXPECT_TRUE(Turns::Has(Turn::Talk)) << "he has walked there himself";
}
