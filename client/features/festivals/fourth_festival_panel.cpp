/*
 * Shows two lists: rewards for reaching a number of points, and quests with their progress. The
 * rows come from the quest table, while the points, the progress and the claimed rewards come from
 * the player and the activity's part. Each of these sources has a listener that redraws the list
 * it affects. Clicks find their row by asking the list for the index of the button.
 */
#include "behaviour/links/hyperlink_manager.h"
#include "features/festivals/party_page.h"
#include "properties/festivals.h"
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
  WIDGET(LoopVerticalScrollView, m_rewardView, FourthFestivalRewardCell);
  WIDGET(LoopVerticalScrollView, m_taskView, FourthFestivalTaskCell);
};

// The quests of a festival, and the rewards for its points.
class FourthFestivalPanel : public FollowedPartyPage {
  HANDLER(OnGetBtnClick);
  HANDLER(OnGotoBtnClick);
  HANDLER(OnRewardItemClick);
  FourthFestivalPanelManifest ui;
  // The position in this list is also the reward's bit in `Cur_step` and the number that Take
  // sends. Sorting or filtering it here would mix up the claims.
  std::vector<Row<PartyQuestCfg>> rewardList_;

 public:
  FourthFestivalPanel() : FollowedPartyPage("party_quest") {}

 private:
  static const std::deque<PartyQuestCfg>& TaskList() {
    return ConfigManager::Get<PartyQuestCfgLoader>()->GetTaskList();
  }

  void Init() override {
    ReadManifest(ui);
    ui.m_rewardView->SetHandler({this, &FourthFestivalPanel::OnRewardItemShow});
    ui.m_taskView->SetHandler({this, &FourthFestivalPanel::OnTaskItemShow});
  }
  void OnStart() override {
    // Finds `act_` before the rows are drawn, because IsClaimed reads it.
    PartyPage::OnStart();
    GetRewards();
    ui.m_rewardView->Resume(int(rewardList_.size()));
    ui.m_taskView->Resume(int(TaskList().size()));
  }
  void Register() override {
    // Keeps the listener for the activity's part. Without it, a claimed reward wouldn't change its
    // row while the page is open.
    FollowedPartyPage::Register();
    Listen(MainPlayer(), prop::WorldAverageLevel, {this, [this] {
      // Another world level can bring another number of rows, so the list is built again and gets
      // its new size. The listeners below change just the state of rows, for which a refresh is
      // enough.
      GetRewards();
      ui.m_rewardView->ResumeInPlace(int(rewardList_.size()));
    }});
    Listen(MainPlayer(), prop::GrandPoint, {this, &FourthFestivalPanel::FestivalUpdateCallBack});
    Listen<FestivalTasks>(MainPlayer(), {this, [this] { ui.m_taskView->Refresh(); }});
  }
  void FestivalUpdateCallBack() override { ui.m_rewardView->Refresh(); }
  void GetRewards() { rewardList_ = ConfigManager::Get<PartyQuestCfgLoader>()->GetRewardList(WorldLevel()); }

  // Each bit of `Cur_step` stands for a claimed reward.
  bool IsClaimed(int index) const {
    // A `Cur_step` of 5, binary 101, means that rewards 0 and 2 are claimed and reward 1 isn't.
    // The limit keeps the shift in range, and an index from 31 up counts as not claimed.
    constexpr int bits = 31;
    return act_ && act_->Cur_step > 0 && index < bits && (act_->Cur_step >> index & 1);
  }
  void OnRewardItemShow(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<FourthFestivalRewardCell>()->ui;
    const PartyQuestCfg& reward = *rewardList_.at(size_t(index));
    const bool isReached = MainPlayer()->Get(prop::GrandPoint) >= reward.NeedPoint;
    SetText(its.num, reward.NeedPoint);
    ShowRewards(its.items, ForSex(reward.itemInfoList, Sex()));
    // Exactly one of the three marks is visible. For a reward at 100 points, 80 points show
    // `notReach`. With 100 points it is `getBtn` until the claim, and `alreadyGot` after it.
    SetActive(its.notReach, !isReached);
    SetActive(its.getBtn, isReached && !IsClaimed(index));
    SetActive(its.alreadyGot, isReached && IsClaimed(index));
  }
  // Sends the row's index, counted from 0.
  void OnGetBtnClick(int, Ref<Node> button) { Take(ui.m_rewardView->GetIndex(button)); }
  void OnRewardItemClick(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }

  void OnTaskItemShow(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<FourthFestivalTaskCell>()->ui;
    const PartyQuestCfg& task = TaskList().at(size_t(index));
    const auto own = FestivalTasks::Find(MainPlayer(), task.ActvityID);
    // `ActvityID` is the key of a single quest here: it selects both texts and the player's
    // progress.
    SetText(its.name, GetLanguageText(Format("text_questname_{0}", {task.ActvityID})));
    SetText(its.count, Format("{0}/{1}", {own->done, task.CountMax}));
    SetText(its.condition, GetLanguageText(Format("text_partyquest_{0}", {task.ActvityID})));
    SetText(its.highnum, task.PointOne);
    SetPhoto(its.photo, task.Photo);
    // A finished quest, such as 3/3, turns the button grey, and OnGotoBtnClick then ignores it.
    SetGrey(its.gotoImg, own->done >= task.CountMax);
  }
  void OnGotoBtnClick(int, Ref<Node> button) {
    if (!IsGrey(button)) HyperlinkManager::BeginHyperlink(TaskList().at(size_t(ui.m_taskView->GetIndex(button))).Link);
  }
};
REGISTER(FourthFestivalPanel);
