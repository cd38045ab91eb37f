#pragma once
#include <map>
#include <string>

// What each widget of an open panel says, and which screens are open, to be compared with what they say later.
using SaidThere = std::map<std::string, std::string>;
SaidThere WhatIsSaid(const std::string& panel);

// What is another one afterwards, in lines that begin with `when`; but for what is yet another one once more: that
// changes by itself.
std::string OtherThan(const SaidThere& before, const SaidThere& after, const SaidThere& again, const std::string& when);
