/*
 * Plays effects on widgets, and keeps them sorted against their panel and clipped to their list.
 * Get chooses the effect and Play only records that it should run; the copy is made in a later
 * OnUpdate, once the template has loaded, and Begin then starts it. A node holds one
 * UIEffectBehaviour, so a second effect on the same node replaces the first. The button components
 * at the end decide when to call PlayUIEffect and StopUIEffect.
 */
#include "ui/effects/ui_effect.h"

#include "core/helpers/layer.h"
#include "platform/anim/animator.h"
#include "platform/draw/renderer.h"
#include "platform/widgets/canvas_group.h"
#include "platform/widgets/scroll_rect.h"
#include "ui/panels/ui_base.h"
#include "ui/widgets/areas.h"

REGISTER(UIEffectSortingOrder);
REGISTER(SortBossHomeBtnEffect);
REGISTER(UIEffectBehaviour);
REGISTER(BtnPlayEffect);
REGISTER(UINeedClickEffect);
REGISTER(ClickedButtons);

void UIEffectSortingOrder::StartUpSort(SortTypeEnum type) {
  sortType = type;
  panel_ = node->GetAbove<UIBase>();
}
void UIEffectSortingOrder::OnUpdate() {
  if (!panel_) return;
  // A panel at order 10 gives 11 in front and 9 behind. It is worked out every frame because the
  // panel's order may change, but the renderers are visited only when the result differs.
  const int wanted = panel_->sortingOrder + (sortType == SortTypeEnum::FRONT ? 1 : -1);
  if (std::exchange(order_, wanted) == wanted) return;
  for (auto& renderer : node->GetAllBelow<Renderer>()) renderer->sortingOrder = wanted;
}

// ---- UIEffectBehaviour: an effect on a widget

Ref<UIEffectBehaviour> UIEffectBehaviour::Get(const Ref<Node>& target, int effectId, SortTypeEnum sort) {
  // Sorting is set even when the effect stays the same, so a caller can move a running effect to
  // the other side. With the same ID everything else is kept, including whether it plays; with a
  // new one the old copy goes and Play must be called again.
  Ref<UIEffectBehaviour> effect = target->GetOrAdd<UIEffectBehaviour>();
  target->GetOrAdd<UIEffectSortingOrder>()->StartUpSort(sort);
  if (std::exchange(effect->effectId_, effectId) == effectId) return effect;
  Scene::Destroy(std::exchange(effect->instance, nullptr));
  effect->playing_ = false;
  effect->effect_ = UIEffectManager::GetUIEffectObject(effectId);
  return effect;
}

void UIEffectBehaviour::Clear(const Ref<Node>& target) {
  // Switching to ID 0 makes Get destroy the copy and end playing. The old ID then counts as a
  // change if it is asked for again.
  if (Ref<UIEffectBehaviour> effect = target ? target->Get<UIEffectBehaviour>() : nullptr)
    Get(target, 0, SortTypeEnum::FRONT);
}

void UIEffectBehaviour::Play(bool replay) {
  if (playing_ && !replay) return;
  // Hides the old run first, so that Begin activates the copy anew.
  if (playing_) Stop();
  playing_ = true;
  time_ = 0;
  Begin();
}

void UIEffectBehaviour::Begin() {
  // The template may still be loading. Make calls Begin again as soon as there is a copy.
  if (!instance) return;
  instance->SetActive(playing_);
  if (Ref<Animator> animator = instance->GetBelow<Animator>(); animator && animator->Controller() && playing_)
    animator->Play(animator->Controller()->name, 0, 0.0f);
  // Get has put the sorting component on this node before any copy can exist, so it is there.
  node->Get<UIEffectSortingOrder>()->Reset();
}

void UIEffectBehaviour::Stop() {
  playing_ = false;
  if (instance) instance->SetActive(false);
}

void UIEffectBehaviour::OnUpdate() {
  if (!effect_) return;
  // A copy is made even if Stop was called during loading; Begin then leaves it hidden. The time
  // doesn't run before this, so slow loading doesn't shorten the effect.
  if (!instance) return Make();
  instance->SetActive(playing_ && !IsClear(*node));  // effects aren't widgets, so a transparent group doesn't hide them
  if (!playing_ || effect_->IsLoop()) return;
  // A lifetime of 2500 counts as 2 seconds. The check comes before this frame's time is added, so
  // the effect ends on the first update that finds more than that.
  if (time_ > float(effect_->lifetime / 1000)) return Stop();  // whole seconds
  time_ += FrameClock::FrameTime();
}

