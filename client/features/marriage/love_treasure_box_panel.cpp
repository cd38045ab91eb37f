/*
 * Lets a married player claim what a treasure box gives, see how long both boxes last, and buy one
 * for the partner. OnStart reads the partner's id and fills the panel; later, CheckTreasureState
 * receives the main player's property changes and redraws the parts concerned. A claim takes two
 * steps: Claim notes a property and sends the request, and the gain is shown once that property
 * turns 0. The id in partner_ chooses between the married and unmarried views and guards the claim
 * and purchase buttons.
 */
#include "features/marriage/couple.h"
#include "figures/render_rotation.h"
#include "net/network_manager.h"
#include "properties/marriage.h"
#include "records/weddings.h"
#include "tables/marriage.h"
#include "tables/named.h"
#include "things/things.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

struct LoveTreasureBoxPanelManifest {
  WIDGET(TriggerListener, getImmediatelyBtn);
  WIDGET(TriggerListener, getEveryDayBtn);
  WIDGET(Text, treasureRestDayText);     // days left of the player's own box
  WIDGET(TriggerListener, requestBeGivenBtn);
  WIDGET(TriggerListener, buyTreasureForCoupleBtn);
  WIDGET(Text, buyTreasureText);         // "Buy her a gift box"
  WIDGET(Text, coupleBoxText);           // "Her gift box"
  WIDGET(Text, coupleTreasureRestDayText);
  WIDGET(Text, coupleName);
  WIDGET(RenderRotation, defaultPhoto);  // the partner, or an outline
  WIDGET(Rect, itemTrans);               // the daily item
};

// Treasure boxes that married players give each other. A box gives something at once, and an item every day for a
// month.
class LoveTreasureBoxPanel : public UIBase {
  HANDLER(OnClickShowItemInfo);
  HANDLER(SeekForHelpBtnClick);
  LoveTreasureBoxPanelManifest ui;
  int64_t partner_ = 0;
  int ItemID_ = 0;  // the daily item
  std::string claimed_;  // the property that changes when the server grants the request
  std::string noBox_, noBoxForPartner_;  // the sheet's texts for a missing box

  void Init() override {
    ReadManifest(ui);
    // Read in Init, before ShowDaysLeft first overwrites these widgets; afterwards the sheet's
    // texts could no longer be taken from them.
    if (ui.treasureRestDayText) noBox_ = ui.treasureRestDayText->text.Get();
    if (ui.coupleTreasureRestDayText) noBoxForPartner_ = ui.coupleTreasureRestDayText->text.Get();
    FollowRedPoints(node);
    SetBtnClick(ui.getImmediatelyBtn, {this, &LoveTreasureBoxPanel::OnClickGetImmediatelyBtn});
    SetBtnClick(ui.getEveryDayBtn, {this, &LoveTreasureBoxPanel::OnClickGetEveryDayBtn});
    SetBtnClick(ui.requestBeGivenBtn, {this, [this] {
      if (partner_ < 1) GameItemUtil::ShowSystemMessageByLanguage("LoveTreasureBoxUIPanel_6");
    }});
    SetBtnClick(ui.buyTreasureForCoupleBtn, {this, &LoveTreasureBoxPanel::OnClickBuyTreasureForCoupleBtn});
  }
  void OnStart() override {
    // Comes first, because the base info and both day counters below depend on partner_.
    partner_ = MainPlayer()->Get(prop::lover_id);
    SetPanelBaseInfo();
    SetGetTreasureBtnState();
    SetTreasureRestDay();
    SetCoupleTreasureBoxRestDay();
    SetEveryDayItemInfo();
  }
  // Listens without naming a property, so the handler gets the name with each change and can
  // compare it with claimed_, which differs from claim to claim.
  void Register() override { Listen(MainPlayer(), {this, &LoveTreasureBoxPanel::CheckTreasureState}); }

