/*
 * Asks the server for the couples whenever the panel starts and lists them by falling intimacy.
 * OnCouples collects and sorts the answer, then tells the scroll view the number of rows; the view
 * calls ShowCouple to fill a cell by its index in the sorted list.
 */
#include "features/marriage/couple.h"
#include "net/network_manager.h"
#include "records/weddings.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

struct RankingItemCellManifest {
  WIDGET(Text, name_text);         // the place
  WIDGET(Text, occupation_text);   // the names of the two
  WIDGET(Text, occupation_text1);
  WIDGET(Text, occupation_text2);  // their intimacy
  WIDGET(Text, occupation_text3);  // the levels of their heart locks
  WIDGET(Text, occupation_text4);
  WIDGET(Text, occupation_text5);  // the days since their wedding
};
class RankingItemCell : public CellOf<RankingItemCellManifest> {};
REGISTER(RankingItemCell);

struct MarriageRankingPanelManifest {
  WIDGET(TriggerListener, m_Exit);
};

// The ranking of couples by intimacy.
class MarriageRankingPanel : public UIBase {
  FIELD(Ref<LoopVerticalScrollView>, m_verticalScrollView);
  MarriageRankingPanelManifest ui;
  std::vector<CoupleList::Entry> RankingItemInfos_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_Exit, {this, [this] { Close(); }});
    m_verticalScrollView->SetHandler({this, &MarriageRankingPanel::ShowCouple});
  }
  void OnStart() override {
    // OnCouples appends to the list, so without this a reopened panel would show the couples
    // twice.
    RankingItemInfos_.clear();
    Send(SeeCouples());
  }
  void Register() override { Listen<CoupleList>({this, &MarriageRankingPanel::OnCouples}); }

  void OnCouples(const CoupleList& told) {
    // The limit applies to one message and is taken in the order sent, before sorting. Two
    // messages of 60 couples would make 120 rows.
    constexpr size_t most = 99;
    const auto end = told.couples.begin() + std::ptrdiff_t(std::min(most, told.couples.size()));
    RankingItemInfos_.insert(RankingItemInfos_.end(), told.couples.begin(), end);
    // Stable, so couples with equal intimacy keep the order in which they arrived: 500, 900, 500
    // becomes 900, the first 500, the second 500.
    std::ranges::stable_sort(RankingItemInfos_, std::greater(), &CoupleList::Entry::intimacy);
    m_verticalScrollView->Resume(int(RankingItemInfos_.size()));
  }
  void ShowCouple(Ref<LoopViewPoolCell> cell, int index) {
    if (index >= int(RankingItemInfos_.size())) return;  // the player may drag the list before the new one arrives
    auto& its = cell.As<RankingItemCell>()->ui;
    const CoupleList::Entry& couple = RankingItemInfos_[size_t(index)];
    // The index starts at 0 and the places at 1.
    SetText(its.name_text, index + 1);
    SetText(its.occupation_text, PlainText(couple.first));
    SetText(its.occupation_text1, PlainText(couple.second));
    SetText(its.occupation_text2, couple.intimacy);
    SetText(its.occupation_text3, Couple::LockText(couple.firstLock));
    SetText(its.occupation_text4, Couple::LockText(couple.secondLock));
    SetText(its.occupation_text5, Couple::DaysMarried(couple.since));
  }
};
REGISTER(MarriageRankingPanel);
