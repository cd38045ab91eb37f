#include "behaviour/links/hyperlink_manager.h"
#include "features/marriage/couple.h"
#include "net/network_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/weddings.h"
#include "ui/effects/ui_effect.h"
#include "ui/panel.h"

struct MarriageXJLYPanelManifest {
  WIDGET(Rect, marrystates);  // contains a mark for each step
};

// The steps to a wedding: propose, book an hour, and set out from the garden. Shows how far the player is.
class MarriageXJLYPanel : public UIBase {
  HANDLER(OnWytqCilck);
  HANDLER(OnYyhlCilck);
  HANDLER(OnHlxyCilck);
  MarriageXJLYPanelManifest ui;
  using enum E_MARRIAGE_STATE;
  E_MARRIAGE_STATE lastState_ = E_STATE_NO;  // the state whose mark glows

  void Init() override { ReadManifest(ui); }
  void OnStart() override { ShowState(); }
  void Register() override { Listen(MainPlayer(), prop::marri_state, {this, &MarriageXJLYPanel::ShowState}); }
  void Destroy() override { EndGlow(); }

  static E_MARRIAGE_STATE State() { return E_MARRIAGE_STATE(Couple::Own("marri_state")); }
  static int GlowOf(E_MARRIAGE_STATE state) { return state == E_STATE_END ? 8000099 : 8000098; }
  // The mark of a state, or none for unknown states. Being on the road uses the mark of the booked hour. The mark
  // before the feast is never used.
  Ref<Node> MarkOf(E_MARRIAGE_STATE state) const {
    const auto& marks = ui.marrystates->node->Children();
    if (int(state) < 0 || size_t(state) >= marks.size()) return nullptr;
    switch (state) {
      case E_STATE_NO: return marks[0];
      case E_STATE_INIT: return marks[1];
      case E_STATE_ORDER:
      case E_STATE_ROAD: return marks[2];
      case E_STATE_PARTY: return marks[4];
      default: return marks.back();
    }
  }
  void EndGlow() {
    StopUIEffect(GlowOf(lastState_), {MarkOf(lastState_), "effect"});
    lastState_ = E_STATE_NO;
  }
  void ShowState() {
    EndGlow();
    const Ref<Node> mark = MarkOf(State());
    if (!mark) return;
    lastState_ = State();
    PlayUIEffect(GlowOf(lastState_), {mark, "effect"}, SortTypeEnum::FRONT, true);
  }

  void OnWytqCilck() { OpenPanel("MarryMeetPanel"); }
  void OnYyhlCilck() {
    if (State() < E_STATE_INIT) return GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_39");
    OpenPanel("MarriageSubscribePanel");
  }

  // ---- the wedding

  static bool MayBegin() { return State() == E_STATE_ORDER && SceneDataManager::IsNowMyWedding(); }
  void OnHlxyCilck() {
    constexpr int garden = 10, registrar = 3003216;
    if (State() == E_STATE_ROAD) return;
    if (State() != E_STATE_ORDER) return GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_40");
    if (!MayBegin()) return GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_45");
    HyperlinkManager::AutoHrefevent(
        garden, registrar, HEventEnum::TARGET_PATHFINDING, false, {HyperlinkManager::Instance().get(), AskToBegin});
  }
  static void AskToBegin() {  // static, because the panel may be gone when the player arrives
    if (!MayBegin()) return;
    GameItemUtil::CommonMessage({HyperlinkManager::Instance().get(), [] { Send(SetOutToWed()); }}, {},
        GameItemUtil::GetLanguage("matchmakerPanel_41"));
  }
};
REGISTER(MarriageXJLYPanel);
