// What the draws open over themselves: what points buy, what the places of the ranking give, and who has won what.
#include "properties/draws.h"
#include "services/activities/activity_page.h"
#include "tables/activity_deals.h"
#include "ui/items/item_slot.h"
#include "ui/openings/draws.h"

struct PointsRedeemCellManifest {
  WIDGET(Rect, item);
  WIDGET(Text, name);
  WIDGET(Text, desText);
  WIDGET(Text, needNum);
  WIDGET(TriggerListener, exchange);
  WIDGET(Rect, finish);
};
class PointsRedeemCell : public CellOf<PointsRedeemCellManifest> {};
REGISTER(PointsRedeemCell);

struct PointsRedeemPanelManifest {
  WIDGET(Text, myNum);
};
// Lists the goods that points can buy. ShowRow fills a cell from its table row and the player's
// progress, ShowMore shows the balance, and a tap on `exchange` checks both again before it asks
// for the goods.
class PointsRedeemPanel : public ActivityPage<activity_template_11Loader, PointsRedeemCell> {
  HANDLER(ClickExcharge);
  static constexpr int goods = 3;
  PointsRedeemPanelManifest ui;

  void Init() override {
    ActivityPage::Init();
    ReadManifest(ui);
  }
  void Register() override {
    // This override replaces the base method, so without the call whatever the page itself
    // registers would be lost.
    ActivityPage::Register();
    // A change in points refreshes only the balance. The rows do not depend on it, as
    // ClickExcharge compares price and points at the time of the tap.
    Listen(MainPlayer(), prop::TotalRemainScore, {this, &PointsRedeemPanel::ShowMore});
  }
  static int Points() { return MainPlayer()->Get(prop::TotalRemainScore); }
  void ShowMore() override { SetText(ui.myNum, Points()); }

  Parts Listed(const Parts& told) const override {
    // The list is built from the table's rows together with the parts told; as long as there is no
    // table, those parts are used as they are.
    return Table() ? AllOf(Table()->ActivityTable::Rows(), told) : told;
  }
  // The same table also serves PrizeRankRecordsPanel, which picks its rows by another type.
  bool IsListed(const PointsRow& row) const override { return row.type == goods; }
  void ShowRow(PointsRedeemCell& cell, const INewActvity& part, const PointsRow& row) override {
    auto& its = cell.ui;
    ShowFirst(its.item, its.name, row.itemInfoList);
    // drawCount holds the price first and the limit second: {50, 3} costs 50 points and shows
    // progress out of 3. A limit of 0 shows the progress alone.
    const int limit = row.drawCount.Number(1);
    SetText(its.desText,
        limit != 0 ? GameItemUtil::GetLanguageThenFormat("text_activity_11_02", {part.Cur_step, limit})
                   : GameItemUtil::GetLanguageThenFormat("text_ui_acitvity_6", {part.Cur_step}));
    SetText(its.needNum, row.drawCount.Number(0));
    ShowClaim(part, its.exchange, its.finish);
  }
  void ClickExcharge(int, Ref<Node> button) {
    const Ref<INewActvity> part = PartOf(button);
    // The order of the tests matters: the part is dereferenced only once it is known to exist, and
    // a grey button yields no row.
    const auto row = part && !IsGrey(button) ? RowOf(*part) : nullptr;
    if (!row) return;
    // Used-up exchanges and missing points share one message. At a price of 50, a player with 49
    // points is refused and one with 50 passes.
    if (part->Cur_step >= part->Total_step || Points() < row->drawCount.Number(0))
      return GameItemUtil::ShowSystemMessageByLanguage("text_activity_11_03");
    NewActivityManage::GetNewActivityGift(Activity(), part->ActivityKey);
  }
};
REGISTER(PointsRedeemPanel);

struct PrizeRankRecordsCellManifest {
  WIDGET(Text, LevelText);
  WIDGET(Rect, RewardItemList);
  WIDGET(TriggerListener, ReciveButton);
  WIDGET(Rect, Success);
};
class PrizeRankRecordsCell : public CellOf<PrizeRankRecordsCellManifest> {};
REGISTER(PrizeRankRecordsCell);

// Lists what the places of the ranking give, from the same table as the goods but with rows of
// type 2.
class PrizeRankRecordsPanel : public ActivityPage<activity_template_11Loader, PrizeRankRecordsCell> {
  HANDLER(Claim);
  static constexpr int place = 2;

  Parts Listed(const Parts& told) const override {
    return Table() ? AllOf(Table()->ActivityTable::Rows(), told) : told;
  }
  bool IsListed(const PointsRow& row) const override { return row.type == place; }
  void ShowRow(PrizeRankRecordsCell& cell, const INewActvity& part, const PointsRow& row) override {
    // Both numbers of drawGrade go into the text, so {4, 10} fills it with 4 and 10.
    SetLanguageTextFormat(cell.ui.LevelText, "text_activity_11_04", {row.drawGrade.Number(0), row.drawGrade.Number(1)});
    ShowItems(cell.ui.RewardItemList, ForPlayer(row.itemInfoList));
    ShowClaim(part, cell.ui.ReciveButton, cell.ui.Success);
  }
};
REGISTER(PrizeRankRecordsPanel);

struct PrizeCollectRecordsPanelManifest {
  WIDGET(Text, log);
  WIDGET(Rect, nothing);
};
// Listens to nothing, so the text stays as it was on opening even if the draw page receives a
// newer log.
class PrizeCollectRecordsPanel : public UIBase {  // opened with its lines
  PrizeCollectRecordsPanelManifest ui;
  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const std::string lines = Given<SeeDrawnPrizes>().lines;
    SetText(ui.log, lines);
    // Set on each opening, so the notice goes away again once there are lines to show.
    SetActive(ui.nothing, lines.empty());
  }
};
REGISTER(PrizeCollectRecordsPanel);
