#include "platform/scene/template.h"

#include <gtest/gtest.h>

#include "platform/scene/listener.h"
#include "tests/scene/probe.h"

struct Button : Component {
  FIELD(std::vector<SheetListener>, onClick);
  CallbackList<int> code;
  void Press() {
    CallAll(onClick, 4, Ref<Node>(node));
    code(4);
  }
};
REGISTER(Button);

static NodeData Panel() {
  NodeData ok{
      .Name = "ok", .Components = {{.Class = "Button", .Fields = {"onClick", "OnClick;OnValue(7);Inner:OnBare"}}}};
  NodeData inner{.Name = "Inner", .Components = {{.Class = "Probe", .Fields = {"number", "3"}}}};
  return {.Name = "Panel",
      .Layer = "UI",
      .Components = {{.Class = "Probe", .Fields = {"target", "Inner", "others", "Inner;."}}},
      .Children = {ok, inner}};
}

using Templates = SceneTest;

TEST_F(Templates, TravelAsBytes) {
  MsgWriter out;
  Write(out, Panel());
  NodeData back;
  MsgReader in(out.data);
  Read(in, back);
  EXPECT_EQ(back.Children.at(1).Components.at(0).Fields, (std::vector<std::string>{"number", "3"}));
}

TEST_F(Templates, PointIntoEachCopy) {
  Ref<Template> pattern = New<Template>(Panel());
  Scene::Frame(0.1);
  EXPECT_EQ(Trace(), "");  // the template's own components never start
  Ref<Node> first = pattern->Copy(), second = Scene::Copy(first);
  EXPECT_EQ(
      Trace(), "Panelcreate Panelenable Innercreate Innerenable Panelcreate Panelenable Innercreate Innerenable ");
  for (auto& panel : {first, second}) {
    auto probe = panel->Get<Probe>();
    EXPECT_EQ(probe->target, panel->Find("Inner"));
    EXPECT_EQ(probe->others.at(0), panel->Find("Inner")->Get<Probe>());
    EXPECT_EQ(probe->others.at(1), probe);
    EXPECT_EQ(panel->Find("ok")->layer, 5);
  }
}

TEST_F(Templates, CopyTheHandlersOfTheSheetAlone) {
  Ref<Node> first = New<Template>(Panel())->Copy();
  Ref<Node> outside = Scene::Add("outside");
  first->Get<Probe>()->target = outside;
  auto listener = first->Get<Probe>();
  first->Find("ok")->Get<Button>()->code.Add({listener.get(), &Probe::OnValue});
  Ref<Node> second = Scene::Copy(first);
  second->Find("Inner")->Get<Probe>()->number = 9;
  Trace();
  second->Find("ok")->Get<Button>()->Press();
  EXPECT_EQ(Trace(), "ok47bare9");
  EXPECT_EQ(second->Get<Probe>()->target, outside);
}

TEST_F(Templates, SurviveWrongData) {
  NodeData data{.Name = "p",
      .Components = {{.Class = "NoSuchClass"},
          {.Class = "Probe", .Fields = {"nothing", "1", "target", "missing", "number", "5"}}}};
  Ref<Node> panel = New<Template>(data)->Copy();
  EXPECT_EQ(panel->Get<Probe>()->number, 5);
  EXPECT_FALSE(panel->Get<Probe>()->target);
}
