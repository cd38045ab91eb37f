#pragma once  // To make a page look as empty as it is: needs=list on a primary button, SeenWith on other parts
#include "platform/draw/texture.h"
#include "platform/scene/rect.h"

// Checks whether a node has something to show: a list has rows, a slot isn't locked, the picture of a character is
// drawn. Any other node only has to be visible.
class Needing : public Component {
 public:
  FIELD(Ref<Node>, needs);

 protected:
  virtual void Show(bool isThere) = 0;
  void OnEnable() override { Look(true); }
  void OnLateUpdate() override { Look(false); }

 private:
  void Look(bool anew);
  bool wasThere_ = true;
};

// On a primary button: makes it look disabled while there is nothing to do. The player can still press it.
class LitWith : public Needing {
 public:
  FIELD(Ref<Sprite>, sprite);  // the look of a disabled button
  FIELD(Ref<Sprite>, pressedSprite);
  FIELD(Color, color);

 private:
  void Show(bool isThere) override;
  bool isLit_ = true;
};

class SeenWith : public Needing {
 public:
  FIELD(bool, without);  // shows the node only while `needs` has nothing to show

 private:
  void Show(bool isThere) override;
};
