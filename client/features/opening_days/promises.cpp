/*
 * Shows the goals of one stage of an activity, lets the player claim their rewards, and tracks the
 * reward for the whole stage. InitData must run first, as it loads the table and the list of
 * parts; SelectCanon then picks the goals of a stage and fills the list. Claims are requests to
 * the server, and their results come back through activityUpdateCallBack, which sorts the goals
 * again or updates the reward for the stage. When that reward has been claimed, the skill it
 * teaches may be presented.
 */
#include <numeric>

#include "behaviour/links/hyperlink_manager.h"
#include "core/open_with.h"
#include "hud/skills/add_skill_info.h"
#include "records/skills.h"
#include "services/activities/followed_activity.h"
#include "tables/equipment.h"
#include "tables/items.h"
#include "tables/named.h"
#include "tables/skills.h"
#include "tables/tricks.h"
#include "things/things.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct ConvenantExchangeCellManifest {
  WIDGET(Rect, equipList);  // the items of the goal; the last child isn't a slot
  WIDGET(Text, prompt_text);
  WIDGET(SImage, currenciesIcon);
  WIDGET(Text, currenciesNum);
  WIDGET(Rect, reachTrans);
  WIDGET(Rect, noreachTrans);
  WIDGET(TriggerListener, exchangeButton);
  WIDGET(TriggerListener, linkButton);
};
class ConvenantExchangeCell : public CellOf<ConvenantExchangeCellManifest> {};
REGISTER(ConvenantExchangeCell);

struct CovenantPageantryUIPanelManifest {
  WIDGET(LoopVerticalScrollView, ExchangeLVSV, ConvenantExchangeCell);
  WIDGET(Text, Process);
  WIDGET(TriggerListener, GetButton);
  WIDGET(Rect, HasGetColor);
  WIDGET(Rect, CannotGet);
  WIDGET(Rect, SkillMoveTarget);
  WIDGET(Text, expTitle);
};

// One of five stages of an activity. Each has goals, such as items to get or wear, with a reward for each, and one for
// all. That opens the next stage.
class CovenantPageantryUIPanel : public UIBase {
  HANDLER(OnClickExchange);
  HANDLER(ClickItemShowTips);
  HANDLER(LinkBtnClick);
  HANDLER(ClickProcessFinish);
  OPERATION(InitData);
  OPERATION(SelectCanon);

  // A stage contains the goals whose kind is between `type` - 5 and `type`. The reward for all of them has the kind
  // `type` + 1.
  struct Stage {
    int type;
    const char* title;
    // The number in the text key of the stage's first goal; the others follow it. In the stage
    // with 11, the goal at place 2 uses activity_lord_ring_13.
    int firstText;
  };
  static constexpr int ofSuits = 47;
  // The first stage takes the kinds 28 to 33, and its reward for all goals has the kind 34. The
  // ranges must not overlap, or a goal would appear in two stages.
  static constexpr Stage stages[] = {{33, "activity_lord_ring_38", 1}, {9, "activity_lord_ring_39", 11},
      {25, "activity_lord_ring_40", 21}, {ofSuits, "activity_lord_ring_41", 31}, {79, "activity_lord_ring_47", 42}};

  CovenantPageantryUIPanelManifest ui;
  FollowedActivity followed_;
  Ref<activity_template_7Loader> xmlLoader_;
  Row<NewActivityManage::Activities> NewActivityList_;
  // An ID of 0 means that InitData hasn't succeeded yet. SelectCanon then sets the title and the
  // type but leaves the list alone.
  int curActivityID_ = 0, curSelectCanon_ = stages[0].type;
  NewActivityManage::Activities goals_;  // the goals of the stage
  std::vector<int> order_;                 // indices into NewActivityDic, in the list's order
  bool knewSkill_ = false;                       // the player already knew the skill that the last reward teaches

  void Init() override {
    ReadManifest(ui);
    ui.ExchangeLVSV->SetHandler({this, &CovenantPageantryUIPanel::ShowExchangeHandler});
  }
  void UnRegister() override { followed_.Stop(); }

