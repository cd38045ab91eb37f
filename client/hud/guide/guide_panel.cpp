/*
 * Turns queued guide steps into hints at widgets and waits for the player to act on them.
 * ShowGuide only fills the queue; OnUpdate then retries ShowSteps each frame until no step of the
 * current guide is refused, keeps the hints at their widgets, brings up the skip button and mask
 * after a delay, and locks the surrounding list. Click and long-press events are compared with the
 * finishing path from the tables and answered by a message to the server. The panel is destroyed
 * when the player's GuideID changes or the panel pointed into closes.
 */
#include "behaviour/guides/guide_show_args.h"
#include "core/texts/language.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "figures/ui_model.h"
#include "hud/guide/guide_mask.h"
#include "platform/widgets/scroll_rect.h"
#include "play/state/scene_data_manager.h"
#include "records/guides.h"
#include "tables/guides.h"
#include "ui/motion/simple_tween.h"
#include "ui/panel.h"

// The tutorial's hints, above all other panels. A guide ends when the player clicks the widget that its table names.
// The client then tells the server, and the hints go. After five seconds without a click the guide clicks the widget
// itself.

struct GuidePanelManifest {
  WIDGET(Rect, m_hand);
  WIDGET(Rect, m_selected);
  WIDGET(Rect, m_arrow);
  WIDGET(Rect, m_dialogue);
  WIDGET(Rect, m_dialogue_noarrow);
  WIDGET(UIModel, m_model);
  WIDGET(TriggerListener, m_skip_button);
  WIDGET(UIGuideRect, m_guideBg);
};

class GuidePanel : public UIBase {
  struct CheckPosition {  // keeps a hint at its widget
    Ref<Node> m_guideObject, m_targetObject;
    Vec2 offset;          // to the right and upwards
    bool fits = false;    // the hint is a frame of the widget's size
  };

  GuidePanelManifest manifest_;
  Ref<NetObject> mainPlayer_;
  std::vector<Ref<GuideShowArgs>> curGuideShowList_;
  bool hasMoreSteps_ = false;     // some steps are not shown yet
  std::string curGuidePanelName_;  // the panel that the hints point into
  std::vector<CheckPosition> checkList_;
  bool is_need_show_skip_ = false;  // the skip button and the mask are still to be shown
  float delay_time_ = 0.3f, show_guide_time_ = 0;
  double trigger_time_ = 0;  // when the steps appeared; 0: not yet
  // The last clicked name that sent FinishGuide; another click on it sends nothing.
  std::string lastClickWidgetName_;

  std::string widget_;  // the widget, whose list must not scroll away
  float show_guide_time_1_ = 0;
  bool is_have_set_slide_ = false, is_old_horizontal_ = true, is_old_vertical_ = true;
  Ref<ScrollRect> slideObject_;  // the locked list

  int Guide() const { return mainPlayer_ ? mainPlayer_->Get(prop::GuideID) : 0; }
  Row<GuideMainCfg> GuideRow() const { return ConfigManager::Get<GuideMainCfgLoader>()->GetCfg(Guide()); }
  // Such a guide calls StopSmart when it appears and isn't finished by a plain click. The long
  // press that finishes it also calls RunningSmart.
  bool PausesFight() const { return GuideRow() && GuideRow()->PauseKill > 0; }
  std::string FinishingPath() const {  // "" if no widget ends this guide
    Row<ConditionCfg> row = ConfigManager::Get<GuideFinishCoditionLoader>()->GetConditionCfgByKey(Guide());
    return row ? row->ClickWidgetName : "";
  }
  static Ref<Node> FindWidget(const std::string& path) {
    return path.empty() ? nullptr : PanelManager::Parent()->Find(path);
  }

  void Init() override {
    ReadManifest(manifest_);
    SetBtnClick(manifest_.m_skip_button, {this, &GuidePanel::SendSkipGuide});
  }
  void OnStart() override {
    mainPlayer_ = MainPlayer();
    ClearTimes();
    ClickLater();
  }
  void OnEnable() override { ClickLater(); }  // a dialogue or film may have hidden the panel
  void Register() override {
    Listen(GameEventTypes::ClickWidget, {this, &GuidePanel::OnClickWidget});
    Listen(GameEventTypes::LongPressGuide, {this, &GuidePanel::OnLongPressGuide});
    Listen(GameEventTypes::ClosePanelEvent, {this, &GuidePanel::OnClosePanel});
    Listen(mainPlayer_, {this, &GuidePanel::OnProperty});
  }
  // Without this, a list locked for the guide would stay locked after the panel is gone.
  void Destroy() override { SetSlide(true); }
  void ClearTimes() {
    is_need_show_skip_ = is_have_set_slide_ = false;
    show_guide_time_ = show_guide_time_1_ = 0;
  }

