// To show the trials of the Drum Ring's warden: JianghuClonePanel lists them, JianghudropPanel shows the possible
// rewards
#include "core/open_with.h"
#include "kits/instances/trial_ways.h"
#include "records/events.h"
#include "ui/items/drop_cell.h"
#include "ui/lists/chosen_rows.h"

struct JianghuCloneCellManifest {
  WIDGET(Rect, select);
  WIDGET(Text, CloneNameText);
  WIDGET(Text, needLevel);
  WIDGET(Rect, lockGo);
};
class JianghuCloneCell : public CellOf<JianghuCloneCellManifest> {};
REGISTER(JianghuCloneCell);

struct JianghuClonePanelManifest {
  WIDGET(LoopHorizontalScrollView, trials, JianghuCloneCell, "Scroll View");
  WIDGET(Rect, m_exitBtn, "Back");
};
class JianghuClonePanel : public TrialWays {
  HANDLER(DoDropItem);
  HANDLER(DoStart);
  JianghuClonePanelManifest ui;
  ChosenRows<Ref<RuleCfg>> trials_;

  void Init() override {
    ReadManifest(ui);
    // Choosing a row copies its trial into event_, the field that DoDropItem and DoStart read.
    // With nothing chosen, event_ keeps its former value.
    trials_.Use(ui.trials, {this, &JianghuClonePanel::ShowTrial}, {this, [this] {
      if (auto chosen = trials_.Chosen()) event_ = *chosen;
    }});
    CloseBy(*this, ui.m_exitBtn);
  }
  void OnStart() override {
    TrialWays::OnStart();
    trials_.Open(events_);
  }
  void ShowTrial(Ref<LoopViewPoolCell> cell, const Ref<RuleCfg>& trial) {
    auto& its = cell.As<JianghuCloneCell>()->ui;
    const int level = RuleUtils::GetEventLevelLimit(*trial);
    cell->node->name = std::to_string(trials_.IndexOf(trial));  // content finds the row by this name
    SetActive(its.select, trials_.IsChosen(trial));
    SetText(its.CloneNameText, GetLanguageText(trial->GetProp("Text")));
    SetText(its.needLevel, level);
    // The lock is only a sign: with a limit of 40 it shows at level 39 and is gone at 40, but
    // DoBtnClick doesn't test it.
    SetActive(its.lockGo, MainPlayer()->Get(prop::Level) < level);
    TriggerListener::Get(cell->node)->AddEventListener(PointerKind::Click, {this, &JianghuClonePanel::DoBtnClick});
  }
  void DoBtnClick(int, Ref<Node> cell) { trials_.Choose(cell); }
  void DoDropItem(int, Ref<Node> button) {
    // The button's row is chosen first, so that event_ can change to that trial before its ID is
    // passed on. Otherwise the rewards of the formerly chosen trial would open.
    trials_.Choose(button);
    if (event_) OpenWith("JianghudropPanel", "Init", {event_->ID});
  }
  void DoStart() {  // the server checks the player's level
    // Without a trial nothing is sent and the panel stays open.
    if (!event_) return;
    Send(JoinEvent{.event = event_->ID});
    Close();
  }
};
REGISTER(JianghuClonePanel);

struct JianghudropPanelManifest {
  WIDGET(LoopScrollView, dropView, BossHomeDropCell);
};
// The caller must call Init with the event.
class JianghudropPanel : public UIBase {
  HANDLER(DoExit);
  OPERATION(Init);
  JianghudropPanelManifest ui;
  ListRows<DropItem> drops_;

  void Init() override {
    ReadManifest(ui);
    drops_.Use(ui.dropView, {this, [](Ref<LoopViewPoolCell> cell, const DropItem& drop) {
      // Cells come from a pool, so what an earlier drop left in one is cleared before the new item
      // is drawn.
      cell->Reset();
      SetDropItem(cell, drop.ItemID);
    }});
  }
  // The Init without arguments must have run before, because it binds drops_ to the view that this
  // one fills.
  void Init(QuickVarList& args) {
    const Ref<RuleCfg> event = FindRule(args.GetInt(0));
    // An unknown event opens an empty list, so the rewards from an earlier call don't stay.
    drops_.Open(event ? RuleUtils::GetDropList(*event) : RuleUtils::Drops());
  }
  void DoExit() { Close(); }
};
REGISTER(JianghudropPanel);
