/*
 * Sells the premium pass and single levels for gold, and previews the best rewards. Both sales
 * compare the gold with the price at the moment of buying, then either open the recharge panel or
 * send a request. They don't change the player's data themselves; the panels react when the
 * properties change. In the panel for levels, each change of the number goes through Show, which
 * also sets the price that the purchase checks.
 */
#include "features/season_pass/season_pass.h"
#include "platform/scene/scene.h"
#include "platform/widgets/scroll_rect.h"
#include "things/things.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/look/narrow_layout.h"

using GameItemUtil::GetLanguageThenFormat;

struct TongxingzhengBuyUIPanelManifest {
  WIDGET(TriggerListener, tab1);
  WIDGET(TriggerListener, tab2);
  WIDGET(TriggerListener, add);  // opens the purchase of gold
  WIDGET(TriggerListener, closeBtn);
  WIDGET(Text, text);
  WIDGET(Text, text1);
  WIDGET(SImage, icon1);
  WIDGET(SImage, icon2);
};

// Sells the premium pass of rewards. There are two offers; the second one has a larger gift.
class TongxingzhengBuyUIPanel : public UIBase {
  TongxingzhengBuyUIPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.add, {this, [] { SeasonPass::OpenRecharge(); }});
    SetBtnClick(ui.closeBtn, {this, [this] { Close(); }});
    SetBtnClick(ui.tab1, {this, [this] { Buy(1, "TongxingzhengJiangliUIPanel_42"); }});
    SetBtnClick(ui.tab2, {this, [this] { Buy(2, "TongxingzhengJiangliUIPanel_43"); }});
  }
  void OnStart() override {
    SetText(ui.text, SeasonPass::Rules()->CardPrice(1));
    SetText(ui.text1, SeasonPass::Rules()->CardPrice(2));
    for (auto& button : {ui.tab1, ui.tab2}) SetGrey(button, SeasonPass::IsSenior());
    SetPhoto(ui.icon1, GiftPhoto(1));
    SetPhoto(ui.icon2, GiftPhoto(2));
  }
  void Register() override {
    // A finished purchase changes this property, so Buy doesn't have to close the panel.
    Listen(MainPlayer(), prop::SeasonCardBuyState, {this, [this] { Close(); }});
  }
  // The gift's text is a list with commas, and its first entry is the thing whose picture is
  // shown.
  static std::string GiftPhoto(int offer) {
    return FindLook(ParseInt(Split(SeasonPass::Rules()->CardGift(offer), ',')[0])).photo;
  }
  // Asks first, and compares the gold only in the callback, so gold that arrives while the
  // question is open counts. Gold equal to the price is enough. The callback runs after this
  // method has returned, so it holds copies of the offer and the price.
  void Buy(int offer, const char* question) {
    LogInfo(Format("OnClickBuy{0}", {offer}));
    const std::string price = SeasonPass::Rules()->CardPrice(offer);
    const auto buy = [offer, price] {
      if (CountOf(CapitalType::Gold) < ParseInt(price)) SeasonPass::OpenRecharge();
      else Send(BuySeasonPass{offer});
    };
    GameItemUtil::CommonMessage({this, buy}, {}, GetLanguageThenFormat(question, {price}));
  }
};
REGISTER(TongxingzhengBuyUIPanel);

class TongxingzhengGetLevelUIPanelItem : public LoopViewPoolCell {
 public:
  FIELD(Ref<Node>, item);
};
REGISTER(TongxingzhengGetLevelUIPanelItem);

struct TongxingzhengGetLevelUIPanelManifest {
  WIDGET(Slider, slider);
  WIDGET(TriggerListener, Add);
  WIDGET(TriggerListener, Remove);
  WIDGET(TriggerListener, Buy);
  WIDGET(TriggerListener, closeBtn);
  WIDGET(Text, text);   // the number of different rewards on the way
  WIDGET(Text, text1);  // the number of levels, and the level that the player would reach
  WIDGET(Text, text3);  // the price without the discount; `text4`: with it
  WIDGET(Text, text4);
  WIDGET(Text, text5);  // the price if there is no discount
  WIDGET(LoopVerticalScrollView, itemsLHSV, TongxingzhengGetLevelUIPanelItem);
};

