#include "platform/device/preferences.h"
#include "records/festivals.h"
#include "services/activities/activity_page.h"
#include "tables/activity_deals.h"
#include "ui/items/item_slot.h"
#include "ui/lists/list_rows.h"

struct FestivalActivityRewardCellManifest {
  WIDGET(Rect, hotSellTran);
  WIDGET(Text, nameText);
  WIDGET(SImage, icon1);    // of the points
  WIDGET(Text, valueText);  // that it costs
  WIDGET(Text, buyLimitText);
  WIDGET(TriggerListener, discountTran);
};
class FestivalActivityRewardCell : public CellOf<FestivalActivityRewardCellManifest> {};
REGISTER(FestivalActivityRewardCell);

struct FestivalActivityDoCellManifest {
  WIDGET(Text, language);
  WIDGET(Text, time);
  WIDGET(SImage, active);  // the icon of the points
  WIDGET(Text, value);     // that it brings
  WIDGET(TriggerListener, buttonGet);
  WIDGET(TriggerListener, buttonGo);
  WIDGET(Rect, finish);
};
class FestivalActivityDoCell : public CellOf<FestivalActivityDoCellManifest> {};
REGISTER(FestivalActivityDoCell);

struct FestivalActivityPanelManifest {
  WIDGET(LoopVerticalScrollView, reward, FestivalActivityRewardCell);
  WIDGET(SImage, bg3);  // the icon of its points
  WIDGET(Text, point);
  WIDGET(Rect, TIPTrans);   // how a festival goes, until it has been read
  WIDGET(TriggerListener, TIPButton);
};

// A festival: tasks bring its points, and points buy what there is only then.
class FestivalActivityPanel : public ActivityPage<activity_template_17Loader, FestivalActivityDoCell> {
  HANDLER(Claim);
  HANDLER(OnClickGo);
  HANDLER(OnClickExchange);

  static constexpr const char* hasRead = "FestivalTip";
  FestivalActivityPanelManifest ui;
  ListRows<Ref<INewActvity>> goods_;

  void Init() override {
    ActivityPage::Init();
    ReadManifest(ui);
    goods_.Use(ui.reward, {this, &FestivalActivityPanel::ShowGoods});
    SetActive(ui.TIPTrans, Preferences::GetInt(hasRead) == 0);
    SetBtnClick(ui.TIPButton, {this, &FestivalActivityPanel::CloseTip});
  }
  void CloseTip(int, Ref<Node>) {
    Preferences::SetInt(hasRead, 1);
    SetActive(ui.TIPTrans, false);
  }
  void OnStart() override {
    goods_.Open({});
    ActivityPage::OnStart();
  }
  void Register() override {
    ActivityPage::Register();
    Listen<FestivalPoints>(MainPlayer(), {this, &FestivalActivityPanel::ShowMore});
  }

  static bool IsGoods(const FestivalExchange& row) { return row.conditionExchange == 1; }

  void ShowIcon(const Ref<SImage>& icon) const {
    SetPhoto(icon, Menu() && !Menu()->acAcitve.empty() ? Menu()->acAcitve : "clear");
  }

  int Points() const {
    const auto mine = FestivalPoints::Find(MainPlayer(), Activity());
    return mine ? mine->points : 0;
  }

  bool IsListed(const FestivalExchange& row) const override { return !IsGoods(row); }
  void ShowMore() override {
    ShowIcon(ui.bg3);
    SetText(ui.point, Points());
    std::vector<Ref<INewActvity>> all;
    if (NewActivityManage::IsActivityOpen(Activity()))
      for (auto& part : *NewActivityManage::GetSubActivityInfoS(Activity()))
        if (const auto row = RowOf(*part); row && IsGoods(*row)) all.push_back(part);
    goods_.Show(all);
  }

  void ShowRow(FestivalActivityDoCell& cell, const INewActvity& part, const FestivalExchange& task) override {
    auto& its = cell.ui;
    SetText(its.language, task.language);
    SetText(its.time, Format("{0}/{1}", {part.Cur_step, task.conditionType.Number(1)}));
    ShowIcon(its.active);
    SetText(its.value, Format("+{0}", {task.exchangeType}));
    const bool goesOn = !INewActvity::IsOver(Activity());
    SetActive(its.buttonGo, part.Status == NewActivityStatus::Init && task.hyperlink != 0 && goesOn);
    SetActive(its.buttonGet, part.Status == NewActivityStatus::Suc);
    SetActive(its.finish, part.Status == NewActivityStatus::Completed);
  }
  void OnClickGo(int, Ref<Node> button) {
    Ref<INewActvity> part = PartOf(button);
    if (const auto task = part ? RowOf(*part) : nullptr) Follow(std::to_string(task->hyperlink));
  }

  void ShowGoods(Ref<LoopViewPoolCell> cell, const Ref<INewActvity>& listed) {
    const INewActvity& part = *listed;
    const auto row = RowOf(part);
    auto& its = cell.As<FestivalActivityRewardCell>()->ui;
    ShowFirst(its.hotSellTran, its.nameText, row->itemInfoList);
    ShowIcon(its.icon1);
    SetText(its.valueText, row->exchangeType);
    SetText(its.buyLimitText, Format("{0}/{1}", {part.Cur_step, row->conditionType.Number(1)}));
    // on the day after the end he still chooses what the last points buy
    const bool isOver = INewActvity::IsOver(Activity()) && Points() < row->exchangeType;
    SetGrey(its.discountTran, part.Cur_step >= row->conditionType.Number(1) || isOver);
  }
  void OnClickExchange(int, Ref<Node> button) {
    auto part = goods_.At(button);
    if (part && !IsGrey(button)) NewActivityManage::GetNewActivityGift(Activity(), (*part)->ActivityKey);
  }
};
REGISTER(FestivalActivityPanel);
