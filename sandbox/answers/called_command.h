#pragma once  // To get the name that a request has in the code, such as "MakeWish": CalledCommand
#include "net/wire/messages.h"

namespace sandbox {
std::string CalledCommand(CLIENT_CUSTOM_MESSAGE_ENUM command, int64_t first);  // "" if it has no name
}
