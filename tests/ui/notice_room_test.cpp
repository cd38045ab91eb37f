/*
 * Checks where a notice is put on a screen that is partly taken: clear of the hero in every case,
 * on free ground if there is some, and at its former place for as long as that will do. An empty
 * box as the former place means that there was none.
 */
#include "ui/dialogs/notice_room.h"

#include <gtest/gtest.h>

#include "ui/widgets/keeps_clear.h"

// A small screen, from its lower left corner: icons above, the tasks on the left, the hero in the middle.
static const Box2 screen{0, 0, 1440, 1080}, hero{680, 400, 80, 190}, icons{500, 900, 600, 180}, tasks{0, 500, 500, 400};
static const Vec2 notice(600, 88);

TEST(NoticeRoomTest, NoticesLeaveTheHeroInSight) {
  const struct {
    const char* what;
    std::vector<Box2> taken;
    bool isFree;
  } cases[] = {
      {"nothing else is there", {}, true},
      {"between the icons and him", {icons}, true},
      {"beside the tasks", {icons, tasks}, true},
      {"no place is free", {{0, 0, 1440, 1080}}, false},
  };
  for (const auto& each : cases) {
    const NoticeRoom room{screen, hero, each.taken};
    const Box2 place = FindNoticePlace(notice, {}, room);
    EXPECT_FALSE(Overlap(place, hero)) << each.what;
    EXPECT_EQ(room.IsFree(place), each.isFree) << each.what;
    EXPECT_TRUE(place.x >= 0 && place.Right() <= screen.Right() && place.Top() <= screen.Top()) << each.what;
  }
}

TEST(NoticeRoomTest, ANoticeMovesOnlyWhenItHasTo) {
  const NoticeRoom before{screen, hero, {icons}}, after{screen, hero, {}};
  const Box2 under = FindNoticePlace(notice, {}, before);
  EXPECT_EQ(FindNoticePlace(notice, under, after), under) << "the icons have gone";
  EXPECT_NE(FindNoticePlace(notice, under, {screen, hero, {icons, under}}), under) << "a card has opened there";
  // Half of this box is off the screen: it starts at 1140 and ends at 1740, 300 beyond the edge,
  // so the former place can't be kept.
  const Box2 beyond{screen.Right() - notice.x / 2, under.y, notice.x, notice.y};
  EXPECT_LE(FindNoticePlace(notice, beyond, after).Right(), screen.Right()) << "a wider one has come where it was";
}
