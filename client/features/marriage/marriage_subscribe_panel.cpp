#include "features/marriage/couple.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/weddings.h"
#include "tables/marriage.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

struct MarriageSubscribeCellManifest {
  WIDGET(Text, value);        // when it begins and ends
  WIDGET(Rect, star);         // it is taken, or over
  WIDGET(Text, rankLevel);    // by whom
  WIDGET(Rect, rise);         // it is free
};
class MarriageSubscribeCell : public CellOf<MarriageSubscribeCellManifest> {};
REGISTER(MarriageSubscribeCell);

struct MarriageSubscribePanelManifest {
  WIDGET(LoopVerticalScrollView, SubscribeList, MarriageSubscribeCell);
  WIDGET(Rect, m_Confirm);    // a picture for each grade of a wedding
};

// The hours of today at which people marry: some are over, some are taken, one may be theirs.
class MarriageSubscribePanel : public UIBase {
  HANDLER(OnItemIndexCick);
  HANDLER(OnReqCick);
  MarriageSubscribePanelManifest ui;
  std::vector<Row<MarryOpentimeCfg>> m_openTimeCfgList;
  std::vector<BookedHour> m_appointInfo;
  int m_index = -1, m_hour = 0;  // the chosen one, and what the server's clock shows

  void Init() override {
    ReadManifest(ui);
    m_openTimeCfgList = ConfigManager::Get<MarryOpentimeCfgLoader>()->GetValue();
    ui.SubscribeList->SetHandler({this, &MarriageSubscribePanel::ShowHour});
  }
  void OnStart() override {
    m_index = -1;
    m_hour = ServerTimeManager::GetCurrDateTime().Hour();
    const auto& grades = ui.m_Confirm->node->Children();
    for (size_t i = 0; i < grades.size(); ++i)
      grades[i]->SetActive(int(i) == std::max(0, Couple::Own("marri_type") - 1));
    ui.SubscribeList->Resume(int(m_openTimeCfgList.size()), FirstToCome());
    Send(SeeWeddingHours());
  }
  void OnUpdate() override {
    const int hour = ServerTimeManager::GetCurrDateTime().Hour();
    if (hour == m_hour) return;
    if (hour < m_hour) {  // that was yesterday
      m_appointInfo.clear();
      Send(SeeWeddingHours());
    }
    m_hour = hour;
    ShowHours();
  }
  void Register() override {
    Listen<WeddingHours>({this, [this](const WeddingHours& hours) {
      m_appointInfo = hours.booked;
      ShowHours();
    }});
    Listen<WeddingBooked>({this, [this](const WeddingBooked& wedding) {
      m_appointInfo.push_back(wedding.hour);
      ShowHours();
    }});
  }

  void ShowHours() {  // the chosen one may have begun, or be taken
    if (m_index >= 0 && !IsFree(m_index)) m_index = -1;
    ui.SubscribeList->Refresh();
  }
  bool IsFree(int index) const { return !IsOver(index) && !Taken(index); }
  bool IsOver(int index) const { return ParseInt(m_openTimeCfgList[size_t(index)]->Time) <= m_hour; }
  const BookedHour* Taken(int index) const {
    auto found = std::ranges::find(m_appointInfo, index + 1, &BookedHour::place);
    return found == m_appointInfo.end() ? nullptr : &*found;
  }
  int FirstToCome() const {
    int first = 0;
    while (first + 1 < int(m_openTimeCfgList.size()) && IsOver(first)) ++first;
    return first;
  }
  void ShowHour(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<MarriageSubscribeCell>()->ui;
    const BookedHour* taken = Taken(index);
    const bool isFree = IsFree(index);
    SetText(its.value, m_openTimeCfgList[size_t(index)]->Label());
    SetActive(its.star, !isFree);
    SetActive(its.rise, isFree);
    SetText(its.rankLevel,
        isFree              ? ""
            : IsOver(index) ? GetLanguageText("text_new_add_0311")
                            : PlainText(taken->man) + " & " + PlainText(taken->woman));
    SetActive({cell->node, "chosen"}, index == m_index);
  }
  void OnItemIndexCick(int, Ref<Node> cell) {
    const int index = ui.SubscribeList->GetIndex(cell);
    if (!IsFree(index)) return;
    m_index = index;
    ui.SubscribeList->Refresh();
  }
  void OnReqCick() {
    if (m_index < 0) return GameItemUtil::ShowSystemMessageByLanguage("MarriageSubscribePanel_1");
    GameItemUtil::CommonMessage({this, [place = m_index + 1] { Send(BookWedding{place}); }}, {},
        GameItemUtil::GetLanguageThenFormat("matchmakerPanel_38", {m_openTimeCfgList[size_t(m_index)]->Label()}));
  }
};
REGISTER(MarriageSubscribePanel);
