#pragma once  // To write a time in the device's format: ShortTime, DateAndTime
#include "base/date_time.h"

std::string ShortTime(DateTime time);    // "15:05", or "3:05 PM"
std::string DateAndTime(DateTime time);  // with seconds
std::string DateAndShortTime(DateTime time);
