// The result of an arena duel: the new place and the rewards. Then the player goes on to the next duel, or leaves.
#include "net/network_manager.h"
#include "records/scenes.h"
#include "ui/items/item_slot.h"
#include "ui/openings/fights.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

struct ArenaSettlementPanelManifest {
  WIDGET(Rect, m_fail_bg);
  WIDGET(Rect, m_success_bg);
  WIDGET(TriggerListener, m_close);
  WIDGET(TriggerListener, m_continue);
  WIDGET(Text, m_rank_text);
  WIDGET(Rect, m_drop);
};
class ArenaSettlementPanel : public UIBase {
  OPERATION(PanelInit);  // arguments: places gained, 1 for a victory, the new place, the rewards
  OPERATION(SetFinishTime);  // when the server makes all players leave
  static constexpr int continue_time = 10;
  ArenaSettlementPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_close, {this, [this] { OnCloseEvent(); }});
    SetBtnClick(ui.m_continue, {this, [this] { OnContinue(); }});
  }
  void OnStart() override {
    ShowTimeLeft({ui.m_continue->node, "time"}, ServerTimeIn(continue_time),
        {.form = TimeForm::Seconds, .text = "text_out_001", .onOver = {this, &ArenaSettlementPanel::OnContinue}});
  }
  void OnClose() override { StopTime({ui.m_continue->node, "time"}); }

  void PanelInit(int up_rank, int fight_res, int new_rank, const std::string& reward_item) {
    const bool hasWon = fight_res == 1;
    SetActive(ui.m_success_bg, hasWon);
    SetActive(ui.m_fail_bg, !hasWon);
    if (hasWon && up_rank > 0) SetLanguageTextFormat(ui.m_rank_text, "system_91000146", {new_rank});
    else SetText(ui.m_rank_text, GetLanguageText("system_91000147"));
    const Things prizes = GameItemUtil::AnalyseItemString(reward_item);
    const auto slots = ShowNumbered(ui.m_drop, "item_{0}", int(prizes.size()));
    for (size_t i = 0; i < slots.size(); ++i)
      ShowItem(slots[i], FindLook(prizes[i].thing), std::to_string(prizes[i].count));
  }
  void SetFinishTime(int64_t) {}

  void OnCloseEvent() override {
    Send(LeaveInstance{});
    UIBase::OnCloseEvent();
  }
  void OnContinue() {
    OpenPanel(SeeArenas{.page = "ArenaMainPanel"});
    ClosePanel(node->name);
  }
};
REGISTER(ArenaSettlementPanel);
