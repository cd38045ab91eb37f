#pragma once  // To make a page that lists bosses, shows the selected one and leads to it: BossListPanel
#include <set>

#include "features/bosses/boss_cells.h"
#include "figures/ui_model.h"
#include "platform/widgets/toggle.h"
#include "records/bosses.h"
#include "ui/lists/chosen_rows.h"
#include "ui/lists/list_rows.h"

struct BossListManifest {
  WIDGET(LoopVerticalScrollView, mainView, BossWorldBossCell);
  WIDGET(UIModel, uiModel);
  WIDGET(Text, bossNameText);
  WIDGET(Text, fatigueText);
  WIDGET(Rect, propGo);                     // the boss's stats
  WIDGET(TriggerListener, dropBtn);         // replaces the stats by the drops
  WIDGET(Rect, dropGo);
  WIDGET(TriggerListener, bossmessageBtn);  // replaces the drops by the stats
  WIDGET(LoopScrollView, dropView, BossWorldDropCell);
  WIDGET(Rect, levelHint);                  // shown if the boss drops nothing for the player's level
  WIDGET(Toggle, noticeToggle);
  WIDGET(TriggerListener, recordBtn);
  WIDGET(Rect, recordGo);
  WIDGET(LoopScrollView, recordView, BossWorldRecordCell);
  WIDGET(TriggerListener, startBtn);
};

// A page of the boss window. It lists the bosses that the player's level allows. Of the selected boss it shows the
// figure, the stats or the drops, who defeated it, a switch for a notice when it appears, and the way to it. Each page
// chooses its bosses and what to ask on the way. The sheet contains the part boss_page.
class BossListPanel : public UIBase {
 protected:
  static constexpr int valley = 1, house = 2;
  explicit BossListPanel(int page) : page_(page) {}

  virtual std::vector<Ref<BossInfo>> FindBosses() const;  // the bosses of the page, the weakest first
  virtual std::string Headline() const = 0;
  virtual void Start(const Ref<BossInfo>& boss) = 0;
  virtual void ShowMore(BossInfo&) {}  // for the selected boss
  virtual void ShowDrops(const std::vector<int>& things);
  virtual bool TellsOf(const BossInfo&) const { return true; }  // whether the page shows the boss's stats and drops
  virtual bool IsAway(const BossInfo&) const { return false; }  // whether the boss is away for an unknown time
  virtual void Begin() { ShowBosses(); }  // called when the page opens
  virtual void AskKillers(int boss) const { Send(AskBossKillers{boss}); }

  void Init() override;
  void OnStart() override;
  void Register() override;
  void ShowBosses();  // lists the bosses again, and selects the one nearest to the player's level
  Ref<BossInfo> Chosen() const { return bosses_.Chosen() ? *bosses_.Chosen() : nullptr; }
  void CloseBossWindow() {  // the page may be open without the boss window
    Close();
    ClosePanel("BossPanel");
  }

  HANDLER(SwitchShowType);
  HANDLER(CloseRecord);
  HANDLER(SeekForHelpBtnClick);
  void SwitchShowType();
  void DoBossSelected(int, Ref<Node> cell);
  void DoRecordClick();
  void CloseRecord() { ShowRecord(false); }
  void SeekForHelpBtnClick();

  const int page_;
  const char *help_ = "", *timeText_ = nullptr;  // timeText replaces the time until a boss appears
  BossListManifest ui;
  static int RuleOf(const Ref<BossInfo>& boss) { return boss->Config()->ID; }
  ChosenRows<Ref<BossInfo>, &RuleOf> bosses_;
  ListRows<int> drops_;
  ShowType currentShowType_ = ShowType::DropInfo;

 private:
  void ShowCell(Ref<LoopViewPoolCell> cell, const Ref<BossInfo>& boss);
  void ShowRecord(bool isShown);
  void ShowChosen();
  void ShowFigure(const BossInfo& boss);
  void AskRecords(const BossInfo& boss);
  void OnToggleValueChanged(bool on);
  void ReadNotices();
  void OnKillers(const BossKillers& told);
  std::set<int> notices_;  // rules of the bosses that the player wants a notice for
  ListRows<BossKillers::Killer> kills_;
  int killersOf_ = 0;  // the boss that they defeated
  int tapped_ = -1;    // the last tapped row. On the pages `valley` and `house` a second tap on it does nothing
  Ref<BossInfo> shown_;
  std::string headline_;
};