// Sells levels for gold, and shows their rewards.
class TongxingzhengGetLevelUIPanel : public UIBase {
  HANDLER(Show);
  TongxingzhengGetLevelUIPanelManifest ui;
  ListRows<ThingCount> item_;
  // `Prize_` is a price in gold, not a reward: Show sets it for the chosen number of levels, and
  // OnClickBuy checks it. Choose sets the other two, on which the slider's range depends.
  int Level_ = 0, MaxLevel_ = 0, Prize_ = 0;

  void Init() override {
    ReadManifest(ui);
    item_.Use(ui.itemsLHSV, {this, &TongxingzhengGetLevelUIPanel::OnItemShowHandle});
    SetBtnClick(ui.closeBtn, {this, [this] { Close(); }});
    SetBtnClick(ui.Buy, {this, &TongxingzhengGetLevelUIPanel::OnClickBuy});
    // Stops at the number of levels that are left: at level 95 of 100 it goes up to 5. The slider
    // is set silently, so Show has to be called here.
    SetBtnClick(ui.Add, {this, [this] {
      if (ui.slider->value < float(MaxLevel_ - Level_)) ui.slider->SetSilently(ui.slider->value + 1);
      Show(ui.slider->value);
    }});
    // Doesn't go below 1 by itself. A slider that stands at 0 stays there.
    SetBtnClick(ui.Remove, {this, [this] {
      if (ui.slider->value > 1) ui.slider->SetSilently(ui.slider->value - 1);
      Show(ui.slider->value);
    }});
  }
  void OnStart() override {
    constexpr int atFirst = 5;
    Choose(atFirst);
  }
  void Register() override {  // the level can also rise while the player chooses
    Listen(MainPlayer(), prop::SeasonCardLevel, {this, [this] { Choose(int(ui.slider->value)); }});
  }

  // Starts again from the player's current level and keeps the wanted number as far as levels are
  // left. At level 97 of 100, a wish for 5 becomes 3.
  void Choose(int levels) {
    Level_ = SeasonPass::Number("SeasonCardLevel");
    MaxLevel_ = SeasonPass::Rules()->Number("MaxLevel");
    const int most = MaxLevel_ - Level_;
    // The range comes before the value, so that the value is set within the new limits.
    ui.slider->maxValue = float(most);
    ui.slider->SetSilently(float(most > 1 ? std::min(levels, most) : 0));
    Show(ui.slider->value);
    // Comes after Show, which sets the same button by the slider's value. With no level left, the
    // button has to be off in any case.
    if (most == 0) SeasonPass::SetUsable(ui.Buy, false);
  }

