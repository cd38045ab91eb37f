#pragma once
#include <string_view>

// Values that tables write as arithmetic: "(1+2)*3" is 9.
//
// "-" binds weaker than "+", and "/" weaker than "*"; equal operators are applied from the right,
// so 1-2+3 is -4. The tables rely on it. What cannot be read throws std::invalid_argument.
class StringToFormula {
 public:
  static double Eval(std::string_view expression);
};
