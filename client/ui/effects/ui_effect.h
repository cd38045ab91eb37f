#pragma once
#include <set>

#include "platform/widgets/image.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/effects/ui_effect_manager.h"
#include "ui/widgets/widget_of.h"

class UIBase;

ENUM(SortTypeEnum, FRONT = 0, BACK = 1);  // just in front of the panel, or just behind it

// Keeps everything that is drawn in space on its node and below it next to the panel around it, from StartUpSort on.
class UIEffectSortingOrder : public Component {
 public:
  FIELD(bool, Immediately);  // from the start, in front
  FIELD(SortTypeEnum, sortType);
  void StartUpSort(SortTypeEnum type);
  void Reset() { order_ = 0; }  // what is below it has changed

 protected:
  void OnEnable() override {
    if (Immediately && !panel_) StartUpSort(SortTypeEnum::FRONT);
  }
  void OnUpdate() override;

 private:
  Ref<UIBase> panel_;
  int order_ = 0;
};

// The same from the start, behind the panel unless its sheet says otherwise.
class SortBossHomeBtnEffect : public UIEffectSortingOrder {
 public:
  SortBossHomeBtnEffect() { sortType = SortTypeEnum::BACK; }

 protected:
  void OnEnable() override { StartUpSort(sortType); }
};

// One particle effect in the middle of a widget. What has a lifetime ends by itself, the rest with Stop.
//
//   PlayUIEffect(8000082, ui.icon, SortTypeEnum::FRONT);
class UIEffectBehaviour : public Component {
 public:
  FIELD(Ref<Node>, instance);  // so a copy of the widget finds what it has copied of it, and begins without
  static Ref<UIEffectBehaviour> Get(const Ref<Node>& target, int effectId, SortTypeEnum sort);  // ends another effect
  void Play(bool replay);  // one that plays already goes on, unless it is to start over
  void Stop();
  static void Clear(const Ref<Node>& target);  // as if there had never been an effect
  bool IsPlaying() const { return playing_; }
  int effectId() const { return effectId_; }

 protected:
  void OnCreate() override { Scene::Destroy(std::exchange(instance, nullptr)); }
  void OnUpdate() override;

 private:
  void Make();
  void Begin();
  int effectId_ = 0;
  Ref<UIEffectObject> effect_;  // none: an unknown id, which shows nothing
  bool playing_ = false;
  float time_ = 0;
};

void PlayUIEffect(int id, WidgetOf<Node> target, SortTypeEnum sort = SortTypeEnum::FRONT, bool replay = false);
void StopUIEffect(int id, WidgetOf<Node> target);  // another effect goes on
void SetRedQualityItemEffect(WidgetOf<Node> slot, int itemColor);  // lasting: the glow of the best things

// On a child of a button: an effect while the button is not grey. One with a lifetime plays once.
class BtnPlayEffect : public Component {
 public:
  FIELD(int, m_id, 8000102);

 protected:
  void OnUpdate() override;

 private:
  bool playing_ = false;
};

ENUM(NeedClickType, Effect = 0, RedPoint = 1);

// Draws the eye to a button until the player has clicked it, once after each login.
class UINeedClickEffect : public Component {
 public:
  FIELD(NeedClickType, m_clickType);
  FIELD(int, needClickUIEffectID, 8000096);
  FIELD(Ref<Node>, redPointTrans);
  FIELD(Ref<TriggerListener>, m_clickBtn);  // none: the one of its node

 protected:
  void OnCreate() override;
  void OnEnable() override;

 private:
  void OnClick();
  void Turn(bool on);
};

// The buttons that have been clicked since, by name.
class ClickedButtons : public ManagerTemplate<ClickedButtons> {
 public:
  std::set<std::string> names;
  OPERATION(ClearClickInfo);  // when the login begins
  void ClearClickInfo() { names.clear(); }
};
