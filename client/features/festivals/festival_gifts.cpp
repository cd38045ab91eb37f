// What a festival gives for gold: a present for whoever has topped up, and a draw.
#include "core/open_with.h"
#include "features/festivals/party_page.h"
#include "ui/items/item_slot.h"
#include "ui/items/consume_helper.h"

struct FirstFestivalPanelManifest {
  WIDGET(Rect, m_LHSV);
  WIDGET(TriggerListener, rechargeBtn);
  WIDGET(TriggerListener, getBtn);
  WIDGET(Rect, taken);
};
class FirstFestivalPanel : public PartyPage {
  HANDLER(OnRechargeClick);
  HANDLER(OnGetBtnClick);
  FirstFestivalPanelManifest ui;

 public:
  FirstFestivalPanel() : PartyPage("party_charge") {}

 private:
  void Init() override { ReadManifest(ui); }
  void ShowPart() override {
    ShowItems(ui.m_LHSV, ConfigManager::Get<PartyChargeCfgLoader>()->GetRewardBySexAndLevel(Sex(), WorldLevel()));
    const bool isTaken = Own() && Own()->Status == NewActivityStatus::Completed;
    SetActive(ui.getBtn, Own() && !isTaken);
    SetActive(ui.taken, isTaken);
    SetGrey(ui.getBtn, !Own() || Own()->Status != NewActivityStatus::Suc);
  }
  void OnGetBtnClick(int, Ref<Node>) {
    if (Own() && Own()->Status == NewActivityStatus::Suc) Ask();
  }
  void OnRechargeClick(int, Ref<Node>) { OpenWith("RechargeSelectUIPanel", "SelectRecharge"); }
};
REGISTER(FirstFestivalPanel);

struct SecondFestivalPanelManifest {
  WIDGET(Rect, m_LVSV);
  WIDGET(Text, TextMoney);
  WIDGET(TriggerListener, getBtn);
};
class SecondFestivalPanel : public PartyPage {
  SecondFestivalPanelManifest ui;

 public:
  SecondFestivalPanel() : PartyPage("party_draw") {}

 private:
  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.getBtn, {this, [this](int, Ref<Node>) {
      if (!GameItemUtil::ifNeedPopupRecharge(Price(), false)) Ask();
    }});
  }
  void Register() override {
    PartyPage::Register();
    Listen<DrawnAtParty>({this, &SecondFestivalPanel::GetDrawInfo});
  }
  void ShowPart() override {
    ShowItems(ui.m_LVSV, ConfigManager::Get<PartyDrawCfgLoader>()->GetRewardBySexAndLevel(Sex(), WorldLevel()));
    SetText(ui.TextMoney, Price());
  }
  int Price() const {
    auto group = ConfigManager::Get<PartyDrawCfgLoader>()->GetCfgByLevel(WorldLevel());
    return group ? group->front().Cost : 0;
  }
  void GetDrawInfo(const DrawnAtParty& drawn) {
    for (int thing : drawn.things)
      GameItemUtil::ShowSystemMessage(
          GameItemUtil::GetLanguageThenFormat("text_party_getitem", {GetLanguageText(Format("name_{0}", {thing}))}));
  }
};
REGISTER(SecondFestivalPanel);
