#pragma once
#include "platform/scene/node.h"

// What a script finds on the screen, whichever room has put it there.

Ref<Node> FindPanel(std::string_view name);           // hidden ones too; none when there is none
Ref<Node> FindOpenPanel(const std::string& name);     // a ScriptError says why it is not there
bool IsShown(std::string_view panel);
bool IsReadable(std::string_view text);               // whether a player can read that somewhere now
