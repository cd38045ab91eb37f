// Two people on their way to a wedding: one is asked, the other one waits for the answer. After ten minutes it is no.
#include "net/network_manager.h"
#include "records/weddings.h"
#include "tables/marriage.h"
#include "ui/items/item_slot.h"
#include "ui/openings/marriage.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

// `until` is 0 where the server doesn't say how long it waits.
static void ShowPatience(WidgetOf<Text> timer, int64_t until, const Callback<void()>& onOver) {
  constexpr int patience = 600;  // seconds
  ShowTimeLeft(timer, until > 0 ? until : ServerTimeIn(patience), {.onOver = onOver});
}

static void ShowGifts(const Ref<Rect>& row, int grade) {
  auto config = ConfigManager::Get<MarryMainCfgLoader>()->GetConfig(grade);
  ShowItems(row, config ? config->Gifts() : Things());
}

struct JieHunPanelManifest {
  WIDGET(Text, nameText);
  WIDGET(Rect, itemTrans);
  WIDGET(Text, timer);
};

// Somebody asks the player to marry him: his name, his role and the grade of the wedding. Whoever leaves says no.
class JieHunPanel : public UIBase {
  HANDLER(Confirm);
  HANDLER(Cancel);

  JieHunPanelManifest ui;
  AnswerProposal proposal_;  // of nobody: it is answered

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const auto given = Given<HearProposal>();
    proposal_ = {.role = given.role, .grade = given.grade};
    SetText(ui.nameText, PlainText(given.name));
    ShowGifts(ui.itemTrans, given.grade);
    ShowPatience(ui.timer, given.until, {this, &JieHunPanel::Cancel});
  }
  void Register() override {
    Listen(MainPlayer(), prop::lover_id, {this, [this] { Close(); }});  // both had asked
  }
  void OnCloseEvent() override {
    Answer(false);
    UIBase::OnCloseEvent();
  }
  void Answer(bool agrees) {
    proposal_.agrees = agrees;
    if (proposal_.role != 0) Send(std::exchange(proposal_, {}));
  }
  void Confirm() {
    Answer(true);
    Close();
  }
  void Cancel() { Close(); }
};
REGISTER(JieHunPanel);

struct AskMarryPanelManifest {
  WIDGET(Text, nameText);
  WIDGET(Rect, itemTrans);
  WIDGET(Text, timer);
};

// The player has asked somebody: his name and the grade of the wedding. The server closes this with the answer.
class AskMarryPanel : public UIBase {
  AskMarryPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const auto given = Given<AwaitAnswer>();
    SetText(ui.nameText, GameItemUtil::GetLanguageThenFormat("system_91000230", {PlainText(given.name)}));
    ShowGifts(ui.itemTrans, given.grade);
    ShowPatience(ui.timer, given.until, {this, [this] { Close(); }});
  }
};
REGISTER(AskMarryPanel);
