#include "net/network_manager.h"
#include "records/achievements.h"
#include "tables/achievements.h"
#include "ui/items/item_slot.h"
#include "ui/lists/chosen_rows.h"
#include "ui/panel.h"

struct AchievementTypeCellManifest {
  WIDGET(Text, large);
  WIDGET(Text, small);
  WIDGET(Rect, redPoint);
};
class AchievementTypeCell : public CellOf<AchievementTypeCellManifest> {};
REGISTER(AchievementTypeCell);

struct AchievementCellManifest {
  WIDGET(Text, m_title_text);
  WIDGET(Text, m_describe_text);
  WIDGET(Text, m_integral_text);
  WIDGET(Rect, m_award);
  WIDGET(TriggerListener, m_receive_button);
  WIDGET(Rect, m_achieve);     // it has been claimed
  WIDGET(Rect, m_no_achieve);  // not reached yet
};
class AchievementCell : public CellOf<AchievementCellManifest> {};
REGISTER(AchievementCell);

struct AchievementMainUIPanelManifest {
  WIDGET(LoopVerticalScrollView, m_typeContent, AchievementTypeCell);
  WIDGET(Rect, m_totalPart);  // a bar for each class, on the overview
  WIDGET(LoopVerticalScrollView, m_achievementPartScrollView, AchievementCell);
  WIDGET(TriggerListener, receiveAll);
};

// All deeds by their classes, what each asks for and gives. The first class is the overview: the points of all.
class AchievementMainUIPanel : public UIBase {
  HANDLER(ClassClick);
  HANDLER(ReqGetAwardClick);
  HANDLER(ReqGetAllAwardClick);

  // A class, or with a number above 0 one within it, which is seen while the large one is open.
  struct Class {
    int large = 0, small = 0;
    bool operator==(const Class&) const = default;
  };
  AchievementMainUIPanelManifest ui;
  Ref<AchievementMainCfgLoader> deeds = ConfigManager::Get<AchievementMainCfgLoader>();
  ChosenRows<Class> classes;
  ChosenRows<Row<AchievementMainCfg>> shown;
  int selectLargeClass = AchievementMainCfg::Overview, selectSmallClass = 1;
  bool isOpen = true;  // the small classes of the large one are seen

  void Init() override {
    ReadManifest(ui);
    classes.Use(ui.m_typeContent, {this, &AchievementMainUIPanel::ShowClass});
    shown.Use(ui.m_achievementPartScrollView, {this, &AchievementMainUIPanel::ShowDeed});
  }
  void OnStart() override {
    selectLargeClass = AchievementMainCfg::Overview;
    selectSmallClass = 1;
    isOpen = true;
    classes.Open(Classes());
    OpenClass();
  }
  void Register() override {
    Listen<ReachedDeeds>(MainPlayer(), {this, &AchievementMainUIPanel::ShowAgain});
    Listen<DeedSteps>(MainPlayer(), {this, &AchievementMainUIPanel::ShowAgain});
  }
  void ShowAgain() {
    classes.Show();
    shown.Show(InOrder());
    ShowAround();
  }

  // ---- how it stands

  enum State { Claimable, InProgress, Claimed };
  static State StateOf(int deed) {
    const auto reached = ReachedDeeds::Find(MainPlayer(), deed);
    return !reached ? InProgress : reached->claimed < 1 ? Claimable : Claimed;
  }
  bool HasClaimable(int large, int small = 0) const {
    for (auto& [id, deed] : deeds->GetData())
      if (deed.LargeClass == large && (small == 0 || deed.smallClass == small) && StateOf(id) == Claimable) return true;
    return false;
  }
  struct Points {
    int reached = 0, all = 0;
  };
  Points PointsOf(int large) const {  // 0: of all classes
    Points points;
    for (auto& [id, deed] : deeds->GetData()) {
      if (large != 0 && deed.LargeClass != large) continue;
      points.all += deed.AddPoint;
      if (StateOf(id) != InProgress) points.reached += deed.AddPoint;
    }
    return points;
  }

  // ---- the classes

