#include "net/network_manager.h"
#include "properties/draws.h"
#include "records/rare_offers.h"
#include "services/activities/activity_page.h"
#include "tables/activity_deals.h"
#include "tables/rare_items.h"
#include "ui/items/consume_helper.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

struct LinglongPanelCellManifest {
  WIDGET(Rect, item);
};
class LinglongPanelCell : public CellOf<LinglongPanelCellManifest> {};
REGISTER(LinglongPanelCell);

struct LinglongPanelManifest {
  WIDGET(Rect, RootTransform);  // what was found, a place for each
  WIDGET(Rect, nothing);
  WIDGET(Text, Gold);           // what a look costs
  WIDGET(Text, RefreshCount);
  WIDGET(TriggerListener, once);
  WIDGET(TriggerListener, tenTimes);
};

// The trader's chest: a look into it is paid, and shows some things that can be bought, each once.
class LinglongPanel : public ActivityPage<activity_template_101Loader, LinglongPanelCell> {
  HANDLER(BuyOne);
  HANDLER(BuyTen);
  LinglongPanelManifest ui;
  Ref<RareItemCfgLoader> prices_ = ConfigManager::Get<RareItemCfgLoader>();
  Things found_;  // what each place shows

  void Init() override {
    ActivityPage::Init();
    ReadManifest(ui);
  }
  void Register() override {
    ActivityPage::Register();
    Listen<RareOffers>(MainPlayer(), {this, &LinglongPanel::ShowMore});
    Listen(MainPlayer(), prop::RareItemBuyNumber, {this, &LinglongPanel::ShowMore});
  }

  Parts Listed(const Parts& told) const override { return Table() ? AllOf(Table()->Rows(), told) : told; }
  bool IsListed(const RareThing& thing) const override {
    return thing.rare == 1 || thing.GetProf() == MainPlayer()->Get(prop::Prof);
  }
  void ShowRow(LinglongPanelCell& cell, const INewActvity&, const RareThing& thing) override {
    ShowItem(cell.ui.item, thing.Configid());
  }

  // The server may give it days of its own: from which one on, and how many.
  void ShowTime() override {
    const auto parts =
        NewActivityManage::IsActivityOpen(Activity()) ? NewActivityManage::GetSubActivityInfoS(Activity()) : nullptr;
    const Ref<INewActvity> first = parts ? parts->front() : nullptr;
    if (!first || first->Status == NewActivityStatus::Init) return ActivityPage::ShowTime();
    StopTime(TimeText());
    SetText(TimeText(), "");
    const DateTime end =
        ServerTimeManager::ConvertDoubleToDateTime(first->Cur_step) + TimeSpan::FromDays(first->Total_step);
    if (first->Status != NewActivityStatus::Suc || end <= ServerTimeManager::GetCurrDateTime()) return;
    ShowTimeLeft(TimeText(), end, {.onOver = {this, &LinglongPanel::ShowTime}, .write = [](int64_t seconds) {
      return std::to_string(seconds / 86400) + GameItemUtil::GetLanguage("system_91000063") +
          std::to_string(seconds / 3600 % 24) + GameItemUtil::GetLanguage("system_91000064");
    }});
  }

  void ShowMore() override {
    SetText(ui.Gold, prices_->PerPrice());
    SetText(ui.RefreshCount, Format("{0}/{1}", {MainPlayer()->Get(prop::RareItemBuyNumber), prices_->BuyLimit()}));
    const auto offers = RareOffers::Of(MainPlayer());
    const auto places = ShowChildren(ui.RootTransform->node, offers.Count());
    SetActive(ui.nothing, offers.Count() == 0);
    for (size_t i = 0; i < places.size(); ++i) {
      const RareOffers offer = offers[int(i)];
      ShowOffer(places[i], offer);
    }
  }
  void ShowOffer(const Ref<Node>& place, const RareOffers& offer) {
    ShowItem({place, "item"}, offer.item, offer.count);
    SetText({place, "name"}, GameItemUtil::GetItemName(offer.item));
    SetActive({place, "obj"}, offer.rare == 1);
    SetActive({place, "bought"}, offer.bought != 0);
    SetActive({place, "BtnListener"}, offer.bought == 0);
    SetText({place, "BtnListener/Text"}, offer.price);
    TriggerListener::Get(place->Find("BtnListener"))
        ->AddEventListener(PointerKind::Click, {this, [this, id = offer.offer, price = offer.price](int, Ref<Node>) {
      if (!GameItemUtil::ifNeedPopupRecharge(price, false)) Send(BuyRareOffer{.activity = Activity(), .offer = id});
    }});
  }

  void BuyOne(int, Ref<Node>) { Ask(1); }
  void BuyTen(int, Ref<Node>) { Ask(10); }
  void Ask(int times) {
    const int price = prices_->PerPrice() * times;
    GameItemUtil::CommonMessage({this,
                                    [this, times, price] {
      if (!GameItemUtil::ifNeedPopupRecharge(price, false)) Send(LookIntoChest{.activity = Activity(), .times = times});
    }},
        {}, GameItemUtil::GetLanguageThenFormat("LinglongPanel_10", {price, times}), UILAYER::HIGH);
  }
};
REGISTER(LinglongPanel);
