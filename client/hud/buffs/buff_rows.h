#pragma once  // To know what works on somebody, and how long it still does: BuffIn, BuffTimeText
#include <string>

#include "net/net_object_manager.h"

// The record "buffer_rec" of somebody: what works on him, a row each.
enum class BuffColumn { Slot, Buff, Duration, Stack, Start = 4, Name = 6 };

int BuffIn(const RecordRow& row);                // the rule that says what it does
std::string BuffTimeText(const RecordRow& row);  // what is left of it; "" once it is over
