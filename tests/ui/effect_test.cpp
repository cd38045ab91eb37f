#include "platform/draw/renderer.h"
#include "platform/widgets/pointer.h"
#include "tests/ui/panels.h"
#include "tests/until.h"
#include "ui/effects/ui_effect.h"

TEST_F(PanelsTest, CarryEffectsOnTheirWidgets) {
  Scene::Stop();
  tables.Add("effect_cfg", "ID\tAssetName\tLifetime\n5\tGlow\t2500\n6\tGlow\t0\n");
  Tables::Load();
  MsgWriter out;
  Write(out, NodeData{.Name = "Glow", .Components = {{"MeshRenderer"}}});
  Put("effects/fx_glow.bundle", {{"Glow", "NodeTemplate", out.data}});

  Ref<UIBase> panel = P::OpenPanel("AaPanel");
  Ref<Node> widget = panel->node->Find("Close");
  PlayUIEffect(7, widget);  // unknown
  PlayUIEffect(5, widget, SortTypeEnum::BACK);
  ASSERT_TRUE(Comes([&] { return widget->ChildCount() == 1; }, [] { Scene::Frame(0); }));
  Scene::Frame(0);
  Ref<Node> effect = widget->Child(0);
  EXPECT_EQ(effect->Get<Renderer>()->sortingOrder, 999);
  P::SetPanelOrder(panel, 2000);
  Scene::Frame(1);
  EXPECT_EQ(effect->Get<Renderer>()->sortingOrder, 1999);
  Scene::Frame(1);
  Scene::Frame(1);
  EXPECT_TRUE(effect->IsActiveSelf());
  Scene::Frame(1);
  EXPECT_FALSE(effect->IsActiveSelf());  // its time is over
  PlayUIEffect(5, widget);
  StopUIEffect(6, widget);  // not this one
  EXPECT_TRUE(effect->IsActiveSelf());
  PlayUIEffect(6, widget);
  Scene::Frame(0);
  EXPECT_FALSE(effect);
}

TEST_F(PanelsTest, DrawTheEyeToAButtonUntilItWasClicked) {
  Ref<Node> button = P::OpenPanel("AaPanel")->node->Find("Close"), dot = Scene::AddRect("dot", button);
  dot->SetActive(false);
  Ref<Node> hidden = Scene::AddRect("hidden", P::GetPanelTransform("AaPanel"));
  hidden->SetActive(false);
  button->SetParent(hidden);
  Ref<UINeedClickEffect> hint = button->Add<UINeedClickEffect>();
  hint->m_clickType = NeedClickType::RedPoint;
  hint->redPointTrans = dot;
  auto showAgain = [&] {
    hidden->SetActive(false);
    hidden->SetActive(true);
    return dot->IsActiveSelf();
  };
  EXPECT_TRUE(showAgain());
  Pointers::Click(button);
  EXPECT_FALSE(dot->IsActiveSelf());
  EXPECT_FALSE(showAgain());
  ClickedButtons::Instance()->ClearClickInfo();  // the next login
  EXPECT_TRUE(showAgain());
}
