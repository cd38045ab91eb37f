#include <limits>

#include "behaviour/links/slider_bar_panel.h"
#include "core/texts/language.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "figures/ui_model.h"
#include "hud/guide/guide_hint.h"
#include "hud/guide/guide_mask.h"
#include "platform/input/input.h"
#include "platform/widgets/canvas.h"
#include "play/state/scene_data_manager.h"
#include "records/guides.h"
#include "tables/guides.h"
#include "ui/motion/simple_tween.h"
#include "ui/panel.h"

// The tutorial's hints, over all other panels. A guide ends when the player has clicked the widget that its table
// names; the server then says so, and this goes. Whoever waits for five seconds sees the click done for him.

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
  GuidePanelManifest ui;
  Ref<NetObject> mainPlayer;
  std::vector<Ref<GuideShowArgs>> steps;
  bool areWaiting = false;         // the steps are not all shown yet
  std::string curGuidePanelName;   // that they point into
  std::vector<GuideHint> hints;
  std::optional<double> skipTime;  // when the way out and the mask come
  double shownSince = 0;           // 0: not yet
  std::string lastClickWidgetName;

  struct Lock {  // of the list that the widget is in, so that it does not slip away
    Ref<ScrollRect> list;
    bool horizontal = true, vertical = true;
  } lock;

  int Guide() const { return mainPlayer ? mainPlayer->Get(prop::GuideID) : 0; }
  bool IsLongPress() const {
    Row<GuideMainCfg> row = ConfigManager::Get<GuideMainCfgLoader>()->GetCfg(Guide());
    return row && row->PauseKill > 0;
  }
  std::string FinishingPath() const {  // "" when no widget ends this guide
    Row<ConditionCfg> row = ConfigManager::Get<GuideFinishCoditionLoader>()->GetConditionCfgByKey(Guide());
    return row ? row->ClickWidgetName : "";
  }
  static Ref<Node> FindWidget(std::string_view path) {  // some have a finer shape below them
    constexpr std::string_view shape = "/polygon";
    Ref<Node> found = path.empty() ? nullptr : PanelManager::Parent()->Find(path);
    return found || !path.ends_with(shape) ? found
                                           : PanelManager::Parent()->Find(path.substr(0, path.size() - shape.size()));
  }

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_skip_button, {this, &GuidePanel::SendSkipGuide});
  }
  void OnStart() override {
    mainPlayer = MainPlayer();
    StopRoutine("click");
    StartRoutine(AutoExitClick(), "click");
  }
  void Register() override {
    Listen(GameEventTypes::ClickWidget, {this, &GuidePanel::OnClickWidget});
    Listen(GameEventTypes::LongPressGuide, {this, &GuidePanel::OnLongPressGuide});
    Listen(GameEventTypes::ClosePanelEvent, {this, &GuidePanel::OnClosePanel});
    Listen(mainPlayer, {this, &GuidePanel::OnProperty});
  }
  void Destroy() override { Unlock(); }

  OPERATION(ShowGuide);
  void ShowGuide(Ref<GuideShowArgs> step) {
    if (step && std::ranges::find(steps, step) == steps.end()) {
      steps.push_back(step);
      areWaiting = true;
    }
  }
  OPERATION(is_have_city_guide);  // the main screen stays as it is
  bool is_have_city_guide() const { return curGuidePanelName.starts_with("City"); }
  OPERATION(ShowsSteps);  // it may still wait for their widgets
  bool ShowsSteps() const { return shownSince > 0; }

  // ---- showing

  void OnUpdate() override {
    if (skipTime && FrameClock::Now() >= *skipTime) ShowMask();
    ui.m_guideBg->rests = IsBusy();
    SetActive(ui.m_skip_button, ui.m_guideBg->IsNeeded());
    if (ui.m_guideBg->IsNeeded() && IsListTouched()) Finish();
    for (const GuideHint& hint : hints) hint.Follow(*node, *ui.m_skip_button->node->GetRect());
    if (areWaiting) ShowSteps();
    else if (!lock.list && shownSince > 0 && FrameClock::Now() >= shownSince + 0.5) LockList();
  }

  // All at once, as soon as every widget is there.
  void ShowSteps() {
    bool areShown = true;
    hints.clear();
    for (auto& step : steps)
      if (step->guide_id == Guide()) areShown &= InitGuideShow(step);
    if (!areShown) return;
    areWaiting = false;
    PanelManager::ClosePanelPreload(curGuidePanelName);
    Send(SeeGuide{});
    shownSince = FrameClock::Now();
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (player && IsLongPress()) player->StopSmart();
  }

  bool InitGuideShow(const Ref<GuideShowArgs>& step) {
    constexpr int atWidget = 2, atOrigin = 3;
    constexpr std::string_view chat = "TaskChatPanel";
    const int kind = step->guide_obj_type;
    Ref<Node> target = kind == atWidget ? FindWidget(step->guide_obj_args) : nullptr;
    if (step->guide_obj_args.empty() || kind == 6 || kind == 7 || kind > 8 ||
        (kind == atWidget && (!target || !target->IsActive())))
      return false;
    if (const std::string panel = step->guidePanelName(); !panel.empty()) {
      curGuidePanelName = panel;
      if (panel != chat) ClosePanel(chat);  // not before: who waits for his widget must not cut off talks
    }
    if (step->is_need_skip > 0 && !skipTime)
      skipTime = FrameClock::Now() + (curGuidePanelName == "CityFunctionIconUIPanel" ? 0.8 : 0.3);
    Ref<Node> hint = HintOf(*step, target);
    if (!hint) return true;
    GuideWay way = GuideWay(step->is_rotate & 3);
    if (kind == atOrigin) hint->Parent()->SetLocalPosition(Vec3(0));
    if (kind == atWidget) {
      hints.push_back({hint->Parent(), target, step});
      way = hints.back().Follow(*node, *ui.m_skip_button->node->GetRect());
    }
    hint->SetActive(true);
    Animate(hint, *step, way);
    return true;
  }

  // To and fro, and never onto the widget.
  static void Animate(const Ref<Node>& hint, const GuideShowArgs& step, GuideWay way) {
    constexpr int frame = 1;
    Ref<SimpleTween> tween = hint->Get<SimpleTween>();
    if (!tween) return;
    if (step.show_type == frame) tween->SetTweenScale({{1, 1}, {1.02f, 1.02f}, {1, 1}});
    else tween->SetTweenPosition({{0, 0}, DirectionOf(way) * -30.0f, {0, 0}});
    if (step.is_need_tween >= 1) tween->Play();
    else tween->Reset();
  }

  Ref<Node> HintOf(const GuideShowArgs& step, const Ref<Node>& target) {
    constexpr int guideFigure = 1001;
    switch (step.show_type) {
      case 0: return ui.m_hand->node;
      case 1: return Frame(step, target), ui.m_selected->node;
      case 2: return ui.m_arrow->node;
      case 3: return Say(step, ui.m_dialogue->node);
      case 4:
        return ui.m_model->ChangeNetObjModel(NetObjectManager::CreateClientObject(guideFigure), false),
               ui.m_model->node;
      case 5: return Say(step, ui.m_dialogue_noarrow->node);
      default: return nullptr;
    }
  }
  void Frame(const GuideShowArgs& step, const Ref<Node>& target) {
    const Vec2 size = step.width > 0 ? Vec2(step.width, step.height)
        : target                     ? target->GetRect()->Size() + 16.0f
                                     : Vec2(100);
    ui.m_selected->node->Parent()->GetRect()->SetSize(size);
  }
  static Ref<Node> Say(const GuideShowArgs& step, const Ref<Node>& bubble) {
    const Vec2 around(70, 40);
    Ref<Text> words = GetComponentInChildren<Text>(bubble, "dialogue_Text");
    words->node->GetRect()->SetWidth(step.width > 0 ? step.width : 420);
    words->SetText(GameItemUtil::GetLanguage(step.content));
    const Vec2 size(words->node->GetRect()->Width(), std::max(float(step.height), words->PreferredHeight()));
    words->node->GetRect()->SetSize(size);
    bubble->Parent()->GetRect()->SetSize(size + around);
    return bubble;
  }

  // Everything but the widget that ends the guide gets dark, and there is a way out.
  void ShowMask() {
    Ref<Node> widget = FindWidget(FinishingPath());
    if (!widget || !widget->GetRect()) return;
    skipTime = std::numeric_limits<double>::infinity();
    SetActive(ui.m_guideBg, true);
    ui.m_guideBg->PlayGuide(widget);
  }

  void LockList() {
    Ref<Node> widget = steps.empty() ? nullptr : FindWidget(steps.front()->guide_obj_args);
    Ref<ScrollRect> list = widget && widget->IsActive() ? widget->GetAbove<ScrollRect>() : nullptr;
    if (!list) return;
    lock = {list, list->horizontal, list->vertical};
    list->horizontal = list->vertical = false;
  }
  void Unlock() {
    if (lock.list) {
      lock.list->horizontal = lock.horizontal;
      lock.list->vertical = lock.vertical;
    }
    lock = {};
  }

  // ---- done

  bool Finishes(const std::string& widget) const {
    return !widget.empty() && FinishingPath().find(widget) != std::string::npos;
  }

  void OnClickWidget(GameEventTypes, QuickVarList& args) {
    const auto [widget] = ArgumentsAs<std::string>(args);
    if (shownSince <= 0 || FrameClock::Now() < shownSince + 0.5 || widget == lastClickWidgetName || IsLongPress() ||
        !Finishes(widget))
      return;
    lastClickWidgetName = widget;
    Finish();
  }
  bool IsListTouched() const {  // it raises no click: a finger on it will do
    const Ref<Node> list = Input::Touches().empty() ? nullptr : FindWidget(FinishingPath());
    if (!list || !list->Get<ScrollRect>()) return false;
    return std::ranges::any_of(
        Input::Touches(), [area = ScreenArea(*list->GetRect())](auto& touch) { return area.Contains(touch.position); });
  }
  void OnLongPressGuide(GameEventTypes, QuickVarList& args) {
    Row<GuideMainCfg> row = ConfigManager::Get<GuideMainCfgLoader>()->GetCfg(Guide());
    const auto [widget] = ArgumentsAs<std::string>(args);
    if ((row && row->PauseKill < 1) || !Finishes(widget)) return;
    Finish();
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (!row || !player || player->HasSmart()) return;
    player->StopAutoMove();
    player->RunningSmart(SceneDataManager::AutoBattle);
  }
  void Finish() {
    Send(FinishGuide{});
    Rest();
  }
  void SendSkipGuide(int, Ref<Node>) {
    Send(SkipGuide{});
    Rest();
  }
  void Rest() {  // he has done with it, whenever the server answers
    shownSince = 0;
    ui.m_guideBg->Stop();
    for (const GuideHint& hint : std::exchange(hints, {})) hint.holder->SetActive(false);
  }

  void OnClosePanel(GameEventTypes, QuickVarList& args) {
    const auto [panel] = ArgumentsAs<std::string>(args);
    if (panel == curGuidePanelName) GuideComplete();
  }
  void OnProperty(Ref<NetObject>, const std::string& property, const Variant&, const Variant&) {
    if (property == prop::GuideID) GuideComplete();  // at once: the next one opens this panel anew
  }
  void GuideComplete() { DestroyPanel("GuidePanel"); }

  // Whoever walks, fights or works is at something: the world stays bright, and no screen opens over it.
  static bool IsBusy() {
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    return !player || player->IsMoving() || player->IsAutoMoving() || player->IsFighting() || player->HasSmart() ||
        SliderBarPanel::IsSliding();
  }
  bool IsWaiting(const Ref<Node>& widget) const {
    return shownSince > 0 && !IsBusy() && Input::Touches().empty() && CanBeTapped(widget);
  }
  float TimeToRead() const {
    constexpr float least = 5, letter = 0.08f;  // seconds
    float time = 0;
    for (auto& step : steps)
      if (!step->content.empty()) time += letter * float(GameItemUtil::GetLanguage(step->content).size());
    return std::max(least, time);
  }
  Routine AutoExitClick() {
    Ref<Node> widget;
    for (float waited = 0; waited < TimeToRead(); waited = IsWaiting(widget) ? waited + FrameClock::FrameTime() : 0) {
      co_await NextFrame();
      widget = FindWidget(FinishingPath());
    }
    if (widget->Get<TriggerListener>()) Pointers::Click(widget);
  }
};
REGISTER(GuidePanel);
