/*
 * Shows a pool of possible items beside the items that the player has found, and sells both new
 * looks and the found items. GetTimeLimitList starts it: it stores the activity's ID, fills the
 * pool, shows the time left and then builds the found items. Clicks send requests and change
 * nothing on the panel themselves. The display follows the player's RareOffers and
 * RareItemBuyNumber, whose changes call OpenChatPanel and ShowSilverCoin. The activity ID is
 * handed to each slot, because a purchase must name it too.
 */
#include "base/log.h"
#include "net/network_manager.h"
#include "properties/draws.h"
#include "records/rare_offers.h"
#include "services/activities/new_activity_manage.h"
#include "tables/activity_deals.h"
#include "tables/rare_items.h"
#include "things/things.h"
#include "ui/effects/play_effect_by_color.h"
#include "ui/items/consume_helper.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

// Shows an item in the third child of `around`, with its name beside it.
static void InitRewardUI(const Ref<Node>& around, int thing, int count) {
  constexpr int place = 2;
  ShowReward(around->Child(place), thing, std::to_string(count));
  // An item without a photo keeps whatever name text was there before. A colour of 0 is raised to
  // 1.
  if (const ItemLook look = FindLook(thing); !look.photo.empty())
    SetTextForColor({around, "name"}, GameItemUtil::GetLanguage(Format("name_{0}", {thing})), std::max(1, look.color));
}

class LinglongPanelCell : public LoopViewPoolCell {
 public:
  // Set by LinglongPanel::OnItemShowHandle whenever the cell is given a row. It is 0 until then,
  // and clicks are ignored.
  int Configid = 0;

 private:
  HANDLER(Buy);
  // Buys nothing: it opens the tips of the row's item.
  void Buy() {
    if (Configid != 0) TipsUtil::OnlyShowTipsByID(Configid);
  }
};
REGISTER(LinglongPanelCell);

// An item that the player has found, and can buy once.
class LinglongPanelItem : public Component {
 public:
  FIELD(Ref<TriggerListener>, ItemListener);
  FIELD(Ref<TriggerListener>, BtnListener);
  FIELD(Ref<Text>, Ptize);  // the price
  FIELD(Ref<Text>, num);
  FIELD(Ref<Node>, obj);  // shown if the item is rare

  // Runs again whenever the offers change. It keeps a copy of the offer, which the click handlers
  // from OnCreate read later.
  void Show(int activity, const RareOffers& offer) {
    offer_ = offer;
    activity_ = activity;
    InitRewardUI(node, offer.item, offer.count);
    TransformUtil::PlayEffectByColor(node->FindChild("effect"), FindGoodsLook(offer.item).color);
    SetText(Ptize, offer.price);
    SetText(num, offer.count);
    SetActive(BtnListener, offer.bought == 0);
    SetActive(obj, offer.rare == 1);
  }

 protected:
  // The handlers are set once and read `offer_` at the time of the click, so Show needn't set them
  // again.
  void OnCreate() override {
    SetBtnClick(ItemListener, {this, [this] {
      if (offer_.item != 0) TipsUtil::OnlyShowTipsByID(offer_.item);
    }});
    SetBtnClick(BtnListener, {this, [this] {
      // The gold check comes last, so it isn't made for an item that is already bought or a slot
      // without an offer. The button stays visible until Show receives an offer with `bought` set.
      if (offer_.bought == 0 && offer_.offer != 0 && !GameItemUtil::ifNeedPopupRecharge(offer_.price, false))
        Send(BuyRareOffer{.activity = activity_, .offer = offer_.offer});
    }});
  }

 private:
  RareOffers offer_;
  int activity_ = 0;
};
REGISTER(LinglongPanelItem);

struct LinglongPanelManifest {
  WIDGET(LoopVerticalScrollView, itemsLHSV, LinglongPanelCell);  // the possible contents
  WIDGET(TriggerListener, Oncebtn);
  WIDGET(TriggerListener, Tentimesbtn);
  WIDGET(Text, Time);
  WIDGET(Text, Gold);  // the price of a look
  WIDGET(Text, RefreshCount);
};

// The trader's chest. The player pays for a look into it, which shows some items. Each can be bought once.
class LinglongPanel : public UIBase {
  OPERATION(GetTimeLimitList);
  HANDLER(BuyOne);
  HANDLER(BuyTen);
  HANDLER(OnExitBtnClick);
  FIELD(Ref<Node>, RootTransform);  // contains a slot for each found item

