#pragma once  // To have prizes found that only wait for his tap, so that nobody sells him what he would get there: EarnedPrizes
#include <functional>
#include <string>
#include <vector>

#include "things/things.h"

// What he has earned or been sent, and only has to take. Whoever lacks something is given it from there, and pays
// nothing. A feature with such prizes says so in a class of its own:
//
//   class PrizesInLetters : public EarnedPrizes {
//     std::vector<Prize> Waiting() const override {
//       return {{"letter 3", {{20210001, 5}}, [] { Send(TakeLetterThings{.letter = 3}); }}};
//     }
//   };
//   REGISTER(PrizesInLetters);
class EarnedPrizes : public Object {
 public:
  using Family = EarnedPrizes;
  struct Prize {
    std::string name;  // of this very one
    Things things;
    std::function<void()> take;
  };
  virtual std::vector<Prize> Waiting() const = 0;

  static const std::vector<Prize>& OfHim();  // all, as they were half a second ago at most
};
