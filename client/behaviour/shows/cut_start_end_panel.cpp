/*
 * Shrinks two bars to zero height and then hides them, driven by a timer that OnStart creates. The
 * full sizes must be known before the first Shrink, because it scales them and not the current
 * size of a bar. A cut-scene's begin event only plays the tween, if there is one.
 */
#include "core/timers/object_life.h"
#include "platform/scene/rect.h"
#include "ui/motion/simple_tween.h"
#include "ui/panel.h"

// The two bars above and below a cut-scene. They move in at its start. At its end they open the whole view within a
// second.
class CutStartEndPanel : public UIBase {
 public:
  FIELD(Ref<SimpleTween>, m_sim);
  FIELD(Ref<Rect>, m_tra);
  FIELD(Ref<Rect>, m_tra1);
  FIELD(Vec2, m_traPos, 0, 0);   // the full sizes of the bars
  FIELD(Vec2, m_tra1Pos, 0, 0);

 private:
  static constexpr float Total = 2;
  void Init() override { ShowBars(false); }
  void OnStart() override {
    // Sizes left at zero are measured from the bars here; sizes that are already set are kept.
    if (m_traPos == Vec2(0)) SetValue();
    ShowBars(true);
    Shrink(0);
    objLife_ = ObjectLife::CreateLeft();
    objLife_->Set(FrameClock::FrameTime(), Total, true, {this, &CutStartEndPanel::CloseFinish},
        {this, &CutStartEndPanel::CloseRun});
  }
  void Register() override { Listen(GameEventTypes::CutsceneBegin, {this, &CutStartEndPanel::EndEvent}); }
  void OnClose() override {
    if (objLife_) objLife_->Pause();
  }

  void EndEvent(GameEventTypes, QuickVarList&) {
    if (m_sim) m_sim->Play();
  }
  // A time of 0.25 leaves a bar of height 80 at 60. From 1 on the height stays zero until
  // CloseFinish hides the bars.
  void CloseRun(QuickVarList&, float time, float) { Shrink(std::min(time, 1.0f)); }
  void Shrink(float share) {
    if (m_tra) m_tra->SetSize({m_traPos.x, m_traPos.y * (1 - share)});
    if (m_tra1) m_tra1->SetSize({m_tra1Pos.x, m_tra1Pos.y * (1 - share)});
  }
  void CloseFinish(QuickVarList&, float) { ShowBars(false); }
  void ShowBars(bool shown) {
    for (auto& bar : {m_tra, m_tra1})
      if (bar) bar->node->SetActive(shown);
  }
  OPERATION(SetValue);
  HANDLER(SetValue);
  void SetValue() {
    if (m_tra && m_tra1) {
      m_traPos = m_tra->Size();
      m_tra1Pos = m_tra1->Size();
    }
  }

  Ref<ObjectLife> objLife_;
};
REGISTER(CutStartEndPanel);
