#pragma once
#include "packer/maker.h"

// Reports documents that can't be read, and misspelt steps and values in rules, which the game would ignore.
void CheckDocuments(NewBundle& bundle);

void CheckReadable(const std::string& file, const std::string& text);  // throws if this .json or .xml can't be read
