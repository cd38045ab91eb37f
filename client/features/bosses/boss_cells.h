#pragma once
#include "records/bosses.h"
#include "tables/boss_info.h"
#include "ui/items/drop_cell.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/widgets/shortcuts.h"

// The rows that screens of bosses have in common. A screen lists them and fills them with Show.

struct BossWorldBossCellManifest {
  WIDGET(SImage, bgs);
  WIDGET(Rect, bg);        // has the grounds of special ones
  WIDGET(SImage, icon);
  WIDGET(Text, levelText);
  WIDGET(Text, timeGo);    // until it is back
  WIDGET(Rect, noticeGo);  // the player wants to hear when it comes
  WIDGET(Text, nameText);
  WIDGET(Rect, peaceful);
  WIDGET(Rect, refresh);   // it is not back yet, and nobody knows when
  WIDGET(Text, jieText);
};
class BossWorldBossCell : public LoopViewPoolCell {
 public:
  BossWorldBossCellManifest ui;
  void Init() override { ReadManifest(ui); }
  void Show(int index, BossInfo& boss);  // what its tables say of it
};
class BossHomeBossCell : public BossWorldBossCell {};  // in the house of lairs

// What it leaves behind; the best things shine.
class BossWorldDropCell : public BossHomeDropCell {
 public:
  static void ShowDrop(Ref<LoopViewPoolCell> cell, const int& thing);
};

// Who has killed it, and when.
struct BossWorldRecordCellManifest {
  WIDGET(Text, time);
  WIDGET(Text, killer);
};
class BossWorldRecordCell : public LoopViewPoolCell {
 public:
  BossWorldRecordCellManifest ui;
  void Init() override { ReadManifest(ui); }
  void Show(const BossKillers::Killer& killer);
};
class BossHomeRecordCell : public BossWorldRecordCell {};
