#pragma once
#include "platform/scene/rect.h"

// On a book. While its panel stands as a page in another one (see ui/pages/tab_host.h), its own frame is gone and
// its page lies on that one's, alone or beside others. Hidden, it becomes a book of its own again.
class BookFrame : public Component {
 public:
  FIELD(Refs<Node>, frame);  // all of it that only a book of its own has
  FIELD(Ref<Node>, paper);               // the ground of the page
  FIELD(Ref<Node>, cover);
  FIELD(Ref<Node>, title);
  FIELD(bool, keepsTitle);               // as a page, too: the book around has none for it
  FIELD(Ref<Node>, tabs);                // of a book that has them; as a page it keeps them, on a piece of cover
  FIELD(float, head);                    // what it keeps for itself above the pages that stand in it

  void StandIn(const Ref<BookFrame>& around, int place = 0, int places = 1);
  const Ref<BookFrame>& Around() const { return around_; }  // while it is a page

 protected:
  void OnDisable() override { StandAlone(); }
  void OnLateUpdate() override;

 private:
  // A rectangle with two places: the sheet's, and the one within another book.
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
