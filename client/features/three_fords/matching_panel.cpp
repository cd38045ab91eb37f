/*
 * Shows two rows of places that fill up while players are being matched, then counts down to the
 * battle. The server's BattleSideSize sets the number of places, and the BattleMatch records
 * supply the players; either may complete the match, so both listeners check IsComplete.
 * BeginCountdown sets is_full_, which switches ShowMember from hidden names to names and
 * portraits, so the lists must be redrawn after it. Closing before that point withdraws the
 * player.
 */
#include "platform/device/random.h"
#include "features/three_fords/faces.h"
#include "net/disconnected_manager.h"
#include "net/network_manager.h"
#include "records/events.h"
#include "records/team_battle.h"
#include "ui/effects/ui_effect.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

struct MaBaMatchCellManifest {
  WIDGET(Text, Name);
  WIDGET(Rect, m_bg);
  WIDGET(SImage, icon);
  WIDGET(Rect, effect);
};
class MaBaMatchCell : public CellOf<MaBaMatchCellManifest> {
 public:
  // The look of a place without a known player. ShowMember starts from it, since a reused cell
  // could still show somebody else.
  void Reset() override {
    LoopViewPoolCell::Reset();
    SetActive(ui.m_bg, true);
    SetActive(ui.icon, false);
    SetText(ui.Name, GameItemUtil::GetLanguage("system_91000202"));
  }
};
REGISTER(MaBaMatchCell);

struct MaknioMatchPanelManifest {
  WIDGET(LoopHorizontalScrollView, m_topScrollView, MaBaMatchCell);   // the blue side
  WIDGET(LoopHorizontalScrollView, m_downScrollView, MaBaMatchCell);  // the red side
  WIDGET(Rect, wait_trans);
  WIDGET(Text, enter_text);
  WIDGET(Text, matchText);
  WIDGET(Text, tipsText);
  WIDGET(TriggerListener, exit);
};

