// Two people on their way to a wedding: one is asked, the other one waits for the answer. After ten minutes it is no.
#include "net/network_manager.h"
#include "tables/marriage.h"
#include "ui/items/item_slot.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

static constexpr int patience = 600;  // seconds

static void ShowGifts(const Ref<Rect>& row, int grade) {
  Things gifts;
  if (auto config = ConfigManager::Get<MarryMainCfgLoader>()->GetConfig(grade))
    for (std::string_view item : SplitList(config->item, ';'))
      if (const int id = ParseInt(item); id > 0) gifts.push_back({id, 1});
  ShowItems(row, gifts);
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
  int64_t proposer_ = 0;
  int grade_ = 0;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    proposer_ = Data().GetLong(1);
    grade_ = Data().GetInt(2);
    SetText(ui.nameText, PlainText(Data().GetString(0)));
    ShowGifts(ui.itemTrans, grade_);
    ShowTimeLeft(ui.timer, ServerTimeIn(patience), {.onOver = {this, &JieHunPanel::Cancel}});
  }
  void Register() override {
    Listen(MainPlayer(), "lover_id", {this, [this] { Close(); }}, Hears::WhileShown);  // both had asked
  }
  void OnCloseEvent() override {
    Answer(0);
    UIBase::OnCloseEvent();
  }
  void Answer(int agrees) {
    if (proposer_ != 0)
      NetworkManager::SendCustom(CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {std::exchange(proposer_, 0), grade_, agrees});
  }
  void Confirm() {
    Answer(1);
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
    SetText(ui.nameText, GameItemUtil::GetLanguageThenFormat("system_91000230", {Data().GetString(0)}));
    ShowGifts(ui.itemTrans, Data().GetInt(1));
    ShowTimeLeft(ui.timer, ServerTimeIn(patience), {.onOver = {this, [this] { Close(); }}});
  }
};
REGISTER(AskMarryPanel);
