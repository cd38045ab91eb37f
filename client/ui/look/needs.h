#pragma once  // To have a page look as empty as it is: needs=list on a primary button, SeenWith on what means nothing yet
#include "platform/draw/texture.h"
#include "platform/scene/rect.h"

// What has to be there: a list has rows, the place of a thing is not locked, the picture of a figure is drawn, and
// anything else is shown.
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

// On a primary button: as long as there is nothing to do it looks switched off. It can be pressed all the same.
class LitWith : public Needing {
 public:
  FIELD(Ref<Sprite>, sprite);  // of one that is switched off
  FIELD(Ref<Sprite>, pressedSprite);
  FIELD(Color, color);

 private:
  void Show(bool isThere) override;
  bool isLit_ = true;
};

class SeenWith : public Needing {
 public:
  FIELD(bool, without);  // seen only as long as it is not there

 private:
  void Show(bool isThere) override;
};
