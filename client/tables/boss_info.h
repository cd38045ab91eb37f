#pragma once
#include "tables/rules.h"

// A boss as screens show it, by the rule of the event that brings it.
class BossInfo : public Object {
 public:
  static Ref<BossInfo> CreateBossInfo(const Ref<RuleCfg>& rule);  // none for no rule

  const Ref<RuleCfg>& Rule() const { return m_rule_; }
  int BossConfigID() const { return m_configID_; }
  int Level() const { return m_level_; }
  int Scene() const { return m_scene_; }
  int NoDropLevel() const { return noDropLevel_; }

 private:
  void SetRule(const Ref<RuleCfg>& rule);
  Ref<RuleCfg> m_rule_;
  int m_configID_ = 0, m_level_ = 0, m_scene_ = 0, noDropLevel_ = 0;
};
