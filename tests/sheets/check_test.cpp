#include "packer/sheets/table_values.h"
#include "tests/sheets/sheet_bundle.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/pages/tab_host.h"

struct PresentsPanelManifest {
  WIDGET(Text, story);
  WIDGET(Text, count, "foot/num");
  WIDGET(TriggerListener, take);
};
class PresentsPanel : public UIBase {
 public:
  PresentsPanelManifest ui;
  FIELD(int, firstTab);
  HANDLER(OnClickTake);
  HANDLER(OnClickTab);
  HANDLER(OnPicked);
  void OnClickTake() {}
  void OnClickTab(int) {}
  void OnPicked(Ref<Node>) {}  // no event has just this argument
};
REGISTER(PresentsPanel);

static std::string MistakesIn(const std::string& sheet) { return MistakesIn("PresentsPanel", sheet); }

constexpr const char* whole =
    "panel firstTab=2\nstory: text long\nfoot: row\n  num: text\ntake: button "
    "click=OnClickTake\nbutton click=OnClickTab(2)\n";

TEST(SheetCheck, ASheetWithAllThatItsClassDeclaresHasNoMistakes) { EXPECT_EQ(MistakesIn(whole), ""); }

TEST(SheetCheck, NamesWhatASheetLacksAndWhereItIsWrong) {
  const std::string panel = whole;
  auto with = [&](const std::string& what, const std::string& instead) {
    std::string text = panel;
    return text.replace(text.find(what), what.size(), instead);
  };
  const std::pair<std::string, const char*> cases[] = {
      {with("story: text long", "text long"), "PresentsPanel needs the Text story, but no node has this name"},
      {with("  num: text", "  number: text"),
          "PresentsPanel needs the Text count at \"foot/num\", but there is no such node"},
      {with("take: button click=OnClickTake", "take: button"),
          "PresentsPanel has the handler OnClickTake, but nothing here calls it"},
      {with("click=OnClickTake", "click=OnClickTaek"), "5: no class here has the handler OnClickTaek; there are "},
      {with("OnClickTab(2)", "OnClickTab(silver)"), "6: OnClickTab needs a whole number, not \"silver\""},
      {with("OnClickTab(2)", "OnClickTab"), "6: OnClickTab needs a whole number in brackets"},
      {with("OnClickTake", "OnClickTake(2)"), "5: OnClickTake takes no value"},
      {with("OnClickTake", "OnPicked"), "5: a tap can only call OnPicked() or OnPicked(int, Ref<Node> button)"},
      {with("take: button", "take: icon"), "a icon takes no click"},
      {with("story: text long", "story: icon"), "\"story\" must be a Text, but this has none"},
      {with("firstTab=2", "firstTab=two"), "1: firstTab: \"two\" is not a whole number"},
      {with("firstTab=2", "lastTab=2"), "PresentsPanel has no field lastTab; it has"},
      {with("text long", "text lnog"), "a text has no style lnog; there are"},
      {with("text long", "txet long"), "there is no part txet; the nearest is \"text\""},
      {with("text long", "text color=pink"), "\"pink\" is not a colour of content/look"},
      {with("text long", "text long\n  image sprite=unknown"), "there is no Sprite \"unknown\""},
      {with("click=OnClickTake", "click=OnClickTake opens=PresentPanel"), "5: there is no screen PresentPanel"},
      {with("  num: text", "  num: text opens=PresentsPanel(3)"), "4: opens= works only on a button"},
      {with("  num: text", "  num: text at=topp"), "there is no side \"topp\""},
  };
  for (auto& [sheet, mistake] : cases)
    EXPECT_NE(MistakesIn(sheet).find(mistake), std::string::npos)
        << "wanted: " << mistake << "\ntold: " << MistakesIn(sheet) << "\nin:\n"
        << sheet;
}

TEST(SheetCheck, AWidgetThatIsNotAtItsPlaceIsFoundByItsName) {
  EXPECT_EQ(MistakesIn("panel without=story,take,OnClickTake,OnClickTab\nrow\n  count: text\n"), "");
}

TEST(SheetCheck, WhatIsLeftOutOnPurposeIsNoMistake) {
  EXPECT_EQ(MistakesIn("panel without=story,count,take,OnClickTake,OnClickTab\n"), "");
}

TEST(SheetCheck, TablesNameNodesThatAreThere) {
  SheetBundle::tables = {{"red_point_cfg.tsv",
                             "ID\tPanel\tButton\tRedPoint\n1\tPresentsPanel\ttake\tredPoint\n2\tPresentsPanel\tgive\tre"
                             "dPoint\n3\tOtherPanel\tgone\tgone\n"},
      {"button_control_cfg.tsv",  // in the running game, the rows of a list have names such as 1001
          "ID\tPanel\tButton\n1\tPresentsPanel\tfoot/num\n2\tPresentsPanel\tnum\n3\tPresentsPanel\tfoot/1001\n4\t"
          "PresentsPanel\tfeet/1001\n"},
      {"commond_help_cfg.tsv", "ID\tPanelName\tButtonName\n1\tPresentsPanel\tnum\n2\tPresentsPanel\thelp\n"}};
  const std::string told = MistakesIn(whole);
  SheetBundle::tables.clear();
  EXPECT_EQ(told,
      "3: PresentsPanel has no node \"give/redPoint\"\n3: PresentsPanel has no node \"num\"\n5: PresentsPanel has no "
      "node \"feet/1001\"\n3: PresentsPanel has no node \"help\"\n");
}