  LinglongPanelManifest ui;
  ListRows<int> pool_;  // item IDs
  // Goes into every request of this panel. It has this value until GetTimeLimitList is called.
  int actID_ = 10101;
  const Ref<RareItemCfgLoader> prices_ = ConfigManager::Get<RareItemCfgLoader>();

  void Init() override {
    LogInfo("LinglongPanel init" + std::to_string(actID_));
    ReadManifest(ui);
    pool_.Use(ui.itemsLHSV, {this, &LinglongPanel::OnItemShowHandle});
  }
  void Register() override {
    Listen<RareOffers>(MainPlayer(), {this, &LinglongPanel::OpenChatPanel});
    Listen(MainPlayer(), prop::RareItemBuyNumber, {this, &LinglongPanel::ShowSilverCoin});
  }

  // `actID_` must be set first, because SetTime and OpenChatPanel read it. An activity without
  // rows leaves the earlier content in place.
  void GetTimeLimitList(int activity) {
    LogInfo("GetTimeLimitList" + std::to_string(activity));
    actID_ = activity;
    const auto table = FindActivity<activity_template_101Loader>(activity);
    if (!table || table->GetActivityRows().empty()) return;
    std::vector<int> things;
    // Rows marked as rare are listed for every profession, the others just for the player's own.
    for (auto& [id, row] : table->GetActivityRows())
      if (row->rare == 1 || row->GetProf() == MainPlayer()->Get(prop::Prof)) things.push_back(row->Configid());
    pool_.Open(std::move(things));
    const auto parts = NewActivityManage::GetSubActivityInfoS(activity);
    if (!parts || parts->empty()) return;
    SetTime(*parts->front());
    OpenChatPanel();
  }
  void OnItemShowHandle(Ref<LoopViewPoolCell> cell, const int& thing) {
    cell.As<LinglongPanelCell>()->Configid = thing;
    InitRewardUI(cell->node, thing, 1);
  }

  // Shows the time left. The server can replace the activity's usual time by a first day and a number of days.
  void SetTime(const INewActvity& first) {
    TimeLook look{.form = TimeForm::Parts, .text = "activity_Cumulative_04", .ticks = true, .onOver = {this, [this] {
      SetActive(ui.Time, false);
    }}};
    std::optional<DateTime> end;
    if (first.Status == NewActivityStatus::Suc) {
      // `Cur_step` holds the first day and `Total_step` the number of days. A start on 1 May at
      // 00:00 with 7 days ends on 8 May at 00:00.
      end = ServerTimeManager::ConvertDoubleToDateTime(first.Cur_step) + TimeSpan::FromDays(first.Total_step);
      look.write = DaysAndHours;
    } else if (first.Status == NewActivityStatus::Init) {
      const auto open = INewActvity::GetOpenInfo(actID_);
      if (!open) return;
      end = open->endTime;
    }
    // For a status other than the two above, `end` is empty and the text is hidden, as it is after
    // the end.
    const bool isOn = end && ServerTimeManager::GetCurrDateTime() < *end;
    SetActive(ui.Time, isOn);
    if (isOn) ShowTimeLeft(ui.Time, *end, look);
  }

  void OpenChatPanel() {
    const auto offers = RareOffers::Of(MainPlayer());
    for (int i = 0; auto& place : ShowChildren(RootTransform, offers.Count())) {
      const Ref<LinglongPanelItem> item = place->Get<LinglongPanelItem>();
      if (item) item->Show(actID_, offers[i]);
      // Also counts a child without a LinglongPanelItem, so that the third child still gets the
      // third offer.
      ++i;
    }
    ShowSilverCoin();
  }
  void ShowSilverCoin() {
    SetText(ui.Gold, prices_->PerPrice());
    SetText(ui.RefreshCount, Format("{0}/{1}", {MainPlayer()->Get(prop::RareItemBuyNumber), prices_->BuyLimit()}));
  }

  void BuyOne() { Ask(1); }
  void BuyTen() { Ask(10); }
  // The price is computed once, so the message and the later gold check agree. At 20 gold a look,
  // ten looks ask for 200.
  void Ask(int times) {
    const int price = prices_->PerPrice() * times;
    const auto reroll = [this, times, price] {
      if (!GameItemUtil::ifNeedPopupRecharge(price, false)) Send(RerollOffers{.activity = actID_, .times = times});
    };
    GameItemUtil::CommonMessage(
        {this, reroll}, {}, GameItemUtil::GetLanguageThenFormat("LinglongPanel_10", {price, times}), UILAYER::HIGH);
  }
  void OnExitBtnClick() { Close(); }
};
REGISTER(LinglongPanel);
