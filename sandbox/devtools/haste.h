#pragma once
#include "sandbox/answers/table.h"

namespace sandbox {

// Call it after each request; `asked` describes the request and its result. After the server command "hasty COMMAND
// ...", it also sends COMMAND for the player each time, until that gives or takes something. The log then names the
// request that made it possible. See tests/play/does.
void AskInHaste(Player& player, const std::string& asked);

}  // namespace sandbox
