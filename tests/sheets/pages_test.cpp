#include <cstdlib>

#include "ui/pages/tab_host.h"

#include "core/config/table_text.h"
#include "services/open_functions.h"
#include "tests/sheets/judge.h"

// A screen with pages. One page has its own tabs, and one has two parts beside each other.
class QuartersPanel : public TabHost {
 public:
  PAGE(temper_tab, TemperPanel);
  PAGE(spoils_tab, SpoilsPanel, StallPanel);
  PAGE(talk_tab, ParleyPanel);
  PAGE(oath_tab, OathPanel);
  PAGE(company_tab, CompaniesPanel);
  PAGE(realm_tab, GatewayPanel);
  PAGE(hearing_tab, HearingPanel);
  PAGE(news_tab, NewsPanel);
  QuartersPanel() { handsOn_ = true; }
};
REGISTER(QuartersPanel);

struct OathPanelManifest {
  WIDGET(Text, story);
  WIDGET(TriggerListener, swearBtn);
};
class OathPanel : public UIBase {
 public:
  OathPanelManifest ui;
  int opened = 0;
  void Init() override { ReadManifest(ui); }
  void OnStart() override { opened = Data().GetInt(0); }
};
REGISTER(OathPanel);

struct PagesTest : ScreensTest {
  Ref<QuartersPanel> host;
  void OpenOn(const PooledList& args = {}) {
    host = PanelManager::OpenPanel<QuartersPanel>("QuartersPanel", UILAYER::NORMAL, args);
  }
  static std::string Shown() {
    std::string names;
    for (auto& panel : PanelManager::OpenPanels())
      if (panel->node->IsActive()) names += panel->uiName + " ";
    return names;
  }
  void Tap(const Page& page) { Pointers::Click(page.tab->node); }
};

TEST_F(PagesTest, OpenWithTheirTabsAndCloseWithTheScreen) {
  Open(1280, 720);
  OpenOn();
  EXPECT_EQ(Shown(), "QuartersPanel TemperPanel ");
  Tap(host->spoils_tab);
  EXPECT_EQ(Shown(), "QuartersPanel SpoilsPanel StallPanel ");
  PanelManager::HidePanel("QuartersPanel");
  EXPECT_EQ(Shown(), "");
  PanelManager::ShowPanel("QuartersPanel");
  EXPECT_EQ(Shown(), "QuartersPanel SpoilsPanel StallPanel ");
  PanelManager::ClosePanel("QuartersPanel");
  EXPECT_EQ(Shown(), "");
  PanelManager::OpenPanel("TemperPanel");
  Frame(2);
  // This page opens in its own frame again, with a close button.
  EXPECT_EQ(SampleComplaints(PanelManager::GetPanel("TemperPanel")->node), "");
}

TEST_F(PagesTest, BeginAnewWithTheFirstTabAlsoWithoutAGroup) {
  Open(1280, 720);
  OpenOn();
  for (Page* page : {&host->temper_tab, &host->oath_tab}) page->tab->triggerListenerGroup = nullptr;
  host->ShowPage("OathPanel");
  host->Close();
  OpenOn();
  EXPECT_EQ(Shown(), "QuartersPanel TemperPanel ");
  EXPECT_TRUE(host->temper_tab.tab->Selected() && !host->oath_tab.tab->Selected());
}

TEST_F(PagesTest, OpenByNameAndAreLocked) {
  ConfigManager::UseWorkers(false);  // this source opens bundles, which only the main thread may
  ConfigManager::SetSource([](const std::string& bundle, const std::string& name) {
    Ref<TextAsset> table = AssetLoadManager::LoadAsset<TextAsset>(bundle, name);
    if (name == "button_control_cfg")
      table->text = PackTable(*FindTable(name),
          "ID\tPanel\tButton\tUnlockType\tUnlockNum\n7\tQuartersPanel\tTabs/company_tab\t1\t9\n", [](int, auto&) {});
    return table;
  });
  Open(1280, 720);
  OpenOn({"OathPanel", 7});
  EXPECT_EQ(Shown(), "QuartersPanel OathPanel ");
  auto oath = PanelManager::GetPanel<OathPanel>("OathPanel");
  EXPECT_EQ(oath->opened, 7);
  host->Close();
  OpenOn({"OtherPanel"});
  EXPECT_EQ(Shown(), "QuartersPanel ");
  host->Close();
  EXPECT_EQ(Shown(), "");

  ButtonControllerManager::Instance();
  Ref<NetObject> player = New<NetObject>(7);
  NetObjectManager::AddSceneObject(player);
  NetObjectManager::SetMainPlayerID(7);
  player->AddRecordRow("ButtonControlRecord", 0, {7, 2});
  OpenOn();
  Pointers::Click(host->company_tab.tab->node->FindChild("locked"));
  EXPECT_EQ(Shown(), "QuartersPanel TemperPanel SystemMessagePanel ");
  ConfigManager::SetSource(nullptr);
  ConfigManager::UseWorkers(true);
}

TEST_F(PagesTest, LieOnThePageOfTheScreenAtAnySize) {
  for (auto [width, height] : {std::pair(1280, 720), {1024, 768}, {2436, 1125}}) {
    Open(width, height);
    OpenOn();
    for (Page* page : {&host->temper_tab, &host->spoils_tab, &host->talk_tab, &host->hearing_tab}) {
      Tap(*page);
      Frame(2);
      for (const std::string& panel : page->panels)
        EXPECT_EQ(SampleComplaints(PanelManager::GetPanel(panel)->node), "")
            << panel << " at " << width << "x" << height;
      if (std::getenv("PICTURES")) Take("Quarters_" + page->panels[0] + "_" + std::to_string(width));
    }
  }
}
