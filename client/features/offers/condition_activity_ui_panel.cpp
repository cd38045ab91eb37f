/*
 * Shows the goals of one activity in a scrolling list and sends the claims for them.
 * GetActivityList is the entry: it keeps the activity, fills the header, sorts the goals into
 * activityL_, opens the list and then follows the activity. The list asks for its cells by index,
 * so activityL_ must be sorted before the list is opened or refreshed. An update sorts again and
 * refreshes the cells. Status and progress come from the activity's parts, texts and rewards from
 * its table, and ActivityKey joins the two.
 */
#include "base/log.h"
#include "kits/activities/condition_activity_cell.h"
#include "services/activities/activity_time.h"
#include "services/activities/followed_activity.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/openings/bag.h"

REGISTER(ConditionActivityCell);

struct ConditionActivityUIPanelManifest {
  WIDGET(Text, m_time);
  WIDGET(LoopVerticalScrollView, m_loopVertical, ConditionActivityCell);
  WIDGET(SImage, bg, "bg");
};

// Goals of an activity. Those that can be claimed come first, claimed ones last. For some rewards the player can
// choose.
class ConditionActivityUIPanel : public UIBase {
  OPERATION(GetActivityList);
  HANDLER(OnClickExchange);
  HANDLER(OnClickGoTo);
  HANDLER(ClickItemShowTips);

  ConditionActivityUIPanelManifest ui;
  FollowedActivity followed_;
  int activity_ = 0;
  NewActivityManage::Activities activityL_;  // in the list's order

  void Init() override {
    ReadManifest(ui);
    ui.m_loopVertical->SetHandler({this, &ConditionActivityUIPanel::ConditionActivityShowHandler});
  }
  void UnRegister() override { followed_.Stop(); }

  void GetActivityList(int activity) {
    activity_ = activity;
    ShowActivityTime(ui.m_time, activity);
    const auto menu = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(activity);
    SetPhoto(ui.bg, menu ? menu->Photo : "");
    // Labels are numbered from 1 and words from 0: TextWord[0] goes to "label1".
    for (size_t i = 0; menu && i < menu->TextWord.size(); ++i)
      SetText({node, Format("label{0}", {i + 1})}, menu->TextWord[i]);
    LoadData();
    if (activityL_.empty()) LogError("activity list count <= 0");
    ui.m_loopVertical->Resume(int(activityL_.size()));
    followed_.Begin(activity, {this, &ConditionActivityUIPanel::ConditionActivityUpdateCallBack});
  }
  void LoadData() {
    const auto parts = NewActivityManage::GetSubActivityInfoS(activity_);
    activityL_ = parts ? *parts : NewActivityManage::Activities();
    // Sorts a copy, so the manager's own order is left alone. Suc gets -2 to put it ahead of goals
    // still in progress; the others go by the number of their status. Being stable, the sort keeps
    // goals of equal status in the activity's order.
    std::ranges::stable_sort(activityL_, {},
        [](const Ref<INewActvity>& part) { return part->Status == NewActivityStatus::Suc ? -2 : int(part->Status); });
  }
  void ConditionActivityUpdateCallBack(ActivityUpdateType change, Ref<INewActvity>, int) {
    if (change != ActivityUpdateType::Update) return;
    LoadData();
    ui.m_loopVertical->Refresh();
  }

  Row<ConditionRow> GoalOf(int key) const {  // the goal's current state from the server
    const auto table = FindActivity<activity_template_7Loader>(activity_);
    return table ? table->GetActivityRow(key) : nullptr;
  }
  void ConditionActivityShowHandler(Ref<LoopViewPoolCell> cell, int index) {
    constexpr int special = 10702, counted[] = {2, 3, 5, 6, 22, 30};
    // The number of goals may have shrunk since the list was opened, as an update refreshes it
    // without a new count; an index past the end then hides its cell.
    const Ref<INewActvity> part = index < int(activityL_.size()) ? activityL_[size_t(index)] : nullptr;
    const auto goal = part ? GoalOf(part->ActivityKey) : nullptr;
    SetActive(cell, bool(goal));  // otherwise the cell would show another goal's text
    if (!goal) return;
    const auto& its = cell.As<ConditionActivityCell>()->ui;
    const auto rewards = ForPlayer(goal->itemInfoList);
    cell->node->name = std::to_string(part->ActivityKey);
    ShowRewards(its.item, rewards);
    SetActive(its.effect, activity_ == special && !rewards.empty());
    SetText(its.desText, goal->activityName);
    SetText(its.stepText, Format("{0}/{1}", {part->Cur_step, part->Total_step}));
    // The first number in the goal's data decides whether progress is shown: "5,100" shows it,
    // "4,100" doesn't.
    SetActive(its.stepText, std::ranges::count(counted, ParseInt(Split(goal->actvityData, ',')[0])) > 0);

    // A goal in progress shows gotoBtn if it has somewhere to lead to, and otherwise a grey
    // exchangeBtn. Once it can be claimed, exchangeBtn is shown in colour, whether it leads
    // anywhere or not.
    const bool isWaiting = part->Status == NewActivityStatus::Init, leads = !goal->ShowButtonList.empty();
    SetActive(its.reachTrans, part->Status == NewActivityStatus::Completed);
    SetActive(its.exchangeBtn, part->Status == NewActivityStatus::Suc || (isWaiting && !leads));
    SetGrey(its.exchangeBtn, isWaiting);
    SetActive(its.gotoBtn, isWaiting && leads);
    if (!leads) return;
    SetText({its.gotoBtn->node, "Text"}, GetLanguageText(goal->ShowButtonList[0]));
    cell.As<ConditionActivityCell>()->SetGoToID(goal->ShowButtonList.Number(1));
  }

  void OnClickExchange(int, Ref<Node> button) {
    const int key = KeyOf(button);
    const auto goal = GoalOf(key);
    // A grey button still gets its clicks, so the handler has to turn them away.
    if (IsGrey(button) || !goal) return;
    // With a choice of rewards nothing is claimed here; the goal's row is handed to the window for
    // choosing.
    if (goal->ItemSelect != 0) OpenPanel(ChoosePrizes{.goal = New<Box<Row<ConditionRow>>>(goal)});
    else NewActivityManage::GetNewActivityGift(activity_, key);
  }
  void OnClickGoTo(int, Ref<Node> button) { button->GetAbove<ConditionActivityCell>()->GoToClick(); }
  void ClickItemShowTips(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }
};
REGISTER(ConditionActivityUIPanel);
