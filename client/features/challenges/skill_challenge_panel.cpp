// The duels with masters. Each master teaches a skill to players who win. Another page shows the rings of the seasons.
#include "figures/ui_model.h"
#include "net/cross_controller.h"
#include "records/challenges.h"
#include "records/events.h"
#include "services/activities/new_activity_manage.h"
#include "services/events/event_checks.h"
#include "services/vip.h"
#include "tables/challenges.h"
#include "tables/items.h"
#include "tables/named.h"
#include "tables/property_texts.h"
#include "tables/rules.h"
#include "tables/skill_clones.h"
#include "tables/style_growth.h"
#include "tables/tricks.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"
#include "ui/lists/chosen_rows.h"
#include "ui/openings/fights.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

// Shows a page of duels as a horizontal list and the details of the chosen one, from which the
// player can start the duel or put a season ring on or off. OnStart gives a button to each page
// type in the table, and ShowPage hands the rows of a page to rows_. SetEventItem then fills the
// cells and ShowChosen the details. Both read selectedType_, which decides whether a row is judged
// as a duel, a covenant step or a ring, so it must be set before rows_ opens.
struct SkillChallengeCellManifest {
  WIDGET(UIModel, model);
  WIDGET(Text, ChapterText);
  WIDGET(Text, FabaoText);
  WIDGET(Text, CloneNameText);
  WIDGET(Rect, proceeding);  // shown for the next duel, or for a ring whose season is on
  WIDGET(Rect, reseizure);   // shown if the duel is won
  WIDGET(Rect, finish);      // shown for a ring whose season is over
  WIDGET(Rect, noopen);
  WIDGET(Rect, wear);
  WIDGET(Rect, SelectSprit);  // shown if it is selected
};
class SkillChallengeCell : public CellOf<SkillChallengeCellManifest> {};
REGISTER(SkillChallengeCell);

struct SkillChallengePanelManifest {
  WIDGET(Rect, btns);  // contains a button for each page; the first page's button comes last
  WIDGET(LoopHorizontalScrollView, m_eventBtnView, SkillChallengeCell, "View1/Scroll View");
  WIDGET(Text, m_titleText);  // the page's title
  WIDGET(Text, view2Name);
  WIDGET(UIModel, model);
  WIDGET(Rect, effect);
  WIDGET(TriggerListener, potentialBtn);
  WIDGET(Rect, m_view2, "View2");
  WIDGET(Rect, content, "View2/FabaoContent");
  WIDGET(Rect, lesson, "View2/FabaoContent/Image");  // the effect of the master's skill, and the start button
  WIDGET(Rect, potential, "View2/FabaoContent/SkillContent");  // replaces it by what the skill can become
  WIDGET(Rect, m_startBtn, "View2/FabaoContent/Image/StartBtn");
  WIDGET(Rect, ring, "View2/FabaoContent/season_ring");
  WIDGET(Rect, noget, "View2/FabaoContent/noget");  // replaces it if the player doesn't have the ring
  WIDGET(Rect, m_wearBtn, "View2/FabaoContent/season_ring/WearBtn");
  WIDGET(Rect, m_putoffBtn, "View2/FabaoContent/season_ring/PutOffBtn");
};

class SkillChallengePanel : public UIBase {
  HANDLER(SelectedEvent);
  HANDLER(DoSkillSpecficBtn);
  HANDLER(DoExit);
  HANDLER(DoBack);
  SkillChallengePanelManifest ui;
  using Challenge = const SkillCloneCfg*;
  // PageOf takes the addresses of rows inside the table's dictionary, so these pointers hold only
  // while the table keeps those rows.
  ChosenRows<Challenge> rows_;
  int selectedType_ = 0;
  // A PageType other than these three gets the plain rules: a row is won when its event is
  // completed, and the start button ignores the player's level.
  enum Page { ByLevel = 2, Covenant = 3, Rings = 4 };
  static constexpr int shine = 8000069;

