#pragma once
#include <string>

#include "packer/maker.h"

// Tells of a document that can't be read, and of steps and values in rules that are misspelt: nobody would hear them.
void CheckDocument(const std::string& file, const std::string& text, NewBundle& bundle);
