#pragma once
#include "base/routine.h"
#include "platform/scene/node.h"

// Finds things on the screen for scripts.

Ref<Node> FindPanel(std::string_view name);           // also finds hidden ones; returns none if there is none
Ref<Node> FindOpenPanel(const std::string& name);     // throws a ScriptError that says why it isn't open
bool IsShown(std::string_view panel);
void ExpectPanel(const std::string& name);            // throws a ScriptError if the game has no such panel
bool IsReadable(std::string_view text);               // true if a player can read `text` somewhere now
bool EndsAText(std::string_view words);               // the same, but it must be at the end of its text
// Its place on the screen; throws a ScriptError if nobody can read it.
Vec2 PlaceOfWords(std::string_view words);
bool IsPictured(std::string_view picture);            // true if a picture with this name is visible now
Routine UntilPicturesHaveCome();                      // waits at most three seconds
Routine UntilScreensRest();  // waits until panels have faded in and their pictures are loaded

inline bool offersWait = false;  // set by the command "quiet"

// Returns the node at a path in a panel, such as "Tabs/village". "list[3]/take" is in the third row of a list, and
// "Tabs[2]" is the second visible one there. "\"Take it\"", in quotes, is the button with that caption. Throws a
// ScriptError that says what is missing.
Ref<Node> FindIn(const Ref<Node>& panel, const std::string& path);
