#pragma once
#include <string_view>

// Computes the arithmetic expressions in tables: "(1+2)*3" is 9.
//
// The rules are unusual, and the tables rely on them. "-" binds weaker than "+", and "/" weaker than "*". Equal
// operators are applied from the right, so 1-2+3 is -4. Malformed expressions throw std::invalid_argument.
class StringToFormula {
 public:
  static double Eval(std::string_view expression);
};
