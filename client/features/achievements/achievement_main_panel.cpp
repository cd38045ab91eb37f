/*
 * Shows the achievements as tabs of classes beside a page of cells, and sends requests to claim
 * their rewards. The selected large and small class decide everything on view: SetTypeInfo lays
 * out the tabs, ShowPage picks the overview or the list of a class, and Show fills the scroll
 * view. Clicks change the selection and then repeat the first two steps. The state of an
 * achievement isn't stored here but read from the player's records each time, so a change in
 * ReachedDeeds just redraws the whole panel.
 */
#include <deque>

#include "net/network_manager.h"
#include "records/achievements.h"
#include "tables/achievements.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/look/narrow_layout.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

// The click handlers find out which achievement and which reward were meant from the names of the
// nodes, so the names given to cells and slots are part of how this panel works.
struct AchievementCellManifest {
  WIDGET(Text, m_title_text);
  WIDGET(Text, m_describe_text);
  WIDGET(Text, m_integral_text);
  WIDGET(TriggerListener, m_receive_button);
  WIDGET(Rect, m_award);       // rewards: "item_0" and so on
  WIDGET(Rect, m_achieve);     // shown if the reward has been claimed
  WIDGET(Rect, m_no_achieve);  // shown if it isn't reached yet
};
class AchievementCell : public CellOf<AchievementCellManifest> {
 public:
  void Reset() override {
    CellOf::Reset();
    // A count of 0 hides every reward slot, so a reused cell doesn't show rewards of the
    // achievement it held before.
    ShowNumbered(ui.m_award, "item_{0}", 0);
  }
};
REGISTER(AchievementCell);

struct AchievementMainUIPanelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(Rect, m_typeButton);  // templates for the tab of a class, and of a class within it
  WIDGET(Rect, m_typeButtonInner);
  WIDGET(Rect, m_typeContent);
  WIDGET(Rect, m_totalPart);
  WIDGET(Rect, m_achievementPart);
  WIDGET(LoopVerticalScrollView, m_totalPartScrollView, AchievementCell);
  WIDGET(LoopVerticalScrollView, m_achievementPartScrollView, AchievementCell);
  WIDGET(Slider, totalSlider);
  WIDGET(Text, totalText);
  WIDGET(Slider, growSlider);
  WIDGET(Text, growText);
  WIDGET(Slider, partnerSlider);
  WIDGET(Text, partnerText);
  WIDGET(Slider, equipSlider);
  WIDGET(Text, equipText);
  WIDGET(Slider, dailySlider);
  WIDGET(Text, dailyText);
  WIDGET(Slider, societySlider);
  WIDGET(Text, societyText);
  WIDGET(Slider, processSlider);
  WIDGET(Text, processText);
  WIDGET(Image, receiveAll);
};

// All achievements by class, with their goals and rewards. The first class is the overview, with the points of all.
class AchievementMainUIPanel : public UIBase {
  HANDLER(LargeClassClick);
  HANDLER(SmallClassClick);
  HANDLER(ReqGetAwardClick);
  HANDLER(ReqGetAllAwardClick);
  HANDLER(RewardItemClick);

  using Deeds = std::vector<Row<AchievementMainCfg>>;
  static constexpr int AllClasses = -1;

