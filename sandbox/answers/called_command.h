#pragma once  // To say which command that is, as code does: "MakeWish"
#include "net/wire/messages.h"

namespace sandbox {
std::string CalledCommand(CLIENT_CUSTOM_MESSAGE_ENUM command, int64_t first);  // "" for one without a name
}