  void Init() override {
    CrossControllerManager::CheckCrossController(node);
    ReadManifest(ui);
    rows_.Use(ui.m_eventBtnView, {this, &SkillChallengePanel::SetEventItem}, {this, &SkillChallengePanel::ShowChosen});
    SetBtnClick(ui.potentialBtn, {this, [this] { ShowPotential(true); }});
    SetBtnClick(ui.m_startBtn, {this, [this] { DoEventStart(); }});
    SetBtnClick(ui.m_wearBtn, {this, [this] { Ask<PutOnSeasonRing>(); }});
    SetBtnClick(ui.m_putoffBtn, {this, [this] { Ask<TakeOffSeasonRing>(); }});
  }
  void OnStart() override {  // may be opened with a page and the index of a duel
    std::vector<int> pages;  // in the table's order
    for (auto& [id, row] : ConfigManager::Get<SkillCloneCfgLoader>()->SkillCloneCfgDic())
      if (std::ranges::count(pages, row.PageType) == 0) pages.push_back(row.PageType);
    if (pages.empty()) return;
    auto buttons = ShowChildren(ui.btns->node, int(pages.size()));
    // The children run opposite to the pages. With pages {2, 3, 4}, the last child becomes page 2
    // and the first child page 4.
    std::ranges::reverse(buttons);
    for (size_t i = 0; i < buttons.size(); ++i) {
      // SelectPage and ShowPage get the page type back from this name through KeyOf.
      buttons[i]->name = std::to_string(pages[i]);
      for (const char* caption : {"btn_hide", "btn_show"})
        SetText({buttons[i], caption}, GetLanguageText(PageOf(pages[i]).front()->Page));
      TriggerListener::Get(buttons[i])->AddEventListener(PointerKind::Click, {this, &SkillChallengePanel::SelectPage});
    }
    const auto [page, duel] = Given<int, int>();
    // Unless exactly two values were given, page and duel are ignored and the first page of the
    // table opens.
    if (Data().Count() != 2) return ShowPage(pages[0]);
    ShowPage(page, duel);
    SetActive(ui.m_view2, true);
  }
  // Marks and buttons are worked out from these records while drawing and are not stored, so a
  // change of rings, event counts or level needs a new drawing.
  void Register() override {
    Listen<SeasonRings>(MainPlayer(), {this, [this] { rows_.Show(); }});
    Listen<EventCounts>(MainPlayer(), {this, [this] { rows_.Show(); }});
    Listen(MainPlayer(), prop::Level, {this, [this] { rows_.Show(); }});
  }
  void OnClose() override { StopUIEffect(shine, ui.effect); }

  static std::vector<Challenge> PageOf(int type) {
    std::vector<Challenge> page;
    for (auto& [id, row] : ConfigManager::Get<SkillCloneCfgLoader>()->SkillCloneCfgDic())
      if (row.PageType == type) page.push_back(&row);
    return page;
  }
  // A click on the open page does nothing, so it doesn't move the selection back to the first duel
  // that isn't won.
  void SelectPage(int, Ref<Node> button) {
    if (const int type = KeyOf(button); type != selectedType_) ShowPage(type);
  }
  void ShowPage(int type, int duel = -1) {  // without `duel`, selects the first duel that isn't won
    const auto page = PageOf(type);
    // An unknown type leaves the current page as it is. Without this return, the index below would
    // become -1 for an empty page.
    if (page.empty()) return;
    selectedType_ = type;
    for (auto& button : ui.btns->node->Children()) SetSelected(button, KeyOf(button) == type);
    // An index outside the page counts as not given.
    if (duel < 0 || duel >= int(page.size())) {
      const auto next = std::ranges::find_if_not(
          page, [](Challenge each) { return RuleUtils::CheckNewTaskSystemCompleted(each->ID); });
      // If all duels are won, next is the end of the page, so the last duel is taken: with 6 of 6
      // won, min(6, 5) gives 5.
      duel = std::min(int(next - page.begin()), int(page.size()) - 1);
    }
    rows_.Open(page, page[size_t(duel)]);
    // The second argument moves on in steps with the selected duel: index 5 gives 0, index 7 gives
    // 3 and index 8 gives 5.
    ui.m_eventBtnView->Resume(int(page.size()), duel >= 8 ? 5 : duel >= 6 ? 3 : 0);
  }
  void DoExit() { Close(); }
  void DoBack() { Close(); }
  void SelectedEvent(int, Ref<Node> cell) {
    rows_.Choose(cell);
    SetActive(ui.m_view2, true);
  }

  // ---- the list

