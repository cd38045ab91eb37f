/*
 * Computes formulas by turning their text into postfix steps and running these on a stack of
 * numbers. FormulaReader does the first part, and Evaluate keeps its result for each thread and
 * does the second. Names are looked up at each evaluation, so kept steps stay right when
 * properties change. The public functions differ in where they find the value of a name.
 */
#include "tables/formula_parser.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "base/text.h"

namespace {
// A formula in postfix order: operands first, then the operation on the last two.
struct FormulaStep {
  char kind = 0;  // an operator, '0' for a number, or '@', '#', '$' or '%' for a name
  float value = 0;  // the number, or the sign before a name
  std::string name = {};
};
using FormulaSteps = std::vector<FormulaStep>;

// Operands go straight to the steps, while operators and open brackets wait until something of
// lower or equal rank, a ")" or the end releases them: "1+2*3" becomes 1 2 3 * +. Read uses up the
// members, so each text needs a new reader.
class FormulaReader {
 public:
  explicit FormulaReader(std::string_view text) : text_(text) {}

  std::optional<FormulaSteps> Read() {
    // Tells a sign from an operator: in "3--2" the first "-" subtracts and the second makes the
    // operand -2, which gives 5. Brackets leave it unchanged.
    bool wantsOperand = true;
    while (at_ < text_.size()) {
      const char c = text_[at_];
      if (IsOneOf(c, "()")) {
        ++at_;
        if (c == '(') waiting_ += c;
        else if (!Close()) return std::nullopt;
      } else if (IsOneOf(c, "+-*/^")) {
        ++at_;
        if (!wantsOperand) {
          if (!Operator(c)) return std::nullopt;
          wantsOperand = true;
        } else if (c == '-') {
          sign_ = -sign_;  // the sign of the next operand, even if a "(" is in between
        } else if (c != '+') {
          return std::nullopt;
        }
      } else {
        if (!wantsOperand || !Operand()) return std::nullopt;
        wantsOperand = false;
      }
    }
    // A "(" that was never closed is still waiting here and makes Reduce fail.
    while (!waiting_.empty())
      if (!Reduce()) return std::nullopt;
    // Refuses text without an operand, such as "()".
    if (operands_ != 1) return std::nullopt;
    return std::move(steps_);
  }

 private:
  static bool IsOneOf(char c, std::string_view characters) { return characters.find(c) != characters.npos; }
  static bool IsDigit(char c) { return c >= '0' && c <= '9'; }
  static bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; }
  static int Rank(char op) { return op == '^' ? 3 : IsOneOf(op, "*/") ? 2 : IsOneOf(op, "+-") ? 1 : 0; }

  bool Operator(char op) {  // operators of equal rank are left-associative, powers right-associative
    // "8-3-2" releases the first "-" before the second one waits, which gives 3. In "2^3^2" both
    // powers wait, so 3^2 comes first and the result is 512. An open bracket has rank 0 and thus
    // stops the loop.
    while (!waiting_.empty() && (Rank(waiting_.back()) > Rank(op) || (Rank(waiting_.back()) == Rank(op) && op != '^')))
      if (!Reduce()) return false;
    waiting_ += op;
    return true;
  }
  bool Close() {
    while (!waiting_.empty() && waiting_.back() != '(')
      if (!Reduce()) return false;
    // This ")" has no partner.
    if (waiting_.empty()) return false;
    waiting_.pop_back();
    return true;
  }
  bool Reduce() {
    // With fewer than two operands, as in "1+", Evaluate would take a number from an empty stack.
    if (waiting_.back() == '(' || operands_ < 2) return false;
    steps_.push_back({.kind = waiting_.back()});
    waiting_.pop_back();
    // The operation replaces two operands with its one result.
    --operands_;
    return true;
  }

