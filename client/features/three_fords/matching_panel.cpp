#include "platform/device/random.h"
#include "features/three_fords/faces.h"
#include "net/network_manager.h"
#include "records/events.h"
#include "records/team_battle.h"
#include "ui/effects/ui_effect.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct MaBaMatchCellManifest {
  WIDGET(Text, Name);
  WIDGET(Rect, m_bg);
  WIDGET(SImage, icon);
  WIDGET(Rect, effect);
};
class MaBaMatchCell : public CellOf<MaBaMatchCellManifest> {};
REGISTER(MaBaMatchCell);

struct MaknioMatchPanelManifest {
  WIDGET(LoopHorizontalScrollView, m_topScrollView, MaBaMatchCell);   // blue
  WIDGET(LoopHorizontalScrollView, m_downScrollView, MaBaMatchCell);  // red
  WIDGET(Rect, wait_trans);
  WIDGET(Text, enter_text);
  WIDGET(Text, matchText);
  WIDGET(Text, tipsText);
  WIDGET(TriggerListener, exit);
};

// Who comes to the battle, until both sides are complete. Whoever closes it before that no longer wants to fight.
class MaknioMatchPanel : public UIBase {
  MaknioMatchPanelManifest ui;
  int m_maxMember = 0;  // on each side; 0: not told yet
  bool is_full = false, isShown = false;

  void Init() override {
    ReadManifest(ui);
    ui.m_topScrollView->SetHandler(
        {this, [this](Ref<LoopViewPoolCell> cell, int index) { ShowMember(cell, 0, index); }});
    ui.m_downScrollView->SetHandler(
        {this, [this](Ref<LoopViewPoolCell> cell, int index) { ShowMember(cell, 1, index); }});
  }
  void OnStart() override {
    constexpr int tips = 6;
    is_full = false;
    isShown = true;
    SetActive(ui.wait_trans, true);
    SetActive(ui.exit, true);
    SetActive(ui.enter_text, false);
    ShowTimePassed(ui.matchText, ServerTimeManager::GetServerTime(), {.form = TimeForm::Minutes, .text = "({0})"});
    SetText(ui.tipsText, GetLanguageText("makinomatch_tip_" + std::to_string(Random::Game().Int(1, tips + 1))));
    if (m_maxMember < 1) Send(SeeSideSize());
    ShowAll();
  }
  void Register() override {
    Listen<BattleSideSize>({this, [this](const BattleSideSize& side) {
      m_maxMember = side.players;
      ShowAll();
    }});
    Listen<MatchEnds>({this, [this] {
      GameItemUtil::ShowSystemMessageByLanguage("system_91000234");
      Close();
    }});
    Listen<BattleMatch>(MainPlayer(), {this, &MaknioMatchPanel::ShowAll});
  }
  void OnClose() override { Withdraw(); }
  void Destroy() override { Withdraw(); }
  void Withdraw() {
    if (std::exchange(isShown, false) && !is_full) Send(LeaveMatch{});
  }

  static std::vector<BattleMatch> Of(int side) {
    std::vector<BattleMatch> members;
    for (const BattleMatch& each : BattleMatch::Of(MainPlayer()))
      if ((each.side == 1) == (side == 1) && std::ranges::count(members, each.name, &BattleMatch::name) == 0)
        members.push_back(each);
    return members;
  }
  void ShowAll() {
    constexpr double countdown = 5;
    const bool isComplete = m_maxMember > 0 && int(Of(0).size()) == m_maxMember && int(Of(1).size()) == m_maxMember;
    if (isComplete && !std::exchange(is_full, true)) {
      SetActive(ui.wait_trans, false);
      SetActive(ui.exit, false);
      SetActive(ui.enter_text, true);
      ShowTimeLeft(ui.enter_text, ServerTimeIn(countdown), {.form = TimeForm::Seconds, .text = "system_91000225"});
    }
    ui.m_topScrollView->Resume(m_maxMember);
    ui.m_downScrollView->Resume(m_maxMember);
  }
  void ShowMember(Ref<LoopViewPoolCell> cell, int side, int index) {
    constexpr int arrives = 8000074;
    auto& row = cell.As<MaBaMatchCell>()->ui;
    const auto members = Of(side);
    const bool isThere = index < int(members.size());
    // until all are there, the player sees nobody but himself
    const bool isKnown = isThere && (is_full || members[size_t(index)].name == MainPlayer()->Get(prop::Name));
    SetActive(row.m_bg, !isKnown);
    SetActive(row.icon, isKnown);
    SetText(row.Name,
        isKnown ? PlainText(members[size_t(index)].name)
                : GetLanguageText(isThere ? "fords_is_here" : "system_91000202"));
    if (isKnown) SetPhoto(row.icon, FaceOfRole(members[size_t(index)].roleKey));
    if (isThere && !is_full && index + 1 == int(members.size()))
      PlayUIEffect(arrives, row.effect, SortTypeEnum::FRONT, true);
  }
};
REGISTER(MaknioMatchPanel);
