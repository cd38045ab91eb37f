/*
 * Puts the offers of several activities into one row and lets the player buy them. OnStart
 * collects the offers, follows their activities and opens the row, whose cells
 * TimeLimitShopShowHandeler fills. After that, a changed part renews its own cell, a change of
 * gold shows the row again, and OnLateUpdate rewrites the time left. UnRegister ends what OnStart
 * began to follow.
 */
#include "core/texts/numbers.h"
#include "records/player_records.h"
#include "services/activities/followed_activity.h"
#include "services/activities/limited_offer.h"
#include "tables/named.h"
#include "things/things.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

struct TimeLimitShopCellManifest {
  WIDGET(Text, itemOrigial);
  WIDGET(Text, itemDiscount);
  WIDGET(Rect, item);
  WIDGET(Text, name);
  WIDGET(Image, buyBtnImage);
  WIDGET(Rect, getImage);
};
class TimeLimitShopCell : public CellOf<TimeLimitShopCellManifest> {};
REGISTER(TimeLimitShopCell);

struct TimeLimitShopPanelManifest {
  WIDGET(LoopHorizontalScrollView, m_LHSV, TimeLimitShopCell);
};

// Items for gold, on sale for some days. Shows all of them in one row.
class TimeLimitShopPanel : public UIBase {
  HANDLER(OnClickExchange);
  HANDLER(OnClickItemButton);
  HANDLER(OnExitBtnClick);

  TimeLimitShopPanelManifest ui;
  ListRows<LimitedOffer, &LimitedOffer::part> offers_;
  // A deque leaves its elements in place when it grows at the end, so an entry that has begun to
  // follow keeps its address while others are added. A vector could move it.
  std::deque<FollowedActivity> followed_;

  void Init() override {
    ReadManifest(ui);
    offers_.Use(ui.m_LHSV, {this, &TimeLimitShopPanel::TimeLimitShopShowHandeler});
  }
  void OnStart() override {
    auto offers = LimitedOffers(ActivityPos::TimeLimitShop);
    // Several offers can belong to one activity. The set makes sure it is followed once: offers of
    // the activities 5, 5 and 7 give two entries in followed_.
    std::set<int> activities;
    for (const LimitedOffer& offer : offers) activities.insert(offer.part->ActivityID);
    for (int activity : activities)
      followed_.emplace_back().Begin(activity, {this, &TimeLimitShopPanel::UpdateCallBack});
    // This gives the offers away, so it has to come after the loop that reads them.
    offers_.Open(std::move(offers));
  }
  void Register() override {
    Listen(MainPlayer(), prop::GoldCoin, {this, [this] { offers_.Show(); }});  // "Buy" is grey without enough gold
  }
  void UnRegister() override {
    for (auto& activity : followed_) activity.Stop();
    followed_.clear();
  }
  void UpdateCallBack(ActivityUpdateType change, Ref<INewActvity> part, int) {
    if (change != ActivityUpdateType::Update || !node->IsActive()) return;
    const auto& all = offers_.Rows();
    // Rows are compared by their part alone. A part that isn't for sale here is not found, and
    // nothing changes.
    const auto place = std::ranges::find(all, part, &LimitedOffer::part);
    if (place != all.end()) ui.m_LHSV->Change(int(place - all.begin()));
  }

  void OnLateUpdate() override {
    // Cells that hold no offer at the moment are skipped.
    for (auto& cell : ui.m_LHSV->content->node->Children())
      if (const LimitedOffer* offer = offers_.At(cell)) ShowTime(cell, offer->part->ActivityID);
  }
  static void ShowTime(const Ref<Node>& cell, int activity) {
    const int left = GameItemUtil::GetRemainTimeByActID(activity);
    SetText({cell, "timelimit/Time"}, GameItemUtil::TimeFloatParseString(float(left)));
  }
  void TimeLimitShopShowHandeler(Ref<LoopViewPoolCell> cell, const LimitedOffer& offer) {
    const auto& [part, row] = offer;
    const auto& its = cell.As<TimeLimitShopCell>()->ui;
    // Entry 0 is what the player pays, entry 1 the original price, which is just displayed. With
    // 60 and 100, a player who has 59 gold sees a grey button, and one with 60 can buy.
    const int price = row->limiteShopPrice.Number(0);
    cell->node->name = std::to_string(part->ActivityKey);
    ShowTime(cell->node, part->ActivityID);
    SetText(its.itemDiscount, price);
    SetText(its.itemOrigial, row->limiteShopPrice.Number(1));
    // A cell has room for one thing, so it shows the first of those meant for this player.
    if (const auto goods = ForPlayer(row->itemInfoList); !goods.empty()) {
      const auto& [thing, count, sex] = goods.front();
      its.item->node->name = std::to_string(thing);
      ShowReward(its.item->node, thing,
          thing == Named::Silver ? GameItemUtil::FormatMoneyToString(count, 0) : std::to_string(count));
      SetText(its.name, GameItemUtil::GetItemName(thing));
    }
    // The two images exclude each other, and a part with any other status shows neither.
    SetActive(its.buyBtnImage, part->Status == NewActivityStatus::Suc);
    SetActive(its.getImage, part->Status == NewActivityStatus::Completed);
    SetGrey(its.buyBtnImage, MainPlayer()->GetPropLong(prop::GoldCoin) < price);
  }

  // The grey look set by TimeLimitShopShowHandeler also serves as the check for gold: a press on a
  // grey button asks for nothing. The activity is taken from the offer, since neighbours in the
  // row can belong to different ones.
  void OnClickExchange(int, Ref<Node> button) {
    const LimitedOffer* offer = offers_.At(button);
    if (offer && !IsGrey(button))
      NewActivityManage::GetNewActivityGift(offer->part->ActivityID, offer->part->ActivityKey);
  }
  void OnClickItemButton(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }
  void OnExitBtnClick() { Close(); }
};
REGISTER(TimeLimitShopPanel);
