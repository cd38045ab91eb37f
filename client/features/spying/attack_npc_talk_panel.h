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
  int64_t m_curEntity = 0;
  std::set<int64_t> entity;  // people that the player has met before
  bool m_start = false;
  float m_time = 0;

  void Init() override { ReadManifest(ui); }
  void OnStart() override { m_start = true; }
  void OnUpdate() override;
  void ClickOver();
  void ShowTime(int seconds);
};
