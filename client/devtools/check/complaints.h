#pragma once
#include "platform/scene/node.h"

// What a player would find wrong on a screen that is open now, a sentence each: texts that are cut off, hidden,
// too small or run out of their frame; raw keys and "{0}"; pictures that are missing; buttons that no finger
// reaches, or only a thin one; texts that lie on one another; what hangs out of its page, card or row, or off the
// screen; what hides the hero, unless it is a window. What lies in a list is judged where it is seen. What is meant to
// be so stands in exceptions.cpp, with its reason.
std::vector<std::string> Complaints(const Ref<Node>& panel);

// Whether all of it stands aside for something else, so that a player doesn't see it at all.
bool IsUnseen(const Ref<Node>& panel);

// Whether every picture that somebody shows by its name has come, and every figure on a screen. Wait for it before
// judging or taking pictures.
bool PicturesHaveCome();
