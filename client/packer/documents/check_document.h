#pragma once
#include "packer/maker.h"

// Tells of each document that can't be read, and warns of misspelt steps and values in rules: nobody would hear them.
void CheckDocuments(NewBundle& bundle);
