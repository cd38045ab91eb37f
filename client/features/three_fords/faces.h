#pragma once
#include <string>

// The portrait for a role key, or a question mark for unknown keys.
std::string FaceOfRole(int roleKey);