TEST(SheetCheck, SaysWhatStandsInATable) {
  SheetBundle::tables = {{"/gift_cfg.tsv", "# a note\nID\tPrice\n3\t50\n4\t\n6\t3,500\n"},
      {"/11101.xml", "<Table><Row a=\"1\" e=\"5\"/><Row a=\"2\" e=\"10\"/></Table>"}};
  SheetBundle bundle("PresentsPanel", "");
  EXPECT_EQ(WithTableValues(bundle, "a.sheet", "text \"{gift_cfg 3 Price} gold, {0} {caption}\""),
      "text \"50 gold, {0} {caption}\"");
  EXPECT_EQ(WithTableValues(bundle, "a.tsv", "{gift_cfg 6 Price 2} silver"), "500 silver");
  EXPECT_EQ(WithTableValues(bundle, "a.sheet", "{11101 2 e} gold"), "10 gold");
  for (const char* none :
      {"gift_cfg 4 Price", "gift_cfg 5 Price", "gift_cfg 3 Cost", "gifts 3 Price", "11101 3 e", "11101 2 f"})
    EXPECT_NE(MistakesIn(std::string(whole) + "text \"{" + none + "}\"\n").find("7: no table has {"), std::string::npos)
        << none;
  SheetBundle::tables.clear();
}

// ---- names that occur several times in a sheet

struct CrateCellManifest {
  WIDGET(Text, name);
};
class CrateCell : public CellOf<CrateCellManifest> {};
REGISTER(CrateCell);
class CrateLabel : public Component {
 public:
  FIELD(Ref<Text>, text);
};
REGISTER(CrateLabel);
struct CratePanelManifest {
  WIDGET(Rect, Content);
  WIDGET(SImage, icon);
  WIDGET(SImage, photo);
  WIDGET(Text, text);
  WIDGET(CrateCell, lid);
  WIDGETS(Rect, slots);
};
class CratePanel : public UIBase {
 public:
  CratePanelManifest ui;
};
REGISTER(CratePanel);

TEST(SheetCheck, NothingIsInsideItself) {
  const std::string cell = "cell of=CrateCell\n";
  EXPECT_NE(MistakesIn(whole + cell + "cell CrateCell\n  " + cell).find("the cell CrateCell is inside itself"),
      std::string::npos);
  for (const char* parts : {"part ring: ring\n", "part ring: node\n  link\npart link: row\n  ring\n"}) {
    SheetBundle::tables = {{"look/world.txt", parts}};
    EXPECT_NE(MistakesIn(whole).find(" is inside itself"), std::string::npos) << parts;
  }
  SheetBundle::tables.clear();
}

// Returns a field of a component of the class `kind`, on `node` or below it.
static std::string FieldOf(const NodeData& node, std::string_view kind, std::string_view field) {
  for (const ComponentData& component : node.Components)
    for (size_t i = 0; component.Class == kind && i < component.Fields.size(); i += 2)
      if (component.Fields[i] == field) return component.Fields[i + 1];
  for (const NodeData& below : node.Children)
    if (std::string found = FieldOf(below, kind, field); !found.empty()) return found;
  return "";
}

TEST(SheetBinding, TakesTheSheetsOwnNodesBeforeThoseOfPartsAndOfAddedComponents) {
  SheetBundle bundle("CratePanel", R"(strip cell=CrateCell
Content: column
slot
  icon: as=photo
icon: icon
label: node
  + CrateLabel
  text: text
note: column
  text: text
text: text
lid: cell of=CrateCell
slots: row
  slot
  slot
  slot
)");
  const NodeData panel = PanelSheet(bundle, "CratePanel").Make();
  EXPECT_EQ(bundle.told, "");
  EXPECT_EQ(FieldOf(panel, "CratePanel", "panelData"),
      R"({"Content":{"path":"Content","name":"Rect"},"icon":{"path":"icon","name":"SImage"},)"
      R"("photo":{"path":"iconOther/icon","name":"SImage"},"text":{"path":"text","name":"Text"},)"
      R"("lid":{"path":"lid","name":"CrateCell"},"slots":[{"path":"slots/slots1","name":"Rect"},)"
      R"({"path":"slots/slots2","name":"Rect"},{"path":"slots/slots3","name":"Rect"}]})");
  EXPECT_EQ(FieldOf(panel, "CrateLabel", "text"), "#4/0");
  EXPECT_EQ(MistakesIn("CratePanel", ""), "");
}

class CrateTabsPanel : public TabHost {
  TABS(Rect, row);
  PAGE(stage_1, PresentsPanel);
  PAGE(stage_2, CratePanel);
};
REGISTER(CrateTabsPanel);

TEST(SheetBinding, TabsInANodeNeedNoNames) {
  EXPECT_EQ(MistakesIn("CrateTabsPanel", "row: row\n  1: button\n  2: button\n"), "");
  EXPECT_NE(MistakesIn("CrateTabsPanel", "rows: row\n  1: button\n  2: button\n"), "");
}
