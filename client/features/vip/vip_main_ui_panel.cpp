/*
 * Switches between two pages: ShowOwn presents the player's own VIP level, and ShowCards the
 * cards. Both lead to ShowPrivilegeInfo, which selects a level and shows its title, privileges and
 * gift. `card_` picks the card, and through the table `all` also the level that the page of cards
 * describes. Buying and claiming only send requests, and the listeners on the player's properties
 * and records redraw the parts that depend on them.
 */
#include "features/vip/gift_items.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/vip.h"
#include "services/vip.h"
#include "tables/honours.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/shop.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/text/time_left.h"

struct VipLevelCellManifest {
  WIDGET(Rect, SelectObj);
  WIDGET(SImage, image1);
  WIDGET(Text, LevelText);  // empty, because the picture shows the level
};
class VipLevelCell : public CellOf<VipLevelCellManifest> {};
REGISTER(VipLevelCell);

struct VipPrivilegeCellManifest {
  WIDGET(Text, PrivilegeText);
};
class VipPrivilegeCell : public CellOf<VipPrivilegeCellManifest> {};
REGISTER(VipPrivilegeCell);

struct VIPMainUIPanelManifest {
  WIDGET(Rect, VIPInfo);             // shown to VIPs
  WIDGET(LoopVerticalScrollView, VipLevelScroll, VipLevelCell);
  WIDGET(SImage, VIPLevelImg);
  WIDGET(Slider, ProgressSlider);
  WIDGET(Text, ProgressText);
  WIDGET(Text, ProgressConditionText);
  WIDGET(Text, ReaminText);
  WIDGET(Rect, VIPBought);           // contains six cards
  WIDGET(Rect, YearButton);
  WIDGET(Rect, SeasonButton);
  WIDGET(Rect, MonthButton);
  WIDGET(Rect, V3Button);
  WIDGET(Rect, V2Button);
  WIDGET(Rect, V1Button);
  WIDGET(Rect, YearInt);             // these six mark the selected card
  WIDGET(Rect, SeasonInt);
  WIDGET(Rect, MonthInt);
  WIDGET(Rect, V3Int);
  WIDGET(Rect, V2Int);
  WIDGET(Rect, V1Int);
  WIDGET(Text, YearPrice);
  WIDGET(Text, SeasonPrice);
  WIDGET(Text, MonthPrice);
  WIDGET(TriggerListener, BoughtButton);
  WIDGET(TriggerListener, ReceiveButton);
  WIDGET(SImage, VipTitle);             // the title of the selected level
  WIDGET(SImage, VipCardTitle);         // the title of the selected card
  WIDGET(SImage, VIPLevelPrivilegeImg);
  WIDGET(Text, PrivilegeFightingText);
  WIDGET(LoopVerticalScrollView, VipPrivilegeScroll, VipPrivilegeCell);
  WIDGET(Text, GiftBagName);
  WIDGET(Text, GiftBagPrice);
  WIDGET(Text, GiftBagBuy);
  WIDGET(Rect, GiftBagItemContent);
  WIDGET(TriggerListener, GiftBagBuyBtn);
  WIDGET(TriggerListener, DayGiftBagGetBtn);
  WIDGET(Text, PrivilegeFightingShowText);  // the same for the page of cards, in sheets that have one
  WIDGET(LoopVerticalScrollView, PrivilegeShowScroll, VipPrivilegeCell);
  WIDGET(Text, GiftBagNameNoVIP);
  WIDGET(Text, GiftBagBuyNoVIP);
  WIDGET(Rect, GiftBagItemContentNoVIP);
  WIDGET(TriggerListener, DayGiftBagGetBtnNoVIP);
};

// VIP levels with their privileges, the time left of the player's own, and the cards that make a player a VIP: three
// trials and three for money. May be opened with a card, from 1 for a year to 6 for the first trial.
class VIPMainUIPanel : public UIBase {
  HANDLER(ClickVipCard);
  HANDLER(OnClickVipLevel);
  HANDLER(BecomeVip);
  HANDLER(Recharge);
  HANDLER(Renew);
  HANDLER(ReceiveVip);
  HANDLER(ItemClick);

