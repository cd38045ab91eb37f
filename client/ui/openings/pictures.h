/*
 * Ties two panels to one number each, 0 by default.
 */
#pragma once
#include "core/opening.h"

struct SeeAlbum {
  int colour = 0;
  OPENS("QmshUIPanel", colour);
};

struct SeePicture {
  int page = 0;
  OPENS("QmshExaminePanel", page);
};
