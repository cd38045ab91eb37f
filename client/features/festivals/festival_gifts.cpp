// Festival pages for gold: a gift after a payment, and a draw.
#include "core/open_with.h"
#include "features/festivals/party_page.h"
#include "ui/items/reward_cell.h"
#include "ui/lists/list_rows.h"

// Both cell types add nothing to RewardCell. They give each scroll view a cell type of its own,
// while the row handlers can treat both as RewardCell.
class FirstFestivalCell : public RewardCell {};
class SecondFestivalCell : public RewardCell {};
REGISTER(FirstFestivalCell);
REGISTER(SecondFestivalCell);

struct FirstFestivalPanelManifest {
  WIDGET(TriggerListener, rechargeBtn);
  WIDGET(TriggerListener, getBtn);
  WIDGET(LoopHorizontalScrollView, m_LHSV, FirstFestivalCell);
};
// The rewards come from the tables and the button from the status of the activity's part
// "party_charge". A status change reaches the button through FestivalUpdateCallBack.
class FirstFestivalPanel : public FollowedPartyPage {
  HANDLER(OnRechargeClick);
  HANDLER(OnGetBtnClick);
  HANDLER(OnItemClick);
  FirstFestivalPanelManifest ui;
  ListRows<ItemInfo> curItems_;

 public:
  FirstFestivalPanel() : FollowedPartyPage("party_charge") {}

 private:
  void Init() override {
    ReadManifest(ui);
    curItems_.Use(ui.m_LHSV,
        {this, [](Ref<LoopViewPoolCell> cell, const ItemInfo& reward) { cell.As<RewardCell>()->Show(reward); }});
  }
  void OnStart() override {
    // Must come first, because it finds `act_`, which SetButtonChange reads.
    PartyPage::OnStart();
    curItems_.Open(ConfigManager::Get<PartyChargeCfgLoader>()->GetRewardBySexAndLevel(Sex(), WorldLevel()));
    SetButtonChange();
  }
  void FestivalUpdateCallBack() override { SetButtonChange(); }
  void SetButtonChange() {
    // Without a part, or once it is completed, the button is hidden. With the status Init it is
    // visible but grey, and otherwise it can be used.
    SetActive(ui.getBtn, act_ && act_->Status != NewActivityStatus::Completed);
    SetGrey(ui.getBtn, act_ && act_->Status == NewActivityStatus::Init);
  }
  void OnGetBtnClick(int, Ref<Node> button) {
    // A grey button still reports clicks, so the state is checked here.
    if (!IsGrey(button)) Take();
  }
  void OnRechargeClick() { OpenWith("RechargeSelectUIPanel", "SelectRecharge"); }
  void OnItemClick(int, Ref<Node> cell) {
    if (const ItemInfo* reward = curItems_.At(cell)) TipsUtil::OnlyShowTipsByID(reward->configid);
  }
};
REGISTER(FirstFestivalPanel);

struct SecondFestivalPanelManifest {
  WIDGET(TriggerListener, getBtn);
  WIDGET(LoopVerticalScrollView, m_LVSV, SecondFestivalCell);
};
// Unlike the first page, this one doesn't follow the activity's status. Take() asks for a draw,
// and the drawn items arrive as DrawnAtParty.
class SecondFestivalPanel : public PartyPage {
  HANDLER(OnGetBtnClick);
  HANDLER(OnItemClick);
  SecondFestivalPanelManifest ui;
  ListRows<ItemInfo> curItems_;

 public:
  SecondFestivalPanel() : PartyPage("party_draw") {}

 private:
  void Init() override {
    ReadManifest(ui);
    curItems_.Use(ui.m_LVSV,
        {this, [](Ref<LoopViewPoolCell> cell, const ItemInfo& prize) { cell.As<RewardCell>()->Show(prize); }});
  }
  void OnStart() override {
    PartyPage::OnStart();
    curItems_.Open(ConfigManager::Get<PartyDrawCfgLoader>()->GetRewardBySexAndLevel(Sex(), WorldLevel()));
    SetText({ui.getBtn->node, "TextMoney"}, Price());
  }
  void Register() override { Listen<DrawnAtParty>({this, &SecondFestivalPanel::GetDrawInfo}); }
  // Uses the first row of the group for the world level. Without a group the price is 0.
  static int Price() {
    auto group = ConfigManager::Get<PartyDrawCfgLoader>()->GetCfgByLevel(WorldLevel());
    return group ? group->front().Cost : 0;
  }
  void OnGetBtnClick() {
    // The price is looked up again at the click, as the world level may have changed since OnStart
    // wrote the text. At a price of 50, 49 gold opens the prompt and 50 gold sends the request.
    if (MainPlayer()->Get(prop::GoldCoin) < Price()) OpenPanel("RechargePromptUIPanel");
    else Take();
  }
  void GetDrawInfo(const DrawnAtParty& drawn) {
    // Results that arrive while the page is hidden are dropped without a message.
    if (!node->IsActive()) return;
    // An item that was drawn twice is announced twice.
    for (int thing : drawn.things)
      GameItemUtil::ShowSystemMessage(
          GameItemUtil::GetLanguageThenFormat("text_party_getitem", {GetLanguageText(Format("name_{0}", {thing}))}));
  }
  void OnItemClick(int, Ref<Node> cell) {
    if (const ItemInfo* prize = curItems_.At(cell)) TipsUtil::OnlyShowTipsByID(prize->configid);
  }
};
REGISTER(SecondFestivalPanel);
