#pragma once  // To have a screen that lists bosses, shows the chosen one and leads to it: BossListPanel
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
  WIDGET(Rect, propGo);                     // how strong it is,
  WIDGET(TriggerListener, dropBtn);         // and from there to what it leaves
  WIDGET(Rect, dropGo);
  WIDGET(TriggerListener, bossmessageBtn);  // and back
  WIDGET(LoopScrollView, dropView, BossWorldDropCell);
  WIDGET(Rect, levelHint);                  // it leaves nothing to this player
  WIDGET(Toggle, noticeToggle);
  WIDGET(TriggerListener, recordBtn);
  WIDGET(Rect, recordGo);
  WIDGET(LoopScrollView, recordView, BossWorldRecordCell);
  WIDGET(TriggerListener, startBtn);
};

// A page of the lairs: the bosses that the player is strong enough to hear of, and of the chosen one its figure, its
// strength or what it leaves, who has killed it, whether the player wants to hear when it is back, and the way to it.
// Each page says which bosses those are, and what is asked on the way. The sheet has the part boss_page.
class BossListPanel : public UIBase {
 protected:
  static constexpr int valley = 1, house = 2;
  explicit BossListPanel(int page) : page(page) {}

  virtual std::vector<Ref<BossInfo>> FindBosses() const;  // those of the page, the weakest first
  virtual std::string Headline() const = 0;
  virtual void Start(const Ref<BossInfo>& boss) = 0;
  virtual void ShowMore(BossInfo&) {}  // of the chosen one
  virtual void ShowDrops(const std::vector<int>& things);
  virtual bool TellsOf(const BossInfo&) const { return true; }  // how strong it is, and what it leaves
  virtual bool IsAway(const BossInfo&) const { return false; }  // where nobody tells for how long
  virtual void Begin() { ShowBosses(); }  // when it is opened
  virtual void AskKillers(int boss) const { Send(AskBossKillers{boss}); }

  void Init() override;
  void OnStart() override;
  void Register() override;
  void ShowBosses();  // anew, with the one nearest to the player's level chosen
  Ref<BossInfo> Chosen() const { return bosses.Chosen() ? *bosses.Chosen() : nullptr; }
  void LeaveLairs() {  // it may stand there without them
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

  const int page;
  const char *help = "", *timeText = nullptr;  // the latter in place of the time until one is back
  BossListManifest ui;
  static int RuleOf(const Ref<BossInfo>& boss) { return boss->Config()->ID; }
  ChosenRows<Ref<BossInfo>, &RuleOf> bosses;
  ListRows<int> drops;
  ShowType currentShowType = ShowType::DropInfo;

 private:
  void ShowCell(Ref<LoopViewPoolCell> cell, const Ref<BossInfo>& boss);
  void ShowRecord(bool isShown);
  void ShowChosen();
  void ShowFigure(const BossInfo& boss);
  void AskRecords(const BossInfo& boss);
  void OnToggleValueChanged(bool on);
  void ReadNotices();
  void OnKillers(const BossKillers& told);
  std::set<int> notices_;  // rules of the bosses that he wants to hear of
  ListRows<BossKillers::Killer> kills_;
  int killersOf_ = 0;  // the boss that they were asked for
  int tapped_ = -1;    // the row, in the valley and in the house: there a second tap on it does nothing
  Ref<BossInfo> shown_;
  std::string headline_;
};