  std::vector<Class> Classes() const {
    std::vector<Class> list;
    for (int large : deeds->GetLargeClassList()) {
      if (large == AchievementMainCfg::Untold) continue;
      list.push_back({large, 0});
      if (large == selectLargeClass && large != AchievementMainCfg::Overview && isOpen)
        for (int small : deeds->GetSmallClassList(large)) list.push_back({large, small});
    }
    return list;
  }
  void ShowClass(Ref<LoopViewPoolCell> cell, const Class& which) {
    auto& its = cell.As<AchievementTypeCell>()->ui;
    const bool isLarge = which.small == 0;
    SetActive(its.large, isLarge);
    SetActive(its.small, !isLarge);
    SetActive(its.redPoint, HasClaimable(which.large, which.small));
    SetActive(cell->node->FindBelow("chosen"),
        which.large == selectLargeClass && (isLarge || which.small == selectSmallClass));
    if (isLarge) return SetText(its.large, GetLanguageText(Format("LargeClass_{0}", {which.large})));
    int done = 0, all = 0;
    for (auto& [id, deed] : deeds->GetData())
      if (deed.LargeClass == which.large && deed.smallClass == which.small) {
        ++all;
        done += StateOf(id) != InProgress;
      }
    SetText(its.small,
        GameItemUtil::GetLanguageThenFormat(
            Format("LargeClass_{0}_SmallClass_{1}", {which.large, which.small}), {Format("{0}/{1}", {done, all})}));
  }
  void ClassClick(int, Ref<Node> cell) {
    const Class* tapped = classes.At(cell);
    if (!tapped) return;
    if (tapped->small > 0) selectSmallClass = tapped->small;
    else {
      isOpen = tapped->large != selectLargeClass || !isOpen;
      selectLargeClass = tapped->large;
      selectSmallClass = 1;
    }
    classes.Show(Classes());
    OpenClass();
  }

  // ---- its deeds

  void OpenClass() {
    shown.Open(InOrder());
    ShowAround();
  }
  std::vector<Row<AchievementMainCfg>> InOrder() const {
    std::vector<Row<AchievementMainCfg>> list;
    for (auto& [id, deed] : deeds->GetData())
      if (selectLargeClass == AchievementMainCfg::Overview
              ? deed.ConditionType == Deed::Points
              : deed.LargeClass == selectLargeClass && deed.smallClass == selectSmallClass)
        list.push_back(&deed);
    std::ranges::stable_sort(
        list, {}, [](const Row<AchievementMainCfg>& deed) { return std::pair(StateOf(deed->ID), deed->subclass); });
    return list;
  }
  void ShowAround() {
    const bool isOverview = selectLargeClass == AchievementMainCfg::Overview;
    SetActive(ui.m_totalPart, isOverview);
    const auto bars = ui.m_totalPart->node->Children();
    for (int i = 0; isOverview && i < int(bars.size()); ++i) {  // all of them, then class by class
      const Points points = PointsOf(i == 0 ? 0 : i + 1);
      SetSlider(bars[size_t(i)]->FindBelow("slider"), points.all > 0 ? float(points.reached) / float(points.all) : 0);
      SetText(bars[size_t(i)]->FindBelow("points"), Format("{0} / {1}", {points.reached, points.all}));
    }
    SetGrey(ui.receiveAll, Waiting().empty());
  }
  void ShowDeed(Ref<LoopViewPoolCell> cell, const Row<AchievementMainCfg>& deed) {
    auto& its = cell.As<AchievementCell>()->ui;
    const State state = StateOf(deed->ID);
    const int progress =
        state == InProgress ? DeedSteps::Find(MainPlayer(), deed->ID)->progress : deed->Target().value_or(0);
    SetText(its.m_title_text, GetLanguageText(deed->title));
    SetText(its.m_describe_text, GameItemUtil::GetLanguageThenFormat(deed->content, {progress}));
    SetActive(its.m_integral_text, deed->AddPoint > 0);
    SetText(its.m_integral_text, GameItemUtil::GetLanguageThenFormat("deed_points", {deed->AddPoint}));
    SetActive(its.m_receive_button, state == Claimable);
    SetActive(its.m_achieve, state == Claimed);
    SetActive(its.m_no_achieve, state == InProgress);
    ShowItems(its.m_award, deed->AwardsFor(MainPlayer()->Get(prop::Prof)));
  }

  static void Claim(int deed) { Send(ClaimAchievement{deed}); }
  void ReqGetAwardClick(int, Ref<Node> button) {
    if (const auto* deed = shown.At(button); deed) Claim((*deed)->ID);
  }
  std::vector<int> Waiting() const {
    std::vector<int> waiting;
    for (auto& [id, deed] : deeds->GetData())
      if (deed.LargeClass != AchievementMainCfg::Untold && StateOf(id) == Claimable) waiting.push_back(id);
    return waiting;
  }
  void ReqGetAllAwardClick(int, Ref<Node>) {
    for (int deed : Waiting()) Claim(deed);
  }
};
REGISTER(AchievementMainUIPanel);