// Clips an effect to the mask or list that holds its widget, also after that has changed its size.
class UIEffectClip : public Component {
 public:
  void UIEffetcClip() {
    area_ = {};  // forces an update, because there is a new effect to clip
    OnUpdate();
  }

 protected:
  void OnUpdate() override {
    // A mask takes precedence over a list. With neither above it, the effect is left unclipped.
    const Ref<RectMask> mask = node->GetAbove<RectMask>();
    const Ref<ScrollRect> list = mask ? nullptr : node->GetAbove<ScrollRect>();
    if (!mask && !list) return;
    const auto corners = (mask ? mask->node : list->node)->GetRect()->WorldCorners();
    const Vec4 area{corners[0].x, corners[0].y, corners[2].x, corners[2].y};
    // The corners are in world space, so moving the mask counts as a change just as resizing it
    // does. While nothing changes, the materials aren't touched.
    if (std::exchange(area_, area) == area) return;
    for (auto& renderer : node->GetAllBelow<Renderer>())
      for (auto& material : renderer->OwnMaterials())
        if (material) material->SetVector("_Area", area);
  }

 private:
  Vec4 area_{};
};
REGISTER(UIEffectClip);

void UIEffectBehaviour::Make() {
  Ref<NodeTemplate> pattern = effect_->Template();
  if (!pattern) return;
  // The copy must be stored before Begin, which does nothing without one, and must be below the
  // node before the clip looks for its renderers.
  instance = pattern->Copy(node);
  instance->SetLayerOfAll(Layer::UI);
  Ref<Rect> rect = instance->GetOrAdd<Rect>();
  rect->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  rect->SetPivot({0.5f, 0.5f});
  rect->SetAnchoredPosition({0, 0});
  Begin();
  node->GetOrAdd<UIEffectClip>()->UIEffetcClip();
}

void PlayUIEffect(int id, WidgetOf<Node> target, SortTypeEnum sort, bool replay) {
  if (target) UIEffectBehaviour::Get(target, id, sort)->Play(replay);
}
void StopUIEffect(int id, WidgetOf<Node> target) {
  if (Ref<UIEffectBehaviour> effect = target ? target->Get<UIEffectBehaviour>() : nullptr;
      effect && effect->effectId() == id)
    effect->Stop();
}

void SetRedQualityItemEffect(WidgetOf<Node> slot, int itemColor) {
  constexpr int glow = 8000081;
  if (!slot) return;
  // The glow has a child of its own, so it doesn't replace an effect that the slot itself plays.
  // Colours up to 4 only stop it, and the child stays for the next item in the slot; from 5 on it
  // starts over at each call.
  Ref<Node> anchor = slot->FindChild("Effect");
  if (itemColor <= 4) {
    if (anchor) StopUIEffect(glow, anchor);
    return;
  }
  PlayUIEffect(glow, anchor ? anchor : Scene::AddRect("Effect", slot), SortTypeEnum::FRONT, true);
}

// ---- effects on buttons

void BtnPlayEffect::OnUpdate() {
  Ref<Node> button = node->Parent();
  const bool plays = !button || !IsGrey(button);
  // Acts only when the button changes between grey and not grey. It follows the button and not the
  // effect, so an effect that has run out isn't started again. Without a parent it plays.
  if (std::exchange(playing_, plays) == plays) return;
  if (plays) PlayUIEffect(m_id, Ref<Node>(node), SortTypeEnum::FRONT, true);
  else StopUIEffect(m_id, Ref<Node>(node));
}

void UINeedClickEffect::OnCreate() {
  if (!m_clickBtn) m_clickBtn = node->Get<TriggerListener>();
  SetBtnClick(m_clickBtn, {this, &UINeedClickEffect::OnClick});
}
void UINeedClickEffect::OnEnable() {
  // Buttons are remembered by node name, so those with equal names share one entry.
  if (m_clickBtn && !ClickedButtons::Instance()->names.contains(node->name)) Turn(true);
}
void UINeedClickEffect::OnClick() {
  // `second` is true only for the first click on this name; later clicks change nothing.
  if (ClickedButtons::Instance()->names.insert(node->name).second) Turn(false);
}
void UINeedClickEffect::Turn(bool on) {
  if (m_clickType == NeedClickType::RedPoint) SetActive(redPointTrans, on);
  else if (on) PlayUIEffect(needClickUIEffectID, Ref<Node>(node));
  else StopUIEffect(needClickUIEffectID, Ref<Node>(node));
}
