#include "features/marriage/couple.h"
#include "figures/render_rotation.h"
#include "net/network_manager.h"
#include "properties/marriage.h"
#include "records/weddings.h"
#include "tables/marriage.h"
#include "tables/named.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/consume_helper.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

struct LoveTreasureBoxPanelManifest {
  WIDGET(RenderRotation, defaultPhoto);  // the partner,
  WIDGET(SRawImage, unknown);            // or an outline
  WIDGET(Text, coupleName);
  WIDGET(Text, treasureRestDayText);     // of the player's own box
  WIDGET(Rect, itemTrans);               // what is in it every day
  WIDGET(TriggerListener, getImmediatelyBtn);
  WIDGET(TriggerListener, getEveryDayBtn);
  WIDGET(TriggerListener, requestBeGivenBtn);
  WIDGET(Text, coupleBoxText);           // "Her box"
  WIDGET(Text, coupleTreasureRestDayText);
  WIDGET(Text, buyTreasureText);         // "A box for her"
  WIDGET(Text, boxPrice);
  WIDGET(TriggerListener, buyTreasureForCoupleBtn);
};

// Boxes that two who are married give each other: something at once, and a little every day, for a month.
class LoveTreasureBoxPanel : public UIBase {
  HANDLER(SeekForHelpBtnClick);
  LoveTreasureBoxPanelManifest ui;
  enum Gift { FromPartner, ForGiving, Daily };

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    SetBtnClick(ui.getImmediatelyBtn,
        {this, [this](int, Ref<Node>) { Take(Couple::Own("lbox_now") == 1 ? FromPartner : ForGiving); }});
    SetBtnClick(ui.getEveryDayBtn, {this, [this](int, Ref<Node>) { Take(Daily); }});
    SetBtnClick(ui.requestBeGivenBtn, {this, [](int, Ref<Node>) {
      if (!Couple::IsMarried()) GameItemUtil::ShowSystemMessageByLanguage("LoveTreasureBoxUIPanel_6");
    }});
    SetBtnClick(ui.buyTreasureForCoupleBtn, {this, [this](int, Ref<Node>) { OnClickBuyTreasureForCoupleBtn(); }});
  }
  void OnStart() override {
    ShowPartner();
    ShowBoxes();
  }
  void Register() override {
    Listen(MainPlayer(), {this, &LoveTreasureBoxPanel::OnChanged});
    // another day has begun
    Listen(GameEventTypes::ActivityStatusChange, {this, &LoveTreasureBoxPanel::ShowBoxes});
  }
  void OnClose() override { ClearRenderTexture(); }

  static bool IsMan() { return Couple::Own("Sex") == Couple::Man; }
  static Row<MarryLoveCfg> Box() { return ConfigManager::Get<MarryLoveCfgLoader>()->GetItemInfoByID(1); }
  static Things Price() { return Box() ? MoneyIn(Box()->Coin) : Things(); }
  static ThingCount DailyGift() {
    const auto gifts = ConfigManager::Get<MarryLoveCfgLoader>()->DailyGift(Couple::Own("love_lock"));
    return gifts.empty() ? ThingCount(0, 0) : gifts.front();
  }

  void ShowPartner() {
    const auto partner = Couple::Partner();
    ClearRenderTexture();
    SetActive(ui.defaultPhoto, bool(partner));
    SetActive(ui.unknown, !partner);
    SetRawPhoto(ui.unknown, IsMan() ? "love_female" : "love_man");
    SetText(ui.coupleName,
        partner                   ? PlainText(partner->name)
            : Couple::IsMarried() ? ""
                                  : GetLanguageText("LoveTreasureBoxPanel_1"));
    if (partner) Couple::ShowPartner(ui.defaultPhoto, uiName, *partner);
    SetText(ui.buyTreasureText, GetLanguageText(IsMan() ? "LoveTreasureBoxUIPanel_3" : "LoveTreasureBoxUIPanel_2"));
    SetText(ui.coupleBoxText, GetLanguageText(IsMan() ? "LoveTreasureBoxUIPanel_4" : "LoveTreasureBoxUIPanel_5"));
    ShowCost(ui.boxPrice, Price());
  }
  void ShowBoxes() {
    const int theirs = Couple::IsMarried() ? Couple::DaysLeft("lover_lb_day") : 0;
    SetLanguageTextFormat(ui.treasureRestDayText, "LoveTreasureBoxUIPanel_1", {Couple::DaysLeft("lovebox_day")});
    SetLanguageTextFormat(ui.coupleTreasureRestDayText, "LoveTreasureBoxUIPanel_1", {theirs});
    ui.buyTreasureForCoupleBtn->disabled = theirs > 0;
    ui.getImmediatelyBtn->disabled = Couple::Own("lbox_now") != 1 && Couple::Own("lbox_self") != 1;
    ui.getEveryDayBtn->disabled = Couple::Own("lbox_get") != 1;
    ShowItem(ui.itemTrans, DailyGift().thing, DailyGift().count);
  }
  void OnChanged(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now) {
    if (name == prop::lover_id) ShowPartner();
    ShowBoxes();
    if (!name.starts_with("lbox_") || before.GetInt() != 1 || now.GetInt() != 0) return;
    CallPanel("ModelGetPanel", "AddItemShow", {Named::BoxGift});  // taken: the gifts fly
    if (name == prop::lbox_get) CallPanel("ModelGetPanel", "AddItemShow", {DailyGift().thing});
  }

  void Take(Gift gift) {
    if (!Couple::IsMarried()) return GameItemUtil::ShowSystemMessageByLanguage("LoveTreasureBoxUIPanel_7");
    const char* waiting[] = {"lbox_now", "lbox_self", "lbox_get"};
    if (Couple::Own(waiting[gift]) != 1) {
      LogInfo("Get-- Treasure-- Error");
      return GameItemUtil::ShowSystemMessageByLanguage("nothing_to_take");
    }
    Send(OpenLoveBox{gift});
  }
  void OnClickBuyTreasureForCoupleBtn() {
    if (!Couple::IsMarried()) return GameItemUtil::ShowSystemMessageByLanguage("LoveTreasureBoxUIPanel_6");
    GameItemUtil::CommonMessage({this, [] { Send(BuyLoveBox()); }}, GetLanguageText("LoveTreasureBoxUIPanel_10"));
  }
  void SeekForHelpBtnClick() { Explain(GetLanguageText("loveBox_rule_2")); }
};
REGISTER(LoveTreasureBoxPanel);
