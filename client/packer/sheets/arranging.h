#pragma once
#include "packer/maker.h"

// The sheet of a panel or cell that nobody has written one for: all that its class declares, arranged into a
// tidy, working screen by these rules, the first that fits:
//
//   a list                        beside it, all the rest
//   a figure                      the same
//   more than six buttons alone   tiles
//   texts, three buttons at most  a dialog
//   anything else                 a form, in two columns from seven rows on
std::string ArrangePanel(const ClassInfo& info, const std::string& panel, NewBundle& bundle);
std::string ArrangeCell(const ClassInfo& info);