  void SetPanelBaseInfo() {
    const int sex = Couple::Own("Sex");
    // For an unknown sex both texts keep what the sheet says.
    if (sex == Couple::Woman || sex == Couple::Man) {
      const bool isMan = sex == Couple::Man;
      SetText(ui.buyTreasureText, GetLanguageText(isMan ? "LoveTreasureBoxUIPanel_3" : "LoveTreasureBoxUIPanel_2"));
      SetText(ui.coupleBoxText, GetLanguageText(isMan ? "LoveTreasureBoxUIPanel_4" : "LoveTreasureBoxUIPanel_5"));
    }
    if (partner_ < 1) {
      SetText(ui.coupleName, GetLanguageText("LoveTreasureBoxPanel_1"));
      // The sexes are numbered 0 and 1, so 1 - sex is the other one: the outline shows the sex the
      // player doesn't have.
      return Couple::ShowOutline(ui.defaultPhoto, 1 - sex);
    }
    const auto partner = Couple::Partner();
    // A married player whose partner's record isn't found keeps the name and photo already on the
    // panel.
    if (!partner) return;
    SetText(ui.coupleName, PlainText(partner->name));
    ClearRenderTexture();
    Couple::ShowPartner(ui.defaultPhoto, uiName, partner->roleKey, Couple::SexOf(*partner));
  }
  void SetGetTreasureBtnState() {
    // Either property at 1 enables the button. These are the two that OnClickGetImmediatelyBtn
    // tries, so keep both places in step.
    ui.getImmediatelyBtn->disabled = Couple::Own("lbox_now") != 1 && Couple::Own("lbox_self") != 1;
    ui.getEveryDayBtn->disabled = Couple::Own("lbox_get") != 1;
  }
  // Shows 0 days for unmarried players and expired boxes. If there never was a box, shows the sheet's text `noBox`.
  void ShowDaysLeft(const Ref<Text>& text, const char* day, const std::string& noBox) {
    if (partner_ > 0 && Couple::Own(day) < 1) SetText(text, noBox);
    else SetLanguageTextFormat(text, "LoveTreasureBoxUIPanel_1", {Couple::DaysLeft(day)});
  }
  void SetTreasureRestDay() { ShowDaysLeft(ui.treasureRestDayText, "lovebox_day", noBox_); }
  void SetCoupleTreasureBoxRestDay() {
    // No new box can be bought for the partner while the current one still has days left.
    ui.buyTreasureForCoupleBtn->disabled = Couple::DaysLeft("lover_lb_day") > 0;
    ShowDaysLeft(ui.coupleTreasureRestDayText, "lover_lb_day", noBoxForPartner_);
  }
  void SetEveryDayItemInfo() {
    // The Item text holds an id and a count: "3001,2" would set ItemID_ to 3001 and show "2".
    // Without a row or a count ItemID_ isn't set, and while it is 0 a click on the slot shows no
    // tips.
    auto box = ConfigManager::Get<MarryLoveCfgLoader>()->GetItemInfoByID(1);
    const auto gift = box ? Split(box->Item, ',') : std::vector<std::string_view>();
    if (gift.size() < 2) return;
    ItemID_ = ParseInt(gift[0]);
    FillSlot({ui.itemTrans->node, "icon", "bg", "frame", "value"}, ItemID_, gift[1]);
  }

  void CheckTreasureState(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
    // Comes before the test for an active panel, so a granted gift is shown even if the panel has
    // been hidden meanwhile. With no claim open claimed_ is empty and matches no property name.
    if (name == claimed_ && now.GetInt() == 0) ShowGain(name);
    if (!node->IsActive()) return;
    // A change of lbox_get also passes the prefix test below, so it redraws both the days left and
    // the buttons.
    if (name == prop::lbox_get) SetTreasureRestDay();
    if (name.starts_with("lbox_")) SetGetTreasureBtnState();
    if (name == prop::lover_lb_day) SetCoupleTreasureBoxRestDay();
  }
  // Lets the items fly when the server has granted the request. After a refusal nothing is shown.
  void ShowGain(const std::string& name) {
    // Clearing ends the claim, so a later change to 0 shows nothing again. Don't pass claimed_
    // itself as `name`: it is a reference and would be empty at the comparison below.
    claimed_.clear();
    CallPanel("ModelGetPanel", "AddItemShow", {Named::BoxGift});
    if (name == prop::lbox_get) CallPanel("ModelGetPanel", "AddItemShow", {ItemID_});
  }
  // Remembers one claim at a time; a second one replaces the first. The name is noted before
  // sending, so that the answer can be matched. The gift numbers are 0 for lbox_now, 1 for
  // lbox_self and 2 for lbox_get.
  void Claim(const char* property, int gift) {
    claimed_ = property;
    Send(OpenLoveBox{gift});
  }

  void OnClickGetImmediatelyBtn() {
    if (partner_ < 1) return GameItemUtil::ShowSystemMessageByLanguage("LoveTreasureBoxUIPanel_7");
    // One click claims one gift. If both properties are 1, the first click claims lbox_now, and
    // lbox_self can follow once lbox_now is no longer 1.
    if (Couple::Own("lbox_now") == 1) Claim("lbox_now", 0);
    else if (Couple::Own("lbox_self") == 1) Claim("lbox_self", 1);
  }
  void OnClickGetEveryDayBtn() {
    if (partner_ < 1) return GameItemUtil::ShowSystemMessageByLanguage("LoveTreasureBoxUIPanel_7");
    if (Couple::Own("lbox_get") != 1) return LogInfo("Get-- Treasure-- Error");
    Claim("lbox_get", 2);
  }
  void OnClickBuyTreasureForCoupleBtn() {
    if (partner_ < 1) return GameItemUtil::ShowSystemMessageByLanguage("LoveTreasureBoxUIPanel_6");
    GameItemUtil::CommonMessage({this, [] { Send(BuyLoveBox()); }}, GetLanguageText("LoveTreasureBoxUIPanel_10"));
  }
  void OnClickShowItemInfo() {
    // ItemID_ stays 0 until SetEveryDayItemInfo has found a usable row.
    if (ItemID_ > 0) TipsUtil::OnlyShowTipsByID(ItemID_);
  }
  void SeekForHelpBtnClick() { Explain(GetLanguageText("loveBox_rule_2")); }
};
REGISTER(LoveTreasureBoxPanel);
