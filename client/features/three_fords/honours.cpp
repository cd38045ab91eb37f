/*
 * Holds two panels: a list of achievements with claimable rewards, and an introduction with
 * pictures. In the first, StateOf derives the state of an achievement from the player's records,
 * both for drawing a row and for checking a tap. Claiming only sends a message, and the listener
 * for ReachedDeeds redraws the list afterwards. The second panel chooses its one visible button by
 * whether the main story still has a task.
 */
#include "net/network_manager.h"
#include "records/achievements.h"
#include "services/tasks/task_book.h"
#include "tables/achievements.h"
#include "ui/items/item_slot.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/fights.h"
#include "ui/panel.h"

struct MobaPrizeCellManifest {
  WIDGET(Text, condition);
  WIDGET(Rect, no_reach);
  WIDGET(TriggerListener, button);
  WIDGET(Rect, receive);
  WIDGET(Rect, m_contnet);
};
class MobaPrizeCell : public CellOf<MobaPrizeCellManifest> {};
REGISTER(MobaPrizeCell);

struct HonourRewardPanelManifest {
  WIDGET(LoopVerticalScrollView, m_scrollView, MobaPrizeCell);
};

// What one can achieve in battles of teams, once each.
class HonourRewardPanel : public UIBase {
  HANDLER(OnClick);
  enum State { Open, Reached, Claimed };
  HonourRewardPanelManifest ui;
  ListRows<int> honours;

  void Init() override {
    ReadManifest(ui);
    honours.Use(ui.m_scrollView, {this, &HonourRewardPanel::ShowHonour});
  }
  void OnStart() override {
    honours.Open(ConfigManager::Get<AchievementMainCfgLoader>()->GetLargeClassList(AchievementMainCfg::Untold));
  }
  void Register() override {
    Listen<ReachedDeeds>(MainPlayer(), {this, [this] { honours.Show(); }});
  }
  static State StateOf(int id) {
    const auto row = ReachedDeeds::Find(MainPlayer(), id);
    // A missing record means Open. A record with claimed at 0 means Reached, and one with claimed
    // at 1 means Claimed.
    return !row ? Open : row->claimed < 1 ? Reached : Claimed;
  }
  void ShowHonour(Ref<LoopViewPoolCell> cell, const int& id) {
    auto& row = cell.As<MobaPrizeCell>()->ui;
    auto honour = ConfigManager::Get<AchievementMainCfgLoader>()->GetConfig(id);
    const State state = StateOf(id);
    SetText(row.condition, GetLanguageText(honour->content));
    ShowItems(row.m_contnet, honour->AwardItems);
    SetActive(row.no_reach, state == Open);
    SetActive(row.button, state == Reached);
    SetActive(row.receive, state == Claimed);
  }
  void OnClick(int, Ref<Node> button) {
    const int* id = honours.At(button);
    // The state is read again at the tap, so a second tap after the record has changed to claimed
    // sends nothing.
    if (id && StateOf(*id) == Reached) Send(ClaimAchievement{*id});
  }
};
REGISTER(HonourRewardPanel);

struct MakioPhotoWallPanelManifest {
  WIDGET(TriggerListener, next);
  WIDGET(TriggerListener, arena);  // for whoever has ended the story
};

// Pictures of the battle, for who hears of it for the first time.
class MakioPhotoWallPanel : public UIBase {
  HANDLER(OnNext);
  HANDLER(OnArena);
  MakioPhotoWallPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    constexpr int story = int(TaskLineType::TASK_LINE_MAINLINE);
    // A task that is accepted or ready to be accepted keeps the story going. Only if both lists
    // are empty does the button to the arena replace the one to the next task.
    const bool goesOn = !TaskBook::Accepted(story).empty() || !TaskBook::Prepared(story).empty();
    SetActive(ui.next, goesOn);
    SetActive(ui.arena, !goesOn);
  }
  void OnArena() {
    OpenPanel(SeeArenas{.page = "MakinoBattleMainPanel"});
    Close();
  }
  void OnNext() {  // on with the task at hand
    // The task is continued through the city's task panel. If that panel doesn't exist, the tap
    // just closes this one.
    if (GetPanel("CityTaskUIPanel")) CallPanel("CityTaskUIPanel", "OnMarryPreBtnClick");
    Close();
  }
};
REGISTER(MakioPhotoWallPanel);
