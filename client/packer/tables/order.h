#pragma once
#include "packer/maker.h"

// Tells of a level that is missing, above which nothing would ever rise, and of rows whose next one leads back to them:
// the game would go round for ever.
void CheckOrder(NewBundle& bundle);
