#pragma once
#include "entity/base/base_entity.h"
#include "ui/panel.h"

// A person whispers to a spy. After a tap or some seconds, the client tells the server that the player has heard it.

struct AttackNPCTalkPanelManifest {
  WIDGET(Text, TalkName);
  WIDGET(Text, TalkContent);
  WIDGET(Text, Time);
  WIDGET(TriggerListener, btn);   // shown at the first meeting
  WIDGET(TriggerListener, exit);  // shown at later meetings
};

class AttackNPCTalkPanel : public UIBase {
 public:
  void ShowNpcLanguage(const Ref<BaseEntity>& npc);
  void OnCloseEvent() override;

 private:
  HANDLER(ClickOver);
  FIELD(float, MaxTime, 4);
  AttackNPCTalkPanelManifest ui;
  int64_t curEntity_ = 0;
  std::set<int64_t> entity_;  // people that the player has met before
  bool start_ = false;
  float time_ = 0;

  void Init() override { ReadManifest(ui); }
  void OnStart() override { start_ = true; }
  void OnUpdate() override;
  void ClickOver();
  void ShowTime(int seconds);
};
