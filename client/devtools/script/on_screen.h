#pragma once
#include "base/routine.h"
#include "platform/scene/node.h"

// What a script finds on the screen, whichever room has put it there.

Ref<Node> FindPanel(std::string_view name);           // hidden ones too; none when there is none
Ref<Node> FindOpenPanel(const std::string& name);     // a ScriptError says why it is not there
bool IsShown(std::string_view panel);
void ExpectPanel(const std::string& name);            // a ScriptError when the game has none of that name
bool IsReadable(std::string_view text);               // whether a player can read that somewhere now
bool EndsAText(std::string_view words);               // the same, and nothing follows them there
Vec2 PlaceOfWords(std::string_view words);            // on the screen; a ScriptError when they can't be read
bool IsPictured(std::string_view picture);            // whether it is seen somewhere now, by its name
Routine UntilPicturesHaveCome();                      // or three seconds have passed
Routine UntilScreensRest();                           // panels have faded in, and their pictures have come

inline bool offersWait = false;  // since the command "quiet"

// What lies at a path in a panel: "Tabs/village"; "list[3]/take" is in the third row of a list, "Tabs[2]" the second
// one that is shown there; "\"Take it\"", in quotes, is the button that says so. A ScriptError says what is missing.
Ref<Node> FindIn(const Ref<Node>& panel, const std::string& path);
