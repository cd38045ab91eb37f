/*
 * Shows two gains one after the other in the same cell and checks that the text rises, then is
 * cleared and hidden.
 */
#include "tests/entity/world.h"
#include "ui/lists/plain_lists.h"

TEST_F(EntityTest, AGainRisesAndGoesBackToItsPool) {
  Ref<Node> node = Scene::AddRect("gain", Scene::AddRect("panel", nullptr));
  Ref<Node> label = Scene::AddRect("label", node);
  Ref<Text> text = label->Add<Text>();
  Ref<SPCell> cell = node->AddByName("ExpItemCell").As<SPCell>();  // in the same way as layouts add it
  cell->panelData = R"({"label": {"path": "label", "name": "Text"}})";
  cell->m_tween = node->Add<SimpleTween>();
  cell->m_pool = Scene::AddRect("pool", nullptr)->Add<LoopViewPool>();
  cell->m_ExpAni.resize(2);
  // Both curves run straight from 0 to 1 within a second.
  for (Curve& curve : cell->m_ExpAni) Parse("0 0;1 1", curve);
  cell->Begin();
  for (const char* gain : {"+ 50 exp", "+ 70 exp"}) {
    cell->Execute(gain, {Vec2(0), Vec2(0, 80)}, {1, 0});
    // The second gain starts after 0.6 s, in a cell that was just used for the first.
    Run(0.6f);
    EXPECT_EQ(text->text.Get(), gain);
    EXPECT_GT(node->GetRect()->AnchoredPosition().y, 10);
  }
  // With the 0.6 s before, 1.3 s have passed since the second gain.
  Run(0.7f);
  EXPECT_EQ(text->text.Get(), "");
  EXPECT_FALSE(node->IsActive());
}
