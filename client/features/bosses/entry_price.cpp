// What the doors of lairs take: the questions before somebody enters.
#include "features/bosses/entry_price.h"

#include "net/network_manager.h"
#include "play/state/way_to_boss.h"
#include "records/events.h"
#include "tables/boss_areas.h"
#include "tables/shops.h"
#include "ui/items/consume_helper.h"
#include "ui/openings/fights.h"

static void ShowMissing(const Ref<Text>& text, int item, int64_t need) {
  auto offer = item > 0 ? ConfigManager::Get<StoreCfgLoader>()->GetValueWithItemID(item) : nullptr;
  const int64_t missing = need - CountOf(item);
  SetActive(text, offer && missing > 0);
  if (offer) SetLanguageTextFormat(text, "XWJDMessagePanel_3", {missing * offer->SellValue});
}

void NothingnessMessagePanel::Init(
    Callback<void()> confirm, const std::string& content1, const std::string& content2, int item, int count) {
  SetText(ui.m_messageChallenge, content1);
  SetTextFormat(ui.m_messageCost, "{0}:{1}", {content2, count});
  ShowCost(ui.item, {{item, count}});
  const int64_t missing = count - CountOf(item);
  const auto row = GameItemUtil::GetItemMainCfg(item);
  SetActive(ui.prompt, missing > 0);
  SetLanguageTextFormat(ui.prompt, "XWJDMessagePanel_3", {std::abs(missing) * (row ? row->Valuation : 0)});
  confirm_ = std::move(confirm);
}
REGISTER(NothingnessMessagePanel);

struct XWJDMessagePanelManifest {
  WIDGET(TriggerListener, m_yes_button);
  WIDGET(Rect, m_equip);
  WIDGET(Text, m_prompt1);
  WIDGET(Text, m_prompt2);
  WIDGET(Text, m_consume);
};

// Before a land where one may not stay: what this entry of the day takes. Opened with the boss that the player wants
// to meet.
class XWJDMessagePanel : public UIBase {
  XWJDMessagePanelManifest ui;
  ThingCount missing_{0, 0};
  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_yes_button, {this, &XWJDMessagePanel::ClickYesBtn});
  }
  void OnStart() override { Show(); }
  void Register() override {  // another day has begun
    const auto boss = Given<EnterLair>().boss.As<BossInfo>();
    if (const BossArea* area = AreaOf(boss)) Listen(MainPlayer(), area->entries, {this, &XWJDMessagePanel::Show});
  }
  static const BossArea* AreaOf(const Ref<BossInfo>& boss) {
    return boss && boss->Config() ? BossAreas::OfPage(boss->Config()->PageType) : nullptr;
  }
  void Show() {
    const auto boss = Given<EnterLair>().boss.As<BossInfo>();
    const BossArea* area = AreaOf(boss);
    if (!area) return;
    struct Words {
      const char *question, *cost;
    };
    const Words words = area->kind == EventDefine::LoseTower ? Words{"XWJDMessagePanel_4", "XWJDMessagePanel_5"}
        : area->kind == EventDefine::Frozen_Snow             ? Words{"XWJDMessagePanel_6", "XWJDMessagePanel_7"}
                                                             : Words{"XWJDMessagePanel_1", "XWJDMessagePanel_2"};
    SetText(ui.m_prompt1, GetLanguageText(words.question));
    const auto cost = BossAreas::CostOfNext(*area, MainPlayer()->GetPropInt(area->entries));
    for (Ref<Node> part : {ui.m_consume->node, ui.m_equip->node}) SetActive(part, cost.has_value());
    if (cost) SetLanguageTextFormat(ui.m_consume, words.cost, {cost->itemCount});
    missing_ = cost ? ThingCount(cost->itemID, cost->itemCount) : ThingCount(0, 0);
    OnUpdate();
    const Things price = cost ? Things{{cost->itemID, cost->itemCount}} : Things();
    ShowCost(ui.m_equip, price);
  }
  void ClickYesBtn(int, Ref<Node>) {
    const auto boss = Given<EnterLair>().boss.As<BossInfo>();
    if (!boss) return;
    if (!WalkToBoss(*boss)) Send(JoinEvent{.event = boss->Config()->ID});
    ClosePanel("XWJDMessagePanel");
    ClosePanel("BossPanel");
  }
  void OnUpdate() override { ShowMissing(ui.m_prompt2, missing_.thing, missing_.count); }
};
REGISTER(XWJDMessagePanel);
