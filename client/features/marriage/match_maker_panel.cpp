/*
 * Opens the marriage panel and the couples' shop, and offers two ways to divorce. The choices for
 * a divorce are hidden until their button toggles them. Both go through AskFirst, which turns away
 * unmarried players and leaves the sending to the message box's callback.
 */
#include "features/marriage/couple.h"
#include "net/network_manager.h"
#include "records/weddings.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

struct MatchMakerPanelManifest {
  WIDGET(TriggerListener, getMarriedBtn);
  WIDGET(TriggerListener, divorceBtn);       // opens the shop for couples
  WIDGET(TriggerListener, forceDivorceBtn);  // opens the choices for a divorce
  WIDGET(TriggerListener, closePanelBtn);
  WIDGET(Rect, small1);                      // `small1` and `small2` are the choices for a divorce
  WIDGET(Rect, small2);
};

// The matchmaker, who helps players to marry and to divorce.
class MatchMakerPanel : public UIBase {
  HANDLER(DoClickForDivorce);
  HANDLER(DoClickForForceDivorce);
  MatchMakerPanelManifest ui;
  bool showsChoices_ = false;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    SetBtnClick(ui.getMarriedBtn, {this, [] { OpenPanel("MarriageXJLYPanel"); }});
    SetBtnClick(ui.divorceBtn, {this, [] { OpenPanel("MarriageStorePanel"); }});
    SetBtnClick(ui.forceDivorceBtn, {this, [this] { ShowTips(!showsChoices_); }});
    SetBtnClick(ui.closePanelBtn, {this, [this] { Close(); }});
  }
  // A reopened panel would otherwise still show the choices from last time.
  void OnStart() override { ShowTips(false); }
  void ShowTips(bool show) {
    showsChoices_ = show;
    for (auto& tips : {ui.small1, ui.small2}) SetActive(tips, show);
  }

  // atOnce is captured by value because the callback can run after this method has returned. It
  // selects PartFromPartner{true}, the request whose question names the price.
  void AskFirst(const std::string& text, bool atOnce) {
    if (!Couple::IsMarried()) return GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_6");
    GameItemUtil::CommonMessage({this, [atOnce] { Send(atOnce ? PartFromPartner{true} : PartFromPartner()); }}, text);
  }
  void DoClickForDivorce() { AskFirst(GetLanguageText("matchmakerPanel_7"), false); }
  void DoClickForForceDivorce() {
    AskFirst(GameItemUtil::GetLanguageThenFormat("system_91000231", {PartFromPartner::price}), true);
  }
};
REGISTER(MatchMakerPanel);
