#pragma once
#include "packer/maker.h"

// Things and texts that cells of tables name, and that nobody has written: the player would pay for a thing that does
// not exist, or read nothing.
//
// A number is a thing when it begins as those of other things do, "20210041". A column names texts when most of its
// cells are keys of some.
void CheckReferences(NewBundle& bundle, const std::function<bool(std::string_view key)>& isText);