  void InitData(int activity) {
    xmlLoader_ = FindActivity<activity_template_7Loader>(activity);
    NewActivityList_ = NewActivityManage::GetSubActivityInfoS(activity);
    // The ID is stored only after this check, so an ID other than 0 tells SelectCanon that both
    // pointers can be used.
    if (!NewActivityList_ || !xmlLoader_) return;
    curActivityID_ = activity;
    followed_.Begin(activity, {this, &CovenantPageantryUIPanel::activityUpdateCallBack});
  }
  static const Stage* StageOf(int type) {
    const auto stage = std::ranges::find(stages, type, &Stage::type);
    return stage == std::end(stages) ? nullptr : stage;
  }
  void SelectCanon(int type) {
    if (const Stage* stage = StageOf(type)) SetText(ui.expTitle, GetLanguageText(stage->title));
    // Set before InitProcess, which finds the stage's reward through this value.
    curSelectCanon_ = type;
    goals_.clear();
    if (curActivityID_ == 0) return;
    InitProcess();
    for (const Ref<INewActvity>& part : *NewActivityList_) {
      const auto row = xmlLoader_->GetActivityRow(part->ActivityKey);
      // The kind is the first number in the row's data. A part without a row gets 0 and is
      // skipped.
      const int kind = row ? ParseInt(Split(row->actvityData, ',')[0]) : 0;
      if (row && type - 5 <= kind && kind <= type) goals_.push_back(part);
    }
    // Sort fills `order_` only up to its present size, so the size must be set first.
    order_.resize(goals_.size());
    Sort();
    ui.ExchangeLVSV->Resume(int(order_.size()));
  }
  void Sort() {  // Goals that can be claimed come first, claimed ones last.
    std::iota(order_.begin(), order_.end(), 0);
    // Sorts the indices and leaves `goals_` as it is, because a goal's text depends on its place
    // there. Goals of equal status keep their order, as the sort is stable and starts from 0, 1, 2
    // each time. The -2 has to stay below the numbers of the other statuses.
    std::ranges::stable_sort(order_, {}, [this](int place) {
      const NewActivityStatus status = goals_[size_t(place)]->Status;
      return status == NewActivityStatus::Suc ? -2 : int(status);
    });
  }

  // ---- the reward for all goals

  bool IsForAll(const INewActvity& part) const { return part.SubType / 10000 == curSelectCanon_ + 1; }
  // Searches the whole activity, not `goals_`, because the kind of this reward lies just outside
  // the stage's range.
  Ref<INewActvity> ForAll() const {
    if (NewActivityList_)
      for (const Ref<INewActvity>& part : *NewActivityList_)
        if (IsForAll(*part)) return part;
    return nullptr;
  }
  void InitProcess() {
    const Ref<INewActvity> part = ForAll();
    // Without such a reward the widgets keep what they showed before.
    if (!part) return;
    const bool isClaimed = part->Status == NewActivityStatus::Completed;
    SetText(ui.Process, Format("{0}/{1}", {part->Cur_step, part->Total_step}));
    SetActive(ui.GetButton, !isClaimed && part->Cur_step == part->Total_step);
    SetActive(ui.CannotGet, !isClaimed && part->Cur_step < part->Total_step);
    SetActive(ui.HasGetColor, isClaimed);
  }
  // The number of the skill is in the custom arguments of the first reward's item. Returns 0 if
  // there is no reward or no such item.
  int SkillOf(const INewActvity& part) const {
    const auto rewards = xmlLoader_->GetRewardByProf(part.ActivityKey);
    const auto thing = rewards.empty() ? nullptr : GameItemUtil::GetItemMainCfg(rewards[0].configid);
    return thing ? ParseInt(thing->CustomArgs) : 0;
  }
  // Shows a skill that the player has just learned. If its fighting style is missing, the skill stays in the bag and
  // isn't shown.
  void ShowSkill(int skill) {
    if (knewSkill_ || !FindSkill(skill)) return;
    const int style = ConfigManager::Get<TricksPropCfgLoader>()->GetFactionIDBySkillID(skill);
    // A style of 0 means that the skill belongs to none, so there is nothing to check.
    if (style != 0 && !KnownStyles::Has(MainPlayer(), style)) return;
    Ref<AddSkillInfo> info = New<AddSkillInfo>();
    info->skillID = skill;
    info->target = ui.SkillMoveTarget;
    OpenWith("SkillOpenUIPanel", "Init", {info});
  }
  void ClickProcessFinish() {
    const Ref<INewActvity> part = ForAll();
    if (!part) return;
    // Must be read before the request. When the answer arrives the player may already have the
    // skill, and a new one could no longer be told from an old one.
    knewSkill_ = StyleSkills::Has(MainPlayer(), &StyleSkills::skill, SkillOf(*part));
    NewActivityManage::GetNewActivityGift(curActivityID_, part->ActivityKey);
  }

