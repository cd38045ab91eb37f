#pragma once
#include "entity/plates/ui_follow_target.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/widgets/shortcuts.h"

// The plates over heads: list cells that follow an entity.
template <class Manifest>
class PlateCell : public LoopViewPoolCell {
 public:
  Manifest ui;
  Ref<UIFollowTarget> target;
  void Init() override {
    ReadManifest(ui);
    target = node->Get<UIFollowTarget>();
  }
};

struct ModelTopImageCellManifest {
  WIDGET(Rect, title);
  WIDGET(Rect, guild);
  WIDGET(Rect, name);
  WIDGET(SImage, titleIcon);
  WIDGET(Text, gradeName);  // the name next to a grade's badge
  WIDGET(Text, startName);  // the name if there is no badge
  WIDGET(SImage, grade);
  WIDGET(Text, guildName);
  WIDGET(Rect, titleEffect);
  WIDGET(Rect, belong);  // marks the owner of a boss
};
class ModelTopImageCell : public PlateCell<ModelTopImageCellManifest> {  // for a player
 public:
  void Reset() override;
};

struct ModelTopNameCellManifest {
  WIDGET(Text, nameEffectText);
  WIDGET(Text, nameText);
  WIDGET(Rect, accept);   // marks a quest to take
  WIDGET(Rect, success);  // marks a quest to hand in
};
class ModelTopNameCell : public PlateCell<ModelTopNameCellManifest> {  // for an NPC to talk to
 public:
  void Reset() override;
};

struct ModelNpcHpCellManifest {
  WIDGET(Text, name);
  WIDGET(Slider, m_hpSlider);
};
class ModelNpcHpCell : public PlateCell<ModelNpcHpCellManifest> {};  // for monsters whose health is always shown

struct ModelCarCellManifest {
  WIDGET(Text, name_text);
  WIDGET(Text, state_text);
  WIDGET(Slider, hp_slider);
  WIDGET(Image, slider_image);
};
class ModelCarCell : public PlateCell<ModelCarCellManifest> {  // for an escorted cart
 public:
  void SetSliderColor(Color color) { ui.slider_image->color = color; }
};

struct ModelDialogueCellManifest {
  WIDGET(Text, name);
  WIDGET(SImage, m_hpSlider);
};
class ModelDialogueCell : public PlateCell<ModelDialogueCellManifest> {  // for what the main player says
 public:
  FIELD(Ref<Text>, content);
  Ref<BaseEntity> entity;
  float time = 0;

  void SetEntityAndTiem(Ref<BaseEntity> who, float seconds) {  // lasting
    entity = std::move(who);
    time = seconds;
  }
  int entitylayerMask() const { return entity ? entity->node->layer : -1; }  // lasting
  void Reset() override;
};

// Patterns for simpler plates.
struct ModelTopCellManifest {
  WIDGET(Rect, monsterTran);
  WIDGET(Slider, slider);
  WIDGET(Text, nameText);
};
class ModelTopCell : public LoopViewPoolCell {
 public:
  ModelTopCellManifest ui;
  void Init() override { ReadManifest(ui); }
  void Reset() override;
};

struct ModelTopGuardCellManifest {
  WIDGET(Slider, guardSlider);
  WIDGET(Text, nametText);
};
class ModelTopGuardCell : public LoopViewPoolCell {
 public:
  ModelTopGuardCellManifest ui;
  void Init() override { ReadManifest(ui); }
  void Reset() override;
};
