#pragma once  // Old main screen: the game opens CityRoleUIPanel and those beside it, see client/hud/README.md
#include "net/subscriptions.h"
#include "tables/boss_info.h"
#include "ui/manifest.h"
#include "ui/widgets/shortcuts.h"

// Announces an activity of the day that is running, or a boss that is about to appear. A tap leads there.
class CityNotice : public Component {
 public:
  struct Manifest {
    WIDGET(Rect, m_bossGo);
    WIDGET(TriggerListener, m_bossBtn);
    WIDGET(TriggerListener, m_bossExitBtn);
    WIDGET(SImage, m_bossImage);
    WIDGET(Text, m_bossText);
  };
  void SetUp(const Manifest& widgets);
  void Follow();  // listens to the player's record of the day's activities
  void Check();   // shows the first one that is running
  void Reset();
  void ShowBoss(const Ref<BossInfo>& boss);

 private:
  void ShowActivity(int id);
  void OnActiveTimeChange(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int row, int, const Variant&);
  void StartActiveBtn();
  void OnBossBtnClick();
  void ActiveExitBtn();
  void CloseNotice();  // also tells the server not to remind the player again

  Manifest ui;
  int curActiveNoticeId_ = 0;  // 0: none
  Ref<BossInfo> bossInfo_;
  Subscriptions changes_;
};
