#include "features/marriage/couple.h"
#include "net/network_manager.h"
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
  struct RankingItemInfo {
    std::string first, second;
    int intimacy = 0, firstLock = 0, secondLock = 0, days = 0;
  };
  MarriageRankingPanelManifest ui;
  ListRows<RankingItemInfo> couples;

  void Init() override {
    ReadManifest(ui);
    couples.Use(ui.m_verticalScrollView, {this, &MarriageRankingPanel::ShowCouple});
  }
  void OnStart() override {
    couples.Open({});
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_REQ_MARRIAGE_LIST);
  }
  void Register() override {
    Listen(SERVER_CUSTOMMSG_MARRY_LIST, {this, &MarriageRankingPanel::OnCouples}, Hears::WhileShown);
  }

  void OnCouples(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
    constexpr int columns = 6, most = 99;
    std::vector<RankingItemInfo> all = couples.Rows();
    for (int at = 1, taken = 0; at < args.Count() - 1 && taken < most; at += columns, ++taken)
      all.push_back({args.GetString(at), args.GetString(at + 1), args.GetInt(at + 2), args.GetInt(at + 3),
          args.GetInt(at + 4), Couple::DaysMarried(args.GetInt(at + 5))});
    std::ranges::stable_sort(all, std::greater(), &RankingItemInfo::intimacy);
    couples.Open(all);
  }
  void ShowCouple(Ref<LoopViewPoolCell> cell, const RankingItemInfo& couple, int index) {
    auto& its = cell.As<CoupleRankCell>()->ui;
    SetText(its.rank, index + 1);
    SetText(its.names, PlainText(couple.first) + " & " + PlainText(couple.second));
    SetText(its.intimacy, couple.intimacy);
    SetText(its.firstLock, Couple::LockText(couple.firstLock));
    SetText(its.secondLock, Couple::LockText(couple.secondLock));
    SetText(its.days, couple.days);
  }
};
REGISTER(MarriageRankingPanel);
