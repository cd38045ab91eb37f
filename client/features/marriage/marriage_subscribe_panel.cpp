#include "features/marriage/couple.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/weddings.h"
#include "tables/marriage.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

struct MarriageSubscribeCellManifest {
  WIDGET(Text, value);        // the beginning and the end
  WIDGET(Rect, star);         // shown if the hour is over or booked
  WIDGET(Rect, rankLevel);    // the couple that has booked it
  WIDGET(Rect, rise);         // `rise` and `discrepancy` are shown if the hour is free
  WIDGET(Rect, discrepancy);
  WIDGET(Rect, fall);
};
class MarriageSubscribeCell : public CellOf<MarriageSubscribeCellManifest> {};
REGISTER(MarriageSubscribeCell);

struct MarriageSubscribePanelManifest {
  WIDGET(LoopVerticalScrollView, SubscribeList, MarriageSubscribeCell);
  WIDGET(TriggerListenerGroup, listenerGroup);  // the group of its cells
};

// Today's hours for weddings: some are over, some are booked, and the couple can book a free one.
class MarriageSubscribePanel : public UIBase {
  FIELD(Refs<Node>, m_Confirm);  // one for each grade of wedding
  HANDLER(OnItemIndexCick);
  HANDLER(OnReqCick);
  MarriageSubscribePanelManifest ui;
  std::vector<Row<MarryOpentimeCfg>> openTimeCfgList_;
  std::vector<BookedHour> booked_;
  int chosen_ = -1, openedAt_ = 0;  // the selected hour, and the hour on the server when the panel was opened

  void Init() override {
    ReadManifest(ui);
    openTimeCfgList_ = ConfigManager::Get<MarryOpentimeCfgLoader>()->GetValue();
    ui.SubscribeList->SetHandler({this, &MarriageSubscribePanel::ShowHour});
    ui.SubscribeList->Resume(0);
  }
  void OnStart() override {
    chosen_ = -1;
    Send(SeeWeddingHours());
    for (size_t i = 0; i < m_Confirm.size(); ++i)
      SetActive(m_Confirm[i], int(i) == std::max(0, Couple::Own("marri_type") - 1));
    openedAt_ = ServerTimeManager::GetCurrDateTime().Hour();
  }
  void Register() override {
    Listen<WeddingHours>({this, [this](const WeddingHours& hours) {
      booked_ = hours.booked;
      ui.SubscribeList->Resume(int(openTimeCfgList_.size()));
    }});
    Listen<WeddingBooked>({this, [this](const WeddingBooked& wedding) {
      booked_.push_back(wedding.hour);
      if (ui.listenerGroup) ui.listenerGroup->selectedTrigger = nullptr;
      ui.SubscribeList->Change(wedding.hour.place - 1);
    }});
  }

  void ShowHour(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<MarriageSubscribeCell>()->ui;
    const auto& hour = openTimeCfgList_[size_t(index)];
    const bool isOver = ParseInt(hour->Time) <= openedAt_;
    const auto taken = std::ranges::find(booked_, index + 1, &BookedHour::place);
    const bool isFree = !isOver && taken == booked_.end();
    SetText(its.value, hour->Label());
    if (isOver) SetText({its.rankLevel->node}, GetLanguageText("text_new_add_0311"));
    else if (!isFree) SetText({its.rankLevel->node}, PlainText(taken->man) + PlainText(taken->woman));
    SetActive(its.fall, false);
    for (auto& mark : {its.star, its.rankLevel}) SetActive(mark, !isFree);
    for (auto& mark : {its.rise, its.discrepancy}) SetActive(mark, isFree);
    Ref<TriggerListener> button = ButtonOn(cell->node);
    button->SetEnabled(isFree);
    if (ui.listenerGroup) button->triggerListenerGroup = ui.listenerGroup;
    if (index == chosen_) button->DoSelectDontExcute();
    else button->DoDeselect();
    cell->node->name = std::to_string(index);
  }
  void OnItemIndexCick(int, Ref<Node> cell) {
    chosen_ = KeyOf(cell);
    ui.SubscribeList->Refresh();
  }
  void OnReqCick() {
    if (chosen_ < 0) return GameItemUtil::ShowSystemMessageByLanguage("MarriageSubscribePanel_1");
    GameItemUtil::CommonMessage({this, [place = chosen_ + 1] { Send(BookWedding{place}); }}, {},
        GameItemUtil::GetLanguageThenFormat("matchmakerPanel_38", {openTimeCfgList_[size_t(chosen_)]->Label()}));
  }
};
REGISTER(MarriageSubscribePanel);
