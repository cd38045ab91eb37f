#pragma once
#include <string>

// The face of somebody by his role key; a question mark for an unknown one.
std::string FaceOfRole(int roleKey);
