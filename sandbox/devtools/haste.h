#pragma once
#include "sandbox/answers/table.h"

namespace sandbox {

// Somebody hasty, whom the word "hasty" begins: after whatever he asks for he also asks for one thing more, until he
// has it. So a test learns under which conditions he gets it, see tests/play/does. `asked` is what he has just asked
// for.
void AskInHaste(Player& player, const std::string& asked);

}  // namespace sandbox
