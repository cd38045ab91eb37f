#pragma once
#include "platform/text/text.h"
#include "platform/widgets/image.h"
#include "platform/widgets/layout.h"

// A ground that is drawn only while the text on it says something, such as the number on an item.
class TextGround : public Image {
 public:
  void Build(GraphicMesh& mesh) override;
  bool HasText() const { return text_ && !text_->text->empty(); }

 private:
  Ref<Text> text_;
};

// Shows its node while a text in it says something, or one of several, so that a caption without a value takes no room.
class ShownWithText : public Component {
 public:
  FIELD(Refs<Text>, text);

 protected:
  void OnCreate() override;

 private:
  void Show();
};

// Beside a text that stands among others: without letters it takes no room.
class NoRoomWithoutText : public Component {
 protected:
  void OnCreate() override;

 private:
  void Fit();
};

// Beside a text in a row: it is never cut, and leaves all other room to what stands beside it.
class KeepsWhole : public LayoutPart {
 public:
  LayoutSize Wanted(int axis) override;
};

// On a tag at the right edge of a slot: it gets narrower before it would lie on what stands beside that, and stands
// above the thing's stars if it would cover some.
class StaysInSlot : public Component {
 protected:
  void OnCreate() override { height_ = node->GetRect()->AnchoredPosition().y; }
  void OnLateUpdate() override;

 private:
  bool CoversStars(const Ref<Node>& slot) const;
  float height_ = 0;  // as long as there are no stars below it
};

// On the place of a slot's light, which is drawn for a small one.
class GrowsWithSlot : public Component {
 protected:
  void OnLateUpdate() override;
};

// Beside a text on the upper corner of a picture: while it says something, the picture is smaller and stands clear of
// it.
class PictureGivesWay : public Component {
 public:
  FIELD(Ref<Node>, picture);

 protected:
  void OnCreate() override;

 private:
  void Fit();
  Vec2 low_, high_;  // where it stands without a text, as shares of its place
};

// On what drifts through a mask, such as a row of books: it fades before that would cut it.
class FadesAtEdge : public Component {
 protected:
  void OnLateUpdate() override;
};

// On a sign below what can be pulled, or above it: drawn while there is more in that direction.
class MoreToSee : public Component {
 public:
  FIELD(Ref<Rect>, content);  // what is pulled, in the node that shows a part of it
  FIELD(bool, above);

 protected:
  void OnLateUpdate() override;
};

// Beside a text in a list: shown while the list has nothing to show, with its picture where there is room for that.
class EmptyListNote : public Component {
 protected:
  void OnLateUpdate() override;
  void OnEnable() override { Show(false); }

 private:
  void Show(bool shown);
};
