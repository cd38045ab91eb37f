#pragma once
#include <set>

#include "platform/widgets/image.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/effects/ui_effect_manager.h"
#include "ui/widgets/widget_of.h"

class UIBase;

ENUM(SortTypeEnum, FRONT = 0, BACK = 1);  // just in front of the panel, or just behind it

// Draws the effects and models on and below its node just in front of the panel or just behind it, from StartUpSort on.
class UIEffectSortingOrder : public Component {
 public:
  FIELD(bool, Immediately);  // sort in front of the panel from the start
  FIELD(SortTypeEnum, sortType);
  void StartUpSort(SortTypeEnum type);
  void Reset() { order_ = 0; }  // to be called when nodes below it have changed

 protected:
  void OnEnable() override {
    if (Immediately && !panel_) StartUpSort(SortTypeEnum::FRONT);
  }
  void OnUpdate() override;

 private:
  Ref<UIBase> panel_;
  int order_ = 0;
};

// Sorts from the start, behind the panel unless its sheet says otherwise.
class SortBossHomeBtnEffect : public UIEffectSortingOrder {
 public:
  SortBossHomeBtnEffect() { sortType = SortTypeEnum::BACK; }

 protected:
  void OnEnable() override { StartUpSort(sortType); }
};

// A particle effect in the middle of a widget. An effect with a lifetime ends by itself, all others with Stop.
//
//   PlayUIEffect(8000082, ui.icon, SortTypeEnum::FRONT);
class UIEffectBehaviour : public Component {
 public:
  FIELD(Ref<Node>, instance);  // a field, so that a copy of the widget finds the copied effect and replaces it
  // Replaces another effect.
  static Ref<UIEffectBehaviour> Get(const Ref<Node>& target, int effectId, SortTypeEnum sort);
  void Play(bool replay);  // an effect that is playing goes on, or starts over with `replay`
  void Stop();
  static void Clear(const Ref<Node>& target);  // removes the effect
  bool IsPlaying() const { return playing_; }
  int effectId() const { return effectId_; }

 protected:
  void OnCreate() override { Scene::Destroy(std::exchange(instance, nullptr)); }
  void OnUpdate() override;

 private:
  void Make();
  void Begin();
  int effectId_ = 0;
  Ref<UIEffectObject> effect_;  // none for an unknown ID, which shows nothing
  bool playing_ = false;
  float time_ = 0;
};

void PlayUIEffect(int id, WidgetOf<Node> target, SortTypeEnum sort = SortTypeEnum::FRONT, bool replay = false);
void StopUIEffect(int id, WidgetOf<Node> target);  // does nothing if the widget shows another effect
void SetRedQualityItemEffect(WidgetOf<Node> slot, int itemColor);  // the glow of the best items

// On a child of a button: plays an effect while the button isn't grey. An effect with a lifetime plays once.
class BtnPlayEffect : public Component {
 public:
  FIELD(int, m_id, 8000102);

 protected:
  void OnUpdate() override;

 private:
  bool playing_ = false;
};

ENUM(NeedClickType, Effect = 0, RedPoint = 1);

// Highlights a button until the player has clicked it, once after each login.
class UINeedClickEffect : public Component {
 public:
  FIELD(NeedClickType, m_clickType);
  FIELD(int, needClickUIEffectID, 8000096);
  FIELD(Ref<Node>, redPointTrans);
  FIELD(Ref<TriggerListener>, m_clickBtn);  // by default the one on its node

 protected:
  void OnCreate() override;
  void OnEnable() override;

 private:
  void OnClick();
  void Turn(bool on);
};

// The names of the buttons clicked since login.
class ClickedButtons : public ManagerTemplate<ClickedButtons> {
 public:
  std::set<std::string> names;
  OPERATION(ClearClickInfo);  // called when the login begins
  void ClearClickInfo() { names.clear(); }
};
