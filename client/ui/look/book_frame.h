#pragma once
#include "platform/scene/rect.h"

// On a book, the frame of most panels. While the panel is a page of another one (see ui/pages/tab_host.h), its own
// frame is hidden and its content lies on the other book, alone or next to other pages. When it is hidden, it becomes a
// separate book again.
class BookFrame : public Component {
 public:
  FIELD(Refs<Node>, frame);  // all parts that are hidden while it is a page
  FIELD(Ref<Node>, paper);  // the background of the page
  FIELD(Ref<Node>, cover);
  FIELD(Ref<Node>, title);
  FIELD(bool, keepsTitle);  // keeps its title as a page, because the outer book has none for it
  FIELD(Ref<Node>, tabs);  // its tabs, if it has any; as a page it keeps them on a strip of cover
  FIELD(float, head);  // height that it needs above the pages inside it

  void StandIn(const Ref<BookFrame>& around, int place = 0, int places = 1);
  const Ref<BookFrame>& Around() const { return around_; }  // the outer book, or none

 protected:
  void OnDisable() override { StandAlone(); }
  void OnLateUpdate() override;

 private:
  // A rectangle with two places: the one in the sheet, and the one inside another book.
  struct Moved {
    Vec2 ownMin{0}, ownMax{0}, min{0}, max{0};
    bool isMoved = false;
    void To(Rect& rect, Vec2 newMin, Vec2 newMax);
    void Back(Rect& rect);
  };
  Rect& Page() const { return *paper->Parent()->GetRect(); }
  bool HasTabs() const { return tabs && tabs->ChildCount() > 0; }
  void ShowFrame(bool shown);
  void StandAlone();
  void MoveTabs(float by);

  Ref<BookFrame> around_;
  int place_ = 0, places_ = 1;
  float tabsMoved_ = 0;
  Moved page_, cover_;
};
