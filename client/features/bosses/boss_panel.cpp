// The boss window: a tab for each kind of boss, and the latest finds.
#include "core/texts/markup.h"
#include "features/bosses/boss_cells.h"
#include "net/cross_controller.h"
#include "net/cross_manager.h"
#include "net/network_manager.h"
#include "records/bosses.h"
#include "tables/equipment.h"
#include "tables/scene_kind.h"
#include "ui/buttons/locked_functions.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/pages/tab_host.h"
#include "ui/red_points/red_points.h"
#include "ui/text/rich_text.h"

// Ties each tab to its page, and puts the shop button beside the pages that list bosses. OnStart
// locks tabs and picks the first page; TabHost does the switching.
class BossPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(worldBossBtn, BossWorldPanel, BossShopPanel);
  PAGE(bossHomeTab, BossHomePanel, BossShopPanel);
  PAGE(personalBoss, PersonalBossUIPanel, BossShopPanel);
  PAGE(forbiddenPlace, ForbiddenPlaceUIPanel, BossShopPanel);
  PAGE(frozenSnow, FrozenSnowPanel, BossShopPanel);
  PAGE(loseTower, LostTowerPanel, BossShopPanel);
  PAGE(recordTab, BossRecordPanel);
  WAY_OUT(closeBtn);

  void Init() override {
    CrossControllerManager::CheckCrossController(node);
    TabHost::Init();
    // A tap on this tab marks the red point as seen. The state has to be set before
    // SetPanelAllRedPoint goes over the panel's points, or they would be drawn from the old state.
    SetBtnSelect(personalBoss.tab, {this, [this] {
      constexpr int aloneIsNew = 1902;
      GameItemUtil::SetRedPointClickStatu(aloneIsNew, true);
      GameItemUtil::SetPanelAllRedPoint(node);
    }});
  }
  void OnStart() override {
    takesOneName_ = true;
    // Tabs that open with a function of the game. The world bosses and the records are not in the
    // list, so this method does not lock them.
    const std::pair<const Page*, const char*> doors[] = {{&personalBoss, "person_boss"},
        {&forbiddenPlace, "forbidden_place"}, {&frozenSnow, "frozen_snow"}, {&loseTower, "lose_tower"},
        {&bossHomeTab, "boss_home_tab"}};
    for (auto [page, function] : doors)
      if (page->tab) page->tab->disabled = IsLocked(uiName, function, false);
    // The scene decides about the first page only on a cross server. Elsewhere the list of rules
    // stays empty.
    const auto event = CrossManager::isCross()
        ? ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleEventByScene(NetObjectManager::Scene()->Get(prop::SceneID))
        : RuleList();
    // An empty list gives 0, and so neither shared area unless one of them had that value. In a
    // shared area its own page is shown and TabHost::OnStart is skipped; otherwise TabHost
    // chooses.
    const auto kind = EventDefine(event.empty() ? 0 : event.front()->Int("EventDefine"));
    if (kind == EventDefine::Frozen_Snow) return ShowPage("FrozenSnowPanel");
    if (kind == EventDefine::LoseTower) return ShowPage("LostTowerPanel");
    TabHost::OnStart();
  }
  void OnClose() override {  // also closes pages that other panels have opened
    FinishPages();
    TabHost::OnClose();
  }
};
REGISTER(BossPanel);

// A button beside the pages that opens the shop for boss fights.
class BossShopPanel : public UIBase {
  HANDLER(EnterShop);
  void EnterShop() { OpenPanel("StoreSelectUIPanel", UILAYER::NORMAL, {"store_12"}); }
};
REGISTER(BossShopPanel);

struct BossRecordCellManifest {
  WIDGET(RichText, record);
  WIDGET(SImage, recordBG);
};
class BossRecordCell : public LoopViewPoolCell {
  BossRecordCellManifest ui;
  // The thing in the line that the cell shows now. Cells are reused for other finds, so Show must
  // set it each time.
  int DropID_ = 0;
  void Init() override {
    ReadManifest(ui);
    // Set once for the life of the cell. It reads DropID_ at the moment of the tap, and opens the
    // tips if the link is the one that Show wrote.
    ui.record->onHrefClick = {this, [this](const std::string& link) {
      if (link == std::to_string(DropID_)) TipsUtil::OnlyShowTipsByID(DropID_);
    }};
  }

 public:
  void Show(const BossFinds::Find& find, int index) {
    using GameItemUtil::GetLanguage;
    // A find without a killer hides the cell. It is switched on again when the cell is reused for
    // a complete one.
    node->SetActive(!find.killer.empty());
    DropID_ = find.thing;
    // Alternates the background: row 0 gets 002, row 1 gets 001, row 2 gets 002 again.
    SetPhoto(ui.recordBG, index % 2 ? "faction_basic_bg_001" : "faction_basic_bg_002");
    std::string drop = GetLanguage(Format("name_{0}", {DropID_}));
    // Only equipment has a color here. Other things keep their plain name.
    if (auto piece = FindPiece(DropID_))
      drop = Format("<color={0}>{1}</color>", {GetLanguage(Format("color_{0}", {piece->Color})), drop});
    // The line is read as markup, so the killer's name goes through PlainText first. The link
    // carries DropID_ as its target, which the handler in Init compares.
    SetText(ui.record,
        GameItemUtil::GetLanguageThenFormat("BossHomePanel_2",
            {find.date + " " + find.time, PlainText(find.killer), GetLanguage(Format("minmap_name_{0}", {find.scene})),
                Format("<color=#FF0500>{0}</color>", {GetLanguage(Format("name_{0}", {find.boss}))}),
                Format("<a href={0}>{1}</a>", {DropID_, drop})}));
  }
};
REGISTER(BossRecordCell);

struct BossRecordPanelManifest {
  WIDGET(LoopVerticalScrollView, scrollView, BossRecordCell);
  WIDGET(Rect, noRecordTrans);  // shown if there are no records yet
};
class BossRecordPanel : public UIBase {
  BossRecordPanelManifest ui;
  ListRows<BossFinds::Find> finds_;
  void Init() override {
    ReadManifest(ui);
    finds_.Use(ui.scrollView, {this, [](Ref<LoopViewPoolCell> cell, const BossFinds::Find& find, int index) {
      cell.As<BossRecordCell>()->Show(find, index);
    }});
  }
  void Register() override {
    Listen<BossFinds>({this, [this](const BossFinds& told) {
      SetActive(ui.noRecordTrans, told.finds.empty());
      if (!told.finds.empty()) finds_.Open(told.finds);  // otherwise the list stays unchanged
    }});
    // Sent after Listen, so that the answer finds its listener.
    Send(AskBossFinds{});
  }
};
REGISTER(BossRecordPanel);
