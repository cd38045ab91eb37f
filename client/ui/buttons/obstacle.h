#pragma once  // To have a button that is pale while it can do nothing useful, and says what is missing: ShowObstacle
#include "ui/buttons/trigger_listener.h"
#include "ui/widgets/widget_of.h"

// Such a button still takes the tap, and the player reads what is in the way:
//
//   ShowObstacle(ui.enter, left > 0 ? "" : GetLanguageText("richang_02"));
//
// Say it whenever that has changed: "" lights the button again, and until then none of its listeners hears a tap.
// Where the listener says it, since it offers what is missing, too, SetGrey is enough; what costs something says
// SpendOnClick instead, see ui/items/spend_on_click.h.
void ShowObstacle(WidgetOf<TriggerListener> button, std::string obstacle);
