#include "behaviour/links/hyperlink_manager.h"
#include "features/festivals/party_page.h"
#include "properties/festivals.h"
#include "records/festival_party.h"
#include "ui/items/item_slot.h"
#include "ui/lists/list_rows.h"

struct FourthFestivalRewardCellManifest {
  WIDGET(Text, num);
  WIDGET(Rect, items);
  WIDGET(TriggerListener, getBtn);
  WIDGET(Rect, notReach);
  WIDGET(Rect, alreadyGot);
};
class FourthFestivalRewardCell : public CellOf<FourthFestivalRewardCellManifest> {};
REGISTER(FourthFestivalRewardCell);

struct FourthFestivalTaskCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, count);
  WIDGET(Text, condition);
  WIDGET(Text, highnum);
  WIDGET(SImage, photo);
  WIDGET(TriggerListener, gotoImg);
};
class FourthFestivalTaskCell : public CellOf<FourthFestivalTaskCellManifest> {};
REGISTER(FourthFestivalTaskCell);

struct FourthFestivalPanelManifest {
  WIDGET(Text, points);
  WIDGET(LoopVerticalScrollView, m_rewardView, FourthFestivalRewardCell);
  WIDGET(LoopVerticalScrollView, m_taskView, FourthFestivalTaskCell);
};

// What there is to do at a festival, the points that it gives, and what the points give.
class FourthFestivalPanel : public PartyPage {
  HANDLER(OnGetBtnClick);
  HANDLER(OnGotoBtnClick);
  FourthFestivalPanelManifest ui;
  ListRows<Row<PartyQuestCfg>> rewards_;

 public:
  FourthFestivalPanel() : PartyPage("party_quest") {}

 private:
  const std::deque<PartyQuestCfg>& Tasks() const { return ConfigManager::Get<PartyQuestCfgLoader>()->GetTaskList(); }
  static int Done(const PartyQuestCfg& task) {
    auto row = FestivalTasks::Find(MainPlayer(), task.ActvityID);
    return row ? row->done : 0;
  }

  void Init() override {
    ReadManifest(ui);
    rewards_.Use(
        ui.m_rewardView, {this, [this](Ref<LoopViewPoolCell> cell, const Row<PartyQuestCfg>& reward, int index) {
      ShowReward(cell.As<FourthFestivalRewardCell>()->ui, *reward, index);
    }});
    ui.m_taskView->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      ShowTask(cell.As<FourthFestivalTaskCell>()->ui, Tasks().at(size_t(index)));
    }});
  }
  void OnStart() override {
    rewards_.Open({});
    PartyPage::OnStart();
    ui.m_taskView->Resume(int(Tasks().size()));
  }
  void Register() override {
    PartyPage::Register();
    Listen(MainPlayer(), prop::WorldAverageLevel, {this, &FourthFestivalPanel::ShowPart});
    Listen(MainPlayer(), prop::GrandPoint, {this, &FourthFestivalPanel::ShowPart});
    Listen<FestivalTasks>(MainPlayer(), {this, [this] { ui.m_taskView->Refresh(); }});
  }
  void ShowPart() override {
    rewards_.Show(ConfigManager::Get<PartyQuestCfgLoader>()->GetRewardList(WorldLevel()));
    SetText(ui.points, MainPlayer()->Get(prop::GrandPoint));
    ui.m_taskView->Refresh();
  }

  // Of the steps of this part, each bit is a reward that has been claimed.
  void ShowReward(FourthFestivalRewardCellManifest& its, const PartyQuestCfg& reward, int index) {
    const bool isReached = MainPlayer()->Get(prop::GrandPoint) >= reward.NeedPoint,
               isClaimed = Own() && (Own()->Cur_step >> index & 1);
    SetText(its.num, reward.NeedPoint);
    ShowItems(its.items, ForSex(reward.itemInfoList, Sex()));
    SetActive(its.notReach, !isReached);
    SetActive(its.getBtn, isReached && !isClaimed);
    SetActive(its.alreadyGot, isReached && isClaimed);
  }
  void OnGetBtnClick(int, Ref<Node> button) {
    if (const int index = ui.m_rewardView->GetIndex(button); index >= 0) Ask(index);
  }

  void ShowTask(FourthFestivalTaskCellManifest& its, const PartyQuestCfg& task) {
    SetText(its.name, GetLanguageText(Format("text_questname_{0}", {task.ActvityID})));
    SetText(its.condition, GetLanguageText(Format("text_partyquest_{0}", {task.ActvityID})));
    SetText(its.count, Format("{0}/{1}", {Done(task), task.CountMax}));
    SetText(its.highnum, task.PointOne);
    SetPhoto(its.photo, task.Photo);
    SetGrey(its.gotoImg, Done(task) >= task.CountMax || (Own() && INewActvity::IsOver(Own()->ActivityID)));
  }
  void OnGotoBtnClick(int, Ref<Node> button) {
    const int index = ui.m_taskView->GetIndex(button);
    if (index < 0 || IsGrey(button)) return;
    ClosePanel("ElvesFestivalPanel");
    HyperlinkManager::BeginHyperlink(Tasks().at(size_t(index)).Link);
  }
};
REGISTER(FourthFestivalPanel);