  OPERATION(ShowGuide);
  // Old steps stay in the list, and ShowSteps picks those of the current guide by guide_id.
  // Setting hasMoreSteps_ makes OnUpdate try again in the next frame, whatever the list holds.
  void ShowGuide(QuickVarList& newSteps) {
    hasMoreSteps_ = true;
    for (int i = 0; i < newSteps.Count(); ++i)
      if (auto step = newSteps.GetObject<GuideShowArgs>(i)) curGuideShowList_.push_back(step);
  }
  OPERATION(is_have_city_guide);  // if so, the main screen doesn't fold
  bool is_have_city_guide() const { return curGuidePanelName_.starts_with("City"); }

  void OnUpdate() override {
    // The time runs only while is_need_show_skip_ is set. Once past the delay, ShowWayOut is
    // called every frame until it finds the widget and clears the flag.
    if (is_need_show_skip_ && (show_guide_time_ += FrameClock::FrameTime()) >= delay_time_) ShowWayOut();
    for (const CheckPosition& hint : checkList_) Place(hint);
    // The half second before the list is locked starts to count only when the steps have appeared;
    // until then the list still scrolls.
    if (hasMoreSteps_) return ShowSteps();
    if (is_have_set_slide_) return;
    show_guide_time_1_ += FrameClock::FrameTime();
    if (show_guide_time_1_ < 0.5f || widget_.empty()) return;
    SetSlide(false);
    is_have_set_slide_ = true;
  }

  void ShowWayOut() {
    Ref<Node> widget = FindWidget(FinishingPath());
    if (!widget || !widget->GetRect()) return;  // it may be there in the next frame
    is_need_show_skip_ = false;
    SetActive(manifest_.m_skip_button, true);
    SetActive(manifest_.m_guideBg, true);
    manifest_.m_guideBg->PlayGuide(widget);
  }

  void Place(const CheckPosition& hint) {
    if (!hint.m_targetObject) return;
    // The widget's page may be covered by another one.
    hint.m_guideObject->Parent()->SetActive(hint.m_targetObject->IsActive());
    const auto corners = hint.m_targetObject->GetRect()->WorldCorners();
    hint.m_guideObject->SetLocalPosition(Vec3(0));
    if (hint.fits) hint.m_guideObject->GetRect()->SetSize(hint.m_targetObject->GetRect()->Size());
    // Corners 0 and 2 lie opposite each other, so half their sum is the centre: (100, 200) and
    // (300, 260) give (200, 230). If the conversion leaves that as it is, an offset of (20, -10)
    // puts the hint at (220, 220).
    hint.m_guideObject->Parent()->SetLocalPosition(
        node->ToLocal((corners[0] + corners[2]) / 2.0f) * Vec3(1, 1, 0) + Vec3(hint.offset, 0));
  }

