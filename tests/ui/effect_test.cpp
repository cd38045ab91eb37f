#include "platform/draw/renderer.h"
#include "platform/widgets/canvas_group.h"
#include "platform/widgets/pointer.h"
#include "tests/ui/panels.h"
#include "tests/until.h"
#include "ui/effects/ui_effect.h"

// A widget and two effects for it.
struct EffectsTest : PanelsTest {
  Ref<UIBase> panel;
  Ref<Node> widget;
  EffectsTest() {
    Scene::Stop();
    tables.Add("effect_cfg", "ID\tAssetName\tLifetime\n5\tGlow\t2500\n6\tGlow\t0\n");
    Tables::Load();
    MsgWriter out;
    Write(out, NodeData{.Name = "Glow", .Components = {{"MeshRenderer"}}});
    Put("effects/fx_glow.bundle", {{"Glow", "NodeTemplate", out.data}});
    panel = P::OpenPanel("AaPanel");
    widget = panel->node->Find("Close");
  }
};

TEST_F(EffectsTest, AreCarriedOnTheirWidgets) {
  widget->AddByName("UIEffectClip");  // like a sheet may do it
  PlayUIEffect(7, widget);            // an unknown effect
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
  EXPECT_FALSE(effect->IsActiveSelf());  // the effect has ended
  PlayUIEffect(5, widget);
  StopUIEffect(6, widget);  // another effect
  EXPECT_TRUE(effect->IsActiveSelf());
  PlayUIEffect(6, widget);
  Scene::Frame(0);
  EXPECT_FALSE(effect);
}

TEST_F(EffectsTest, AreNotCopiedWithTheirWidgets) {
  PlayUIEffect(6, widget);
  ASSERT_TRUE(Comes([&] { return widget->ChildCount() == 1; }, [] { Scene::Frame(0); }));
  Ref<Node> copy = Scene::Copy(widget, widget->Parent());
  PlayUIEffect(5, copy);
  Scene::Frame(0);
  ASSERT_TRUE(Comes([&] { return copy->ChildCount() == 1; }, [] { Scene::Frame(0); }));
  StopUIEffect(5, copy);
  EXPECT_FALSE(copy->Child(0)->IsActiveSelf());
  EXPECT_TRUE(widget->Child(0)->IsActiveSelf());
}

TEST_F(EffectsTest, StayInsideTheirListWhenItGetsAnotherSize) {
  Ref<Node> list = Scene::AddRect("list", panel->node);
  list->Add<RectMask>();
  list->GetRect()->SetSizeDelta({300, 100});
  widget->SetParent(list);
  PlayUIEffect(6, widget);
  ASSERT_TRUE(Comes([&] { return widget->ChildCount() == 1; }, [] { Scene::Frame(0); }));
  Ref<Renderer> glow = widget->Child(0)->Get<Renderer>();
  glow->materials = {New<Material>("Effects/Blended")};
  auto width = [&] {
    Scene::Frame(0);
    const Vec4 area = glow->OwnMaterial()->GetVector("_Area");
    return area.z - area.x;
  };
  const float scale = list->GetRect()->WorldCorners()[2].x - list->GetRect()->WorldCorners()[0].x;
  for (float part : {0.5f, 1.0f}) {
    list->GetRect()->SetSizeDelta({300 * part, 100});
    EXPECT_NEAR(width(), scale * part, 0.01f * scale);
  }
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
  ClickedButtons::Instance()->ClearClickInfo();  // as for the next login
  EXPECT_TRUE(showAgain());
}
