/*
 * Shows what the player can buy for season coins and hands the chosen offer to the purchase panel.
 * ShowAll copies the player's goods into a map by place; the list then asks for its cells by
 * index, and At turns an index into a place. A tap changes the choice, from which both the
 * selected cell and the details are drawn. The purchase itself is completed elsewhere: when a
 * value in the goods' records changes, ShowAll runs again and draws the new counts.
 */
#include "features/season_pass/season_pass.h"
#include "kits/shop/season_goods.h"
#include "things/things.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/openings/shop.h"
#include "ui/widgets/node_looks.h"

struct TongxingzhengExchangeUIPanelCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, index);  // how often the player has bought it, and the limit
  WIDGET(SImage, Icon);
};
class TongxingzhengExchangeUIPanelItem : public CellOf<TongxingzhengExchangeUIPanelCellManifest> {
 public:
  FIELD(Ref<TriggerListener>, triggerListener);  // if none, the one of the cell's node
};
REGISTER(TongxingzhengExchangeUIPanelItem);

struct TongxingzhengExchangeUIPanelManifest {
  WIDGET(LoopVerticalScrollView, itemsLHSV, TongxingzhengExchangeUIPanelItem);
  WIDGET(Text, Exp);
  WIDGET(Slider, Slider_);
  WIDGET(Text, Week);  // the season's number
  WIDGET(Text, EndTime);
  WIDGET(SImage, Image);
  WIDGET(SImage, Image1);
  WIDGET(SImage, Image2);
  WIDGET(SImage, Image3);
  WIDGET(SImage, Image4);
  WIDGET(TriggerListener, buttonExp);
  WIDGET(TriggerListener, buttonLivel);
  WIDGET(TriggerListener, buttonBuy);
  WIDGET(Rect, showbutton);  // the button's picture, if that is a separate node
  WIDGET(SImage, showImage);
  WIDGET(Text, showtext);
  WIDGET(Text, showDoes);
  WIDGET(Text, showCapital_value);
};

// The shop for season coins.
class TongxingzhengExchangeUIPanel : public UIBase {
  TongxingzhengExchangeUIPanelManifest ui;
  // With 0 the bar stays empty until a row for the player's level has been read. The default would
  // be 2000.
  SeasonPass::Progress progress_{.UpgradeExp = 0};
  std::map<int, SeasonGoods> season_card_shop_recs_;  // by their places, from 1 on
  // An index in the list, not a place: 0 means the goods at place 1.
  int chosen_ = 0;

  void Init() override {
    ReadManifest(ui);
    ui.itemsLHSV->SetHandler({this, &TongxingzhengExchangeUIPanel::OnItemShowHandle});
    SetBtnClick(ui.buttonExp,
        {this, [] { OpenPanel("TongxingzhengSelectUIPanel", UILAYER::NORMAL, {"TongxingzhengTaskUIPanel"}); }});
    SetBtnClick(ui.buttonLivel, {this, [] { OpenPanel("TongxingzhengGetLevelUIPanel"); }});
  }
  void OnStart() override {
    // Reset before ShowAll, which ends with the details of this choice.
    chosen_ = 0;
    ui.itemsLHSV->ClearCells();
    ShowAll();
  }
  void ShowAll() {
    progress_.Read();
    progress_.Show(ui.Exp, ui.Slider_, SeasonPass::Lit(progress_.Exp));
    SeasonPass::SetLivel(progress_.Level, ui);
    SetText(ui.Week, SeasonPass::SeasonText(progress_.Season));
    // Emptied first, or goods that are no longer in the player's records would stay in the map.
    season_card_shop_recs_.clear();
    for (const SeasonGoods& row : SeasonGoods::Of(MainPlayer())) season_card_shop_recs_[row.place] = row;
    // The number of goods is also the number of cells, so the places have to run from 1 without a
    // gap. With places 1, 2 and 4, the third cell would look for place 3 and not be filled.
    ui.itemsLHSV->ResumeInPlace(int(season_card_shop_recs_.size()));
    SetBuyInfo(chosen_);
    SetText(ui.EndTime, SeasonPass::EndTime(SeasonPass::Number("SeasonCardDay")));
  }
  void Register() override {
    Listen<SeasonGoods>(MainPlayer(),
        {this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
      if (change == NetObjectRecordChangeTypes::SetValue) ShowAll();  // the next purchase is for the same item
    }});
  }

  // Returns null if no goods have this place, and the callers then leave everything as it is. The
  // pointer leads into the map, so it is valid only until ShowAll empties the map.
  const SeasonGoods* At(int index) const {
    const auto found = season_card_shop_recs_.find(index + 1);
    return found == season_card_shop_recs_.end() ? nullptr : &found->second;
  }
  void OnItemShowHandle(Ref<LoopViewPoolCell> cell, int index) {
    constexpr int ofWeek = 1;
    const SeasonGoods* goods = At(index);
    if (!goods) return;
    auto& its = cell.As<TongxingzhengExchangeUIPanelItem>()->ui;
    SetText(its.index,
        GameItemUtil::GetLanguageThenFormat(
            goods->limitType == ofWeek ? "TongxingzhengJiangliUIPanel_38" : "TongxingzhengJiangliUIPanel_39",
            {goods->bought, goods->most}));
    SetText(its.name, Format("{0}*{1}", {SeasonPass::NameOf(goods->item), goods->count}));
    SetPhoto(its.Icon, FindLook(goods->item).photo);
    cell->node->name = std::to_string(index);
    Ref<TriggerListener> button = cell.As<TongxingzhengExchangeUIPanelItem>()->triggerListener;
    if (!button) button = ButtonOn(cell->node);
    SetSelected(button, index == chosen_);
    button->AddEventListener(PointerKind::Click, {this, [this, index] {
      // Set before the refresh, because a cell compares its index with this value to know if it is
      // selected.
      chosen_ = index;
      ui.itemsLHSV->Refresh();
      SetBuyInfo(index);
    }});
  }
  void SetBuyInfo(int index) {
    const SeasonGoods* goods = At(index);
    if (!goods) return;
    SetText(ui.showtext, SeasonPass::NameOf(goods->item));
    SetPhoto(ui.showImage, FindLook(goods->item).photo);
    SetText(ui.showDoes, SeasonPass::TextAbout(goods->item));
    SetText(ui.showCapital_value, goods->price);
    SeasonPass::ToFirstLine(ui.showDoes);
    // Coins equal to the price are enough. With a limit of 5, the button is usable after four
    // purchases but not after five.
    const bool canBuy = SeasonPass::Number("OrderCoin") >= goods->price && goods->bought < goods->most;
    SeasonPass::SetUsable(ui.buttonBuy, canBuy);
    SetGrey(ui.showbutton, !canBuy);
    // The click gets a copy of the goods, since ShowAll may have emptied the map by then.
    ui.buttonBuy->AddEventListener(PointerKind::Click, {this, [offer = *goods] { Exchange(offer); }});
  }
  // Compares the coins again at the click, because a change of the coins alone doesn't redraw the
  // panel.
  static void Exchange(const SeasonGoods& its) {
    if (SeasonPass::Number("OrderCoin") < its.price) return;
    // The values are given by position, so their order has to match the fields of the record.
    const season_card_shop_rec offer{
        its.goods, its.item, its.count, its.price, its.place, its.limitType, its.bought, its.most};
    OpenPanel(BuyThing{.of = BuyThing::SeasonCoins, .offer = New<Box<season_card_shop_rec>>(offer)});
  }
};
REGISTER(TongxingzhengExchangeUIPanel);
