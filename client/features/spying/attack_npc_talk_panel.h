#pragma once
#include "entity/base/base_entity.h"
#include "ui/panel.h"

// What somebody whispers to a spy. A tap tells the server that it was heard, and so does the end of a few seconds.

struct AttackNPCTalkPanelManifest {
  WIDGET(Text, TalkName);
  WIDGET(Text, TalkContent);
  WIDGET(Text, Time);
  WIDGET(TriggerListener, btn);   // for whoever is met for the first time,
  WIDGET(TriggerListener, exit);  // and later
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
  std::set<int64_t> entity;  // who was shown before
  bool m_start = false;
  float m_time = 0;

  void Init() override { ReadManifest(ui); }
  void OnStart() override { m_start = true; }
  void OnUpdate() override;
  void ClickOver();
  void ShowTime(int seconds);
};
