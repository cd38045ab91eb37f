#include "features/marriage/couple.h"
#include "net/network_manager.h"
#include "records/weddings.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

struct CoupleRankCellManifest {
  WIDGET(Text, rank);
  WIDGET(Text, names);
  WIDGET(Text, intimacy);
  WIDGET(Text, firstLock);
  WIDGET(Text, secondLock);
  WIDGET(Text, days);
};
class CoupleRankCell : public CellOf<CoupleRankCellManifest> {};
REGISTER(CoupleRankCell);

struct MarriageRankingPanelManifest {
  WIDGET(LoopVerticalScrollView, m_verticalScrollView, CoupleRankCell);
};

// All couples, the closest first.
class MarriageRankingPanel : public UIBase {
  MarriageRankingPanelManifest ui;
  ListRows<CoupleList::Entry> couples;

  void Init() override {
    ReadManifest(ui);
    couples.Use(ui.m_verticalScrollView, {this, &MarriageRankingPanel::ShowCouple});
  }
  void OnStart() override {
    couples.Open({});
    Send(SeeCouples());
  }
  void Register() override {
    Listen<CoupleList>({this, &MarriageRankingPanel::OnCouples});
    Listen(GameEventTypes::ActivityStatusChange, {this, [this] { couples.Show(); }});
  }

  void OnCouples(const CoupleList& told) {
    constexpr size_t most = 99;
    std::vector<CoupleList::Entry> all = couples.Rows();
    all.insert(all.end(), told.couples.begin(), told.couples.begin() + std::min(most, told.couples.size()));
    std::ranges::stable_sort(all, std::greater(), &CoupleList::Entry::intimacy);
    couples.Open(all);
  }
  void ShowCouple(Ref<LoopViewPoolCell> cell, const CoupleList::Entry& couple, int index) {
    auto& its = cell.As<CoupleRankCell>()->ui;
    SetText(its.rank, index + 1);
    SetText(its.names, PlainText(couple.first) + " & " + PlainText(couple.second));
    SetText(its.intimacy, couple.intimacy);
    SetText(its.firstLock, Couple::LockText(couple.firstLock));
    SetText(its.secondLock, Couple::LockText(couple.secondLock));
    SetText(its.days, Couple::DaysMarried(couple.since));
  }
};
REGISTER(MarriageRankingPanel);
