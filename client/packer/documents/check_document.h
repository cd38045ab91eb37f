#pragma once
#include "packer/maker.h"

// Reports documents that can't be read, and misspelt steps and values in rules, which the game would ignore.
void CheckDocuments(NewBundle& bundle);
