#include "behaviour/links/hyperlink_manager.h"
#include "features/marriage/couple.h"
#include "net/network_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/weddings.h"
#include "ui/effects/ui_effect.h"
#include "ui/panel.h"

struct MarriageXJLYPanelManifest {
  WIDGET(Rect, marrystates);  // a mark for each step of the way
};

// The way to a wedding: ask somebody, choose an hour, and then set out from the garden. It shows how far the player is.
class MarriageXJLYPanel : public UIBase {
  HANDLER(OnWytqCilck);
  HANDLER(OnYyhlCilck);
  HANDLER(OnHlxyCilck);
  MarriageXJLYPanelManifest ui;
  using enum E_MARRIAGE_STATE;

  void Init() override { ReadManifest(ui); }
  void OnStart() override { ShowState(); }
  void Register() override { Listen(MainPlayer(), prop::marri_state, {this, &MarriageXJLYPanel::ShowState}); }

  static E_MARRIAGE_STATE State() { return E_MARRIAGE_STATE(Couple::Own("marri_state")); }
  static int EffectOf(E_MARRIAGE_STATE state) { return state == E_STATE_END ? 8000099 : 8000098; }
  // on the road is the same as having an hour; the one before the feast stays dark
  static size_t MarkOf(E_MARRIAGE_STATE state) {
    switch (state) {
      case E_STATE_NO: return 0;
      case E_STATE_INIT: return 1;
      case E_STATE_ORDER:
      case E_STATE_ROAD: return 2;
      case E_STATE_PARTY: return 4;
      default: return 5;
    }
  }
  void ShowState() {
    const auto& marks = ui.marrystates->node->Children();
    for (size_t i = 0; i < marks.size(); ++i) {
      const bool isNow = MarkOf(State()) == i && State() <= E_STATE_END;
      SetActive({marks[i], "now"}, isNow);
      for (int effect : {EffectOf(E_STATE_NO), EffectOf(E_STATE_END)})
        if (isNow && effect == EffectOf(State())) PlayUIEffect(effect, {marks[i], "effect"}, SortTypeEnum::FRONT, true);
        else StopUIEffect(effect, {marks[i], "effect"});
    }
  }

  void OnWytqCilck() { OpenPanel("MarryMeetPanel"); }
  void OnYyhlCilck() {
    if (State() < E_STATE_INIT) return GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_39");
    OpenPanel("MarriageSubscribePanel");
  }

  // ---- the wedding

  static bool MayBegin() { return State() == E_STATE_ORDER && SceneDataManager::IsNowMyWedding(); }
  void OnHlxyCilck() {
    constexpr int garden = 1006, registrar = 3003216;
    if (State() == E_STATE_ROAD) return;
    if (State() != E_STATE_ORDER) return GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_40");
    if (!MayBegin()) return GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_45");
    Close();
    ClosePanel("MatchMakerPanel");
    HyperlinkManager::AutoHrefevent(
        garden, registrar, HEventEnum::TARGET_PATHFINDING, false, {HyperlinkManager::Instance().get(), AskToBegin});
  }
  static void AskToBegin() {  // the way may lead through other places, where this panel has gone
    if (!MayBegin()) return;
    GameItemUtil::CommonMessage({HyperlinkManager::Instance().get(), [] { Send(SetOutToWed()); }}, {},
        GameItemUtil::GetLanguage("matchmakerPanel_41"));
  }
};
REGISTER(MarriageXJLYPanel);
