// All parts of the protocol that read message bodies: the cutter, tagged values, declarations, and the client's
// requests.
#include <algorithm>

#include "fuzz/fuzz.h"
#include "net/wire/client_messages.h"
#include "net/wire/rule_reader.h"
#include "net/wire/server_messages.h"

// Unlike the Try of fuzz.h, this one forgives only WireError, so any other exception counts as a
// fault. Whether or not the reader gives up, it must not have moved past the end of the message.
template <class Reader>
static void Try(std::span<const uint8_t> message, Reader read) {
  NetReceiver receiver(message);
  try {
    read(receiver);
  } catch (const WireError&) {}
  Expect(receiver.Position() <= receiver.Length());
}

// Frames the cut messages again and cuts them once more. The result must be the same for pieces of any size.
static void CutAgain(std::span<const uint8_t> stream) {
  // The second cutter takes only whole frames, so it can't disturb a message that the first has
  // received in part. It is used for all messages, which also shows that nothing of one remains
  // for the next.
  MessageCutter cutter, again;
  // The first byte chooses pieces of 1 to 7 bytes, so an input is cut the same way each time. A
  // first byte of 16 gives 1 + 16 % 7 = 3.
  for (size_t piece = 1 + (stream.empty() ? 0 : stream[0] % 7); !stream.empty();) {
    std::span<const uint8_t> received = stream.first(std::min(piece, stream.size()));
    stream = stream.subspan(received.size());
    // One piece can complete several messages, so this goes on until Next finds no further one.
    while (cutter.Next(received)) {
      auto message = cutter.Message();
      if (message.empty() || message.size() > MaxBody + 1) continue;
      Bytes framed;
      AppendFramed(message, framed);
      std::span<const uint8_t> rest = framed;
      Expect(again.Next(rest) && std::ranges::equal(again.Message(), message) && rest.empty());
    }
  }
}

// Takes the input once as a framed stream and then as a single bare message for each reader. Every
// Try begins again at the first byte, so one refusal doesn't affect the others.
static void Feed(std::span<const uint8_t> input) {
  CutAgain(input);
  Try(input, [](NetReceiver& message) {
    QuickVarList list;
    RuleReader reader(message);
    reader.ReadVarlistInt();
    // Goes on where the list of integers ended, and isn't reached if that was refused.
    reader.ReadVarlist(list);
  });
  Try(input, [](NetReceiver& message) { ReadRoles(message); });
  Try(input, [](NetReceiver& message) { ReadPropertyTable(message); });
  Try(input, [](NetReceiver& message) { ReadRecordTable(message); });
  Try(input, [](NetReceiver& message) { Read<LoginRequest>(message); });
  Try(input, [](NetReceiver& message) {
    QuickVarList args;
    ReadCommand(message, args);
  });
}

static std::vector<Bytes> Seeds() {
  Declarations names;
  names.DeclareProperties({{"Level", SC_TYPE_WORD}, {"Name", SC_TYPE_STRING}});
  names.DeclareRecords({{"bag_rec", {SC_TYPE_DWORD, SC_TYPE_STRING}}});
  ServerMessages write(names);
  // One target has a hurt and codes and the other has neither, and one code has no arguments, so
  // that optional parts occur both present and absent.
  RuleMessage rule{.host = 7,
      .rule = 3001,
      .values = {250},
      .codes = {{1, {"a"}}, {2, {}}},
      .codesOfTargets = {12},
      .targets = {{.id = 8}, {.id = 9, .hurt = RuleHurt{4000}, .codes = {{5, {2}}}}}};
  // One value of each kind; 1 << 40 doesn't fit in 32 bits.
  std::vector<Variant> args{true, 7, int64_t(1) << 40, 1.25, "text"};
  std::vector<Bytes> seeds;
  for (const NetSender& message : {write.PropertyTable(), write.RecordTable(), write.LoginSuccess({{.RoleName = "Li"}}),
           write.Custom(SERVER_CUSTOMMSG_CHAT, args), write.Rule(SERVER_CUSTOMMSG_SKILL_BEGIN, rule),
           WriteCommand(CLIENT_CUSTOMMSG_CHAT, args), Write(LoginRequest{.account = "li"})}) {
    // Each message becomes two seeds: bare for the readers of bodies, and framed for the cutter.
    seeds.emplace_back(message.Bytes().begin(), message.Bytes().end());
    AppendFramed(message.Bytes(), seeds.emplace_back());
  }
  return seeds;
}

static const FuzzTarget target("wire", Feed, Seeds);
