#pragma once
#include <map>
#include <string>

// The texts of all widgets of an open panel, and the names of open screens, to compare them later.
using SaidThere = std::map<std::string, std::string>;
SaidThere WhatIsSaid(const std::string& panel);

// Returns what has changed from `before` to `after`, in lines that start with `when`. Leaves out whatever differs in
// `again`, because it changes by itself.
std::string OtherThan(const SaidThere& before, const SaidThere& after, const SaidThere& again, const std::string& when);
