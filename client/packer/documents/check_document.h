#pragma once
#include <string>

#include "packer/maker.h"

// Tells of a document that can't be read, and of what rules say that content/documents/steps.tsv doesn't list: nobody
// would hear it.
void CheckDocument(const std::string& file, const std::string& text, NewBundle& bundle);
