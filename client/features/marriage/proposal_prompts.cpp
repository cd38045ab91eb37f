// The panels for a marriage proposal: one player is asked, the other one waits. After ten minutes the answer is no.
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/weddings.h"
#include "tables/marriage.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/openings/marriage.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

// Shared by both panels: the gifts of a grade, each in its slot, and the time left.
class ProposalPrompt : public UIBase {
 protected:
  void Begin(const Ref<Rect>& slots, int grade) {
    totalSeconds_ = 600;
    auto row = ConfigManager::Get<MarryMainCfgLoader>()->GetItemInfoByID(grade);
    if (!row) return;
    const auto gifts = SplitList(row->item, ';');
    for (const Ref<Node>& slot : ShowChildren(slots->node, int(gifts.size()))) {
      const int gift = ParseInt(gifts[size_t(slot->SiblingIndex())]);
      const bool isKnown = gift > 0 && !FindLook(gift).photo.empty();
      slot->SetActive(isKnown);
      if (!isKnown) continue;
      slot->name = std::to_string(gift);
      ShowItem(slot, gift);
    }
  }
  void CountDown(const Ref<Text>& timer) {
    if (totalSeconds_ <= 0) return OnSilence();
    totalSeconds_ -= FrameClock::FrameTime();
    SetText(timer, ServerTimeManager::TimeSpanToString(TimeSpan::FromSeconds(std::max(0.0f, totalSeconds_))));
  }
  virtual void OnSilence() = 0;
  float totalSeconds_ = 0;
};

struct JieHunPanelManifest {
  WIDGET(TriggerListener, YesBtn);
  WIDGET(TriggerListener, NoBtn);
  WIDGET(Text, nameText);
  WIDGET(Rect, itemTrans);
  WIDGET(Text, timer);
};

// Another player proposes marriage. If the player only closes this panel, the proposal can come again.
class JieHunPanel : public ProposalPrompt {
  HANDLER(OnClickItem);
  HANDLER(DoExit);
  JieHunPanelManifest ui;
  HearProposal proposal_;
  double replacedAt_ = -1;  // when this proposal took the place of another player's; below 0: it didn't

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.YesBtn, {this, [this] { Tap(true); }});
    SetBtnClick(ui.NoBtn, {this, [this] { Tap(false); }});
  }
  void OnStart() override {
    const int64_t before = std::exchange(proposal_, Given<HearProposal>()).role;
    replacedAt_ = before != 0 && before != proposal_.role ? FrameClock::RealNow() : -1;
    SetText(ui.nameText, PlainText(proposal_.name));
    Begin(ui.itemTrans, proposal_.grade);
  }
  void OnClose() override { proposal_ = {}; }
  void OnUpdate() override { CountDown(ui.timer); }
  void OnSilence() override { Answer(false); }
  // Like other questions, it ignores taps in the half second after it has replaced one, because the player may have
  // meant that one.
  void Tap(bool agrees) {
    if (replacedAt_ < 0 || FrameClock::RealNow() - replacedAt_ >= 0.5) Answer(agrees);
  }
  void Answer(bool agrees) {
    Send(AnswerProposal{proposal_.role, proposal_.grade, agrees});
    Close();
  }
  void DoExit() { Close(); }
  void OnClickItem(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }
};
REGISTER(JieHunPanel);

struct AskMarryPanelManifest {
  WIDGET(Rect, itemTrans);
  WIDGET(Text, nameText);
  WIDGET(Text, timer);
};

// The player has proposed marriage. Shows the partner's name and the grade of the wedding. The server closes the panel
// with the answer.
class AskMarryPanel : public ProposalPrompt {
  HANDLER(OnClickItem);
  HANDLER(Cancel);
  AskMarryPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const auto given = Given<AwaitAnswer>();
    SetText(ui.nameText, GameItemUtil::GetLanguageThenFormat("system_91000230", {PlainText(given.name)}));
    Begin(ui.itemTrans, given.grade);
  }
  void OnUpdate() override { CountDown(ui.timer); }
  void OnSilence() override { Cancel(); }
  void Cancel() { Close(); }
  void OnClickItem(int, Ref<Node> slot) {
    if (GameItemUtil::GetItemMainCfg(KeyOf(slot))) TipsUtil::OnlyShowTipsByID(KeyOf(slot));
  }
};
REGISTER(AskMarryPanel);