  void SetEventItem(Ref<LoopViewPoolCell> cell, const Challenge& row) {
    auto& its = cell.As<SkillChallengeCell>()->ui;
    cell->node->name = std::to_string(rows_.IndexOf(row));
    ShowFigure(its.model, *row, 2.5f);
    SetText(its.ChapterText, GetLanguageText(row->Chapter));
    SetText(its.FabaoText, GetLanguageText(row->language));
    SetText(its.CloneNameText, GetLanguageText(row->CloneName));
    // Rings are looked up on their own page only. Elsewhere this stays empty, which turns off the
    // ring marks below.
    const auto ring = selectedType_ == Rings ? SeasonRings::Find(MainPlayer(), row->ID) : std::nullopt;
    const bool isWon = selectedType_ == Covenant
        ? IsStepDone(row)
        : selectedType_ != Rings && RuleUtils::CheckNewTaskSystemCompleted(row->ID);
    // Finds the first row that isn't won, so at most one cell is marked as next. If the first two
    // of four duels are won, that is the third.
    auto next = std::ranges::find_if_not(
        rows_.Rows(), [](Challenge each) { return RuleUtils::CheckNewTaskSystemCompleted(each->ID); });
    const bool isNext =
        selectedType_ != Covenant && selectedType_ != Rings && next != rows_.Rows().end() && *next == row;
    // Cells are pooled, so each mark is switched off as well as on. Otherwise a reused cell could
    // keep the marks of its former row.
    SetActive(its.reseizure, isWon);
    SetActive(its.proceeding, isNext || (ring && ring->state == SeasonRings::Running));
    SetActive(its.finish, ring && (ring->state == SeasonRings::Won || ring->state == SeasonRings::Missed));
    SetActive(its.noopen, ring && ring->state == SeasonRings::NotYet);
    SetActive(its.wear, ring && ring->worn > 0);
    SetActive(its.SelectSprit, rows_.IsChosen(row));
    SetActive({cell->node, "select"}, rows_.IsChosen(row));
  }
  static void ShowFigure(const Ref<UIModel>& model, const SkillCloneCfg& row, float scale) {
    model->IsSwitch = true;
    model->objScale(Vec3(scale));
    model->ChangeObjectModel(row.ModelName, Format("models/mdl_{0}.bundle", {row.ModelName}));
  }
  // True if a step of the covenant is done. The steps belong to an activity, and the last one is for VIPs.
  bool IsStepDone(Challenge row) const {
    // The position of a type here is the row's position on the covenant page, so the order must
    // match the table.
    constexpr int covenant = 1005, types[] = {34, 10, 26, 48};
    const int index = rows_.IndexOf(row);
    // This comes before the lookup by type, so the last row depends on VIP alone. With five rows,
    // indexes 0 to 3 use the types above and index 4 uses this.
    if (index + 1 == rows_.Count()) return VipInfoManager::IsVipVaild();
    if (index >= int(std::size(types))) return false;
    const auto steps = NewActivityManage::GetSubActivityInfoS(covenant);
    if (!steps) return false;
    // The division drops the last four digits of SubType: 340002 gives 34, which belongs to the
    // first row.
    auto step = std::ranges::find_if(*steps, [&](auto& each) { return each->SubType / 10'000 == types[index]; });
    return step != steps->end() && (*step)->Status == NewActivityStatus::Completed;
  }

  // ---- the selected challenge

  Challenge Chosen() const { return rows_.Chosen() ? *rows_.Chosen() : nullptr; }
  void ShowChosen() {
    const Challenge row = Chosen();
    if (!row) return;
    SetText(ui.m_titleText, GetLanguageText(row->Page));
    SetText(ui.view2Name, GetLanguageText(row->language));
    const Ref<Node> content = ui.content->node;
    SetText({content, "TypeTitle/name"}, GetLanguageText(row->CloneName));
    SetText({content, "ContentText"}, GetLanguageText(row->CloneView));
    SetText({content, "TitieText"}, Format("{0} {1}", {GetLanguageText(row->Chapter), GetLanguageText(row->FaBao)}));
    ShowFigure(ui.model, *row, 2);
    PlayUIEffect(shine, ui.effect, SortTypeEnum::FRONT, true);
    // These panes are reset for each chosen row, so that a row doesn't inherit the potential or
    // the missing ring of the one before. ShowRing may turn noget on again.
    SetActive(ui.noget, false);
    SetActive(ui.lesson, selectedType_ != Rings);
    SetActive(ui.potential, false);
    if (selectedType_ == Rings) ShowRing(*row);
    else SetActive(ui.ring, false);
    // Needed for rings too: the item's name and the skill's icon and name lie outside the lesson
    // pane, which is hidden on that page.
    ShowLesson(*row);
  }
  void ShowLesson(const SkillCloneCfg& row) {
    // The item depends on the player's profession, so the same duel can show different skills to
    // different players.
    if (auto manual = GameItemUtil::GetItemMainCfg(row.GetItemByProf(MainPlayer()->Get(prop::Prof)))) {
      // The item carries its skill as a number in text form: "1203" leads to rule 1203 and the
      // text "skill_name_1203".
      const int skill = ParseInt(manual->CustomArgs);
      const Ref<Node> content = ui.content->node;
      SetText({content, "FabaoImage/Text"}, GetLanguageText("name_" + std::to_string(manual->ID)));
      SetText({content, "Image/ContentText2"}, GetLanguageText(manual->HrefEvent));
      const Ref<RuleCfg> rule = FindRule(skill);
      if (rule && !rule->SkillIcon.empty()) SetPhoto({content, "skill/icon"}, rule->SkillIcon);
      SetText({content, "skill/SkillName"}, GetLanguageText("skill_name_" + std::to_string(skill)));
      SetText({content, "Image/ContentText1"}, SkillFactionUtil::SetDes(skill, 1));
    }
    // The duel's ID is also the ID of its event rule. Without a rule the level limit is 0.
    const Ref<RuleCfg> event = FindRule(row.ID);
    const int level = event ? RuleUtils::GetEventLevelLimit(*event) : 0;
    const bool isByTask = row.ID == Named::FirstTaskDuel || row.ID == Named::SecondTaskDuel;
    // A duel that is won can't be started again from here, and neither can the two named task
    // duels. The level counts on the ByLevel page only: with a limit of 40, a player at level 39
    // gets no button there.
    SetActive(ui.m_startBtn,
        selectedType_ != Covenant && !RuleUtils::CheckNewTaskSystemCompleted(row.ID) && !isByTask &&
            RuleUtils::CheckPreEventCompleted(event) &&
            (selectedType_ != ByLevel || MainPlayer()->Get(prop::Level) >= level));
  }
  void ShowPotential(bool shown) {
    SetActive(ui.potential, shown);
    SetActive(ui.lesson, !shown);
  }
  void DoSkillSpecficBtn() { ShowPotential(false); }
  void ShowRing(const SkillCloneCfg& row) {
    const auto ring = SeasonRings::Find(MainPlayer(), row.ID);
    // A ring without a record counts as not worn. The two conditions are opposites, so one of the
    // two buttons is on at a time.
    SetActive(ui.m_wearBtn, !ring || ring->worn < 1);
    SetActive(ui.m_putoffBtn, ring && ring->worn > 0);
    if (!ring) return;
    // The stats depend on the ring's rank as well as its ID, with one text for each property.
    if (auto gives = ConfigManager::Get<SeasonRingPropCfgLoader>()->GetConfig(row.ID, ring->rank)) {
      const auto texts = ShowNumbered({ui.ring->node, "property"}, "property_{0}", int(gives->ProPLong.size()));
      for (size_t i = 0; i < texts.size(); ++i)
        SetText(texts[i], GameItemUtil::GetPropertyFullFormat(gives->ProPLong[i], "{0} +{1}", 2).value_or(""));
    }
    SetActive(ui.ring, ring->state == SeasonRings::Won);
    SetActive(ui.noget,
        ring->state == SeasonRings::Missed || ring->state == SeasonRings::Running ||
            ring->state == SeasonRings::NotYet);
  }
  // Works for commands with a ring field. It changes nothing in the panel itself: Register listens
  // for the changed SeasonRings record.
  template <IsCommand Wish>
  void Ask() {
    if (Chosen()) Send(Wish{.ring = Chosen()->ID});
  }

  // Shows the recommended stats first if the player is weaker than that.
  void DoEventStart() {
    const Challenge row = Chosen();
    if (!row) return;
    auto advice = ConfigManager::Get<FightRecCfgLoader>()->GetValue(row->ID);
    // One weak stat is enough. If 500 attack and 300 defence are proposed, a player with 600 and
    // 250 sees the advice first. A duel without an advice row starts at once.
    if (advice &&
        (GameItemUtil::GetPlayerAtk(MainPlayer()) < advice->ProposalAtk ||
            GameItemUtil::GetPlayerDef(MainPlayer()) < advice->ProposalDef)) {
      // This panel stays open and no JoinEvent is sent on this path.
      OpenPanel(SeeDuelAdvice{.duel = row->ID});
      return;
    }
    Send(JoinEvent{.event = row->ID});
    Close();
  }
};
REGISTER(SkillChallengePanel);