// Shows the players for the battle, until both sides are complete. If the player closes it earlier, the client tells
// the server that the player doesn't want to fight.
class MaknioMatchPanel : public UIBase {
  MaknioMatchPanelManifest ui;
  int maxMember_ = 0;  // players on each side; 0: unknown yet
  // is_full_ stays true once both sides were complete, even if somebody leaves. isShown_ is true
  // from OnStart until the first Withdraw.
  bool is_full_ = false, isShown_ = false;
  float curTime_ = 0, enterTime_ = 0;  // the waiting time so far, and the seconds until the battle begins

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exit, {this, [this] { Close(); }});
    for (bool red : {false, true})
      ListOf(red)->SetHandler({this,
          [this, red](Ref<LoopViewPoolCell> cell, int index) { ShowMember(*cell.As<MaBaMatchCell>(), red, index); }});
  }
  void OnStart() override {
    constexpr int tips = 6;
    is_full_ = false;
    isShown_ = true;
    curTime_ = enterTime_ = 0;
    SetActive(ui.wait_trans, true);
    SetActive(ui.enter_text, false);
    SetText(ui.tipsText, GetLanguageText("makinomatch_tip_" + std::to_string(Random::Game().Int(1, tips + 1))));
    // The size is kept when the panel is opened again, so it is only requested while unknown.
    if (maxMember_ < 1) Send(SeeSideSize());
    ShowAll();
  }
  void OnUpdate() override {
    // The countdown replaces the waiting time. Its seconds are rounded down: 4.98 shows as 4.
    if (enterTime_ > 0) {
      enterTime_ -= FrameClock::FrameTime();
      return SetLanguageTextFormat(ui.enter_text, "system_91000225", {std::to_string(int(enterTime_))});
    }
    curTime_ += FrameClock::FrameTime();
    // After 125.4 seconds this shows 02:05 in brackets.
    SetText(ui.matchText, Format("({0:D2}:{1:D2})", {int(curTime_) / 60, int(curTime_) % 60}));
  }
  void Register() override {
    Listen<BattleSideSize>({this, [this](const BattleSideSize& side) {
      maxMember_ = std::max(0, side.players);
      // The players' records may have come before the size, and then no later record would start
      // the countdown.
      if (IsComplete()) BeginCountdown();
      ShowAll();
    }});
    Listen<MatchEnds>({this, [this] {
      GameItemUtil::ShowSystemMessageByLanguage("system_91000234");
      Close();
    }});
    Listen<BattleMatch>(MainPlayer(), {this, &MaknioMatchPanel::OnRecordChange});
  }
  void OnClose() override { Withdraw(); }
  void Destroy() override { Withdraw(); }
  void Withdraw() {
    // after a lost connection the player keeps the place
    if (std::exchange(isShown_, false) && !is_full_ && !DisconnectedManager::IsRunning()) Send(LeaveMatch{});
  }

  const Ref<LoopHorizontalScrollView>& ListOf(bool red) const { return red ? ui.m_downScrollView : ui.m_topScrollView; }
  // Side 1 is red, any other value blue. A name that occurs in several rows counts once, at its
  // first row, so the index here is the player's place in the list.
  static std::vector<BattleMatch> MembersOf(bool red) {
    std::vector<BattleMatch> members;
    for (const BattleMatch& each : BattleMatch::Of(MainPlayer()))
      if ((each.side == 1) == red && std::ranges::count(members, each.name, &BattleMatch::name) == 0)
        members.push_back(each);
    return members;
  }
  bool IsComplete() const {
    return int(MembersOf(true).size()) == maxMember_ && int(MembersOf(false).size()) == maxMember_;
  }
  void BeginCountdown() {
    if (std::exchange(is_full_, true)) return;  // the server may send rows again
    enterTime_ = 5;
    SetActive(ui.wait_trans, false);
    SetActive(ui.enter_text, true);
  }
  void ShowAll() {
    for (bool red : {false, true}) ListOf(red)->Resume(maxMember_);
  }
  void OnRecordChange(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int column,
      const Variant& before) {
    using enum NetObjectRecordChangeTypes;
    // The removed row can't be read from the records any more, so its side comes from the old
    // value.
    if (change == RemoveRow) OnLeft(BattleMatch::Removed(before).side == 1, row);
    if (change != AddRow && change != SetValue) return;
    // A row may be added before its name is set, so a new name also counts as an arrival.
    const bool hasCome = change == AddRow || column == BattleMatch::Column(&BattleMatch::name);
    if (hasCome && IsComplete()) {
      BeginCountdown();
      return ShowAll();
    }
    const BattleMatch who = BattleMatch::Of(MainPlayer())[row];
    const auto side = MembersOf(who.side == 1);
    ListOf(who.side == 1)->Change(int(std::ranges::find(side, who.name, &BattleMatch::name) - side.begin()));
  }
  void OnLeft(bool red, int row) {
    if (is_full_) return ListOf(red)->Refresh();  // the other names move up
    int place = 0;
    // Counts the rows of the same side before the removed one. With the sides 1, 0, 1 and row 2
    // removed, the red place is 1.
    for (int i = 0; i < row; ++i) place += (BattleMatch::Of(MainPlayer())[i].side == 1) == red;
    ListOf(red)->Change(place);
  }

  void ShowMember(MaBaMatchCell& cell, bool red, int index) {
    constexpr int arrives = 8000074;
    cell.Reset();
    const auto members = MembersOf(red);
    // Places beyond the members keep the look of an empty place.
    if (index >= int(members.size())) return;
    // Until both sides are complete, an arrival is only marked with an effect and the name stays
    // hidden.
    if (!is_full_) return PlayUIEffect(arrives, cell.ui.effect, SortTypeEnum::FRONT, true);
    const BattleMatch& member = members[size_t(index)];
    SetActive(cell.ui.m_bg, false);
    SetActive(cell.ui.icon, true);
    SetText(cell.ui.Name, PlainText(member.name));
    SetPhoto(cell.ui.icon, FaceOfRole(member.roleKey));
  }
};
REGISTER(MaknioMatchPanel);