  // Shows all steps at once, when all their widgets are there.
  void ShowSteps() {
    bool areShown = true;
    // Each try adds its entries anew; without clearing, a retry would leave doubles.
    checkList_.clear();
    for (auto& step : curGuideShowList_) {
      if (step->guide_id != Guide()) continue;
      if (widget_.empty()) widget_ = step->guide_obj_args;
      // The &= calls InitGuideShow even after a step was refused. Hints whose widgets are ready
      // thus show at once, while SeeGuide and trigger_time_ wait for the last one.
      areShown &= InitGuideShow(*step);
    }
    if (!areShown) return;
    PanelManager::ClosePanelPreload(curGuidePanelName_);
    Send(SeeGuide{});
    trigger_time_ = FrameClock::Now();
    hasMoreSteps_ = false;
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer(); player && PausesFight()) player->StopSmart();
  }

  enum HintKind { Hand, Frame, Arrow, Bubble, Model, PlainBubble };
  enum ObjectKind { AtWidget = 2, AtOrigin = 3 };
  // A refusal here makes ShowSteps try again in the next frame. For AtWidget the widget's own
  // switch decides, not that of its parents: under a hidden page the step still counts as shown,
  // and Place hides the hint until the page is back.
  bool CheckGuideObject(const GuideShowArgs& step) const {
    const int kind = step.guide_obj_type;
    if (!node->IsActive() || step.guide_obj_args.empty() || kind == 6 || kind == 7 || kind > 8) return false;
    if (kind != AtWidget) return true;
    Ref<Node> widget = FindWidget(step.guide_obj_args);
    return widget && widget->IsActiveSelf();
  }

  bool InitGuideShow(const GuideShowArgs& step) {
    constexpr const char* chat = "TaskChatPanel";
    const std::string panel = step.guidePanelName();
    if (!panel.empty()) curGuidePanelName_ = panel;
    if (!CheckGuideObject(step)) return false;
    // only now, because dialogues may be needed to reach the widget
    if (!panel.empty() && panel != chat && GetPanel(chat)) ClosePanel(chat);
    if (step.is_need_skip > 0 && !is_need_show_skip_) {
      is_need_show_skip_ = true;
      delay_time_ = curGuidePanelName_ == "CityFunctionIconUIPanel" ? 0.8f : 0.3f;
    }
    // An unknown show_type has no hint, but the step still counts as shown and doesn't hold up the
    // others.
    if (Ref<Node> hint = HintOf(step)) {
      ParseGuideObjType(step, hint);
      hint->SetActive(true);
    }
    return true;
  }
  void ParseGuideObjType(const GuideShowArgs& step, const Ref<Node>& hint) {
    if (step.guide_obj_type == AtOrigin) hint->Parent()->SetLocalPosition(Vec3(0));
    if (step.guide_obj_type != AtWidget) return;
    // A frame with width 0 takes the widget's size in Place; one with width 120 keeps the size
    // that SelectedGuide gave it.
    const bool fits = step.show_type == Frame && step.width < 1;
    checkList_.push_back({hint, FindWidget(step.guide_obj_args), Vec2(step.offset_right, step.offset_up), fits});
    // OnUpdate places hints before it calls ShowSteps, so without this call a new hint would keep
    // its old place for one frame.
    Place(checkList_.back());
  }

  // ---- the hints

  Ref<Node> HintOf(const GuideShowArgs& step) {
    constexpr int guideFigure = 1001;
    // There is one widget for each kind. Two steps of the same kind in a guide share it, and the
    // later one's settings win.
    switch (step.show_type) {
      case Hand: return manifest_.m_hand->node;
      case Frame: return SelectedGuide(step);
      case Arrow:
        Bob(step, manifest_.m_arrow->node);
        manifest_.m_arrow->node->SetLocalEuler({0, 0, 90.0f * float(step.is_rotate)});
        return manifest_.m_arrow->node;
      case Bubble: return Say(step, manifest_.m_dialogue->node);
      case Model:
        manifest_.m_model->ChangeNetObjModel(NetObjectManager::CreateClientObject(guideFigure), false);
        return manifest_.m_model->node;
      case PlainBubble: return Say(step, manifest_.m_dialogue_noarrow->node);
      default: return nullptr;
    }
  }
  Ref<Node> SelectedGuide(const GuideShowArgs& step) {
    if (step.width > 0) manifest_.m_selected->SetSize({step.width, step.height});
    Ref<SimpleTween> tween = manifest_.m_selected->node->Get<SimpleTween>();
    tween->SetTweenScale({{1.02f, 1.02f}, {1, 1}});
    Animate(step, *tween);
    return manifest_.m_selected->node;
  }
  static Ref<Node> Say(const GuideShowArgs& step, const Ref<Node>& bubble) {
    Ref<Node> back = bubble->FindChild("dialogue_bg"), words = bubble->FindChild("dialogue_Text");
    // The back is larger than the text: 200 by 40 gives 270 by 55. The turn applies to the back,
    // not to the whole bubble.
    back->GetRect()->SetSize({step.width + 70, step.height + 15});
    back->SetLocalEuler({0, 0, 90.0f * float(step.is_rotate)});
    words->GetRect()->SetSize({step.width, step.height});
    SetText(words, GameItemUtil::GetLanguage(step.content));
    Bob(step, bubble);
    return bubble;
  }
  static void Bob(const GuideShowArgs& step, const Ref<Node>& hint) {
    static constexpr Vec2 ways[] = {{30, 0}, {0, 30}, {-30, 0}, {0, -30}};  // right, up, left, down
    Ref<SimpleTween> tween = hint->Get<SimpleTween>();
    // is_rotate counts quarter turns, and & 3 keeps the index within the table just as the angle
    // repeats: 5 gives 450 degrees, the same as 90, and 5 & 3 = 1 is up.
    tween->SetTweenPosition({{0, 0}, ways[step.is_rotate & 3], {0, 0}});
    Animate(step, *tween);
  }
  static void Animate(const GuideShowArgs& step, SimpleTween& tween) {
    // Hints are reused, so a step without animation must reset a tween that an earlier step may
    // have started.
    if (step.is_need_tween >= 1) tween.Play();
    else tween.Reset();
  }

  // ---- the list that contains the widget

  void SetSlide(bool restores) {
    if (restores) {
      if (Ref<ScrollRect> list = std::exchange(slideObject_, nullptr)) {
        list->horizontal = is_old_horizontal_;
        list->vertical = is_old_vertical_;
      }
      return;
    }
    // A second lock would save the false flags of the first as the old ones, so nothing happens
    // while a list is held.
    Ref<Node> widget = slideObject_ ? nullptr : FindWidget(widget_);
    if (!widget || !widget->IsActiveSelf()) return;
    slideObject_ = widget->GetAbove<ScrollRect>();
    if (!slideObject_) return;
    is_old_horizontal_ = std::exchange(slideObject_->horizontal, false);
    is_old_vertical_ = std::exchange(slideObject_->vertical, false);
  }

  // ---- the end of a guide

  bool Finishes(const std::string& widget) const {
    // A click on "Main/Shop" finishes a guide whose path is "Main/Shop/polygon", because a part of
    // the path is enough. An empty name would be found in any path, hence the first test.
    return !widget.empty() && FinishingPath().find(widget) != std::string::npos;
  }
  void OnClickWidget(GameEventTypes, QuickVarList& args) {
    const auto [widget] = ArgumentsAs<std::string>(args);
    // Steps that appeared at 10.0 ignore a click at 10.3 and accept one at 10.5.
    if (trigger_time_ <= 0 || FrameClock::Now() < trigger_time_ + 0.5 || widget == lastClickWidgetName_ ||
        PausesFight() || !Finishes(widget))
      return;
    lastClickWidgetName_ = widget;
    Send(FinishGuide{});
  }
  void OnLongPressGuide(GameEventTypes, QuickVarList& args) {
    const auto [widget] = ArgumentsAs<std::string>(args);
    if ((GuideRow() && !PausesFight()) || !Finishes(widget)) return;
    Send(FinishGuide{});
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (!PausesFight() || !player || player->HasSmart()) return;
    player->StopAutoMove();
    player->RunningSmart(SceneDataManager::AutoBattle);
  }
  void SendSkipGuide() { Send(SkipGuide{}); }

  void OnClosePanel(GameEventTypes, QuickVarList& args) {
    const auto [panel] = ArgumentsAs<std::string>(args);
    if (panel == curGuidePanelName_) GuideComplete();
  }
  void OnProperty(Ref<NetObject>, const std::string& property, const Variant&, const Variant&) {
    if (property == prop::GuideID) GuideComplete();
  }
  void GuideComplete() { DestroyPanel("GuidePanel"); }

  void ClickLater() {
    // OnStart and OnEnable both come here; stopping the earlier routine leaves one countdown,
    // which begins at five seconds again.
    StopRoutine("AutoExitClick");
    StartRoutine(AutoExitClick(), "AutoExitClick");
  }
  Routine AutoExitClick() {
    constexpr std::string_view shape = "/polygon";
    co_await Seconds(5);
    std::string path = FinishingPath();
    // The shape's node is dropped to click its parent: "Main/Shop/polygon" loses its last eight
    // characters and becomes "Main/Shop". This relies on the shape being at the end of the path.
    if (path.find(shape) != std::string::npos) path.resize(path.size() - shape.size());
    if (Ref<Node> widget = FindWidget(path); widget && widget->Get<TriggerListener>()) Pointers::Click(widget);
  }
};
REGISTER(GuidePanel);