  AchievementMainUIPanelManifest ui;
  Ref<AchievementMainCfgLoader> loader_ = ConfigManager::Get<AchievementMainCfgLoader>();
  Ref<NetObject> mainPlayer_ = MainPlayer();
  int selectLargeClass_ = AchievementMainCfg::Overview, selectSmallClass_ = 1;
  Deeds totalPartList_, achievementPartList_;
  // Filled by ShowAward as cells come into view and read by RewardItemClick.
  std::map<std::string, int> rewardInfoDic_;  // reward items by achievement and place, as in "24201_0"

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_Exit, {this, [] { ClosePanel("AchievementMainUIPanel"); }});
    // The index counts within totalPartList_, so that list has to be replaced before the scroll
    // view is told its new length. Show keeps to this order. The same holds for the other list
    // below.
    ui.m_totalPartScrollView->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      SetItemInfo(cell.As<AchievementCell>(), *totalPartList_[size_t(index)]);
    }});
    ui.m_achievementPartScrollView->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      SetItemInfo(cell.As<AchievementCell>(), *achievementPartList_[size_t(index)]);
    }});
  }
  void OnStart() override {
    selectLargeClass_ = AchievementMainCfg::Overview;
    selectSmallClass_ = 1;
    ShowAll();
  }
  void Register() override { Listen<ReachedDeeds>(mainPlayer_, {this, &AchievementMainUIPanel::OnReached}); }
  void OnReached() {
    // A hidden panel skips the work, as OnStart draws everything anew.
    if (node->IsActive()) ShowAll();
  }
  void ShowAll() {
    SetTypeInfo(true);
    ShowPage();
    SetReceiveAllButton();
  }

  // ---- the state of achievements

  enum State { Claimable, InProgress, Claimed };  // in the order of the lists
  // An achievement without a record counts as in progress. A record with claimed at 0 means that
  // the goal is reached and the reward still waits.
  State StateOf(int deed) const {
    const auto reached = ReachedDeeds::Find(mainPlayer_, deed);
    return !reached ? InProgress : reached->claimed < 1 ? Claimable : Claimed;
  }
  // With `small` at 0 the whole large class counts, which serves the red dot of the outer tab.
  // Only the player's records are searched, since an achievement without one can't be claimable.
  // Records whose achievement isn't in the table are passed over.
  bool HasClaimable(int large, int small = 0) const {
    for (const ReachedDeeds& reached : ReachedDeeds::Of(mainPlayer_))
      if (const auto deed = loader_->GetConfig(reached.achievement);
          deed && reached.claimed < 1 && deed->LargeClass == large && (small == 0 || deed->smallClass == small))
        return true;
    return false;
  }
  int GetAchievementSchedule(const AchievementMainCfg& deed) const {
    // Once the goal is reached, the goal itself is shown as the progress, or 0 if the achievement
    // has none.
    return StateOf(deed.ID) == InProgress ? DeedSteps::Find(mainPlayer_, deed.ID)->progress : deed.Target().value_or(0);
  }
  // Points count as soon as the goal is reached, claimed or not. With 50 of 200 points the bar
  // stands at 0.25 and the text reads "50 / 200". A class without points gets an empty bar instead
  // of a division by zero.
  void ShowPoints(const Ref<Slider>& bar, const Ref<Text>& text, int large) const {
    int total = 0, reached = 0;
    for (auto& [id, deed] : loader_->GetData()) {
      if (large != AllClasses && deed.LargeClass != large) continue;
      total += deed.AddPoint;
      if (StateOf(id) != InProgress) reached += deed.AddPoint;
    }
    SetSlider(bar, total > 0 ? float(reached) / float(total) : 0);
    SetText(text, Format("{0} / {1}", {reached, total}));
  }

  // ---- the tabs of the classes

  // Shows the classes within the selected one below it. Without `showSmall` they unfold and fold alternately.
  void SetTypeInfo(bool showSmall) {
    // The tabs are told apart by the prefix of their names, because all of them share one parent.
    // Children with other names, such as the templates, are left alone.
    std::deque<Ref<Node>> largeNodes, smallNodes;  // existing tabs, to be reused
    bool wereSeen = false;
    for (const Ref<Node>& tab : ui.m_typeContent->node->Children()) {
      const bool isSmall = tab->name.starts_with("small_");
      if (!isSmall && !tab->name.starts_with("large_")) continue;
      // This has to be read before the tab is hidden below, or the small tabs would always seem to
      // be folded.
      wereSeen |= isSmall && tab->IsActiveSelf();
      (isSmall ? smallNodes : largeNodes).push_back(tab);
      tab->SetActive(false);
    }
    int place = 0;  // the template's place
    // Takes an old tab if one is left, otherwise copies the template. Tabs that nobody takes stay
    // hidden until a later call. The new name matters: the click handlers read the class from it,
    // and the next call sorts the tabs by it.
    const auto add = [&](std::deque<Ref<Node>>& before, const Ref<Rect>& pattern, const std::string& name) {
      Ref<Node> tab = before.empty() ? NarrowLayout::CopyInto(ui.m_typeContent->node, pattern->node) : before.front();
      if (!before.empty()) before.pop_front();
      // Places are given in the order of the calls, so the small tabs end up directly below their
      // large one, before the next large tab is added.
      tab->SetSiblingIndex(++place);
      tab->SetActive(true);
      tab->name = name;
      return tab;
    };
    for (int large : loader_->GetLargeClassList()) {
      if (large == AchievementMainCfg::Untold) continue;
      const bool isChosen = large == selectLargeClass_;
      ShowTab(add(largeNodes, ui.m_typeButton, Format("large_{0}", {large})), "outer",
          GetLanguageText(Format("LargeClass_{0}", {large})), isChosen, HasClaimable(large));
      // Only the selected class unfolds, and the overview never does. If the small tabs were
      // visible before and `showSmall` is false, they stay hidden, which folds the class.
      if (!isChosen || large == AchievementMainCfg::Overview || (!showSmall && wereSeen)) continue;
      for (int small : loader_->GetSmallClassList(large))
        ShowTab(add(smallNodes, ui.m_typeButtonInner, Format("small_{0}", {small})), "within", SmallName(large, small),
            small == selectSmallClass_, HasClaimable(large, small));
    }
  }
  static void ShowTab(
      const Ref<Node>& tab, const std::string& look, const std::string& name, bool isChosen, bool isClaimable) {
    SetText({tab, look + "_select/Text"}, name);
    SetText({tab, look + "_no/Text"}, name);
    SetActive({tab, look + "_select"}, isChosen);
    SetActive({tab, look + "_no"}, !isChosen);
    SetActive({tab, "redPoint"}, isClaimable);
  }
  // Puts the count of reached achievements into the name, for example "2/5" when two of five are
  // reached. Claimed ones count as well.
  std::string SmallName(int large, int small) const {
    int done = 0, all = 0;
    for (const auto& deed : DeedsOf(large, small)) {
      ++all;
      done += StateOf(deed->ID) != InProgress;
    }
    return GameItemUtil::GetLanguageThenFormat(
        Format("LargeClass_{0}_SmallClass_{1}", {large, small}), {Format("{0}/{1}", {done, all})});
  }
  // Choosing another class always unfolds it. Pressing the selected class again passes false, so
  // its small tabs fold or unfold. Either way the selection returns to small class 1.
  void LargeClassClick(int, Ref<Node> tab) {
    const int large = KeyOf(tab, "large_");
    const bool isOther = large != selectLargeClass_;
    selectLargeClass_ = large;
    selectSmallClass_ = 1;
    SetTypeInfo(isOther);
    ShowPage();
  }
  void SmallClassClick(int, Ref<Node> tab) {
    selectSmallClass_ = KeyOf(tab, "small_");
    // Here true keeps the small tabs open; false would fold them, since they are visible at the
    // time of the click.
    SetTypeInfo(true);
    ShowPage();
  }

  // ---- the achievements of a class

  Deeds DeedsOf(int large, int small) const {
    Deeds deeds;
    for (auto& [id, deed] : loader_->GetData())
      if (deed.LargeClass == large && deed.smallClass == small) deeds.push_back(&deed);
    return deeds;
  }
  void ShowPage() {
    const bool isOverview = selectLargeClass_ == AchievementMainCfg::Overview;
    SetActive(ui.m_totalPart, isOverview);
    SetActive(ui.m_achievementPart, !isOverview);
    isOverview ? TotalShow() : AchievementShow();
  }
  void TotalShow() {
    ShowPoints(ui.totalSlider, ui.totalText, AllClasses);
    // Each of the classes 2 to 7 has its own bar. The bar above them takes the sum over the whole
    // table.
    ShowPoints(ui.growSlider, ui.growText, 2);
    ShowPoints(ui.partnerSlider, ui.partnerText, 3);
    ShowPoints(ui.equipSlider, ui.equipText, 4);
    ShowPoints(ui.dailySlider, ui.dailyText, 5);
    ShowPoints(ui.societySlider, ui.societyText, 6);
    ShowPoints(ui.processSlider, ui.processText, 7);
    Deeds deeds;
    // The list of the overview holds the achievements that are earned with points, whichever class
    // they belong to.
    for (auto& [id, deed] : loader_->GetData())
      if (deed.ConditionType == Deed::Points) deeds.push_back(&deed);
    Show(ui.m_totalPartScrollView, totalPartList_, std::move(deeds));
  }
  void AchievementShow() {
    Show(ui.m_achievementPartScrollView, achievementPartList_, DeedsOf(selectLargeClass_, selectSmallClass_));
  }
  void Show(const Ref<LoopVerticalScrollView>& list, Deeds& shown, Deeds deeds) const {
    // The list is replaced and sorted before Resume, because the cells are filled from it by
    // index.
    shown = std::move(deeds);
    // The state goes first, then the subclass: a claimable achievement of subclass 9 stands before
    // one in progress of subclass 1. Equal ones keep the order of the table.
    std::ranges::stable_sort(shown, {}, [&](const auto& deed) { return std::pair(StateOf(deed->ID), deed->subclass); });
    list->Resume(int(shown.size()));
  }

  void SetItemInfo(const Ref<AchievementCell>& cell, const AchievementMainCfg& deed) {
    const State state = StateOf(deed.ID);
    // This must come before the rewards are shown, since ShowAward builds its keys from the name.
    // The claim button and the reward icons also find the achievement through it.
    cell->node->name = std::to_string(deed.ID);
    ShowNumbered(cell->ui.m_award, "item_{0}", int(deed.AwardItems.size() + deed.OccupationsItems.size()));
    cell->Reset();  // hides all rewards
    SetText(cell->ui.m_title_text, GetLanguageText(deed.title));
    SetText(cell->ui.m_integral_text, deed.AddPoint);
    SetText(cell->ui.m_describe_text,
        GameItemUtil::GetLanguageThenFormat(deed.content, {std::to_string(GetAchievementSchedule(deed))}));
    SetActive(cell->ui.m_receive_button, state == Claimable);
    SetActive(cell->ui.m_achieve, state == Claimed);
    SetActive(cell->ui.m_no_achieve, state == InProgress);
    int slot = 0;
    for (const DropItem& item : deed.AwardItems) ShowAward(*cell, slot++, item);
    // With two common rewards, the second of three profession rewards sits in slot 3, and slots 2
    // and 4 stay hidden. Counting the skipped ones ties each slot number to one entry of the
    // table.
    for (const DropItem& item : deed.OccupationsItems) {  // rewards for other professions leave a gap
      if (item.Prof == mainPlayer_->Get(prop::Prof)) ShowAward(*cell, slot, item);
      ++slot;
    }
  }
  void ShowAward(const AchievementCell& cell, int slot, const DropItem& item) {
    const Ref<Node> place = cell.ui.m_award->node->Find(Format("item_{0}", {slot}));
    if (!place) return;
    ShowReward(place, item.ItemID, std::to_string(item.Count));
    // emplace keeps an entry that is already there. That is enough, because the same achievement
    // and slot lead to the same item each time the cell is drawn.
    rewardInfoDic_.emplace(Format("{0}_{1}", {cell.node->name, slot}), item.ItemID);
  }
  void RewardItemClick(int, Ref<Node> icon) {
    // Rebuilds the key of ShowAward from the names above the icon: the cell "24201" and the slot
    // "item_0" give "24201_0".
    const auto item = rewardInfoDic_.find(Format("{0}_{1}", {KeyOf(icon), KeyOf(icon, "item_")}));
    if (item != rewardInfoDic_.end()) TipsUtil::OnlyShowTipsByID(item->second);
  }

  // ---- claiming rewards

  void ReqGetAwardClick(int, Ref<Node> button) { Send(ClaimAchievement{KeyOf(button)}); }
  void ReqGetAllAwardClick() {
    // The click still arrives while the button is grey, so it has to be stopped here.
    if (IsGrey(*ui.receiveAll)) return;
    // Claims across all classes that have a tab, not just the selected one, with a separate
    // request for each achievement.
    for (auto& [id, deed] : loader_->GetData())
      if (deed.LargeClass != AchievementMainCfg::Untold && StateOf(id) == Claimable) Send(ClaimAchievement{id});
  }
  void SetReceiveAllButton() {
    bool isClaimable = false;
    for (auto& [id, deed] : loader_->GetData()) isClaimable |= StateOf(id) == Claimable;
    SetGrey(ui.receiveAll, !isClaimable);
  }
};
REGISTER(AchievementMainUIPanel);
