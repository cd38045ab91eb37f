#pragma once
#include "platform/text/text.h"
#include "platform/widgets/image.h"
#include "platform/widgets/layout.h"

// A background that is drawn only while its text isn't empty, such as the one of an item's amount.
class TextGround : public Image {
 public:
  void Build(GraphicMesh& mesh) override;
  bool HasText() const { return text_ && !text_->text->empty(); }

 private:
  Ref<Text> text_;
};

// Shows its node while at least one of its texts isn't empty, so that a caption without a value takes no room.
class ShownWithText : public Component {
 public:
  FIELD(Refs<Text>, text);

 protected:
  void OnCreate() override;

 private:
  void Show();
};

// On a text in a row or column: takes no room while it is empty.
class NoRoomWithoutText : public Component {
 protected:
  void OnCreate() override;

 private:
  void Fit();
};

// On a text in a row: it is never cut off, and leaves all other room to its neighbours.
class KeepsWhole : public LayoutPart {
 public:
  LayoutSize Wanted(int axis) override;
};

// On a tag at the right edge of a slot: it gets narrower instead of leaving the slot, and moves up if it would cover
// the item's stars.
class StaysInSlot : public Component {
 protected:
  void OnCreate() override { height_ = node->GetRect()->AnchoredPosition().y; }
  void OnLateUpdate() override;

 private:
  bool CoversStars(const Ref<Node>& slot) const;
  float height_ = 0;  // its normal position, without stars below it
};

// On the light of a slot: scales it with the slot, because it is drawn for a small one.
class GrowsWithSlot : public Component {
 protected:
  void OnLateUpdate() override;
};

// For a text on the upper corner of a picture: while the text isn't empty, the picture shrinks to leave it free.
class PictureGivesWay : public Component {
 public:
  FIELD(Ref<Node>, picture);

 protected:
  void OnCreate() override;

 private:
  void Fit();
  Vec2 low_, high_;  // the picture's place without a text, as fractions of the slot
};

// On an element that moves through a mask, such as a row of books: fades it out before the mask would cut it.
class FadesAtEdge : public Component {
 protected:
  void OnLateUpdate() override;
};

// On a mark above or below scrolling content: drawn while there is more in that direction.
class MoreToSee : public Component {
 public:
  FIELD(Ref<Rect>, content);  // the content that scrolls; its parent shows a part of it
  FIELD(bool, above);

 protected:
  void OnLateUpdate() override;
};

// On a text in a list: shows it while the list is empty, together with its picture if there is room.
class EmptyListNote : public Component {
 protected:
  void OnLateUpdate() override;
  void OnEnable() override { Show(false); }

 private:
  void Show(bool shown);
};
