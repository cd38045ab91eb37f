// The questions before a player enters a boss area, with the price.
#include "features/bosses/entry_price.h"

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "play/state/way_to_boss.h"
#include "records/events.h"
#include "tables/boss_areas.h"
#include "tables/shops.h"
#include "things/things.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/openings/fights.h"

// Connects the buttons once. They read itemID_ and confirm_ when tapped, so the other Init can
// fill these in afterwards.
void NothingnessMessagePanel::Init() {
  ReadManifest(ui);
  SetBtnClick(ui.m_exit, {this, [this] { Close(); }});
  SetBtnClick(ui.m_item, {this, [this] { TipsUtil::OnlyShowTipsByID(itemID_); }});
  // Leaves the panel open. The callback has to close it if it should go away.
  SetBtnClick(ui.m_sure, {this, [this] { confirm_(); }});
}
// Fills in one question. costCount is the finished text for the slot, such as "2/5", while count
// and haveCount are the same numbers for calculating.
void NothingnessMessagePanel::Init(Callback<void()> confirm, const std::string& content1, const std::string& content2,
    const ItemMainCfg& cfg, const std::string& costCount, int count, int haveCount) {
  confirm_ = std::move(confirm);
  itemID_ = cfg.ID;
  SetText(ui.m_messageChallenge, content1);
  SetTextFormat(ui.m_messageCost, "{0}:{1}", {content2, count});
  FillSlot({ui.m_icon, ui.m_bg, ui.m_frame, ui.costItemCountText}, cfg.ID, costCount);
  // Shown only if items are missing. With 2 of 5 items and a Valuation of 10, the text below names
  // 30. It is also written when there are enough, but then stays hidden.
  SetActive(ui.prompt, haveCount < count);
  SetLanguageTextFormat(ui.prompt, "XWJDMessagePanel_3", {cfg.Valuation * std::abs(haveCount - count)});
}
REGISTER(NothingnessMessagePanel);

struct XWJDMessagePanelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(TriggerListener, m_yes_button);
  WIDGET(Rect, m_equip);  // the background of a slot with "icon", "frame" and "value"
  WIDGET(Text, m_prompt1);
  WIDGET(Text, m_prompt2);  // the price of the missing items
  WIDGET(Text, m_consume);
};

// The question before entering an area that players must leave after a while. It shows the price of today's next entry.
// Opened with the boss that the player wants to fight.
class XWJDMessagePanel : public UIBase {
  HANDLER(ClickItem);
  XWJDMessagePanelManifest ui;
  Ref<BossInfo> currentBoss_;
  std::vector<CostInfo> costList_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_Exit, {this, [] { ClosePanel("XWJDMessagePanel"); }});
    SetBtnClick(ui.m_yes_button, {this, &XWJDMessagePanel::ClickYesBtn});
  }
  // Runs when the panel opens and again whenever the bag changes, so it must work out everything
  // afresh and be harmless to repeat.
  void OnStart() override {
    currentBoss_ = Given<EnterLair>().boss.As<BossInfo>();
    if (!currentBoss_ || !currentBoss_->Config()) return;
    constexpr int forbidden = 4;  // used for bosses that live in none of the areas
    const BossArea* area = BossAreas::OfPage(currentBoss_->Config()->PageType);
    if (!area) area = BossAreas::OfPage(forbidden);
    struct Words {
      const char *question, *cost;
    };
    const Words words = area->kind == EventDefine::LoseTower ? Words{"XWJDMessagePanel_4", "XWJDMessagePanel_5"}
        : area->kind == EventDefine::Frozen_Snow             ? Words{"XWJDMessagePanel_6", "XWJDMessagePanel_7"}
                                                             : Words{"XWJDMessagePanel_1", "XWJDMessagePanel_2"};
    SetText(ui.m_prompt1, GetLanguageText(words.question));
    // The price depends on the entries already used. There may be none, and then the method ends,
    // but costList_ is filled before that because ClickItem needs it.
    auto cost = BossAreas::CostOfNext(*area, MainPlayer()->GetPropInt(area->entries));
    costList_ = BossAreas::CostsOf(*area);
    if (!cost) return;
    // An area that is open at the player's present anger costs nothing. The 0 carries through the
    // rest: with 4 items owned the slot reads "4/0", `missing` is -4, and no price is named.
    if (area->IsOpen(MainPlayer()->GetPropInt(area->anger))) cost->itemCount = 0;
    SetLanguageTextFormat(ui.m_consume, words.cost, {cost->itemCount});

    const int item = cost->itemID;
    const int64_t owned = CountOf(item, VIEW_ID_EQUIP_BAG), missing = cost->itemCount - owned;
    FillSlot({ui.m_equip->node, "icon", "", "frame", "value"}, item, Format("{0}/{1}", {owned, cost->itemCount}));
    const auto offer = ConfigManager::Get<StoreCfgLoader>()->GetValueWithItemID(item);
    // Without an offer in the shop there is no price to name, so the text is hidden. With enough
    // items it is just emptied. If 3 are needed and 1 is owned, the 2 missing ones at 50 each give
    // 100.
    SetActive(ui.m_prompt2, bool(offer));
    if (!offer || missing <= 0) SetText(ui.m_prompt2, "");
    else SetLanguageTextFormat(ui.m_prompt2, "XWJDMessagePanel_3", {missing * offer->SellValue});
  }
  // Items that arrive while the question is open change the owned count and the price of the
  // missing ones at once.
  void Register() override { Listen(VIEW_ID_EQUIP_BAG, {this, &XWJDMessagePanel::OnStart}); }
  void ClickItem() {
    // Shows the tips of the first cost of the area, whichever entry comes next.
    if (!costList_.empty()) TipsUtil::OnlyShowTipsByID(costList_.front().itemID);
  }
  void ClickYesBtn() {
    if (!currentBoss_) return;
    EntityManager::MainPlayer()->StopSmart();
    // If the boss cannot be reached on foot, the server is asked to let the player join its event.
    if (!WalkToBoss(*currentBoss_)) Send(JoinEvent{.event = currentBoss_->Config()->ID});
    for (const char* panel : {"XWJDMessagePanel", "BossWorldPanel", "BossPanel"}) ClosePanel(panel);
  }
};
REGISTER(XWJDMessagePanel);
