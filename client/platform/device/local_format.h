#pragma once  // To write a time as this device does: ShortTime, DateAndTime
#include "base/date_time.h"

std::string ShortTime(DateTime time);    // "15:05", or "3:05 PM"
std::string DateAndTime(DateTime time);  // to the second
std::string DateAndShortTime(DateTime time);
