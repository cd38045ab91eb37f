#pragma once
#include "net/subscriptions.h"
#include "services/team.h"
#include "tables/tasks.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

// The rows of the trackers: a quest, a team member, a boss.

struct CityPanelTaskCellManifest {
  WIDGET(Text, headline);
  WIDGET(Text, particular);
  WIDGET(Rect, xuanzhong);     // shown if the row is selected
  WIDGET(Rect, bgxuanzhong);
  WIDGET(Rect, flying_shoes);
  WIDGET(Rect, task_info);
  WIDGET(Rect, escort_info);   // replaces task_info for an escort
  WIDGET(Text, escort_title);
  WIDGET(Text, escort_text);
  WIDGET(SImage, escort_icon);
  WIDGET(SImage, escort_frame);
  WIDGET(SImage, escort_bg);
  WIDGET(Slider, m_hpSlider);
  WIDGET(Rect, escort_game);   // the cart is on its way
  WIDGET(Rect, powerShow);     // there are ways to become stronger
};
class CityPanelTaskCell : public LoopViewPoolCell {
  HANDLER(DropTask);  // asks the player, then gives the quest up

 public:
  CityPanelTaskCellManifest ui;
  int task_id = 0;

  void Init() override;
  void Reset() override;
  void ShowEscort();  // to be called for an escort; the cell shows its progress from now on

 private:
  void DropTask();
  void OnPlayerChanged(Ref<NetObject>, const std::string& name, const Variant&, const Variant&);
  void OnDestroy() override { player_.EndAll(); }
  bool IsEscort() const;
  Subscriptions player_;
};

// A hint below the quests. Its text is in the sheet.
struct CityPanelTaskTipsCellManifest {
  WIDGET(Text, btnName);
};
class CityPanelTaskTipsCell : public CellOf<CityPanelTaskTipsCellManifest> {};

struct CityPanelTeamCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(Text, distance);
  WIDGET(Rect, levelIcon);
  WIDGET(Rect, sceneHint);
};
class CityPanelTeamCell : public LoopViewPoolCell {
 public:
  CityPanelTeamCellManifest ui;
  void Init() override { ReadManifest(ui); }
  void Show(const TeamMembers& member);
  void ShowHint(const std::string& message);
  void HideHint() { SetActive(ui.sceneHint, false); }
};
// A member's mark beside the tab, with its nodes "show" and "far".
void ShowTeamMark(const Ref<Node>& mark, Team::Place place);

struct CityPanelBossCellManifest {
  WIDGET(Text, bossName);
  WIDGET(Text, bossLevel);
  WIDGET(Text, bossTime, "time");
  WIDGET(Rect, bossSelect, "select");
};
class CityPanelBossCell : public LoopViewPoolCell {
 public:
  CityPanelBossCellManifest ui;
  int bossID = 0;
  void Init() override { ReadManifest(ui); }

 private:
  void OnUpdate() override;  // counts down until the boss appears again
};
