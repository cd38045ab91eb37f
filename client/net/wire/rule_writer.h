#pragma once
#include <optional>
#include <span>
#include <vector>

#include "base/variant.h"
#include "net/wire/net_sender.h"

// Writes what RuleReader reads.

void WriteTaggedInt(NetSender& out, int value);
// Each in its shortest form; a point with the coordinates it has. Objects and empty values throw a WireError.
void WriteTagged(NetSender& out, std::span<const Variant> values);

// What a skill, buff or scene rule does, for the messages 200 to 211.
struct RuleCode {
  int code = 0;
  std::vector<Variant> values;  // of the first eight codes of a list only
};
struct RuleHurt {
  int damage = 0;
  bool isVal = false, isPar = false, isCir = false;  // deadly, parried, critical
};
struct RuleTarget {
  int64_t id = 0;
  bool reverse = false;  // the target strikes the host
  std::optional<RuleHurt> hurt;
  std::vector<RuleCode> codes;
};
struct RuleMessage {
  int64_t host = 0;
  int rule = 0;
  std::vector<Variant> values;
  std::vector<RuleCode> codes;      // run on the host; at most 15
  std::vector<int> codesOfTargets;  // run on every target
  std::vector<RuleTarget> targets;
};
void WriteRule(NetSender& out, const RuleMessage& rule);
