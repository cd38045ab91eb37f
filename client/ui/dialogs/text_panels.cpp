#include "ui/dialogs/text_panels.h"

REGISTER(GuildDescriptionUIPanel);
REGISTER(HintMainPanel);
REGISTER(GuildDescriptionCell);