  bool Operand() {
    const size_t start = at_;
    const char c = text_[at_++];
    FormulaStep step{.kind = '0'};
    auto take = [&](auto fits) {
      while (at_ < text_.size() && fits(text_[at_])) ++at_;
    };
    if (IsDigit(c) || c == '.') {
      take([](char next) { return IsDigit(next) || next == '.'; });
      const std::string_view number = text_.substr(start, at_ - start);
      if (std::ranges::count(number, '.') > 1) return false;
      step.value = float(ParseDouble(number == "." ? "0" : number)) * sign_;
    } else if (IsOneOf(c, "@#$%")) {
      // A name starts with a letter or an underscore; digits may follow.
      if (at_ == text_.size() || !IsLetter(text_[at_])) return false;
      take([](char next) { return IsDigit(next) || IsLetter(next); });
      // The sign is stored as a factor, because the value of the name isn't known until Evaluate.
      step = {.kind = c, .value = sign_, .name = std::string(text_.substr(start + 1, at_ - start - 1))};
    } else if (IsOneOf(c, "RL")) {  // "R[1,10]" and "P1" have always been 0, so tables rely on it
      const size_t end = text_.find(']', at_);
      // The length is checked first, so that text_[at_] exists. What is between the brackets isn't
      // examined.
      if (text_.size() - start < 6 || text_[at_] != '[' || end == text_.npos) return false;
      // "P" takes exactly one more character, whatever it is.
      at_ = end + 1;
    } else if (c != 'P' || at_++ >= text_.size()) {
      return false;
    }
    if (at_ - start > 64) return false;
    steps_.push_back(std::move(step));
    // The sign is used up; the next operand starts as positive.
    sign_ = 1;
    ++operands_;
    return true;
  }

  std::string_view text_;
  size_t at_ = 0;
  float sign_ = 1;
  FormulaSteps steps_;
  std::string waiting_;  // operators and open brackets
  // How many numbers Evaluate would have on its stack after the steps so far.
  int operands_ = 0;
};

float Calculate(float a, char op, float b) {
  switch (op) {
    case '+': return a + b;
    case '-': return a - b;
    case '*': return a * b;
    case '/': return b == 0 ? 0 : a / b;
    default: return std::pow(a, b);
  }
}

// Each formula is parsed once and kept.
template <class Named>
float Evaluate(const std::string& formula, Named named) {
  if (!FormulaParserManager::CheckFormula(formula)) return 0;
  // Unreadable formulas are kept too, as nullopt, so they are parsed just once. Entries are never
  // removed, and having one map per thread makes a lock unnecessary.
  static thread_local std::map<std::string, std::optional<FormulaSteps>> known;
  auto found = known.find(formula);
  if (found == known.end()) found = known.emplace(formula, FormulaReader(formula).Read()).first;
  if (!found->second) return 0;
  std::vector<float> values;
  for (const FormulaStep& step : *found->second) {
    // Numbers have no name either, so they must be sorted out before an empty name can mean an
    // operator.
    if (step.kind == '0') {
      values.push_back(step.value);
    } else if (!step.name.empty()) {
      values.push_back(step.value * named(step.kind, step.name));
    } else {
      // The right operand was pushed last: for "7-2" this is 2, and 7 is then replaced with 5.
      const float right = values.back();
      values.pop_back();
      values.back() = Calculate(values.back(), step.kind, right);
    }
  }
  // Read accepts only formulas that leave exactly one number.
  return values.back();
}
}  // namespace

float FormulaParserManager::CalcFormula(
    const Values& values, const std::string& formula, const Ref<NetObject>& object) {
  return Evaluate(formula, [&](char, const std::string& name) {
    // A passed value takes precedence over a property of the same name.
    if (auto value = values.find(name); value != values.end()) return value->second;
    return object ? object->GetPropertyUnsafe(name).GetFloat() : 0.0f;
  });
}

float FormulaParserManager::CalcFormula(
    const Ref<NetObject>& object, const std::string& formula, const Ref<NetObject>& skill) {
  // There is no target here, so names with "$" or "%" count as 0.
  return CalcSkillFormula(object, skill, nullptr, formula);
}

float FormulaParserManager::CalcSkillFormula(const Ref<NetObject>& self, const Ref<NetObject>& selfSkill,
    const Ref<NetObject>& target, const std::string& formula) {
  // Without the object itself the result is 0, even for a formula without names.
  if (!self) return 0;
  return Evaluate(formula, [&](char sign, const std::string& name) {
    const Ref<NetObject>& owner = sign == '@' ? self : sign == '#' ? selfSkill : target;
    return owner ? owner->GetPropertyUnsafe(name).GetFloat() : 0.0f;
  });
}