  // The VIP level that the card presents, its ID as a paid card or its number as a trial, and the
  // player's property with the state of that trial. Just one of `paid` and `trial` is above 0,
  // which decides whether the card can be bought or received.
  struct Card {
    int level, paid, trial;
    const char* state;
  };
  // The selected card is at `card_ - 1`, so the order must match Cards() and the marks in
  // ShowCards.
  static constexpr Card all[] = {{6, 3, 0, ""}, {5, 2, 0, ""}, {4, 1, 0, ""}, {3, 0, 3, "SecondGiveVipCard"},
      {2, 0, 2, "GiveVipCard"}, {1, 0, 1, "FirstGiveVipCard"}};
  static constexpr int levels = 9, hint = 8000035;  // `hint` is an effect ID
  VIPMainUIPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  Ref<VipCfgLoader> loader_ = ConfigManager::Get<VipCfgLoader>();
  ListRows<const VipPrivilegeCfg*> privileges_, privilegesOfCard_;
  // The cells read `CurrentSelectLevel_` while they are drawn, so it must be set before a list is
  // opened or refreshed.
  int CurrentSelectLevel_ = 1, card_ = 1;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    ui.VipLevelScroll->SetHandler({this, &VIPMainUIPanel::ShowLevelCell});
    privileges_.Use(ui.VipPrivilegeScroll, {this, &VIPMainUIPanel::ShowPrivilegeCell});
    if (ui.PrivilegeShowScroll)
      privilegesOfCard_.Use(ui.PrivilegeShowScroll, {this, &VIPMainUIPanel::ShowPrivilegeCell});
    SetBtnClick(ui.GiftBagBuyBtn, {this, &VIPMainUIPanel::ClickGiftBagBuyBtn});
    for (const auto& button : {ui.DayGiftBagGetBtn, ui.DayGiftBagGetBtnNoVIP})
      SetBtnClick(button, {this, [this] { OpenPanel(SeeVipGift{.level = CurrentSelectLevel_}); }});
  }
  void OnStart() override {
    const auto [wanted] = Given<int>();
    const int option = Data().Count() > 0 ? wanted : 1;
    // Cards 4 and 5 open their page even for a player who is a VIP. With any other number, the
    // player's own level takes precedence.
    const bool isForTrial = option == 4 || option == 5;
    // Set before either page is shown, since ShowTitle reads it on both.
    card_ = option;
    if (Level() > 0 && VipInfoManager::IsVipVaild() && !isForTrial) {
      ShowOwn();
    } else {
      ShowCards();
    }
  }
  void Register() override {
    // A change of level or points also leads from the cards to the player's own page, because
    // ShowOwn switches pages.
    for (const char* property : {"VIPExp", "VIPLevel"}) Listen(player_, property, {this, &VIPMainUIPanel::ShowOwn});
    Listen(player_, prop::VIPEndDate, {this, &VIPMainUIPanel::ShowTimeLeftOfVip});
    for (const char* property : {"FirstGiveVipCard", "GiveVipCard", "SecondGiveVipCard"})
      Listen(player_, property, {this, [this] {
        // ShowCards would switch away from the player's own page, so it runs only while the cards
        // are visible.
        if (ui.VIPBought && ui.VIPBought->node->IsActive()) ShowCards();
      }});
    Listen<VipGiftsBought>(player_, {this, &VIPMainUIPanel::SetGiftBagInfo});
    Listen<VipGiftsTaken>(player_, {this, [this] {
      SetGiftBagInfo();
      ui.VipLevelScroll->Refresh();
      ShowCardPoints();
    }});
  }
  int Level() const { return player_->Get(prop::VIPLevel); }

  // ---- the player's own VIP level

  void ShowOwn() {
    SetActive(ui.VIPInfo, true);
    SetActive(ui.VIPBought, false);
    auto row = loader_->GetLevelInfo(Level());
    if (row) {
      SetPhoto(ui.VIPLevelImg, Format("badge_{0}", {Level()}));
      const int64_t has = player_->Get(prop::VIPExp);
      // With 250 of 1000 points the slider stands at 0.25, and at the top level it is full. The
      // lower limit of 1 avoids a division by zero.
      SetSlider(ui.ProgressSlider, Level() >= levels ? 1 : float(has) / float(std::max(1, int(row->EXP))));
      SetText(ui.ProgressText, Level() >= levels ? std::string("MAX") : Format("{0}/{1}", {has, row->EXP}));
    }
    ShowTimeLeftOfVip();
    if (Level() > 0) {
      ShowPrivilegeInfo(std::min(Level(), levels));
    } else {  // no card is selected at first
      // Runs before the selection is cleared, so it shows the gift of the level selected until
      // now, which is 1 at first.
      SetGiftBagInfo();
      CurrentSelectLevel_ = 0;
      privileges_.Open({});
    }
    // Levels start at 1 but cells at 0, so level 6 starts at cell 5. Without a level, the list
    // starts at the first cell.
    ui.VipLevelScroll->Resume(levels, std::max(CurrentSelectLevel_ - 1, 0));
  }
  void ShowTimeLeftOfVip() {
    auto row = loader_->GetLevelInfo(Level());
    if (!row) return;
    if (VipInfoManager::IsVipVaild()) {
      SetText(ui.ProgressConditionText, GetLanguageText("Recharge_ui_08"));
      // At its end the countdown calls this method again, so that the text for an ended VIP can
      // replace it. `grow` is copied because the writer is used after this call has returned.
      return ShowTimeLeft(ui.ReaminText, ServerTimeManager::ConvertDoubleToDateTime(player_->Get(prop::VIPEndDate)),
          {.onOver = {this, &VIPMainUIPanel::ShowTimeLeftOfVip}, .write = [grow = int(row->Grow)](int64_t seconds) {
        constexpr int forGood = 1824;  // in days; longer times count as permanent
        const TimeSpan left = TimeSpan::FromSeconds(double(seconds));
        // 1824 days are still counted down, while 1825 show the permanent text.
        if (left.Days() > forGood) return GameItemUtil::GetLanguage("system_ui_auto_2478");
        return GameItemUtil::GetLanguageThenFormat("Recharge_ui_12", {left.Days(), left.Hours(), left.Minutes(), grow});
      }});
    }
    SetLanguageTextFormat(ui.ProgressConditionText, "Recharge_ui_11", {row->Deduction, Level()});
    SetText(ui.ReaminText, GetLanguageText("Recharge_ui_13"));
  }

  // ---- the VIP cards

  std::array<Ref<Rect>, 6> Cards() const {
    return {ui.YearButton, ui.SeasonButton, ui.MonthButton, ui.V3Button, ui.V2Button, ui.V1Button};
  }
  void ShowCards() {
    SetActive(ui.VIPInfo, false);
    SetActive(ui.VIPBought, true);
    // Counts down through the paid cards: the year is 3, the season 2 and the month 1, as in
    // `all`.
    int paid = 3;
    for (auto& price : {ui.YearPrice, ui.SeasonPrice, ui.MonthPrice})
      if (auto its = loader_->GetCardInfo(paid--)) SetText(price, its->Vipspend);
    const std::array marks = {ui.YearInt, ui.SeasonInt, ui.MonthInt, ui.V3Int, ui.V2Int, ui.V1Int};
    for (int i = 0; i < int(marks.size()); ++i) {
      if (!Cards()[size_t(i)]) continue;
      const Ref<Node> its = Cards()[size_t(i)]->node;
      const bool isChosen = i == card_ - 1, isHad = all[i].trial > 0 && player_->GetPropInt(all[i].state) == 2;
      SetActive({its, "select"}, isChosen);
      SetActive(marks[size_t(i)], isChosen);
      isChosen ? PlayUIEffect(hint, {its, "effect"}) : StopUIEffect(hint, {its, "effect"});
      SetActive({its, "receive"}, isHad);
      SetActive({its, "label"}, !isHad);
    }
    ShowCardPoints();
    // The panel can be opened with a number outside 1 to 6. No card is selected then, and there is
    // nothing more to show.
    if (card_ < 1 || card_ > 6) return;
    const Card& chosen = all[card_ - 1];
    SetActive(ui.BoughtButton, chosen.paid > 0);
    // The state 1 means that the trial can be received, and 2 that it has been. A paid card counts
    // as 2, which hides the button for receiving.
    const int state = chosen.trial > 0 ? player_->GetPropInt(chosen.state) : 2;
    SetActive(ui.ReceiveButton, state < 2);
    const int64_t ready = player_->Get(prop::FirstLoginTime) + 600'000;  // when the first card is ready
    const WidgetOf<Text> caption{ui.ReceiveButton->node, "label"};
    if (state == 0 && chosen.trial == 1 && ready > ServerTimeManager::GetServerTime())
      ShowTimeLeft(caption, ready, {.text = "text_new_add_0760", .over = "text_new_add_0761"});
    else {
      // The caption may still have a countdown from an earlier draw, which would overwrite the
      // text set below.
      StopTime(caption);
      SetText(caption, GetLanguageText(state == 1 ? "system_ui_auto_2810" : "text_new_add_0761"));
    }
    ShowPrivilegeInfo(chosen.level);
  }
  void ShowCardPoints() {  // the selected card has a red point while the gift of its level can be claimed
    const auto cards = Cards();
    for (size_t i = 0; i < cards.size(); ++i)
      if (cards[i])
        SetActive({cards[i]->node, "redPoint"}, int(i) == card_ - 1 && all[i].level == Level() && HasDayGift());
  }
  void ClickVipCard(int, Ref<Node> button) {
    const auto cards = Cards();
    // The click may come from a node inside a card, so this looks for the card that contains it.
    // The third card, at index 2, becomes number 3. If none contains it, the result is the end,
    // which is rejected below.
    const auto its = std::ranges::find_if(cards, [&](auto& each) { return each && button->IsBelow(each->node); });
    const int chosen = int(its - cards.begin()) + 1;
    if (its == cards.end() || chosen == card_) return;
    card_ = chosen;
    ShowCards();
  }
  void BecomeVip() {
    // A trial or a number without a card gives 0, and then no price is looked up and nothing is
    // bought.
    const int id = card_ < 1 || card_ > 6 ? 0 : all[card_ - 1].paid;
    if (id > 0 && !GameItemUtil::ifNeedPopupRecharge(loader_->GetCardInfo(id)->Vipspend, false)) Send(BuyVipCard{id});
  }
  void ReceiveVip() {
    if (card_ < 1 || card_ > 6) return;
    const Card& chosen = all[card_ - 1];
    const int state = chosen.trial > 0 ? player_->GetPropInt(chosen.state) : 2;
    // The button is also visible in the state 0, where a click does nothing.
    if (state == 1) Send(BeginVipTrial{chosen.trial});
  }

  // ---- privileges and gifts of a level

  bool HasDayGift() const {
    // Without a row for the player's level this is false, so no red point appears before the
    // record has one.
    auto gift = VipGiftsTaken::Find(player_, Level());
    return gift && gift->taken < 1;
  }
  void ShowLevelCell(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<VipLevelCell>()->ui;
    cell->node->name = std::to_string(index);  // content finds the cell by this name
    SetPhoto(its.image1, Format("yellow_{0}", {index + 1}));
    SetActive(its.SelectObj, index + 1 == CurrentSelectLevel_);
    SetText(its.LevelText, "");
    SetActive({cell->node, "redPoint"}, index + 1 == Level() && HasDayGift());
  }
  void OnClickVipLevel(int, Ref<Node> cell) { ShowPrivilegeInfo(ui.VipLevelScroll->GetIndex(cell) + 1); }
  void ShowTitle(int level) {
    // Neighbouring levels share a title: up to 3, 4 and 5, 6 and 7, then 8 and 9 with one each.
    // Level 7 gives 100003.
    const int title = level < 4 ? 100001 : level < 6 ? 100002 : level < 8 ? 100003 : level == 8 ? 100004 : 100005;
    const auto row = ConfigManager::Get<TitleMainCfgLoader>()->GetConfig(title);
    SetPhoto(ui.VipTitle, row ? row->TitlePhoto : "");
    const auto ofCard = ConfigManager::Get<TitleMainCfgLoader>()->GetConfig(card_ == 1 ? 100002 : 100001);
    SetPhoto(ui.VipCardTitle, ofCard ? ofCard->TitlePhoto : "");
    SetPhoto(ui.VIPLevelPrivilegeImg, Format("badge_{0}", {level}));
  }
  // Selects a level for viewing, which needn't be the player's own. Each privilege row must have
  // an entry for it, so ShowOwn limits the level to 9 before it calls this.
  void ShowPrivilegeInfo(int level) {
    CurrentSelectLevel_ = level;
    ShowTitle(level);
    std::vector<const VipPrivilegeCfg*> all;
    for (const VipPrivilegeCfg& row : loader_->GetAllPrivileges()) {
      const std::string& value = row.Privileges.at(level);
      // Row 0 is written to text fields of its own. The other rows go into the list, unless their
      // value for this level is empty.
      if (row.ID == 0)
        for (const auto& text : {ui.PrivilegeFightingText, ui.PrivilegeFightingShowText})
          SetText(text, GameItemUtil::GetLanguageThenFormat(row.Language, {value}));
      else if (!value.empty()) all.push_back(&row);
    }
    // Moves the highlighted privileges to the top and keeps the table's order within both groups:
    // if only the third of three is highlighted, the order is 3, 1, 2.
    std::ranges::stable_partition(all, [&](auto* row) { return row->PrivilegeShowFlag.at(level) == 1; });
    privileges_.Open(all);
    if (ui.PrivilegeShowScroll) privilegesOfCard_.Open(all);
    ui.VipLevelScroll->ResumeInPlace(levels);
    SetGiftBagInfo();
  }
  void ShowPrivilegeCell(Ref<LoopViewPoolCell> cell, const VipPrivilegeCfg* const& privilege) {
    const VipPrivilegeCfg& row = *privilege;
    std::string value = row.Privileges.at(CurrentSelectLevel_);
    // These privileges are shown as whole percentages, so "12.5" becomes "12%".
    if (row.ID == 7 || row.ID == 8 || row.ID == 18 || row.ID == 21)
      value = std::to_string(int(ParseDouble(value))) + "%";
    const std::string text = GameItemUtil::GetLanguageThenFormat(row.Language, {value});
    const bool isPride = row.PrivilegeShowFlag.at(CurrentSelectLevel_) == 1 && Level() > 0;
    SetText(cell.As<VipPrivilegeCell>()->ui.PrivilegeText, isPride ? "<color=#008000>" + text + "</color>" : text);
  }

  // Fills in the gift of the selected level on both pages, whichever of them is visible. A level
  // without a gift leaves the widgets as they were.
  void SetGiftBagInfo() {
    auto gift = ConfigManager::Get<VipGiftCfgLoader>()->GetConfig(CurrentSelectLevel_);
    if (!gift) return;
    for (const auto& name : {ui.GiftBagName, ui.GiftBagNameNoVIP})
      SetLanguageTextFormat(name, "ui_text_vipgift", {CurrentSelectLevel_});
    SetLanguageTextFormat(ui.GiftBagPrice, "ui_text_price", {gift->PriceShow});
    for (const auto& items : {ui.GiftBagItemContent, ui.GiftBagItemContentNoVIP})
      ShowGiftItems(items, gift->OnceGiftItems);
    for (const auto& price : {ui.GiftBagBuy, ui.GiftBagBuyNoVIP}) SetText(price, gift->PriceBuy);
    // The buttons stay unchanged until the server sends that level.
    if (const auto its = VipGiftsBought::Find(player_, CurrentSelectLevel_))
      SetGrey(ui.GiftBagBuyBtn, its->bought > 0 || Level() < CurrentSelectLevel_);
    if (!VipGiftsTaken::Has(player_, CurrentSelectLevel_)) return;
    // The daily gift belongs to the player's own level, so the button turns grey while another
    // level is selected.
    const bool isReady = CurrentSelectLevel_ == Level() && HasDayGift();
    for (const auto& its : {ui.DayGiftBagGetBtn, ui.DayGiftBagGetBtnNoVIP}) {
      if (!its) continue;
      const Ref<Node> button = its->node;
      SetGrey(its, !isReady);
      SetActive({button, "redPoint"}, isReady);
      isReady ? PlayUIEffect(hint, {button, "effect"}) : StopUIEffect(hint, {button, "effect"});
    }
  }

  void ItemClick(int, Ref<Node> icon) {
    const auto gift = ConfigManager::Get<VipGiftCfgLoader>()->GetConfig(CurrentSelectLevel_);
    // A negative key would turn into a huge index here, so the one comparison below rejects it
    // too.
    const auto index = size_t(KeyOf(icon));
    if (gift && index < gift->OnceGiftItems.size()) TipsUtil::OnlyShowTipsByID(gift->OnceGiftItems[index].ItemID);
  }
  void ClickGiftBagBuyBtn(int, Ref<Node> button) {
    // SetGiftBagInfo greys the button when the gift has been bought or the player's level is too
    // low. This check keeps such a click from sending a request.
    if (IsGrey(button)) return;
    Send(BuyVipGift{CurrentSelectLevel_});
  }
  void Recharge() { CallPanel("RechargeSelectUIPanel", "SelectRecharge"); }
  void Renew() { OpenPanel("RenewRecommendPanel"); }
};
REGISTER(VIPMainUIPanel);
