#pragma once
#include <string_view>
#include <vector>

#include "platform/text/font.h"

// Amounts and spans as players read them. Texts mark the units of numbers; what is seen of both stands here:
//
//   1.2<tens=4>                          the number is so many ten thousands: "12k"
//   9<time=d> 0<time=h> 56<time=min>     the two largest units, and none of which there are 0: "9 d"
//   5/6<time=d>                          a date: "5/6"
class Amounts {
 public:
  explicit Amounts(std::vector<Letter>& letters) : letters_(letters) {}
  // The letters end with a number, and a tag of so many places follows: what is seen of both takes their places. False:
  // it is another tag.
  bool Read(std::string_view tag, int style, size_t places);

 private:
  std::string TakeNumber();
  std::string OfSpan(const std::string& number, std::string_view unit);
  void Hide(size_t begin, size_t end);

  std::vector<Letter>& letters_;
  // The span that is being read: where its latest unit begins and ends, and how many units it has from the first on of
  // which there are some.
  size_t unitBegin_ = 0, unitEnd_ = 0;
  int units_ = 0;
};
