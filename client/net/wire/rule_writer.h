#pragma once
#include <optional>
#include <span>
#include <vector>

#include "base/variant.h"
#include "net/wire/net_sender.h"

// Writes the format that RuleReader reads.

void WriteTaggedInt(NetSender& out, int value);
// Writes each value in its shortest form, and points with all their coordinates. Objects and empty values throw a
// WireError.
void WriteTagged(NetSender& out, std::span<const Variant> values);

// The effects of a skill, buff or scene rule, for messages 200 to 211.
struct RuleCode {
  int code = 0;
  std::vector<Variant> values;  // only the first eight codes of a list may have values
};
struct RuleHurt {
  int damage = 0;
  bool isVal = false, isPar = false, isCir = false;  // deadly, parried, critical
};
struct RuleTarget {
  int64_t id = 0;
  bool reverse = false;  // the target hits the host
  std::optional<RuleHurt> hurt;
  std::vector<RuleCode> codes;
};
struct RuleMessage {
  int64_t host = 0;
  int rule = 0;
  std::vector<Variant> values;
  std::vector<RuleCode> codes;      // applied to the host; at most 15
  std::vector<int> codesOfTargets;  // applied to each target
  std::vector<RuleTarget> targets;
};
void WriteRule(NetSender& out, const RuleMessage& rule);
