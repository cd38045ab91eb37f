/*
 * Moves the notices out of the way of an open window by setting the offsets of its own node. It
 * works everything out again in each late update and keeps no state, so the notices return by
 * themselves when the window closes. They end up where the sheet has them, raised by `higher`, or
 * raised and squeezed between title and purses.
 */
#include "hud/chat/notice_place.h"

#include "platform/widgets/canvas.h"
#include "ui/look/book_frame.h"
#include "ui/look/open_window.h"

REGISTER(NoticePlace);

// Places notices between the window's title and its purses, if there is enough room.
void NoticePlace::OnLateUpdate() {
  constexpr float gap = 16, least = 420, head = 200, news = 48;
  Rect& own = *node->GetRect();
  const WindowTitle* title = WindowTitle::Latest();
  const Ref<Canvas> canvas = Canvas::Of(*node);
  if (!title || !canvas) return own.SetOffsets({0, 0}, {0, 0});
  const Box2 screen = ScreenArea(*node->Parent()->GetRect()), slip = ScreenArea(*title->node->GetRect());
  const float unit = canvas->PixelsPerUnit();
  const bool isLow = screen.Top() - slip.Top() > head * unit;  // there is room above the window
  if (!beside || isLow || !title->node->GetAbove<BookFrame>()) return own.SetOffsets({0, 0}, {0, higher});
  const WindowPurses* purses = WindowPurses::Latest();
  // Screen areas are divided by unit to get canvas units. With unit 2, a screen 1920 wide, a title
  // ending at 600 and purses starting at 1600, left is 316 and right is 176. That leaves 960 - 316
  // - 176 = 468, which is enough.
  const float left = (slip.Right() - screen.x) / unit + gap,
              end = purses ? ScreenArea(*purses->node->GetRect()).x : screen.Right(),
              right = (screen.Right() - end) / unit + gap;
  const bool hasRoom = (screen.width / unit) - left - right >= least;
  const bool isRunning = std::ranges::any_of(below, [](auto& node) { return node && node->IsActiveSelf(); });
  if (hasRoom) own.SetOffsets({left, 0}, {-right, higher - (isRunning ? news : 0)});
  else own.SetOffsets({0, 0}, {0, higher});
}
