#pragma once
#include <string_view>
#include <vector>

#include "platform/text/font.h"

// Shortens numbers and time spans for players. Texts mark the units of numbers with tags:
//
//   1.2<tens=4>                          the number times 10,000: "12k"
//   9<time=d> 0<time=h> 56<time=min>     the two largest units, without those that are 0: "9 d"
//   5/6<time=d>                          a date, left as it is: "5/6"
class Amounts {
 public:
  explicit Amounts(std::vector<Letter>& letters) : letters_(letters) {}
  // Call it when `letters` ends with a number and a tag of `places` characters follows. Replaces the number and the tag
  // with the text that players see. Returns false if it is another tag.
  bool Read(std::string_view tag, int style, size_t places);

 private:
  std::string TakeNumber();
  std::string OfSpan(const std::string& number, std::string_view unit);
  void Hide(size_t begin, size_t end);

  std::vector<Letter>& letters_;
  // The current time span: the start and end of its latest unit, and the number of units since the first that isn't 0.
  size_t unitBegin_ = 0, unitEnd_ = 0;
  int units_ = 0;
};