  // Draws everything that depends on the number of levels. A fraction from the slider is cut off,
  // so 3.7 counts as 3.
  void Show(float levels) {
    const int n = int(levels);
    SetText(ui.text1, GetLanguageThenFormat("TongxingzhengJiangliUIPanel_26", {n, Level_ + n}));
    Things prizes;
    // Takes the rows above the current level up to the target: at level 12 with 3 levels, these
    // are 13, 14 and 15. The rewards of both rows are added, whether or not the player has the
    // premium pass.
    for (auto& row : ConfigManager::Get<SeasonCardMainCfgLoader>()->GetInfo(SeasonPass::Number("Season")))
      if (row->Level > Level_ && row->Level <= Level_ + n)
        for (const std::string& prize : {row->GoldPrize, row->SilverPrize})
          for (const SeasonPass::Prize& each : SeasonPass::PrizesIn(prize))
            prizes.Add(ThingCount(each.thing, ParseInt(each.count)));
    SetText(ui.text, GetLanguageThenFormat("TongxingzhengJiangliUIPanel_25", {Level_ + n, int(prizes.size())}));
    const auto rules = SeasonPass::Rules();
    // With a discount, the full and the reduced price appear together. Without one, `text5` alone
    // shows the price, and it stays empty for a price of 0.
    const bool isCheaper = rules->Discount(n).has_value();
    Prize_ = rules->LevelPrice(n);
    for (auto& text : {ui.text3, ui.text4}) SetActive(text, isCheaper);
    SetActive(ui.text5, !isCheaper);
    SetText(ui.text3, rules->FullPrice(n));
    SetText(ui.text4, Prize_);
    SetText(ui.text5, Prize_ == 0 ? Variant("") : Variant(Prize_));
    SeasonPass::SetUsable(ui.Buy, n != 0);
    item_.Open(prizes);
  }
  void OnItemShowHandle(Ref<LoopViewPoolCell> cell, const ThingCount& prize) {
    const Ref<Node> slot = cell.As<TongxingzhengGetLevelUIPanelItem>()->item;
    slot->SetLocalScale({0.8f, 0.8f, 1});
    ShowReward(slot, prize.thing, std::to_string(prize.count));
    TriggerListener::Get(slot)->AddEventListener(
        PointerKind::Click, {this, [thing = prize.thing] { TipsUtil::OnlyShowTipsByID(thing); }});
  }
  // Relies on the price from the last call of Show. The request contains the number of levels but
  // no price, and the panel closes without waiting for an answer. If there is too little gold,
  // nothing is sent and this method doesn't close the panel.
  void OnClickBuy() {
    if (CountOf(CapitalType::Gold) < Prize_) return SeasonPass::OpenRecharge();
    Send(BuySeasonLevels{int(ui.slider->value)});
    Close();
  }
};
REGISTER(TongxingzhengGetLevelUIPanel);

struct TongxingzhengPreviewUIPanelManifest {
  WIDGET(Rect, items1);
  WIDGET(Rect, items2);
  WIDGET(Rect, obj);  // the template for a reward
  WIDGET(Text, TextObj);
  WIDGET(TriggerListener, button1);
  WIDGET(TriggerListener, closeBtn);
};

// The best rewards of both rows.
class TongxingzhengPreviewUIPanel : public UIBase {
  TongxingzhengPreviewUIPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.button1, {this, [] { OpenPanel("TongxingzhengBuyUIPanel"); }});
    SetBtnClick(ui.closeBtn, {this, [this] { Close(); }});
  }
  void OnStart() override {
    SetActive(ui.TextObj, true);
    ShowPrizes(ui.items1->node, "SilverOrderShow");
    ShowPrizes(ui.items2->node, "GoldOrderShow");
    SeasonPass::SetUsable(ui.button1, !SeasonPass::IsSenior());
    // Done after both rows have been filled. The second axis goes to 1, the same end that
    // ToFirstLine uses for the beginning.
    if (Ref<ScrollRect> around = node->GetBelow<ScrollRect>()) {
      around->SetNormalizedPosition(0, 0);
      around->SetNormalizedPosition(1, 1);
    }
  }
  void ShowPrizes(const Ref<Node>& row, const char* setting) {
    // Goes through a copy of the children, because destroying one changes the row's own list.
    for (const Ref<Node>& child : std::vector(row->Children())) Scene::DestroyNow(child);
    std::vector<int> shown;
    // Kept in a variable, because the entries are views into this text and need it until the loop
    // ends.
    const std::string list = SeasonPass::Rules()->Text(setting);
    for (std::string_view entry : SplitList(list, ',')) {
      const int thing = ParseInt(entry);
      // A thing that is listed twice appears once, at its first place: "5,7,5" gives 5 and 7.
      if (std::ranges::count(shown, thing)) continue;
      shown.push_back(thing);
      const Ref<Node> slot = NarrowLayout::CopyInto(row, ui.obj->node);
      slot->SetLocalScale(Vec3(0.8f));
      // The setting lists things without amounts, so a placeholder is passed here and the number
      // is hidden afterwards.
      ShowReward(slot, thing, "0");
      SetActive({slot, "value"}, false);
      TriggerListener::Get(slot)->AddEventListener(
          PointerKind::Click, {this, [thing] { TipsUtil::OnlyShowTipsByID(thing); }});
    }
  }
};
REGISTER(TongxingzhengPreviewUIPanel);
