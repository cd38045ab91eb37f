// The texts about the player's buffs.
#include "net/server_time_manager.h"
#include "tables/properties.h"
#include "tests/combat/fight.h"
#include "tests/combat/rules.h"
#include "ui/panels/panel_manager.h"

namespace {
struct BuffsTest : FightTest {
  Ref<NetObject> object = player->netObject;
  BuffsTest() {
    PanelManager::CreateInstance();
    // Rule 901 covers the ways to write a property: a factor such as 0.15 becomes +15%, the same
    // number on a plain property stays +0.15, and a node nested in another is read too. The
    // entries with noshow or is_control must not appear.
    RulesTest::AddRules(R"(
      <rule_buff ID="901" BufferIcon="strong">
        <x><exe_modify_property prop="AtkMul" value="0.15"/><exe_modify_property prop="Atk" value="0.15"/></x>
        <exe_modify_property prop="DefMul" value="0.07"/><exe_modify_property prop="Def" value="9" noshow="1"/>
        <exe_modify_property prop="Def" value="9" is_control="true"/>
      </rule_buff>
      <rule_buff ID="902" ShowAmount="TRUE"/>
      <rule_buff ID="903" Invisible="1"/>)");
  }
  // Appends a row whose time starts now, so the text counts down from the given milliseconds.
  void Give(int buff, int64_t milliseconds, int stack = 0) {
    const int64_t now = ServerTimeManager::GetServerTime();
    object->AddRecordRow(
        "buffer_rec", object->GetRecordRowNum("buffer_rec"), {1, buff, milliseconds, stack, now, 0, ""});
  }
  // The visible lines of the panel's list.
  static std::string Lines(const char* panel) {
    Ref<UIBase> open = PanelManager::GetPanel(panel);
    if (!open) return "closed";
    std::string all;
    // Goes through the tree depth first, so the lines come in the order of the nodes. Inactive and
    // blank texts are left out.
    std::function<void(const Ref<Node>&)> read = [&](const Ref<Node>& node) {
      Ref<Text> text = node->IsActive() ? node->Get<Text>() : nullptr;
      if (const std::string line = text ? std::string(Trim(text->text.Get())) : ""; !line.empty())
        all += (all.empty() ? "" : " / ") + line;
      for (auto& child : node->Children()) read(child);
    };
    read(open->node);
    return all;
  }
};
}  // namespace

TEST_F(BuffsTest, TheListTellsWhatBuffsDoAndForHowLong) {
  // The extra 990 ms leave time until the text is read, and show that seconds are cut off, not
  // rounded: 75.99 s is still "1 min 15 s".
  Give(901, 75'990);
  Give(902, 20'990, 3);
  // Neither this invisible buff nor 404 below adds a line to the list.
  Give(903, 8990);
  Give(404, 8990);
  Give(8330012, 8990);
  OpenPanel("BuffTipsPanel");
  Frame();
  EXPECT_EQ(Lines("BuffTipsPanel"),
      "<color=#fedfb0>Attack</color><color=#00ff4e>+15%</color> / "
      "<color=#fedfb0>Attack</color><color=#00ff4e>+0.15</color> / "
      "<color=#fedfb0>Defence</color><color=#00ff4e>+7%</color> / 1 min 15 s left / 3 at once / 20 s / "
      "Slowed / You move at half speed. / 8 s");
  // Removing from the end keeps the indexes of the remaining rows valid; row 0, with buff 901, is
  // left.
  for (int row = 4; row >= 1; --row) object->RemoveRecordRow("buffer_rec", row);
  Frame();
  EXPECT_TRUE(Lines("BuffTipsPanel").ends_with("1 min 15 s left"));
  object->RemoveRecordRow("buffer_rec", 0);
  // Losing the last buff closes the panel without a call from outside.
  Frame();
  EXPECT_EQ(Lines("BuffTipsPanel"), "closed");
  OpenPanel("BuffTipsPanel");
  Frame();
  EXPECT_EQ(Lines("BuffTipsPanel"), "closed") << "there is nothing to tell";
}

TEST_F(BuffsTest, RowsOfTheDescriptionComeAndGoByTheirIds) {
  const char* panel = "BuffDescriptionUIPanel";
  auto shown = [&] {
    std::string ids;
    // Each row's node bears the ID of its buff as its name.
    for (auto& row : PanelManager::GetPanel(panel)->node->FindBelow("Content")->Children()) ids += row->name + " ";
    return ids;
  };
  Give(8330012, 8990);
  OpenPanel(panel);
  // The player has just one of the three buffs, yet each ID gets a row, in the order given.
  CallPanel(panel, "Resume", {110111, 8330012, 8330011});
  Frame();
  EXPECT_EQ(shown(), "110111 8330012 8330011 ");
  EXPECT_NE(Lines(panel).find("Slowed / You move at half speed. / 8 s"), std::string::npos) << Lines(panel);
  // No frame runs before the check, so Resume() itself must remove the rows that aren't named.
  CallPanel(panel, "Resume", {8330012});
  EXPECT_EQ(shown(), "8330012 ");
  CallPanel(panel, "Resume", {8330012, 8330014});
  EXPECT_EQ(shown(), "8330012 8330014 ");
  OpenPanel(panel);
  EXPECT_TRUE(PanelManager::GetPanel(panel)) << "its own name doesn't close it";
  // Opening another panel closes this one, unlike opening it again.
  OpenPanel("SystemMessagePanel");
  Frame();
  EXPECT_EQ(Lines(panel), "closed");
}