  // ---- the goals

  void ShowExchangeHandler(Ref<LoopViewPoolCell> cell, int index) {
    SetActive(cell, index < int(order_.size()));
    if (index >= int(order_.size())) return;
    // `index` is the position in the sorted list, `place` the one in `goals_`. The text below
    // needs `place`, or it would change whenever the order does.
    const int place = order_[size_t(index)];
    const INewActvity& part = *goals_[size_t(place)];
    const auto row = xmlLoader_->GetActivityRow(part.ActivityKey);
    if (!row) return;
    const auto& its = cell.As<ConvenantExchangeCell>()->ui;
    cell->node->name = std::to_string(row->activityId);
    const auto shown = ForPlayer(row->ShowItemList);
    // Relies on ShowBeforeLast giving no more slots than there are items, since `i` isn't checked.
    for (size_t i = 0; auto& slot : ShowBeforeLast(its.equipList->node, int(shown.size())))
      ShowReward(slot, shown[i++]);
    if (const Stage* stage = StageOf(curSelectCanon_))
      SetText(its.prompt_text, GetLanguageText(Format("activity_lord_ring_{0}", {place + stage->firstText})));
    if (const auto rewards = ForPlayer(row->itemInfoList); !rewards.empty()) {
      // Only the first reward is shown. Silver gets the short form for money, other things their
      // plain count.
      const auto [thing, count, sex] = rewards[0];
      SetPhoto(its.currenciesIcon, FindLook(thing).photo);
      SetText(its.currenciesNum,
          thing == Named::Silver ? GameItemUtil::FormatMoneyToString(count, 0) : std::to_string(count));
    }
    // Init is a goal not yet reached, Suc one that can be claimed, and Completed one already
    // claimed. For these three, just one of the four widgets is active.
    const bool isWaiting = part.Status == NewActivityStatus::Init, hasWay = !row->ShowButtonList.empty();
    SetActive(its.linkButton, isWaiting && hasWay);
    SetActive(its.noreachTrans, isWaiting && !hasWay);
    SetActive(its.exchangeButton, part.Status == NewActivityStatus::Suc);
    SetActive(its.reachTrans, part.Status == NewActivityStatus::Completed);
    if (!isWaiting || !hasWay) return;
    SetText({its.linkButton->node, "Text"}, GetLanguageText(row->ShowButtonList[0]));
    // The list holds the key of the button's text first and then the number of the link. The name
    // carries that number to LinkBtnClick.
    its.linkButton->node->name = std::to_string(row->ShowButtonList.Number(1));
  }
  void OnClickExchange(int, Ref<Node> button) { NewActivityManage::GetNewActivityGift(curActivityID_, KeyOf(button)); }
  void ClickItemShowTips(int, Ref<Node> slot) {
    const int thing = KeyOf(slot);
    if (curSelectCanon_ == ofSuits && FindPiece(thing)) TipsUtil::ShowEquipSuit(thing, 1);
    else TipsUtil::OnlyShowTipsByID(thing);
  }
  void LinkBtnClick(int, Ref<Node> button) {
    if (KeyOf(button) > 0) HyperlinkManager::BeginHyperlink(KeyOf(button));
  }

  void activityUpdateCallBack(ActivityUpdateType, Ref<INewActvity> part, int) {
    if (!part) return;
    // Goals are found by reference, so this branch needs the update to bring the same object that
    // SelectCanon stored. It returns early because a goal's kind never equals that of the reward
    // for all.
    if (std::ranges::find(goals_, part) != goals_.end()) {
      Sort();
      return ui.ExchangeLVSV->Refresh();
    }
    if (!IsForAll(*part)) return;
    InitProcess();
    // Updates that only raise the count of reached goals end here. The skill is shown once the
    // reward has really been claimed.
    if (part->Status != NewActivityStatus::Completed) return;
    ShowSkill(SkillOf(*part));
    CallPanel("OpenActivitySeleceUIPanel", "InitConvenatLimit");
  }
};
REGISTER(CovenantPageantryUIPanel);
