#pragma once
#include "records/bosses.h"
#include "tables/boss_info.h"
#include "things/things.h"
#include "ui/items/drop_cell.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/widgets/shortcuts.h"

// The rows that screens of bosses have in common. A screen lists them and fills them with Show.

struct BossWorldBossCellManifest {
  WIDGET(Rect, bgs);
  WIDGET(Rect, bg);
  WIDGET(SImage, icon);
  WIDGET(Text, levelText);
  WIDGET(Rect, selectGo);
  WIDGET(Rect, timeGo);    // until it is back
  WIDGET(Rect, noticeGo);  // the player wants to hear when it comes
  WIDGET(Text, nameText);
  WIDGET(Rect, peaceful);
  WIDGET(Rect, refresh);   // it is not back yet, and nobody knows when
  WIDGET(Text, jieText);
};
class BossWorldBossCell : public CellOf<BossWorldBossCellManifest> {
 public:
  void Show(int index, BossInfo& boss);  // what its tables say of it

 protected:
  struct Grounds {
    Ref<Rect> special;  // has one for each kind of special boss
    Ref<Rect> plain;    // shows a picture behind all others
  };
  virtual Grounds GroundsFor(const BossInfo& boss) const;
};
class BossHomeBossCell : public BossWorldBossCell {  // in the house of lairs
  Grounds GroundsFor(const BossInfo&) const override { return {ui.bgs, ui.bgs}; }
};

// What it leaves behind; the best things shine. Only in the house of lairs runes, souls and money have a picture.
class BossWorldDropCell : public BossHomeDropCell {
 public:
  static void ShowDrop(Ref<LoopViewPoolCell> cell, const int& thing);
};

// Who has killed it, and when.
struct BossWorldRecordCellManifest {
  WIDGET(Text, time);
  WIDGET(Text, killer);
};
class BossWorldRecordCell : public CellOf<BossWorldRecordCellManifest> {
 public:
  void Show(const BossKillers::Killer& killer);
};
class BossHomeRecordCell : public BossWorldRecordCell {};
