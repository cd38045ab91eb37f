/*
 * Evaluates arithmetic text in a single pass, without building a tree. Eval hands the text to a
 * Reader, which drops the spaces and then works through it with one stack of values and one of
 * signs. Each parenthesis is a nested call of Sum, and all calls share the position `at_`.
 */
#include "core/helpers/formula.h"

#include <cmath>
#include <stdexcept>
#include <vector>

#include "base/text.h"

static constexpr std::string_view operators = "-+/*^";  // from the weakest to the strongest

static double Apply(char sign, double left, double right) {
  switch (sign) {
    case '-': return left - right;
    case '+': return left + right;
    case '/': return left / right;
    case '*': return left * right;
  }
  return std::pow(left, right);
}

namespace {
class Reader {
 public:
  explicit Reader(std::string_view text) {
    for (char c : text)
      if (c != ' ') text_ += c;
  }

  // Computes up to the end of the text or the ")" of this level, and leaves `at_` there for the
  // caller to check and skip.
  double Sum(int depth) {
    std::vector<double> values;
    std::vector<char> signs;
    auto apply = [&] {
      if (values.size() < 2) throw std::invalid_argument("an operand is missing in \"" + text_ + "\"");
      // The right operand was pushed last, so it comes off first; the result takes the place of
      // the left one.
      const double right = values.back();
      values.pop_back();
      values.back() = Apply(signs.back(), values.back(), right);
      signs.pop_back();
    };
    bool afterSign = true;  // a "-" after a sign belongs to the number
    for (; at_ < text_.size() && text_[at_] != ')';) {
      const char c = text_[at_];
      if (c == '(') {
        // Each level is a nested call, so the limit keeps long runs of "(" from exhausting the
        // stack.
        if (depth > 100) throw std::invalid_argument("too many parentheses in \"" + text_ + "\"");
        ++at_;
        values.push_back(Sum(depth + 1));
        if (at_ == text_.size()) Mismatched();
        ++at_;
        afterSign = false;
      } else if (operators.find(c) != operators.npos && !(afterSign && c == '-')) {
        while (!signs.empty() && operators.find(c) < operators.find(signs.back())) apply();
        // Only stronger signs have been applied by now; equal ones wait. In 2*3+1 the "+" first
        // turns 2*3 into 6, but in 1-2+3 the "-" stays, so 2+3 is computed first and the result is
        // -4.
        signs.push_back(c);
        ++at_;
        afterSign = true;
      } else {
        // The search starts one character on, so a leading "-" stays in the number: 2*-3 reads
        // "-3".
        size_t end = std::min(text_.find_first_of("()^*/+-", at_ + 1), text_.size());
        // The sign of an exponent belongs to the number, as in 4.5e-10.
        if (end < text_.size() && (text_[end - 1] | 0x20) == 'e' && (text_[end] == '-' || text_[end] == '+'))
          end = std::min(text_.find_first_of("()^*/+-", end + 1), text_.size());
        const std::string number = text_.substr(at_, end - at_);
        auto value = ToNumber<double>(number);
        if (!value) throw std::invalid_argument("\"" + number + "\" is no number");
        values.push_back(*value);
        at_ = end;
        afterSign = false;
      }
    }
    // Nested calls stop at their own ")", but at the outermost level a ")" has no partner.
    if (depth == 0 && at_ < text_.size()) Mismatched();
    while (!signs.empty()) apply();
    if (values.empty()) throw std::invalid_argument("an operand is missing in \"" + text_ + "\"");
    return values.back();
  }

 private:
  [[noreturn]] static void Mismatched() { throw std::invalid_argument("Mis-matched parentheses in expression"); }
  std::string text_;
  size_t at_ = 0;
};
}  // namespace

double StringToFormula::Eval(std::string_view expression) { return Reader(expression).Sum(0); }
