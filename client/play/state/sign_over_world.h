#pragma once  // To lead nobody away whose tap may have been meant for the ground: AsksAtSign
#include "base/callback.h"

// Of what always stands on the screen, some lies over the open world, where fingers tap for the ground behind it. Such
// a sign may open a page at one tap, but leads him nowhere unasked. Links, and commands that lead elsewhere, ask by
// themselves. False: there is nothing to ask, and he may go.
bool AsksAtSign(const Callback<void()>& go);
